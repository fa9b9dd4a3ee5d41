/*
 * Paints white round sprites from a function that gives the alpha for a distance from the centre.
 * `Pill` borrows the texture of `Disc`, so asking for it first makes the disc too.
 */
#include "combat/view/round_sprites.hpp"

#include "engine/render/painting.hpp"

namespace Orvessa::Keepwright::Combat {

namespace {

/// `alphaAt` gets the distance from the centre, which is 1 at the middle of an edge.
Ref<Sprite> PaintRound(int side, float pixelsPerUnit, const std::function<float(float)>& alphaAt) {
    return std::make_shared<Sprite>(
        PaintAlpha(Int2(side), [&](Vec2 point) { return alphaAt(Length(point)); }, kWhite,
                   {.mipmaps = true}),
        SpriteOptions{.pixelsPerUnit = pixelsPerUnit});
}

Ref<Sprite> MakeSprite(float innerRadius) {
    // One and a half pixels as a share of the 128-pixel radius, about 0.012.
    constexpr float kSoftEdge = 1.5f / (kDiscPixels / 2.0f);
    return PaintRound(kDiscPixels, 100, [&](float distance) {
        // Without the case for 0, a disc would fade to a clear dot in its centre.
        const float inside = innerRadius > 0 ? Clamp01((distance - innerRadius) / kSoftEdge) : 1;
        return inside * Clamp01((1 - distance) / kSoftEdge);
    });
}

}  // namespace

const Ref<Sprite>& Disc() {
    static const Ref<Sprite> sprite = MakeSprite(0);
    return sprite;
}

const Ref<Sprite>& Pill() {
    // Borders of 127 pixels leave 2 of the 256 to stretch, so the ends stay round.
    constexpr float kRound = kDiscPixels / 2.0f - 1;
    static const auto sprite = std::make_shared<Sprite>(
        Disc()->texture, SpriteOptions{.border = {kRound, kRound, kRound, kRound}});
    return sprite;
}

const Ref<Sprite>& Ring() {
    static const Ref<Sprite> sprite = MakeSprite(0.86f);
    return sprite;
}

const Ref<Sprite>& SoftRing() {
    constexpr int kSide = 64;
    static const Ref<Sprite> sprite = PaintRound(kSide, kSide, [](float distance) {
        // Alpha is 1 at 0.8, about 0.37 at 0.88 and nearly 0 at the edge.
        const float offCrest = (distance - 0.8f) / 0.08f;
        return std::exp(-offCrest * offCrest);
    });
    return sprite;
}

}  // namespace Orvessa::Keepwright::Combat
