// A whirlwind that stands on the ground, drags sticks and stones around itself, and at last throws
// them out.
#pragma once

#include "skills/toolkit/mesh_actor.hpp"

namespace Orvessa::Keepwright::Skills {

/// How a twister shows in one frame.
struct TwisterLook {
    Vec3 at{0};        ///< its height does not count
    float height = 0;  ///< metres
    float radius = 0;  ///< metres
    float alpha = 1;
    bool debris = true;  ///< it also digs, and sucks dust in
};

/// A funnel of wind, which belongs to the effect that made it. Without its shader only the smoke
/// and the dust show.
class Twister {
public:
    /// For a default one, every call does nothing.
    Twister() = default;

    void TickTwister(Seq& fx, const TwisterLook& look);
    /// Throws out what it holds, wherever it stands by now.
    void TwisterBurst(Seq& fx, Vec3 at, float radius);

private:
    friend Twister MakeTwister(Seq& fx, bool snow);

    /// A puff of the smoke column.
    struct TwPuff {
        float ang = 0;  ///< around the axis, in radians
        float h = 0;    ///< a share of the height
        float jr = 1;
        float sz = 1;
        float frame = 0;  ///< of the smoke film, 0..1
        float rot = 0;
        float spin = 0;
    };
    /// A stick or a stone that circles.
    struct TwBit {
        MA a;
        float ang = 0;
        float h = 0;
        float sz = 0;  ///< metres
        float w = 0;   ///< how fast it circles
    };

    void TurnFunnel(const Seq& fx, const TwisterLook& look);
    void TwSmoke(const TwisterLook& look, float seconds);
    void DrawPuff(const TwPuff& puff, const TwisterLook& look) const;
    void RingTheFoot(const TwisterLook& look) const;
    void CircleDebris(const Seq& fx, const TwisterLook& look);
    void Dig(const Seq& fx, const TwisterLook& look);
    void SuckDust(const TwisterLook& look) const;
    void RaiseDust(const TwisterLook& look) const;
    Color Dust(float alpha) const;

    bool snow_ = false;
    Handle<Node> root_{};
    std::vector<Handle<Renderer>> layers_{};  ///< of the funnel, from the outside
    float spin = 0;                           ///< degrees
    float sink = 0;                           ///< how deep it has dug, 0..1
    std::vector<TwBit> bits{};
    std::vector<TwPuff> puffs{};
};

/// Hidden until it is ticked. `snow` gives it the colours of a snowstorm.
Twister MakeTwister(Seq& fx, bool snow = false);

}  // namespace Orvessa::Keepwright::Skills
