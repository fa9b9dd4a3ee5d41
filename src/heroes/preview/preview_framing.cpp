/*
 * Finds the space a hero needs while its clips play, and sets the camera to hold it. SweptBounds
 * collects an Outline of nodes and meshes once, has PreviewMotion::Sweep pose the model, and
 * traces the outline in each pose into one box, given in the space of the model's parent.
 * FrameToLoop takes such a box, turns it into a stage size, and derives the camera's distance, far
 * plane and pose from that.
 */
#include "heroes/preview/preview_framing.hpp"

#include <algorithm>
#include <array>

#include "core/format.hpp"
#include "core/log.hpp"
#include "core/lookup.hpp"
#include "heroes/look/model_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kHeadRoom = HeroModels::NATIVE_SCALE * 0.1f;
/// How far the sleeve of a sect's robe stands out from the bone.
constexpr float kSleeve = HeroModels::NATIVE_SCALE * 0.12f;
constexpr std::string_view kForearms[] = {"LeftForeArm", "RightForeArm"};
constexpr std::string_view kMarkers[] = {
    "HeadTop_End",  "Head",     "LeftToe_End", "RightToe_End", "LeftToeBase",
    "RightToeBase", "LeftHand", "RightHand",   "LeftForeArm",  "RightForeArm",
    "LeftArm",      "RightArm", "Hips",        "MARK_TIP",     "MARK_ROOT"};
constexpr std::string_view kWeaponMarkers[] = {"WEAPON_DAI_DAO", "EQ_WPN_007", "WEAPON_SPEAR_LOW"};

template <class Names>
bool IsAmong(const Names& names, std::string_view name) {
    return Includes(names, name);
}

/// Four corners that lie two by two across the box from each other.
std::array<Vec3, 4> CornersOf(const Bounds& box) {
    // Extents (1, 2, 3) become (-1, 2, -3). With Min and Max, the two corners made from it reach
    // both ends of each axis.
    const Vec3 flipped = box.extents * Vec3(-1, 1, -1);
    return {box.Min(), box.Max(), box.center + flipped, box.center - flipped};
}

/// What has to stay in the picture.
struct Outline {
    Outline(Handle<Node> model, const PreviewSource& source) {
        for (const Handle<Node>& node : model->Tree()) {
            const bool isWeapon = IsAmong(kWeaponMarkers, node->Name());
            if (isWeapon || IsAmong(kMarkers, node->Name())) {
                points.push_back(node);
                // The last weapon marker in the tree wins. It is traced by the corners of its
                // mesh, earlier ones only by their position.
                markedWeapon = isWeapon ? node : markedWeapon;
            }
            if (!source.Sect.empty() && IsAmong(kForearms, node->Name())) {
                sleeves.push_back(node);
            }
        }
        if (points.empty()) {  // a sculpt without bones
            meshes = model->GetAllInTree<MeshRenderer>();
        } else if (!source.Sect.empty()) {
            meshes = RigidMeshesOf(model, kSectWeapon);
        }
        std::erase_if(meshes, [](const auto& mesh) { return !mesh->Enabled(); });
        // This comes after the test for no points, so a model whose only marker is its weapon does
        // not count as a sculpt without bones.
        std::erase(points, markedWeapon);
    }

    /// Adds where it all is now, in the world.
    void Trace(std::vector<Vec3>& traced) const {
        for (const Handle<Node>& point : points) {
            traced.push_back(point->Position());
        }
        for (const Handle<Node>& sleeve : sleeves) {
            traced.push_back(sleeve->Position() - kRight * kSleeve);
            traced.push_back(sleeve->Position() + kRight * kSleeve);
        }
        for (const Handle<MeshRenderer>& mesh : meshes) {
            std::ranges::copy(CornersOf(mesh->WorldBounds()), std::back_inserter(traced));
        }
        const auto blade = markedWeapon ? markedWeapon->Get<MeshRenderer>() : nullptr;
        if (blade && blade->mesh) {
            for (const Vec3& corner : CornersOf(blade->mesh->LocalBounds())) {
                traced.push_back(TransformPoint(markedWeapon->WorldMatrix(), corner));
            }
        }
    }

    std::vector<Handle<Node>> points;
    std::vector<Handle<Node>> sleeves;
    std::vector<Handle<MeshRenderer>> meshes;
    Handle<Node> markedWeapon;
};

/// The width and height that the picture must hold.
Vec2 StageSize(const Vec3& size, const PreviewSource& source) {
    const bool ofSect = !source.Sect.empty();
    const bool tight = ofSect && HasLargeStage();
    Vec2 stage = Vec2(std::max(size.x, size.z), size.y) * (tight ? 1.06f : 1.16f);
    if (ofSect) {  // a long spear may leave the picture, so that its bearer stays large
        // A size of 3 by 2 gives 3.48 by 2.32 without the tight stage, and the width is then cut
        // to 2.204.
        stage.x = std::min(stage.x, stage.y * (tight ? 1.3f : 0.95f));
    }
    return stage;
}

}  // namespace

Bounds SweptBounds(Handle<Node> model, PreviewMotion& motion, const PreviewSource& source) {
    const Outline outline(model, source);
    std::vector<Vec3> traced;
    motion.Sweep([&] { outline.Trace(traced); });
    for (Vec3& point : traced) {
        // The nodes give world positions, while the camera is placed by a local pose.
        point = model->Parent()->ToLocal(point);
    }
    const Bounds swept = Bounds::Around(traced);
    const Vec3 low = swept.Min();
    // The box reaches down at least to height 0 of the room: a low of 0.1 becomes 0, and -0.05
    // stays.
    return Bounds::Between({low.x, std::min(low.y, 0.0f), low.z}, swept.Max() + kUp * kHeadRoom);
}

std::string FrameToLoop(Camera& camera, const Bounds& swept, float aspect,
                        const PreviewSource& source) {
    const Vec2 stage = StageSize(swept.Size(), source);
    camera.fieldOfView = source.Studio ? 15 : 22;
    // The height that decides is the stage's own or the one its width asks for: 2 by 2.32 at
    // aspect 0.5 needs 4 / 2 = 2, not 1.16. The floor of 0.3 keeps a tiny or zero aspect from
    // pushing the camera out without limit.
    const float halfHeight = std::max(stage.y, stage.x / std::max(aspect, 0.3f)) / 2;
    const float distance = halfHeight / std::tan(camera.fieldOfView / 2 * kDegToRad);
    camera.farPlane = distance + 20;

    const Vec3 offset{0, 0.03f * stage.y, -distance};
    camera.GetNode()->SetLocalPose(swept.center + offset, LookRotation(-offset), Vec3(1));
    const std::string info = fmt::format("frame ext={} dist={}", Format::Vector(swept.Size()),
                                         Format::Number(distance, "0.00"));
    Log::Info("[ZARN3D] PREVIEW {}", info);
    return info;
}

}  // namespace Orvessa::Keepwright
