#include "server/frame/schema.hpp"

#include <map>
#include <stdexcept>

#include <fmt/format.h>

namespace Orvessa::Keepwright::Server {
namespace {

constexpr std::string_view kNewer = "was written by a newer version of the game";

/// Gives the number of steps that the database has had, counting those of a newer server.
std::size_t RunMissing(Database& db, const std::string& topic, std::initializer_list<Sql> steps) {
    db.RunScript(
        "CREATE TABLE IF NOT EXISTS schema_steps (topic TEXT PRIMARY KEY, done INTEGER NOT NULL)");
    const auto row = db.FirstRow("SELECT done FROM schema_steps WHERE topic = ?", topic);
    std::size_t done = row ? row->Long("done") : 0;
    for (; done < steps.size(); ++done) {
        db.RunScript(steps.begin()[done]);
    }
    db.Run("REPLACE INTO schema_steps VALUES (?, ?)", topic, done);
    return done;
}

/// In order: a row is also written by the place of its values.
std::map<std::string, std::string> ColumnsByTable(Database& db) {
    std::map<std::string, std::string> tables;
    for (const Row& row : db.Rows(R"(
             SELECT tables.name AS table_name, columns.name AS column_name
             FROM sqlite_master AS tables, pragma_table_info(tables.name) AS columns
             WHERE tables.type = 'table' ORDER BY tables.name, columns.cid)")) {
        tables[row.Text("table_name")] += " " + row.Text("column_name");
    }
    return tables;
}

}  // namespace

void Schema::Add(const std::string& topic, std::initializer_list<Sql> steps) {
    RunMissing(model_, topic, steps);
    std::size_t done = 0;
    try {
        done = RunMissing(db_, topic, steps);
    } catch (const std::exception& error) {
        db_.Refuse(fmt::format("is damaged ({})", error.what()));
    }
    if (done > steps.size()) {
        db_.Refuse(kNewer);
    }
}

void Schema::Check() {
    // The database has every topic of this server, and perhaps those of a newer one.
    constexpr Sql kTopics = "SELECT count(*) AS count FROM schema_steps";
    if (db_.FirstRow(kTopics)->Long("count") > model_.FirstRow(kTopics)->Long("count")) {
        db_.Refuse(kNewer);
    }
    const std::map<std::string, std::string> found = ColumnsByTable(db_);
    for (const auto& [table, columns] : ColumnsByTable(model_)) {
        const auto same = found.find(table);
        if (same == found.end() || same->second != columns) {
            db_.Refuse(fmt::format("is damaged (the table {} has other columns)", table));
        }
    }
}

}  // namespace Orvessa::Keepwright::Server
