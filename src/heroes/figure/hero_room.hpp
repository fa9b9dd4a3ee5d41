// The hidden place, far from the town, where a hero's model stands and is filmed.
#pragma once

#include "engine/render/camera.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "launch/option.hpp"
#include "sprites/dir_sprite.hpp"

namespace Orvessa::Keepwright {

/// Its node is the ground under the model; a "room point" is a world position near it, in metres.
/// Whatever is put below the node ends with the room. Moving it (to a corpse) leaves it empty.
class HeroRoom {
public:
    static constexpr int LAYER = 29;       ///< only the rooms' cameras and lights see it
    static constexpr float VIEW_M = 4.6f;  ///< the side of its square picture

    /// Factors of the key light and of the rim light.
    static constexpr NumberOption HeroLightK{"-zarnherokey", 0.85f};
    static constexpr NumberOption HeroRimK{"-zarnherorim", 0.6f};

    /// The side, in pixels, of a picture that is `worldSize` wide in the main camera's view.
    static std::optional<int> PixelsFor(float worldSize);

    HeroRoom();
    HeroRoom(HeroRoom&& other) noexcept;
    ~HeroRoom();

    Handle<Node> GetNode() const { return node_; }
    Handle<Camera> GetCamera() const { return camera_; }
    /// A new child of the room, on its layer.
    Handle<Node> Add(std::string name) const;
    /// Zero once it is empty.
    Vec3 Ground() const { return node_ ? node_->Position() : Vec3(0.0f); }
    /// Null until the first `FitFilm`.
    Ref<RenderTexture> Film() const { return camera_ ? camera_->target : nullptr; }

    /// Where the ground under the model is in the picture, 0..1 from its bottom left.
    static Vec2 Feet();
    /// How far from the feet the picture shows a room point, in metres.
    Vec2 FromFeet(Vec3 roomPoint) const;

    /// Makes the picture anew when its size on the screen has drifted.
    void FitFilm(float worldSize) const;
    /// The older model families are filmed only when asked; the others in every frame.
    void FilmIfManual() const;

private:
    class Lights;

    Handle<Node> node_;
    Handle<Camera> camera_;
    std::shared_ptr<Lights> lights_;
};

/// Shows a filmed hero in the 2D view, where its sprite would be. The picture's quad, a soft shadow
/// and a cast one, as children of the unit's node.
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
