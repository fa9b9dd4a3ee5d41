// The rules by which a clip's name says what it is for.
#include "core/format.hpp"
#include "core/log.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "heroes/figure/hero_clips.hpp"
#include "heroes/figure/hero_switches.hpp"
#include "heroes/sects.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Sects attack with their combo clip.
constexpr OnWhenOne AttacksWithCombo{"-zarntvcombo"};

/// Which cut of the older attack is played.
constexpr TextOption AttackCut{"-zarn3dcut"};

using namespace HeroSlot;
using Places = std::initializer_list<std::pair<std::string_view, Clip*>>;

/// Puts the clip into the first place whose suffix its name has.
bool PlaceBySuffix(const std::string& name, const Clip& clip, Places places) {
    // Names must already be in upper case. No suffix in the lists below is the ending of another
    // in the same list, so their order does not matter; keep it that way when adding one.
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

// Sorts clips one at a time through four stages. A stage that returns true has claimed the clip,
// even if it stored nothing, so that a clip switched off by an option does not slip into a later,
// more general rule.
class ClipSorter {
public:
    explicit ClipSorter(const std::string& code) : code_(code) {}

    /// A later clip replaces an earlier one of the same use.
    void Take(const Clip& clip) {
        const std::string name = Unicode::ToUpper(clip->Name());
        // The order counts: a name ending in NMH_ATTACK also ends in ATTACK, and would land in the
        // common attack slot if TakeAttack saw it first.
        if (!TakeCoreClip(name, clip) && !TakeFromSet(name, clip) && !TakeAttack(name, clip)) {
            TakePlain(name, clip);
        }
    }

    HeroClips Finish() {
        // Done only after all clips are in, since the set may arrive in any order. Without its
        // attack clip the set is not used at all.
        if (HeroSwitches::NmMotion2() && SectHeroOf(code_).hasSecondMotion && nm_.attack) {
            UseSecondNmSet();
        }
        return std::move(clips_);
    }

private:
    bool TakeCoreClip(const std::string& name, const Clip& clip) {
        if (!native_) {
            return false;
        }
        if (name.ends_with("RAWSLASH")) {
            // Claimed either way; without the raw switch the clip is dropped.
            if (raw_) {
                clips_.slots[ATTACK] = clip;
            }
            return true;
        }
        auto& [a, b, c] = clips_.coreClips;
        if (!PlaceBySuffix(name, clip, {{"ATTACK_A", &a}, {"ATTACK_B", &b}, {"ATTACK_C", &c}})) {
            return false;
        }
        // With a cut of B, a clip ending in ATTACK_B goes both into its core place and into the
        // attack slot.
        if (!cut_.empty() && name.ends_with("ATTACK_" + cut_)) {
            clips_.slots[ATTACK] = clip;
            cutClipSet_ = true;
        }
        return true;
    }

    bool TakeFromSet(const std::string& name, const Clip& clip) {
        // The cut beats the plain attack in either order: coming later it overwrites the slot,
        // coming earlier it sets the flag that drops the plain one here.
        if (name.ends_with("ATTACK") && (cutClipSet_ || raw_)) {
            return true;
        }
        // Has to precede the SK_ search, or SK_NMH_96 would be filed as an ordinary sect skill.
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
        // The key is what follows the first SK_: HERO_SK_A is stored under A, and also fills slot
        // SK_A below.
        clips_.sectSkillClips[name.substr(skillAt + 3)] = clip;
        auto& slots = clips_.slots;
        PlaceBySuffix(name, clip,
                      {{"SK_A", &slots[SK_A]}, {"SK_B", &slots[SK_B]}, {"SK_C", &slots[SK_C]}});
        return true;
    }

    void TakeAdvanced(const std::string& name, const Clip& clip) {
        if (!HeroSwitches::AdvMotion()) {
            return;
        }
        if (Strings::Contains(name, "ADVX_A")) {
            clips_.advAtk.push_back(clip);
        } else if (Strings::Contains(name, "ADVX_S")) {
            clips_.advSk.push_back(clip);
        } else {
            // One place only, so the last such clip stays, while the two lists above keep all of
            // theirs.
            clips_.advClip = clip;
        }
    }

    bool TakeAttack(const std::string& name, const Clip& clip) {
        if (name.ends_with("ATTACKCOMBO")) {
            if (!code_.empty() && AttacksWithCombo()) {
                clips_.slots[ATTACK] = clip;
                comboClipSet_ = true;
            }
            return true;
        }
        if (name.ends_with("ATTACK")) {
            // The combo clip holds the slot against a plain attack, whichever of them comes first.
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
            PlaceBySuffix(name, clip,
                          {{"SK24", &clips_.sk24Clip},
                           {"SK26BASE", &clips_.sk26Base},
                           {"SK26SEAL", &clips_.sk26Seal}});
        }
        auto& slots = clips_.slots;
        // A name that matches nothing here either is left out without a message.
        PlaceBySuffix(name, clip,
                      {{"IDLE", &slots[IDLE]}, {"WALK", &slots[WALK]}, {"RUN", &slots[RUN]}});
    }

    // Needs nm_.attack. The other three replace the usual clips only where present, so an
    // incomplete set keeps the usual idle or second attack.
    void UseSecondNmSet() {
        clips_.slots[ATTACK] = nm_.attack;
        if (nm_.idle) {
            clips_.slots[IDLE] = nm_.idle;
        }
        if (nm_.secondAttack) {
            clips_.tvSweepClip = nm_.secondAttack;
        }
        if (nm_.skill) {
            clips_.sectSkillClips["NM_96"] = nm_.skill;
        }
        Log::Info("[NMMOTION2] Nga Mi clip ghep lai: idle {} A {} B {} 96 {}",
                  Format::Bool(nm_.idle != nullptr), LengthText(nm_.attack),
                  LengthText(nm_.secondAttack), LengthText(nm_.skill));
    }

    // A reference, so the sorter must not outlive the caller's string; Sort keeps it local.
    const std::string& code_;
    const bool native_ = HeroSwitches::NATIVE();
    const bool raw_ = HeroSwitches::NATIVE_RAW();
    const std::string cut_ = Unicode::ToUpper(AttackCut());
    bool cutClipSet_ = false;
    bool comboClipSet_ = false;
    HeroClips clips_;
    // Held apart until Finish decides whether this set replaces the usual clips.
    struct {
        Clip idle;
        Clip attack;
        Clip secondAttack;
        Clip skill;
    } nm_;
};

}  // namespace

// The order of the span decides between clips of the same use.
HeroClips HeroClips::Sort(std::span<const Clip> all, const std::string& code) {
    ClipSorter sorter(code);
    for (const Clip& clip : all) {
        sorter.Take(clip);
    }
    return sorter.Finish();
}

}  // namespace Orvessa::Keepwright
