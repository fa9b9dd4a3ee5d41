// The lights of one pass, copied out of the scene in the form that shaders take.
#pragma once

#include <array>
#include <optional>
#include <vector>

#include "engine/render/record/camera_view.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa {

/// The lights of one kind that shine on one layer.
struct LightSlots {
    static constexpr int kCount = 4;

    /// The direction towards a directional light; a point light's camera-relative position, and
    /// one over its range squared.
    std::array<Vec4, kCount> places{};
    std::array<Vec4, kCount> colors{};
    Vec4 shadowLosses{0};  ///< the share of each that is lost in the shadow map's shadow
    int used = 0;
};

/// The light whose shadows a pass shows.
struct ShadowLight {
    Vec3 direction;  ///< in which it shines
    LayerMask layers;
};

/// How shaders read the shadow map.
struct ShadowLookup {
    Mat4 toMap{1};
    float spread = 0;  ///< how far out the filter's taps lie, as a share of the map's side
    float lift = 0;    ///< how far above a surface it is read, in world units
};

class Lighting {
public:
    void Collect(const CameraView& view);

    /// The strongest light that casts shadows on some of these layers, with those alone.
    std::optional<ShadowLight> FindShadowLight(LayerMask layers) const;
    /// Says that the shadow map holds the shadows of that light.
    void UseShadowMap(LayerMask layers, const ShadowLookup& lookup);
    bool IsShadowed(int layer) const { return (shadowedLayers_ & LayerBit(layer)) != 0; }
    const ShadowLookup& Shadow() const { return shadow_; }

    LightSlots Directional(int layer) const {
        return Strongest(directional_, layer, LightSlots::kCount);
    }
    LightSlots Points(int layer) const { return Strongest(points_, layer, mostPoints_); }
    /// Sky, equator and ground.
    const std::array<Vec4, 3>& AmbientColors() const { return ambient_; }

private:
    struct Entry {
        Vec4 place;
        Vec4 color;
        LayerMask layers;
        float shadowStrength = 0;

        bool CastsOn(LayerMask seen) const { return shadowStrength > 0 && (layers & seen) != 0; }
    };

    static void InsertByStrength(std::vector<Entry>& entries, const Entry& entry);
    static LightSlots Strongest(const std::vector<Entry>& entries, int layer, int most);

    std::vector<Entry> directional_;
    std::vector<Entry> points_;
    int mostPoints_ = 0;
    std::array<Vec4, 3> ambient_{};
    LayerMask shadowedLayers_ = 0;
    ShadowLookup shadow_;
};

}  // namespace Orvessa
