// Which model a hero gets. A model code ("NM", "TVC") names a sect's model; the empty code is the
// modular hero.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "data/army.hpp"
#include "engine/render/assets/model.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

/// The launch options that choose a hero's model family and its motion set. Each is looked up when
/// it is called. The default profile turns on `On`, `SECTPROD`, `NATIVE`, `MODULAR`, `CORESEQ`,
/// `NmMotion2`, `MX_DOWN`, `SK24` and `TVQ`; most others pick older models.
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

struct HeroModels {
    /// Scales a model of the current family to metres, and its strides too.
    static constexpr float NATIVE_SCALE = 1.7115386f;

    /// The second route's code when it has a model, else the sect's; empty without either.
    static std::string SectOf(std::string_view sectId, std::string_view routeId = "");
    /// The code of the player's own hero. A figure has its own, in `HeroRig::code`.
    static std::string SectCode();
    /// In a replay the code of the hero who fights there, else that of the player's own.
    static std::string FighterCode();
    /// Old replays don't tell it: a hero of the player's sect is then taken to be on his route.
    static std::string RouteOf(const Data::Unit& hero);
    static bool HasModelFor(std::string_view sectId);
    /// Only letters, digits and "_": text from a peer or the server that may go into a path.
    static bool IsSafeName(std::string_view name);
    /// False too for a code that is no safe name.
    static bool SectHas(std::string_view code);

    /// "ZARN_3D/SECT/SECT_<code>_<what>".
    static std::string SectPath(std::string_view code, std::string_view what);
    /// The path of the model, and of its clips.
    static std::string RES(std::string_view code);
    /// Null when it is missing.
    static Ref<Model> Load(std::string_view code);
    /// The TV sect's other model exists.
    static bool TvqHas();

    /// Whether a comma list names the code. An entry under three letters is a prefix.
    static bool IsListed(std::string_view list, std::string_view code);
    /// Whether the code starts with an entry of a comma list.
    static bool StartsWithAny(std::string_view list, std::string_view code);

    /// A developer's choice of code, which beats the player's sect.
    static inline std::optional<std::string> DevSectOverride;
    /// The sect or route id that is being looked at, until the player has chosen one.
    static inline std::optional<std::string> PreviewSectOverride;

    /// For tests: drops the overrides and the loaded models.
    static void Forget();
};

}  // namespace Orvessa::Keepwright
