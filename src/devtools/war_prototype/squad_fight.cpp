/*
 * Moves the squads, lets them fight and takes the player's orders. Each Step takes a living squad
 * through Fight, Walk and Stand: Fight chooses the foe, a foe stops Walk, and Stand turns the leg
 * and its done share into a place and a facing. Dead squads stay in the deque, so the raw pointers
 * in mine, sel, foe and the chase keep pointing at real squads. Roaming squads come back after a
 * while, the player's do not.
 */
#include "devtools/war_prototype/squad_fight.hpp"

#include <algorithm>

namespace Orvessa::Keepwright {
namespace {

Vec3 PointOf(const WarPoint& point) {
    return {point.x, point.y, point.z};
}

/// Of length 1, or zero for two places above each other.
Vec3 LevelDirection(Vec3 from, Vec3 to) {
    return Normalized(Vec3(to.x - from.x, 0, to.z - from.z));
}

}  // namespace

void Squad::Stats() {
    constexpr float kHealthOfOne = 100;
    constexpr float kDamageOfOne = 9;
    constexpr float kGainOfLevel = 0.2f;
    // Ten troops of level 3 make 10 * 1.4 = 14, so 1400 health and 126 damage a second. hp is
    // refilled too, so a call in mid-fight would heal the squad.
    const float strength = static_cast<float>(std::max(count, 1)) *
                           (1 + kGainOfLevel * static_cast<float>(std::max(level - 1, 0)));
    maxHp = hp = kHealthOfOne * strength;
    dps = kDamageOfOne * strength;
    shown = Clamp(count, 1, kMostFigures);
}

int Squad::Alive() const {
    // A part of a figure counts as a whole one: 250 of 600 health with 6 shown gives 2.5, so 3
    // stand.
    const float left = hp / std::max(maxHp, 1.0f) * static_cast<float>(shown);
    return dead ? 0 : Clamp(CeilToInt(left), 1, shown);
}

void Squad::Order(Vec3 from, Vec3 to) {
    constexpr float kMarch = 3.2f;  // metres a second
    a = from;
    b = to;
    s = 0;
    // A leg of 64 metres gives 0.05, so it takes 20 seconds. Under 1 metre the divisor stays 1,
    // which also avoids a division by zero.
    sp = kMarch / std::max(glm::distance(from, to), 1.0f);
    hold = false;
}

Squad& SquadFight::AddRoaming(Squad squad, Random& random) {
    Squad& added = squads.emplace_back(std::move(squad));
    added.Stats();
    NewLeg(added, random);
    // Replaces NewLeg's zero, so the squads start spread along their roads rather than all at the
    // ends.
    added.s = random.Value();
    Stand(added);
    return added;
}

Squad* SquadFight::AddMine(Squad squad) {
    constexpr float kApart = 7;  // metres
    constexpr float kSecondsApart = 0.37f;
    if (Count(mine) >= MAX_MINE) {
        return nullptr;
    }
    const Vec3 home = PointOf(Home());
    const Vec3 gate = Gate();
    const Vec3 aside = Cross(kUp, LevelDirection(home, gate));
    // Runs from -1 upwards, so the first three squads are sent 7 metres to one side of the gate,
    // to the gate itself and 7 metres to the other side.
    const float place = static_cast<float>(Count(mine) - 1);

    Squad& added = squads.emplace_back(std::move(squad));
    added.mine = true;
    added.ph = kSecondsApart * static_cast<float>(Count(mine));
    added.slots = added.count * added.hosing;
    added.Stats();
    added.Order(home, gate + aside * (kApart * place));
    Stand(added);
    mine.push_back(&added);
    return &added;
}

Vec3 SquadFight::Gate() const {
    constexpr float kBeforeVillage = 4;
    const ZARN_KvTerrain& land = field_.terrain;
    const Vec3 home = PointOf(Home());
    const Vec3 middle{land.SizeX / 2, 0, land.SizeZ / 2};
    return home + LevelDirection(home, middle) * (land.PlotRadius + kBeforeVillage);
}

void SquadFight::Step(float seconds) {
    for (Squad& squad : squads) {
        if (!squad.dead) {
            Fight(squad, seconds);
            Walk(squad, seconds);
            Stand(squad);
        } else if (!squad.mine) {
            squad.deadT -= seconds;
            if (squad.deadT <= 0) {
                Respawn(squad);
            }
        }
    }
    stagedFight_ = stagedFight_ || (staged_ && staged_->foe);
}

void SquadFight::Fight(Squad& squad, float seconds) {
    constexpr float kHeldReach = 1.6f * ENGAGE;
    Squad*& foe = squad.foe;
    // A foe is taken within ENGAGE but kept up to 1.6 times that, so a pair at the edge does not
    // join and part in turn.
    if (foe && (foe->dead || glm::distance(foe->at, squad.at) > kHeldReach)) {
        foe = nullptr;
    }
    if (!foe) {
        foe = NearestEnemy(squad.team, squad.at, ENGAGE);
        if (foe && !foe->foe) {
            foe->foe = &squad;
        }
    }
    // The chased enemy may move on, so the leg is drawn anew each step until some foe is within
    // reach.
    if (!foe && &squad == chase_ && chased_ && !chased_->dead) {
        squad.Order(squad.at, chased_->at);
    }
    if (!foe) {
        return;
    }
    foe->hp -= squad.dps * seconds;
    if (foe->hp <= 0) {
        Kill(*foe);
        foe = nullptr;
        // It goes on along its leg, in place of taking a new one at once.
        constexpr float kNotDone = 0.999f;
        squad.s = squad.mine ? squad.s : std::min(squad.s, kNotDone);
    }
}

Squad* SquadFight::NearestEnemy(int team, Vec3 place, float reach) {
    Squad* nearest = nullptr;
    for (Squad& other : squads) {
        const float distance = glm::distance(other.at, place);
        // Each find shortens the reach, so the last one kept is the nearest; of two equally far,
        // the first in the list wins.
        if (other.team != team && !other.dead && distance < reach) {
            nearest = &other;
            reach = distance;
        }
    }
    return nearest;
}

void SquadFight::Kill(Squad& squad) {
    constexpr float kSecondsAway = 20;
    squad.foe = nullptr;
    squad.dead = true;
    squad.hp = 0;
    squad.deadT = kSecondsAway;
    if (squad.mine) {
        std::erase(mine, &squad);
        // The selection must not stay on a dead squad, so it passes to the first one left, or to
        // none.
        if (sel == &squad) {
            sel = mine.empty() ? nullptr : mine.front();
        }
    }
}

void SquadFight::NewLeg(Squad& squad, Random& random) const {
    constexpr float kStroll = 1.6f;  // metres a second
    constexpr float kShortest = 5;
    const WarLine& road = field_.roads.at(random.Range(0, Count(field_.roads)));
    const bool backwards = random.Chance(0.5f);
    squad.a = PointOf(road[backwards ? 1 : 0]);
    squad.b = PointOf(road[backwards ? 0 : 1]);
    squad.s = 0;
    squad.sp = kStroll / std::max(glm::distance(squad.a, squad.b), kShortest);
}

void SquadFight::Respawn(Squad& squad) {
    const int half = Count(field_.terrain.Plots) / 2;
    const int base = random_.Range(0, half) + (squad.team == 0 ? 0 : half);
    squad.foe = nullptr;
    squad.dead = false;
    squad.hp = squad.maxHp;
    NewLeg(squad, random_);
    // Written after NewLeg, which sets a to a road's end. With 8 plots, team 0 returns at plots 0
    // to 3 and the other team at 4 to 7.
    squad.a = PointOf(field_.terrain.Plots[base]);
    Stand(squad);
}

void SquadFight::Walk(Squad& squad, float seconds) {
    if (squad.foe || squad.hold) {
        return;
    }
    squad.s += seconds * squad.sp;
    if (squad.mine) {
        squad.s = std::min(squad.s, 1.0f);
    } else if (squad.s >= 1) {
        NewLeg(squad, random_);
    }
}

/// On the ground, or up to its waist in the water.
void SquadFight::Stand(Squad& squad) const {
    constexpr float kWading = 0.5f;
    const Vec3 place = Lerp(squad.a, squad.b, squad.s);
    const float ground = field_.terrain.HeightAt(place.x, place.z);
    squad.at = {place.x, std::max(ground, field_.terrain.SeaLevel - kWading), place.z};

    const Vec3 ahead = squad.foe ? squad.foe->at - squad.at : squad.b - squad.a;
    constexpr float kNoDirection = 0.1f;
    // Within 0.1 metres the direction means little, so the old facing stays.
    if (glm::length(Vec2(ahead.x, ahead.z)) > kNoDirection) {
        squad.facing = LevelDirection(Vec3(0), ahead);
    }
}

bool SquadFight::TapEnemy(Vec3 place) {
    Squad* const enemy = sel ? NearestEnemy(sel->team, place, kTapReach) : nullptr;
    if (!enemy) {
        return false;
    }
    chase_ = sel;
    chased_ = enemy;
    sel->Order(sel->at, enemy->at);
    return true;
}

void SquadFight::OrderSelected(Vec3 place) {
    if (sel) {
        // Otherwise Fight would turn the squad back to the chased enemy.
        chase_ = nullptr;
        sel->Order(sel->at, {place.x, field_.terrain.HeightAt(place.x, place.z), place.z});
    }
}

Vec3 SquadFight::StageFight() {
    constexpr float kComesFrom = 40;  // metres from the selected squad
    constexpr float kWatchedAt = 10;
    if (!sel) {
        return Vec3(0);
    }
    const auto enemy = std::ranges::find_if(
        squads, [](const Squad& squad) { return !squad.mine && squad.team == 1 && !squad.dead; });
    if (enemy == squads.end()) {
        return sel->at;
    }
    const ZARN_KvTerrain& land = field_.terrain;
    const Vec3 inward = LevelDirection(sel->at, {land.SizeX / 2, 0, land.SizeZ / 2});
    // stagedFight_ then stays false until a Step finds this enemy with a foe.
    staged_ = &*enemy;
    stagedFight_ = false;
    enemy->a = sel->at + inward * kComesFrom;
    enemy->b = sel->at;
    enemy->s = 0;
    // A tenth of the 40-metre leg each second, so about 4 metres a second.
    enemy->sp = 0.1f;
    enemy->foe = nullptr;
    enemy->hp = enemy->maxHp;
    Stand(*enemy);
    // The selected squad waits here until its next Order, which clears hold.
    sel->hold = true;
    return sel->at + inward * kWatchedAt;
}

}  // namespace Orvessa::Keepwright
