/*
 * Finds whom an entity can aim at by a linear search over the entities of other teams, measured
 * between the places where they are drawn. The lookups built on it differ in whether the dead
 * count and in what they hand back: the entity, the way to it, its distance or its place. A
 * separate test asks whether a blow would strike anyone. Returned pointers lead into the caller's
 * map and last no longer than its entries.
 */
#include "realtime/control/targeting.hpp"

#include <algorithm>

#include "core/numbers.hpp"
#include "realtime/scene/floor.hpp"
#include "sim/rooms/mp_core.hpp"

namespace Orvessa::Keepwright::MpTargeting {
namespace {

constexpr float kFaces = 6.0f;       // metres within which a blow turns to its victim
constexpr float kAimsBeyond = 3.0f;  // a skill is aimed a little farther than it reaches
constexpr float kNobody = 1e9f;

enum class Dead { Skip, Count };

// The strict comparison leaves a tie to the lower number, as the map is walked in that order. An
// entity that searches from its own place never finds itself, since its team is its own.
const Ent* Nearest(const Ents& ents, int team, Vec3 from, Dead dead) {
    const Ent* nearest = nullptr;
    float distance = kNobody;
    for (const auto& [number, entity] : ents) {
        const float away = glm::length(entity.vis - from);
        const bool counts = dead == Dead::Count || !entity.IsDown();
        if (entity.team != team && counts && away < distance) {
            nearest = &entity;
            distance = away;
        }
    }
    return nearest;
}

Vec3 WayWithinReach(const Ent* target, Vec3 from) {
    const Vec3 way = target != nullptr ? target->vis - from : Vec3(0.0f);
    return glm::length(way) < kFaces ? way : Vec3(0.0f);
}

}  // namespace

const Ent* NearestEnemy(const Ents& ents, int team, Vec3 from) {
    return Nearest(ents, team, from, Dead::Skip);
}

const Ent* NearestTo2(const Ents& ents, const Ent& entity) {
    return Nearest(ents, entity.team, entity.vis, Dead::Skip);
}

Vec3 NearestEnemyDir(const Ents& ents, int team, Vec3 from) {
    return WayWithinReach(NearestEnemy(ents, team, from), from);
}

Vec3 NearestTo(const Ents& ents, const Ent& entity) {
    return WayWithinReach(Nearest(ents, entity.team, entity.vis, Dead::Count), entity.vis);
}

float NearestEnemyVisDist(const Ents& ents, int team, Vec3 from) {
    const Ent* enemy = NearestEnemy(ents, team, from);
    return enemy != nullptr ? glm::length(enemy->vis - from) : kNobody;
}

float AimReachOf(int slot) {
    return ZarnMpCore::SK_R[Clamp(slot, 0, ZarnMpCore::kSlots - 1)] + kAimsBeyond;
}

// The nearest is chosen by the full distance, but the reach is measured on the floor, so height
// does not count against it. When the nearest is too far off, no other is tried.
std::optional<Vec3> SkillTarget(const Ents& ents, int team, int slot, Vec3 from) {
    const Ent* enemy = NearestEnemy(ents, team, from);
    const bool isNear =
        enemy != nullptr && Distance(OnFloor(from), OnFloor(enemy->vis)) <= AimReachOf(slot);
    return isNear ? std::optional(enemy->vis) : std::nullopt;
}

bool ViewHit(const Ents& ents, int team, int fired, Vec3 from, int degrees) {
    return std::ranges::any_of(ents, [&](const auto& entry) {
        const Ent& entity = entry.second;
        return entity.team != team && !entity.IsDown() &&
               ZarnMpCore::Reaches(fired, OnFloor(from), degrees, OnFloor(entity.vis));
    });
}

}  // namespace Orvessa::Keepwright::MpTargeting
