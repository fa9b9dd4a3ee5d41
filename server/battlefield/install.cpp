/*
 * Registers the battlefield in the realm's room modes, and then its queue. The map is laid out
 * once, here, and shared by all battlefield rooms, while each room gets its own copy of the rules.
 * The factory takes the teams of an arranged match, picks the kind of match, and hangs the closing
 * of the event on the mode's onOver.
 */
#include "server/battlefield/battlefield.hpp"
#include "server/battlefield/queue.hpp"
#include "server/party/events.hpp"
#include "server/rooms/arranged.hpp"
#include "server/rooms/rules.hpp"
#include "server/topics.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

Battlefield::Kind KindOf(Realm& realm, const RoomKey& key) {
    if (!GameModes::IsArranged(key.instance)) {
        return Battlefield::Kind::Open;
    }
    return realm.State<ArrangedMatches>().IsOfficial(key) ? Battlefield::Kind::Official
                                                          : Battlefield::Kind::Practice;
}

}  // namespace

void InstallBattlefield(Realm& realm) {
    const auto& rules = realm.tables.Get<BattlefieldRules>("battlefield");
    const auto ground = std::make_shared<const BattlefieldGround>(
        GroundOf(realm.tables.Get<BattlefieldPlan>("battlefield_map"), rules));
    realm.State<RoomModes>().byName[GameModes::kBattlefield.key] =
        [&rules, ground](Realm& realm, const RoomKey& key) {
            std::optional<RoomTeams> teams = realm.State<ArrangedMatches>().TakeTeams(realm, key);
            // A room that was not arranged may go on without teams; an arranged one gets an empty
            // NewRoom.
            if (GameModes::IsArranged(key.instance) && !teams) {
                return NewRoom();  // that match is over
            }
            // A copy, since the pace would otherwise be multiplied into the shared table again
            // with each room.
            BattlefieldRules own = rules;
            own.prepareSeconds *= PaceOf(realm);
            const Battlefield::Kind kind = KindOf(realm, key);
            auto mode = std::make_unique<Battlefield>(own, *ground, kind);
            const EventRewards& rewards = realm.tables.Get<EventRules>("battlefield_queue").rewards;
            // The raw pointer is taken before mode is moved into the NewRoom. The callback belongs
            // to the mode it points to, so it does not outlive it.
            mode->onOver = [key, rewards, room = mode.get()](Field& field, const BfResult& result) {
                CloseEvent(key, field,
                           {.event = GameModes::kBattlefield.name,
                            .winner = result.winner,
                            .rewards = rewards,
                            .deeds = room->DeedsOfPlayers(field)});
            };
            // An official match weighs nothing, unlike the other two kinds.
            return NewRoom{
                .arena = ground->arena,
                .mode = std::move(mode),
                .teams = std::move(teams),
                .weight = kind == Battlefield::Kind::Official ? 0.0 : RoomWeight::kBattlefield};
        };
    InstallBfQueue(realm);
}

}  // namespace Orvessa::Keepwright::Server
