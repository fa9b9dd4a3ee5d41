/*
 * Builds town walls, gates and wall posts from one table of tiers, which settles the shape and
 * finish of each. Callers either give a tier, counted from 1, or a style, which is first turned
 * into the tier that stands for its stage. The lookups subtract 1 and are checked, so a tier
 * outside the table throws std::out_of_range. Tiers topped with stakes take a branch of their own
 * almost everywhere, while the stone ones share a body and differ in what crowns it. Pieces are
 * one unit long and centred on the origin, so that they join end to end.
 */
#include "content/generator/buildings/designs/fortifications.hpp"

#include "content/generator/buildings/pieces/props.hpp"
#include "content/generator/buildings/pieces/structure.hpp"

namespace Orvessa::Keepwright::Content::Models {
namespace {

/// The game stretches a piece to the height of its level. Only a bamboo pole is as tall as that,
/// since a wall must not hide the buildings behind it.
constexpr float kPoleHeight = 1.6f;
// This comes to 0.832, and the pole rises to nearly twice that.
constexpr float kWallHeight = 0.52f * kPoleHeight;
constexpr Finish kGreenBamboo{Rgb(0xa8b45c)};
constexpr Finish kSandstone{Rgb(0xd0c09a), Pattern::Stones};
constexpr Finish kBluestone{Rgb(0x9aa6b0), Pattern::Stones};
constexpr Finish kCoping{Rgb(0x9ba3a8), Pattern::Tiles};
/// Faded, or a town's many would draw the eye from what the walls enclose.
constexpr Finish kPennant{.colour = Rgb(0xd8a04c), .bright = true};
constexpr Finish kMarble{Rgb(0xe4e0d4), Pattern::Stones};

// Stakes replace the whole wall, while the other two only crown a stone body.
enum class Top { Stakes, Merlons, Tiles };

// The stage does more than style the gate: it also picks the material of the leaf, and the gilt
// finial of a post.
struct WallTier {
    int stage;  ///< the style of its gate
    Top top;
    Finish body;
    Finish trim;
};

// The row is the tier less one. TierOf and FortressGate name tiers by number, so a row put in the
// middle would shift what they get. Rows short of the count would still compile, as stakes of
// stage 0.
constexpr std::array<WallTier, kWallTierCount> kTiers = {{
    {1, Top::Stakes, kGreenBamboo, kWood},
    {1, Top::Stakes, kBamboo, kTimber},
    {1, Top::Stakes, kWood, kIron},
    {2, Top::Merlons, kSandstone, kSand},
    {2, Top::Merlons, kStone, kPaleStone},
    {2, Top::Merlons, kBluestone, kPaleStone},
    {2, Top::Tiles, kSandstone, kCoping},
    {3, Top::Merlons, kPaleStone, kBronze},
    {3, Top::Tiles, kPaleStone, kCoping},
    {3, Top::Merlons, kMarble, kGilt},
    {3, Top::Tiles, kMarble, kYellowGlaze},
}};

/// The tier that stands for each stage in the 2D view.
int TierOf(const Style& style) {
    // Each of these rows has the stage it stands for: bamboo for 1, stone for 2 and pale stone for
    // 3.
    return std::array{2, 5, 8}[style.stage - 1];
}

void Stake(const Builder& site, float radius, float height, const Finish& finish) {
    // The shaft is straight up to two radii below the tip, then narrows to a point. The height
    // must be more than twice the radius, or the profile would fold back on itself.
    site.Lathe({.profile = {{radius, 0}, {radius, height - radius * 2}, {0, height}},
                .sides = 5,
                .finish = finish});
}

void Stakes(const Builder& site, float height, const Finish& wood, const Finish& rail) {
    for (int i = 0; i < 4; ++i) {
        // The stakes stand at -0.375, -0.125, 0.125 and 0.375, a rhythm that carries on into the
        // next piece. Their radius is a little over half the spacing, so they overlap. Every other
        // one is 9 percent shorter.
        Stake(site.At(0.25f * i - 0.375f, 0, 0), 0.13f, height * (1 - 0.09f * (i % 2)),
              wood.Shaded(1 - 0.06f * (i % 3)));
    }
    // The stretch deepens the rail to 0.29, more than a stake's 0.26, so one bar shows on both
    // faces of the wall.
    site.At({.at = {0, height * 0.5f, 0}, .stretch = {1, 1, 3.6f}})
        .Bar({-0.5f, 0, 0}, {0.5f, 0, 0}, 0.08f, rail);
}

/// The game enlarges gates by level, but not those who walk through.
float PassageHeight(int tier) {
    // The opening shrinks as the tier rises, from 2.2 at tier 1 to about 1.48 at tier 8 and 1.29
    // at tier 11. Enlarging the gate by the same divisor brings each back to 2.2.
    return 2.2f / (1 + 0.07f * static_cast<float>(tier - 1));
}

/// A bamboo pole with a small pennant that tapers to a point.
void PennantPole(const Builder& site) {
    constexpr float kTop = kPoleHeight - 0.06f;
    // The pole starts at 0.416, so in stone walls its foot is hidden in the body, which reaches
    // 0.632.
    site.Sweep({.path = {{0, 0.5f * kWallHeight, 0}, {0, kPoleHeight, 0}},
                .radius = 0.026f,
                .taper = 0.7f,
                .sides = 3,
                .finish = kBamboo});
    site.Sheet({{0, kTop, 0}, {0.26f, kTop - 0.1f, 0.05f}, {0, kTop - 0.2f, 0}}, kPennant);
}

}  // namespace

// The pennant is kept apart from the rampart so that FortressGate can use the wall without it.
void WallPiece(const Builder& site, int tier) {
    PennantPole(site);
    Rampart(site, tier);
}

void Rampart(const Builder& site, int tier) {
    const WallTier& wall = kTiers.at(tier - 1);
    if (wall.top == Top::Stakes) {
        Stakes(site, kWallHeight, wall.body, wall.trim);
        return;
    }
    constexpr float kCrown = 0.2f;
    // The crown is taken out of the wall's height, not added to it: 0.632 of body, 0.06 of ledge
    // and 0.14 of merlon make 0.832 again.
    constexpr float kBody = kWallHeight - kCrown;
    site.Box({.size = {1, kBody, 0.46f}, .taper = 0.94f, .finish = wall.body});
    const Builder top = site.Above(kBody);
    if (wall.top == Top::Tiles) {
        // A three-sided bar pressed to 0.4 of its height makes a low ridge that runs the full
        // length of the piece.
        top.At({.at = {0, 0.06f, 0}, .stretch = {1, 0.4f, 1}})
            .Sweep({.path = {{-0.5f, 0, 0}, {0.5f, 0, 0}},
                    .radius = 0.38f,
                    .sides = 3,
                    .capped = true,
                    .finish = wall.trim});
        return;
    }
    top.Box({.size = {1, 0.06f, 0.5f}, .finish = wall.trim});
    // The merlons leave 0.22 between them and 0.11 at each end, so the gap across a joint is 0.22
    // as well.
    for (const float x : {-0.25f, 0.25f}) {
        top.Box({.at = {x, 0.06f, 0}, .size = {0.28f, kCrown - 0.06f, 0.42f}, .finish = wall.body});
    }
}

void Gate(const Builder& site, int tier) {
    // Posts, beams, plate, lanterns and roof are all measured from this height, so the whole frame
    // follows the opening.
    const float passage = PassageHeight(tier);
    const WallTier& wall = kTiers.at(tier - 1);
    const Style style = StyleOf(wall.stage).OfDefence();
    for (const float side : {-1.0f, 1.0f}) {
        // Each stub is one unit long and covers 0.8 to 1.8 from the middle, which makes the gate
        // 3.6 wide.
        const Builder stub = site.At(side * 1.3f, 0, 0);
        if (wall.top == Top::Stakes) {
            Stakes(stub, kWallHeight, wall.body, wall.trim);
        } else {
            stub.Box({.size = {1, kWallHeight, 0.5f}, .taper = 0.94f, .finish = wall.body});
            stub.Box({.at = {0, kWallHeight, 0}, .size = {1, 0.08f, 0.54f}, .finish = kPaleStone});
        }
        site.Bar({side * 0.82f, 0, 0}, {side * 0.82f, passage + 0.4f, 0}, 0.17f, style.post);
        Lantern(site.At(side * 0.6f, passage, -0.1f));
    }
    for (const float height : {0.06f, 0.3f}) {
        site.Above(passage + height).Bar({-1.1f, 0, 0}, {1.1f, 0, 0}, 0.12f, style.post);
    }
    for (const float yaw : {0.0f, 180.0f}) {
        // The plate spans 0.08 to 0.28 above the passage, between the two beams, and is repeated
        // for the other face.
        site.At({.yaw = yaw}).Panel({0, passage + 0.08f, -0.02f}, {0.8f, 0.2f}, style.metal);
    }
    Roof(site.Above(passage + 0.38f), style,
         {.eaves = {2.2f, 0.7f}, .rise = 0.28f, .top = {1.7f, 0}});
    // The doorstep is as deep as the gate may be, or the game would enlarge a slighter one.
    site.Box({.size = {1.5f, 0.05f, 1.05f}, .finish = kPaleStone});
}

void FortressGate(const Builder& site) {
    constexpr int kTier = 8;
    Gate(site, kTier);
    for (const float side : {-2.3f, 2.3f}) {
        // The stretched pieces begin at 1.75, so they overlap the gate's stubs by 0.05. They take
        // the same tier so that the stone matches.
        Rampart(site.At({.at = {side, 0, 0}, .stretch = {1.1f, 1.4f, 1.2f}}), kTier);
    }
}

void GateLeaf(const Builder& site, int tier) {
    constexpr float kThickness = 0.08f;
    const WallTier& wall = kTiers.at(tier - 1);
    // The leaf starts at 0.06, clear of the doorstep's 0.05, and the 0.12 taken off leaves the
    // same gap above it.
    const float height = PassageHeight(tier) - 0.12f;
    const bool isBamboo = wall.stage == 1;
    // One edge lies on x = 0, so a turn about the origin swings the leaf like a door.
    site.Box({.at = {kGateHinge / 2, 0.06f, 0},
              .size = {kGateHinge, height, kThickness},
              .finish = isBamboo ? kBoards : kLacquer.With(Pattern::Planks)});
    for (const float share : {0.18f, 0.8f}) {
        // The bands are 0.03 thicker than the leaf, so they stand out by 0.015 on each face.
        site.Box({.at = {kGateHinge / 2, share * height, 0},
                  .size = {kGateHinge, 0.1f, kThickness + 0.03f},
                  .finish = isBamboo ? kTimber : kIron});
    }
}

void Palisade(const Builder& site) {
    Stakes(site, kWallHeight, Finish{}, Finish{}.Shaded(0.7f));
}

void WallPost(const Builder& site, int wallTier) {
    const WallTier& tier = kTiers.at(wallTier - 1);
    if (tier.top == Top::Stakes) {
        for (const float angle : {0.0f, 120.0f, 240.0f}) {
            // The angle also sets the height, so the three stakes reach 0.98, 1.06 and 1.14. The
            // wood is the same whatever the tier's body.
            Stake(site.At({.at = OnCircle(angle, 0.13f)}), 0.14f, 0.98f + angle / 1500,
                  kWood.Shaded(1.15f));
        }
        site.Lathe({.profile = {{0.29f, 0.46f}, {0.29f, 0.55f}}, .sides = 6, .finish = kTimber});
        return;
    }
    site.Box({.size = {0.46f, 0.86f, 0.46f}, .taper = 0.9f, .finish = tier.body});
    site.Lathe({.profile = {{0.34f, 0.86f}, {0.34f, 0.92f}, {0.14f, 1.0f}},
                .sides = 4,
                .finish = tier.trim});
    // The finial starts at 1.0, where the cap ends.
    if (tier.stage == kStageCount) {
        site.Lathe(
            {.profile = {{0.06f, 1.0f}, {0.12f, 1.08f}, {0, 1.24f}}, .sides = 4, .finish = kGilt});
    }
}

void WallPier(const Builder& site, const Style& style) {
    WallPost(site, TierOf(style));
}

void WallSpan(const Builder& site, const Style& style) {
    const WallTier& tier = kTiers.at(TierOf(style) - 1);
    // A span belongs between a pier at the origin and another at x = 1, so it is centred halfway.
    const Builder middle = site.At(0.5f, 0, 0);
    if (tier.top == Top::Stakes) {
        Stakes(middle.At({.stretch = {0.6f, 1, 0.8f}}), 0.82f, tier.body, tier.trim);
        return;
    }
    middle.Box({.size = {0.56f, 0.62f, 0.3f}, .finish = tier.body});
    middle.Box({.at = {0, 0.62f, 0}, .size = {0.57f, 0.07f, 0.36f}, .finish = tier.trim});
}

void WallCorner(const Builder& site, const Style& style) {
    WallPier(site, style);
    for (const float yaw : {0.0f, -90.0f}) {
        // The corner pier is drawn once, before the loop, as both arms start from it. Each arm
        // turns first and then steps one unit out, so its end pier lands along the turned
        // direction.
        WallSpan(site.At({.yaw = yaw}), style);
        WallPier(site.At({.yaw = yaw}).At(1, 0, 0), style);
    }
}

}  // namespace Orvessa::Keepwright::Content::Models
