/*
 * Drives the hero's plain attack, one SliceTick per frame. The tick builds a single SliceFrame and
 * passes it on: the roll is applied, a new attack is detected, the tip's velocity is measured, due
 * sounds and hits are fired, and only then do trail, contact effects and feet follow. That order
 * matters, because the later steps read the pose, the velocity and the hold flag set by the
 * earlier ones. Outside an attack the trail, the effects and the feet still tick, so that whatever
 * is in the air can run out.
 */
#include "heroes/blade/slice_layer.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "core/strings.hpp"
#include "engine/math/random_points.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/mx_attack.hpp"
#include "heroes/attack/mx_contact.hpp"
#include "heroes/blade/blade_measure.hpp"
#include "heroes/blade/foot_ik.hpp"
#include "heroes/blade/trace_log.hpp"
#include "heroes/figure/hero_models.hpp"
#include "heroes/look/hero_look.hpp"
#include "services/audio/audio_mix.hpp"
#include "services/audio/skill_audio.hpp"

namespace Orvessa::Keepwright {

// ---- SliceTrail

namespace {

// The MX switch outranks the trail mode, so with MX down narrow and wide trails last equally long.
float KeepTime(TrailMode mode) {
    if (HeroSwitches::MX_DOWN()) {
        return 0.12f;
    }
    return mode == TrailMode::Narrow ? 0.08f : 0.1f;
}

}  // namespace

// The MX switch and the accent are read once, here. Changing either later does not restyle a trail
// that already exists.
SliceTrail::SliceTrail(const SliceSwing& swing)
    : swing_(swing),
      rig_(swing.rig),
      isMx_(HeroSwitches::MX_DOWN()),
      accent_(MxOptions::MX_ACCENT()),
      keep_(HasAccent() ? MxAccentKeep(accent_) : KeepTime(swing.options.TRAILMODE)) {
    // An empty ribbon_ is how the other methods know that the trail is off.
    if (!swing.SL("trail")) {
        return;
    }
    const Handle<Node> room = rig_.room.GetNode();
    ribbon_ = MakeRibbon({.name = "~SLICE_Trail", .parent = room, .layer = HeroRoom::LAYER},
                         Material::DefaultSprite());
    if (swing.options.TRAILMODE == TrailMode::WideWithSparks) {
        slSparks_ =
            RoomFx::MakePS(room, {.name = "~SLICE_Sparks", .stretch = true, .gravity = 0.6f});
    }
}

void SliceTrail::TrailTick(const SliceFrame& frame) {
    if (!ribbon_) {
        return;
    }
    // In a hold the samples neither age nor grow in number, yet the mesh is still rebuilt from
    // them, which is why the ribbon stands still instead of vanishing.
    if (!frame.inHold) {
        // Ageing comes before recording because new samples already carry their right age; the
        // other way round they would be a whole frame too old.
        AgeTrail(samples_, frame.dt);
        if (const SlHit* hit = SwingAt(frame.time)) {
            Record(frame, *hit);
        }
    }
    // A strip needs two rows to span any area, so the mesh is emptied rather than left showing the
    // last ribbon.
    if (Count(samples_) < 2) {
        ClearRibbon(*ribbon_);
    } else if (HasAccent()) {
        MxAccentMesh(accent_, samples_, ClearRibbon(*ribbon_));
    } else {
        BuildRibbon(ClearRibbon(*ribbon_));
    }
}

const SlHit* SliceTrail::SwingAt(float time) const {
    const SlHit* found = nullptr;
    for (const SlHit& hit : swing_.events.slHits) {
        const float end = HasAccent() ? hit.contact + 0.02f : hit.follow + 0.05f;
        if (hit.swing <= time && time <= end) {
            found = &hit;
        }
    }
    return found;
}

void SliceTrail::Record(const SliceFrame& frame, const SlHit& hit) {
    constexpr float kSlowest = 1.5f;  // metres a second at the tip
    // With a keep time of 0.1 s, samples of the second hit live 0.12 s.
    constexpr float kLaterHitsLive = 1.2f;
    constexpr float kSparksAbove = 0.75f;  // of full strength
    constexpr int kSparksPerHit = 4;
    const float speed = Length(frame.tipVelocity);
    if (speed <= kSlowest || !rig_.marks.mTip || !rig_.marks.mMid || !rig_.marks.mRoot) {
        return;
    }
    const TrailSample like{
        .strength = isMx_ ? InverseLerp(kSlowest, 6, speed) : InverseLerp(2, 11, speed),
        .life = hit.IsFirst() ? keep_ : keep_ * kLaterHitsLive};
    // These poses are older than the current one, so they must be stored before it.
    RecordBetweenFrames(frame, like);
    if (slSparks_ && like.strength > kSparksAbove && slSparkN_ < kSparksPerHit * (hit.idx + 1)) {
        ThrowSpark(frame.tipVelocity);
    }
    RecordPose(like);
}

void SliceTrail::RecordBetweenFrames(const SliceFrame& frame, TrailSample like) {
    constexpr float kRounding = 0.0001f;
    // Poses in between make sense only if the clock has run through the whole frame. At time 0.50
    // with a dt of 0.02 but a previous time of 0.49, looking back would reach 0.48, before the
    // last frame, so nothing is added. The tolerance absorbs rounding.
    if (frame.previousTime < 0 || frame.time - frame.dt < frame.previousTime - kRounding) {
        return;
    }
    PosePeek peek(rig_);
    for (const float thirds : {2.0f, 1.0f}) {
        like.age = frame.dt * thirds / 3;
        const float time = frame.time - like.age;
        if (!swing_.events.InHold(time)) {
            peek.ShowSequence(time);
            // The roll on the rig belongs to the frame's own time, so it has to be applied anew
            // for each moment looked at.
            swing_.ApplyRoll(swing_.RollW(time));
            RecordPose(like);
        }
    }
}

void SliceTrail::RecordPose(TrailSample like) {
    const float bladeShare = Lerp(0.12f, 0.26f, like.strength);
    like.tip = rig_.marks.mTip->Position();
    like.inner = Lerp(like.tip, rig_.marks.mRoot->Position(), bladeShare);
    samples_.push_back(like);
}

void SliceTrail::ThrowSpark(Vec3 tipVelocity) {
    Random& random = Random::Shared();
    slSparks_->Emit(
        {.position = rig_.marks.mTip->Position(),
         .velocity = Normalized(tipVelocity) * random.Range(1.2f, 2.2f) + 0.4f * RandomInSphere(),
         .life = random.Range(0.1f, 0.18f),
         .size = random.Range(0.02f, 0.035f),
         .color = Color{1, 0.88f, 0.6f, 0.9f}});
    ++slSparkN_;
}

void SliceTrail::BuildRibbon(MeshData& mesh) const {
    constexpr int kRowsPerSample = 4;
    constexpr Color kEdge{1, 0.97f, 0.9f};
    constexpr Color kNarrowInside{0.95f, 0.85f, 0.62f, 0};
    constexpr Color kWideMiddle{0.92f, 0.8f, 0.54f};
    constexpr Color kWideInside{0.84f, 0.66f, 0.38f, 0};
    RibbonBuilder strip(mesh, RibbonSides::Both);
    for (const TrailRow& row : SmoothTrail(samples_, kRowsPerSample)) {
        const float alpha = std::pow(row.Freshness(), 1.6f) * Lerp(0.35f, 0.95f, row.strength);
        const RibbonVertex edge{row.tip, kEdge.WithAlpha(alpha)};
        if (swing_.options.TRAILMODE == TrailMode::Narrow) {
            strip.Row({edge, {row.Across(0.45f), kNarrowInside}});
        } else {
            strip.Row({edge,
                       {row.Across(0.22f), kWideMiddle.WithAlpha(0.45f * alpha)},
                       {row.inner, kWideInside}});
        }
    }
}

void SliceTrail::LogState(const SlHit& hit) const {
    if (!ribbon_) {
        return;
    }
    const Bounds& bounds = ribbon_->mesh->LocalBounds();
    Log::Info(
        "[ZARN3D] SLICE TRAIL dbg hit {} mau {} dinh {} bounds {} +-{} layer {} enabled {} tip {} "
        "room {}",
        hit.idx + 1, samples_.size(), VertexCount(), Format::Vector(bounds.center),
        Format::Vector(bounds.extents), ribbon_->GetNode()->Layer(),
        Format::Bool(ribbon_->Enabled()),
        rig_.marks.mTip ? Format::Vector(rig_.marks.mTip->Position()) : "null",
        Format::Vector(rig_.RoomGround(), "0.0"));
}

// ---- SliceSounds

namespace {

constexpr int kPlayers = 10;
constexpr float kImpactVolume = 0.85f;
constexpr float kActionVolume = 0.75f;

void PlayEvent(const HeroRig& rig, const std::string& event, float volume) {
    // The event's name decides both priority and loudness: at volume 0.8 an impact plays at 0.68,
    // any other event at 0.6.
    const bool isImpact = Strings::Contains(event, "impact");
    ZARN_SkillAudio::OfHero(
        rig.figure, event,
        {.at = rig.Position(),
         .priority = isImpact ? ZarnPrio::PlayerHitConfirm : ZarnPrio::PlayerAction,
         .volume = volume * (isImpact ? kImpactVolume : kActionVolume)});
}

}  // namespace

void SliceSounds::Setup(Handle<Node> room) {
    slAud_.emplace(Node::Create("~SLICE_Audio", room), kPlayers, ZarnBus::Combat);
}

void SliceSounds::PlaySfx(const HeroRig& rig, const std::string& name, float volume) {
    SliceCsv.AppendLine(fmt::format("#SFX,{},{},{},{}", Format::Number(rig.action.atkT, "0.000"),
                                    name, Format::Number(volume, "0.00"),
                                    Format::Number(Time::Now(), "0.000")));
    // There are three outcomes: no event plays the sound under its own name on the local players,
    // an empty event keeps it silent on purpose, and any other goes to the skill audio. The CSV
    // row is written in every case.
    const auto event = ZARN_AudioMix::On() ? ZARN_AudioMix::Remap(name) : std::nullopt;
    if (!event) {
        if (slAud_ && !slAud_->Play(name, volume)) {
            Log::Info("[ZARN3D] SLICE thieu am {}", name);
        }
    } else if (!event->empty()) {
        PlayEvent(rig, *event, volume);
    }
}

// ---- SliceLayer

namespace {

/// A plain swing charges the weapon for so many seconds, and to less than a skill does.
constexpr float kChargeSeconds = 0.3f;
constexpr float ENERGY_CAP_NORMAL = 0.45f;

// Folds the MX option into the handle, so callers need to test only for null.
Handle<ZARN_WeaponEnergy> EnergyOf(const HeroRig& rig) {
    const Handle<ZARN_WeaponEnergy> energy = rig.layers.look->WpnEnergy;
    return energy && MxOptions::MX_ENERGY_OK() ? energy : nullptr;
}

}  // namespace

// The trail keeps a reference to swing_, and the contact keeps references to both swing_ and
// target_, so those two have to be built first and outlive their users.
SliceLayer::SliceLayer(HeroRig& rig)
    : rig_(rig), swing_(rig), trail_(swing_), target_(swing_), contact_(swing_, target_) {
    if (SL("audio")) {
        sounds_.Setup(rig.room.GetNode());
    }
}

void SliceLayer::SliceTick(float dt) {
    // Takes the previous time before the next line overwrites it.
    SliceFrame frame{.dt = dt, .time = rig_.CoreT(), .previousTime = slPrevT_};
    slPrevT_ = frame.time;
    swing_.ApplyRoll(swing_.RollW(frame.time));
    // A new attack shows as a clock that jumps back, say from 0.9 to 0.02, or as having no earlier
    // time. This has to precede the hits, whose done flags otherwise stay raised from the last
    // attack.
    if (frame.IsAttacking() && (frame.previousTime < 0 || frame.time < frame.previousTime)) {
        Rearm();
    }
    target_.Prepare(frame);
    // Measured on every frame, attacking or not, so that the first frame of an attack is compared
    // with the frame just before it and not with some old position.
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
    sounds_.PlaySfx(rig_, name, volume);
}

void SliceLayer::Rearm() {
    swing_.events.Rearm();
    trail_.Rearm();
    if (IZarnHitTarget* target = target_.Get()) {
        target->ClearMarks();
    }
}

Vec3 SliceLayer::TakeTipVelocity(float dt) {
    const Vec3 tip = rig_.marks.mTip ? rig_.marks.mTip->Position() : Vec3(0);
    // On the first call there is no earlier position, so the tip is compared with itself and the
    // velocity is zero. Later a move of 0.1 m in 0.02 s gives 5 m/s. dt must be above zero.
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
    // True exactly once per moment, on the first frame at or past it; the flag is not touched
    // before then. A long frame that passes several moments fires them all, in order.
    const auto reaches = [&frame](float moment, bool& done) {
        return frame.time >= moment && !std::exchange(done, true);
    };
    if (reaches(hit.swing, hit.swingDone)) {
        LogSliceEvent(frame.time, hit.Name() + "_SWING_START");
    }
    const Handle<ZARN_WeaponEnergy> energy = EnergyOf(rig_);
    // For a contact at 0.6 s the charge is 0 at 0.3 s and 0.5 at 0.45 s. It stops short of 1,
    // since from the contact on the release below takes over.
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
    if (reaches(hit.holdEnd, hit.holdDone)) {
        LogSliceEvent(frame.time, hit.Name() + "_FOLLOW");
        // Runs before the trail's own tick, so it describes the ribbon as it was last drawn.
        trail_.LogState(hit);
        contact_.OnHoldEnd(hit);
    }
}

void SliceLayer::FollowFeet(float time) {
    constexpr float kFootfallVolume = 0.8f;
    FootIk& feet = *rig_.layers.footIk;
    feet.TransitionIK(time);
    // Steps are handled outside attacks too. The sound depends on the "audio" sub-layer, while the
    // dust is requested regardless and appears only if the debris was set up.
    feet.FeetTick(time, [this, time](std::string_view side, Vec3 onGround) {
        LogSliceEvent(time, "FOOT_PLANT_" + std::string(side));
        if (SL("audio")) {
            PlaySfx("TEMP_PROC_foot_plant", kFootfallVolume);
        }
        contact_.debris.KickUpDust(onGround);
    });
}

void SliceLayer::LogRow(const SliceFrame& frame) const {
    std::string row = Format::Number(frame.time, "0.000") + "," +
                      Format::Number(Length(frame.tipVelocity), "0.00") +
                      (frame.inHold ? ",1," : ",0,");
    for (const Handle<Node>& foot : {rig_.marks.footL, rig_.marks.footR}) {
        // A missing foot is written as zeros, so each row keeps its ten columns: time, tip speed,
        // hold, three coordinates for each foot, and roll.
        const Vec3 at = foot ? foot->Position() - rig_.RoomGround() : Vec3(0);
        for (const float coordinate : {at.x, at.y, at.z}) {
            row += Format::Number(coordinate, "0.0000") + ",";
        }
    }
    SliceCsv.AppendLine(row + Format::Number(swing_.RollW(frame.time), "0.00"));
}

}  // namespace Orvessa::Keepwright
