// Remembers which draw last touched each part of a camera's picture.
#pragma once

#include <array>

#include "engine/render/record/camera_view.hpp"

namespace Orvessa {

/// Blended geometry may join an earlier draw as long as nothing drawn since lies under it. Draws
/// are known by their place in the order.
class OverlapGrid {
public:
    /// Cells, both corners included.
    struct Patch {
        Int2 low{0};
        Int2 high{0};
    };

    void Begin(const CameraView& view);

    /// The cells that a box may cover.
    Patch PatchOf(const Bounds& bounds) const;
    /// The last draw that may have touched the patch; 0 when none has.
    int Topmost(const Patch& patch) const;

    void Cover(const Patch& patch, int draw);
    /// For a draw that may touch anything.
    void CoverAll(int draw) { floor_ = draw; }

private:
    static constexpr int kColumns = 96;
    static constexpr int kRows = 54;

    Mat4 toClip_{1};
    Vec3 origin_{0};
    int floor_ = 0;
    std::array<std::array<int, kColumns>, kRows> cells_{};
};

}  // namespace Orvessa
