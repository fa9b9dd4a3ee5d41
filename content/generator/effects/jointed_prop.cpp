/*
 * Collects joints, meshes bound to them and sampled clips, then packs all three into one GLB
 * model. Joint() hands out the indices that Attach() and Clip() take, so joints come first. Clip()
 * reads their places at the time of the call.
 */
#include "content/generator/effects/jointed_prop.hpp"

#include "content/generator/kit/mesh/model.hpp"

namespace Orvessa::Keepwright::Content::Models {

int JointedProp::Joint(std::string name, glm::vec3 at, std::optional<int> parent) {
    skeleton_.push_back({.name = std::move(name), .parent = parent, .at = at});
    return static_cast<int>(skeleton_.size()) - 1;
}

void JointedProp::Attach(int joint, const Mesh& part) {
    Mesh bound = part;
    for (SubMesh& subMesh : bound.subMeshes) {
        for (Vertex& vertex : subMesh.vertices) {
            // The part hangs on this one bone; working on a copy leaves the caller's mesh as it
            // was.
            vertex.binding = {.bone = joint};
        }
    }
    body_.Append(bound);
}

void JointedProp::Clip(std::string name, float seconds, bool loops,
                       const std::vector<Motion>& motions) {
    // 16 steps give 17 keys, both ends included: a 2-second clip has 8 a second. `seconds` must
    // not be zero.
    constexpr int kSteps = 16;
    Animation clip{
        .name = std::move(name), .length = seconds, .frameRate = kSteps / seconds, .loops = loops};
    for (const Motion& motion : motions) {
        const Figures::Joint& joint = skeleton_.at(motion.joint);
        // Places are relative to the parent: height 3 under a parent at 2 rests at 1.
        const glm::vec3 rest =
            joint.at - (joint.parent ? skeleton_[*joint.parent].at : glm::vec3(0));
        Track track{.node = motion.joint};
        bool moves = false;
        for (int step = 0; step <= kSteps; ++step) {
            const Placement placement = motion.turn(static_cast<float>(step) / kSteps);
            moves = moves || placement.at != glm::vec3(0);
            track.positions.push_back(rest + placement.at);
            track.rotations.push_back(placement.Rotation());
        }
        // A joint that only turns keeps its rotations alone.
        if (!moves) {
            track.positions.clear();
        }
        clip.tracks.push_back(std::move(track));
    }
    clips_.push_back(std::move(clip));
}

Bytes JointedProp::File() const {
    Model model = Figures::Rigged(skeleton_);
    Figures::AddSkin(model, "BODY", body_);
    model.animations = clips_;
    return ToGlb(model);
}

}  // namespace Orvessa::Keepwright::Content::Models
