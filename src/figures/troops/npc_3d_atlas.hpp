// One picture of all troops, so that a hundred figures cost one camera pass.
#pragma once

#include <bitset>

#include "engine/render/camera.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

/// A grid of rooms far from the scene, filmed once a frame. Each figure shows its own cell.
class ZARN_Npc3DAtlas : public Component {
public:
    static constexpr int COLS = 8;
    static constexpr int MAXROWS = 16;
    static constexpr float GUT = 1.25f;  ///< a cell over a figure's view: the rest is margin

    static constexpr OnUnlessZero On{"-zarnnpcatlas"};
    /// Made on first use; empty while the atlas is switched off.
    static Handle<ZARN_Npc3DAtlas> Get();

    /// The lowest free cell, or -1 when all are taken.
    int Alloc();
    /// Harmless for -1 and for a free cell.
    void Free(int cell);

    /// Where the feet of a cell's figure stand in the world.
    static Vec3 RoomPos(int cell);
    /// The figure's view in the texture. It moves when rows are added.
    Rect UV(int cell) const;
    /// The cells follow the largest side, in pixels, that is asked for in a frame.
    void Want(int pixels) { wantedPixels_ = std::max(wantedPixels_, pixels); }

    /// Replaced whenever its size changes.
    const Ref<RenderTexture>& RT() const { return camera_->target; }

private:
    void OnCreated() override;
    void LateUpdate() override;
    /// After the figures have been posed.
    int ExecutionOrder() const override { return 1000; }

    int Live() const { return static_cast<int>(used_.count()); }
    int LargestPixels() const;
    void Rebuild(int pixels);
    void Dump() const;

    Handle<Camera> camera_;
    std::bitset<COLS * MAXROWS> used_;
    int rows_ = 0;
    int pixels_ = 256;      ///< the side of a figure's view
    int wantedPixels_ = 0;  ///< in this frame; 0 before anyone asked
};

/// Dumps are asked for, and this is one of the frames in which the atlas is reported.
bool IsAtlasDumpDue();

}  // namespace Orvessa::Keepwright
