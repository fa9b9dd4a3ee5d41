#pragma once

namespace Orvessa::Keepwright {

/// Raw capture mode, for pictures of figures alone. Effects, shakes, floating numbers and sounds
/// each ask here whether to hold back.
class ZARN_BeautyRaw {
public:
    static bool On();
    /// Floating numbers are shown all the same.
    static bool Numbers();
    /// Sound is played all the same.
    static bool Audio();

    /// After the first scene has loaded: mutes the game, if the mode asks for that.
    static void Init();
};

}  // namespace Orvessa::Keepwright
