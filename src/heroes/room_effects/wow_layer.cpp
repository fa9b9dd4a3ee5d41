/*
 * Directs the staging of a charged skill: `WowCharge` while it charges, `WowRelease` as the wave
 * leaves, `WowImpact` for a target, and `WowTick` to move time on. Looks come from `WowLooks` and
 * are shown through `sprites_`; what has to happen later waits in `wDelay_` until `WowTick` runs
 * it. The charge leaves two things open, a held seal and a figure in `DharmaOverlay` with a
 * far-off contact time. The release closes both, or `SettleWhenIdle` does so if no release comes.
 */
#include "heroes/room_effects/wow_layer.hpp"

#include <algorithm>

#include "core/random.hpp"
#include "core/strings.hpp"
#include "effects/vfx.hpp"
#include "effects/weight/camera_motion.hpp"
#include "engine/math/directions.hpp"
#include "engine/scene/time.hpp"
#include "heroes/figure/hero_models.hpp"
#include "heroes/figure/hero_rig.hpp"
#include "heroes/room_effects/dharma.hpp"
#include "heroes/room_effects/wow_looks.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

// ---- WowOptions

namespace {

// See the fields that they fill.
constexpr OnWhenOne IsStaged{"-zarnwow"};
constexpr TextOption Parts{"-zarnwowlayers", "anticip,release,travel,contact,world,hero"};
constexpr OnUnlessZero ShrinksUpClose{"-zarnclosefix"};
constexpr IntegerOption Look{"-zarnwowv", 2};

}  // namespace

WowOptions::WowOptions()
    : WOW(HeroSwitches::SK24() && IsStaged()),
      WOWL(Strings::Split(Parts(), ',')),
      CLOSEFIX(ShrinksUpClose()),
      WOWV(Look()) {}

bool WowOptions::WL(std::string_view part) const {
    return WOW && std::ranges::count(WOWL, part) > 0;
}

// ---- WowLayer

namespace {

// In heights of a character.
constexpr float kCloseWithin = 1.4f;
constexpr float kClearOfHero = 0.35f;

// In seconds.
constexpr float kLongestCharge = 30;
constexpr float kContactToCome = 99;  ///< the Buddha's contact time until the release

constexpr float kUnknownStripLength = 3;  ///< world units

}  // namespace

WowLayer::WowLayer(HeroRig& rig) : rig_(rig) {}

// The delayed release of the camera dies with the layer, so a push still in force has to be undone
// here.
WowLayer::~WowLayer() {
    LetCameraGo();
}

void WowLayer::WowCharge(float progress) {
    if (!options_.WOW) {
        return;
    }
    // Called throughout the charge, but the pictures are painted by the first call alone.
    WowArt::WowBuild();
    if (options_.WL("anticip")) {
        GrowSeal(progress);
        // The chance is per call: at full charge about one call in three adds a mote, and at the
        // start none does.
        if (Random::Shared().Chance(0.35f * progress)) {
            WSpawn(WowLooks::RisingMote(rig_.Position()));
        }
    }
    // The flag starts the figure once per charge; `SettleWhenIdle` clears it. The contact time is
    // set far ahead, as the moment of release is not known yet.
    if (options_.WL("hero") && !std::exchange(wDharmaStarted_, true)) {
        rig_.layers.dharma->DharmaContactT = kContactToCome;
        rig_.layers.dharma->Dharma(kLongestCharge);
    }
}

void WowLayer::GrowSeal(float progress) {
    // If the pool refuses the seal, nothing is held, and the next call tries again.
    if (!sprites_.Held()) {
        WSpawn(WowLooks::ChargeSeal(rig_.Position()));
    }
    if (const StagedSprite* seal = sprites_.Held()) {
        const float width = Lerp(0.95f, 1.3f, progress) * ZARN_Vfx::CharH();
        seal->sr->GetNode()->SetLocalPose(rig_.Position(), Quat(), {width, 0.48f * width, 1});
        // The square keeps the seal faint for long: alpha is 0.15 at the start, about 0.29 at half
        // charge and 0.7 at the end.
        seal->sr->color.a = 0.15f + 0.55f * progress * progress;
    }
}

void WowLayer::WowRelease(WowWave wave) {
    if (!options_.WOW) {
        return;
    }
    // Comes first, as the feet it finds also serve as the origin of a wave whose end is unknown.
    // It moves the clock of full releases too, so it must run once per release.
    const Release release = PlanRelease(wave);
    if (!HasDirection(wave.end)) {
        wave.origin = release.feet;
        wave.end = release.feet + Vec3(Normalized(rig_.action.sk24Face) * kUnknownStripLength, 0);
    }
    if (options_.WL("hero") && rig_.layers.dharma->Runs()) {
        TimeDharma(release);
    }
    if (options_.WL("release")) {
        Flash(release);
        PushCamera();
    }
    if (options_.WL("world") && !release.reduced) {
        SpawnAfter(release.peak, WowLooks::GroundPool(release.feet, options_.IsSecondLook()));
    }
    if (options_.WL("travel")) {
        Travel(wave, release);
    }
}

// Only a full release restarts the 1.2 s. Releases at 0, 0.8 and 1.6 s are thus full, reduced and
// full, so rapid casting cannot suppress the full one for ever.
WowLayer::Release WowLayer::PlanRelease(const WowWave& wave) {
    constexpr float kFullReleaseEvery = 1.2f;  // seconds
    Release release{
        .feet = rig_.Position(),
        .close = std::ranges::any_of(wave.targets, [this](Vec3 place) { return IsClose(place); }),
        .reduced = Time::Now() - lastHeroPkg_ < kFullReleaseEvery};
    if (options_.IsSecondLook()) {
        release.peak = release.close ? 0.2f : 0.12f;
    }
    if (release.reduced) {
        ++WowHeroSkips;
    } else {
        lastHeroPkg_ = Time::Now();
    }
    return release;
}

// Moves the contact from the far future to the peak, and shortens the long charge to match. At a
// `dharmaT` of 2 s with a peak of 0.12 s, contact is at 2.12 s and the end of the second look at
// 2.82 s. These are on the overlay's clock, while the dip is in game time.
void WowLayer::TimeDharma(const Release& release) {
    DharmaOverlay& dharma = *rig_.layers.dharma;
    const bool secondLook = options_.IsSecondLook();
    dharma.DharmaContactT = dharma.dharmaT + release.peak;
    dharma.dharmaDur = dharma.DharmaContactT + (secondLook ? 0.7f : 0.75f);
    dharma.DharmaDipUntil = secondLook ? Time::Now() + release.peak : -1;
}

void WowLayer::Flash(const Release& release) {
    const bool secondLook = options_.IsSecondLook();
    // Without a marker on the blade, the flash sits 0.6 heights above the feet.
    const Vec3 blade = rig_.marks.mMid ? rig_.RoomToWorld(rig_.marks.mMid->Position())
                                       : release.feet + kUp * 0.6f * ZARN_Vfx::CharH();
    WSpawn(WowLooks::ReleaseFlash(blade, secondLook));
    if (!release.reduced) {
        SpawnAfter(secondLook ? 0.05f : 0,
                   WowLooks::FootRing(release.feet, secondLook, release.close));
    }
    if (secondLook) {
        WSpawn(WowLooks::DarkPool(blade));
    }
    // The seal bursts at the peak, together with the contact of the figure behind the hero. If the
    // skill has gone idle by then, the seal is already let go and this does nothing.
    WowAfter(release.peak, [this] { BurstSeal(); });
}

void WowLayer::BurstSeal() {
    if (StagedSprite* seal = sprites_.Held()) {
        seal->LetGo(/*seconds=*/0.42f, options_.IsSecondLook() ? 0.75f : 1, /*growth=*/1.35f);
    }
}

void WowLayer::PushCamera() {
    constexpr float kPushHold = 0.16f;  // seconds
    ZARN_TLSkillFx::CamPush::Set(/*share=*/0.04f, /*seconds=*/0.06f);
    pushesCamera_ = true;
    WowAfter(kPushHold, [this] { LetCameraGo(); });
}

// Safe to call repeatedly: the flag lets the first call after a push reset the camera, and without
// a push of this layer the camera is left alone.
void WowLayer::LetCameraGo() {
    if (std::exchange(pushesCamera_, false)) {
        ZARN_TLSkillFx::CamPush::Set(/*share=*/0, /*seconds=*/0.3f);
    }
}

void WowLayer::Travel(const WowWave& wave, const Release& release) {
    const Vec3 way = DirectionOr(wave.end - wave.origin, -kRight);
    const float degrees = DegreesOf(way);
    // Starts 0.35 heights ahead of the origin, so that the crack does not begin under the hero.
    const Vec3 start = wave.origin + way * kClearOfHero * ZARN_Vfx::CharH();
    const SpriteReveal reveal{.to = wave.end, .seconds = wave.flight};
    WSpawn(WowLooks::BurningCrack(start, reveal, degrees));
    WSpawn(WowLooks::Scorch(start, reveal, degrees));

    const int puffs = release.reduced ? 2 : 5;
    for (int puff = 1; puff <= puffs; ++puff) {
        // Each puff appears as the wave passes it. With five puffs and a flight of 0.5 s, they
        // come every 0.1 s, the last at the wave's end.
        const float share = static_cast<float>(puff) / static_cast<float>(puffs);
        SpawnAfter(wave.flight * share, WowLooks::TravelDust(Lerp(start, wave.end, share)));
    }
}

void WowLayer::WowImpact(Handle<Node> target, int order) {
    constexpr float kCloseDip = 0.12f;  // seconds
    if (!options_.WL("contact") || !target) {
        return;
    }
    const Handle<ZARN_VfxHost> host = ZARN_VfxHost::Of(target);
    // Orders 0 and 1 both count as first.
    WowLooks::Impact impact{.body = host->Body(),
                            .feet = host->Feet(),
                            .first = order < 2,
                            .close = IsClose(host->Feet())};
    if (impact.close) {
        ++WowCloseImpacts;
        float& dipUntil = rig_.layers.dharma->DharmaDipUntil;
        // The later time wins, so that an impact cannot cut short a longer dip begun by the
        // release.
        dipUntil = std::max(dipUntil, Time::Now() + kCloseDip);
        // Moves the effect off the hero, along the line to the target and ignoring depth. If both
        // stand on one spot, the hero's facing decides.
        const Vec3 away =
            DirectionOr(Vec3(Vec2(impact.feet - rig_.Position()), 0), {rig_.action.sk24Face, 0});
        impact.body += away * kClearOfHero * ZARN_Vfx::CharH();
    }
    for (const StagedLook& look : WowLooks::OfImpact(impact)) {
        WSpawn(look);
    }
}

void WowLayer::WorldMote(Vec3 roomPos, float sizeM, float alpha, Vec3 velM) {
    // No motes while the hero's quad is missing or hidden, since they would float around nobody.
    if (const Handle<MeshRenderer> quad = rig_.card.Quad(); quad && quad->Enabled()) {
        WSpawn(WowLooks::EnergyMote(rig_.RoomToWorld(roomPos), sizeM * rig_.M, alpha,
                                    Vec2(velM) * rig_.M));
    }
}

void WowLayer::WowTick(float dt) {
    // The list is taken out before the loop, because an action may itself call `WowAfter`, and
    // growing a list under iteration would break the loop. What is not yet due goes back in.
    for (WDelay& delay : std::exchange(wDelay_, {})) {
        if (delay.due <= Time::Now()) {
            delay.action();
        } else {
            wDelay_.push_back(std::move(delay));
        }
    }
    if (!rig_.action.Sk24Active()) {
        SettleWhenIdle();
    }
    // Last, so that sprites spawned by the actions above get their first tick in this same frame.
    sprites_.Tick(dt);
}

void WowLayer::SettleWhenIdle() {
    DharmaOverlay& dharma = *rig_.layers.dharma;
    // A contact time still near 99 means that no release came. The figure then ends in 0.2 s;
    // setting the time to -1 keeps later idle ticks from pushing that end further away.
    if (dharma.Runs() && dharma.DharmaContactT >= kContactToCome - 1) {
        dharma.DharmaContactT = -1;
        dharma.dharmaDur = dharma.dharmaT + 0.2f;
    }
    wDharmaStarted_ = false;
    if (StagedSprite* seal = sprites_.Held()) {
        seal->LetGo(/*seconds=*/0.25f, seal->sr->color.a, /*growth=*/1);
    }
}

// Clearing the delays also drops the one that would let the camera go, hence the direct call.
void WowLayer::PutOut() {
    wDelay_.clear();
    sprites_.Clear();
    LetCameraGo();
}

bool WowLayer::IsClose(Vec3 place) const {
    return options_.CLOSEFIX &&
           Length(Vec2(place - rig_.Position())) < kCloseWithin * ZARN_Vfx::CharH();
}

void WowLayer::WowAfter(float seconds, std::function<void()> action) {
    wDelay_.push_back({.due = Time::Now() + seconds, .action = std::move(action)});
}

// Takes a copy, as the order is changed here from relative to absolute. Looks must therefore
// arrive with their relative order, or the quad's would be added twice. A refused sprite is not
// counted.
void WowLayer::WSpawn(StagedLook look) {
    look.name = "~WOW";
    look.layer = rig_.card.QuadLayer();
    look.order += rig_.card.QuadOrder();
    if (sprites_.Show(look)) {
        ++WowSprites;
        WowPeakSprites = std::max(WowPeakSprites, sprites_.Showing());
    }
}

// The look is copied now, so its place stays where it was planned, but the quad's layer and order
// are read when it is shown.
void WowLayer::SpawnAfter(float seconds, const StagedLook& look) {
    WowAfter(seconds, [this, look] { WSpawn(look); });
}

}  // namespace Orvessa::Keepwright
