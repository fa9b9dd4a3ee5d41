/*
 * Runs the parts of the slice layer from one SliceTick a frame. It reads the attack time, rolls
 * the weapon, prepares the target, plays the due sounds and takes each hit through swing, contact
 * and end of hold, then ticks the trail, the contact and the feet. The roll comes before the tip's
 * velocity is measured, so that the velocity includes it. Flags in each hit let a step happen once
 * in an attack, until Rearm.
 */
#include "heroes/blade/slice/slice_layer.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "core/strings.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/modular/mx_options.hpp"
#include "heroes/blade/foot_ik.hpp"
#include "heroes/blade/trace_log.hpp"
#include "heroes/look/hero_look.hpp"
#include "services/audio/audio_mix.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kPlayers = 10;
constexpr float kImpactVolume = 0.85f;
constexpr float kActionVolume = 0.75f;

void PlayEvent(const std::string& event, float volume, Vec3 at) {
    const bool isImpact = Strings::Contains(event, "impact");
    ZARN_AudioMix::Event(event, at, isImpact ? ZarnPrio::PlayerHitConfirm : ZarnPrio::PlayerAction,
                         volume * (isImpact ? kImpactVolume : kActionVolume), /*delay=*/0,
                         /*screen=*/true);
}

constexpr float kFootfallVolume = 0.8f;
/// A plain swing charges the weapon for so many seconds, and to less than a skill does.
constexpr float kChargeSeconds = 0.3f;
constexpr float ENERGY_CAP_NORMAL = 0.45f;

// Null when the figure has no weapon energy or MX_ENERGY_OK refuses it; AdvanceHit then neither
// charges nor releases.
Handle<ZARN_WeaponEnergy> EnergyOf(const HeroRig& rig) {
    const Handle<ZARN_WeaponEnergy> energy = rig.layers.look->WpnEnergy;
    return energy && MxOptions::MX_ENERGY_OK() ? energy : nullptr;
}

}  // namespace

void SliceSounds::Setup(Handle<Node> room) {
    slAud_.emplace(Node::Create("~SLICE_Audio", room), kPlayers, ZarnBus::Combat);
}

void SliceSounds::PlaySfx(const std::string& name, float volume, Vec3 at, float attackTime) {
    SliceCsv.AppendLine(fmt::format("#SFX,{},{},{},{}", Format::Number(attackTime, "0.000"), name,
                                    Format::Number(volume, "0.00"),
                                    Format::Number(Time::Now(), "0.000")));
    // Without an event the name is played as a plain clip. An event that is present but empty
    // plays nothing, not even the clip.
    const auto event = ZARN_AudioMix::On() ? ZARN_AudioMix::Remap(name) : std::nullopt;
    if (!event) {
        if (slAud_ && !slAud_->Play(name, volume)) {
            Log::Info("[ZARN3D] SLICE thieu am {}", name);
        }
    } else if (!event->empty()) {
        PlayEvent(*event, volume, at);
    }
}

// SliceTarget keeps a reference to swing_ and already reads it in its constructor, so swing_ must
// stay declared before target_.
SliceLayer::SliceLayer(HeroRig& rig)
    : rig_(rig), swing_(rig), trail_(swing_), target_(swing_), contact_(swing_, target_) {
    if (SL("audio")) {
        sounds_.Setup(rig.room.GetNode());
    }
}

void SliceLayer::SliceTick(float dt) {
    SliceFrame frame{.dt = dt, .time = rig_.CoreT(), .previousTime = slPrevT_};
    slPrevT_ = frame.time;
    swing_.ApplyRoll(swing_.RollW(frame.time));
    // A time that runs backward, say from 0.62 to 0.03, means that a new attack followed the last
    // without an idle frame. Without this test its hits would still count as done.
    if (frame.IsAttacking() && (frame.previousTime < 0 || frame.time < frame.previousTime)) {
        Rearm();
    }
    target_.Prepare(frame);
    frame.tipVelocity = TakeTipVelocity(dt);

    if (frame.IsAttacking()) {
        frame.inHold = swing_.events.InHold(frame.time);
        PlayDueSounds(frame.time);
        for (SlHit& hit : swing_.events.slHits) {
            AdvanceHit(hit, frame);
        }
    }
    trail_.TrailTick(frame);
    contact_.Tick(frame);
    FollowFeet(frame.time);
    if (frame.IsAttacking()) {
        LogRow(frame);
    }
}

void SliceLayer::PlaySfx(const std::string& name, float volume) {
    sounds_.PlaySfx(name, volume, rig_.Position(), rig_.action.atkT);
}

void SliceLayer::Rearm() {
    swing_.events.Rearm();
    trail_.Rearm();
    if (IZarnHitTarget* target = target_.Get()) {
        target->ClearMarks();
    }
}

// The first call has no earlier position and takes the present one, which gives 0 instead of a
// leap from the origin. The position is stored on each call, so call this once a frame, with a dt
// that is not 0.
Vec3 SliceLayer::TakeTipVelocity(float dt) {
    const Vec3 tip = rig_.marks.mTip ? rig_.marks.mTip->Position() : Vec3(0);
    return (tip - std::exchange(slPrevTip_, tip).value_or(tip)) / dt;
}

void SliceLayer::PlayDueSounds(float time) {
    if (SL("audio")) {
        for (const SlSfx& sound : swing_.events.TakeSounds(time)) {
            PlaySfx(sound.n, sound.v);
        }
    }
}

void SliceLayer::AdvanceHit(SlHit& hit, const SliceFrame& frame) {
    // The time is tested first, so the flag is set only once the moment has come. A long frame can
    // pass several moments: with a swing at 0.10, a contact at 0.20 and a hold end at 0.25, a step
    // from 0.08 to 0.30 runs all three, in that order.
    const auto reaches = [&frame](float moment, bool& done) {
        return frame.time >= moment && !std::exchange(done, true);
    };
    if (reaches(hit.swing, hit.swingDone)) {
        LogSliceEvent(frame.time, hit.Name() + "_SWING_START");
    }
    const Handle<ZARN_WeaponEnergy> energy = EnergyOf(rig_);
    // Runs from 0 to 1 over the last 0.3 s before the contact: for a contact at 0.5 it is 0 at 0.2
    // and 0.5 at 0.35. The contact itself is left to Release.
    const float charge = 1 - (hit.contact - frame.time) / kChargeSeconds;
    if (energy && !hit.fired && charge >= 0 && charge < 1) {
        energy->Charge(charge, ENERGY_CAP_NORMAL);
    }
    if (reaches(hit.contact, hit.fired)) {
        ++SlVisualContacts;
        contact_.OnContact(hit, frame.tipVelocity);
        if (energy) {
            energy->Release(ENERGY_CAP_NORMAL);
        }
    }
    // Stays below the contact test, so that a frame which skips the whole hold still lands the
    // blow before it ends the hold.
    if (reaches(hit.holdEnd, hit.holdDone)) {
        LogSliceEvent(frame.time, hit.Name() + "_FOLLOW");
        trail_.LogState(hit);
        contact_.OnHoldEnd(hit);
    }
}

// Called between attacks too, when the time is negative. The dust does not depend on the sub-layer
// "audio"; only the sound does.
void SliceLayer::FollowFeet(float time) {
    FootIk& feet = *rig_.layers.footIk;
    feet.TransitionIK(time);
    feet.FeetTick(time, [this, time](std::string_view side, Vec3 onGround) {
        LogSliceEvent(time, "FOOT_PLANT_" + std::string(side));
        if (SL("audio")) {
            PlaySfx("TEMP_PROC_foot_plant", kFootfallVolume);
        }
        contact_.debris.KickUpDust(onGround);
    });
}

// Writes ten columns: time, tip speed, hold, three coordinates for each foot from the room's
// ground, and roll. A missing foot is written as zeros, so that the later columns keep their
// places.
void SliceLayer::LogRow(const SliceFrame& frame) const {
    std::string row = Format::Number(frame.time, "0.000") + "," +
                      Format::Number(Length(frame.tipVelocity), "0.00") +
                      (frame.inHold ? ",1," : ",0,");
    for (const Handle<Node>& foot : {rig_.marks.footL, rig_.marks.footR}) {
        const Vec3 at = foot ? foot->Position() - rig_.RoomGround() : Vec3(0);
        for (const float coordinate : {at.x, at.y, at.z}) {
            row += Format::Number(coordinate, "0.0000") + ",";
        }
    }
    SliceCsv.AppendLine(row + Format::Number(swing_.RollW(frame.time), "0.00"));
}

}  // namespace Orvessa::Keepwright
