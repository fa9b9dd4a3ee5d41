/*
 * Carries a cast from its release to the last damage number. BeginCast clears the previous cast,
 * Aim sets the strip and Expect queues the confirmed targets; Sk24Release then stamps the time
 * from which ShowDueHits counts. A hit leaves the queue once the wave has flown its share of the
 * strip, and goes on to its contact, reaction, sound and number. BeginCast has to come before
 * Expect, whose queue it empties, and Aim before ShowDueHits, which places the hits along the
 * strip. Sounds take the mixer's path or fall back to plain clips.
 */
#include "heroes/crescent/crescent_strike.hpp"

#include "core/format.hpp"
#include "core/strings.hpp"
#include "effects/numbers/damage_feedback.hpp"
#include "effects/profiles.hpp"
#include "effects/vfx.hpp"
#include "engine/scene/time.hpp"
#include "heroes/crescent/crescent_log.hpp"
#include "heroes/crescent/crescent_waves.hpp"
#include "heroes/crescent/edge_lift_wave.hpp"
#include "heroes/look/hero_look.hpp"
#include "heroes/room_effects/wow_layer.hpp"
#include "heroes/signals.hpp"
#include "services/audio/audio_mix.hpp"
#include "services/audio/music.hpp"
#include "services/audio/skill_audio.hpp"

namespace Orvessa::Keepwright {

// ---- CrescentSounds

namespace {

constexpr int kPlayers = 8;
constexpr float kEventVolume = 0.85f;
constexpr float kDuckSeconds = 0.7f;
constexpr float kHeroMomentSeconds = 6;

}  // namespace

void CrescentSounds::Sk24Sfx(const std::string& name, float volume) {
    if (!isOn_) {
        return;
    }
    Sk24Ev(rig_, fmt::format("SFX {} {}", name, Format::Number(volume, "0.00")));
    // A name is remapped only while the mixer is on. With no event for it, the sound falls through
    // to the plain clips below.
    if (const auto event = ZARN_AudioMix::On() ? ZARN_AudioMix::RemapSk24(name) : std::nullopt) {
        PlayEvent(*event, volume);
        return;
    }
    if (!skAud_) {
        skAud_.emplace(Node::Create("~SK24_Audio", rig_.host), kPlayers, ZarnBus::Skills);
    }
    skAud_->Play(name, volume);
}

void CrescentSounds::PlayEvent(const std::string& event, float volume) const {
    const bool isImpact = Strings::Contains(event, "impact");
    ZARN_SkillAudio::OfHero(
        rig_.figure, event,
        {.at = rig_.Position(),
         .priority = isImpact ? ZarnPrio::PlayerHitConfirm : ZarnPrio::PlayerAction,
         .volume = volume * kEventVolume});
    // The commit alone adds a second sound, 0.04 s behind the first, and lowers the music for it.
    if (event == "sk24_commit" && ZARN_SkillAudio::On()) {
        ZARN_SkillAudio::OfHero(rig_.figure, "sl_temple",
                                {.at = rig_.Position(), .volume = 0.32f, .delay = 0.04f});
        ZARN_Music::Duck(kDuckSeconds);
        ZARN_Music::HeroMoment(kHeroMomentSeconds);
    }
}

// ---- CrescentStrike

namespace {

constexpr float kPeelsAt = 0.6f;  ///< of the way from the blade's middle to its tip

std::unique_ptr<CrescentWave> MakeWave(HeroRig& rig, const CrescentOptions& options) {
    if (options.PROD24()) {
        return std::make_unique<EdgeLiftWave>(rig);
    }
    if (options.SK24VFX == 2) {
        return std::make_unique<StreakWave>(rig);
    }
    return std::make_unique<BasicWave>(rig);
}

std::string Hundredths(float value) {
    return Format::Number(value, "0.00");
}

}  // namespace

// The options and sounds are kept by reference and must outlive the strike. The kind of wave is
// settled here, and the one wave object serves every cast.
CrescentStrike::CrescentStrike(HeroRig& rig, const CrescentOptions& options, CrescentSounds& sounds)
    : rig_(rig), options_(options), sounds_(sounds), wave_(MakeWave(rig, options)) {}

// Hits still waiting from the last cast are dropped here, with neither an impact nor a number.
void CrescentStrike::BeginCast() {
    sk24RelTime_.reset();
    pendingHits_.clear();
    shownHits_.clear();
}

void CrescentStrike::Aim(Vec3 origin, Vec3 end) {
    sk24Origin_ = origin;
    sk24End_ = end;
}

// The position is taken now, so the hit's timing and its number stay put if the target moves or
// disappears before the wave arrives. Targets that are already gone are left out.
void CrescentStrike::Expect(std::span<const CrescentTarget> targets, float damage) {
    for (const CrescentTarget& target : targets) {
        if (target.obj) {
            pendingHits_.push_back({.target = target,
                                    .pos = target.obj->Position(),
                                    .dmg = damage,
                                    .confirmT = Time::Now()});
        }
    }
}

// Hits confirmed by now are passed to the room's effects. Those that come later miss that call,
// but ShowDueHits still shows them, since it reads the queue anew each time.
void CrescentStrike::Sk24Release(Vec3 prevTipRoom) {
    sk24RelTime_ = Time::Now();
    ++CrescentStats::Sk24Releases;
    CrescentEvents::stageReached.Raise("SK24_RELEASE");
    if (const Handle<ZARN_WeaponEnergy> energy = rig_.layers.look->WpnEnergy) {
        energy->Release(/*cap=*/1);
    }
    std::vector<Vec3> targets;
    std::ranges::transform(pendingHits_, std::back_inserter(targets), &PHit::pos);
    rig_.layers.wow->WowRelease(
        {.origin = sk24Origin_, .end = sk24End_, .flight = wave_->SkFlight(), .targets = targets});
    const WaveLaunch launch = Launch(prevTipRoom);
    Sk24Ev(rig_, fmt::format("RELEASE mid=({}, {}, {}) swing=({}, {})", Hundredths(launch.mid.x),
                             Hundredths(launch.mid.y), Hundredths(launch.mid.z),
                             Hundredths(launch.swing.x), Hundredths(launch.swing.y)));
    CrescentEvents::peeled.Raise(Lerp(launch.mid, launch.tip, kPeelsAt), rig_.action.sk24Face);
    sounds_.Sk24Sfx("TEMP_PROC_energy_release", 1);
    // Without this layer no wave is launched, but the release time is set and the hits still wait
    // for the wave's flight time.
    if (options_.SkL("proj")) {
        wave_->Release(launch);
    }
}

std::optional<float> CrescentStrike::SinceRelease() const {
    return sk24RelTime_ ? std::optional(Time::Now() - *sk24RelTime_) : std::nullopt;
}

// Each hit waits for its share of the flight, measured along the strip. On a strip 10 long with a
// flight of 0.5 s, a target 4 along has a dot product of 40, and 40 / 100 gives 0.4, so it is due
// 0.2 s after the release. Clamping makes a target behind the origin due at once, and one past the
// end due when the flight ends.
void CrescentStrike::ShowDueHits() {
    constexpr float kShortestStrip = 0.01f;
    const std::optional<float> flown = SinceRelease();
    if (!flown) {
        return;
    }
    // The lower bound avoids dividing by zero when the strip has no length. The dot product is
    // then zero too, so every hit is due at once.
    const float length = std::max(Length(Travel()), kShortestStrip);
    // Going backwards lets the erase below shift only entries that were already visited. Of hits
    // due in the same call, the one queued last is therefore shown first.
    for (int index = Count(pendingHits_) - 1; index >= 0; --index) {
        // A copy, because it is still used after its entry has been erased.
        const PHit hit = pendingHits_[index];
        const float along = Clamp01(Dot(hit.pos - sk24Origin_, Travel()) / (length * length));
        if (*flown < wave_->SkFlight() * along) {
            continue;
        }
        pendingHits_.erase(pendingHits_.begin() + index);
        if (hit.target.obj) {
            Sk24Impact(hit);
        }
        // A target that the blow has killed is gone before the wave comes, but its damage counts.
        ShowNumber(hit);
    }
}

// The wave follows the blade only until the release. It is ticked regardless of the skill, so it
// can fly on after the swing has ended.
void CrescentStrike::Tick(float dt) {
    if (rig_.action.Sk24Active() && !sk24RelTime_) {
        wave_->FollowBlade();
    }
    wave_->Tick(dt);
}

// Gathers the blade's middle and tip in world space, with the hero's position standing in for a
// missing middle and the middle for a missing tip.
WaveLaunch CrescentStrike::Launch(Vec3 prevTipRoom) const {
    constexpr float kReachWithoutStrip = 3;
    constexpr float kShortestSwing = 1e-4f;
    const HeroMarks& marks = rig_.marks;
    WaveLaunch launch;
    launch.mid = marks.mMid ? rig_.RoomToWorld(marks.mMid->Position()) : rig_.Position();
    launch.tip = marks.mTip ? rig_.RoomToWorld(marks.mTip->Position()) : launch.mid;
    const Vec2 swing(launch.tip - rig_.RoomToWorld(prevTipRoom));
    // A tip that has hardly moved gives no direction to normalize, so the swing then keeps its
    // default.
    if (marks.mTip && Length(swing) >= kShortestSwing) {
        launch.swing = Vec3(Normalized(swing), 0);
    }
    const Vec3 ahead(Normalized(rig_.action.sk24Face) * kReachWithoutStrip, 0);
    // Without a known strip, the wave heads 3 units from the blade's middle the way the hero
    // faces. Either end is then raised to flying height.
    const Vec3 end = Length(sk24End_) >= kNoLength ? sk24End_ : launch.mid + ahead;
    launch.end = end + kUp * (CrescentWave::kFlyingHeight * ZARN_Vfx::CharH());
    return launch;
}

// The target must still exist, which ShowDueHits checks before it calls this. The order counts the
// different targets shown in this cast, this one included; the first gets the stronger energy and
// sound.
void CrescentStrike::Sk24Impact(const PHit& hit) {
    const Handle<Node> target = hit.target.obj;
    ++CrescentStats::Sk24Impacts;
    shownHits_.insert(target);
    const int order = Count(shownHits_);
    const bool isFirst = order == 1;
    if (isFirst) {
        CrescentEvents::stageReached.Raise("SK24_CONTACT");
    }
    if (const Handle<ZARN_WeaponEnergy> energy = rig_.layers.look->WpnEnergy) {
        energy->Impact(/*cap=*/isFirst ? 0.8f : 0.5f);
    }
    rig_.layers.wow->WowImpact(target, order);
    Sk24Ev(rig_, fmt::format("EV SK24_TARGET_CONTACT #{}", order));
    CrescentEvents::struck.Raise(target->Position(), isFirst);
    Sk24Ev(rig_, fmt::format("IMPACT {} {} tre {}s so voi server",
                             hit.target.master ? "TUONG_THU" : "CONG_TRINH", target->Name(),
                             Hundredths(Time::Now() - hit.confirmT)));
    ShowOnTarget(hit, isFirst);
}

// Without the crescent's profile, the contact, the reaction and the sound are all left out.
void CrescentStrike::ShowOnTarget(const PHit& hit, bool isFirst) {
    constexpr float kTallestBuilding = 1.4f;  // character heights
    constexpr Color kHitFlash{1, 0.92f, 0.7f, 0.85f};
    const VfxProfile profile = ZARN_VfxDB::Get(kCrescentProfile);
    if (!profile) {
        return;
    }
    const bool master = hit.target.master;
    const float unit = ZARN_Vfx::CharH();
    const Handle<ZARN_VfxHost> host = ZARN_VfxHost::Of(hit.target.obj);
    if (!master) {
        host->isBuilding = true;
        // Caps the height that the effects use: a building 3 characters tall counts as 1.4, while
        // one of 1 keeps its height.
        host->height = std::min(host->height, kTallestBuilding * unit);
    }
    const Vec3 away = host->Feet() - sk24Origin_;
    if (options_.SkL("impact")) {
        wave_->Contact(
            {.host = host, .master = master, .isFirst = isFirst, .travel = Travel(), .away = away});
    }
    // Buildings flash but are not pushed, as their knock is zero.
    if (options_.SkL("react")) {
        host->HitReact({.color = kHitFlash,
                        .flash = master ? 0.12f : 0.1f,
                        .direction = away,
                        .knock = master ? profile->hitReaction.knock * unit : 0});
    }
    SoundImpact(master, isFirst);
}

// Works from the stored position and damage, never from the target itself, so it can follow a
// target that is gone. Zero damage shows no number.
void CrescentStrike::ShowNumber(const PHit& hit) const {
    constexpr float kGeneralNumberDrop = 0.3f;
    if (options_.SkL("impact") && hit.dmg > 0 && ZARN_VfxDB::Get(kCrescentProfile)) {
        const float drop = hit.target.master ? kGeneralNumberDrop : 0;
        ZARN_DamageFeedback::Hit(ZARN_DamageFeedback::Kind::Skill, hit.pos - kUp * drop, hit.dmg);
    }
}

// Hits that land close together share one sound. With hits at 0, 0.03 and 0.07 s, the first and
// third are heard, because a skipped hit does not restart the gap.
void CrescentStrike::SoundImpact(bool onGeneral, bool isFirst) {
    constexpr float kImpactSoundGap = 0.06f;
    if (Time::Now() - skLastImpactSfx_ >= kImpactSoundGap) {
        skLastImpactSfx_ = Time::Now();
        sounds_.Sk24Sfx(onGeneral ? "TEMP_PROC_impact_general" : "TEMP_PROC_impact_building",
                        isFirst ? 0.9f : 0.5f);
    }
}

}  // namespace Orvessa::Keepwright
