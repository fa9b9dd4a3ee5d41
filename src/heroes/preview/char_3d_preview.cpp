/*
 * Shows the player's hero in a widget, either as a ready picture or as a live render of a model in
 * a hidden room. ShowIn builds the room if the source has changed, poses it, and then gives the
 * image one of the two textures. One instance owns the room and remembers the images that show its
 * texture, so that it can blank them before that texture goes out of use. Update renders only
 * while the gear panel is open and no ready picture covers the look.
 */
#include "heroes/preview/char_3d_preview.hpp"

#include "core/log.hpp"
#include "engine/ui/layout_sizes.hpp"
#include "engine/ui/widget_effects.hpp"
#include "heroes/figure/hero_models.hpp"
#include "heroes/preview/preview_source.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr Vec3 kRoomPlace{-30000, -30000, 0};

}  // namespace

bool ZARN_Char3DPreview::Enabled() {
    const std::string sect = HeroModels::SectCode();
    return HeroSwitches::On() && HeroSwitches::NATIVE() &&
           (HeroSwitches::MODULAR(sect) || !sect.empty());
}

Handle<RawImage> ZARN_Char3DPreview::ShowIn(Handle<Node> parent, const std::string& name,
                                            const std::string& visual, const Edges& edges) {
    BuildFor(PreviewSource::Current());
    const float aspect = (edges.r - edges.l) / std::max(edges.b - edges.t, 1.0f);
    // The floor of 0.3 guards against a sliver of a view: a box of 100 by 600 would give 0.17.
    inst->Pose(visual, std::max(aspect, 0.3f));

    const Handle<RectClip> box = AddWidget<RectClip>(parent, name + "_Box", edges);
    const Handle<RawImage> image = AddWidget<RawImage>(box, name);
    image->catchesPointer = false;
    if (const Ref<Sprite> picture = RenderTex(visual)) {
        image->texture = picture->texture;
        Log::Info("[ZARN3D] PREVIEW RENDER {}", picture->Name());
    } else {
        inst->Connect(image);
    }
    if (const Ref<Texture>& shown = image->texture) {
        image->GetNode()->Add<AspectFitter>(static_cast<float>(shown->Width()) / shown->Height());
    }
    return image;
}

void ZARN_Char3DPreview::BuildFor(const PreviewSource& source) {
    if (inst && inst->builtSrc_ == source.SRC) {
        return;
    }
    if (inst) {
        // The old room goes first, as the new one is built at the same place.
        inst->GetNode()->DestroyNow();
    }
    inst = Node::Create("~ZARN3D_Preview")->Add<ZARN_Char3DPreview>();
    inst->builtSrc_ = source.SRC;
    inst->roomNode_ = Node::Create("~ZARN3D_PreviewRoom");
    inst->roomNode_->SetPosition(kRoomPlace);
    // Without a model `room_` stays empty, which the other methods check for.
    if (const Handle<Node> model = AddPreviewModel(inst->roomNode_, source)) {
        TurnPreviewModel(*model, DevYawDeg);
        inst->room_.emplace(model, source);
    }
}

void ZARN_Char3DPreview::Update() {
    if (!room_) {
        return;
    }
    // The picture is looked up only when the look changes, not in each frame.
    if (preVis_ != room_->Visual) {
        preVis_ = room_->Visual;
        preOn_ = RenderTex(preVis_) != nullptr;
    }
    const bool live = gearPanelOpen && !preOn_;
    room_->SetLive(live);
    if (live) {
        room_->Step();
    }
}

void ZARN_Char3DPreview::OnDestroyed() {
    // Comes before the reset, while the images still show the room's texture.
    HideImages();
    room_.reset();
    if (roomNode_) {
        roomNode_->DestroyNow();
    }
}

void ZARN_Char3DPreview::Pose(const std::string& visual, float aspect) {
    if (!room_) {
        return;
    }
    // Holding the old texture keeps it alive, so the comparison below cannot mistake a new one for
    // it.
    const Ref<RenderTexture> before = room_->Texture();
    room_->Apply(visual);
    room_->SetLive(true);
    room_->SetAspect(aspect);
    if (room_->Texture() != before) {
        // Older images would go on showing a texture that is no longer drawn to.
        HideImages();
    }
}

void ZARN_Char3DPreview::Connect(Handle<RawImage> image) {
    if (!room_) {
        image->SetEnabled(false);  // it would be a white rectangle
        return;
    }
    image->texture = room_->Texture();
    if (const Ref<Shader> shader = ZARN_Res::Load<Shader>("ZARN_Shaders/ZARN_UIPremul")) {
        image->material = std::make_shared<Material>(shader);
    }
    // Drops images destroyed since, so the list does not grow with each preview.
    std::erase_if(images_, [](const auto& old) { return !old; });
    images_.push_back(image);
    // Off the gear screen the room is hidden again before any camera draws.
    if (!gearPanelOpen) {
        room_->Render();
    }
}

void ZARN_Char3DPreview::HideImages() {
    // Empties the list as it goes through it; a hidden image is not shown again from here.
    for (const Handle<RawImage>& image : std::exchange(images_, {})) {
        if (image) {
            image->texture = nullptr;
            image->SetEnabled(false);
        }
    }
}

}  // namespace Orvessa::Keepwright
