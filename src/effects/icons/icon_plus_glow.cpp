/*
 * Draws a pulsing halo around an item's cell, with a frame and running specks at the higher tiers.
 * Build makes the images once and keeps the tier and colour; Update recolours and moves them from
 * one clock. Build ends with a call to Update, so the images have their colours before they are
 * first shown.
 */
#include "effects/icons/icon_plus_glow.hpp"

#include "engine/render/painting.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kTopTier = 3;
// Indexed by tier - 1, and `at` throws for a tier outside 1 to 3.
constexpr std::array kHaloAlpha{0.35f, 0.55f, 0.7f};

float Halo(Vec2 point) {
    return Bell(CellParts::SquareDistance(point) - 0.8f, 0.13f);
}

}  // namespace

void ZARN_IconPlusGlow::Build(int tier, Color color) {
    static const Ref<Sprite> ring = AlphaSprite(96, Halo);
    tier_ = tier;
    color_ = color;
    // 13, 18 and 23 beyond the cell for tiers 1 to 3.
    const float reach = 5.0f * tier + 8;
    halo_ = CellParts::Img(GetNode(), "Halo", ring, Placement::Inset(-reach, -reach));
    if (tier > 1) {
        edges_ = CellParts::AddEdges(GetNode(), 2.5f);
    }
    comets_ = CellParts::AddSpecks(GetNode(), "Comet", tier == kTopTier ? 2 : 0);
    Update();
}

void ZARN_IconPlusGlow::Update() {
    const float time = phase_.Now();
    // Swings between 0.1 and 1, so the halo dims but never goes out.
    const float beat = 0.55f + 0.45f * std::sin(time * (tier_ == kTopTier ? 4 : 2.4f));
    halo_->color = color_.WithAlpha(beat * kHaloAlpha.at(tier_ - 1));
    CellParts::Tint(edges_, Lerp(color_, kWhite, 0.25f * beat).WithAlpha(0.8f));
    const Vec2 frame = GetNode()->Get<LayoutRect>()->Size();
    CellParts::RunComets(comets_, frame,
                         {.laps = time * 0.7f,
                          .size = Clamp(std::min(frame.x, frame.y) * 0.45f, 12, 56),
                          .color = Lerp(color_, kWhite, 0.55f)});
}

}  // namespace Orvessa::Keepwright
