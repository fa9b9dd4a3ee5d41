/*
 * Throws short-lived quads off buildings and trees when they are hit, thaw or crumble. Each
 * function picks a picture and a look, and passes them through `Bill` to `LiveQuads`, which holds
 * the quads from then on; nothing here is kept between calls. A blow on a building gives chips,
 * dust and a touch of its element, in that order. Where an atlas may be missing, some functions
 * ask `AtlasSheet::Of` first and fall back on another picture.
 */
#include "skills/scenery/bursts.hpp"

#include "skills/quads/live_quads.hpp"
#include "skills/scenery/cells.hpp"
#include "skills/toolkit/aim.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

// Drops the handle that `Add` returns, so a quad can't be changed once thrown. If the texture is
// missing nothing is added, and the caller isn't told.
void Bill(const Picture& picture, const QuadLook& look) {
    LiveQuads::Add(FK::BILL, picture, look);
}

bool IsStone(const WrObj& object) {
    return object.mat == SceneryKind::Stone;
}

/// A point of the box; each share is of its size, from its lowest corner.
Vec3 PointIn(const Bounds& box, Roll height) {
    constexpr Roll kAnywhere{0, 1};
    // `height` is a share from bottom to top: {0.5f, 1} picks the upper half, and 0 the floor of
    // the box.
    return box.Min() + box.Size() * Vec3(kAnywhere(), height(), kAnywhere());
}

void ThrowChips(const WrObj& object, Vec3 at, Vec3 direction, float weight) {
    // A weight of 1 throws 4 chips. A weight of 0.1 rounds to 0 but still throws 1, and 2 would
    // give 8 but is held to 6.
    for (int i = Clamp(RoundToInt(4 * weight), 1, 6); i > 0; --i) {
        // Minus `direction` sends the chips back to where the blow came from. The random part is
        // scaled down to 0.8, so that it scatters them without outweighing this.
        const Vec3 outward = Normalized(InBall() * 0.8f - direction);
        // `life`, `size` and `spin` go in as ranges, but `v` is a plain vector, so its rolls are
        // drawn here, anew for each chip.
        Bill(IsStone(object) ? W_STONE : W_WOOD,
             {.at = at,
              .life = {0.5f, 0.85f},
              .size = {0.035f, 0.06f},
              .alpha = true,
              .fin = 0.02f,
              .spin = {-600, 600},
              .v = outward * Roll(1, 2.2f)() + kUp * Roll(0.8f, 2)(),
              .grav = true});
    }
}

void RaiseDust(const WrObj& object, Vec3 at, Vec3 direction, float weight) {
    // The weight changes just the final size: 1 grows the puff from 0.08 to 0.32, and 2 to 0.44.
    // Without `grav` it keeps drifting up and back from the wall at the same pace.
    Bill(W_DUST, {.at = at,
                  .size = {0.08f, 0.12f * weight + 0.2f},
                  .color = IsStone(object) ? Color{0.85f, 0.85f, 0.85f, 0.55f}
                                           : Color{1, 0.92f, 0.8f, 0.55f},
                  .alpha = true,
                  .fin = 0.1f,
                  .rot = kAnyAngle,
                  .v = kUp * 0.25f - direction * 0.2f});
}

void Drops(int count, const QuadLook& look, float spread, float lift) {
    for (int i = 0; i < count; ++i) {
        // A copy for each drop, since each gets its own speed. `v`, `alpha` and `grav` are
        // overwritten, so setting them in `look` has no effect.
        QuadLook drop = look;
        drop.v = InBall() * spread + kUp * lift;
        drop.alpha = true;
        drop.grav = true;
        Bill(ND_BUBBLE, drop);
    }
}

void Spark(Vec3 at, float weight, Color color) {
    // Stays where it is and, as `alpha` is left false, asks to add light. A weight of 2 lets it
    // grow to 0.28.
    Bill(DM_SPARK, {.at = at,
                    .life = 0.14f,
                    .size = {0.08f, 0.06f * weight + 0.16f},
                    .color = color,
                    .fin = 0.03f,
                    .rot = kAnyAngle});
}

void ThrowElement(WorldImpact::El element, Vec3 at, float weight) {
    using enum WorldImpact::El;
    // Just the sparks use `weight`; the other elements throw the same amount however hard the
    // blow.
    switch (element) {
        case HOA:
            Bill(WR_EMBER, {.at = at,
                            .life = 0.8f,
                            .size = {0.05f, 0.1f},
                            .color = {1, 0.6f, 0.3f},
                            .fin = 0.05f,
                            .v = kUp * 0.8f});
            break;
        case BANG:
            Bill(TY_SHARDS, {.at = at,
                             .life = 0.5f,
                             .size = {0.06f, 0.12f},
                             .color = {0.8f, 0.92f, 1, 0.9f},
                             .fin = 0.05f,
                             .v = kUp * 0.6f});
            break;
        case THUY:
            Drops(4,
                  {.at = at,
                   .life = 0.6f,
                   .size = {0.025f, 0.04f},
                   .color = {0.75f, 0.9f, 1, 0.9f},
                   .fin = 0.03f},
                  /*spread=*/1.4f, /*lift=*/0.8f);
            break;
        case DOC:
            Drops(3,
                  {.at = at,
                   .life = 0.7f,
                   .size = {0.03f, 0.05f},
                   .color = {0.7f, 1, 0.6f, 0.9f},
                   .fin = 0.03f},
                  /*spread=*/1.2f, /*lift=*/0.6f);
            break;
        case KIM:
            Spark(at, weight, {1, 0.9f, 0.7f});
            break;
        case LOI:
            Spark(at, weight, {0.8f, 0.7f, 1});
            break;
        case THO:
            // Adds nothing of its own: the chips and dust of the burst are all that shows.
            break;
    }
}

}  // namespace

void WrMaterialBurst(const WrObj& object, const WorldImpact& impact, float weight, Vec3 at) {
    ThrowChips(object, at, impact.direction, weight);
    RaiseDust(object, at, impact.direction, weight);
    ThrowElement(impact.element, at, weight);
}

void ShedLeaves(WorldImpact::El element, Vec3 crown, Vec3 outward, float weight) {
    const bool burns = element == WorldImpact::El::HOA;
    // For fire the test stops at `burns`, so the leaf atlas isn't loaded for a tree that sheds
    // embers.
    const bool hasLeaves = !burns && AtlasSheet::Of(TY_ATLAS) != nullptr;
    const QuadLook leaf{.life = {0.8f, 1.3f},
                        .size = {0.05f, 0.08f},
                        .color = {0.45f, 0.62f, 0.22f, 0.95f},
                        .alpha = true};
    const QuadLook scrap{
        .life = {0.6f, 1.1f},
        .size = {0.03f, 0.05f},
        .color = burns ? Color{1, 0.55f, 0.25f, 0.9f} : Color{0.45f, 0.6f, 0.25f, 0.9f},
        .alpha = !burns};
    // Must follow the same choice as `look` below, or a picture would get the colour and blending
    // meant for another.
    const Picture& picture = hasLeaves ? TY_PETALS : burns ? WR_EMBER : WR_ROCKS;
    // Rounds up, so a weight of 0.1 still sheds one piece and 1 sheds three; 0 sheds none.
    for (int i = CeilToInt(3 * weight); i > 0; --i) {
        QuadLook look = hasLeaves ? leaf : scrap;
        look.at = crown + InBall() * 0.5f;
        look.fin = 0.05f;
        look.spin = {-300, 300};
        look.v = outward * Roll(0.6f, 1.4f)() - kUp * 0.3f;
        // Embers keep their first speed, sinking gently at 0.3, while leaves and scraps gather
        // speed and bounce.
        look.grav = !burns;
        Bill(picture, look);
    }
}

void WrSteam(const WrObj& object) {
    const Vec3 centre = WrBounds(object.go).center;
    for (int i = 0; i < 3; ++i) {
        // Three puffs, each moved a little from the centre, so that they overlap as a loose cloud
        // rather than one disc.
        Bill(ND_CLOUD, {.at = centre + InBall() * 0.4f,
                        .life = 1.2f,
                        .size = {0.12f, 0.3f},
                        .color = {0.95f, 0.95f, 1, 0.45f},
                        .alpha = true,
                        .fin = 0.15f,
                        .v = kUp * 0.6f});
    }
}

void WrDrip(const WrObj& object) {
    // Starts in the upper half of the box with a slight downward speed, to which `grav` then adds.
    Bill(ND_BUBBLE, {.at = PointIn(WrBounds(object.go), {0.5f, 1}),
                     .life = 0.7f,
                     .size = {0.02f, 0.03f},
                     .color = {0.8f, 0.92f, 1, 0.85f},
                     .alpha = true,
                     .fin = 0.05f,
                     .v = -kUp * 0.2f,
                     .grav = true});
}

void WrDebrisFall(const WrObj& object) {
    const Bounds box = WrBounds(object.go);
    // The box point settles the place across the ground; the height is drawn apart, as a share of
    // the box's top. With a top of 10, between 6 and 9.5 is passed on.
    const Vec3 at = Gd(PointIn(box, 0), box.Max().y * Roll(0.6f, 0.95f)());
    // The chips' atlas may be missing; `WR_ROCKS` comes from another one, so a piece can still
    // fall.
    const bool hasChips = AtlasSheet::Of(WR_ATLAS) != nullptr;
    Bill(hasChips ? (IsStone(object) ? W_STONE : W_WOOD) : WR_ROCKS, {.at = at,
                                                                      .life = 0.9f,
                                                                      .size = {0.03f, 0.05f},
                                                                      .alpha = true,
                                                                      .fin = 0.02f,
                                                                      .spin = {-300, 300},
                                                                      .v = InBall() * 0.4f,
                                                                      .grav = true});
    // Made together with the piece, not when it lands. It lives 1.2 seconds against 0.9, and so
    // outlasts it.
    Bill(WR_SHOCK, {.at = Gd(at, 0.1f),
                    .life = 1.2f,
                    .size = {0.06f, 0.16f},
                    .color = {0.7f, 0.65f, 0.58f, 0.3f},
                    .alpha = true,
                    .fin = 0.15f,
                    .v = kUp * 0.15f});
}

}  // namespace Orvessa::Keepwright::Skills
