// The launch options that choose a hero's model family and its motion set.
#pragma once

#include <string>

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
    static bool LOD100K();
    /// The player is of the sect that had a model of its own in the older families.
    static bool VD();
    static bool FOUND();
    /// The weapon's variant, and what that adds to an older model's name.
    static std::string WPN();
    static std::string WSUF();
    static bool NIGHT();
    /// The fixed skill clips SK_A to SK_C are played.
    static bool SKILL();
    /// The older model that has a combo clip.
    static bool COMBO();
    /// The debug mode for materials and lights.
    static std::string Dbg();
    static bool LocoLogOn();
    /// The text of the core attack sequence; see `CoreSequence`.
    static std::string CORESEQ();
    static bool AdvMotion();
    static bool NmMotion2();
    /// The modular hero's swing is kept in step with the simulation.
    static bool MX_DOWN();
    /// The oldest contact effects: -1 when not given, 0 off, 1 on.
    static int FxMode();
    /// The charged crescent and the heal seal have layers of their own.
    static bool SK24();
    /// The TV sect's three-step chain and its clip events.
    static bool TVQ();
};

}  // namespace Orvessa::Keepwright
