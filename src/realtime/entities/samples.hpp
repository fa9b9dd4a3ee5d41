// The last places of something that the server moves, for drawing it smoothly between two of them.
#pragma once

#include <deque>

#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

/// One received state.
struct Snap {
    double t = 0.0;  ///< the server's clock, in milliseconds
    float x = 0.0f;
    float z = 0.0f;
    int hp = 0;
    int fl = 0;  ///< bits of `MpCodes::Flag`
    int act = 0;
    int age = 0;

    Vec3 Place() const { return {x, 0.0f, z}; }
};

/// Oldest first. Heroes, monsters and soldiers all have one.
class MpSamples {
public:
    explicit MpSamples(std::size_t most = 40) : most_(most) {}

    void Add(const Snap& snap);
    void Clear() { snaps_.clear(); }
    bool IsEmpty() const { return snaps_.empty(); }
    const Snap& Newest() const { return snaps_.back(); }
    const std::deque<Snap>& All() const { return snaps_; }

    struct Place {
        Vec3 at{0.0f};
        bool isKnown = true;  ///< false when nothing so recent has come, and it has to wait there
    };
    /// Where it was at a moment of the server's clock. It jumps over a fall, a rise and any
    /// distance that nobody walks. There must be a sample.
    Place At(double t) const;

private:
    std::size_t most_;
    std::deque<Snap> snaps_;
};

/// Where to draw somebody after a frame, on the way to where he was at a moment of the server's
/// clock. What the server tells of him would twitch: monsters and soldiers come in steps of 5 cm,
/// and a player's hero walks when his inputs arrive, twice in one tick and not in the next.
Vec3 WalkOn(Vec3 shown, const MpSamples& told, double moment, float seconds);

}  // namespace Orvessa::Keepwright
