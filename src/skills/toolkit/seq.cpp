/*
 * Carries out what an effect's step asks for: quads, marks on the world, camera jolts, flashes and
 * sounds. Most calls are passed on to shared services, with the aim filling in the hero, target or
 * direction. Nodes and end actions are gathered while the effect runs and dealt with in the
 * destructor, so they are handled however it ends. The clock part compares the age in the last
 * frame with the present one.
 */
#include "skills/toolkit/seq.hpp"

#include <algorithm>
#include <cmath>

#include "core/numbers.hpp"
#include "effects/weight/camera_motion.hpp"
#include "effects/weight/hit_stop.hpp"
#include "services/audio/skill_audio.hpp"
#include "skills/skill_bench.hpp"
#include "world3d/post.hpp"
#include "world3d/world_3d.hpp"
#include "world3d/world_react.hpp"

namespace Orvessa::Keepwright::Skills {

bool StepClock::Every(float seconds, const Span& span) const {
    // For 0.5 seconds, going from 0.4 to 0.6 changes the floor from 0 to 1 and is a hit. Going
    // from 0.4 to 1.6 passes three marks but is still one hit.
    return In(span) && std::floor(t0 / seconds) != std::floor(t / seconds);
}

std::ranges::iota_view<int, int> StepClock::Due(const Series& series) const {
    // How many have come by a time.
    const auto count = [&series](float time) {
        // From 1, every 0.5: at 1.6 the floor of 1.2 is 1, so 2 have come. `every` must not be 0.
        const int came = FloorToInt((time - series.from) / series.every) + 1;
        return std::clamp(came, 0, series.count);
    };
    // In the first frame nothing counts as past; otherwise a moment at time 0 would be taken as
    // already done and be lost.
    return {First() ? 0 : count(t0), count(t)};
}

// Nodes go before the end actions run, so an action must not count on an owned node.
Seq::~Seq() {
    for (const Handle<Node>& node : gos) {
        if (node) {
            node->Destroy();
        }
    }
    for (const auto& end : ends_) {
        Guarded(end);
    }
}

QuadRef Seq::Bill(const Picture& picture, const QuadLook& look) const {
    return LiveQuads::Add(FK::BILL, picture, look);
}

QuadRef Seq::Ground(const Picture& picture, const QuadLook& look) const {
    return LiveQuads::Add(FK::GROUND, picture, look);
}

QuadRef Seq::Stretch(const Picture& picture, const QuadLook& look) const {
    return LiveQuads::Add(FK::STRETCH, picture, look);
}

void Seq::BiasAt(Vec3 point) const {
    ZARN_SkillBench::BiasAt(point);
}

void Seq::Impact(WorldImpact::El element, WorldImpact::Force force, Vec3 at, float radius,
                 std::string_view source) const {
    ZARN_WorldReact::Impact({.element = element,
                             .force = force,
                             .position = at,
                             .direction = aim.dir,
                             .radius = radius,
                             .source = source});
}

void Seq::Kick(Vec3 direction, float pixels, float seconds) const {
    ZARN_TLSkillFx::CamImpulse::Kick(
        {.direction = direction, .pixels = pixels, .seconds = seconds, .zoom = 0.004f});
}

void Seq::Flash(Color color, float seconds) const {
    // Flashes are held back while the camera punch is muted.
    if (ZARN_CinePunch::Mute == 0) {
        ZARN_Post::Flash(color, seconds);
    }
}

void Seq::Sound(const std::string& name, const EffectSound& sound) const {
    // Sounds are placed in 2D: a given place is converted, while the target of the cast is in 2D
    // already.
    const Vec3 at = sound.at ? ZARN_World3D::To2D(*sound.at) : aim.cast.to2;
    ZARN_SkillAudio::OfHero(aim.cast.hero, name,
                            {.at = at,
                             .priority = sound.priority,
                             .volume = sound.volume,
                             .delay = sound.delay,
                             .screen = sound.screen});
}

bool Seq::FollowHero() {
    constexpr float kMoment = 0.2f;  // seconds
    aim.Follow();
    // A missing hero is accepted up to 0.2 seconds; after that the answer is false, which a step
    // can return to end the effect.
    return aim.HasHero() || t <= kMoment;
}

Handle<Node> Seq::Own(Handle<Node> node) {
    gos.push_back(node);
    return node;
}

}  // namespace Orvessa::Keepwright::Skills
