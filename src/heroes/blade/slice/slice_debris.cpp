/*
 * Emits the particles that a blow and a footfall raise, from three systems that Setup makes once
 * and later calls reuse. Throw sends chips and puffs out from the point of contact along the
 * swing, and KickUpDust spreads dust from a point on the ground. Freeze and Resume halt and
 * restart the chips and puffs as a pair through one flag, while the ground dust moves on. Setup
 * fills the three handles together, so a test of slChips also answers for slPuff.
 */
#include "heroes/blade/slice/slice_debris.hpp"

#include "engine/math/directions.hpp"
#include "engine/math/random_points.hpp"
#include "heroes/blade/room_fx.hpp"

namespace Orvessa::Keepwright {
namespace {

struct Blow {
    int chips = 0;
    // The upper end of the random speed in Throw, whose lower end is 1.6, so keep it above that.
    float topChipSpeed = 0;
    int puffs = 0;
};
constexpr Blow kLightBlow{.chips = 6, .topChipSpeed = 3, .puffs = 3};
constexpr Blow kHeavyBlow{.chips = 9, .topChipSpeed = 3.8f, .puffs = 4};

constexpr Color kPuff{0.84f, 0.76f, 0.56f, 0.3f};
constexpr Color kDust{0.72f, 0.64f, 0.52f, 0.3f};
constexpr int kDustPerFootfall = 5;
constexpr float kShortestHold = 0.005f;

}  // namespace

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
    // Every tier but Flinch takes the heavy blow, and a tier added later would too.
    const Blow& blow = tier == ZarnHitTier::Flinch ? kLightBlow : kHeavyBlow;
    const Vec3 level = Normalized(Level(swingDir));
    // The level part and the lift keep chips from a steep cut out of the floor: a swing along
    // (0.6, -0.8, 0) gives (1.04, 0.03, 0), which is almost level.
    const Vec3 away = 0.4f * swingDir + 0.8f * level + 0.35f * kUp;
    for (int i = 0; i < blow.chips; ++i) {
        // The scatter is added before normalizing, so it changes only the direction, and the speed
        // comes from the range alone.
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
    Random& random = Random::Shared();
    for (int i = 0; slGroundDust && i < kDustPerFootfall; ++i) {
        // One random point gives both the starting offset and the direction, so the dust spreads
        // outward. The fixed 0.25 upward keeps the vector from having no length at the middle of
        // the disc.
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
    if (slChips && hold > kShortestHold) {
        slChips->Pause();
        slPuff->Pause();
        slPausedFx_ = true;
    }
}

void SliceDebris::Resume() {
    // Clearing the flag as it is read makes a second Resume, or one without a Freeze before it,
    // leave the systems alone.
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

}  // namespace Orvessa::Keepwright
