#pragma once

#include "launch/option.hpp"

namespace Orvessa::Keepwright {

/// Raw capture mode, for pictures of figures alone. Effects, shakes, floating numbers and sounds
/// each ask here whether to hold back.
class ZARN_BeautyRaw {
public:
    static constexpr OnWhenOne On{"-zarnbeautyraw"};
    /// Floating numbers are shown all the same.
    static constexpr OnWhenOne Numbers{"-zarnrawnum"};
    /// Sound is played all the same.
    static constexpr OnWhenOne Audio{"-zarnrawaudio"};

    /// After the first scene has loaded: mutes the game, if the mode asks for that.
    static void Init();
};

}  // namespace Orvessa::Keepwright
