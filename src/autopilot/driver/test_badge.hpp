// The banner that tells an onlooker that a test is driving the game.
#pragma once

namespace Orvessa::Keepwright {

class ZARN_TestBadge {
public:
    /// In test mode, unless "-zarnadclean 1" asks for clean recordings. Taps pass through it.
    static void Init();
};

}  // namespace Orvessa::Keepwright
