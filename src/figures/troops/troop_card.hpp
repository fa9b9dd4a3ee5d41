// A troop figure's picture in the 2D view.
#pragma once

#include <functional>

#include "engine/render/sprite_renderer.hpp"
#include "figures/troops/troop_room.hpp"

namespace Orvessa::Keepwright {

/// A figure's picture with its feet on the node, at a size in world units whatever the node's.
class TroopQuad : public Renderer {
public:
    /// `up` is where the picture's height goes: a cast silhouette lies down.
    TroopQuad(std::function<TroopPicture()> picture, float side, Vec2 up)
        : picture_(std::move(picture)), side_(side), up_(up) {}

    Bounds WorldBounds() const override;

private:
    void Submit(DrawQueue& queue) override;
    std::array<Vec3, 4> Corners() const;

    /// Asked at the last moment, since the atlas may be rebuilt after the figure's own step.
    std::function<TroopPicture()> picture_;
    float side_;
    Vec2 up_;
};

/// The quad, the blob shadow under it and the cast silhouette, as children of the unit's node.
class TroopCard {
public:
    /// `worldPerMetre` is the figure's size. The room must outlive the card.
    TroopCard(Handle<Node> host, const TroopRoom& room, float worldPerMetre, bool castsSilhouette);
    TroopCard(const TroopCard&) = delete;
    ~TroopCard();

    bool IsOnScreen() const { return quad_->IsVisible(); }

    /// Once a frame. The shadows lie just behind the figure.
    void Place(int sortingLayer, int sortingOrder) const;
    void Show(bool shown) const;

private:
    std::array<Handle<Renderer>, 3> Parts() const { return {quad_, shadow_, silhouette_}; }

    Handle<TroopQuad> quad_;
    Handle<SpriteRenderer> shadow_;
    Handle<TroopQuad> silhouette_;
    float shadowSize_;
};

}  // namespace Orvessa::Keepwright
