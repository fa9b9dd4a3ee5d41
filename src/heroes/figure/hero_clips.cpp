/*
 * Loads a hero's animation clips, sorts them into slots by the ends of their names and then fills
 * or replaces some of them with shared ones. `Load` runs the steps in a needed order: the sorter
 * fills the slots, the default strides are set, and the shared run and walk then overwrite clip
 * and stride together. The advanced motion comes last, since it keeps the attack chosen so far
 * before it may replace it. An empty code stands for the hero without a sect, who skips the shared
 * clips.
 */
#include "heroes/figure/hero_clips.hpp"

#include <cmath>

#include "core/format.hpp"
#include "core/log.hpp"
#include "core/parse.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "engine/assets/text_asset.hpp"
#include "heroes/figure/hero_models.hpp"
#include "heroes/figure/shared_clips.hpp"
#include "heroes/sects.hpp"
#include "launch/option.hpp"
#include "services/resources/res.hpp"
#include "stage/room.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace HeroSlot;

/// Sects without a run of their own share one.
constexpr OnUnlessZero SharesRun{"-zarnsharedrun"};

/// The sects that run with both hands on the weapon,
constexpr TextOption TwoHandedSects{"-zarnrun2h", "TN,TV,TL,MG,CBC"};
/// and those whose blade then points backwards, by the start of their code.
constexpr TextOption ReversedSects{"-zarnrunrevsects", "VD,TY,CL,DT,NMK"};

/// Men share a walk; these sects are women.
constexpr OnUnlessZero MenShareWalk{"-zarnmalewalk"};
// These are compared with the start of a code, so `NM` also covers a longer code that begins with
// it.
constexpr TextOption FemaleSects{"-zarnfemale", "NM,TY"};

/// The sects that stand in a room as a woman of another does.
constexpr TextOption SharedIdleSects{"-zarnmpfidle", "NM"};

// Used when the shared run has no readable stride file beside it.
constexpr float kSharedRunStride = 1.88f;

/// Metres, for the shared clip of a file.
float SharedStride(const std::string& path, float fallback) {
    constexpr float kLeast = 0.05f;
    // The stride lies in a text asset named after the clip's path. Its value is scaled to the
    // model, while the fallback is returned as it is and has to be in the model's size already.
    const float stride = HeroClips::RunStrideOf(path + "_STRIDE");
    return stride > kLeast ? stride * HeroModels::NATIVE_SCALE : fallback;
}

bool TakeSharedRun(HeroClips& clips, const std::string& path, const std::string& code) {
    // The slot is written even when no clip is found, so this is only for a hero whose run slot is
    // empty. The stride changes only together with the clip.
    clips.slots[RUN] = SharedClips::Ending(path, "RUN", code);
    clips.sharedRunClip = clips.slots[RUN] != nullptr;
    if (clips.sharedRunClip) {
        clips.RunStride = SharedStride(path, kSharedRunStride);
    }
    return clips.sharedRunClip;
}

void UseSharedRun(HeroClips& clips, const std::string& code) {
    if (clips.slots[RUN] || !SharesRun()) {
        return;
    }
    // A two-handed sect whose own shared clip can't be loaded falls through to the common run, and
    // `run2h` then stays false.
    clips.run2h =
        HeroClips::Run2HSect(code) && TakeSharedRun(clips, "ZARN_3D/SECT/SECT_RUN2H", code);
    if (!clips.run2h) {
        TakeSharedRun(clips, "ZARN_3D/SECT/SECT_RUN", code);
    }
}

void UseMaleWalk(HeroClips& clips, const std::string& code) {
    // A hero without a walk of its own doesn't get the shared one.
    if (!clips.slots[WALK] || !HeroClips::MaleWalkSect(code)) {
        return;
    }
    const std::string path = "ZARN_3D/SECT/SECT_WALK_M";
    const Clip walk = SharedClips::Ending(path, "WALK", code);
    if (!walk) {
        Log::Info("[ZARN3D] MALE WALK {}: KHONG TAI DUOC SECT_WALK_M -> giu clip di cua phai",
                  code);
        return;
    }
    // The sect's own walk is kept in `sectWalk`, and its stride serves as the fallback on the next
    // line, so the default stride must have been set before.
    clips.sectWalk = std::exchange(clips.slots[WALK], walk);
    clips.WalkStride = SharedStride(path, clips.WalkStride);
    Log::Info("[ZARN3D] MALE WALK {}: clip di nam chung, sai {} (goc {})", code,
              Format::Number(clips.WalkStride, "0.000"), clips.sectWalk->Name());
}

void UseRoomIdle(HeroClips& clips, const std::string& code) {
    // The second motion set has the last word.
    const bool hasOwnIdle =
        clips.slots[IDLE] && Strings::Contains(Unicode::ToUpper(clips.slots[IDLE]->Name()), "NMH_");
    if (!Stage::room.inWorld || hasOwnIdle) {
        return;
    }
    if (const Clip idle = HeroClips::MpIdleOverride(code)) {
        clips.slots[IDLE] = idle;
        Log::Info("[ZARN3D] MP dung the dung nu chung {} cho {}", idle->Name(), code);
    }
}

void UseMxClip(HeroClips& clips) {
    for (const Clip& clip : ZARN_Res::LoadAll<AnimationClip>("ZARN_3D/QUORIL_NATIVE_MXDOWN")) {
        if (Unicode::ToUpper(clip->Name()).ends_with("MXDOWN") && SharedClips::Fits(*clip, "")) {
            // Replaces the third core clip that sorting may have found; if several clips fit, the
            // last one stays.
            clips.coreClips[CORE_C - CORE_A] = clip;
            Log::Info("[ZARN3D] MXDOWN -> khe loi C, clip {} s",
                      Format::Number(clip->length, "0.000"));
        }
    }
}

void AdvApplyAtLoad(HeroClips& clips, const std::string& code) {
    const auto nameOf = [](const Clip& clip) { return clip->Name(); };
    // The order of the lists is that of the names and not of loading. Names compare letter by
    // letter, so one ending in 10 comes before one ending in 2.
    std::ranges::stable_sort(clips.advAtk, {}, nameOf);
    std::ranges::stable_sort(clips.advSk, {}, nameOf);
    // Has to be read before the spearman's thrust takes the slot below, or the usual attack would
    // be lost.
    clips.advBaseAtk = clips.slots[ATTACK];
    if (clips.advClip && SectHeroOf(code).isSpearman) {
        clips.slots[ATTACK] = clips.advClip;
        clips.tvThrustClip = clips.advClip;
        Log::Info("[ADVMOTION] TV thrust = {} {}", clips.advClip->Name(),
                  Format::Number(clips.advClip->length, "0.00"));
    }
    Log::Info("[ADVMOTION] {} atk chain +{} | skill phrases {}", code, clips.advAtk.size(),
              clips.advSk.size());
}

/// Sects attack with their combo clip.
constexpr OnWhenOne AttacksWithCombo{"-zarntvcombo"};

/// Which cut of the older attack is played.
constexpr TextOption AttackCut{"-zarn3dcut"};

using Places = std::initializer_list<std::pair<std::string_view, Clip*>>;

/// Puts the clip into the first place whose suffix its name has.
bool PlaceBySuffix(const std::string& name, const Clip& clip, Places places) {
    // The first suffix that fits ends the search. `X_ATTACK_B` fits only `ATTACK_B`, and a name
    // that fits none leaves all places as they were.
    for (const auto& [suffix, place] : places) {
        if (name.ends_with(suffix)) {
            *place = clip;
            return true;
        }
    }
    return false;
}

std::string LengthText(const Clip& clip) {
    return clip ? Format::Number(clip->length, "0.00") : "-";
}

// Gives each clip to the first group that claims it. A group may claim a clip and still drop it,
// which keeps the later groups from taking it for something plainer. The clips can come in any
// order where a chosen cut or combo competes with the plain attack, because flags remember that
// the choice has been made.
class ClipSorter {
public:
    explicit ClipSorter(const std::string& code) : code_(code) {}

    /// A later clip replaces an earlier one of the same use.
    void Take(const Clip& clip) {
        const std::string name = Unicode::ToUpper(clip->Name());
        // The order matters: `NMH_IDLE` also ends in `IDLE`, and would land in the plain idle slot
        // if the sets were not asked first.
        if (!TakeCoreClip(name, clip) && !TakeFromSet(name, clip) && !TakeAttack(name, clip)) {
            TakePlain(name, clip);
        }
    }

    HeroClips Finish() {
        // The second set counts only if its attack was loaded; without that, its other clips are
        // left unused too.
        if (HeroSwitches::NmMotion2() && SectHeroOf(code_).hasSecondMotion && nm_.attack) {
            UseSecondNmSet();
        }
        // The clips are moved out, so this can be called only once.
        return std::move(clips_);
    }

private:
    bool TakeCoreClip(const std::string& name, const Clip& clip) {
        if (!native_) {
            return false;
        }
        // Claimed even when the raw attack is switched off, so that no later group looks at it.
        if (name.ends_with("RAWSLASH")) {
            if (raw_) {
                clips_.slots[ATTACK] = clip;
            }
            return true;
        }
        auto& [a, b, c] = clips_.coreClips;
        if (!PlaceBySuffix(name, clip, {{"ATTACK_A", &a}, {"ATTACK_B", &b}, {"ATTACK_C", &c}})) {
            return false;
        }
        // The chosen cut goes into the attack slot as well as its core place. With `b` as the
        // option, `cut_` is `B` and the clip ending in `ATTACK_B` is taken.
        if (!cut_.empty() && name.ends_with("ATTACK_" + cut_)) {
            clips_.slots[ATTACK] = clip;
            cutClipSet_ = true;
        }
        return true;
    }

    bool TakeFromSet(const std::string& name, const Clip& clip) {
        // A plain attack that comes after the chosen cut is dropped here; one that came before it
        // has already been overwritten.
        if (name.ends_with("ATTACK") && (cutClipSet_ || raw_)) {
            return true;
        }
        // Asked before `SK_`, because `SK_NMH_96` has both marks and must wait in `nm_` until
        // `Finish` decides on the set.
        if (Strings::Contains(name, "NMH_")) {
            PlaceBySuffix(name, clip,
                          {{"NMH_IDLE", &nm_.idle},
                           {"NMH_ATTACK2", &nm_.secondAttack},
                           {"NMH_ATTACK", &nm_.attack},
                           {"SK_NMH_96", &nm_.skill}});
            return true;
        }
        if (Strings::Contains(name, "ADVX_")) {
            TakeAdvanced(name, clip);
            return true;
        }
        const std::size_t skillAt = name.find("SK_");
        if (skillAt == std::string::npos) {
            return false;
        }
        // The key is what follows the first `SK_`: `HERO_SK_TV_12` is stored as `TV_12`. A name
        // ending in `SK_A` gets the key `A` and fills the slot of that name too.
        clips_.sectSkillClips[name.substr(skillAt + 3)] = clip;
        auto& slots = clips_.slots;
        PlaceBySuffix(name, clip,
                      {{"SK_A", &slots[SK_A]}, {"SK_B", &slots[SK_B]}, {"SK_C", &slots[SK_C]}});
        return true;
    }

    void TakeAdvanced(const std::string& name, const Clip& clip) {
        // The caller has claimed the clip already, so with the switch off it is dropped.
        if (!HeroSwitches::AdvMotion()) {
            return;
        }
        if (Strings::Contains(name, "ADVX_A")) {
            clips_.advAtk.push_back(clip);
        } else if (Strings::Contains(name, "ADVX_S")) {
            clips_.advSk.push_back(clip);
        } else {
            clips_.advClip = clip;
        }
    }

    bool TakeAttack(const std::string& name, const Clip& clip) {
        if (name.ends_with("ATTACKCOMBO")) {
            // Without the option, or for a hero with no sect, the combo is claimed but not used.
            if (!code_.empty() && AttacksWithCombo()) {
                clips_.slots[ATTACK] = clip;
                comboClipSet_ = true;
            }
            return true;
        }
        if (name.ends_with("ATTACK")) {
            // A combo that is in place is not replaced by a plain attack that comes later.
            if (!comboClipSet_) {
                clips_.slots[ATTACK] = clip;
            }
            return true;
        }
        return PlaceBySuffix(name, clip,
                             {{"ATTACK3", &clips_.tvThirdClip}, {"ATTACK2", &clips_.tvSweepClip}});
    }

    void TakePlain(const std::string& name, const Clip& clip) {
        if (native_) {
            // These names have no underscore after `SK`, so they pass the skill test and arrive
            // here.
            PlaceBySuffix(name, clip,
                          {{"SK24", &clips_.sk24Clip},
                           {"SK26BASE", &clips_.sk26Base},
                           {"SK26SEAL", &clips_.sk26Seal}});
        }
        auto& slots = clips_.slots;
        PlaceBySuffix(name, clip,
                      {{"IDLE", &slots[IDLE]}, {"WALK", &slots[WALK]}, {"RUN", &slots[RUN]}});
    }

    void UseSecondNmSet() {
        clips_.slots[ATTACK] = nm_.attack;
        // What the second set lacks stays as the first one filled it.
        if (nm_.idle) {
            clips_.slots[IDLE] = nm_.idle;
        }
        if (nm_.secondAttack) {
            clips_.tvSweepClip = nm_.secondAttack;
        }
        if (nm_.skill) {
            // The same key that a clip ending in `SK_NM_96` would get, so it replaces that skill.
            clips_.sectSkillClips["NM_96"] = nm_.skill;
        }
        Log::Info("[NMMOTION2] Nga Mi clip ghep lai: idle {} A {} B {} 96 {}",
                  Format::Bool(nm_.idle != nullptr), LengthText(nm_.attack),
                  LengthText(nm_.secondAttack), LengthText(nm_.skill));
    }

    // Only a reference, so the caller's string has to outlive the sorter.
    const std::string& code_;
    const bool native_ = HeroSwitches::NATIVE();
    const bool raw_ = HeroSwitches::NATIVE_RAW();
    // In capitals, because the clip names it is compared with are too. Empty means that no cut is
    // chosen.
    const std::string cut_ = Unicode::ToUpper(AttackCut());
    bool cutClipSet_ = false;
    bool comboClipSet_ = false;
    HeroClips clips_;
    struct {
        Clip idle;
        Clip attack;
        Clip secondAttack;
        Clip skill;
    } nm_;
};

}  // namespace

HeroClips HeroClips::Load(const std::string& code) {
    HeroClips clips = Sort(ZARN_Res::LoadAll<AnimationClip>(HeroModels::RES(code)), code);
    // Both defaults are set before the shared clips, which overwrite them.
    clips.WalkStride = WALK_STRIDE_M(code);
    clips.RunStride = RUN_STRIDE_M();
    if (!code.empty()) {
        UseSharedRun(clips, code);
        UseMaleWalk(clips, code);
        UseRoomIdle(clips, code);
    } else if (HeroSwitches::NATIVE() && HeroSwitches::MX_DOWN()) {
        UseMxClip(clips);
    }
    if (HeroSwitches::AdvMotion()) {
        AdvApplyAtLoad(clips, code);
    }
    return clips;
}

std::string_view HeroClips::ShortName(const Clip& clip) {
    const std::string_view name = clip->Name();
    // Without a `|` the search gives the largest value, and adding 1 wraps it to 0, so the whole
    // name remains. `Rig|Run` becomes `Run`.
    return name.substr(name.rfind('|') + 1);
}

bool HeroClips::IsSkill(const Clip& clip) {
    return clip && Strings::Contains(clip->Name(), "SK_");
}

Clip HeroClips::FirstEnding(std::string_view path, std::string_view suffix) {
    for (const Clip& clip : ZARN_Res::LoadAll<AnimationClip>(path)) {
        if (!Strings::Contains(clip->Name(), "__preview__") &&
            Unicode::ToUpper(clip->Name()).ends_with(suffix)) {
            return clip;
        }
    }
    return nullptr;
}

bool HeroClips::Run2HSect(std::string_view code) {
    return HeroModels::IsListed(TwoHandedSects(), code);
}

bool HeroClips::RevSect(std::string_view code) {
    return HeroModels::StartsWithAny(ReversedSects(), code);
}

bool HeroClips::MaleWalkSect(std::string_view code) {
    return MenShareWalk() && !HeroModels::StartsWithAny(FemaleSects(), code);
}

Clip HeroClips::MpIdleOverride(std::string_view code) {
    const std::vector<std::string> codes = Strings::Words(SharedIdleSects(), ",");
    // The whole code has to match here, unlike in the lists that compare its start.
    return std::ranges::count(codes, code) > 0
               ? SharedClips::Ending("ZARN_BF/SECT_IDLE_F", "IDLE", code)
               : nullptr;
}

float HeroClips::WALK_STRIDE_M(std::string_view code) {
    // A stride given for the sect goes before every switch, and only that one is scaled; the
    // numbers below are used as they are.
    if (const float own = SectHeroOf(code).walkStride; own > 0) {
        return own * HeroModels::NATIVE_SCALE;
    }
    if (HeroSwitches::NATIVE()) {
        return 2.7162118f;
    }
    if (HeroSwitches::VD()) {
        return 1.38f;
    }
    return HeroSwitches::M2() ? 1.56f : 1.722f;
}

float HeroClips::RUN_STRIDE_M() {
    return HeroSwitches::M2() ? 2.83f : 3.103f;
}

float HeroClips::RunStrideOf(std::string_view path) {
    const Ref<TextAsset> file = ZARN_Res::Load<TextAsset>(path);
    const std::vector<std::string> sides = Strings::Split(file ? file->text : "", '=');
    // The text needs exactly one `=`, with the number after it: `stride=1.25` gives 1.25. A
    // missing file, a second `=`, or a value that is not positive and finite gives 0, which
    // callers read as none.
    const float stride = sides.size() == 2 ? Parse::Float(sides[1]).value_or(0) : 0;
    return stride > 0 && std::isfinite(stride) ? stride : 0;
}

float HeroClips::Len(int slot) const {
    // An empty slot counts as 1 second, and a clip as at least 0.001, so the result is never zero
    // and can be divided by.
    return slots.at(slot) ? std::max(slots.at(slot)->length, 0.001f) : 1;
}

HeroClips HeroClips::Sort(std::span<const Clip> all, const std::string& code) {
    ClipSorter sorter(code);
    // Clips are taken in the order given, which decides between two of the same use.
    for (const Clip& clip : all) {
        sorter.Take(clip);
    }
    return sorter.Finish();
}

}  // namespace Orvessa::Keepwright
