// The launch options that choose a hero's model family and its motion set.
#pragma once

#include <string>

#include "launch/option.hpp"

namespace Orvessa::Keepwright {

/// Each is looked up when it is called. The default profile turns on `On`, `SECTPROD`, `NATIVE`,
/// `MODULAR`, `CORESEQ`, `NmMotion2`, `MX_DOWN`, `SK24` and `TVQ`; most others pick older models.
struct HeroSwitches {
    /// Heroes are shown in 3D at all.
    static bool On();
    /// Sects have models of their own.
    static bool SECTPROD();
    /// The current model family, as against the older ones.
    static bool NATIVE();
    /// It attacks with its uncut slash.
    static bool NATIVE_RAW();
    /// The hero of that model code wears gear pieces.
    static bool MODULAR(std::string_view code);
    /// Multiplies the size of the figure's picture, 1..4.
    static int RTMUL();
    /// The second motion set of the oldest family.
    static bool M2();
    static constexpr OnWhenGiven LOD100K{"-zarn3dlod"};
    /// The player is of the sect that had a model of its own in the older families.
    static bool VD();
    static constexpr OnWhenOne FOUND{"-zarn3dfound"};
    /// The weapon's variant, and what that adds to an older model's name.
    static constexpr TextOption WPN{"-zarn3dwpn"};
    static std::string WSUF();
    /// Which of three night models is shown: "1", "2" or "3".
    static constexpr TextOption NightModel{"-zarn3dnight"};
    static bool NIGHT();
    /// The fixed skill clips SK_A to SK_C are played.
    static constexpr OnWhenOne SKILL{"-zarn3dskill"};
    /// The older model that has a combo clip, in two versions: "1" and "2".
    static constexpr TextOption ComboModel{"-zarn3dcombo"};
    static bool COMBO();
    /// The debug mode for materials and lights.
    static constexpr TextOption Dbg{"-zarn3ddebug"};
    static constexpr OnWhenOne LocoLogOn{"-zarnlocolog"};
    /// The text of the core attack sequence; see `CoreSequence`.
    static std::string CORESEQ();
    static constexpr OnWhenOne AdvMotion{"-zarnadvmotion"};
    static constexpr OnWhenOne NmMotion2{"-zarnnmmotion2"};
    /// The modular hero's swing is kept in step with the simulation.
    static constexpr OnWhenOne MX_DOWN{"-zarn3dmx"};
    /// The oldest contact effects: -1 when not given, 0 off, 1 on.
    static int FxMode();
    /// The charged crescent and the heal seal have layers of their own.
    static bool SK24();
    /// The TV sect's three-step chain and its clip events.
    static constexpr OnWhenOne TVQ{"-zarntvq"};
    /// Skills are cast without their effects.
    static constexpr OnWhenOne HidesSkillEffects{"-zarnnoskillvfx"};
};

}  // namespace Orvessa::Keepwright
