/*
 * Loads the serpent's model, finds its head and jaw, and puts them into the pose it is given for a
 * frame. The constructor keeps how the model holds both joints, and Stand then poses from there,
 * so no frame depends on the one before. In the first frame that has a jaw, Stand also measures
 * which side the mouth is on and turns the model round if it looks back. That answer is kept for
 * later frames.
 */
#include "skills/minh_giao/serpent_body.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/render/skinned_mesh_renderer.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// By how many degrees its jaw shuts.
constexpr NumberOption JawAngle{"-zarnsnakeclose", 48};

}  // namespace

SerpentBody::SerpentBody(Seq& fx, float size) : model_(MakeSk(fx, "MG_SERPENT")) {
    if (!model_) {
        return;
    }
    model_.Set("_GlowCol", {0.55f, 1.9f, 0.75f});
    model_.Set("_Glow", 0.3f);
    model_.Set("_Rim", {0.5f, 1, 0.65f, 0.9f});
    model_.GetNode()->SetLocalScale(size);
    // Goes through the whole tree, so with several matching nodes the last one is kept.
    for (const Handle<Node>& node : model_.GetNode()->Tree()) {
        if (node->Name() == "HEAD") {
            head_ = {node, node->LocalRotation()};
        } else if (node->Name().starts_with("SERP_JAW")) {
            jaw_ = {node, node->LocalRotation()};
        }
    }
}

void SerpentBody::Stand(const SerpentPose& pose, Vec3 ahead) {
    if (!model_) {
        return;
    }
    Pose(pose, ahead);
    // Marked as done before measuring, so a jaw without a measurable middle is not searched for
    // again.
    if (!aimed && jaw_) {
        aimed = true;
        FaceAhead(pose, ahead);
    }
}

void SerpentBody::Pose(const SerpentPose& pose, Vec3 ahead) const {
    const Handle<Node> root = model_.GetNode();
    const Quat sway = Euler(0, pose.sway, 0);
    model_.Set("_Dis", pose.dissolved);
    root->SetPosition(pose.at);
    root->SetRotation(sway * LookRotation(looksBack_ ? -ahead : ahead));
    if (head_) {
        // Back to the model's own hold first, or the nod two steps down would pile up over the
        // frames.
        head_.node->SetLocalRotation(head_.rest);
    }
    // The neck stays upright where it can: only so does its lower end stay in the ground.
    const Handle<Node> nods = head_ ? head_.node : root;
    // Set in world space about the swayed side axis, so turning the root round for a model that
    // looks back leaves the nod's direction as it was.
    nods->SetRotation(AngleAxis(pose.pitch, sway * Cross(kUp, ahead)) * nods->Rotation());
    if (jaw_) {
        jaw_.node->SetLocalRotation(jaw_.rest * Euler(-pose.jaw * JawAngle(), 0, 0));
    }
}

void SerpentBody::FaceAhead(const SerpentPose& pose, Vec3 ahead) {
    const auto mouthAhead = [&] {
        const std::optional<Vec3> jaw = MiddleOfJaw();
        return jaw ? std::optional(Dot(Flat(*jaw - pose.at), ahead)) : std::nullopt;
    };
    std::optional<float> mouth = mouthAhead();
    // Below 0 the jaw lies behind the root, seen along `ahead`. The pose is repeated at once, and
    // the second measurement goes into the log.
    if (mouth && *mouth < 0) {
        looksBack_ = true;
        Pose(pose, ahead);
        mouth = mouthAhead();
    }
    Log::Info("[BENCH] MG202 MANG huong mom={}", mouth ? Format::Number(*mouth, "0.00") : "?");
}

/// Of what the jaw moves; nothing when that is nothing.
std::optional<Vec3> SerpentBody::MiddleOfJaw() const {
    if (const Handle<Renderer> own = jaw_.node->Get<Renderer>()) {
        return own->WorldBounds().center;
    }
    for (const auto& skin : model_.GetNode()->GetAllInTree<SkinnedMeshRenderer>()) {
        for (const auto& [bone, box] : skin->mesh->BoneBounds()) {
            // The box belongs to the bone's own space, hence the jaw's matrix. The first skin that
            // the jaw moves settles it.
            if (skin->bones.at(bone) == jaw_.node) {
                return TransformPoint(jaw_.node->WorldMatrix(), box.center);
            }
        }
    }
    return std::nullopt;
}

}  // namespace Orvessa::Keepwright::Skills
