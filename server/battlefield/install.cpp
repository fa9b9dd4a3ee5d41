#include "server/battlefield/install.hpp"

#include "server/battlefield/battlefield.hpp"
#include "server/battlefield/queue.hpp"
#include "server/battlefield/rewards.hpp"
#include "server/rooms/arranged.hpp"
#include "server/rooms/rules.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// Those who are there at the end.
RoomTeams PlayersIn(const Field& field) {
    RoomTeams players;
    for (const RoomHero& hero : field.heroes) {
        if (hero.who.account != 0 && !hero.isBot) {
            players[hero.who.account] = hero.Team();
        }
    }
    return players;
}

/// Ends an arranged match for good, and pays an official one.
void Close(const RoomKey& key, Field& field, const BfResult& result) {
    field.Store([key, result, players = PlayersIn(field)](Realm& realm) {
        ArrangedMatches& matches = realm.State<ArrangedMatches>();
        if (matches.IsOfficial(key)) {
            RewardBfMatch(realm, result, players);
        }
        matches.End(key);
    });
}

Battlefield::Kind KindOf(Realm& realm, const RoomKey& key, const std::optional<RoomTeams>& teams) {
    if (!ArrangedMatches::IsArranged(key)) {
        return Battlefield::Kind::Open;
    }
    if (!teams) {
        return Battlefield::Kind::Missed;
    }
    return realm.State<ArrangedMatches>().IsOfficial(key) ? Battlefield::Kind::Official
                                                          : Battlefield::Kind::Practice;
}

}  // namespace

void InstallBattlefield(Realm& realm) {
    const auto& rules = realm.tables.Get<BattlefieldRules>("battlefield");
    const auto ground = std::make_shared<const BattlefieldGround>(
        GroundOf(realm.tables.Get<BattlefieldPlan>("battlefield_map"), rules));
    realm.State<RoomModes>().byName["bf"] = [&rules, ground](Realm& realm, const RoomKey& key) {
        std::optional<RoomTeams> teams = realm.State<ArrangedMatches>().TakeTeams(realm, key);
        BattlefieldRules own = rules;
        own.prepareSeconds *= PaceOf(realm);
        auto mode = std::make_unique<Battlefield>(own, *ground, KindOf(realm, key, teams));
        mode->onOver = [key](Field& field, const BfResult& result) { Close(key, field, result); };
        return NewRoom{.arena = ground->arena, .mode = std::move(mode), .teams = std::move(teams)};
    };
    InstallBfQueue(realm);
}

}  // namespace Orvessa::Keepwright::Server
