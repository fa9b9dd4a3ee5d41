/*
 * Holds what a cast does to its target: its renderers are switched off, its node is pushed, the
 * camera moves. The first two keep a record of what they changed and undo it when they are
 * destroyed, so their lifetime decides when the target is itself again.
 */
#include "skills/toolkit/on_target.hpp"

#include "engine/render/renderer.hpp"

namespace Orvessa::Keepwright::Skills {

struct HiddenTarget::Renderers {
    Renderers() = default;
    Renderers(const Renderers&) = delete;
    // Copies of the effect share this list, so the renderers come back only when the last copy
    // goes. One that was destroyed meanwhile is skipped.
    ~Renderers() {
        for (const Handle<Renderer>& renderer : hidden) {
            if (renderer) {
                renderer->SetEnabled(true);
            }
        }
    }

    std::vector<Handle<Renderer>> hidden;
};

HiddenTarget::HiddenTarget(Handle<Node> target) : hid_(std::make_shared<Renderers>()) {
    if (!target) {
        return;
    }
    for (const Handle<Renderer>& renderer : target->GetAllInTree<Renderer>()) {
        // What was already off is not noted, and so is not switched on later.
        if (renderer->Enabled()) {
            renderer->SetEnabled(false);
            hid_->hidden.push_back(renderer);
        }
    }
}

Recoil::Recoil(Handle<Node> target, Vec2 direction)
    : tgt(target), direction_(Normalized(direction)) {}

void Recoil::Tick(float seconds) {
    constexpr float kSeconds = 0.18f;
    constexpr float kDistance = 0.06f;
    age_ += seconds;
    const float share = Clamp01(age_ / kSeconds);
    Displace(share < 1 ? kDistance * std::sin(kPi * share) * (1 - 0.5f * share) : 0);
}

void Recoil::Displace(float distance) {
    const Vec3 wanted(direction_ * distance, 0);
    if (tgt && wanted != reactAppliedP) {
        // Only the difference to the last offset is added, so other movement of the node is kept.
        tgt->SetPosition(tgt->Position() + wanted - reactAppliedP);
        reactAppliedP = wanted;
    }
}

void DrawBackFrom(const SkillCast& cast) {
    constexpr NumberOption kZoom{"-zarntlslamzoom", 0.3f};
    PunchAt(cast, {.zoom = -kZoom(), .hold = 1.6f, .flash = {1, 0.85f, 0.5f}});
}

}  // namespace Orvessa::Keepwright::Skills
