// Keeps track of the tier and colour of the player's own weapon.
#pragma once

#include "core/periodic.hpp"
#include "engine/scene/component.hpp"
#include "heroes/plus/plus_tier.hpp"

namespace Orvessa::Keepwright {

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
