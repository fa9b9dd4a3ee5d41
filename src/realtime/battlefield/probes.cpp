/*
 * Lets test scenarios look at the running battlefield and act on it through the global lab. The
 * public functions check that the lab exists, or lean on AdHero to do so, and answer with nothing,
 * zero or false when it does not. Places come from the vis of heroes and soldiers, that is, in the
 * room's coordinates.
 */
#include "realtime/battlefield/probes.hpp"

#include <vector>

#include "realtime/battlefield/battlefield.hpp"
#include "realtime/battlefield/events.hpp"
#include "realtime/control/mouse.hpp"
#include "realtime/control/targets.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/scene.hpp"

namespace Orvessa::Keepwright::BfProbes {
namespace {

std::vector<Vec3> Fighters() {
    std::vector<Vec3> places;
    if (ZARN_MpLab::I) {
        for (const auto& [id, npc] : ZARN_MpLab::I->Find<MpBattlefield>()->match.bfN) {
            // Soldiers of both teams count, as the team is not looked at.
            if (npc.act == 1) {
                places.push_back(npc.vis);
            }
        }
    }
    return places;
}

// Needs a lab, as it goes through the pointer unchecked. Callers ask AdHero first, which gives
// nothing without one.
std::optional<Vec3> NearestSoldier(Vec3 own) {
    std::optional<Vec3> nearest;
    for (const auto& [id, npc] : ZARN_MpLab::I->Find<MpBattlefield>()->match.bfN) {
        if (npc.team != ZARN_MpLab::I->link.myTeam &&
            (!nearest || glm::distance(npc.vis, own) < glm::distance(*nearest, own))) {
            nearest = npc.vis;
        }
    }
    return nearest;
}

const Ent* NearestHero(Vec3 own) {
    return MpTargeting::NearestEnemy(ZARN_MpLab::I->entities.ents, ZARN_MpLab::I->link.myTeam, own);
}

}  // namespace

// Tries each point as a centre and compares it with all the others, so the work grows with the
// square of their number. For points at 0, 10 and 20 metres on a line, the outer two gather 2 and
// the middle one 3, which gives a crowd of 3 about 10.
std::optional<Crowd> DensestOf(std::span<const Vec3> points) {
    constexpr float kTogether = 14.0f;  // metres
    std::optional<Crowd> densest;
    for (const Vec3& centre : points) {
        Crowd crowd;
        for (const Vec3& point : points) {
            if (glm::distance(point, centre) < kTogether) {
                crowd.middle += point;
                ++crowd.count;
            }
        }
        // The centre counts itself, so the count is at least 1 and the division holds. Until then
        // middle is a sum. Of equal crowds the first stays.
        if (!densest || crowd.count > densest->count) {
            densest = {.middle = crowd.middle / static_cast<float>(crowd.count),
                       .count = crowd.count};
        }
    }
    return densest;
}

int AdFightCount() {
    return Count(Fighters());
}

std::optional<Crowd> AdDenseFight() {
    return DensestOf(Fighters());
}

void AdBfGo(Vec3 goal) {
    if (ZARN_MpLab::I) {
        ZARN_MpLab::I->Find<MpMouse>()->GoTo(OnFloor(goal));
    }
}

std::optional<Vec3> AdHero() {
    const Ent* own =
        ZARN_MpLab::I ? ZARN_MpLab::I->entities.Find(ZARN_MpLab::I->link.myEnt) : nullptr;
    return own != nullptr ? std::optional(own->vis) : std::nullopt;
}

std::optional<Vec3> AdNearestFoe() {
    const std::optional<Vec3> own = AdHero();
    if (!own) {
        return std::nullopt;
    }
    const Ent* hero = NearestHero(*own);
    return hero != nullptr ? std::optional(hero->vis) : NearestSoldier(*own);
}

bool BfTestEnemyNear(float metres) {
    const std::optional<Vec3> own = AdHero();
    if (!own) {
        return false;
    }
    // Both are measured, since AdNearestFoe would give a hero at 30 metres and hide a soldier at
    // 5.
    const Ent* hero = NearestHero(*own);
    const std::optional<Vec3> soldier = NearestSoldier(*own);
    return (hero != nullptr && glm::distance(hero->vis, *own) < metres) ||
           (soldier && glm::distance(*soldier, *own) < metres);
}

void BfTestCalls() {
    if (ZARN_MpLab::I) {
        // Handed straight to the events layer, so the streak is called out without having taken
        // place in the match.
        ZARN_MpLab::I->Find<MpBattlefieldEvents>()->BfEvent(
            {.type = BfCodes::BE_STREAK,
             .a = static_cast<std::int16_t>(ZARN_MpLab::I->link.myEnt),
             .value = 5});
    }
}

}  // namespace Orvessa::Keepwright::BfProbes
