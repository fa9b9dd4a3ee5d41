/*
 * Marks a boss's strikes on the ground with flat sprites, first as a warning that lasts about as
 * long as the delay, then as the blow itself. Small helpers describe a disc, a ring, a shock or a
 * piece of art as a `Mark`, and `SpawnFit` turns that into a sprite of the wanted width. Sizes
 * arrive in cells and are converted to world units before they reach a `Mark`. Nothing is
 * remembered between a warning and its landing, so the caller has to pass the same place and size
 * to both.
 */
#include "battle/presentation/strike_marks.hpp"

#include "effects/flat/fx.hpp"
#include "engine/math/directions.hpp"
#include "ui/art.hpp"

namespace Orvessa::Keepwright::StrikeMarks {
namespace {

// Runs from 760 to 764. The safe disc needs a place after the ordinary disc, because it lies
// within it.
enum Order { kShockOrder = 760, kGrowingOrder, kDiscOrder, kSafeOrder, kArtOrder };

constexpr float kLinger = 0.1f;  ///< seconds by which a warning outlasts its delay

/// A sprite that lies on the ground.
struct Mark {
    const char* sprite = "zarn_fx_ring";
    Vec3 at{0.0f};
    Color color = kWhite;
    Vec2 width{1};  ///< at its start and its end, in world units
    float life = 0;
    float spin = 0;
    float angle = 0;
    int order = kDiscOrder;
};

float InWorld(float cells) {
    return cells * ZARN_FX::CellSize();
}

// Draws nothing if the sprite is missing.
void SpawnFit(const Mark& mark) {
    if (const Ref<Sprite> sprite = ZARN_Art::S(mark.sprite)) {
        // Turns widths in world units into scale factors: a width of 3 for a sprite 1.5 wide gives
        // 2. Only the sprite's width is fitted, and its height follows in proportion. The floor of
        // 0.01 keeps a sprite of no width from dividing by zero.
        const Vec2 size = mark.width / std::max(sprite->Size().x, 0.01f);
        ZARN_FxSprite::Spawn(mark.sprite, {.at = mark.at,
                                           .color = mark.color,
                                           .size = {size.x, size.y},
                                           .life = mark.life,
                                           .flat = true,
                                           .spin = mark.spin,
                                           .zRot = mark.angle,
                                           .order = mark.order});
    }
}

void UltArt(const char* sprite, Vec3 at, float width, float life, float angle = 0) {
    SpawnFit({.sprite = sprite,
              .at = at,
              .width = Vec2(width),
              .life = life,
              .angle = angle,
              .order = kArtOrder});
}

void Disc(Vec3 at, Color color, float width, float delay, int order = kDiscOrder) {
    SpawnFit(
        {.at = at, .color = color, .width = Vec2(width), .life = delay + kLinger, .order = order});
}

/// It reaches the disc's rim as the blow lands.
void GrowingRing(Vec3 at, Color color, float width, float delay) {
    // The life is the delay itself, without `kLinger`, so the growth ends with the delay while the
    // disc stays 0.1 seconds longer.
    SpawnFit({.at = at,
              .color = color,
              .width = {InWorld(0.3f), width},
              .life = delay,
              .order = kGrowingOrder});
}

// Bursts outward from 0.4 of its width: a shock 5 wide starts at 2.
void Shock(Vec3 at, Color color, float width, float life) {
    SpawnFit({.at = at,
              .color = color,
              .width = {0.4f * width, width},
              .life = life,
              .spin = 26,
              .order = kShockOrder});
}

/// The line that a cleave runs along.
struct Lane {
    explicit Lane(const Ultimate& cleave)
        : start(cleave.origin),
          length(InWorld(cleave.boss.zarnSlamLen)),
          width(InWorld(cleave.boss.zarnSlamWidth)) {
        // Only the way across the ground plane counts. An aim less than 0.001 units from the
        // origin has no usable direction, so the lane then points along `kUp`.
        const Vec3 way(Vec2(cleave.aim - start), 0);
        direction = LengthSquared(way) < 1e-6f ? kUp : Normalized(way);
    }

    Vec3 At(int step, int steps) const {
        // `steps` must not be 0. Step 0 is the start and step `steps` the far end, so a loop over
        // both ends draws one mark more than there are steps.
        return start + direction * (length * static_cast<float>(step) / static_cast<float>(steps));
    }
    Vec3 Middle() const { return At(1, 2); }
    float Angle() const { return DegreesOf(direction); }

    Vec3 start;
    Vec3 direction;
    // Like `width`, in world units; the constructor converts both from cells.
    float length;
    float width;
};

void WarnOfCleave(const Ultimate& cleave, float delay) {
    const Lane lane(cleave);
    // Longer lanes get more discs, so that the row stays closed. A length of 5 cells gives 7 steps
    // and 8 discs; a length of 2 would round to 3 and is raised to 4, for 5 discs.
    const int steps = std::max(RoundToInt(cleave.boss.zarnSlamLen * 1.4f), 4);
    for (int step = 0; step <= steps; ++step) {
        Disc(lane.At(step, steps), TintOf(kCleave), lane.width, delay);
    }
    // The art is fitted by its width, so it takes the lane's length and is turned to lie along it.
    UltArt("ULT_2_WARN", lane.Middle(), lane.length, delay + kLinger, lane.Angle());
}

void LandCleave(const Lane& lane) {
    // Seven shocks, whatever the length of the lane.
    constexpr int kSteps = 6;
    for (int step = 0; step <= kSteps; ++step) {
        Shock(lane.At(step, kSteps), {1, 0.25f, 0.15f, 1}, 1.2f * lane.width, /*life=*/0.45f);
    }
    UltArt("ULT_2_HIT", lane.Middle(), 1.1f * lane.length, /*life=*/0.55f, lane.Angle());
}

}  // namespace

void WarnOfSlam(Vec3 centre, float radius, float delay) {
    // The radius is doubled because marks are sized by their full width: a radius of 2 cells makes
    // a disc 4 cells wide.
    Disc(centre, {1, 0.12f, 0.06f, 0.95f}, InWorld(2 * radius), delay);
    GrowingRing(centre, {1, 0.4f, 0.1f, 0.75f}, InWorld(2 * radius), delay);
}

void LandSlam(Vec3 centre, float radius) {
    Shock(centre, {1, 0.5f, 0.2f, 1}, InWorld(2 * radius), /*life=*/0.6f);
    ZARN_FX::Dust(centre, {0.6f, 0.5f, 0.4f, 1}, /*count=*/10);
}

void WarnOf(const Ultimate& ultimate, float delay) {
    const auto& [boss, origin, aim] = ultimate;
    const Color tint = TintOf(boss.zarnSlamKind);
    const float width = InWorld(2 * boss.zarnSlamRadius);
    if (boss.zarnSlamKind == kCleave) {
        WarnOfCleave(ultimate, delay);
    } else if (boss.zarnSlamKind == kThunder) {
        // Thunder strikes where it is aimed, while the frost ring below stays centred on the
        // boss's origin.
        Disc(aim, tint, width, delay);
        GrowingRing(aim, {1, 1, 0.6f, 0.7f}, width, delay);
        UltArt("ULT_3_WARN", aim, width, delay + kLinger);
    } else {
        Disc(origin, tint, width, delay);
        // Marks the inner circle in a colour of its own. In the same order as the frost disc it
        // could be covered by it.
        Disc(origin, {0.7f, 1, 0.75f, 0.95f}, InWorld(2 * boss.zarnSlamInner), delay, kSafeOrder);
        UltArt("ULT_4_WARN", origin, width, delay + kLinger);
    }
}

void Land(const Ultimate& ultimate) {
    const auto& [boss, origin, aim] = ultimate;
    // In world units already, unlike the boss's value, so the widths below are plain multiples of
    // it.
    const float radius = InWorld(boss.zarnSlamRadius);
    if (boss.zarnSlamKind == kCleave) {
        LandCleave(Lane(ultimate));
    } else if (boss.zarnSlamKind == kThunder) {
        Shock(aim, {1, 0.9f, 0.35f, 1}, 2 * radius, /*life=*/0.55f);
        ZARN_FX::Embers(aim, {0.7f, 0.85f, 1, 1}, /*count=*/10, /*spread=*/1.2f,
                        /*life=*/0.6f);
        // Raised by 0.8 cells above the point of impact, and wider than the shock: a radius of 1
        // gives a shock 2 wide and art 2.6 wide.
        UltArt("ULT_3_HIT", aim + kUp * InWorld(0.8f), 2.6f * radius, /*life=*/0.5f);
    } else {
        Shock(origin, {0.6f, 0.9f, 1, 1}, 2 * radius, /*life=*/0.7f);
        ZARN_FX::Dust(origin, {0.85f, 0.95f, 1, 1}, /*count=*/14);
        UltArt("ULT_4_HIT", origin, 2.2f * radius, /*life=*/0.7f);
    }
}

// Sorts kinds as `WarnOf` and `Land` do, with frost for whatever is neither a cleave nor thunder.
// A new kind needs a branch in all three.
Color TintOf(int kind) {
    constexpr Color kBlood{1, 0.1f, 0.08f, 0.95f};
    constexpr Color kGold{1, 0.85f, 0.2f, 0.95f};
    constexpr Color kFrost{0.45f, 0.85f, 1, 0.95f};
    if (kind == kCleave) {
        return kBlood;
    }
    return kind == kThunder ? kGold : kFrost;
}

}  // namespace Orvessa::Keepwright::StrikeMarks
