/*
 * Draws the minimap in two parts: a picture of the ground, painted pixel by pixel from the map and
 * the walk grid, and dots laid over it anew in each frame. `RefreshHud` leads: it builds the
 * widget when first needed, repaints the ground when the own team changes, and then has the marks
 * placed. The marks borrow their images from one pool, counted by `used_`, which has to be reset
 * before the first mark and closed by `HideRest` after the last. Field metres become shares of the
 * map through `ShareOf`, and `PlaceAt` goes the other way for a point of the screen.
 */
#include "realtime/battlefield/minimap.hpp"

#include <algorithm>
#include <cmath>

#include "combat/view/widgets.hpp"
#include "core/numbers.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/hud/room_hud.hpp"
#include "realtime/hud/team_chat.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/scene.hpp"
#include "stage/room.hpp"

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

/// Paints the ground.
class Painter {
public:
    // Keeps a reference to the map, which must outlive the painter.
    Painter(const BfMap& map, Int2 size) : map_(map), size_(size), picture_(size.x, size.y) {}

    void PaintGround(const ZarnMpGrid* grid, int team) {
        for (int row = 0; row < size_.y; ++row) {
            for (int column = 0; column < size_.x; ++column) {
                // Half a pixel is added to ask the grid at the pixel's centre: on a field 480 m
                // long, column 0 of 240 asks at 1 m. Without a grid the whole ground becomes
                // forest.
                const float x = (static_cast<float>(column) + 0.5f) / Size().x * map_.bfL;
                const float z = (static_cast<float>(row) + 0.5f) / Size().y * map_.bfW;
                const bool isOpen = grid != nullptr && !grid->Blocked(x, z, team);
                picture_.At(column, row) = isOpen ? kOpen : kForest;
            }
        }
    }

    void PaintLane(const BfRoute& lane) {
        constexpr float kSamples = 2.0f;  // for each metre
        for (std::size_t i = 1; i < lane.size(); ++i) {
            const MpPoint way = lane[i] - lane[i - 1];
            // At least one step, so that two equal points do not divide by zero. A way of 3.2 m
            // gets 7 steps, hence 8 blocks that overlap into an unbroken line.
            const int steps = std::max(CeilToInt(way.Length() * kSamples), 1);
            for (int step = 0; step <= steps; ++step) {
                const float share = static_cast<float>(step) / static_cast<float>(steps);
                PaintBlock(PixelOf(lane[i - 1] + way * share));
            }
        }
    }

    void PaintBase(int team, Color32 color) {
        // Team 1's fortress is mirrored along the field: at a length of 200 m it reaches from 173
        // to 197, team 0's from 3 to 27.
        const float left = team == 0 ? kBaseMin.x : map_.bfL - kBaseMax.x;
        const float right = team == 0 ? kBaseMax.x : map_.bfL - kBaseMin.x;
        const Int2 min = Held(PixelOf({left, kBaseMin.z}));
        const Int2 max = Held(PixelOf({right, kBaseMax.z}));
        // Only the outline is drawn, so ground and lanes stay visible inside.
        for (int x = min.x; x <= max.x; ++x) {
            picture_.At(x, min.y) = color;
            picture_.At(x, max.y) = color;
        }
        for (int y = min.y; y <= max.y; ++y) {
            picture_.At(min.x, y) = color;
            picture_.At(max.x, y) = color;
        }
    }

    // Gives the picture away, so it has to be the last call.
    Bitmap Take() { return std::move(picture_); }

private:
    Vec2 Size() const { return {size_.x, size_.y}; }

    // Not clamped: a point at the far end of the field gives column 240, one past the last, so
    // callers hold it or clip it.
    Int2 PixelOf(MpPoint point) const {
        return {RoundToInt(point.x / map_.bfL * Size().x),
                RoundToInt(point.z / map_.bfW * Size().y)};
    }

    Int2 Held(Int2 pixel) const { return glm::clamp(pixel, Int2(0), size_ - 1); }

    void PaintBlock(Int2 middle) {
        // A block of 3 by 3 pixels, cut off at the borders. One that lies wholly outside leaves
        // the loops empty.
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

/// How a thing is marked for friend and foe.
struct Mark {
    float size = 0;
    Color own;
    Color foe;
};

constexpr Color kOwnStructure{0.35f, 0.75f, 1};
constexpr Color kFoeStructure{1, 0.4f, 0.3f};
constexpr Mark kHall{14, kOwnStructure, kFoeStructure};
constexpr Mark kGate{9, kOwnStructure, kFoeStructure};
constexpr Mark kTower{8, kOwnStructure, kFoeStructure};
constexpr Mark kHero{7, {0.6f, 0.85f, 1}, {1, 0.55f, 0.45f}};
// Carts look the same for both sides.
constexpr Mark kCart{11, {1, 0.82f, 0.3f}, {1, 0.82f, 0.3f}};
constexpr Mark kGeneral{10, {0.5f, 0.6f, 1}, {0.9f, 0.3f, 0.9f}};
constexpr Mark kFront{5, {0.4f, 0.8f, 1, 0.8f}, {1, 0.45f, 0.35f, 0.8f}};

constexpr float kOwnSize = 11;
constexpr Color kOwn{0.5f, 1, 0.5f};
constexpr float kSackSize = 6;
constexpr Color kSack{1, 0.9f, 0.4f};

// Whatever is neither hall nor gate counts as a tower, the inner one included.
const Mark& MarkOf(const BfB& structure) {
    return structure.kind == BfCodes::BB_HALL   ? kHall
           : structure.kind == BfCodes::BB_GATE ? kGate
                                                : kTower;
}

}  // namespace

Bitmap BfMiniTexture(const BfMap& map, const ZarnMpGrid* grid, int ownTeam) {
    // The height keeps the field's proportions, but not below the least: 300 by 90 m gives 72
    // pixels, while 400 by 80 m would give 48 and gets 60.
    const int height = std::max(kLeastHeight, RoundToInt(kWidth * map.bfW / map.bfL));
    Painter painter(map, {kWidth, height});
    // The order matters, as later paint covers earlier: lanes lie on the ground, and fortress
    // outlines on the lanes.
    painter.PaintGround(grid, ownTeam);
    for (const BfRoute& lane : map.bfLanes) {
        painter.PaintLane(lane);
    }
    for (const int team : {0, 1}) {
        painter.PaintBase(team, team == ownTeam ? kOwnBase : kFoeBase);
    }
    return painter.Take();
}

// Tries nine points on each segment and compares only their x. On a segment from x 0 to 80 these
// are 10 apart, so 33 finds the point at 30. Of equally near points the first along the lane wins.
MpPoint BfLaneAtX(const BfRoute& lane, float x) {
    constexpr int kSteps = 8;  // of a segment
    MpPoint nearest = lane.front();
    float distance = kRoomLimit;
    for (std::size_t i = 1; i < lane.size(); ++i) {
        for (int step = 0; step <= kSteps; ++step) {
            const MpPoint point =
                lane[i - 1] + (lane[i] - lane[i - 1]) * (static_cast<float>(step) / kSteps);
            if (std::abs(point.x - x) < distance) {
                nearest = point;
                distance = std::abs(point.x - x);
            }
        }
    }
    return nearest;
}

// ---- The map

const BfMatch& MpMinimap::Match() const {
    return lab.Find<MpBattlefield>()->match;
}

// Null before the map is built and for points outside it. The middle of the width on a field 200 m
// long gives x 100.
std::optional<MpPoint> MpMinimap::PlaceAt(Vec2 screen) const {
    if (!bfMini || !Combat::InRect(bfMini, screen)) {
        return std::nullopt;
    }
    const BfMap& map = Match().map;
    const Rect& area = bfMini->LocalRect();
    const Vec2 share = (bfMini->ToLocal(screen) - area.Min()) / area.Size();
    return MpPoint{share.x * map.bfL, share.y * map.bfW};
}

/// A press there neither walks nor aims.
MpButton MpMinimap::PressButtonAt(Vec2 point) {
    const bool isHit = bfMini && Combat::InRect(bfMini, point);
    return {.kind = isHit ? MpButton::Other : MpButton::None};
}

void MpMinimap::RefreshHud() {
    if (!lab.Find<MpBattlefield>()->bf) {
        return;
    }
    // Built only now because the widget's shape needs the map's proportions.
    if (!bfMini) {
        Build();
    }
    // `paintedFor_` starts at -1, which differs from both teams, so the first frame paints.
    if (paintedFor_ != lab.link.myTeam) {
        PaintGround();
    }
    // Lends the dots out again from the start. A mark placed before this line would have its dot
    // taken by the next one.
    used_ = 0;
    MarkStructures();
    MarkHeroes();
    MarkSoldiers();
    modeMarks.Raise();
    MarkFronts();
    HideRest();
}

void MpMinimap::Build() {
    // In units of the layout, not the pixels of the picture, which is stretched to this size.
    constexpr float kWidth = 300;
    const BfMap& map = Match().map;
    ground_ =
        AddWidget<Image>(lab.Find<MpHud>()->safe, "mini",
                         Placement::At(Anchor::kTopLeft, {20, -330},
                                       {kWidth, kWidth * map.bfW / map.bfL}, Anchor::kBottomLeft));
    // Presses are judged by `PressButtonAt` instead.
    ground_->catchesPointer = false;
    bfMini = ground_->GetRect();
    lab.Find<MpTeamChat>()->barUp = 120.0f;  // below the map
}

void MpMinimap::PaintGround() {
    paintedFor_ = lab.link.myTeam;
    ground_->sprite = std::make_shared<Sprite>(
        std::make_shared<Texture>(BfMiniTexture(Match().map, lab.Grid(), paintedFor_)));
}

// ---- The marks

void MpMinimap::MarkStructures() {
    for (const auto& [id, structure] : Match().bfB) {
        // The war's map shows its villages by itself.
        const bool isVillage = Stage::room.isWar && structure.kind == BfCodes::BB_HALL;
        if (!structure.dead && !isVillage) {
            const Mark& mark = MarkOf(structure);
            const bool isOwn = structure.team == lab.link.myTeam;
            BfPlaceDot({structure.place, mark.size, isOwn ? mark.own : mark.foe});
        }
    }
}

void MpMinimap::MarkHeroes() {
    constexpr float kSeesFoes = 34.0f;  // metres
    // Distances start from the own hero's predicted place, while the dots use the places where
    // heroes are drawn.
    const Vec3 own = InRoom(lab.hero.pred.Place());
    for (const auto& [number, hero] : lab.entities.ents) {
        const bool isMate = hero.team == lab.link.myTeam;
        // Fallen heroes get no dot. Mates show at any distance, foes only nearer than 34 m.
        if (hero.IsDown() || (!isMate && glm::distance(hero.vis, own) >= kSeesFoes)) {
            continue;
        }
        if (number == lab.link.myEnt) {
            BfPlaceDot({OnFloor(hero.vis), kOwnSize, kOwn});
        } else {
            BfPlaceDot({OnFloor(hero.vis), kHero.size, isMate ? kHero.own : kHero.foe});
        }
    }
}

void MpMinimap::MarkSoldiers() {
    for (const auto& [id, npc] : Match().bfN) {
        // Common soldiers get no dots of their own; the fronts show how far they have come.
        if (npc.kind == BfCodes::BK_CART || npc.kind == BfCodes::BK_GEN) {
            const Mark& mark = npc.kind == BfCodes::BK_CART ? kCart : kGeneral;
            const bool isOwn = npc.team == lab.link.myTeam;
            BfPlaceDot({OnFloor(npc.vis), mark.size, isOwn ? mark.own : mark.foe});
        }
    }
    for (const BfSack& sack : Match().bfSacks) {
        BfPlaceDot({{FromBfUnits(sack.x), FromBfUnits(sack.z)}, kSackSize, kSack});
    }
}

void MpMinimap::MarkFronts() {
    const BfMatch& match = Match();
    for (int lane = 0; lane < Count(match.bfFront); ++lane) {
        const BfRoute& route = match.map.bfLanes[lane];
        // A lane without a front is skipped, and so is an empty route, whose first point
        // `BfLaneAtX` would read.
        if (match.bfFront[lane] && !route.empty()) {
            // The first `kBfLanes` entries belong to team 0 and the next to team 1, so the
            // division gives the team.
            const bool isOwn = lane / kBfLanes == lab.link.myTeam;
            BfPlaceDot({BfLaneAtX(route, *match.bfFront[lane]), kFront.size,
                        isOwn ? kFront.own : kFront.foe});
        }
    }
}

// ---- The dots

Handle<Image> MpMinimap::BfDot() {
    // The pool grows only when all its dots are lent, and keeps them for later frames.
    if (used_ == Count(bfDots)) {
        bfDots.push_back(
            Combat::Img(bfMini, fmt::format("d{}", used_), {.sprite = Combat::Disc()}));
    }
    const Handle<Image> dot = bfDots[used_++];
    // It may have been switched off by `HideRest` in an earlier frame.
    dot->GetNode()->SetActive(true);
    return dot;
}

void MpMinimap::BfPlaceDot(const Dot& dot) {
    const Handle<Image> image = BfDot();
    image->color = dot.color;
    // The share serves as the anchor, so the dot keeps its place whatever the size of the map.
    image->GetRect()->Place(Placement::At(ShareOf(dot.at), {}, Vec2(dot.size)));
}

// Not clamped: a place beyond the field lands beyond the map. At x 50 of 200 the share is 0.25.
Vec2 MpMinimap::ShareOf(MpPoint at) const {
    return {at.x / Match().map.bfL, at.z / Match().map.bfW};
}

// Switches off what an earlier, busier frame had used; otherwise its dots would linger at their
// old places.
void MpMinimap::HideRest() {
    for (int i = used_; i < Count(bfDots); ++i) {
        bfDots[i]->GetNode()->SetActive(false);
    }
}

}  // namespace Orvessa::Keepwright
