/*
 * Lays two sprites over the main camera's view, a vignette across all of it and a dark band along
 * its top. AddScreenShades makes a node for each, and the component on it moves and stretches that
 * node to fit the camera. LateUpdate counts on the sprites' sizes in world units: both are one
 * unit wide, and the band is 64 high.
 */
#include "home/ground/screen_shades.hpp"

#include "engine/render/camera.hpp"
#include "services/resources/res.hpp"
#include "sprites/temp_art.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kBandPixels = 64;
constexpr int kBandOrder = 29400;
constexpr int kVignetteOrder = 29500;
constexpr Color kVignetteTint{0.1f, 0.08f, 0.05f, 1};
constexpr Color kBandTint{0.06f, 0.05f, 0.04f, 1};

/// One world unit wide.
Ref<Sprite> VignetteSprite() {
    const auto picture = ZARN_Res::Load<Texture>(ZARN_TempArt::VsCc0("vs_vignette"));
    if (!picture) {
        return nullptr;
    }
    return std::make_shared<Sprite>(
        picture, SpriteOptions{.pixelsPerUnit = static_cast<float>(picture->Width())});
}

/// It hangs from its pivot, and is darkest there.
Ref<Sprite> BandSprite() {
    Bitmap fade(1, kBandPixels);
    for (int row = 0; row < kBandPixels; ++row) {
        // Clear at row 0 and full at row 63. The power holds the fade back: row 32, about halfway,
        // has only some 0.23.
        const float opacity = std::pow(row / (kBandPixels - 1.0f), 2.2f);
        fade.At(0, row) = Color32::From(kBandTint.WithAlpha(opacity));
    }
    return std::make_shared<Sprite>(std::make_shared<Texture>(std::move(fade)),
                                    SpriteOptions{.pivot = {0.5f, 1}, .pixelsPerUnit = 1});
}

Handle<ZARN_VsFollowCam> AddFollower(Handle<Node> node, Ref<Sprite> sprite, Color tint, int order) {
    const auto follower = node->Add<ZARN_VsFollowCam>();
    follower->sr = node->Add<SpriteRenderer>(std::move(sprite));
    follower->sr->color = tint;
    follower->sr->sortingOrder = order;
    // A clear picture still costs a whole screen of pixels.
    follower->sr->forcedOff = tint.a <= 0;
    return follower;
}

}  // namespace

void ZARN_VsFollowCam::LateUpdate() {
    constexpr float kOverscan = 1.02f;
    const Handle<Camera> camera = Camera::Main();
    if (!camera || !sr) {
        return;
    }
    // With an orthographicSize of 5 and an aspect of 2, the view is 10 high and the sprite 20.4
    // wide. A band of 0.16 is scaled by 10 * 0.16 / 64 = 0.025, which makes its 64 units 1.6 high.
    const float height = 2 * camera->orthographicSize;
    const float width = height * camera->Aspect() * kOverscan;
    const Vec2 centre = camera->GetNode()->Position();
    const bool isBand = topBand > 0;
    GetNode()->SetPosition({centre.x, isBand ? centre.y + height / 2 : centre.y, 0});
    GetNode()->SetLocalScale({width, height * (isBand ? topBand / kBandPixels : kOverscan), 1});
}

void AddScreenShades(Handle<Node> parent, const ScreenShades& shades) {
    const std::string prefix(shades.prefix);
    AddFollower(Node::Create(prefix + "vignette", parent), VignetteSprite(),
                kVignetteTint.WithAlpha(shades.vignette), kVignetteOrder);
    // bandHeight must be above 0, or LateUpdate centres the band and stretches it as it does the
    // vignette.
    AddFollower(Node::Create(prefix + "topband", parent), BandSprite(),
                kWhite.WithAlpha(shades.band), kBandOrder)
        ->topBand = shades.bandHeight;
}

}  // namespace Orvessa::Keepwright
