// Shows a filmed hero in the 2D view, where its sprite would be.
#pragma once

#include "engine/render/mesh_renderer.hpp"
#include "heroes/figure/hero_room.hpp"
#include "sprites/dir_sprite.hpp"

namespace Orvessa::Keepwright {

/// The picture's quad, a soft shadow and a cast one, as children of the unit's node.
class HeroCard {
public:
    /// `M` is the figure's world units for each metre.
    HeroCard(Handle<Node> host, float M, bool premultiplied);
    HeroCard(const HeroCard&) = delete;
    ~HeroCard();

    /// The quad's side, in world units.
    float Side() const { return worldPerMetre_ * HeroRoom::VIEW_M; }
    /// The point of the 2D view on which the pictured feet stand.
    Vec3 Feet() const { return host_->Position() + lungeVis_; }
    /// Empty once it has been handed over.
    Handle<MeshRenderer> Quad() const { return quad_; }
    /// The round one under its feet.
    Handle<SpriteRenderer> Shadow() const { return shadow_; }
    int QuadOrder() const { return quad_ ? quad_->sortingOrder : 0; }
    int QuadLayer() const { return quad_ ? quad_->sortingLayer : 0; }
    /// Has it drawn that many steps in front of the quad, or behind it.
    void SortBeside(Renderer& renderer, int steps) const {
        renderer.sortingLayer = QuadLayer();
        renderer.sortingOrder = QuadOrder() + steps;
    }
    void SetQuadTint(Color tint) const;

    // The last steps of a frame.
    void Lunge(bool mayLunge, float dt);
    void Place(const Ref<RenderTexture>& film, Handle<ZARN_DirSprite> driver);

    /// Gives the quad and the soft shadow to a corpse; they stay where they are.
    void HandOver(Handle<Node> corpse);

    /// Skills set it to draw the hero away from its unit, for 3 seconds at most.
    Vec3 VisLunge{0.0f};

private:
    void CastShadow(const Ref<RenderTexture>& film);

    const Handle<Node> host_;
    const float worldPerMetre_;
    const bool castsShadow_;
    Handle<MeshRenderer> quad_;
    Handle<SpriteRenderer> shadow_;
    Handle<MeshRenderer> castR_;
    Vec3 lungeVis_{0.0f};
    float lungeAge_ = 0;
};

}  // namespace Orvessa::Keepwright
