#include "figures/figure_view.hpp"

#include "engine/math/directions.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/render/assets/painting.hpp"
#include "launch/option.hpp"
#include "sprites/temp_art.hpp"

namespace Orvessa::Keepwright::FigureView {
namespace {

/// Casts have silhouettes on phones and tablets too.
constexpr OnWhenOne CastsEverywhere{"-zarnherocast"};

constexpr float kBlobPixelsPerUnit = 100;
constexpr float kBlobDensity = 1.6f;

Ref<Texture> PaintBlob() {
    return PaintAlpha({128, 64}, [](Vec2 point) { return kBlobDensity * SoftDot(point); });
}

}  // namespace

const Ref<Sprite>& ShadowSprite() {
    static const auto sprite =
        std::make_shared<Sprite>(PaintBlob(), SpriteOptions{.pixelsPerUnit = kBlobPixelsPerUnit});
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
    return HeadingOf(direction);
}

bool MobileNoCast() {
    return Platform().IsMobile() && !CastsEverywhere();
}

}  // namespace Orvessa::Keepwright::FigureView
