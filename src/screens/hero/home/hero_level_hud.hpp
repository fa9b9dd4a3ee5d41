// The hero's level on the home screen.
#pragma once

namespace Orvessa::Keepwright {

/// Writes the hero's level and experience over the player's.
class ZARN_HeroLevelHud {
public:
    /// Applies it after every state, and whenever a sync has written the player's.
    static void Hook();
    static void Apply();
};

}  // namespace Orvessa::Keepwright
