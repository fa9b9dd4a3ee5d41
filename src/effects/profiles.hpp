// Effect profiles: which module plays each stage of a skill. Times are in seconds.
#pragma once

#include <memory>

#include "data/record.hpp"
#include "effects/palette.hpp"

namespace Orvessa::Keepwright {

struct VfxStageJ {
    std::string module{};        ///< a registry key; empty skips the stage
    float time = 0;              ///< of a cast: until the missiles leave
    float scale = 1;             ///< of an impact or a reflect
    float intensity = 1;         ///< of a cast's weapon glow, or of a reflect
    std::string weaponEnergy{};  ///< of a cast: any text makes the weapon glow
};
RECORD(VfxStageJ, module, time, scale, intensity, weaponEnergy);

struct VfxProjectileJ {
    std::string module{};
    int count = 1;
    float spreadDeg = 0;  ///< above 0, the wide fan
    float stagger = 0;    ///< from one missile to the next
    float arc = 0;        ///< not read
    float speed = 8;      ///< character heights a second
    float scale = 1;
    std::string trail{};  ///< not read
};
RECORD(VfxProjectileJ, module, count, spreadDeg, stagger, arc, speed, scale, trail);

struct VfxStatusJ {
    std::string module{};
    float duration = 0;
    float tick = 0;  ///< the period of its pulses; none at 0
};
RECORD(VfxStatusJ, module, duration, tick);

/// How a struck figure reacts.
struct VfxHitJ {
    float flash = 0.12f;
    float knock = 0.05f;  ///< in size units
    std::string tint{};   ///< "dark" flashes in the mid colour, all else in the core colour
};
RECORD(VfxHitJ, flash, knock, tint);

struct VfxSoundJ {
    std::string cast{};
    std::string flight{};
    std::string impact{};
    std::string status{};
};
RECORD(VfxSoundJ, cast, flight, impact, status);

/// The developer's overlay of frame sets and loose sprites; see `ZARN_VfxQo`.
struct VfxQoJ {
    /// Without one of these the rest does not count.
    bool Any() const {
        return !fly.empty() || !impact.empty() || !state.empty() || !accent.empty();
    }

    // Visuals of frame sets.
    std::string fly{};
    std::string impact{};
    std::string state{};
    std::string statePos = "body";  ///< or "head" or "feet"
    float scale = 1;
    float stateSec = 0;
    float fps = 16;

    // Colours as hex digits.
    std::string accent{};
    std::string accent2{};
    std::string recolor{};

    // Textures of loose sprites.
    std::string castFx{};
    std::string trailFx{};
    std::string impactFx{};
    std::string ringFx{};
    std::string sparkFx{};
    std::string stateFx{};

    int sparks = 0;
    bool dart = false;      ///< without `fly`, the missile is a plain streak
    float ringSize = 1.6f;  ///< in character heights
    float glow = 0.7f;
    float fxScale = 1;
};
RECORD(VfxQoJ, fly, impact, state, statePos, scale, stateSec, fps, accent, accent2, recolor, castFx,
       trailFx, impactFx, ringFx, sparkFx, stateFx, sparks, dart, ringSize, glow, fxScale);

struct VfxProfileJ {
    std::string id{};
    std::string element{};

    // Notes for whoever edits the file.
    std::string note{};
    int sourceSkillId = 0;
    std::string sourceMechanic{};

    VfxStageJ cast{};
    VfxProjectileJ projectile{};
    VfxStageJ impact{};
    VfxStageJ telegraph{};   ///< marks the target point from the start of the cast
    VfxStageJ persistent{};  ///< the aura, when `aura` names no module
    VfxStageJ aura{};
    VfxStageJ reflect{};
    VfxStatusJ status{};  ///< left on every target by the first impact
    VfxHitJ hitReaction{};
    VfxSoundJ sound{};
    VfxQoJ qo{};

    // Worked out from `element` when the file is read.
    VfxElement el = VfxElement::NEUTRAL;
    VfxPalette pal = VfxPalette::Of(VfxElement::NEUTRAL);
};
RECORD(VfxProfileJ, id, element, note, sourceSkillId, sourceMechanic, cast, projectile, impact,
       telegraph, persistent, aura, reflect, status, hitReaction, sound, qo);

/// A loaded profile, or none.
using VfxProfile = std::shared_ptr<const VfxProfileJ>;

/// Leads from a skill or an effect to a profile's id.
struct VfxMapJ {
    int skillId = 0;
    std::string effectId{};
    std::string profile{};
};
RECORD(VfxMapJ, skillId, effectId, profile);

/// The whole file.
struct VfxDbJ {
    int version = 0;
    std::vector<VfxMapJ> skillMap{};
    std::vector<VfxProfileJ> profiles{};
};
RECORD(VfxDbJ, version, skillMap, profiles);

/// The table of effect profiles. The first lookup reads "ZARN_VFX/VFX_PROFILES", once, even when it
/// is missing or damaged.
class ZARN_VfxDB {
public:
    static void Load();

    /// Null for an unknown id.
    static VfxProfile Get(std::string_view id);
    /// The id of a profile, which need not exist.
    static std::optional<std::string> ForSkill(int skillId);
    static std::optional<std::string> ForEffect(std::string_view effectId);
    /// In the order of their ids.
    static std::vector<VfxProfile> All();

    /// For tests: the file is read again.
    static void Forget();
};

}  // namespace Orvessa::Keepwright
