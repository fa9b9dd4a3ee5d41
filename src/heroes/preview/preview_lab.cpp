/*
 * Measures and photographs the hero that the preview shows now, and plays effects on it. DevProbe
 * joins the reports on hands, weapons and scaled bones into one line. The captures wake the room
 * before they render, then save either the room's own picture or a close-up taken with the room's
 * camera. EfkPreview and EfkShowModel share the list of hidden renderers, so the second undoes
 * what the first has hidden.
 */
#include "heroes/preview/preview_lab.hpp"

#include <fmt/format.h>

#include "core/format.hpp"
#include "core/strings.hpp"
#include "heroes/hooks.hpp"
#include "heroes/look/model_parts.hpp"
#include "heroes/preview/char_3d_preview.hpp"
#include "heroes/preview/preview_source.hpp"

namespace Orvessa::Keepwright {

using Format::Number;

// ---- How the weapon is held

namespace {

std::string Triple(const Vec3& value, std::string_view pattern) {
    return fmt::format("{},{},{}", Number(value.x, pattern), Number(value.y, pattern),
                       Number(value.z, pattern));
}

/// The wrist, when the hand has no middle finger.
Vec3 PalmOf(Handle<Node> model, const Node& hand) {
    // For "RightHand" this looks up "RightHandMiddle1"; the palm lies 55 percent of the way there
    // from the wrist.
    const Handle<Node> finger = model->FindDeep(hand.Name() + "Middle1");
    return finger ? Lerp(hand.Position(), finger->Position(), 0.55f) : hand.Position();
}

std::string HandReport(const PreviewRoom& room, const std::string& side, std::string_view grip) {
    const Handle<Node> hand = room.model->FindDeep(side + "Hand");
    if (!hand) {
        return "";
    }
    const Handle<Node> finger = room.model->FindDeep(side + "HandMiddle1");
    const Handle<Node> forearm = room.model->FindDeep(side + "ForeArm");
    const Vec3 wrist = hand->Position();
    // The angle between the forearm's direction and the hand's: 0 is a straight wrist. An angle is
    // not negative, so -1 marks a missing bone.
    const float bend =
        finger && forearm ? Angle(wrist - forearm->Position(), finger->Position() - wrist) : -1;
    const Vec3 palm = PalmOf(room.model, *hand);
    const Vec3 seen = room.cam->WorldToViewport(palm);
    std::string report = fmt::format("{}Palm={},{} wrist={}deg ", side, Number(seen.x, "0.000"),
                                     Number(seen.y, "0.000"), Number(bend, "0"));
    if (const Handle<Node> weapon = room.model->FindDeep(grip)) {
        // Only the distance sideways from the weapon's up axis counts, so a hand further along the
        // shaft measures the same. With up at (0, 1, 0), an offset of (0.03, 0.5, 0.04) gives
        // 0.05.
        const float gap = Length(ProjectOnPlane(palm - weapon->Position(), weapon->Up()));
        report += fmt::format("{}GripAxisToPalm={} ", side,
                              Number(gap / std::max(room.model->WorldScale().y, 0.01f), "0.000"));
    }
    return report;
}

// The mesh must be set; DevProbe checks that before the call. Angle and offset are taken in the
// space of the weapon's parent, against its Y axis.
std::string WeaponReport(const MeshRenderer& weapon, float rigScale) {
    const Handle<Node> node = weapon.GetNode();
    const Bounds& bounds = weapon.mesh->LocalBounds();
    const float angle =
        Angle(TransformVector(node->LocalMatrix(), LongAxis(bounds).towardsTip), kUp);
    const Vec3 aside = ProjectOnPlane(TransformPoint(node->LocalMatrix(), bounds.center), kUp);
    // From the parent's units to the world's, then to the rig's, so that models of different scale
    // compare.
    const float off = Length(aside) * node->Parent()->WorldScale().x / rigScale;
    // A weapon that points down the bone counts as aligned: 170 degrees reads as 10.
    return fmt::format("{} axisVsBoneY={}deg offAxis={} ", node->Name(),
                       Number(std::min(angle, 180 - angle), "0.0"), Number(off, "0.0000"));
}

std::string ScaledBonesReport(Handle<Node> model, float rigScale) {
    constexpr std::size_t kLongestList = 199;
    int count = 0;
    std::string list;
    for (const Handle<Node>& bone : model->Tree()) {
        const Vec3 scale = bone->WorldScale() / rigScale;
        // One axis more than 0.02 off the rig's scale is enough: 1.01 passes, 1.03 is listed.
        const bool scaled = glm::any(glm::greaterThan(glm::abs(scale - 1.0f), Vec3(0.02f)));
        if (!scaled || bone == model || bone->Get<Renderer>()) {
            continue;
        }
        ++count;
        // The count goes on when the list is full. The length is tested before the append, so the
        // last entry may run past the limit.
        if (list.size() <= kLongestList) {
            list += fmt::format("{}({}) ", bone->Name(), Triple(scale, "0.00"));
        }
    }
    return fmt::format("boneScaleBad={} {}", count, list);
}

}  // namespace

std::string DevProbe(const PreviewRoom& room) {
    const Handle<Node> armature = room.model->FindDeep("Armature");
    // The rig's own scale is the measure, so that a scale on the armature does not mark each bone
    // below it. The floor guards the divisions.
    const float rigScale = std::max((armature ? armature : room.model)->WorldScale().x, 1e-6f);
    std::string report =
        HandReport(room, "Right", kSectWeapon) + HandReport(room, "Left", "WEAPON_LEFT");
    for (const Handle<MeshRenderer>& weapon : RigidMeshesOf(room.model, kSectWeapon)) {
        if (weapon->Enabled() && weapon->mesh) {
            report += WeaponReport(*weapon, rigScale);
        }
    }
    const Ref<AnimationClip>& idle = room.motion.Clips().idleClip;
    return fmt::format("{}rootScale={} {} clip={}", report,
                       Triple(room.model->LocalScale(), "0.000"),
                       ScaledBonesReport(room.model, rigScale), idle ? idle->Name() : "-");
}

// ---- PreviewLab

namespace {

constexpr const char* kNoPreview = "NO_PREVIEW";
constexpr int kCloseUpSide = 768;

std::vector<Handle<Renderer>> efkHidden;

void Save(RenderTexture& picture, const std::filesystem::path& file) {
    if (!picture.ReadBack().Save(file)) {
        throw std::runtime_error("cannot write " + file.string());
    }
}

/// The face for the head, and the palm for a hand.
Vec3 FocusOn(const Node& bone, const PreviewRoom& room) {
    const Handle<Node> crown = LastNamed(room.model, "HeadTop_End");
    if (bone.Name() == "Head" && crown) {
        const float ofStudioModel = room.source.IsPres() ? 0.3f : 0.14f;
        return Lerp(bone.Position(), crown->Position(), room.source.CsRes ? ofStudioModel : 0.32f);
    }
    return bone.Name().ends_with("Hand") ? PalmOf(room.model, bone) : bone.Position();
}

Ref<RenderTexture> CloseUp(PreviewRoom& room, const Vec3& focus, float halfHeight) {
    Camera& camera = *room.cam;
    const Handle<Node> eye = camera.GetNode();
    // Half the picture's height at the focus is `halfHeight` model units: 0.1 at a world scale of
    // 1 and a field of view of 22 degrees gives a distance of about 0.51.
    const float distance =
        room.model->WorldScale().y * halfHeight / std::tan(camera.fieldOfView / 2 * kDegToRad);
    const auto shot = std::make_shared<RenderTexture>(
        kCloseUpSide, kCloseUpSide,
        RenderTextureOptions{.samples = 8, .halfFloat = room.source.Studio});

    // The room's camera is borrowed: its place and target are kept here and put back after the
    // shot, or the room's next picture would show the close-up's view. Its rotation stays as it
    // is.
    const Vec3 place = eye->LocalPosition();
    const Ref<RenderTexture> target = std::exchange(camera.target, shot);
    eye->SetPosition(focus - eye->Forward() * distance);
    camera.Render();
    camera.target = target;
    eye->SetLocalPosition(place);

    if (!room.studio) {
        return shot;
    }
    const auto developed = std::make_shared<RenderTexture>(kCloseUpSide, kCloseUpSide);
    room.studio->Develop(shot, developed);
    return developed;
}

/// Null without a preview. A hidden room would give an empty picture; the next frame hides it
/// again.
PreviewRoom* WokenRoom() {
    PreviewRoom* room = ZARN_Char3DPreview::Current();
    if (room) {
        room->SetLive(true);
    }
    return room;
}

}  // namespace

void PreviewLab::DevRefreshGlow() {
    if (PreviewRoom* room = ZARN_Char3DPreview::Current()) {
        room->weapon.RarityGlow();
    }
}

void PreviewLab::DevSetYaw(float degrees) {
    ZARN_Char3DPreview::DevYawDeg = degrees;
    if (const PreviewRoom* room = ZARN_Char3DPreview::Current()) {
        TurnPreviewModel(*room->model, degrees);
    }
}

std::string PreviewLab::DevCapture(const std::filesystem::path& file) {
    PreviewRoom* room = WokenRoom();
    if (!room) {
        return kNoPreview;
    }
    room->Render();
    Save(*room->Texture(), file);
    return DevProbe(*room);
}

std::string PreviewLab::DevCaptureZoom(const std::filesystem::path& file, const std::string& bone,
                                       float halfHeight) {
    PreviewRoom* room = WokenRoom();
    if (!room) {
        return kNoPreview;
    }
    const Handle<Node> node = LastNamed(room->model, bone);
    if (!node) {
        return "NO_BONE " + bone;
    }
    Save(*CloseUp(*room, FocusOn(*node, *room), halfHeight), file);
    return "ok";
}

Handle<Node> PreviewLab::EfkPreview(const std::string& name, float scale, bool hideModel) {
    const PreviewRoom* room = ZARN_Char3DPreview::Current();
    if (!room) {
        return nullptr;
    }
    for (const Handle<Renderer>& part : room->model->GetAllInTree<Renderer>(Inactive::Include)) {
        // Only parts that are enabled now are hidden and remembered, so EfkShowModel does not
        // switch on what was off before, and a second call adds no part twice.
        if (hideModel && part->Enabled()) {
            part->SetEnabled(false);
            efkHidden.push_back(part);
        }
    }
    // These lie flat just above the model's origin; others are placed one unit above it and face
    // along the camera's view.
    const bool onGround = Strings::Contains(name, "_FOOT") || Strings::Contains(name, "_SEAL");
    return HeroHooks::playAuthoredEffect(
        {.name = name,
         .position = room->model->Position() + kUp * (onGround ? 0.02f : 1.0f),
         .rotation = onGround ? Euler(90, 0, 0) : LookRotation(room->cam->GetNode()->Forward()),
         .scale = scale,
         .layer = kPreviewLayer});
}

void PreviewLab::EfkShowModel() {
    // The list is emptied before the loop. A part may be gone by now if the model was replaced.
    for (const Handle<Renderer>& part : std::exchange(efkHidden, {})) {
        if (part) {
            part->SetEnabled(true);
        }
    }
}

}  // namespace Orvessa::Keepwright
