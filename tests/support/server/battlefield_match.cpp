/*
 * Builds one room that runs a battlefield on the shipped tables, or on tables that a test has
 * altered. The mode is wrapped, so that advancing the field ends with a call of the match's
 * `happens`, where a test can look at the field or change it.
 */
#include "tests/support/server/battlefield_match.hpp"

#include "server/frame/tables.hpp"

namespace Orvessa::Testing {

using namespace Keepwright::Server;

namespace {

class Watched : public Battlefield {
public:
    Watched(BattlefieldMatch& match)
        : Battlefield(match.tables.rules, match.ground), match_(match) {}

    void Advance(Field& field) override {
        Battlefield::Advance(field);
        match_.happens(field);
    }

private:
    // Points back into the match that owns the room, so the match has to stay where it was built.
    BattlefieldMatch& match_;
};

}  // namespace

BattlefieldTables::BattlefieldTables() {
    Tables tables(KEEPWRIGHT_SERVER_TABLES);
    rules = tables.Get<BattlefieldRules>("battlefield");
    plan = tables.Get<BattlefieldPlan>("battlefield_map");
}

BattlefieldTables BattlefieldTables::Quiet() {
    // In seconds, this is more than eleven days of simulated time.
    constexpr double kNever = 1e6;
    BattlefieldTables tables;
    tables.rules.botAfterSeconds = kNever;
    tables.rules.prepareSeconds = 0.0;
    tables.rules.waves = {.everySeconds = kNever, .siegeEvery = 1};
    tables.rules.carts.firstSeconds = kNever;
    for (BfStructureRules* shooter :
         {&tables.rules.structures.tower, &tables.rules.structures.innerTower,
          &tables.rules.structures.hall}) {
        shooter->strength.damage = 0;
    }
    return tables;
}

// `ground` is made from `tables`, which must therefore stay declared before it.
BattlefieldMatch::BattlefieldMatch(std::uint64_t seed, BattlefieldTables given)
    : tables(std::move(given)), ground(GroundOf(tables.plan, tables.rules)) {
    auto watched = std::make_unique<Watched>(*this);
    // Taken before the room becomes the owner; it is valid as long as `room` lives.
    mode = watched.get();
    HeroIdentity bot{.name = "Bạch Hạc"};
    bot.skills.fill({.id = "SKILL"});
    bot.skills[2].cast.stunSec = 0.66f;
    room = std::make_unique<Room>(
        NewRoom{.arena = ground.arena, .mode = std::move(watched)},
        RoomSettings{.number = 1, .seed = seed, .graceTicks = 900, .bots = {bot}});
}

}  // namespace Orvessa::Testing
