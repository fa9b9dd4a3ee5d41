/*
 * Decides what a cast of a skill shows, by matching its id against two sources: the joined effects
 * of the sects, and a table of signatures with duration, camera push and size. A signature needs
 * both a row and at least one effect. Casting one records the time, pushes the camera in, resizes
 * a copy of the cast and then starts each matching effect. Effects can also be played alone, which
 * skips the time, the push and the resizing.
 */
#include "skills/dispatch/signatures.hpp"

#include <algorithm>
#include <iterator>

#include "effects/weight/hit_stop.hpp"
#include "engine/scene/time.hpp"
#include "skills/dispatch/sects.hpp"
#include "skills/layer/skill_bench.hpp"
#include "skills/quads/atlas_sheet.hpp"
#include "skills/thieu_lam/golden_kit.hpp"
#include "skills/toolkit/punch.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// How the camera pushes in on a skill.
enum class Push { None, Short, Long };
using enum Push;

/// What an effect is sized by, in cells: always the same, or the skill's own radius if it has one.
struct EffectSize {
    // A radius of 0 or less counts as none. ByRadius(1.6) thus gives 3 for a radius of 3 and 1.6
    // for a radius of 0, while a fixed size ignores the radius.
    float Of(float radius) const { return byRadius && radius > 0 ? radius : cells; }

    float cells = 0;
    bool byRadius = false;
};

constexpr EffectSize ByRadius(float otherwise) {
    return {.cells = otherwise, .byRadius = true};
}

// A row may leave out its last fields; it then has no push and a size of 0 cells, whatever radius
// the cast brings.
struct Signature {
    std::string_view id;
    float seconds = 0;
    Push push = None;
    EffectSize size{};
};

// A bare number in the last place is a fixed size, ByRadius one that the cast may replace. Rows
// can stand in any order, but of two with the same id only the first would be found.
constexpr Signature SIGS[] = {
    {"SKILL_CB_137", 2.6f},
    {"SKILL_CB_140", 2.6f},
    {"SKILL_CB_141", 2.6f, Long},
    {"SKILL_CB_491", 2.6f, None, ByRadius(1.6f)},
    {"SKILL_CL_175", 1},
    {"SKILL_CL_177", 0.8f},
    {"SKILL_CL_178", 1.6f},
    {"SKILL_CL_181", 2.6f, Long, {6.4f}},
    {"SKILL_CL_188", 2.6f, None, ByRadius(1.5f)},
    {"SKILL_CL_190", 1.4f, None, ByRadius(1.6f)},
    {"SKILL_CL_191", 0.9f},
    {"SKILL_CL_192", 3, Long, ByRadius(2.2f)},
    {"SKILL_DM_59", 2.6f},
    {"SKILL_DM_62", 4.6f, None, ByRadius(1.6f)},
    {"SKILL_DM_66", 2.6f, Long},
    {"SKILL_DM_69", 5.2f, None, ByRadius(1.5f)},
    {"SKILL_DM_73", 3.4f, None, ByRadius(1.5f)},
    {"SKILL_DM_74", 3.4f, Long, ByRadius(2)},
    {"SKILL_DM_830", 2.6f, Long},
    {"SKILL_ND_76", 2.6f},
    {"SKILL_ND_80", 2.6f},
    {"SKILL_ND_83", 2.6f},
    {"SKILL_ND_86", 2.6f},
    {"SKILL_ND_90", 4.6f, Long, ByRadius(1.6f)},
    {"SKILL_ND_93", 2.6f, None, {5.2f}},
    {"SKILL_ND_831", 4.9f, Long, ByRadius(2.2f)},
    {"SKILL_ND_833", 6.8f, Long},
    {"SKILL_DT_213", 0.9f},
    {"SKILL_DT_223", 2.3f, Long, ByRadius(2)},
    {"SKILL_DT_226", 1.2f, None, {5.2f}},
    {"SKILL_DT_229", 2, None, ByRadius(1.8f)},
    {"SKILL_DT_230", 1.2f, None, {6}},
    {"SKILL_DT_232", 3.4f, Long},
    {"SKILL_VD_159", 1.1f},
    {"SKILL_VD_161", 1.2f, None, {8}},
    {"SKILL_VD_162", 1.7f, None, ByRadius(1.8f)},
    {"SKILL_VD_165", 2.6f, Long, ByRadius(2.6f)},
    {"SKILL_VD_167", 1.1f},
    {"SKILL_VD_169", 1.6f, None, ByRadius(1.6f)},
    {"SKILL_VD_171", 1.1f, None, {5.2f}},
    {"SKILL_VD_852", 2.6f, Long, ByRadius(2.2f)},
    {"SKILL_SL_CON_25", 2.6f, Short},
    {"SKILL_SL_CON_29", 2.6f},
    {"SKILL_SL_CON_31", 2.4f, Short, ByRadius(2.2f)},
    {"SKILL_SL_CON_33", 2.6f},
    {"SKILL_SL_CON_36", 2.6f, Long},
    {"SKILL_SL_CON_821", 3, None, ByRadius(1.4f)},
    {"SKILL_SL_CON_822", 2.6f, Short},
    {"SKILL_SL_DAO_21", 2.6f, Short},
    {"SKILL_SL_DAO_27", 2.6f, Short, {5.2f}},
    {"SKILL_SL_DAO_820", 2.6f, Long, {6}},
    {"SKILL_TN_143", 1.2f},
    {"SKILL_TN_146", 1.4f, None, ByRadius(1.6f)},
    {"SKILL_TN_149", 2.4f, Long, ByRadius(1.8f)},
    {"SKILL_TN_151", 1.1f},
    {"SKILL_TN_153", 3.4f},
    {"SKILL_TN_154", 1.6f, None, ByRadius(1.8f)},
    {"SKILL_TN_156", 4, Long},
    {"SKILL_MG_194", 1.2f},
    {"SKILL_MG_198", 1.6f, None, {5.2f}},
    {"SKILL_MG_199", 1.4f},
    {"SKILL_MG_202", 3, Long},
    {"SKILL_MG_205", 1.6f, None, ByRadius(1.4f)},
    {"SKILL_MG_208", 2, None, ByRadius(2.2f)},
    {"SKILL_MG_211", 3.4f, Long, ByRadius(2.6f)},
    {"SKILL_MG_861", 1},
    {"SKILL_TV_38", 2.6f, Long},
    {"SKILL_TV_50", 2.2f},
    {"SKILL_TV_53", 4.4f},
    {"SKILL_TV_55", 2.6f, None, {7}},
    {"SKILL_TV_56", 2.5f, Long, {3.6f}},
    {"SKILL_NM_99", 2.6f, None, ByRadius(0)},
    {"SKILL_NM_110", 4.6f, Long, {3}},
    {"SKILL_NM_835", 2.6f},
    {"SKILL_NM_837", 2.6f, Long},
    {"SKILL_NM_867", 2.6f},
    {"SKILL_TY_111", 1.6f, None, {6}},
    {"SKILL_TY_114", 2.4f, Long, {5}},
    {"SKILL_TY_117", 3, Long, {6.4f}},
    {"SKILL_TY_120", 1.8f, None, {3.4f}},
    {"SKILL_TY_122", 1.5f, None, {5}},
    {"SKILL_TY_123", 2.6f, None, ByRadius(1.6f)},
    {"SKILL_TY_125", 2.6f, Long, {5.2f}},
    {"SKILL_TY_839", 2, None, {6}},
};

// For skills without a row in the table.
constexpr float kUsualSeconds = 2.6f;

/// Null for a skill that never has an effect of its own.
const Signature* Find(std::string_view skillId) {
    // The result points into the constant table, so it stays valid for good.
    const auto* found = std::ranges::find(SIGS, skillId, &Signature::id);
    return found != std::end(SIGS) ? found : nullptr;
}

struct SectFlash {
    std::string_view prefix;
    Color color;
};
constexpr Color kGreenFlash{0.55f, 1, 0.35f};
constexpr Color kPaleBlueFlash{0.7f, 0.8f, 1};
constexpr Color kIceFlash{0.7f, 0.9f, 1};
constexpr Color kGoldFlash{1, 0.85f, 0.55f};
// The first matching prefix wins. The closing underscore keeps a code from matching a longer one
// that begins alike.
constexpr SectFlash kFlashes[] = {
    {"SKILL_DM_", kGreenFlash},    {"SKILL_ND_", kGreenFlash},    {"SKILL_MG_", kGreenFlash},
    {"SKILL_CL_", kPaleBlueFlash}, {"SKILL_TV_", kPaleBlueFlash}, {"SKILL_NM_", kIceFlash},
    {"SKILL_TY_", kIceFlash},
};

Color UltFlash(std::string_view skillId) {
    const auto* found = std::ranges::find_if(
        kFlashes, [skillId](const SectFlash& row) { return skillId.starts_with(row.prefix); });
    // Sects without a row flash gold, as SKILL_TN_149 does.
    return found != std::end(kFlashes) ? found->color : kGoldFlash;
}

/// The great arhat brings a camera motion of its own.
bool MovesTheCameraItself(std::string_view skillId) {
    return skillId == "SKILL_SL_DAO_820" && TlWowOn();
}

void PushIn(const Signature& signature, const SkillCast& cast) {
    constexpr float kLongEffect = 4;
    if (signature.push == None || MovesTheCameraItself(signature.id)) {
        return;
    }
    PunchIn punch;
    if (signature.push == Long) {
        // Only effects longer than 4 seconds hold the camera longer: SKILL_ND_90 with 4.6 gets
        // 0.9, SKILL_TN_156 with exactly 4 gets 0.55.
        punch.hold = signature.seconds > kLongEffect ? 0.9f : 0.55f;
        punch.flash = UltFlash(signature.id);
    } else {
        punch.zoom = 0.2f;
        punch.hold = 0.4f;
        punch.flash = {1, 0.82f, 0.45f};
    }
    PunchAt(cast, punch);
}

// Starts one effect, or silently nothing when the cast gives no aim or a named atlas has no sheet.
// An effect that names no atlas needs none.
void Start(const SkillEffect& effect, const SkillCast& cast) {
    const std::optional<Aim> aim = Aim::Of(cast);
    if (!aim || (effect.atlas != nullptr && AtlasSheet::Of(*effect.atlas) == nullptr)) {
        return;
    }
    if (effect.counter != nullptr) {
        // The counter is a pointer to a member, so each effect can name its own tally. It comes
        // after the checks and counts only effects that go on to play.
        ++(ZARN_SkillBench::counts.*effect.counter);
    }
    ZARN_SkillBench::Play(*aim, effect.step, effect.group);
}

float lastSigTime = -99;

}  // namespace

bool HasEffect(std::string_view skillId) {
    return std::ranges::count(AllSectEffects(), skillId, &SkillEffect::skillId) > 0;
}

void PlayEffects(std::string_view skillId, const SkillCast& cast) {
    for (const SkillEffect& effect : AllSectEffects()) {
        if (effect.skillId == skillId) {
            Start(effect, cast);
        }
    }
}

bool HasSig(std::string_view skillId) {
    return Find(skillId) != nullptr && HasEffect(skillId);
}

bool Sig(std::string_view skillId, const SkillCast& cast) {
    // Leaves before anything is recorded or moved, so a refused cast has no side effects here.
    if (!ZARN_SkillBench::On() || !HasSig(skillId)) {
        return false;
    }
    // Set before the effects start, so it also counts a cast whose effects then find no aim. The
    // same holds for the result: true means that there was a signature, not that something was
    // drawn.
    lastSigTime = Time::Now();
    ++ZARN_SkillBench::counts.SigCasts;
    // Can't be null, because HasSig has just found the row.
    const Signature& signature = *Find(skillId);
    PushIn(signature, cast);

    SkillCast sized = cast;
    // Only the copy is resized; the camera push above got the cast as it came. SKILL_CL_181 always
    // plays at 6.4 cells, SKILL_CL_188 at the cast's radius or else at 1.5.
    sized.cells = signature.size.Of(cast.cells);
    PlayEffects(skillId, sized);
    return true;
}

float SigDur(std::string_view skillId) {
    const Signature* signature = Find(skillId);
    return signature != nullptr ? signature->seconds : kUsualSeconds;
}

std::vector<std::string> SigsOf(std::string_view sect) {
    // The code may be followed by more than a number: "SL" finds both the SKILL_SL_CON_ and the
    // SKILL_SL_DAO_ rows.
    const std::string prefix = fmt::format("SKILL_{}_", sect);
    std::vector<std::string> ids;
    for (const Signature& signature : SIGS) {
        if (signature.id.starts_with(prefix)) {
            ids.emplace_back(signature.id);
        }
    }
    // Sorts as text, not by number, so SKILL_ND_831 comes before SKILL_ND_90.
    std::ranges::sort(ids);
    return ids;
}

float LastSigTime() {
    return lastSigTime;
}

}  // namespace Orvessa::Keepwright::Skills
