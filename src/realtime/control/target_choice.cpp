#include "realtime/control/target_choice.hpp"

namespace Orvessa::Keepwright::MpTargetChoice {
namespace {

/// How near a tap must be to each kind, in the order in which they are asked.
struct PickRule {
    MpTarget::Kind kind;
    float up;        ///< metres above its place
    float weight;    ///< of the distance: below 1 it is preferred
    float lenience;  ///< by which it may be farther off than what was found before
};
constexpr PickRule kPickRules[] = {
    {MpTarget::Hero, 1.0f, 0.8f, 1.0f},
    {MpTarget::Creature, 0.9f, 1.0f, 1.0f},
    {MpTarget::Structure, 1.6f, 1.2f, 1.6f},
};

constexpr float kPickRadius = 0.09f;  // of the screen's height

}  // namespace

const MpTarget* Nearest(std::span<const MpTarget> targets, Vec3 from) {
    for (const PickRule& rule : kPickRules) {
        const MpTarget* nearest = nullptr;
        float distance = 0.0f;
        for (const MpTarget& target : targets) {
            const float away = glm::length(target.at - from) - target.radius;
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

const MpTarget* Picked(std::span<const MpTarget> targets, Vec2 tap, float screenHeight,
                       const ScreenOf& screenOf) {
    const MpTarget* picked = nullptr;
    float radius = kPickRadius * screenHeight;
    for (const PickRule& rule : kPickRules) {
        for (const MpTarget& target : targets) {
            const Vec3 point = screenOf(target.at, rule.up);
            const float score = glm::length(Vec2(point) - tap) * rule.weight;
            if (target.kind == rule.kind && point.z >= 0.0f && score < radius * rule.lenience) {
                picked = &target;
                radius = score;
            }
        }
    }
    return picked;
}

}  // namespace Orvessa::Keepwright::MpTargetChoice
