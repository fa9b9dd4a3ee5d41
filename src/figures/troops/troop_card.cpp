/*
 * Draws a troop's room picture as a flat quad standing at its unit's node, with a blob shadow and,
 * where shadows are cast, a lying silhouette made from the same picture. The card creates its
 * parts once; Place then sets their sorting and the blob's scale, and Submit fetches the current
 * picture when the quad is drawn. Corners gives both the drawn shape and the bounds, so the two
 * agree.
 */
#include "figures/troops/troop_card.hpp"

#include "engine/render/record/draw_queue.hpp"
#include "figures/figure_view.hpp"
#include "sprites/dir_sprite.hpp"
#include "world3d/city/shadows.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kBlobMetres = 0.8f;
constexpr Color kBlobColor{0, 0, 0, 0.38f};

// With cast shadows the blob is smaller, and under a silhouette also fainter.
constexpr float kLesserBlob = 0.7f;
constexpr Color kFaintBlobColor{0, 0, 0, 0.22f};
constexpr Color kSilhouetteColor{0.04f, 0.04f, 0.07f, 0.38f};

}  // namespace

Bounds TroopQuad::WorldBounds() const {
    return Bounds::Around(Corners());
}

void TroopQuad::Submit(DrawQueue& queue) {
    const TroopPicture picture = picture_();
    if (!picture.texture) {
        return;
    }
    const std::array<Vec3, 4> corners = Corners();
    const std::span<Vertex> quad = queue.AddQuads({.texture = picture.texture}, 1);
    for (std::size_t i = 0; i < quad.size(); ++i) {
        quad[i] = {.position = corners[i],
                   .uv = picture.uv.Min() + picture.uv.Size() * kQuadCorners[i],
                   .color = Color32::From(color)};
    }
}

std::array<Vec3, 4> TroopQuad::Corners() const {
    const Vec3 feet = GetNode()->Position();
    std::array<Vec3, 4> corners;
    for (std::size_t i = 0; i < corners.size(); ++i) {
        // The corner is measured from the feet, so those land exactly on the node. Its height is
        // laid along up_, which stands or tips the picture without changing its width.
        const Vec2 fromFeet = (kQuadCorners[i] - TroopLens::kLens.Feet()) * side_;
        corners[i] = feet + Vec3(Vec2(fromFeet.x, 0) + up_ * fromFeet.y, 0);
    }
    return corners;
}

TroopCard::TroopCard(Handle<Node> host, const TroopRoom& room, float worldPerMetre,
                     bool castsSilhouette)
    : shadowSize_(worldPerMetre * kBlobMetres / FigureView::ShadowSprite()->Size().x) {
    const auto addQuad = [&](const char* name, Vec2 up) {
        return Node::Create(name, host)
            ->Add<TroopQuad>([&room] { return room.Picture(); }, worldPerMetre * TroopLens::VIEW_M,
                             up);
    };
    quad_ = addQuad("~ZARN_Npc3DQuad", kUp);
    shadow_ =
        Node::Create("~ZARN_Npc3DShadow", host)->Add<SpriteRenderer>(FigureView::ShadowSprite());
    shadow_->color = kBlobColor;

    // Returning here leaves silhouette_ empty, which is why Place and Show test each part.
    // Otherwise the blob shrinks from 0.8 to 0.56 metres across.
    if (!ZARN_W3DShadow::Flag() || FigureView::MobileNoCast()) {
        return;
    }
    shadowSize_ *= kLesserBlob;
    if (castsSilhouette) {
        silhouette_ = addQuad("~ZARN_Npc3DSil", FigureView::kLyingUp);
        silhouette_->color = kSilhouetteColor;
        shadow_->color = kFaintBlobColor;
    }
}

TroopCard::~TroopCard() {
    Show(false);
    for (const Handle<Node> part : Parts()) {
        Destroy(part);
    }
}

void TroopCard::Place(int sortingLayer, int sortingOrder) const {
    for (const Handle<Renderer>& part : Parts()) {
        if (part) {
            part->sortingLayer = sortingLayer;
            part->sortingOrder = sortingOrder - 1;
        }
    }
    // The loop put the quad one step back with the rest, so it is brought forward again here; this
    // must follow the loop.
    quad_->sortingOrder = sortingOrder;
    const Handle<Node> shadow = shadow_->GetNode();
    shadow->SetLocalScale(ScaleUnder(shadow->Parent(), shadowSize_));
}

void TroopCard::Show(bool shown) const {
    for (const Handle<Renderer>& part : Parts()) {
        if (part) {
            part->SetEnabled(shown);
        }
    }
}

}  // namespace Orvessa::Keepwright
