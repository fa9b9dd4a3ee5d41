// The banner that tells an onlooker that a test is driving the game.
#pragma once

#include "launch/option.hpp"

namespace Orvessa::Keepwright {

class ZARN_TestBadge {
public:
    /// Recordings are clean, without the badge and the controls.
    static constexpr OnWhenOne IsHidden{"-zarnadclean"};

    /// In test mode. Taps pass through it.
    static void Init();
};

}  // namespace Orvessa::Keepwright
