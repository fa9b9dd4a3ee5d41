#include "server/guildwar/activity.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr int kLinesKept = 10;

constexpr Sql kFirstStep = R"(
    CREATE TABLE guild_activity (
        id INTEGER PRIMARY KEY AUTOINCREMENT,
        clan INTEGER NOT NULL REFERENCES clans ON DELETE CASCADE,
        line TEXT NOT NULL
    );
    CREATE INDEX guild_activity_by_clan ON guild_activity (clan, id);
)";

}  // namespace

void NoteActivity(Realm& realm, ClanId clan, const std::string& line) {
    realm.db.Run("INSERT INTO guild_activity (clan, line) VALUES (?, ?)", clan, line);
    realm.db.Run(R"(
        DELETE FROM guild_activity WHERE clan = ?1 AND id NOT IN
            (SELECT id FROM guild_activity WHERE clan = ?1 ORDER BY id DESC LIMIT ?2))",
                 clan, kLinesKept);
}

std::vector<std::string> RecentActivity(Realm& realm, ClanId clan) {
    std::vector<std::string> lines;
    for (const Row& row :
         realm.db.Rows("SELECT line FROM guild_activity WHERE clan = ? ORDER BY id DESC", clan)) {
        lines.push_back(row.Text("line"));
    }
    return lines;
}

void AddActivitySchema(Realm& realm) {
    realm.schema.Add("guild_activity", {kFirstStep});
}

}  // namespace Orvessa::Keepwright::Server
