// Plays a profile's `qo` block: frame sets dressed with loose sprites, beside its modules.
#pragma once

#include "effects/playback/stages.hpp"

namespace Orvessa::Keepwright {

/// A developer's layer: without `ZARN_TempArt::QoDev` no profile has it, and nothing is drawn.
class ZARN_VfxQo {
public:
    static bool Has(const VfxProfile& profile);
    static bool HasFly(const VfxProfile& profile);

    static void Cast(const VfxProfile& profile, const VfxCast& cast);
    static void Fly(const VfxProfile& profile, const VfxFlight& shot);
    static void Impact(const VfxProfile& profile, const VfxImpact& impact);
    static void AuraLoop(std::string_view profileId, Handle<ZARN_VfxHost> host, float seconds);

    /// The colour that the frame sets are given in place of their own.
    static std::optional<Color> Recolor(const VfxProfile& profile);

    static inline int played = 0;  ///< casts
    static inline int flights = 0;
    static inline int impacts = 0;
    static inline int states = 0;
};

}  // namespace Orvessa::Keepwright
