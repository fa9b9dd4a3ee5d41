// The lights of one pass, copied out of the scene in the form that shaders take.
#pragma once

#include <array>
#include <vector>

#include "engine/render/camera_view.hpp"
#include "engine/render/layer_mask.hpp"

namespace Orvessa {

/// The lights of one kind that shine on one layer.
struct LightSlots {
    static constexpr int kCount = 4;

    /// The direction towards a directional light; a point light's camera-relative position, and
    /// one over its range squared.
    std::array<Vec4, kCount> places{};
    std::array<Vec4, kCount> colors{};
    int used = 0;
};

class Lighting {
public:
    void Collect(const CameraView& view);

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
    };

    static void InsertByStrength(std::vector<Entry>& entries, const Entry& entry);
    static LightSlots Strongest(const std::vector<Entry>& entries, int layer, int most);

    std::vector<Entry> directional_;
    std::vector<Entry> points_;
    int mostPoints_ = 0;
    std::array<Vec4, 3> ambient_{};
};

}  // namespace Orvessa
