// How a floating number punches, rises and fades, and where the numbers of a burst begin.
#pragma once

#include <array>
#include <cstdint>

#include "engine/math/vectors.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// One way to move. Times are seconds from birth, and lengths world units.
struct FloatMotion {
    /// From where it began.
    Vec2 TravelAt(float age) const;
    float ScaleAt(float age) const;
    float AlphaAt(float age) const;

    float s0 = 1;  ///< the scale at birth
    float sPeak = 1;
    float tPeak = 0;
    float tSettle = 0;  ///< the scale is 1 from here on
    float rise = 0;
    float tRise = 1;
    float life = 1;
    float fade = 0.5f;   ///< the last seconds of the life
    float jitter = 0;    ///< it is born up to this far to either side
    float shake = 0;     ///< just after birth
    float drift = 0;     ///< to the right
    bool quart = false;  ///< it rises with a sharper start
};

inline constexpr FloatMotion M_NORMAL{.s0 = 0.92f,
                                      .sPeak = 1.08f,
                                      .tPeak = 0.06f,
                                      .tSettle = 0.15f,
                                      .rise = 0.62f,
                                      .tRise = 0.7f,
                                      .life = 0.95f,
                                      .fade = 0.32f,
                                      .jitter = 0.16f};
inline constexpr FloatMotion M_SMALL{.s0 = 0.95f,
                                     .sPeak = 1.04f,
                                     .tPeak = 0.05f,
                                     .tSettle = 0.12f,
                                     .rise = 0.45f,
                                     .tRise = 0.6f,
                                     .life = 0.8f,
                                     .fade = 0.28f,
                                     .jitter = 0.16f};
inline constexpr FloatMotion M_HEAVY{.s0 = 0.85f,
                                     .sPeak = 1.12f,
                                     .tPeak = 0.07f,
                                     .tSettle = 0.2f,
                                     .rise = 0.95f,
                                     .tRise = 0.8f,
                                     .life = 1.15f,
                                     .fade = 0.35f,
                                     .jitter = 0.1f,
                                     .quart = true};
inline constexpr FloatMotion M_CRIT{.s0 = 0.85f,
                                    .sPeak = 1.32f,
                                    .tPeak = 0.07f,
                                    .tSettle = 0.24f,
                                    .rise = 1.25f,
                                    .tRise = 0.9f,
                                    .life = 1.35f,
                                    .fade = 0.38f,
                                    .jitter = 0.06f,
                                    .shake = 0.05f,
                                    .quart = true};
inline constexpr FloatMotion M_DOT{.tPeak = 0.01f,
                                   .tSettle = 0.02f,
                                   .rise = 0.3f,
                                   .tRise = 0.55f,
                                   .life = 0.7f,
                                   .fade = 0.3f,
                                   .jitter = 0.22f};
inline constexpr FloatMotion M_HEAL{.s0 = 0.96f,
                                    .tPeak = 0.12f,
                                    .tSettle = 0.13f,
                                    .rise = 0.8f,
                                    .tRise = 1.1f,
                                    .life = 1.2f,
                                    .fade = 0.4f,
                                    .jitter = 0.1f};
inline constexpr FloatMotion M_ELEMENT{.s0 = 0.95f,
                                       .sPeak = 1.1f,
                                       .tPeak = 0.06f,
                                       .tSettle = 0.14f,
                                       .rise = 0.42f,
                                       .tRise = 0.55f,
                                       .life = 0.72f,
                                       .fade = 0.26f};
inline constexpr FloatMotion M_REFLECT{.sPeak = 1.06f,
                                       .tPeak = 0.06f,
                                       .tSettle = 0.14f,
                                       .rise = 0.28f,
                                       .tRise = 0.7f,
                                       .life = 0.85f,
                                       .fade = 0.3f,
                                       .drift = 0.55f};

/// Spreads the numbers that land on one target in a burst.
class FloatSlots {
public:
    static constexpr std::array<Vec2, 6> SLOT{{{-0.3f, 0},
                                               {0.42f, 0.34f},
                                               {-0.62f, 0.62f},
                                               {0.1f, 0.92f},
                                               {0.78f, 0.2f},
                                               {-0.95f, 0.3f}}};

    /// Names a target: the node that is followed, or else the half-unit cell of the point.
    static std::int64_t KeyOf(Vec3 at, Handle<Node> follow);
    /// The index in `SLOT` for the target's next main number.
    static int NextSlot(std::int64_t key);
    /// The slot of the main number that an element's number goes with; zero when there is none.
    static Vec2 LastMainSlot(Vec3 at, Handle<Node> follow);

    static inline int SlotUses = 0;
    static inline int SlotRecycles = 0;  ///< uses beyond the sixth of a burst
};

}  // namespace Orvessa::Keepwright
