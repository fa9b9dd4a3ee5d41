// The small map in the corner, and the large one that it opens into.
#pragma once

#include <deque>
#include <functional>
#include <optional>

#include "core/periodic.hpp"
#include "devtools/war_prototype/kharu_field.hpp"
#include "devtools/war_prototype/kharu_labels.hpp"
#include "devtools/war_prototype/kharu_scene.hpp"
#include "devtools/war_prototype/squad_fight.hpp"
#include "engine/render/assets/render_texture.hpp"
#include "engine/ui/image.hpp"

namespace Orvessa::Keepwright {

class KharuCamera {
public:
    static constexpr float kLowest = 18;

    /// Reads how high it may go.
    KharuCamera();

    /// Holds it to the field and to its heights, and sets it up.
    void Place(const KharuScene& scene);

    /// Mouse, fingers and keys. `pickMap` gives the place of the field that a screen point marks on
    /// the small map.
    using PickMap = std::function<std::optional<Vec3>(Vec2 screenPoint)>;
    void Steer(float seconds, const PickMap& pickMap);

    Vec3 focus{0};  ///< on the field; its height counts for nothing
    float height = 320;
    float yaw = 0;
    const float MAXH;

private:
    /// True when two fingers have the field in hand.
    bool Pinch();
    void Drag(const PickMap& pickMap);
    void Fly(float seconds);
    Vec3 Turned(float x, float z) const;

    Vec2 lastMouse_{0.0f};
    float lastPinch_ = 0;
    bool dragging_ = false;
};

class KharuMaps {
public:
    static constexpr float SIGHT = 60;  ///< metres at which the player's side sees an enemy

    /// Photographs the whole field from above, once.
    KharuMaps(const KharuScene& scene, std::span<const KharuBase> bases);

    /// Marks what the camera sees.
    void MiniUpdate(const KharuCamera& camera);
    /// The place of the field that a screen point marks on the small map.
    std::optional<Vec3> MiniHit(Vec2 screenPoint) const;

    void ShowBigMap(bool on, const KharuCamera& camera);
    Signal<Vec3> picked;  ///< a place on the large map

    void DotsTick(const std::deque<Squad>& squads, std::span<const KharuBase> bases);

private:
    struct Map {
        Handle<RawImage> image;
        Handle<Image> view;
        std::vector<Handle<Image>> dots;
    };

    void BuildMini();
    void BuildBig(std::span<const KharuBase> bases);
    Vec2 ShareOf(Vec3 place) const;
    static Vec2 PointOn(const Map& map, Vec2 share);
    void Dot(Map& map, int index, const Squad& squad, float size) const;

    const KharuScene& scene_;
    Ref<RenderTexture> miniRT_;
    Map mini_;
    Map big_;
    Handle<Image> bigMap_;  ///< the whole panel
    Periodic dotT_{.seconds = 0.15f};
};

}  // namespace Orvessa::Keepwright
