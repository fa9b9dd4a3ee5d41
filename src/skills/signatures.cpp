/*
 * Finds a skill by its id in one list of all sects' skills and starts its effects on the bench.
 * `Sig` is the full path: it notes the time, pushes the camera, settles the size and then goes
 * through `PlayEffects`, which can also be called alone. The list and the set of signature ids are
 * built on first use and never change, so pointers and views into them stay good.
 */
#include "skills/signatures.hpp"

#include <algorithm>
#include <iterator>
#include <set>

#include "effects/weight/hit_stop.hpp"
#include "engine/scene/time.hpp"
#include "skills/quads/live_quads.hpp"
#include "skills/sects.hpp"
#include "skills/skill_bench.hpp"
#include "skills/toolkit/on_target.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// Null for a skill that no sect draws.
const SectSkill* Find(std::string_view skillId) {
    // A linear search; should two sects list the same id, the one earlier in `AllSkills` wins.
    const auto found = std::ranges::find(AllSkills(), skillId, &SectSkill::id);
    return found != AllSkills().end() ? &*found : nullptr;
}

/// The skills that have a signature.
const std::set<std::string_view>& SIGS() {
    static const std::set<std::string_view> ids = [] {
        std::set<std::string_view> found;
        for (const SectSkill& skill : AllSkills()) {
            if (skill.cast.route == Route::Signature) {
                found.insert(skill.id);
            }
        }
        // The set is sorted, and `SigsOf` relies on that for its order.
        return found;
    }();
    return ids;
}

struct SectFlash {
    std::string_view prefix;
    Color color;
};
constexpr Color kGreenFlash{0.55f, 1, 0.35f};
constexpr Color kPaleBlueFlash{0.7f, 0.8f, 1};
constexpr Color kIceFlash{0.7f, 0.9f, 1};
constexpr Color kGoldFlash{1, 0.85f, 0.55f};
constexpr SectFlash kFlashes[] = {
    {"SKILL_DM_", kGreenFlash},    {"SKILL_ND_", kGreenFlash},    {"SKILL_MG_", kGreenFlash},
    {"SKILL_CL_", kPaleBlueFlash}, {"SKILL_TV_", kPaleBlueFlash}, {"SKILL_NM_", kIceFlash},
    {"SKILL_TY_", kIceFlash},
};

Color UltFlash(std::string_view skillId) {
    // The closing underscore in each prefix keeps a code from matching a longer one that begins
    // alike.
    const auto* found = std::ranges::find_if(
        kFlashes, [skillId](const SectFlash& row) { return skillId.starts_with(row.prefix); });
    return found != std::end(kFlashes) ? found->color : kGoldFlash;
}

void PushIn(const SectSkill& skill, const SkillCast& cast) {
    constexpr float kLongEffect = 4;
    if (skill.cast.push == Push::None) {
        return;
    }
    if (skill.cast.push == Push::Back) {
        DrawBackFrom(cast);
        return;
    }
    PunchIn punch;
    if (skill.cast.push == Push::Long) {
        // A skill of the usual 2.6 seconds holds for 0.55, one of 5 seconds for 0.9. The zoom
        // stays at the default of `PunchIn`.
        punch.hold = skill.cast.seconds > kLongEffect ? 0.9f : 0.55f;
        punch.flash = UltFlash(skill.id);
    } else {
        punch.zoom = 0.2f;
        punch.hold = 0.4f;
        punch.flash = {1, 0.82f, 0.45f};
    }
    PunchAt(cast, punch);
}

void Start(const SkillEffect& effect, const SkillCast& cast) {
    const std::optional<Aim> aim = Aim::Of(cast);
    // An effect without an atlas passes; one whose atlas has no sheet does not. Leaving before the
    // counter means that only effects which start are counted.
    if (!aim || (effect.atlas != nullptr && AtlasSheet::Of(*effect.atlas) == nullptr)) {
        return;
    }
    if (effect.counter != nullptr) {
        ++(ZARN_SkillBench::counts.*effect.counter);
    }
    ZARN_SkillBench::Play(*aim, effect.step, effect.group);
}

// Far enough back that a check for a recent signature fails at the start of the game.
float lastSigTime = -99;

}  // namespace

const SectSkills& AllSkills() {
    // No sect's function may call back into `AllSkills`, even through `HasEffect` or `SigDur`:
    // entering a static's initializer again is undefined behaviour.
    static const SectSkills all = [] {
        SectSkills skills;
        for (const auto sect : {
                 ConLonSkills,
                 DoanThiSkills,
                 DuongMonSkills,
                 MinhGiaoSkills,
                 NgaMiSkills,
                 NguDocSkills,
                 ThienNhanSkills,
                 ThienVuongSkills,
                 ThieuLamSkills,
                 ThuyYenSkills,
                 VoDangSkills,
                 VozEvedSkills,
             }) {
            std::ranges::move(sect(), std::back_inserter(skills));
        }
        return skills;
    }();
    return all;
}

bool HasEffect(std::string_view skillId) {
    return Find(skillId) != nullptr;
}

void PlayEffects(std::string_view skillId, const SkillCast& cast) {
    const SectSkill* skill = Find(skillId);
    if (skill == nullptr) {
        return;
    }
    if (skill->first) {
        // Started ahead of the main effect, so within the same tick group it steps first in each
        // frame.
        Start(*skill->first, cast);
    }
    Start(skill->effect, cast);
}

bool IsSpecial(std::string_view skillId) {
    const SectSkill* skill = Find(skillId);
    return skill != nullptr && skill->cast.route == Route::Special;
}

bool HasSig(std::string_view skillId) {
    return SIGS().contains(skillId);
}

bool Sig(std::string_view skillId, const SkillCast& cast) {
    if (!ZARN_SkillBench::On() || !HasSig(skillId)) {
        return false;
    }
    lastSigTime = Time::Now();
    ++ZARN_SkillBench::counts.SigCasts;
    // `Find` cannot return null here, because the ids behind `HasSig` come from the same list.
    const SectSkill& skill = *Find(skillId);
    PushIn(skill, cast);

    SkillCast sized = cast;
    // With `ByRadius(3)` a cast of 5 cells stays at 5 and one of 0 becomes 3; a fixed size of 3
    // gives 3 for both. The camera has had the cast as it came.
    sized.cells = skill.cast.size.Of(cast.cells);
    PlayEffects(skillId, sized);
    // True even if `Start` found nothing to aim at; the time and the count have been set by then.
    return true;
}

float SigDur(std::string_view skillId) {
    const SectSkill* skill = Find(skillId);
    // Answers for skills of every route, and gives an unknown id the default of 2.6 seconds.
    return skill != nullptr ? skill->cast.seconds : CastRules().seconds;
}

std::vector<std::string> SigsOf(std::string_view sect) {
    const std::string prefix = fmt::format("SKILL_{}_", sect);
    std::vector<std::string> ids;
    for (const std::string_view id : SIGS()) {
        if (id.starts_with(prefix)) {
            ids.emplace_back(id);
        }
    }
    return ids;
}

float LastSigTime() {
    return lastSigTime;
}

}  // namespace Orvessa::Keepwright::Skills
