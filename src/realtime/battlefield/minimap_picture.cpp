/*
 * Paints the still picture under the minimap's marks and finds places on lanes. `BfMiniTexture`
 * sizes a bitmap after the field and lets a `Painter` lay ground, lanes and fortress outlines over
 * each other in that order. `BfLaneAtX` works on a route alone and needs no picture. Nothing is
 * kept between calls.
 */
#include "realtime/battlefield/minimap_picture.hpp"

#include <algorithm>
#include <cmath>

#include "core/numbers.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kWidth = 240;  // pixels
constexpr int kLeastHeight = 60;

constexpr Color32 kForest{18, 38, 20, 215};
constexpr Color32 kOpen{70, 92, 58, 225};
constexpr Color32 kLane{176, 150, 98, 240};
constexpr Color32 kOwnBase{70, 140, 220, 255};
constexpr Color32 kFoeBase{220, 80, 60, 255};

// Of a fortress, in metres from its end of the field, and from the field's edge.
constexpr MpPoint kBaseMin{3, 24};
constexpr MpPoint kBaseMax{27, 69};

// Serves for one picture: it refers to the caller's map, fills its own bitmap, and loses it to
// `Take`.
class Painter {
public:
    Painter(const BfMap& map, Int2 size) : map_(map), size_(size), picture_(size.x, size.y) {}

    void PaintGround(const ZarnMpGrid* grid, int team) {
        for (int row = 0; row < size_.y; ++row) {
            for (int column = 0; column < size_.x; ++column) {
                const float x = (static_cast<float>(column) + 0.5f) / Size().x * map_.bfL;
                const float z = (static_cast<float>(row) + 0.5f) / Size().y * map_.bfW;
                // Openness is asked for one team, so the same field may look different to each
                // side. A null grid leaves only forest.
                const bool isOpen = grid != nullptr && !grid->Blocked(x, z, team);
                picture_.At(column, row) = isOpen ? kOpen : kForest;
            }
        }
    }

    void PaintLane(const BfRoute& lane) {
        constexpr float kSamples = 2.0f;  // for each metre
        for (std::size_t i = 1; i < lane.size(); ++i) {
            const MpPoint way = lane[i] - lane[i - 1];
            // Two samples a metre, and at least one step, since `steps` divides below: equal
            // points still paint one spot.
            const int steps = std::max(CeilToInt(way.Length() * kSamples), 1);
            for (int step = 0; step <= steps; ++step) {
                const float share = static_cast<float>(step) / static_cast<float>(steps);
                PaintBlock(PixelOf(lane[i - 1] + way * share));
            }
        }
    }

    void PaintBase(int team, Color32 color) {
        const float left = team == 0 ? kBaseMin.x : map_.bfL - kBaseMax.x;
        const float right = team == 0 ? kBaseMax.x : map_.bfL - kBaseMin.x;
        // Clamped because both corners are written without a further check, and a rounded pixel
        // may lie one past the edge.
        const Int2 min = Held(PixelOf({left, kBaseMin.z}));
        const Int2 max = Held(PixelOf({right, kBaseMax.z}));
        for (int x = min.x; x <= max.x; ++x) {
            picture_.At(x, min.y) = color;
            picture_.At(x, max.y) = color;
        }
        for (int y = min.y; y <= max.y; ++y) {
            picture_.At(min.x, y) = color;
            picture_.At(max.x, y) = color;
        }
    }

    Bitmap Take() { return std::move(picture_); }

private:
    Vec2 Size() const { return {size_.x, size_.y}; }

    // Scales metres to pixels: with a length of 300 m and a width of 240 pixels, x 150 becomes
    // column 120.
    Int2 PixelOf(MpPoint point) const {
        return {RoundToInt(point.x / map_.bfL * Size().x),
                RoundToInt(point.z / map_.bfW * Size().y)};
    }

    Int2 Held(Int2 pixel) const { return glm::clamp(pixel, Int2(0), size_ - 1); }

    void PaintBlock(Int2 middle) {
        // Clipping on both sides lets a lane run along or over the border without writing outside
        // the bitmap.
        const Int2 min = glm::max(middle - 1, Int2(0));
        const Int2 max = glm::min(middle + 1, size_ - 1);
        for (int y = min.y; y <= max.y; ++y) {
            for (int x = min.x; x <= max.x; ++x) {
                picture_.At(x, y) = kLane;
            }
        }
    }

    const BfMap& map_;
    Int2 size_;
    Bitmap picture_;
};

}  // namespace

Bitmap BfMiniTexture(const BfMap& map, const ZarnMpGrid* grid, int ownTeam) {
    // A long, narrow field would give a very flat picture, so the height stops at 60 pixels; the
    // vertical scale is then larger than the horizontal one.
    const int height = std::max(kLeastHeight, RoundToInt(kWidth * map.bfW / map.bfL));
    Painter painter(map, {kWidth, height});
    painter.PaintGround(grid, ownTeam);
    for (const BfRoute& lane : map.bfLanes) {
        painter.PaintLane(lane);
    }
    for (const int team : {0, 1}) {
        // Colours follow the viewer, not the team's number: for team 1, its own fortress at the
        // far end is blue.
        painter.PaintBase(team, team == ownTeam ? kOwnBase : kFoeBase);
    }
    return painter.Take();
}

MpPoint BfLaneAtX(const BfRoute& lane, float x) {
    constexpr int kSteps = 8;  // of a segment
    MpPoint nearest = lane.front();
    // The first sample nearer than this limit replaces it; a lane of a single point skips the
    // loops and returns that point.
    float distance = kRoomLimit;
    for (std::size_t i = 1; i < lane.size(); ++i) {
        for (int step = 0; step <= kSteps; ++step) {
            const MpPoint point =
                lane[i - 1] + (lane[i] - lane[i - 1]) * (static_cast<float>(step) / kSteps);
            // The strict comparison keeps the earlier point on a tie, such as the joint that two
            // segments share.
            if (std::abs(point.x - x) < distance) {
                nearest = point;
                distance = std::abs(point.x - x);
            }
        }
    }
    return nearest;
}

}  // namespace Orvessa::Keepwright
