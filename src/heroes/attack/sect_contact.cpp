/*
 * Follows the attack clip of a sect hero and sets off what belongs to the moment its blow lands.
 * SectAttackTick takes the play time and splits by sect: the spear raises its timed events and a
 * flash at the tip, the others sound the blow, raise a named event and release the held damage
 * numbers. Flags make a contact count once, and a time near zero arms them again, so the tick has
 * to see the start of each swing. The numbers have a queue of their own, with a time limit for
 * blows that never land.
 */
#include "heroes/attack/sect_contact.hpp"

#include <map>

#include "core/format.hpp"
#include "core/log.hpp"
#include "core/numbers.hpp"
#include "core/unicode.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/attack_chain.hpp"
#include "heroes/attack/skill_release.hpp"
#include "heroes/figure/char_3d.hpp"
#include "heroes/figure/hero_models.hpp"
#include "heroes/figure/hero_rig.hpp"
#include "heroes/signals.hpp"
#include "services/audio/audio_mix.hpp"
#include "services/audio/skill_audio.hpp"
#include "sim/battle.hpp"
#include "stage/room.hpp"

namespace Orvessa::Keepwright {

// ---- TvEvents

namespace {

struct Event {
    std::string_view name;
    float time = 0;
};

// Each row must be in order of time, as TvqEventTick stops at the first event still to come.
const std::map<std::string_view, std::vector<Event>> TVQ_EV = {
    {"ATTACK", {{"TV_ATTACK_RELEASE", 0.3f}, {"TV_ATTACK_CONTACT", 0.5f}}},
    {"ATTACK2", {{"TV_SWEEP_RELEASE", 0.13333334f}, {"TV_SWEEP_CONTACT", 0.26666668f}}},
    {"ATTACK3", {{"TV_LIFT_RELEASE", 0.06666667f}, {"TV_LIFT_CONTACT", 0.29f}}},
    {"SK_TV_38",
     {{"TV_HOIPHONG_RELEASE1", 0.26666668f},
      {"TV_HOIPHONG_HIT1", 0.46666667f},
      {"TV_HOIPHONG_RELEASE2", 1.28f},
      {"TV_HOIPHONG_HIT2", 1.5133334f}}},
    {"SK_TV_41", {{"TV_DOANHON_LOAD", 0.033333335f}, {"TV_DOANHON_RELEASE", 0.43333334f}}},
    {"SK_TV_823", {{"TV_BONLOI_DASH_START", 0.016666668f}, {"TV_BONLOI_CONTACT", 0.5f}}},
    {"SK_TV_46", {{"TV_CHIENY_RAISE", 1.0f}}},
};

}  // namespace

std::vector<std::string_view> TvEvents::TvqEventTick(const Ref<AnimationClip>& clip, float time) {
    if (!clip) {
        return {};
    }
    // The same clip played again is known only by its time being back near zero. A jump back to a
    // later point keeps the cursor, so events already given out do not come twice.
    if (clip != tvqEvClip_ || time < 1e-4f) {
        tvqEvClip_ = clip;
        tvqEvNext_ = 0;
    }
    const auto listed = TVQ_EV.find(ShortName(clip));
    if (listed == TVQ_EV.end()) {
        return {};
    }
    const std::vector<Event>& events = listed->second;
    std::vector<std::string_view> due;
    // A loop, as one long frame may pass several events: ATTACK2 going from 0.1 s to 0.3 s yields
    // both release and contact.
    while (InRange(tvqEvNext_, events) && time >= events[tvqEvNext_].time) {
        due.push_back(events[tvqEvNext_++].name);
        TvqLastEvent = due.back();
        ++TvqEvents;
        Log::Info("[TVQEV] {} t={:.2f} clip={} frame={}", due.back(), time, ShortName(clip),
                  Time::FrameCount());
    }
    return due;
}

// ---- SectContact

namespace {

constexpr float SECT_CONTACT_FRAC = 0.42f;
constexpr float NMH_HIT_A_S = 0.7f;
constexpr float NMH_HIT_B_S = 0.36666667f;
/// A further thrust plays again from here, just before its contact.
constexpr float TV_TWIN_REWIND_S = 0.36666667f;

struct NamedContact {
    std::string_view clipEnding;
    float time = 0;
    std::string_view event;
};

// The order of the rows does not matter, since a name ending in "NMH_ATTACK2" does not end in
// "NMH_ATTACK". Matching the ending lets a name carry any prefix.
constexpr NamedContact kNamedContacts[] = {
    {.clipEnding = "NMH_ATTACK", .time = NMH_HIT_A_S, .event = "NM_NORMAL_HIT_A"},
    {.clipEnding = "NMH_ATTACK2", .time = NMH_HIT_B_S, .event = "NM_NORMAL_HIT_B"},
};

const NamedContact* NamedContactOf(const Clip& clip) {
    const std::string name = Unicode::ToUpper(clip->Name());
    const auto found = std::ranges::find_if(
        kNamedContacts, [&](const NamedContact& row) { return name.ends_with(row.clipEnding); });
    return found == std::end(kNamedContacts) ? nullptr : found;
}

/// The shots of a ranged hero sound by themselves.
bool ShootsAudibly(const HeroRig& rig) {
    // Without a simulated unit the answer is false, so SoundBlow does not hold its sound back on
    // this account.
    const Sim::Unit* unit = rig.SimUnit();
    return unit && unit->unit.rangedSpeed > 0 && ZARN_SkillAudio::Has(unit->unit.zarnBasicVfx);
}

/// In raids and their replays. Rooms let a blow sound as it strikes, for whoever walks on ends the
/// swing before its contact. Skills and the sabre's slices have sounds of their own.
void SoundBlow(const HeroRig& rig) {
    constexpr float kVolume = 0.8f;
    if (rig.IsSect() && rig.IsHero() && !Stage::room.inWorld &&
        !rig.layers.skills->PlaysSkillClip() && !ShootsAudibly(rig)) {
        ZARN_AudioMix::Event("sl_swing_light", rig.Position(), ZarnPrio::ImportantImpact, kVolume);
    }
}

}  // namespace

SectContact::SectContact(HeroRig& rig)
    : rig_(rig), raisesEvents_(HeroSwitches::TVQ()), spear_(rig.model) {}

// A clip without a row lands at a share of its length: one of 1.5 s at 0.63 s. The clip must not
// be null, which SectGenericContact checks first.
float SectContact::NmhContactS(const Clip& clip) {
    const NamedContact* named = NamedContactOf(clip);
    return named ? named->time : SECT_CONTACT_FRAC * clip->length;
}

void SectContact::SectAttackTick(float time) {
    if (rig_.sect.isSpearman) {
        SpearContact(time);
    } else {
        SectGenericContact(time);
    }
}

// True from the start of a swing to its contact. Only SectGenericContact sets the flag, so for a
// spearman this stays true as long as the attack slot plays.
bool SectContact::SectAttacking() const {
    return rig_.action.PlaysAttackSlot() && !sectGenDone_;
}

void SectContact::SectGenericContact(float time) {
    if (time < kFirstFrame) {
        sectGenDone_ = false;
    }
    const Clip clip = rig_.clips.slots[HeroSlot::ATTACK];
    // The first tick at or past the contact passes here, however late it comes, and the flag turns
    // away the rest of the swing.
    if (sectGenDone_ || !clip || time < NmhContactS(clip)) {
        return;
    }
    sectGenDone_ = true;
    SoundBlow(rig_);
    if (rig_.IsHero()) {
        NmhEvent(clip);
        SectNumbers::OnContact(ShortName(clip));
    }
}

void SectContact::NmhEvent(const Clip& clip) const {
    constexpr int kMostLogs = 60;
    const NamedContact* named = NamedContactOf(clip);
    if (!named) {
        return;
    }
    NmhLastEvent = named->event;
    if (++NmhEvents < kMostLogs) {
        Log::Info("[NMEV] {} t={:.2f} frame={}", named->event, rig_.action.atkT,
                  Time::FrameCount());
    }
}

void SectContact::SpearContact(float time) {
    const Clip clip = rig_.clips.slots[HeroSlot::ATTACK];
    if (raisesEvents_) {
        // Events are raised apart from the contact below, and a rewind for a further thrust does
        // not repeat them.
        for (const std::string_view event : events_.TvqEventTick(clip, time)) {
            AttackEvents::spearEvent.Raise(rig_, event);
        }
    }
    if (time < kFirstFrame) {
        tvFlashDone_ = false;
        AttackEvents::spearClipStarted.Raise(rig_);
        Log::Info("[SECTFX] ATK start clip={} frame={}",
                  clip ? fmt::format("{} {:.2f}", clip->Name(), clip->length) : "NULL",
                  Time::FrameCount());
    }
    if (tvFlashDone_ || time < rig_.layers.chain->SectContactS()) {
        return;
    }
    // Kept from before the count goes down: the last thrust of a skill leaves 0, and would
    // otherwise pass for a normal attack, which has its sound and is not marked as a skill's.
    const int twin = tvTwinLeft;
    if (twin == 0) {
        SoundBlow(rig_);
    }
    // With 3 left, the contact leaves 2 and rewinds, the next leaves 1 and rewinds, and the third
    // leaves 0 and ends it: three flashes in one swing. A normal attack starts from 0, stays there
    // and is done at its first contact.
    tvTwinLeft = std::max(twin - 1, 0);
    tvFlashDone_ = tvTwinLeft == 0;
    if (!tvFlashDone_) {
        rig_.action.atkT = TV_TWIN_REWIND_S;
    }
    FlashTip(time, twin > 0);
}

void SectContact::FlashTip(float time, bool isOfSkill) {
    constexpr float kAhead = 0.2f;  // metres
    const std::optional<SpearTip> tip = SpearTipRoom();
    if (!tip) {
        Log::Info("[SECTFX] khong tim thay mui giao (spear={} hand={})",
                  Format::Bool(static_cast<bool>(spear_.RndBlade())),
                  Format::Bool(static_cast<bool>(rig_.FindT("RightHand"))));
        return;
    }
    Log::Info("[SECTFX] CHAM t={:.2f}", time);
    const Vec3 shown = rig_.RoomToWorld(tip->point);
    // The direction is the difference of two converted points, so it turns with the room's
    // mapping. Its length is that of the 0.2 m step after conversion, not 1.
    AttackEvents::spearStruck.Raise(
        {.tip = shown,
         .direction = rig_.RoomToWorld(tip->point + tip->direction * kAhead) - shown,
         .isOfSkill = isOfSkill});
}

std::optional<SectContact::SpearTip> SectContact::SpearTipRoom() {
    // The rig is checked before the blade is measured, and a missing blade gives no tip, which
    // FlashTip logs instead of raising the event.
    const std::optional<BladeEnds> ends = rig_.IsAlive() ? spear_.RndBladeRoom() : std::nullopt;
    if (!ends) {
        return std::nullopt;
    }
    return SpearTip{.point = ends->tip, .direction = Normalized(ends->tip - ends->butt)};
}

// ---- SectNumbers

namespace SectNumbers {
namespace {

// Before the first contact, and after Clear, this keeps numbers from counting as just after a
// blow: at time 0 it gives an age of 9 s, against a limit of 0.6 s.
constexpr float kNever = -9;

HeldNumbers sectNumQ;
float sectLastContact = kNever;

void SectReleaseNums(bool contact) {
    (contact ? SectNumOnContact : SectNumTimeout) += sectNumQ.Size();
    sectNumQ.Release([](const HeldNumbers::Show& show, float) { show(); });
}

/// Seconds for which a number waits for an attack that is under way.
float LongestHold(const HeroRig& rig) {
    return rig.sect.hasSecondMotion && HeroSwitches::NmMotion2() ? 1 : 0.75f;
}

}  // namespace

bool SectDeferNum(const HeldNumbers::Show& show) {
    constexpr float kJustAfter = 0.6f;
    constexpr int kMostLogs = 24;
    const Handle<ZARN_Char3D> hero = ZARN_Char3D::Hero();
    // The spear's contact never calls OnContact, so its numbers would only leave this queue by
    // running out of time.
    if (!hero || !hero->Rig().IsSect() || hero->Rig().sect.isSpearman) {
        return false;
    }
    const float sinceContact = Time::Now() - sectLastContact;
    // A number that comes shortly after the blow belongs to one already seen, so it is shown at
    // once instead of waiting for the next.
    if (sinceContact < kJustAfter) {
        ++SectNumJustAfter;
        show();
        return true;
    }
    if (++SectNumQueued <= kMostLogs) {
        Log::Info("[SECTNUM] giu so | {} | tu cham truoc {:.2f} s | t={:.2f}",
                  hero->Layers().chain->TvAtkDebug(), sinceContact, Time::Now());
    }
    sectNumQ.Hold(show);
    return true;
}

bool SectDeferExtra(const HeldNumbers::Show& show) {
    return sectNumQ.HoldExtra(show);
}

void OnContact(std::string_view clipName) {
    constexpr int kMostLogs = 40;
    // The limit counts released numbers, not contacts, so blows that land with an empty queue do
    // not use it up.
    if (SectNumOnContact + SectNumTimeout < kMostLogs) {
        Log::Info("[SECTNUM] CHAM clip={} t={:.2f} hang {}", clipName, Time::Now(),
                  sectNumQ.Size());
    }
    sectLastContact = Time::Now();
    SectReleaseNums(/*contact=*/true);
}

void SectNumTick() {
    constexpr float kHoldWithoutAttack = 0.3f;
    if (sectNumQ.Size() == 0) {
        return;
    }
    const Handle<ZARN_Char3D> hero = ZARN_Char3D::Hero();
    const bool attacks = hero && hero->Layers().sectContact->SectAttacking();
    // One overdue number releases all of them, younger ones too. The contact time is left alone,
    // so a number that comes after such a release is held again rather than shown as just after a
    // blow.
    if (sectNumQ.OldestAge() > (attacks ? LongestHold(hero->Rig()) : kHoldWithoutAttack)) {
        SectNumNoClip += attacks ? 0 : 1;
        SectReleaseNums(/*contact=*/false);
    }
}

void Clear() {
    sectNumQ.Clear();
    sectLastContact = kNever;
}

}  // namespace SectNumbers

}  // namespace Orvessa::Keepwright
