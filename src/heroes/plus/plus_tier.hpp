// How each tier of an enhanced weapon looks.
#pragma once

#include <array>

#include "core/periodic.hpp"
#include "engine/math/color.hpp"
#include "engine/scene/component.hpp"

namespace Orvessa::Keepwright {

/// What a weapon shows: tier 0 (nothing) to 4, in the colour of its rarity.
struct PlusLook {
    static constexpr Color kFlame{1, 0.55f, 0.15f};

    /// From its enhancement level.
    static constexpr int TierOf(int plus) {
        return (plus >= 7) + (plus >= 9) + (plus >= 11) + (plus >= 12);
    }

    bool Sparkles() const { return tier >= 3; }
    bool Burns() const { return tier >= 4; }

    bool operator==(const PlusLook&) const = default;

    int tier = 0;
    Color color = kWhite;
};

using ByTier = std::array<float, 5>;

inline constexpr ByTier PW_LIFE{0, 0.2f, 0.27f, 0.34f, 0.42f};  ///< seconds that the slash stays
inline constexpr ByTier PW_EXT{0, 0.1f, 0.2f, 0.36f, 0.55f};  ///< its reach past the tip, in blades
inline constexpr ByTier PW_INNER{0, 0.55f, 0.45f, 0.4f, 0.36f};  ///< its inner edge, from the butt
inline constexpr ByTier PW_BOOST{0, 1, 1.4f, 1.8f, 2.2f};        ///< its brightness
inline constexpr ByTier PW_AURA{0, 0.6f, 1, 1.3f, 1.7f};         ///< the aura's brightness

/// Keeps track of the tier and colour of the player's own weapon.
class PlusAuraRunner : public Component {
public:
    /// Makes the one instance, for all scenes; or sets `Off`, if the options say so.
    static void Boot();

    static PlusLook Own() { return {.tier = OwnTier, .color = OwnCol}; }

    static inline bool Off = false;  ///< no enhancement shows anywhere
    static inline int OwnTier = 0;
    static inline Color OwnCol = kWhite;

private:
    void Update() override;

    Periodic check_{.seconds = 0.5f};
};

}  // namespace Orvessa::Keepwright
