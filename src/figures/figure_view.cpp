#include "figures/figure_view.hpp"

#include "engine/platform/platform_facts.hpp"
#include "launch/device.hpp"
#include "sprites/temp_art.hpp"

namespace Orvessa::Keepwright::FigureView {
namespace {

constexpr Int2 kBlobPixels{128, 64};
constexpr float kBlobPixelsPerUnit = 100;
constexpr float kBlobDensity = 1.6f;

Bitmap PaintBlob() {
    Bitmap blob(kBlobPixels.x, kBlobPixels.y);
    const Vec2 half = Vec2(kBlobPixels) / 2.0f;
    for (int y = 0; y < blob.Height(); ++y) {
        for (int x = 0; x < blob.Width(); ++x) {
            const float depth = Clamp01(1 - Length((Vec2(x, y) + 0.5f - half) / half));
            blob.At(x, y) = Color32::From(kWhite.WithAlpha(depth * depth * kBlobDensity));
        }
    }
    return blob;
}

}  // namespace

const Ref<Sprite>& ShadowSprite() {
    static const auto sprite = std::make_shared<Sprite>(
        std::make_shared<Texture>(PaintBlob()), SpriteOptions{.pixelsPerUnit = kBlobPixelsPerUnit});
    return sprite;
}

float WorldPerMetre(float scaleMul) {
    return scaleMul * ZARN_TempArt::WorldPerPx() * PX_PER_M * ZARN_TempArt::CHAR_SCALE;
}

Vec2 OnGround(Vec2 screenStep) {
    return {screenStep.x, 2 * screenStep.y};
}

float YawOf(Vec2 screenDirection) {
    const Vec2 direction = OnGround(screenDirection);
    return std::atan2(direction.x, direction.y) * kRadToDeg;
}

bool MobileNoCast() {
    return Platform().IsMobile() && ZARN_Device::Arg("-zarnherocast", "0") != "1";
}

}  // namespace Orvessa::Keepwright::FigureView
