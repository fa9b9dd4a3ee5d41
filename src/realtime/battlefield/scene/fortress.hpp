// The walls of a battlefield's two fortresses, and the flags of both sides.
#pragma once

#include <optional>
#include <vector>

#include "net/wire/battlefield/map.hpp"
#include "realtime/scene/scene.hpp"
#include "realtime/scene/scene_kit.hpp"

namespace Orvessa::Keepwright {

/// Where everything of them stands. Team 1's is the mirror image of team 0's.
class BfFortressPlan {
public:
    explicit BfFortressPlan(float length) : length_(length) {}

    /// A length of wall. All walls are put together from such.
    struct Piece {
        Vec2 centre;
        float length = 0.0f;
        bool alongX = false;
    };
    std::vector<Piece> Walls() const;

    /// The ground between the walls, which is paved.
    bool IsYard(float x, float z) const;
    /// Whether a place is so close to a fortress that no tree may stand there.
    bool BfNearWall(float x, float z) const;

    /// The pieces of a straight wall, but for those in an opening.
    static std::vector<Piece> BfWallLine(Vec2 from, Vec2 to, std::optional<float> gapAt);

private:
    float FromNearEnd(float x) const { return std::min(x, length_ - x); }

    float length_;
};

/// Makes a piece so long; its other sizes stay.
void BfStretch(Handle<Node> piece, float length, bool alongX);

/// Puts the walls under the room's root.
void BfFortress(const MpScene& scene, const BfFortressPlan& plan);

struct BfFlag {
    Vec3 at{0.0f};
    float height = 1.0f;
    float yaw = 0.0f;
    bool isOwn = false;  ///< of the player's side
};
Handle<Node> AddBfFlag(Handle<Node> root, const BfFlag& flag);

}  // namespace Orvessa::Keepwright
