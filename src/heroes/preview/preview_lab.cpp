#include "heroes/preview/preview_lab.hpp"

#include "core/strings.hpp"
#include "heroes/hooks.hpp"
#include "heroes/preview/char_3d_preview.hpp"
#include "heroes/preview/preview_model.hpp"
#include "heroes/preview/preview_probe.hpp"

namespace Orvessa::Keepwright {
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
    const float distance =
        room.model->WorldScale().y * halfHeight / std::tan(camera.fieldOfView / 2 * kDegToRad);
    const auto shot = std::make_shared<RenderTexture>(
        kCloseUpSide, kCloseUpSide,
        RenderTextureOptions{.samples = 8, .halfFloat = room.source.Studio});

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
        if (hideModel && part->Enabled()) {
            part->SetEnabled(false);
            efkHidden.push_back(part);
        }
    }
    const bool onGround = Strings::Contains(name, "_FOOT") || Strings::Contains(name, "_SEAL");
    return HeroHooks::playAuthoredEffect(
        {.name = name,
         .position = room->model->Position() + kUp * (onGround ? 0.02f : 1.0f),
         .rotation = onGround ? Euler(90, 0, 0) : LookRotation(room->cam->GetNode()->Forward()),
         .scale = scale,
         .layer = kPreviewLayer});
}

void PreviewLab::EfkShowModel() {
    for (const Handle<Renderer>& part : std::exchange(efkHidden, {})) {
        if (part) {
            part->SetEnabled(true);
        }
    }
}

}  // namespace Orvessa::Keepwright
