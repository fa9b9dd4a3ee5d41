#include "server/war/simulation/fighting.hpp"

#include <algorithm>
#include <ranges>

#include "core/numbers.hpp"
#include "server/war/simulation/damage.hpp"
#include "server/war/simulation/marching.hpp"
#include "server/war/simulation/targets.hpp"

namespace Orvessa::Keepwright::Server::Kharu {
namespace {

constexpr float kArm = 1.3f;  ///< metres that a man with a sword reaches

float ReachOf(const Squad& squad) {
    return std::max(squad.figures.range, kArm);
}

void Heal(War& war, const Target& patient, float health) {
    Soldier& soldier = war.troops.soldiers[patient.index];
    soldier.health =
        std::min(soldier.health + health, war.troops.squads[soldier.squad].figures.health);
}

void Strike(War& war, Soldier& soldier, Squad& squad, MpPoint at) {
    const Striker striker{.team = squad.team, .lord = squad.lord};
    const Figures& figures = squad.figures;
    soldier.reloadIn = figures.reload;
    squad.foughtSeconds = 0;
    war.news.push_back({.type = BfCodes::BE_NATK,
                        .a = BfCodes::CODE_NPC + soldier.id,
                        .value = squad.kind,
                        .at = at,
                        .isNear = true});
    if (squad.kind == WarKind::kHealer && soldier.target.what == Target::What::Soldier) {
        Heal(war, soldier.target, figures.damage * static_cast<float>(war.rules.strength.healing));
        return;
    }
    const bool isHouse = soldier.target.what == Target::What::House;
    const auto againstHouses = static_cast<float>(war.rules.strength.againstHouses);
    if (figures.splash > 0) {
        HurtAround(war, at, figures.splash, figures.damage, striker);
    }
    if (isHouse || figures.splash <= 0 || soldier.target.what == Target::What::General) {
        Hurt(war, soldier.target, isHouse ? figures.damage * againstHouses : figures.damage,
             striker);
    }
}

/// Goes back a little from whoever comes too near to a shooter.
void KeepDistance(const War& war, Soldier& soldier, const Squad& squad, MpPoint foe,
                  float seconds) {
    constexpr float kTooNear = 0.4f;  // of its range
    constexpr float kBackwards = 0.6f;
    if (soldier.target.what != Target::What::House &&
        Distance(soldier.at, foe) < kTooNear * squad.figures.range) {
        Walk(war, soldier, squad.figures.speed, soldier.at * 2 - foe, kBackwards * seconds);
        soldier.facing = Direction(foe - soldier.at);
    }
}

void Engage(War& war, Soldier& soldier, Squad& squad, float seconds) {
    const MpPoint foe = NearestPoint(war, soldier.target, soldier.at);
    if (Distance(soldier.at, foe) > ReachOf(squad)) {
        const int obstacle = Walk(war, soldier, squad.figures.speed, foe, seconds);
        if (obstacle != Ground::kNobody && war.villages.houses[obstacle].team != soldier.team) {
            soldier.target = {.what = Target::What::House, .index = obstacle};
        }
        return;
    }
    soldier.facing = Direction(foe - soldier.at);
    if (soldier.reloadIn <= 0) {
        Strike(war, soldier, squad, foe);
    } else if (squad.figures.range > 0) {
        KeepDistance(war, soldier, squad, foe, seconds);
    }
}

/// Those who fight side by side do not stand in one spot.
void MakeRoom(War& war, int slot, float seconds) {
    constexpr float kElbow = 0.8f;
    constexpr float kPush = 1.2f;  // metres a second
    Soldier& soldier = war.troops.soldiers[slot];
    MpPoint away;
    war.crowd.ForEachNear(soldier.at, kElbow, [&](int other) {
        const MpPoint apart = soldier.at - war.troops.soldiers[other].at;
        if (other != slot && apart.SquaredLength() < kElbow * kElbow) {
            // Two in the same spot go different ways.
            away = away + (apart == MpPoint() ? MpPoint{slot < other ? 1.0f : -1.0f, 0} : apart);
        }
    });
    const MpPoint place = soldier.at + Direction(away) * (kPush * seconds);
    if (war.ground.IsOpen(war.ground.CellOf(place), soldier.team)) {
        soldier.at = place;
    }
}

void MoveOne(War& war, int slot, Squad& squad, float seconds) {
    Soldier& soldier = war.troops.soldiers[slot];
    LookRound(war, slot, seconds);
    if (soldier.target) {
        Engage(war, soldier, squad, seconds);
        MakeRoom(war, slot, seconds);
        return;
    }
    const int wall = FollowWay(war, slot, seconds);
    if (wall != Ground::kNobody) {
        soldier.target = {.what = Target::What::House, .index = wall};
    }
}

void MoveSquad(War& war, int number, float seconds) {
    Squad& squad = war.troops.squads[number];
    squad.heedlessSeconds -= seconds;
    for (const int slot : squad.men) {
        MoveOne(war, slot, squad, seconds);
    }
}

}  // namespace

void PassTime(Troops& troops, float seconds) {
    for (const int number : troops.living) {
        Squad& squad = troops.squads[number];
        squad.foughtSeconds += seconds;
        squad.hitSeconds += seconds;
        for (const int slot : squad.men) {
            troops.soldiers[slot].reloadIn -= seconds;
        }
    }
}

void MoveSoldiers(War& war, float seconds) {
    const auto move = [&](int number) { MoveSquad(war, number, seconds); };
    // Whoever comes first strikes first, so they take turns at that.
    war.lastComeFirst = !war.lastComeFirst;
    if (war.lastComeFirst) {
        std::ranges::for_each(war.troops.living | std::views::reverse, move);
    } else {
        std::ranges::for_each(war.troops.living, move);
    }
}

}  // namespace Orvessa::Keepwright::Server::Kharu
