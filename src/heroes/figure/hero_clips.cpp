#include "heroes/figure/hero_clips.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "figures/model_measures.hpp"
#include "heroes/figure/hero_models.hpp"
#include "heroes/figure/hero_switches.hpp"
#include "heroes/sects.hpp"
#include "launch/option.hpp"
#include "services/resources/res.hpp"
#include "stage/room.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Sects without a run of their own share one.
constexpr OnUnlessZero SharesRun{"-zarnsharedrun"};

/// The sects that run with both hands on the weapon,
constexpr TextOption TwoHandedSects{"-zarnrun2h", "TN,TV,TL,MG,CBC"};
/// and those whose blade then points backwards, by the start of their code.
constexpr TextOption ReversedSects{"-zarnrunrevsects", "VD,TY,CL,DT,NMK"};

/// Men share a walk; these sects are women.
constexpr OnUnlessZero MenShareWalk{"-zarnmalewalk"};
constexpr TextOption FemaleSects{"-zarnfemale", "NM,TY"};

/// The sects that stand in a room as a woman of another does.
constexpr TextOption SharedIdleSects{"-zarnmpfidle", "NM"};

using namespace HeroSlot;

constexpr float kSharedRunStride = 1.88f;

/// Metres, for the shared clip of a file.
float SharedStride(const std::string& path, float fallback) {
    constexpr float kLeast = 0.05f;
    const float stride = HeroClips::RunStrideOf(path + "_STRIDE");
    return stride > kLeast ? stride * HeroModels::NATIVE_SCALE : fallback;
}

bool TakeSharedRun(HeroClips& clips, const std::string& path) {
    clips.slots[RUN] = HeroClips::FirstEnding(path, "RUN");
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
    clips.run2h = HeroClips::Run2HSect(code) && TakeSharedRun(clips, "ZARN_3D/SECT/SECT_RUN2H");
    if (!clips.run2h) {
        TakeSharedRun(clips, "ZARN_3D/SECT/SECT_RUN");
    }
}

void UseMaleWalk(HeroClips& clips, const std::string& code) {
    if (!clips.slots[WALK] || !HeroClips::MaleWalkSect(code)) {
        return;
    }
    const std::string path = "ZARN_3D/SECT/SECT_WALK_M";
    const Clip walk = HeroClips::FirstEnding(path, "WALK");
    if (!walk) {
        Log::Info("[ZARN3D] MALE WALK {}: KHONG TAI DUOC SECT_WALK_M -> giu clip di cua phai",
                  code);
        return;
    }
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
        if (Unicode::ToUpper(clip->Name()).ends_with("MXDOWN")) {
            clips.coreClips[CORE_C - CORE_A] = clip;
            Log::Info("[ZARN3D] MXDOWN -> khe loi C, clip {} s",
                      Format::Number(clip->length, "0.000"));
        }
    }
}

void AdvApplyAtLoad(HeroClips& clips, const std::string& code) {
    const auto nameOf = [](const Clip& clip) { return clip->Name(); };
    std::ranges::stable_sort(clips.advAtk, {}, nameOf);
    std::ranges::stable_sort(clips.advSk, {}, nameOf);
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

}  // namespace

HeroClips HeroClips::Load(const std::string& code) {
    HeroClips clips = Sort(ZARN_Res::LoadAll<AnimationClip>(HeroModels::RES(code)), code);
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
    return std::ranges::count(codes, code) > 0 ? FirstEnding("ZARN_BF/SECT_IDLE_F", "IDLE")
                                               : nullptr;
}

float HeroClips::WALK_STRIDE_M(std::string_view code) {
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
    return MeasureIn(path, "stride").value_or(0);
}

float HeroClips::Len(int slot) const {
    return slots.at(slot) ? std::max(slots.at(slot)->length, 0.001f) : 1;
}

}  // namespace Orvessa::Keepwright
