// What a skill of the spear sect strikes: a building of the 3D town, or bare ground.
#pragma once

#include "heroes/figure/char_3d.hpp"
#include "world3d/city/site.hpp"

namespace Orvessa::Keepwright::SpearSect {

struct Tgt {
    /// At a point of the 2D view. Not `ok` where the 3D world does not reach.
    static Tgt FindTarget(Vec3 point);

    bool ok = false;
    Vec3 ground{0};
    CellRect foot{};
    Handle<Node> site{};  ///< the building's model; empty on bare ground
    std::string type{};   ///< the building's

    /// The point of its outline that is nearest to `from`, just outside; above `from` itself when
    /// that lies within.
    Vec3 Surface(Vec3 from, float height) const;
    /// Within its footprint, and not on the edge.
    bool Inside(Vec3 point) const;

    /// Pushes the building back for a moment, by up to so many metres.
    void Hit(Vec3 direction, float metres) const;

private:
    Rect Area() const;
};

/// Once a frame: moves the buildings that were hit.
void TickReacts(float seconds);
bool AnyReacts();

/// Warms the striker and the struck for a moment. Both may be missing. A building that still
/// flashes does not start anew.
void GlowAt(Handle<ZARN_Char3D> hero, const Tgt& target, float strength);
void TickFlashes(float seconds);

/// A normal attack of the player's spearman lands at that point of the 2D view.
void NormalReact(Handle<ZARN_Char3D> hero, Vec3 point);

}  // namespace Orvessa::Keepwright::SpearSect
