// The hidden place, far from the town, where a hero's model stands and is filmed.
#pragma once

#include "engine/render/camera.hpp"
#include "launch/option.hpp"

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

}  // namespace Orvessa::Keepwright
