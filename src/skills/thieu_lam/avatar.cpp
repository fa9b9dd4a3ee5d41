/*
 * Gives a boned model its slam clip, its size and its golden light, and lets an effect pose it by
 * time instead of having it play by itself. Make loads the figure, picks the clip, poses it at the
 * start and measures it there; the other methods build on that clip and height. An effect then
 * calls Sample for the pose, Place for the spot and size, and Look for the light. HipsAt moves the
 * root to measure, so Place has to follow it before the figure is shown.
 */
#include "skills/thieu_lam/avatar.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "engine/render/renderer.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

// Spans the world bounds of every renderer, hidden ones included. With no renderer the difference
// is far below zero, so kLeast comes back, and Place never divides by zero.
float HeightOf(Handle<Node> figure) {
    constexpr float kLeast = 0.01f;
    float low = std::numeric_limits<float>::max();
    float high = std::numeric_limits<float>::lowest();
    for (const Handle<Renderer>& part : figure->GetAllInTree<Renderer>(Inactive::Include)) {
        low = std::min(low, part->WorldBounds().Min().y);
        high = std::max(high, part->WorldBounds().Max().y);
    }
    return std::max(high - low, kLeast);
}

/// The last slam, or else whatever comes first.
Ref<AnimationClip> SlamAmong(const std::vector<Ref<AnimationClip>>& clips) {
    const auto isSlam = [](const Ref<AnimationClip>& clip) {
        return Strings::Contains(Unicode::ToUpper(clip->Name()), "SLAM");
    };
    // Searching from the back finds the last match; with no match and no clips the result is null,
    // which Sample tolerates.
    const auto slam = std::find_if(clips.rbegin(), clips.rend(), isSlam);
    return slam != clips.rend() ? *slam : clips.empty() ? nullptr : clips.front();
}

/// A rig may put its own name before that of the bone.
Handle<Node> FindHips(Handle<Node> figure) {
    const std::vector<Handle<Node>> nodes = figure->Tree();
    const auto hips = std::ranges::find_if(nodes, [](const Handle<Node>& node) {
        return Unicode::ToLower(node->Name()).ends_with("hips");
    });
    return hips != nodes.end() ? *hips : Handle<Node>();
}

std::string Describe(const Ref<AnimationClip>& clip) {
    return clip ? fmt::format("{} {}s", clip->Name(), Format::Number(clip->length, "0.00"))
                : "KHONG CO";
}

}  // namespace

Avatar Avatar::Make(Seq& fx, const std::string& name) {
    Avatar avatar;
    avatar.figure_ = MakeSk(fx, name);
    if (avatar) {
        avatar.clip = SlamAmong(avatar.figure_.Clips());
        // The first pose must be set before measuring, since the height is read from the posed
        // bounds.
        avatar.Sample(0);
        avatar.h = HeightOf(avatar.figure_.GetNode());
        avatar.figure_.Set("_GlowCol", {1.5f, 1.05f, 0.45f});
        avatar.figure_.Set("_Rim", {1, 0.82f, 0.42f, 0.9f});
        avatar.Look({});
        Log::Info("[TLWOW] pháp tướng có xương {} clip {} cao goc {}", name, Describe(avatar.clip),
                  Format::Number(avatar.h, "0.00"));
    } else {
        Log::Warning("[TLWOW] thieu pháp tướng có xương {}", name);
    }
    return avatar;
}

void Avatar::Sample(float seconds) {
    if (clip) {
        figure_.Sample(clip, std::max(seconds, 0.0f));
    }
}

void Avatar::Place(Vec3 feet, float size, const Quat& rotation) const {
    // The measured height turns metres into a scale: a model 2 high that should stand 5 tall is
    // scaled by 2.5.
    figure_.GetNode()->SetLocalPose(feet, rotation, Vec3(size / h));
}

void Avatar::Look(const Shine& shine) const {
    figure_.Fade(shine.fade);
    figure_.Set("_Glow", shine.glow);
    figure_.Set("_Dis", shine.dissolved);
}

Vec3 Avatar::HipsAt(float seconds) {
    const Handle<Node> root = figure_.GetNode();
    // Clears any earlier placement, so the hips' position carries no offset, turn or scale from
    // Place.
    root->SetLocalPose(Vec3(0), Quat(), Vec3(1));
    Sample(seconds);
    const Handle<Node> hips = FindHips(root);
    // A rig without hips is taken to move forward one metre per second.
    return hips ? hips->Position() : kForward * seconds;
}

}  // namespace Orvessa::Keepwright::Skills
