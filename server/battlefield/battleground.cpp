/*
 * Holds the soldiers and buildings of both sides and works out who can be struck and what a blow
 * does. TakeStock builds a list of foes for each side, which serves until it is next called; as
 * someone on it may have died since, Find tells whether a code still stands for a living target.
 * Blows go through the Hurt methods, which note events and record falls for the caller to count.
 * Each fall may unlock more of a town, which OpenBuildings works out afresh.
 */
#include "server/battlefield/battleground.hpp"

#include <algorithm>

#include "core/lookup.hpp"
#include "net/wire/battlefield/map.hpp"
#include "server/battlefield/soldiers.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// Higher ids would run into the codes of structures.
constexpr int kHighestSoldier = 28'000;
constexpr float kSoldierRadius = 0.3f;
constexpr float kLargeRadius = 0.9f;  ///< of carts and generals

/// Whom a blow that strikes only one takes first.
enum Order { kHero, kSoldier, kBuilding, kLockedBuilding };

RoomTarget TargetOf(const RoomHero& hero) {
    return {.code = hero.ent, .place = hero.Place(), .order = kHero};
}

// Goes by the soldier's kind, so carts and generals can be struck from farther off than common
// soldiers.
RoomTarget TargetOf(const BfSoldier& soldier) {
    const bool isLarge = soldier.kind == BfCodes::BK_CART || soldier.kind == BfCodes::BK_GEN;
    return {.code = soldier.Code(),
            .place = soldier.place,
            .radius = isLarge ? kLargeRadius : kSoldierRadius,
            .order = kSoldier};
}

// The lock travels in `order`, from which IsOpen reads it back. It is as old as the target, so
// HurtBuilding asks the building itself once more.
RoomTarget TargetOf(const BfBuilding& building) {
    return {.code = building.Code(),
            .place = building.plan.place,
            .radius = building.plan.r,
            .order = building.isOpen ? kBuilding : kLockedBuilding};
}

/// Nobody can strike a general over the walls: his hall opens when he falls, and it needs a broken
/// gate for that.
bool IsBehindGates(const Battleground& ground, const BfSoldier& soldier) {
    return soldier.kind == BfCodes::BK_GEN && !HasBrokenGate(ground, soldier.team);
}

bool HasTower(const Battleground& ground, int team, int lane) {
    return std::ranges::any_of(ground.buildings, [&](const BfBuilding& building) {
        return building.plan.kind == BfCodes::BB_OUTER && building.plan.team == team &&
               building.plan.lane == lane && building.Stands();
    });
}

// A town opens from the outside in. A gate waits for the BB_OUTER buildings of its own lane, while
// BB_INNER and the hall need just one broken gate in whichever lane; the hall also needs its
// general away. So with the towers of lane 1 down, only the gate of lane 1 opens, and once it
// breaks, all of the inner buildings do.
bool MayOpen(const Battleground& ground, const BfBuilding& building, bool generalIsAway) {
    const int team = building.plan.team;
    switch (building.plan.kind) {
        case BfCodes::BB_GATE:
            return !HasTower(ground, team, building.plan.lane);
        case BfCodes::BB_INNER:
            return HasBrokenGate(ground, team);
        case BfCodes::BB_HALL:
            return HasBrokenGate(ground, team) && generalIsAway;
        default:
            return true;
    }
}

/// The nearest soldier; without one, the nearest hero.
const RoomTarget* ChooseTarget(const Battleground& ground, const Field& field,
                               const BfStructure& shooter, float reach) {
    const auto nearest = [&](auto isOfKind) {
        return NearestFoe(ground.FoesOf(shooter.team), shooter.place, reach,
                          [&](const RoomTarget& foe) {
                              // The list may be older than the last blow, so Find makes sure that
                              // the foe still lives. Without it a building could waste its shot on
                              // a soldier whom another one has just killed.
                              return isOfKind(foe.code) && ground.Find(field, foe.code);
                          });
    };
    const RoomTarget* soldier = nearest(BfCodes::IsNpc);
    return soldier != nullptr ? soldier
                              : nearest([](int code) { return code < BfCodes::CODE_NPC; });
}

}  // namespace

Battleground::Battleground(const BattlefieldRules& rules, const BfMap& map, const ZarnMpGrid& grid)
    : rules(rules), map(map) {
    // The order of the map has to be kept: a structure's code less CODE_BLD is used as its index
    // in this list.
    for (const BfStructure& structure : map.structures) {
        buildings.push_back({.plan = structure,
                             .health = structure.maxHp,
                             .cells = CellsOfBfGate(grid, map, structure)});
    }
}

bool Battleground::IsOpen(const RoomTarget& target) {
    return target.order != kLockedBuilding;
}

void Battleground::TakeStock(const Field& field) {
    falls.clear();
    // The dead leave the list only here, so whoever was a target at the last stocktaking can still
    // be looked up by his id until the next.
    std::erase_if(soldiers, [](const BfSoldier& soldier) { return !soldier.Lives(); });
    for (const int team : {0, 1}) {
        // What this side may strike, so it holds the other side's heroes, soldiers and buildings.
        // Locked buildings are in it too, marked by their order, which lets a blow at one be
        // answered with a note; a general behind whole gates is not.
        std::vector<RoomTarget>& foes = foes_.at(team);
        foes.clear();
        for (const RoomHero& hero : field.heroes) {
            if (hero.Team() != team && hero.CanBeHurt()) {
                foes.push_back(TargetOf(hero));
            }
        }
        for (const BfSoldier& soldier : soldiers) {
            if (soldier.team != team && !IsBehindGates(*this, soldier)) {
                foes.push_back(TargetOf(soldier));
            }
        }
        for (const BfBuilding& building : buildings) {
            if (building.plan.team != team && building.Stands()) {
                foes.push_back(TargetOf(building));
            }
        }
    }
}

std::optional<RoomTarget> Battleground::Find(const Field& field, int code) const {
    // Builds the target anew from the present state, so its place is that of now and not of the
    // last stocktaking.
    const auto living = [&](const auto& all, auto isLiving) {
        const auto found = std::ranges::find_if(
            all, [&](const auto& one) { return one.Code() == code && isLiving(one); });
        return found != all.end() ? std::optional(TargetOf(*found)) : std::nullopt;
    };
    if (BfCodes::IsStructure(code)) {
        return living(buildings, [](const BfBuilding& one) { return one.Stands(); });
    }
    if (BfCodes::IsNpc(code)) {
        return living(soldiers, [](const BfSoldier& one) { return one.Lives(); });
    }
    const RoomHero* hero = field.Find(code);
    // Asks only that the hero is not down, while TakeStock also leaves out those who cannot be
    // hurt at the moment.
    return hero != nullptr && !hero->IsDown() ? std::optional(TargetOf(*hero)) : std::nullopt;
}

BfSoldier* Battleground::FindSoldier(int id) {
    return FindById(soldiers, id);
}

BfSoldier& Battleground::Enlist(int kind, int team, int lane, MpPoint place) {
    do {
        // Counts from 1 to 28,000 and then starts again at 1, as 28000 % 28000 + 1 = 1. Ids still
        // in use are skipped, so there must be fewer soldiers than ids or the loop would not end.
        // Zero is never given.
        lastId_ = lastId_ % kHighestSoldier + 1;
    } while (FindSoldier(lastId_) != nullptr);
    const int health = rules.soldiers.Of(kind).health;
    return soldiers.emplace_back(BfSoldier{.id = lastId_,
                                           .kind = kind,
                                           .team = team,
                                           .lane = lane,
                                           .place = place,
                                           .health = health,
                                           .mostHealth = health});
}

void Battleground::Walk(const Field& field, BfSoldier& soldier, MpPoint target, float speed) const {
    // Taken before the step: once he has arrived, the difference would be zero and show no
    // direction.
    soldier.yaw = ToYaw(target - soldier.place);
    soldier.place = WalkToward(field, soldier.team, soldier.place, target, speed);
}

// For blows that no hero deals, which is why the source is 0. Structures take `toStructures` and
// everyone else `damage`. The target has to be in the field or the lists still, as what is looked
// up here is used without a check.
void Battleground::Strike(Field& field, const BfStrength& strength, const RoomTarget& target) {
    if (BfCodes::IsStructure(target.code)) {
        HurtBuilding(field, buildings.at(target.code - BfCodes::CODE_BLD), 0,
                     strength.toStructures);
    } else if (BfCodes::IsNpc(target.code)) {
        HurtSoldier(*FindSoldier(target.code - BfCodes::CODE_NPC), 0, strength.damage);
    } else {
        HurtHero(field, *field.Find(target.code), strength.damage);
    }
}

void Battleground::HurtHero(Field& field, RoomHero& hero, int damage) {
    if (!hero.CanBeHurt() || hero.IsDodging()) {
        return;
    }
    const int taken = Withstand(hero, damage);
    // A blow that is wholly withstood makes no event.
    if (taken > 0) {
        Announce(BfCodes::BE_HURT, 0, hero.ent, taken);
    }
    field.HurtQuietly(hero, 0, taken);
}

void Battleground::HurtSoldier(BfSoldier& soldier, int source, int damage) {
    // The dead stay in the list until the next stocktaking, so this check is what gives a soldier
    // a single fall, however many blows reach him in one tick.
    if (!soldier.Lives()) {
        return;
    }
    if (source != 0) {
        // Only a hero's blow is told, and with its full strength: 25 against a soldier with 10
        // health left is announced as 25 and leaves him at -15.
        Announce(BfCodes::BE_HITN, source, soldier.Code(), damage, soldier.place);
    }
    soldier.health -= damage;
    if (!soldier.Lives()) {
        Announce(BfCodes::BE_NDIE, 0, soldier.Code(), 0, soldier.place);
        falls.push_back({.code = soldier.Code(),
                         .kind = soldier.kind,
                         .team = soldier.team,
                         .place = soldier.place,
                         .killer = source});
    }
}

void Battleground::HurtBuilding(Field& field, BfBuilding& building, int source, int damage) {
    // A locked building takes nothing, whoever strikes. A fallen one is passed over, so Fell runs
    // once for each building.
    if (!building.isOpen || !building.Stands()) {
        return;
    }
    if (source != 0) {
        Announce(BfCodes::BE_HITB, source, building.Code(), damage, building.plan.place);
    }
    // Stops at zero: a blow of 50 at 30 health leaves 0.
    building.health = std::max(building.health - damage, 0);
    building.wasHit = true;
    if (!building.Stands()) {
        Fell(building, source, field);
    }
}

void Battleground::Fell(const BfBuilding& building, int source, Field& field) {
    // Changes the grid of the running field, so that the way through a broken gate is free from
    // now on.
    SetBfGate(field.arena->grid, building.cells, building.plan.team, /*stands=*/false);
    // The event only shows the points; Battlefield adds them to the side when it goes through the
    // falls, so both have to read them from the same rule.
    Announce(BfCodes::BE_BDOWN, 0, building.Code(), rules.structures.Of(building.plan.kind).points,
             building.plan.place);
    falls.push_back({.code = building.Code(),
                     .kind = building.plan.kind,
                     .team = building.plan.team,
                     .place = building.plan.place,
                     .killer = source});
}

void Battleground::Announce(BfCodes::Event type, int a, int b, int value, MpPoint place) {
    // The numbers travel in 16 bits, which is why the ids of soldiers have a ceiling. Unlike the
    // falls, the events are not cleared by TakeStock.
    events.push_back({.type = type,
                      .a = Fit<std::int16_t>(a),
                      .b = Fit<std::int16_t>(b),
                      .value = Fit<std::int16_t>(value),
                      .x = ToBfUnits(place.x),
                      .z = ToBfUnits(place.z)});
}

bool HasBrokenGate(const Battleground& ground, int team) {
    return std::ranges::any_of(ground.buildings, [&](const BfBuilding& building) {
        return building.plan.kind == BfCodes::BB_GATE && building.plan.team == team &&
               !building.Stands();
    });
}

void OpenBuildings(Battleground& ground, const std::array<bool, 2>& generalIsAway) {
    for (BfBuilding& building : ground.buildings) {
        const int team = building.plan.team;
        const bool wasOpen = building.isOpen;
        // Worked out anew each time and not only switched on, so a hall locks again if its general
        // is no longer away.
        building.isOpen = building.Stands() && MayOpen(ground, building, generalIsAway.at(team));
        // Tells of the change from locked to open, not of every tick in which the hall stays open.
        if (building.plan.kind == BfCodes::BB_HALL && building.isOpen && !wasOpen) {
            ground.Announce(BfCodes::BE_HALLOPEN, team, 0, 0, building.plan.place);
        }
    }
}

void ShootFromBuildings(Battleground& ground, Field& field) {
    for (BfBuilding& building : ground.buildings) {
        const BfStrength& strength = ground.rules.structures.Of(building.plan.kind).strength;
        // The order of these tests matters: only a standing building with a weapon counts down.
        // With a pause of 20 ticks, a shot in tick 100 is followed by the next in tick 120.
        // Without a target the count runs on below zero, so the building fires as soon as one
        // comes within reach.
        if (!building.Stands() || strength.damage == 0 || --building.coolTicks > 0) {
            continue;
        }
        if (const RoomTarget* target = ChooseTarget(ground, field, building.plan, strength.reach)) {
            building.coolTicks = ToTicks(strength.everySeconds);
            // Announced before the blow, so that the shot comes ahead of the harm or death it
            // causes in the list of events.
            ground.Announce(BfCodes::BE_SHOT, building.Code(), 0, 0, target->place);
            ground.Strike(field, strength, *target);
        }
    }
}

}  // namespace Orvessa::Keepwright::Server
