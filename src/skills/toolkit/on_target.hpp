// What a cast does to its target besides the effect: it swallows it, pushes it back, or brings the
// camera nearer.
#pragma once

#include <memory>

#include "effects/weight/hit_stop.hpp"
#include "engine/scene/node.hpp"
#include "skills/toolkit/aim.hpp"
#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

/// Swallows a target for a while. All that was hidden shows again when this goes, and so with its
/// effect, however that ends.
class HiddenTarget {
public:
    HiddenTarget() = default;
    explicit HiddenTarget(Handle<Node> target);

private:
    struct Renderers;
    std::shared_ptr<Renderers> hid_;  ///< shared, since effects can be copied
};

/// Pushes a thing of the 2D view back for a moment. It stands in its own place again after that,
/// and also when this goes earlier.
class Recoil {
public:
    /// `target` may be empty.
    Recoil(Handle<Node> target, Vec2 direction);
    Recoil(const Recoil&) = delete;
    Recoil& operator=(const Recoil&) = delete;
    ~Recoil() { Displace(0); }

    void Tick(float seconds);

private:
    void Displace(float distance);

    Handle<Node> tgt;
    Vec2 direction_;
    float age_ = 0;
    Vec3 reactAppliedP{0};
};

/// The camera punches in on where the cast goes, and leans on its hero before.
inline void PunchAt(const SkillCast& cast, PunchIn punch) {
    punch.focus = cast.to2;
    if (const Handle<Node> hero = HeroT(cast.hero)) {
        punch.hero = hero->Position();
    }
    ZARN_CinePunch::Punch(punch);
}
/// The camera draws back, to show what comes down there from the sky.
void DrawBackFrom(const SkillCast& cast);

}  // namespace Orvessa::Keepwright::Skills
