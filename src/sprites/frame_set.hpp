// The frames of one action of one figure, as a file describes them and as they are loaded.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "data/record.hpp"
#include "engine/render/assets/sprite.hpp"

namespace Orvessa::Keepwright {

/// The actions that every writer and reader of a sprite driver shares.
namespace SpriteAction {
inline constexpr std::string_view kStand = "st01";
inline constexpr std::string_view kWalk = "wlk";
inline constexpr std::string_view kAttack = "at01";
inline constexpr std::string_view kSecondAttack = "at02";
inline constexpr std::string_view kMagic = "mg01";
inline constexpr std::string_view kHit = "bat";
inline constexpr std::string_view kDie = "die";

constexpr bool IsAttack(std::string_view action) {
    return action == kAttack || action == kSecondAttack || action == kMagic;
}
}  // namespace SpriteAction

/// One frame's rectangle in its sheet. Every y counts from the top.
struct FrameJ {
    int x = 0;
    int y = 0;
    int w = 0;
    int h = 0;
    int ox = 0;  ///< where its top left corner lies on the figure's canvas
    int oy = 0;
};
RECORD(FrameJ, x, y, w, h, ox, oy);

/// The JSON description of a set.
struct SetJ {
    std::string blend;  ///< "additive", or anything else
    int dirs = 0;       ///< screen directions
    int fpd = 0;        ///< frames per direction
    int anchorX = 0;    ///< the feet on the canvas
    int anchorY = 0;
    int ppu = 0;                 ///< pixels per unit; 100 unless above 0
    std::vector<FrameJ> frames;  ///< all of direction 0, then all of direction 1, ...

    // For layered heroes.
    std::vector<std::string> orders;  ///< each frame's layer units in drawing order, "5,0,8"
    std::vector<std::string> rows;    ///< the family of each weapon row

    // For buildings.
    int footprint = 0;       ///< in cells; below 1, the building's own
    int bodyW = 0;           ///< the width of its body, in pixels
    std::string anchorMode;  ///< "center" anchors it at its centre

    // For walls, posts and gates: slope, base line and measures in pixels.
    int pxPerCell = 0;
    float slopeQO = 0;
    float baseC = 0;
    int u0 = 0;
    int u1 = 0;
    int frameW = 0;
    int frameH = 0;
    int postU = 0;
    int postV = 0;
    int spanPx = 0;

    // Notes of the tool that wrote it.
    std::string visual;
    std::string action;
    std::string tag;
    std::string kind;
    std::string axis;
    int canvasW = 0;
    int canvasH = 0;
    int atlasW = 0;
    int atlasH = 0;
};
RECORD(SetJ, blend, dirs, fpd, anchorX, anchorY, ppu, frames, orders, rows, footprint, bodyW,
       anchorMode, pxPerCell, slopeQO, baseC, u0, u1, frameW, frameH, postU, postV, spanPx, visual,
       action, tag, kind, axis, canvasW, canvasH, atlasW, atlasH);

/// A loaded set. Every sprite has its origin at the figure's feet.
struct FrameSet {
    static constexpr int kPixelsPerUnit = 100;

    int dirs = 1;
    int fpd = 1;                      ///< frames per direction
    std::vector<Ref<Sprite>> frames;  ///< frame f of direction d is at d * fpd + f
    bool additive = false;
    std::vector<Vec2> tips;  ///< the weapon's tip in each frame; only in weapon-only sets
    float pxScale = 1;       ///< `kPixelsPerUnit` over the set's own
};

/// The pivot that puts the canvas point `anchor` at the origin of a frame's sprite.
Vec2 FramePivot(const FrameJ& frame, Int2 anchor);

/// Cuts the described frames from their sheet.
Ref<FrameSet> CutFrameSet(const SetJ& description, const Ref<Texture>& sheet);

/// Frames of the described sizes and pivots, all cut from the corner of a blank texture.
Ref<FrameSet> CutTimingSet(const SetJ& description, const Ref<Texture>& blank);

/// Cuts a sheet on which all cells are of one size. From left to right, top row first. Each sprite
/// is one world unit wide.
std::vector<Ref<Sprite>> SheetFrames(const Ref<Texture>& sheet, Int2 cells,
                                     Vec2 pivot = Vec2(0.5f));

}  // namespace Orvessa::Keepwright
