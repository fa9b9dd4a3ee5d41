/*
 * Turns blows, arrows and damage to buildings into short bursts of particles and cracks on the
 * ground. The public methods pick counts and sizes in metres, then pass them to Throw for chips,
 * Raise for dust or smoke and CrackInner for cracks, which scale them by the spot's unit and start
 * the emitter or mark. All but DamageSmoke first settle with one budget that every call shares.
 * The materials are shared too, and built by the first call that needs one.
 */
#include "realtime/war/effects/kv_impact_fx.hpp"

#include "effects/shots/effect_sheet.hpp"
#include "engine/scene/time.hpp"
#include "realtime/war/effects/painted_textures.hpp"

namespace Orvessa::Keepwright {

using namespace WarParticles;

namespace {

/// Keeps a great battle from drowning in small effects: so many a second are shown, and no more.
/// Counts by windows of one second of real time, each opened by the first call after the last.
class ImpactBudget {
public:
    // The limit holds for a window, not for just any stretch of a second: 40 effects at the end of
    // one window and 40 at the start of the next can follow closely on each other.
    static constexpr int MaxPerSecond = 40;

    /// For what may be dropped: false once the window is full.
    bool Take() {
        // The window must be renewed before the count is read, or a full count from long ago would
        // still refuse.
        Tick();
        // Note can push the count past the limit, to 45 for instance, so an equality test would
        // let more through.
        if (count_ >= MaxPerSecond) {
            return false;
        }
        ++count_;
        return true;
    }

    /// For what is always shown: it leaves less for the others.
    void Note() {
        Tick();
        ++count_;
    }

private:
    // A window does not start where the last one ended. If one opened at 10.0 and the next call
    // comes at 12.3, the new window runs from 12.3 to 13.3.
    void Tick() {
        constexpr float kWindow = 1.0f;
        if (Time::Unscaled() - start_ >= kWindow) {
            start_ = Time::Unscaled();
            count_ = 0;
        }
    }

    // Far enough in the past that the first call, even at time 0, finds the window over and opens
    // its own.
    float start_ = -999;
    int count_ = 0;
};

// The pictures are painted while this is built, which makes building it costly; Materials does it
// once.
struct ImpactMaterials {
    static Ref<Material> Make(const char* name, Ref<Texture> texture) {
        return EffectMaterial(name, std::move(texture), /*additive=*/false);
    }

    Ref<Material> dust = Make("KV_IMP_DUST", WarTextures::SoftTex());
    Ref<Material> debris = Make("KV_IMP_DEBRIS", WarTextures::ChunkTex());
    Ref<Material> smoke = Make("KV_IMP_SMOKE", WarTextures::SmokeTex());
    // Each call of CrackTex draws its own random star, so these are two different pictures for
    // CrackInner to choose from.
    Ref<Material> cracks[2] = {Make("KV_IMP_CRACK0", WarTextures::CrackTex()),
                               Make("KV_IMP_CRACK1", WarTextures::CrackTex())};
};

const ImpactMaterials& Materials() {
    // Built on first use and never deleted, so no destructor runs for it at program exit, when
    // what the materials rely on may be gone already.
    static const auto& materials = *new ImpactMaterials;
    return materials;
}

ImpactBudget budget;

// Both ends can come up: the + 1 is there because Range leaves out its upper end for whole
// numbers. AnyOf(0, 1) thus gives 0 or 1, which fits the two crack materials.
int AnyOf(int low, int high) {
    return Random::Shared().Range(low, high + 1);
}

/// Chips that fly up, fall and turn over as they go.
struct Chips {
    // Serves both as the size of the single burst and as the emitter's capacity, so the whole
    // burst has room.
    int count = 0;
    Between<float> life = 1;
    Between<float> speed = 0;  ///< metres a second
    Between<float> size = 0;   ///< metres
    Between<Color> color = kWhite;
    float gravity = 0;
    float radius = 0;   ///< metres
    float seconds = 0;  ///< until their node is removed
};

/// Dust or smoke that swells and fades.
struct Cloud {
    std::vector<Burst> bursts;
    Between<float> life = 1;
    Between<float> speed = 0;
    Between<float> size = 0;
    Between<Color> color = kWhite;
    float gravity = 0;
    EmitterShape shape{};  ///< its radius in metres
    Curve grow{};
    Gradient fade{};
    float seconds = 0;
};

// Turns a range in metres into world units: {0.4, 1.3} at a unit of 0.5 becomes {0.2, 0.65}.
Between<float> Times(const Between<float>& range, float unit) {
    return {range.low * unit, range.high * unit};
}

// Used as the capacity, so that a late burst has room even while all earlier particles are alive.
// The smoke of a collapse needs 16 + 14 + 10 + 8 = 48.
int Total(const std::vector<Burst>& bursts) {
    int total = 0;
    for (const Burst& burst : bursts) {
        total += burst.count;
    }
    return total;
}

// Only lengths are scaled by the unit: radius, speed and size. Times, colours and gravity pass
// through as given.
void Throw(const WarSpot& spot, float raised, const Chips& chips) {
    constexpr Vec2 kTumble{240, 240};
    AddWarEmitter(spot.parent, spot.Raised(raised), Materials().debris,
                  {.capacity = chips.count,
                   .emission = {.bursts = {{0, chips.count}}},
                   .shape = Fountain(chips.radius * spot.unit),
                   .start = {.life = chips.life,
                             .speed = Times(chips.speed, spot.unit),
                             .size = Times(chips.size, spot.unit),
                             .color = chips.color,
                             .rotation = {0, 360},
                             .tumble = {Vec2(0), Vec2(360)}},
                   .motion = {.gravity = chips.gravity,
                              .spin = {-300, 300},
                              .tumbleSpin = {-kTumble, kTumble}}},
                  chips.seconds);
}

// `bursts` must not be empty and must end with its latest entry, since the emitter's duration is
// that entry's time plus one second: 2.7 s when the last burst comes at 1.7 s.
void Raise(const WarSpot& spot, float raised, const Ref<Material>& material, Cloud cloud) {
    // `cloud` is this function's own copy, so the change from metres to world units does not reach
    // the caller.
    cloud.shape.radius *= spot.unit;
    AddWarEmitter(spot.parent, spot.Raised(raised), material,
                  {.duration = cloud.bursts.back().time + 1,
                   .capacity = Total(cloud.bursts),
                   .emission = {.bursts = cloud.bursts},
                   .shape = cloud.shape,
                   .start = {.life = cloud.life,
                             .speed = Times(cloud.speed, spot.unit),
                             .size = Times(cloud.size, spot.unit),
                             .color = cloud.color},
                   .motion = {.gravity = cloud.gravity},
                   .overLife = {.color = cloud.fade, .size = cloud.grow}},
                  cloud.seconds);
}

// Leaves the budget alone, so that a heavy blow or a collapse, already counted by its caller, is
// not counted again for its crack.
void CrackInner(const WarSpot& spot, float sizeM, float life) {
    // Keeps a crack visible where a metre is tiny: 1.6 m at a unit of 0.05 would be 0.08 wide and
    // is raised to 0.15.
    constexpr float kSmallest = 0.15f;  // world units
    constexpr float kShortest = 0.5f;
    AddFadingMark(spot, {.material = Materials().cracks[AnyOf(0, 1)],
                         .side = std::max(spot.unit * sizeM, kSmallest),
                         .above = 0.08f,
                         .life = std::max(life, kShortest),
                         .alpha = 0.92f});
}

}  // namespace

void ZARN_KvImpactFx::MeleeHit(const WarSpot& spot, bool heavy) {
    // The parent is tested first, so a spot without one uses up nothing. One Take pays for the
    // dust, the chips and the crack together.
    if (!spot.parent || !budget.Take()) {
        return;
    }
    const int dust = heavy ? AnyOf(12, 20) : AnyOf(6, 10);
    const int chips = heavy ? AnyOf(8, 12) : AnyOf(4, 6);
    // The node outlives its particles, or they would vanish in mid-air: here the longest life is
    // 0.65 s and the node stays for 1.6 s. Keep that margin when changing either number.
    Raise(spot, 0.04f, Materials().dust,
          {.bursts = {{0, dust}},
           .life = {0.35f, 0.65f},
           .speed = {0.4f, 1.3f},
           .size = {0.35f, 0.8f},
           .color = {{0.6f, 0.52f, 0.4f, 0.5f}, {0.76f, 0.69f, 0.55f, 0.35f}},
           .gravity = -0.08f,
           .shape = Fountain(0.28f),
           .grow = Curve::Linear(0.7f, 1.9f),
           .fade = FadeOut(1, 0.15f),
           .seconds = 1.6f});
    Throw(spot, 0.06f,
          {.count = chips,
           .life = {0.45f, 0.85f},
           .speed = {1.2f, 3.4f},
           .size = {0.08f, 0.18f},
           .color = {{0.3f, 0.23f, 0.15f}, {0.46f, 0.37f, 0.24f}},
           .gravity = 1.7f,
           .radius = 0.22f,
           .seconds = 1.8f});
    if (heavy) {
        CrackInner(spot, 1.6f, 12);
    }
}

// A lighter MeleeHit: at most 4 puffs and 3 chips, and no crack. It draws on the same budget, so a
// hail of arrows can also use up the room for blows.
void ZARN_KvImpactFx::ArrowHit(const WarSpot& spot) {
    if (!spot.parent || !budget.Take()) {
        return;
    }
    Raise(spot, 0.03f, Materials().dust,
          {.bursts = {{0, AnyOf(3, 4)}},
           .life = {0.25f, 0.45f},
           .speed = {0.3f, 0.9f},
           .size = {0.18f, 0.4f},
           .color = {{0.62f, 0.55f, 0.43f, 0.45f}, {0.75f, 0.68f, 0.55f, 0.32f}},
           .gravity = -0.05f,
           .shape = Fountain(0.12f),
           .grow = Curve::Linear(0.8f, 1.7f),
           .fade = FadeOut(1, 0.1f),
           .seconds = 1.2f});
    Throw(spot, 0.04f,
          {.count = 3,
           .life = {0.35f, 0.6f},
           .speed = {0.9f, 2.4f},
           .size = {0.06f, 0.13f},
           .color = {{0.3f, 0.23f, 0.15f}, {0.44f, 0.35f, 0.23f}},
           .gravity = 1.8f,
           .radius = 0.14f,
           .seconds = 1.4f});
}

// Shown even when the window is full, but it still takes a place from the blows and arrows that
// follow.
void ZARN_KvImpactFx::Crack(const WarSpot& spot, float sizeM, float life) {
    if (spot.parent) {
        budget.Note();
        CrackInner(spot, sizeM, life);
    }
}

void ZARN_KvImpactFx::BuildingHit(const WarSpot& spot, float sizeM) {
    if (!spot.parent) {
        return;
    }
    budget.Note();
    // A size of zero or less still gives a visible hit.
    const float size = std::max(sizeM, 0.5f);
    // Larger buildings throw coarser pieces, within limits. A size of 4 gives 1.4, so chips of
    // about 0.17 to 0.42 m; sizes below about 1.7 stay at 0.6 and those above about 5.7 at 2.
    const float grain = Clamp(0.35f * size, 0.6f, 2);
    Throw(spot, 0.45f * size,
          {.count = AnyOf(8, 14),
           .life = {0.7f, 1.3f},
           .speed = {2, 6.5f},
           .size = {0.12f * grain, 0.3f * grain},
           .color = {{0.34f, 0.24f, 0.14f}, {0.55f, 0.55f, 0.55f}},
           .gravity = 1.7f,
           .radius = 0.25f * size,
           .seconds = 2.4f});
    Raise(spot, 0.45f * size, Materials().dust,
          {.bursts = {{0, AnyOf(8, 12)}},
           .life = {0.6f, 1.1f},
           .speed = {0.5f, 1.6f},
           .size = {0.5f * grain, 1.1f * grain},
           .color = {{0.55f, 0.52f, 0.48f, 0.45f}, {0.72f, 0.68f, 0.62f, 0.32f}},
           .gravity = -0.06f,
           .shape = Ball(0.3f * size),
           .grow = Curve::Linear(0.7f, 1.8f),
           .fade = FadeOut(1, 0.2f),
           .seconds = 2.2f});
}

void ZARN_KvImpactFx::BuildingCollapse(const WarSpot& spot, float sizeM) {
    if (!spot.parent) {
        return;
    }
    budget.Note();
    const float size = std::max(sizeM, 1.0f);
    // For a size of 10, drift is 1.5 and puff 3.1, so the smoke moves at 1.5 to 3.9 m/s in puffs
    // of about 3.7 to 7.4 m.
    const float drift = 0.5f + 0.1f * size;
    const float puff = 0.6f + 0.25f * size;
    // Four shrinking bursts keep the smoke coming for 1.7 s. The last puffs are gone by 1.7 + 4 =
    // 5.7 s, well before the node is removed at 8 s.
    Raise(spot, 0.3f * size, Materials().smoke,
          {.bursts = {{0, 16}, {0.45f, 14}, {1, 10}, {1.7f, 8}},
           .life = {3, 4},
           .speed = {drift, 2.6f * drift},
           .size = {1.2f * puff, 2.4f * puff},
           .color = {{0.42f, 0.39f, 0.34f, 0.55f}, {0.66f, 0.62f, 0.55f, 0.4f}},
           .gravity = -0.12f,
           .shape = Ball(std::max(0.4f * size, 0.6f)),
           .grow = Curve::Linear(0.55f, 2.2f),
           .fade = FadeOut(0.85f, 0.3f),
           .seconds = 8});
    // The pieces keep one size however large the building is; only the area they start from grows
    // with it.
    Throw(spot, 0.3f,
          {.count = AnyOf(30, 40),
           .life = {0.9f, 1.8f},
           .speed = {3, 10},
           .size = {0.12f, 0.36f},
           .color = {{0.32f, 0.22f, 0.13f}, {0.56f, 0.56f, 0.54f}},
           .gravity = 1.9f,
           .radius = std::max(0.35f * size, 0.4f),
           .seconds = 3.4f});
    // This dust starts close to the ground and runs outward along it, while the smoke above swells
    // from a ball.
    Raise(spot, 0.1f, Materials().dust,
          {.bursts = {{0, AnyOf(18, 26)}},
           .life = {1.2f, 2.2f},
           .speed = {2, 6},
           .size = {0.5f, 1.2f},
           .color = {{0.6f, 0.55f, 0.47f, 0.4f}, {0.75f, 0.7f, 0.6f, 0.28f}},
           .gravity = -0.02f,
           .shape = LevelRing(std::max(0.45f * size, 0.4f)),
           .grow = Curve::Linear(0.8f, 2.4f),
           .fade = FadeOut(1, 0.1f),
           .seconds = 3.2f});
    CrackInner(spot, 1.2f * size, 40);
}

// Takes no part in the budget, as it is one lasting emitter and not a passing hit. The caller must
// keep the handle to be able to end it.
Handle<ParticleSystem> ZARN_KvImpactFx::DamageSmoke(const WarSpot& spot, float sizeM) {
    const float size = std::max(sizeM, 0.5f);
    // The capacity of 20 is enough for steady smoke: 4.5 puffs a second that live up to 3.4 s make
    // about 15 at a time.
    return AddWarEmitter(
        spot.parent, spot.Raised(0.55f * size), Materials().smoke,
        {.duration = 4,
         .loops = true,
         .capacity = 20,
         .emission = {.perSecond = 4.5f},
         .shape = Ball(std::max(0.22f * size, 0.2f) * spot.unit),
         .start = {.life = {2, 3.4f},
                   .speed = spot.Lengths(0.35f, 0.9f),
                   .size = spot.Lengths(0.7f, 1.4f),
                   .color = {{0.22f, 0.21f, 0.2f, 0.42f}, {0.45f, 0.43f, 0.4f, 0.28f}}},
         .motion = {.gravity = -0.16f},
         .overLife = {.color = FadeOut(1, 0.25f), .size = Curve::Linear(0.6f, 2)}},
        std::nullopt);
}

}  // namespace Orvessa::Keepwright
