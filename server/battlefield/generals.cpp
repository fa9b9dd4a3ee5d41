/*
 * Brings each team's general to his post, lets him fight intruders, and sends him away for a time
 * when he falls. Advance counts that time down, lands a slam whose warning has run out, and then
 * lets Fight walk, strike or announce the next slam. Mourn reads the falls and sets the time that
 * Advance counts. Both work on posts_, which has one entry for each team and knows the general by
 * his soldier id.
 */
#include "server/battlefield/generals.hpp"

#include <algorithm>

#include "server/battlefield/soldiers.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// Whoever has come into the fortress, near his post. A standing gate hides those before it.
const RoomTarget* IntruderOf(const Battleground& ground, const Field& field,
                             const BfSoldier& general) {
    const MpPoint post = ground.map.camps.at(general.team).bfGenPost;
    const auto isInside = [&](const RoomTarget& foe) {
        return !BfCodes::IsStructure(foe.code) && ground.Find(field, foe.code) &&
               field.Grid()->Clear(general.place, foe.place, 1 - general.team);
    };
    // The leash is measured from the post and not from the general, so a foe cannot lure him
    // farther away step by step.
    return NearestFoe(ground.FoesOf(general.team), post, ground.rules.general.leash, isInside);
}

}  // namespace

void BfGenerals::Advance(Battleground& ground, Field& field) {
    for (const int team : {0, 1}) {
        Post& post = posts_.at(team);
        // Taken before the countdown, so that he returns just on the tick that goes from 1 to 0.
        // By awayTicks == 0 alone, a living general would be enlisted again on each tick.
        const bool wasAway = post.awayTicks > 0;
        post.awayTicks = std::max(post.awayTicks - 1, 0);
        if (post.soldier == 0 || (wasAway && post.awayTicks == 0)) {
            Return(ground, team);
        }
        BfSoldier* general = ground.FindSoldier(post.soldier);
        if (general == nullptr || !general->Lives()) {
            continue;  // he may have fallen in this tick
        }
        // Fight announces a slam after this check, so its first tick is counted on the next
        // Advance: 3 warning ticks land it three calls later.
        if (post.slam && --post.slam->ticks == 0) {
            Land(ground, field, *post.slam, team);
            post.slam.reset();
        }
        Fight(ground, field, post, *general);
    }
}

void BfGenerals::Return(Battleground& ground, int team) {
    Post& post = posts_.at(team);
    // Must be read before the new id overwrites the old one. The first arrival is not announced.
    const bool isFirst = post.soldier == 0;
    const MpPoint place = ground.map.camps.at(team).bfGenPost;
    post.soldier = ground.Enlist(BfCodes::BK_GEN, team, 1, place).id;
    if (!isFirst) {
        ground.Announce(BfCodes::BE_GBACK, team, 0, 0, place);
    }
}

void BfGenerals::Mourn(Battleground& ground) {
    for (const BfFall& fall : ground.falls) {
        if (fall.kind == BfCodes::BK_GEN) {
            Post& post = posts_.at(fall.team);
            post.awayTicks = ToTicks(ground.rules.general.awaySeconds);
            // A slam that he had announced is dropped with him and does not land.
            post.slam.reset();
            ground.Announce(BfCodes::BE_GDOWN, fall.team, 0, 0, fall.place);
        }
    }
}

void BfGenerals::Fight(Battleground& ground, Field& field, Post& post, BfSoldier& general) {
    const BfSoldierRules& rules = ground.rules.soldiers.general;
    post.slamCoolTicks = std::max(post.slamCoolTicks - 1, 0);
    general.coolTicks = std::max(general.coolTicks - 1, 0);
    const RoomTarget* foe = IntruderOf(ground, field, general);
    if (foe == nullptr) {
        const MpPoint home = ground.map.camps.at(general.team).bfGenPost;
        if (Distance(general.place, home) > 0.2f) {
            ground.Walk(field, general, home, rules.speed);
        }
        return;
    }
    if (post.slamCoolTicks == 0 && !post.slam) {
        const BfGeneralRules& slam = ground.rules.general;
        post.slamCoolTicks = ToTicks(slam.slamEverySeconds);
        // The mark stays where the foe stood at the warning. He can walk and strike while it runs.
        post.slam = {.place = foe->place, .ticks = ToTicks(slam.slamWarningSeconds)};
        ground.Announce(BfCodes::BE_GTELE, 0, 0, RoundToInt(slam.slamRadius * 10.0f), foe->place);
    }
    // Reach counts to the foe's edge: at distance 3, a foe of radius 1 is 2 away, and a reach of 2
    // is enough.
    if (Distance(general.place, foe->place) - foe->radius > rules.strength.reach) {
        ground.Walk(field, general, foe->place, rules.speed);
    } else if (general.coolTicks == 0) {
        general.coolTicks = ToTicks(rules.strength.everySeconds);
        general.yaw = ToYaw(foe->place - general.place);
        ground.Strike(field, rules.strength, *foe);
    }
}

/// A dash leads out of it unharmed.
void BfGenerals::Land(Battleground& ground, Field& field, const BfSlam& slam, int team) {
    const BfGeneralRules& rules = ground.rules.general;
    ground.Announce(BfCodes::BE_GSLAM, 0, 0, 0, slam.place);
    for (RoomHero& hero : field.heroes) {
        if (hero.Team() != team && !hero.IsDodging() &&
            Distance(hero.Place(), slam.place) < rules.slamRadius) {
            ground.HurtHero(field, hero, rules.slamDamage);
        }
    }
    for (BfSoldier& soldier : ground.soldiers) {
        if (soldier.team != team && Distance(soldier.place, slam.place) < rules.slamRadius) {
            ground.HurtSoldier(soldier, 0, rules.slamDamage);
        }
    }
}

}  // namespace Orvessa::Keepwright::Server
