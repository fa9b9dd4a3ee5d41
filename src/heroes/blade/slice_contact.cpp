/*
 * Plays out the instant of a hit: a streak of light, flying chips and puffs, a jolt of the camera
 * and the target's own reaction. OnContact settles one touch point and one swing direction, and
 * hands both to either the plain or the MX display before the target is told. The debris may then
 * be frozen for the hold, and Tick lets it go on the first frame outside a hold, which is also
 * when the flash begins to fade. The jolt and the target keep running through the hold.
 */
#include "heroes/blade/slice_contact.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "effects/weight/camera_motion.hpp"
#include "engine/math/directions.hpp"
#include "engine/math/random_points.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/mx_attack.hpp"
#include "heroes/attack/mx_contact.hpp"
#include "heroes/blade/room_fx.hpp"
#include "heroes/blade/trace_log.hpp"
#include "heroes/figure/hero_models.hpp"

namespace Orvessa::Keepwright {

// ---- SliceDebris

namespace {

struct Blow {
    int chips = 0;
    // Upper end of a random range that starts at 1.6, so it has to stay above that.
    float topChipSpeed = 0;
    int puffs = 0;
};
constexpr Blow kLightBlow{.chips = 6, .topChipSpeed = 3, .puffs = 3};
constexpr Blow kHeavyBlow{.chips = 9, .topChipSpeed = 3.8f, .puffs = 4};

constexpr Color kPuff{0.84f, 0.76f, 0.56f, 0.3f};
constexpr int kDustPerFootfall = 5;

}  // namespace

// The three systems are made together, so a test of slChips alone also answers for slPuff in the
// methods below.
void SliceDebris::Setup(Handle<Node> room) {
    slChips = RoomFx::MakePS(
        room, {.name = "~SLICE_Chips", .stretch = true, .solid = true, .gravity = 1.6f});
    slPuff = RoomFx::MakePS(room, {.name = "~SLICE_Puff", .gravity = -0.02f});
    slGroundDust = RoomFx::MakePS(room, {.name = "~SLICE_GroundDust", .gravity = -0.03f});
}

void SliceDebris::Throw(const IZarnHitTarget& target, Vec3 at, Vec3 swingDir, ZarnHitTier tier) {
    if (!slChips) {
        return;
    }
    Random& random = Random::Shared();
    // Only a flinch counts as light; every other tier gets the heavy blow.
    const Blow& blow = tier == ZarnHitTier::Flinch ? kLightBlow : kHeavyBlow;
    const Vec3 level = Normalized(Level(swingDir));
    // For a level swing of length one this is 1.2 along the swing and 0.35 up, so the chips fly
    // onward and slightly upward.
    const Vec3 away = 0.4f * swingDir + 0.8f * level + 0.35f * kUp;
    for (int i = 0; i < blow.chips; ++i) {
        // The scatter is added before normalizing, so it changes only the direction; the speed
        // comes from the random range alone.
        slChips->Emit({.position = at,
                       .velocity = Normalized(away + 0.55f * RandomInSphere()) *
                                   random.Range(1.6f, blow.topChipSpeed),
                       .life = random.Range(0.28f, 0.5f),
                       .size = random.Range(0.05f, 0.09f),
                       .color = Lerp(target.DebrisA(), target.DebrisB(), random.Value())});
    }
    for (int i = 0; i < blow.puffs; ++i) {
        slPuff->Emit({.position = at + 0.05f * RandomInSphere(),
                      .velocity = 0.3f * level + 0.2f * RandomInSphere(),
                      .life = random.Range(0.35f, 0.55f),
                      .size = random.Range(0.18f, 0.28f),
                      .color = kPuff});
    }
}

void SliceDebris::KickUpDust(Vec3 onGround) {
    constexpr Color kDust{0.72f, 0.64f, 0.52f, 0.3f};
    Random& random = Random::Shared();
    for (int i = 0; slGroundDust && i < kDustPerFootfall; ++i) {
        // One random point sets both the place and the direction, so each grain starts beside the
        // foot and moves outward from it.
        const Vec2 out = RandomInDisc();
        slGroundDust->Emit(
            {.position = onGround + Vec3(0.12f * out.x, 0.03f, 0.12f * out.y),
             .velocity = Normalized(Vec3(out.x, 0.25f, out.y)) * random.Range(0.4f, 0.9f),
             .life = random.Range(0.4f, 0.7f),
             .size = random.Range(0.18f, 0.32f),
             .color = kDust});
    }
}

void SliceDebris::Freeze(float hold) {
    constexpr float kShortestHold = 0.005f;
    // Ground dust is left out and keeps moving through a hold. The flag records that a pause
    // really happened, so that Resume restarts only what was stopped here.
    if (slChips && hold > kShortestHold) {
        slChips->Pause();
        slPuff->Pause();
        slPausedFx_ = true;
    }
}

void SliceDebris::Resume() {
    // Tick calls this on every frame outside a hold; clearing the flag while reading it makes the
    // systems restart just once per freeze.
    if (std::exchange(slPausedFx_, false)) {
        slChips->Play();
        slPuff->Play();
    }
}

int SliceDebris::ParticleCount() const {
    int count = 0;
    for (const Handle<ParticleSystem>& system : {slChips, slPuff, slGroundDust}) {
        count += system ? system->ParticleCount() : 0;
    }
    return count;
}

// ---- SliceKick

namespace {

// Seconds.
constexpr float kPeakAt = 0.02f;
constexpr float kDecay = 0.035f;
constexpr float kOverAt = 0.16f;

}  // namespace

void SliceKick::Start(const Camera& roomCamera, Vec3 at, Vec3 swingDir, float pixels) {
    constexpr float kProbe = 0.2f;
    constexpr float kLeastSquared = 1e-8f;
    const Vec2 onScreen(roomCamera.WorldToViewport(at + swingDir * kProbe) -
                        roomCamera.WorldToViewport(at));
    // A swing that runs straight toward or away from the camera hardly moves on the screen and
    // gives no usable direction. Then no new jolt starts, and one already running goes on
    // unchanged.
    if (LengthSquared(onScreen) > kLeastSquared) {
        slCamDir_ = Vec3(-Normalized(onScreen), 0);
        slCamPx_ = pixels;
        slCamT_ = 0;
    }
}

void SliceKick::Tick(float seconds) {
    // Without a running jolt the main camera is not even looked up. If there is no main camera,
    // the age stands still.
    const Handle<Camera> camera = slCamT_ ? Camera::Main() : nullptr;
    if (!camera) {
        return;
    }
    const float age = *slCamT_ += seconds;
    if (age > kOverAt) {
        slCamT_.reset();
        return;
    }
    // The jolt rises in a straight line to full strength at 0.02 s and then decays: about 0.37 is
    // left at 0.055 s and 0.02 at 0.16 s, where cutting it off hardly shows.
    const float strength = age < kPeakAt ? age / kPeakAt : std::exp((kPeakAt - age) / kDecay);
    // The orthographic size is half the height of the view. With a size of 5 and a screen 1000
    // pixels high, a pixel is 0.01 units, and a kick of 3 pixels peaks at 0.03. The lower bound of
    // 1 prevents a division by zero.
    const float unitsPerPixel = 2 * camera->orthographicSize / std::max(Screen::Height(), 1);
    ZARN_TLSkillFx::CamOffset::Add(slCamDir_ * (slCamPx_ * unitsPerPixel * strength));
}

// ---- SliceFlash

namespace {

constexpr Color kFlash{1, 0.93f, 0.78f};
constexpr float kTowardCamera = 0.3f;

}  // namespace

void SliceFlash::Setup(Handle<Node> room) {
    slFlash_ = RoomFx::MakeFlash(room, "~SLICE_Flash");
}

void SliceFlash::Show(const Camera& camera, Vec3 at, Vec3 swingDir, const FlashLook& look,
                      Ref<Texture> texture) {
    if (!slFlash_) {
        return;
    }
    slFlashAge_ = 0;
    slFlashLife_ = look.life;
    slFlash_->SetEnabled(true);
    slFlash_->color = kFlash;
    if (texture) {
        slFlash_->GetMaterial()->SetMainTexture(std::move(texture));
    }

    const Vec3 view = camera.GetNode()->Forward();
    // Only the part of the swing that lies across the view can turn the streak. When the swing
    // points along the view nothing is left of it, and the camera's right side is used instead.
    const Vec3 along = DirectionOr(ProjectOnPlane(swingDir, view), camera.GetNode()->Right());
    const Handle<Node> node = slFlash_->GetNode();
    node->SetPosition(at - kTowardCamera * view);
    node->SetRotation(LookRotation(view, Cross(view, along)));
    node->SetLocalScale(Vec3(look.size, 1));
}

void SliceFlash::Fade(float seconds) {
    // kIdle doubles as the mark for no flash running. Comparing floats exactly works because that
    // same constant is what gets stored.
    if (slFlashAge_ == kIdle) {
        return;
    }
    slFlashAge_ += seconds;
    const float left = 1 - slFlashAge_ / slFlashLife_;
    // The factor keeps the flash at full alpha for the first sixth of its life; at half its life
    // the alpha is 0.6.
    slFlash_->color.a = Clamp01(1.2f * left);
    if (left <= 0) {
        slFlash_->SetEnabled(false);
        slFlashAge_ = kIdle;
    }
}

void SliceFlash::LogState() const {
    if (slFlash_) {
        const Handle<Node> node = slFlash_->GetNode();
        Log::Info("[ZARN3D] SLICE FLASH dbg en {} pos {} scale {} age {}",
                  Format::Bool(slFlash_->Enabled()), Format::Vector(node->Position()),
                  Format::Vector(node->WorldScale()), Format::Number(slFlashAge_));
    }
}

// ---- SliceContact

namespace {

constexpr FlashLook kLightFlash{.size = {0.48f, 0.1f}, .life = 0.055f};
constexpr FlashLook kHeavyFlash{.size = {0.58f, 0.12f}, .life = 0.07f};
constexpr FlashLook kMxFlash{.size = {0.85f, 0.11f}, .life = 0.075f};

// What the logs say of a measure that could not be taken.
constexpr float kNoGap = -1;
// Lies outside the range of real angles in degrees, so it cannot be mistaken for a measurement.
constexpr float kNoAngle = -999;

}  // namespace

SliceContact::SliceContact(const SliceSwing& swing, SliceTarget& target)
    : swing_(swing), rig_(swing.rig), target_(target) {
    // Without this sub-layer flash and debris stay empty and ignore their calls, but OnContact
    // still logs, moves the camera if "cam" is on, and tells the target.
    if (swing.SL("contact")) {
        flash_.Setup(rig_.room.GetNode());
        debris.Setup(rig_.room.GetNode());
    }
}

void SliceContact::OnContact(const SlHit& hit, Vec3 velocity) {
    const Vec3 swingDir = DirectionOr(velocity, rig_.model->Forward());
    // Has to come before Touch, which measures the blade against the target where it is placed.
    target_.FollowIfHidden();
    const BladeTouch touch = Touch();
    LogContact(hit, velocity, touch.gap);
    if (HeroSwitches::MX_DOWN()) {
        ShowMx(hit, touch.point, swingDir);
    } else {
        ShowPlain(hit, touch.point, swingDir);
    }
    if (IZarnHitTarget* target = target_.Shown()) {
        target->OnHitStart(swingDir, hit.Hold(), hit.Tier());
        target->AddCutMark(touch.point, swingDir);
    }
}

void SliceContact::OnHoldEnd(const SlHit& hit) {
    flash_.LogState();
    if (IZarnHitTarget* target = target_.Shown()) {
        target->OnHitRelease(hit.Tier());
    }
}

void SliceContact::Tick(const SliceFrame& frame) {
    // The hit itself is handled earlier in the same frame. If one long frame steps over a whole
    // hold, the debris is frozen and released within that frame.
    if (!frame.inHold) {
        debris.Resume();
        flash_.Fade(frame.dt);
    }
    if (IZarnHitTarget* target = target_.Get()) {
        target->Tick(frame.dt);
    }
    kick_.Tick(frame.dt);
}

BladeTouch SliceContact::Touch() const {
    const HeroMarks& marks = rig_.marks;
    if (const IZarnHitTarget* target = target_.Placed(); target && marks.mRoot && marks.mTip) {
        return NearestTouch(marks.mRoot->Position(), marks.mTip->Position(), *target);
    }
    // With no placed target or a missing mark, the effects appear at the middle of the blade, or
    // at the model if that mark is missing too.
    return {.point = (marks.mMid ? marks.mMid : rig_.model)->Position(), .gap = kNoGap};
}

void SliceContact::LogContact(const SlHit& hit, Vec3 velocity, float gap) const {
    using Format::Number;
    const std::string angle = Number(EdgeToVelocity(rig_.marks, velocity).value_or(kNoAngle), "0");
    const std::string speed = Number(Length(velocity), "0.00");
    LogSliceEvent(
        rig_.action.atkT,
        fmt::format("{}_CONTACT,edge_to_vel_deg={},tip_speed={},blade_gap_m={},hold={},time={}",
                    hit.Name(), angle, speed, Number(gap, "0.000"), Number(hit.Hold(), "0.000"),
                    Number(Time::Now(), "0.000")));
    Log::Info("[ZARN3D] SLICE CONTACT {} t {} edge_to_vel {} tip {} gap {}", hit.idx + 1,
              Number(rig_.action.atkT, "0.000"), angle, speed, Number(gap, "0.000"));
}

void SliceContact::ShowPlain(const SlHit& hit, Vec3 at, Vec3 swingDir) {
    constexpr float kLightKick = 2;  // pixels
    constexpr float kHeavyKick = 3;  // pixels
    flash_.Show(*rig_.room.GetCamera(), at, swingDir, hit.IsFirst() ? kLightFlash : kHeavyFlash);
    if (const IZarnHitTarget* target = target_.Get()) {
        // Throw comes before Freeze so that the new chips hang in the air as well. Debris needs a
        // target for its colours, while the flash and the kick do without one.
        debris.Throw(*target, at, swingDir, hit.Tier());
        debris.Freeze(hit.Hold());
    }
    Kick(at, swingDir, hit.IsFirst() ? kLightKick : kHeavyKick);
}

void SliceContact::ShowMx(const SlHit& hit, Vec3 at, Vec3 swingDir) {
    flash_.Show(*rig_.room.GetCamera(), at, swingDir, kMxFlash, MxStreak());
    const MxContact::Blow blow{.cp = at,
                               .dir = swingDir,
                               .hold = hit.Hold(),
                               .chips = debris.slChips,
                               .puffs = debris.slPuff,
                               .doReact = swing_.SL("react")};
    // The MX contact is given the same chip and puff systems, so they are frozen here as in the
    // plain case, but only if it returns true.
    if (rig_.layers.mxContact->MxRealContact(blow)) {
        debris.Freeze(hit.Hold());
    }
    Kick(at, swingDir, MxOptions::MX_CAMPX());
}

void SliceContact::Kick(Vec3 at, Vec3 swingDir, float pixels) {
    if (swing_.SL("cam")) {
        kick_.Start(*rig_.room.GetCamera(), at, swingDir, pixels);
    }
}

}  // namespace Orvessa::Keepwright
