/*
 * Pushes a fresh view of the guild war to members who are online, so that their clients need not
 * poll. Clans whose war has changed gather in the shared `Watch`, put there by the `changed`
 * listener and by `NoteStages`, which compares each war's stage with the one last noted. A job
 * that runs once a second empties that set and tells each clan once, however many changes came in
 * between.
 */
#include "server/guildwar/watch.hpp"

#include <map>
#include <set>

#include "data/guild_war_state.hpp"
#include "server/guildwar/news.hpp"
#include "server/guildwar/view.hpp"
#include "server/guildwar/wars.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

struct Watch {
    std::set<ClanId> changed;               ///< whose members have yet to be told
    std::map<std::int64_t, WarStage> told;  ///< the stage of each war, as they know it
};

void CallBothToWar(Realm& realm, const GuildWar& war) {
    CallToWar(realm, war);
    if (const std::optional<GuildWar> theirs = GuildWarOf(realm, war.them.clan)) {
        CallToWar(realm, *theirs);
    }
}

void NoteStages(Realm& realm, Watch& watch) {
    std::map<std::int64_t, WarStage> stages;
    for (const Row& row :
         realm.db.Rows("SELECT min(clan) AS clan FROM guild_teams WHERE war > 0 GROUP BY war")) {
        const GuildWar war = GuildWarOf(realm, row.Long("clan")).value();
        stages[war.id] = war.stage;
        const auto known = watch.told.find(war.id);
        // A war met for the first time, as after a start of the server, is only noted: without an
        // earlier stage there is no change to tell.
        if (known != watch.told.end() && known->second != war.stage) {
            watch.changed.insert({war.us.clan, war.them.clan});
            if (war.stage == WarStage::Combat) {
                CallBothToWar(realm, war);
            }
        }
    }
    watch.told = std::move(stages);
}

/// An answer that nobody asked for is taken as the new state.
void Tell(Realm& realm, ClanId clan) {
    for (const AccountId member : MembersOf(realm, clan)) {
        if (realm.peers.IsOnline(member)) {
            ZarnGwarState state = GuildWarView(realm, member);
            state.ok = true;
            realm.peers.Push(member,
                             MakeMessage(RequestsID::GUILDWAR, GuildWarOperation::State, state));
        }
    }
}

}  // namespace

void InstallGuildWatch(Realm& realm) {
    constexpr double kSeconds = 1.0;
    realm.State<GuildWarEvents>().changed.Add(
        [](Realm& now, ClanId clan) { now.State<Watch>().changed.insert(clan); });
    realm.jobs.Every(kSeconds, [](Realm& now) {
        auto& watch = now.State<Watch>();
        NoteStages(now, watch);
        // The set is emptied before anyone is told, so a clan that changes during the pushes waits
        // for the next round instead of altering the set being walked. `NoteStages` runs first, so
        // its changes go out in this same round.
        for (const ClanId clan : std::exchange(watch.changed, {})) {
            Tell(now, clan);
        }
    });
}

}  // namespace Orvessa::Keepwright::Server
