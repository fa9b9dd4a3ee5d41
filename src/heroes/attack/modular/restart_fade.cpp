/*
 * Hides the jump when a swing restarts by easing from a remembered pose into the new one. MxSnap
 * stores the bones and arms the timer; MxBlend then mixes them into the current pose until the
 * time is up.
 */
#include "heroes/attack/modular/restart_fade.hpp"

#include "heroes/attack/modular/mx_options.hpp"

namespace Orvessa::Keepwright {
namespace {

// Goes by the start of the node's name, and tests each node by itself: children of an excluded
// node are still kept if their own names pass.
bool IsBody(const Node& node) {
    constexpr std::string_view kOthers[] = {"WEAPON", "GRIP", "MARK_", "~"};
    return std::ranges::none_of(
        kOthers, [&](std::string_view prefix) { return node.Name().starts_with(prefix); });
}

}  // namespace

void RestartFade::MxSnap(Handle<Node> hips) {
    mxBones_.clear();
    mxBlendT_ = 0;
    seconds_ = MxOptions::MX_XFADE();
    if (!hips) {
        return;
    }
    for (const Handle<Node>& node : hips->Tree()) {
        if (IsBody(*node)) {
            mxBones_.push_back({.node = node,
                                .rotation = node->LocalRotation(),
                                .position = node->LocalPosition()});
        }
    }
}

void RestartFade::MxBlend(float dt) {
    if (mxBlendT_ >= seconds_) {
        return;
    }
    mxBlendT_ += dt;
    const float share = SmoothStep(0, 1, mxBlendT_ / seconds_);
    for (const auto& [node, rotation, position] : mxBones_) {
        if (node) {
            // The node's present rotation is the target, so the clips must pose it anew before
            // each call, or the blend would build on its own result. At 0.06 of 0.12 seconds it is
            // halfway.
            node->SetLocalRotation(Slerp(rotation, node->LocalRotation(), share));
            node->SetLocalPosition(Lerp(position, node->LocalPosition(), share));
        }
    }
}

}  // namespace Orvessa::Keepwright
