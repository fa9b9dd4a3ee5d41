// The crescents that a move throws at its target.
#include "engine/math/directions.hpp"
#include "skills/timeline/pieces.hpp"
#include "skills/timeline/timeline_sprites.hpp"

namespace Orvessa::Keepwright::ZARN_TLSkillFx {

/// One picture of several that fly together. Lengths are shares of the whole crescent's width.
struct Pieces::ThrownLayer {
    int steps = 0;  ///< in front of the hero's picture
    // Holds the function and not its sprite, so the constant tables below can be set up at program
    // start without painting anything. Throw calls it.
    Ref<Sprite> (*sprite)() = TimelineSprites::Crescent;
    Color color{};
    Growth width{};
    float flatness = 1;  ///< height over width
    // Measured along the flight, where negative is behind: {-0.15, 0} starts 15 percent of the
    // width behind the start and ends right on the goal.
    Growth ahead{};      ///< of where it starts and of where it ends
    // Measured across the flight; positive lies to the left of its direction.
    float aside = 0;
    // Added to the flight time, which also slows the layer, as Throw spreads the path over the
    // whole life.
    float lingers = 0;  ///< seconds
    float fadeIn = 0.01f;
    float delay = 0;
    bool glows = true;
};

namespace {

using Layer = Pieces::ThrownLayer;

constexpr Color kWarm{1, 0.8f, 0.45f};

// The bronze layer is wider, starts further back and lies one step lower, so it shows as a rim and
// a trail around the bright one.
const Layer kCrescent[] = {
    {.steps = 44,
     .color = BRONZE.WithAlpha(0.55f),
     .width = {0.8f, 1.15f},
     .flatness = 0.6f,
     .ahead = {-0.15f, 0},
     .lingers = 0.14f,
     .fadeIn = 0.03f},
    {.steps = 45,
     .color = {1, 0.84f, 0.52f},
     .width = {0.7f, 1},
     .flatness = 0.55f,
     .ahead = {0, 0.2f},
     .lingers = 0.08f,
     .fadeIn = 0.02f},
};

/// A dark edge, the blade of light with its white core, and three images that fall behind.
const Layer kDaoQi[] = {
    {.steps = 42,
     .color = {0.12f, 0.07f, 0.03f, 0.35f},
     .width = {0.6f, 1.08f},
     .flatness = 0.7f,
     .ahead = {-0.05f, 0},
     .lingers = 0.08f,
     .glows = false},
    {.steps = 44,
     .color = {1, 0.74f, 0.38f, 0.75f},
     .width = {0.55f, 1},
     .flatness = 0.62f,
     .ahead = {0, 0.15f},
     .lingers = 0.1f},
    {.steps = 46,
     .color = {1, 0.97f, 0.88f},
     .width = {0.55f, 0.95f},
     .flatness = 0.5f,
     .ahead = {0.06f, 0.2f},
     .lingers = 0.06f,
     .fadeIn = 0.005f},
};

Layer AfterImage(int number) {
    // Numbers 1 to 3 give sizes of 0.78, 0.56 and 0.34, and each image starts 0.035 s after the
    // one before and stops a further quarter of the width short. From 5 on the size would be
    // negative.
    const float size = 1 - 0.22f * number;
    return {.steps = 43,
            .color = kWarm.WithAlpha(0.5f * size),
            .width = {0.4f * size, 0.75f * size},
            .flatness = 0.45f,
            .ahead = {0, -0.25f * number},
            .delay = 0.035f * number};
}

/// Two to each side, and one between them.
Layer SideStreak(int number) {
    // Numbers 0 to 4 lie at -0.18, -0.09, 0, 0.09 and 0.18 of the width to the side, and leave
    // 0.02 s apart.
    return {.steps = 43,
            .sprite = TimelineSprites::Streak,
            .color = {1, 0.85f, 0.55f, 0.55f},
            .width = {0.6f, 1.1f},
            .flatness = 0.045f,
            .ahead = {-0.3f, -0.5f},
            .aside = 0.09f * (number - 2),
            .delay = 0.02f * number};
}

}  // namespace

void Pieces::Throw(const Layer& layer, const Thrown& thrown) const {
    const float width = Metres(thrown.width);
    const Vec3 ahead = Normalized(thrown.to - thrown.from) * width;
    const Vec3 aside = Vec3(-ahead.y, ahead.x, 0) * layer.aside;
    // The layer reaches its end only when its life is over. With 0.3 s of flight and 0.14 s of
    // lingering it lives 0.44 s and has covered about 68 percent of its path when the flight time
    // is up. The sum must be above zero, as the velocity is divided by it.
    const float life = thrown.seconds + layer.lingers;
    // A sense of -1 makes the height negative, which mirrors the picture across its line of
    // flight.
    const Vec2 shape = Vec2(1, layer.flatness * thrown.sense) * width;
    const Vec3 from = thrown.from + aside + ahead * layer.ahead.from;
    const Vec3 to = thrown.to + aside + ahead * layer.ahead.to;
    const StagedLook look{.sprite = layer.sprite(),
                          .at = from,
                          .glow = layer.glows ? 1.0f : 0.0f,
                          .size = shape * layer.width.from,
                          .endSize = shape * layer.width.to,
                          .color = layer.color,
                          .life = life,
                          .fadeIn = layer.fadeIn,
                          .degrees = DegreesOf(ahead),
                          .velocity = (to - from) / life};
    // The look is fixed now and copied, so a delayed layer keeps the same path even if the hero
    // moves meanwhile. Its layer and order are read from the hero only when Show runs. Without a
    // delay it shows before this returns.
    Later(rig_, layer.delay,
          [look, steps = layer.steps](const Pieces& pieces) { pieces.Show(steps, look); });
}

void Pieces::Crescent(const Thrown& thrown) const {
    constexpr int kPuffs = 5;
    for (const Layer& layer : kCrescent) {
        Throw(layer, thrown);
    }
    const Vec3 ground = kUp * Metres(0.55f);
    // Puffs rise under the crescent at each fifth of the path, timed to the nominal flight: over
    // 0.5 s they come 0.1 s apart, the last one at the goal.
    for (int i = 1; i <= kPuffs; ++i) {
        const float share = static_cast<float>(i) / kPuffs;
        const Vec3 at = Lerp(thrown.from, thrown.to, share) - ground;
        Later(rig_, thrown.seconds * share,
              [at](const Pieces& pieces) { pieces.Puff(at, 0.5f, 0.4f, 0.35f); });
    }
}

// Throws eleven layers in all: three from the table, three images behind them and five streaks,
// with one soft light on the ground below.
void Pieces::DaoQi(const Thrown& thrown) const {
    for (const Layer& layer : kDaoQi) {
        Throw(layer, thrown);
    }
    for (int i = 1; i <= 3; ++i) {
        Throw(AfterImage(i), thrown);
    }
    for (int i = 0; i < 5; ++i) {
        Throw(SideStreak(i), thrown);
    }
    const Vec3 ground = kUp * Metres(0.5f);
    // Has no lingering time, so it covers the whole path in exactly thrown.seconds, which must be
    // above zero. Its drawing order is set once, from the y where it starts.
    ShowOnGround({.sprite = TimelineSprites::Dot(),
                  .at = thrown.from - ground,
                  .glow = 1,
                  .size = Vec2(Metres(0.5f * thrown.width)),
                  .endSize = Vec2(Metres(0.7f * thrown.width)),
                  .color = {1, 0.7f, 0.35f, 0.45f},
                  .life = thrown.seconds,
                  .fadeIn = 0.02f,
                  .velocity = (thrown.to - thrown.from) / thrown.seconds});
}

}  // namespace Orvessa::Keepwright::ZARN_TLSkillFx
