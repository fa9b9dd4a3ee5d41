// Fonts for whatever the players write to each other.
#pragma once

#include <string>
#include <vector>

namespace Orvessa::Keepwright {

/// A letter that a font lacks is taken from the game's main font, which has all of Vietnamese, and
/// then from those that come with Windows.
class ZARN_ChatFonts {
public:
    /// Call it once, when the first scene is there.
    static void Start();

    static inline std::vector<std::string> loaded;  ///< families of the system that were found

private:
    static void FallBackOnMainFont();
    static void FallBackOnSystem();
};

}  // namespace Orvessa::Keepwright
