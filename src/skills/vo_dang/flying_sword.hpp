// The sect's swords.
#pragma once

#include "skills/toolkit/mesh_actor.hpp"

namespace Orvessa::Keepwright::Skills {

/// `variant` picks one of four models. Swords of equal glow are drawn together.
MA MakeVdSword(Seq& fx, float glow, int variant = 0);
/// In metres. Without a direction for its tip it stays as it was.
void PlaceVd(const MA& sword, Vec3 at, float size, Vec3 tipDir);

/// A huge one that forms in the air, falls, and dissolves where it stands.
class GiantSword {
public:
    struct Fall {
        Span forms{};
        Span drops{};
        Span dissolves{};
        float size = 1;    ///< metres
        float height = 1;  ///< of its middle, in its own sizes
        float sinks = 0.4f;
        float glintsBelow = 0;  ///< its middle, while it forms; in its own sizes
        int variant = 0;
    };

    GiantSword() = default;
    explicit GiantSword(const Fall& fall) : fall_(fall) {}

    void Tick(Seq& fx, Vec3 ground);

private:
    Fall fall_{};
    MA body_{};
};

/// A column of light and a burst where a great sword has struck.
void SwordBlast(Seq& fx, Vec3 at, float power = 1);
/// Four clouds that drift apart. `speed` is in metres a second.
void Puffs(Seq& fx, Vec3 at, const Sizes& size, float speed);
/// Glints that fly around a blade.
void Glint(Seq& fx, Vec3 at, const Sizes& size, float life);

}  // namespace Orvessa::Keepwright::Skills
