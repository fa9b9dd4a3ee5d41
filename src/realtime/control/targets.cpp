/*
 * Answers who can be aimed at, in three groups of functions. The first searches the heroes by team
 * and turns the result into ways, stick pushes and hit tests. The second works on lists of targets
 * of several kinds: it chooses one by sight, by reach or by a tap on the screen, and tells where
 * to stand to strike it. The third gathers monsters and enemy heroes into such a list for skills,
 * and falls back on a direction when there is no target. Nothing is kept between calls, and chosen
 * targets are pointers into the caller's data.
 */
#include "realtime/control/targets.hpp"

#include <algorithm>

#include "core/numbers.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/scene.hpp"
#include "sim/rooms/mp_core.hpp"

namespace Orvessa::Keepwright {

namespace MpTargeting {
namespace {

constexpr float kFaces = 6.0f;       // metres within which a blow turns to its victim
constexpr float kAimsBeyond = 3.0f;  // a skill is aimed a little farther than it reaches
constexpr float kNobody = 1e9f;

enum class Dead { Skip, Count };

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

// Zero stands for nobody as well as for somebody too far off, so a caller cannot tell the two
// apart. A target at 5.9 m gives its way, one at 6 m gives zero.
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

Vec3 WayOf(int fired, int degrees, Vec3 toEnemy) {
    namespace Fired = ZarnMpCore::Fired;
    const bool goesAhead = fired == Fired::kDash || fired == Fired::Skill(1);
    // An enemy closer than 0.1 m gives no usable direction, so the act then goes where the hero
    // faces.
    return !goesAhead && glm::length(toEnemy) >= 0.1f ? toEnemy
                                                      : InRoom(ZarnMpCore::DirectionOf(degrees));
}

Vec2 StickTo(MpPoint own, MpPoint place, float frameSeconds) {
    // The push shrinks once the place is nearer than one step: with a step of 0.5 m, a place 0.25
    // m away gives half a push. A frame shorter than `DT` counts as `DT`.
    const float step = ZarnMpCore::SPEED * std::max(frameSeconds, ZarnMpCore::DT);
    const MpPoint way = Direction(place - own) * std::min(Distance(own, place) / step, 1.0f);
    return {way.x, way.z};
}

float AimReachOf(int slot) {
    // A slot outside the table takes the nearest valid one, so -1 reads the entry of slot 0.
    return ZarnMpCore::SK_R[Clamp(slot, 0, ZarnMpCore::kSlots - 1)] + kAimsBeyond;
}

bool ViewHit(const Ents& ents, int team, int fired, Vec3 from, int degrees) {
    return std::ranges::any_of(ents, [&](const auto& entry) {
        const Ent& entity = entry.second;
        return entity.team != team && !entity.IsDown() &&
               ZarnMpCore::Reaches(fired, OnFloor(from), degrees, OnFloor(entity.vis));
    });
}

}  // namespace MpTargeting

namespace MpTargetChoice {
namespace {

/// How near a tap must be to each kind, in the order in which they are asked.
struct PickRule {
    MpTarget::Kind kind;
    float up;        ///< metres above its place
    float weight;    ///< of the distance: below 1 it is preferred
    float lenience;  ///< by which it may be farther off than what was found before
};
// `Nearest` stops at the first kind that has a match and `Picked` lets later rows compete with
// earlier ones, so the order of the rows is part of both results.
constexpr PickRule kPickRules[] = {
    {MpTarget::Hero, 1.0f, 0.8f, 1.0f},
    {MpTarget::Creature, 0.9f, 1.0f, 1.0f},
    {MpTarget::Structure, 1.6f, 1.2f, 1.6f},
};

// Of the screen's height.
constexpr float kPickRadius = 0.09f;
constexpr float kMiddleRadius = 0.02f;

constexpr float kUnderBar = 0.9f;  // metres, to the breast

/// How far from a line, whose ends may coincide.
float DistanceToLine(Vec2 from, Vec2 to, Vec2 point) {
    const Vec2 way = to - from;
    const float square = glm::dot(way, way);
    // Ends that coincide would divide by zero; 0 then makes it the distance to that one point.
    const float along = square > 0.0f ? glm::dot(point - from, way) / square : 0.0f;
    return glm::length(point - from - way * Clamp01(along));
}

/// Seen from a slope, a building covers the ground for a long way behind it.
bool Covers(const MpTarget& structure, Vec2 tap, const ScreenOf& screenOf) {
    const float height = 0.9f * structure.radius + 3.0f;  // metres: just below its bar
    const Vec3 foot = screenOf(structure.at, 0.0f);
    const Vec2 up = Vec2(screenOf(structure.at, height)) - Vec2(foot);
    const float pixels = glm::length(up);
    if (foot.z < 0.0f || pixels < 1.0f) {
        return false;
    }
    // The radius in pixels follows from the height's: a radius of 2 m gives a height of 4.8 m, and
    // if that spans 240 pixels, a tap within 100 pixels of the upright line counts.
    return DistanceToLine(Vec2(foot), Vec2(foot) + up, tap) < structure.radius * pixels / height;
}

// Below 0 when the place lies within the target's radius.
float EdgeDistance(const MpTarget& target, Vec3 from) {
    return glm::length(target.at - from) - target.radius;
}

}  // namespace

const MpTarget* Nearest(std::span<const MpTarget> targets, Vec3 from) {
    for (const PickRule& rule : kPickRules) {
        const MpTarget* nearest = nullptr;
        float distance = 0.0f;
        for (const MpTarget& target : targets) {
            const float away = EdgeDistance(target, from);
            // Each target brings its own sight, and one without sight is never chosen here. A hero
            // 9 m off with a sight of 10 m wins over a creature 2 m off, because the kinds are
            // searched one after another.
            const bool isSeen = target.sight > 0.0f && away < target.sight;
            if (target.kind == rule.kind && isSeen && (nearest == nullptr || away < distance)) {
                nearest = &target;
                distance = away;
            }
        }
        if (nearest != nullptr) {
            return nearest;
        }
    }
    return nullptr;
}

float ReachOf(const MpTarget& target) {
    constexpr float kSurely = 0.25f;  // a little nearer than need be
    return target.radius + target.reach - kSurely;
}

bool IsInReach(const MpTarget& target, float distance) {
    return distance <= ReachOf(target);
}

// With a radius of 2 m and a reach of 3 m, a hero 10 m away is sent to 4.75 m from the middle. One
// who is already nearer keeps his distance, so he is not sent backwards.
MpPoint PlaceBefore(const MpTarget& target, MpPoint hero) {
    const MpPoint at = OnFloor(target.at);
    return at + Direction(hero - at) * std::min(ReachOf(target), Distance(hero, at));
}

std::vector<MpTarget> NearPost(std::vector<MpTarget> targets, MpPoint hero, MpPoint post) {
    std::erase_if(targets, [&](const MpTarget& target) {
        const MpPoint at = OnFloor(target.at);
        const float distance = Distance(hero, at);
        // With a chase of 8 m, a target 5 m from the hero but 9 m from the post is dropped, unless
        // a blow already reaches it.
        return !IsInReach(target, distance) &&
               std::max(distance, Distance(post, at)) > target.chase;
    });
    return targets;
}

const MpTarget* NearestOfAll(std::span<const MpTarget> targets, Vec3 from, float reach) {
    const MpTarget* nearest = nullptr;
    for (const MpTarget& target : targets) {
        const float away = EdgeDistance(target, from);
        if (target.sight > 0.0f && away <= reach) {
            nearest = &target;
            // The limit shrinks to the best found so far, so whatever passes later is at least as
            // near; at equal distance the later one wins.
            reach = away;
        }
    }
    return nearest;
}

const MpTarget* Picked(std::span<const MpTarget> targets, Vec2 tap, float screenHeight,
                       const ScreenOf& screenOf, int labelled) {
    const auto owner = std::ranges::find(targets, labelled, &MpTarget::code);
    const MpTarget* picked = owner != targets.end() ? &*owner : nullptr;
    // On a screen 1000 pixels high a score must be below 90, but only below 20 to take the tap
    // from the labelled target. A code that no target bears leaves the wide limit.
    float radius = (picked != nullptr ? kMiddleRadius : kPickRadius) * screenHeight;
    for (const PickRule& rule : kPickRules) {
        for (const MpTarget& target : targets) {
            const Vec3 point = screenOf(target.at, rule.up);
            // The tap is measured against an upright line on the body. A hero 2.5 m high has it
            // from 1 m to 1.6 m; for one of 1.5 m both ends fall on 1 m.
            const float up = std::max(rule.up, target.height - kUnderBar);
            const Vec2 top = Vec2(screenOf(target.at, up));
            const float score = DistanceToLine(Vec2(point), top, tap) * rule.weight;
            // After a creature with a score of 30, a structure is still taken with one of 40, as
            // its lenience raises the limit to 48.
            if (target.kind == rule.kind && point.z >= 0.0f && score < radius * rule.lenience) {
                picked = &target;
                radius = score;
            }
        }
    }
    // Only when no target was near the tap does the area that a building covers count, and the
    // first that covers it is taken.
    for (const MpTarget& target : targets) {
        if (picked == nullptr && target.kind == MpTarget::Structure &&
            Covers(target, tap, screenOf)) {
            picked = &target;
        }
    }
    return picked;
}

}  // namespace MpTargetChoice

namespace MpFoes {
namespace {

float FloorDistance(Vec3 a, Vec3 b) {
    return glm::distance(Vec2(a.x, a.z), Vec2(b.x, b.z));
}

/// The modes know only the enemies of the player's own side.
std::vector<MpTarget> Monsters(ZARN_MpLab& lab, const Ent& hero) {
    std::vector<MpTarget> foes;
    if (hero.team == lab.link.myTeam) {
        lab.EachLayer([&](MpLayer& layer) { layer.AddTargets(foes); });
    }
    return foes;
}

}  // namespace

std::vector<MpTarget> Foes(ZARN_MpLab& lab, const Ent& hero) {
    std::vector<MpTarget> foes = Monsters(lab, hero);
    for (const auto& [number, entity] : lab.entities.ents) {
        // Health below 1 rules a hero out even if he is not down.
        if (entity.team != hero.team && !entity.IsDown() && entity.hp >= 1) {
            foes.push_back({.at = entity.vis, .host = entity.host});
        }
    }
    return foes;
}

std::vector<MpTarget> Within(std::vector<MpTarget> foes, Vec3 at, float radius) {
    const auto away = [at](const MpTarget& foe) { return FloorDistance(foe.at, at); };
    std::erase_if(foes, [&](const MpTarget& foe) { return away(foe) > radius; });
    // Foes at equal distance keep their order, so in a list from `Foes` a monster stays ahead of a
    // hero.
    std::ranges::stable_sort(foes, {}, away);
    return foes;
}

std::optional<Vec3> MiddleOf(const std::vector<MpTarget>& foes) {
    Vec3 sum{0.0f};
    for (const MpTarget& foe : foes) {
        // Heights are left out, so the middle lies at height 0: foes at x 2 and 6 give x 4,
        // whatever their y.
        sum += Vec3(foe.at.x, 0.0f, foe.at.z);
    }
    return foes.empty() ? std::nullopt : std::optional(sum / static_cast<float>(foes.size()));
}

std::optional<Vec3> WalksToward(const Ent& hero, float stands) {
    const auto& snaps = hero.buf.All();
    if (snaps.size() < 2) {
        return std::nullopt;
    }
    const Vec3 way = snaps.back().Place() - snaps[snaps.size() - 2].Place();
    // `stands` must not be negative, or a hero at rest would be divided by a length of 0.
    return Length(way) > stands ? std::optional(way / Length(way)) : std::nullopt;
}

std::optional<Vec3> FreeAim(ZARN_MpLab& lab, const Ent& hero, float range, Vec3 told) {
    constexpr float kAhead = 4.0f;
    // Only monsters draw the act here, not enemy heroes, and a hero of another side than the
    // player's finds none.
    if (const auto near = Within(Monsters(lab, hero), hero.vis, range); !near.empty()) {
        return near.front().at;
    }
    const std::optional<Vec3> way =
        told != Vec3(0.0f) ? std::optional(Normalized(told)) : WalksToward(hero);
    // The point lies 4 m from the hero however long `told` is, since the way is brought to length
    // 1 first.
    return way ? std::optional(hero.vis + *way * kAhead) : std::nullopt;
}

}  // namespace MpFoes

}  // namespace Orvessa::Keepwright
