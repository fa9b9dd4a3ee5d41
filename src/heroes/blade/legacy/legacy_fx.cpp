/*
 * Shows a weapon contact with a flash on the blade, sparks along the swing, dust on the ground and
 * a flash on a struck building that is waiting for it. The constructor sets the effects up in
 * effect mode 1, and Contact needs both them and the tip mark. FlashOnBlade starts the flash and
 * hands its place and swing direction to ThrowSparks; UpdateFx then widens and fades it over the
 * next frames. An empty flashAge_ means that no flash is running.
 */
#include "heroes/blade/legacy/legacy_fx.hpp"

#include "engine/math/directions.hpp"
#include "engine/math/random_points.hpp"
#include "figures/hits/hit_flash.hpp"
#include "heroes/blade/pending_hit.hpp"
#include "heroes/blade/room_fx.hpp"
#include "heroes/figure/hero_rig.hpp"
#include "heroes/figure/hero_switches.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kSparks = 20;
constexpr int kDustPuffs = 10;
constexpr float kFlashSeconds = 0.14f;

constexpr Color kHotSpark{1, 0.95f, 0.8f};
constexpr Color kCoolSpark{1, 0.62f, 0.2f};
constexpr Color kDust{0.8f, 0.72f, 0.6f, 0.5f};
constexpr Color kFlash{1, 0.97f, 0.88f};

}  // namespace

// The random part can turn a spark well away from the swing, and the upward part lifts the spray.
// Normalizing leaves the speed to the caller's range alone.
Vec3 LegacyFx::Blow::SparkDirection() const {
    return Normalized(0.9f * (swingDir + RandomInSphere()) + 0.3f * kUp);
}

Color LegacyFx::SparkColor() {
    return Lerp(kHotSpark, kCoolSpark, Random::Shared().Value());
}

LegacyFx::LegacyFx(HeroRig& rig) : rig_(rig), trail_(rig) {
    if (HeroSwitches::FxMode() == 1) {
        SetupFx();
    }
}

void LegacyFx::SetupFx() {
    const Handle<Node> room = rig_.room.GetNode();
    // The three effects are made together, so fxSpark answers for the whole set and a second call
    // adds nothing.
    if (fxSpark || !room) {
        return;
    }
    fxSpark = RoomFx::MakePS(room, {.name = "~ZARN3D_Spark", .stretch = true, .gravity = 1.2f});
    fxDust = RoomFx::MakePS(room, {.name = "~ZARN3D_Dust", .gravity = -0.05f});
    fxFlash_ = RoomFx::MakeFlash(room, "~ZARN3D_Flash");
}

void LegacyFx::Contact() {
    ++FxContacts;
    const HeroMarks& marks = rig_.marks;
    // The contact is counted even when nothing can be drawn; a pending hit then stays pending.
    if (!marks.tipT || !fxSpark) {
        return;
    }
    ThrowSparks(FlashOnBlade());
    RaiseDust(marks.tipT->Position());
    // The building flashes as the blade is seen to land, not when the simulation said so.
    if (const Handle<Node> struck = PendingHit::Target()) {
        HitFlash::Run(struck);
        PendingHit::Clear();
    }
}

LegacyFx::Blow LegacyFx::FlashOnBlade() {
    const HeroMarks& marks = rig_.marks;
    const Vec3 tip = marks.tipT->Position();
    const Vec3 at = marks.rootT ? Lerp(marks.rootT->Position(), tip, 0.7f) : tip;
    flashAge_ = 0;
    fxFlash_->SetEnabled(true);
    fxFlash_->GetNode()->SetPosition(at);
    fxFlash_->GetNode()->SetRotation(rig_.room.GetCamera()->GetNode()->Rotation());
    // A contact comes before its frame's pose, when the tip still stands at `prevTip`.
    return {.at = at, .swingDir = DirectionOr(trail_.TipMove(), kForward)};
}

void LegacyFx::ThrowSparks(const Blow& blow) const {
    Random& random = Random::Shared();
    for (int i = 0; i < kSparks; ++i) {
        fxSpark->Emit({.position = blow.at,
                       .velocity = blow.SparkDirection() * random.Range(3.5f, 8.5f),
                       .life = random.Range(0.18f, 0.38f),
                       .size = random.Range(0.08f, 0.14f),
                       .color = SparkColor()});
    }
}

void LegacyFx::RaiseDust(Vec3 above) const {
    Random& random = Random::Shared();
    const Vec3 onGround = Level(above) + kUp * rig_.RoomGround().y;
    for (int i = 0; i < kDustPuffs; ++i) {
        // The fixed rise of 0.45 gives even a puff at the centre a direction, straight up; one at
        // the rim, (1, 0), leaves at about 0.91 outward and 0.41 up.
        const Vec2 out = RandomInDisc();
        fxDust->Emit({.position = onGround + Vec3(0.2f * out.x, 0.05f, 0.2f * out.y),
                      .velocity = Normalized(Vec3(out.x, 0.45f, out.y)) * random.Range(1.2f, 2.6f),
                      .life = random.Range(0.45f, 0.8f),
                      .size = random.Range(0.45f, 1.0f),
                      .color = kDust});
    }
}

void LegacyFx::UpdateFx(float dt) {
    if (!flashAge_) {
        return;
    }
    const float done = (*flashAge_ += dt) / kFlashSeconds;
    if (done >= 1) {
        fxFlash_->SetEnabled(false);
        flashAge_.reset();
        return;
    }
    // The square root spreads the flash fast at first: at 0.035 s done is 0.25 and the width is
    // already 1.4, halfway from 0.7 to 2.1. The alpha is held at 1 until done passes about 0.23.
    const float width = Lerp(0.7f, 2.1f, std::sqrt(done));
    fxFlash_->GetNode()->SetLocalScale({width, 0.6f * width, 1});
    fxFlash_->color = kFlash.WithAlpha(Clamp01(1.3f * (1 - done)));
}

}  // namespace Orvessa::Keepwright
