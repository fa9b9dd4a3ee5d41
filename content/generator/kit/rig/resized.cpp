#include "content/generator/kit/rig/resized.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {
namespace {

Mesh Moved(const Mesh& mesh, const glm::mat4& transform) {
    Mesh moved;
    moved.Append(mesh, transform);
    return moved;
}

Clip Resized(Clip clip, float scale) {
    clip.timing.stride *= scale;
    clip.at = [poseAt = std::move(clip.at), scale](float seconds) {
        Posture posture = poseAt(seconds);
        for (Transform& joint : posture) {
            joint.at *= scale;
        }
        return posture;
    };
    return clip;
}

}  // namespace

Figure Resized(Figure figure, float scale) {
    const glm::mat4 whole = Placement{.scale = scale}.Matrix();
    // A weapon is placed by its grip, which stays as far from the wrist as it was.
    const glm::mat4 held = glm::inverse(kGrip.Matrix()) * whole * kGrip.Matrix();
    figure.body = Moved(figure.body, whole);
    figure.rightWeapon = Moved(figure.rightWeapon, held);
    figure.leftWeapon = Moved(figure.leftWeapon, held);
    for (Joint& joint : figure.skeleton) {
        joint.at *= scale;
    }
    for (Clip& clip : figure.clips) {
        clip = Resized(std::move(clip), scale);
    }
    return figure;
}

}  // namespace Orvessa::Keepwright::Content::Models::Figures
