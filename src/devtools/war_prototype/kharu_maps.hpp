// The small map in the corner, and the large one that it opens into.
#pragma once

#include <deque>
#include <functional>
#include <optional>

#include "core/periodic.hpp"
#include "devtools/war_prototype/kharu_field.hpp"
#include "devtools/war_prototype/kharu_kit.hpp"
#include "devtools/war_prototype/kharu_scene.hpp"
#include "devtools/war_prototype/squad_fight.hpp"
#include "engine/render/assets/render_texture.hpp"
#include "engine/ui/image.hpp"

namespace Orvessa::Keepwright {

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
