/*
 * Lays out the walls of both fortresses and places their models, along with the flags used all
 * over the battlefield. The walls are written down for team 0 only; Walls mirrors them for team 1,
 * cuts each into pieces of one length, leaves out those at a gate and fills what stays open beside
 * the passage. BfFortress then places a model for each piece and stretches it to the length that
 * the plan gives.
 */
#include "realtime/battlefield/scene/fortress.hpp"

#include <algorithm>
#include <limits>

#include "home/ambient/wind.hpp"
#include "world3d/city/kit_library.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kPieceLength = 3.2f;

/// The yard of team 0.
constexpr Rect kYard{3, 24, 24, 45};
constexpr float kNoTrees = 2.5f;  ///< round it

/// A wall of team 0's fortress.
struct Wall {
    Vec2 from;
    Vec2 to;
    std::optional<float> gapAt;  ///< along it
};
// The gate lies along x for the first two walls and along z for the third; only the former is
// mirrored for team 1.
constexpr Wall kWalls[] = {
    {{3, 68.2f}, {27, 68.2f}, 17.5f},   // top
    {{3, 24.8f}, {27, 24.8f}, 17.5f},   // bottom
    {{26.2f, 24}, {26.2f, 69}, 46.5f},  // toward the field
    {{3.8f, 24}, {3.8f, 69}, std::nullopt},
};

/// What the whole pieces of a wall leave open beside the passage of its gate.
std::vector<BfFortressPlan::Piece> BesidePassage(const std::vector<BfFortressPlan::Piece>& line,
                                                 float gapAt) {
    constexpr float kPassageHalf = 1.75f;
    std::vector<BfFortressPlan::Piece> added;
    // For the wall from 3 to 27 with its gate at 17.5, the whole pieces end at 12.6 and start
    // again at 22.2. The fillers cover 12.6 to 15.75 and 19.25 to 22.2, which leaves a passage 3.5
    // wide.
    for (const float side : {-1.0f, 1.0f}) {
        // How far from the gate the nearest piece on that side ends.
        float open = std::numeric_limits<float>::max();
        // There must be a whole piece on each side of the gate, or open keeps its huge starting
        // value and the filler's length with it.
        for (const BfFortressPlan::Piece& piece : line) {
            const float away = side * ((piece.alongX ? piece.centre.x : piece.centre.y) - gapAt);
            open = away > 0 ? std::min(open, away - piece.length / 2) : open;
        }
        // Copies the direction and the line of the wall; the place along it and the length are set
        // anew.
        BfFortressPlan::Piece piece = line.front();
        (piece.alongX ? piece.centre.x : piece.centre.y) = gapAt + side * (open + kPassageHalf) / 2;
        piece.length = open - kPassageHalf;
        added.push_back(piece);
    }
    return added;
}

}  // namespace

void BfStretch(Handle<Node> piece, float length, bool alongX) {
    constexpr float kNothing = 0.0001f;
    const std::optional<Bounds> box = ShownBounds(piece);
    const float size = box ? std::max(box->Size().x, box->Size().z) : 0.0f;
    // A model without bounds or extent is left alone, which also avoids dividing by zero.
    if (size < kNothing) {
        return;
    }
    // The length is in units of the parent while the bounds are in the world, hence the parent's
    // scale. A model 3 wide that should be 3.35 long grows by about 1.12.
    const float factor = length * piece->Parent()->WorldScale().x / size;
    const Vec3 wanted = alongX ? kRight : kForward;
    const auto alignment = [&](Vec3 axis) {
        return std::abs(glm::dot(piece->Rotation() * axis, wanted));
    };
    Vec3 scale = piece->LocalScale();
    (alignment(kRight) >= alignment(kForward) ? scale.x : scale.z) *= factor;
    piece->SetLocalScale(scale);
}

bool BfFortressPlan::IsYard(float x, float z) const {
    return kYard.Contains({FromNearEnd(x), z});
}

bool BfFortressPlan::BfNearWall(float x, float z) const {
    // The yard is given in team 0's coordinates, so x goes through FromNearEnd first.
    return kYard.Expanded(kNoTrees).Contains({FromNearEnd(x), z});
}

std::vector<BfFortressPlan::Piece> BfFortressPlan::Walls() const {
    std::vector<Piece> pieces;
    for (const int team : {0, 1}) {
        const auto mirrored = [&](float x) { return team == 0 ? x : length_ - x; };
        for (const Wall& wall : kWalls) {
            const bool alongX = wall.from.y == wall.to.y;
            // Mirroring changes x alone, so a gate along z keeps its place.
            const auto gapAt = wall.gapAt && alongX ? mirrored(*wall.gapAt) : wall.gapAt;
            const std::vector<Piece> line = BfWallLine({mirrored(wall.from.x), wall.from.y},
                                                       {mirrored(wall.to.x), wall.to.y}, gapAt);
            std::ranges::copy(line, std::back_inserter(pieces));
            if (gapAt) {
                std::ranges::copy(BesidePassage(line, *gapAt), std::back_inserter(pieces));
            }
        }
    }
    return pieces;
}

std::vector<BfFortressPlan::Piece> BfFortressPlan::BfWallLine(Vec2 from, Vec2 to,
                                                              std::optional<float> gapAt) {
    constexpr float kGapHalf = 2.6f;
    // A piece may reach a little into the opening.
    constexpr float kClear = kGapHalf + kPieceLength / 2 - 0.2f;
    const bool alongX = std::abs(to.x - from.x) > std::abs(to.y - from.y);
    // A mirrored wall runs from high to low, so the ends are put in order first.
    const auto [low, high] = alongX ? std::minmax({from.x, to.x}) : std::minmax({from.y, to.y});
    const int count = CeilToInt((high - low) / kPieceLength);
    std::vector<Piece> pieces;
    for (int i = 0; i < count; ++i) {
        const float start = low + kPieceLength * static_cast<float>(i);
        // The last piece is cut at the wall's end: 24 units make seven pieces of 3.2 and one of
        // 1.6.
        const float end = std::min(high, start + kPieceLength);
        const float centre = (start + end) / 2;
        if (!gapAt || std::abs(centre - *gapAt) >= kClear) {
            pieces.push_back({.centre = alongX ? Vec2(centre, from.y) : Vec2(from.x, centre),
                              .length = end - start,
                              .alongX = alongX});
        }
    }
    return pieces;
}

void BfFortress(const MpScene& scene, const BfFortressPlan& plan) {
    constexpr float kOverlap = 0.15f;
    // Without the stone wall's kit all pieces become palisades, so the two are not mixed.
    const bool hasWall = KitLibrary::HasKit("W_WALL_L8");
    for (const BfFortressPlan::Piece& piece : plan.Walls()) {
        const Handle<Node> model =
            MpKit::BfKit(scene.root, {.path = hasWall ? "W_WALL_L8" : "W_PALISADE",
                                      .height = hasWall ? 2.1f : 2.0f,
                                      .at = scene.G({piece.centre.x, 0.0f, piece.centre.y}),
                                      .yaw = piece.alongX ? 0.0f : 90.0f});
        if (model) {
            // The overlap is shared by both ends, 0.075 at each, so that no gap shows between
            // neighbours.
            BfStretch(model, piece.length + kOverlap, piece.alongX);
        }
    }
}

Handle<Node> AddBfFlag(Handle<Node> root, const BfFlag& flag) {
    const Handle<Node> pole = MpKit::BfLife(
        root, {.asset = "W_FLAG_A", .height = flag.height, .at = flag.at, .yaw = flag.yaw});
    if (pole) {
        // The phase follows from the place, so flags in different spots need not wave in step: x +
        // z = 10 gives about 3.72.
        const float phase = std::fmod(std::abs(flag.at.x + flag.at.z), 2 * kPi);
        Flags::Paint(pole, /*isRed=*/!flag.isOwn, phase);
    }
    return pole;
}

}  // namespace Orvessa::Keepwright
