// Towers, engines of war and traps.
#include "content/generator/buildings/designs/designs.hpp"
#include "content/generator/buildings/pieces/props.hpp"
#include "content/generator/buildings/pieces/structure.hpp"

namespace Orvessa::Keepwright::Content::Models {
namespace {

// ---- Parts of towers

void ArcheryTarget(const Builder& site) {
    site.Bar({0, 0, 0.08f}, {0, 0.55f, 0.08f}, 0.08f, kWood);
    Wheel(site.Above(0.52f), 0.27f, 0.07f, kCanvas);
    // A Disc lies flat, so the pitch of -90 turns it to face -z. Its height of 0.045 then points
    // forward and puts the red 0.01 in front of the wheel, which is 0.07 thick.
    site.At({.at = {0, 0.52f, 0}, .pitch = -90}).Disc({0, 0.045f, 0}, 0.13f, 8, kRedCloth);
}

/// An eight-sided tower with a flared head.
Builder RoundTower(const Builder& site, const Style& style, float radius, float height) {
    site.Lathe({.profile = {{radius * 1.25f, 0}, {radius * 1.2f, style.plinthHeight}},
                .finish = style.plinth});
    // Open, because the head below closes it. The head starts 0.1 lower, so that no gap shows, and
    // ends 0.2 above `height`, which is where the returned Builder stands.
    site.Lathe({.profile = {{radius, 0}, {radius * 0.9f, height / 2}, {radius * 0.8f, height}},
                .open = true,
                .finish = style.rampart});
    site.Lathe({.profile = {{radius * 0.8f, height - 0.1f},
                            {radius, height + 0.06f},
                            {radius, height + 0.2f}},
                .finish = style.stage == 1 ? kWood : kPaleStone});
    Door(site.At({.at = {0, style.plinthHeight, -radius * 0.91f}, .pitch = 4}), style,
         {radius * 0.36f, 0.45f});
    return site.Above(height + 0.2f);
}

void Orb(const Builder& site, float radius) {
    site.Blob({.radii = glm::vec3(radius),
               .sides = 8,
               .bands = 5,
               .smooth = true,
               .finish = {.colour = kSpark.colour}});
}

/// Three bent prongs that hold something above the origin.
void Prongs(const Builder& site, const Finish& metal) {
    for (const float angle : {20.0f, 140.0f, 260.0f}) {
        site.Sweep({.path = {OnCircle(angle, 0.15f), OnCircle(angle, 0.5f, 0.35f),
                             OnCircle(angle, 0.48f, 0.75f), OnCircle(angle, 0.25f, 1.1f)},
                    .radius = 0.09f,
                    .taper = 0.15f,
                    .finish = metal});
    }
}

// ---- Parts of engines of war

/// A drawn bow that shoots toward -z, with its grip at the origin.
void Bow(const Builder& site, const Finish& finish) {
    constexpr glm::vec3 kTip{1.15f, 0, 0.34f};
    constexpr glm::vec3 kMirror{-1, 1, 1};
    constexpr glm::vec3 kBend{0.62f, 0, 0.1f};
    // kMirror flips x, so one set of points serves both limbs. `swell` goes with the path, one
    // factor for each of its five points, and is thickest at the grip.
    site.Sweep({.path = {kTip * kMirror, kBend * kMirror, {0, 0, 0}, kBend, kTip},
                .radius = 0.12f,
                .swell = {0.45f, 0.85f, 1, 0.85f, 0.45f},
                .capped = true,
                .finish = finish});
    // The string is two straight runs from the tips to one point 1.05 behind the grip, where the
    // tail of a shaft belongs.
    for (const glm::vec3& tip : {kTip, kTip * kMirror}) {
        site.Sweep(
            {.path = {tip, {0, 0.06f, 1.05f}}, .radius = 0.022f, .sides = 3, .finish = kCanvas});
    }
}

/// A turntable with a pedestal. Returns its pivot, tilted up by `elevation` degrees.
Builder Mount(const Builder& floor, const Style& style, float elevation) {
    floor.Lathe({.profile = {{0.45f, 0}, {0.42f, 0.08f}}, .finish = style.metal});
    floor.Box({.size = {0.5f, 0.62f, 0.5f}, .taper = 0.55f, .finish = kTimber});
    // A positive elevation lifts the -z end, toward which the bows shoot. What stands upright on
    // the pivot leans instead: RocketRack passes -28 to tip its rockets toward -z.
    return floor.At({.at = {0, 0.62f, 0}, .pitch = elevation});
}

Finish BowFinish(const Style& style) {
    // The stage picks the entry without a check, here and in several traps below, so it has to be
    // 1, 2 or 3.
    return std::array{kClay, kIndigo, kLacquer}[style.stage - 1];
}

// ---- Parts of traps, which are small and low, but for those that guard the air

/// The patch of turned earth that a trap is set in.
Builder Bed(const Builder& site, const Style& style, float radius) {
    site.Lathe({.profile = {{radius, 0}, {radius * 0.86f, 0.07f}}, .finish = style.plinth});
    // The caller gets the top of the bed, so the parts of a trap count their heights from there.
    return site.Above(0.07f);
}

void Tether(const Builder& bed, glm::vec3 to) {
    bed.Lathe({.profile = {{0.07f, 0}, {0.07f, 0.16f}}, .sides = 4, .finish = kWood});
    bed.Bar({0, 0.1f, 0}, to, 0.02f, kCanvas);
}

}  // namespace

// ---- The towers themselves

void ArcherTower(const Builder& site, const Style& style) {
    // From stage 2 on a keep carries the stilts. They get shorter, 1.38, 1.21 and then 1.04, but
    // the keep adds 0.5 and then 0.8, so the deck still rises: 1.38, 1.71, 1.84.
    const Builder base =
        style.stage == 1 ? site : Keep(site, style, {2.1f, 0.3f * style.stage - 0.1f, 2.1f});
    const Builder deck = Stilts(base, style, 1.25f, 1.55f - 0.17f * style.stage);
    for (const float yaw : {0.0f, 90.0f, 180.0f, 270.0f}) {
        deck.At({.yaw = yaw})
            .Box({.at = {0, 0, -0.66f},
                  .size = {1.3f, 0.3f, 0.06f},
                  .finish = style.stage == 1 ? kWattle : style.post.With(Pattern::Planks)});
    }
    Shelter(deck, style.OfDefence(), {1.2f, 0.98f, 1.2f});
    ArcheryTarget(site.At({.at = {0.8f, 0, -1.22f}, .yaw = 20}));
    if (style.stage == 1) {
        Barrel(site.At(-1.1f, 0, -0.2f));
    }
}

void Watchtower(const Builder& site, const Style& style) {
    const Builder top = Keep(site, style, {1.4f, 1.15f + 0.15f * style.stage, 1.4f});
    top.Box({.size = {1.05f, 0.26f, 1.05f}, .finish = style.wall});
    Shelter(top, style.OfDefence(), {1.0f, 0.85f, 1.0f});
    Lantern(top.At(0, 0.8f, -0.62f));
    Banner(site.At(0.85f, 0, -0.8f), 1.35f, kRedCloth);
    SpearRack(site.At({.at = {-0.8f, 0, 0}, .yaw = 90, .scale = 0.8f}), style);
}

void LightningTower(const Builder& site, const Style& style) {
    const Builder top = RoundTower(site, style, 0.95f, 1.1f + 0.2f * style.stage);
    // The eaves reach 1.12 out and 0.04 down, past the head's radius of 0.95, so they cover its
    // edge. The blue is the same at each stage, while the pattern follows the style's roof.
    top.Lathe({.profile = {{1.12f, -0.04f}, {0.6f, 0.2f}, {0.3f, 0.5f}},
               .finish = kBlueGlaze.With(style.roof.pattern)});
    // The prongs stand at 0.42 and the orb's centre is at 1.05, where they are nearly 0.5 out and
    // clear its radius of 0.34. Their tips close in at 1.52, above the orb's top at 1.39.
    Prongs(top.Above(0.42f), style.metal);
    Orb(top.Above(1.05f), 0.34f);
}

void ThunderRod(const Builder& site, const Style& style) {
    const Builder floor = Emplacement(site, style, 0.85f);
    const int gongs = 1 + style.stage;
    // The pole grows by the 0.27 that a gong takes. Stage 1 has 2 gongs and a height of 1.04,
    // stage 3 has 4 and 1.58, and the highest gong starts 0.39 below the pole's top each time.
    const float height = 0.5f + 0.27f * gongs;
    floor.Lathe(
        {.profile = {{0.22f, 0}, {0.08f, 0.2f}, {0.06f, height}}, .sides = 6, .finish = kTimber});
    for (int i = 0; i < gongs; ++i) {
        floor.Above(0.38f + 0.27f * i)
            .Lathe({.profile = {{0.46f - 0.07f * i, 0}, {0.06f, 0.13f}},
                    .finish = style.stage == 1 ? kBronze : style.metal});
    }
    Orb(floor.Above(height + 0.1f), 0.2f);
}

void BombTower(const Builder& site, const Style& style) {
    const Builder top = Keep(site, style, {2.0f, 1.0f + 0.15f * style.stage, 2.0f});
    Battlements(top, style, glm::vec2(1.6f), 3);
    FirePot(top.At({.scale = 2.7f}), kIron);
    FirePot(site.At(0.75f, 0, -1.22f), kIron);
    FirePot(site.At(-1.22f, 0, -0.3f), kIron);
}

void Beacon(const Builder& site, const Style& style) {
    const Builder top = RoundTower(site, style, 0.68f, 1.1f + 0.2f * style.stage);
    top.Lathe({.profile = {{0.25f, 0}, {0.62f, 0.26f}, {0.66f, 0.4f}}, .finish = style.metal});
    top.Disc({0, 0.41f, 0}, 0.55f, 8, kFlame);
    Flames(top.At({.at = {0, 0.4f, 0}, .scale = 2}));
    LogPile(site.At({.at = {-0.85f, 0, 0}, .yaw = 90, .scale = 0.6f}));
}

// ---- The engines themselves

void GreatCrossbow(const Builder& site, const Style& style) {
    // The turn of 12 degrees comes after Emplacement, so the base stays square to the site, while
    // what is placed from `stock` turns and tilts as one.
    const Builder stock = Mount(Emplacement(site, style, 1.35f).At({.yaw = 12}), style, 4);
    stock.Box({.size = {0.28f, 0.2f, 2.0f}, .bottom = true, .finish = kWood});
    stock.Box({.at = {0, -0.03f, -0.72f}, .size = {0.36f, 0.28f, 0.26f}, .finish = style.metal});
    Bow(stock.At({.at = {0, 0.14f, -0.72f}, .scale = 1.2f}), BowFinish(style));
    // The tail is at 0.26 * 2 = 0.52. The bow stands at -0.72 with its string drawn 1.05 * 1.2 =
    // 1.26 behind it, to 0.54, so the two meet. If either scale changes, the other has to be
    // fitted to it.
    Shaft(stock.At({.at = {0, 0.3f, 0}, .scale = 2}), {0, 0, 0.26f}, {0, 0, -0.72f}, kSteel);
    Wheel(stock.At({.at = {0, 0.1f, 0.8f}, .yaw = 90}), 0.15f, 0.5f, style.metal);
}

void RepeatingCrossbow(const Builder& site, const Style& style) {
    const Builder floor = Keep(site, style, {2.3f, 0.25f + 0.12f * style.stage, 2.3f});
    const Builder stock = Mount(floor.At({.yaw = 12, .scale = 1.15f}), style, 4);
    stock.Box({.size = {0.5f, 0.18f, 1.8f}, .bottom = true, .finish = kWood});
    stock.Box({.at = {0, 0.18f, 0.25f},
               .size = {0.36f, 0.5f, 0.8f},
               .finish = kJade.With(Pattern::Planks)});
    stock.Box({.at = {0, 0.68f, 0.25f}, .size = {0.42f, 0.07f, 0.86f}, .finish = style.metal});
    for (const float z : {-0.8f, -0.45f}) {
        Bow(stock.At({.at = {0, 0.1f, z}, .scale = 0.9f}), BowFinish(style));
    }
    for (const float x : {-0.17f, 0.0f, 0.17f}) {
        Shaft(stock, {x, 0.25f, 0}, {x * 1.5f, 0.25f, -1.3f}, kSteel);
    }
}

void StoneThrower(const Builder& site, const Style& style) {
    constexpr float kAxle = 1.15f;
    const Builder floor = Plinth(site, style, glm::vec2(2.4f));
    for (const float x : {-0.45f, 0.45f}) {
        floor.Box({.at = {x, 0, 0}, .size = {0.18f, 0.14f, 1.8f}, .finish = kTimber});
        for (const float z : {-0.7f, 0.7f}) {
            floor.Bar({x, 0.1f, z}, {x, kAxle, 0}, 0.14f, style.post);
        }
        Wheel(floor.At({.at = {x, kAxle, 0}, .yaw = 90}), 0.16f, 0.2f, style.metal);
    }
    floor.Bar({-0.5f, kAxle, 0}, {0.5f, kAxle, 0}, 0.1f, kIron);
    // The arm leans back toward +z, with 0.55 of its length below the axle and 1.4 above it, which
    // is why the cup sits at 1.42. The cup's own -60 against these 38 degrees leaves it tipped 22
    // degrees toward -z.
    const Builder arm = floor.At({.at = {0, kAxle, 0}, .pitch = 38});
    arm.Box({.at = {0, -0.55f, 0}, .size = {0.18f, 1.95f, 0.18f}, .taper = 0.6f, .finish = kWood});
    const Builder cup = arm.At({.at = {0, 1.42f, 0.04f}, .pitch = -60});
    cup.Lathe({.profile = {{0, -0.08f}, {0.2f, -0.04f}, {0.3f, 0.14f}},
               .sides = 6,
               .finish = style.metal});
    Boulder(cup, {0, 0.14f, 0}, glm::vec3(0.23f), kRock);
    // The weight is placed from the floor and not from the arm, so it hangs straight. The arm's
    // short end comes down to about height 0.72 and z -0.34, inside this box. A new pitch or kAxle
    // therefore means moving the box by hand.
    floor.Box({.at = {0, 0.3f, -0.38f}, .size = {0.56f, 0.48f, 0.5f}, .finish = style.rampart});
    // Two lie side by side, and the third rests on them at a z midway between.
    for (const glm::vec3& at :
         {glm::vec3(-0.9f, 0, -0.85f), {-0.88f, 0, -0.42f}, {-0.9f, 0.22f, -0.64f}}) {
        Boulder(floor, at, glm::vec3(0.22f), kRock);
    }
}

void RocketRack(const Builder& site, const Style& style) {
    const Builder rack =
        Mount(Emplacement(site, style, 1.25f).At({.yaw = -55, .scale = 1.15f}), style, -28);
    // Whole-number division: stage 1 has 2 columns, and stages 2 and 3 both have 3. Stage 3 is
    // told apart by its gilt tips.
    const int columns = 2 + style.stage / 2;
    const float width = 0.36f * columns;
    rack.Box({.at = {0, -0.1f, 0},
              .size = {width + 0.08f, 0.55f, 0.78f},
              .bottom = true,
              .finish = kBoards});
    for (int i = 0; i < columns * 2; ++i) {
        const int column = i / 2;
        // Centres the columns: three of them are 1.08 wide and stand at -0.36, 0 and 0.36. An even
        // i is in the front row and an odd one in the back. The height is the top of the rack's
        // box, -0.1 + 0.55 = 0.45.
        const glm::vec3 at(0.36f * (column + 0.5f) - width / 2, 0.45f, i % 2 == 0 ? -0.18f : 0.18f);
        rack.Lathe({.at = at,
                    .profile = {{0.13f, 0}, {0.13f, 0.62f}},
                    .sides = 5,
                    .open = true,
                    .finish = kRedCloth});
        rack.Lathe({.at = at,
                    .profile = {{0.17f, 0.62f}, {0, 0.98f}},
                    .sides = 5,
                    .finish = style.stage == kStageCount ? kGilt : kSteel});
    }
}

void WindWheel(const Builder& site, const Style& style) {
    const Builder floor = Emplacement(site, style, 0.85f);
    floor.Box({.size = {0.5f, 1.2f, 0.5f}, .taper = 0.45f, .finish = style.post});
    // The step of 0.3 is a second At so that it follows the yaw and brings the wheel out along its
    // own axis.
    const Builder hub = floor.At({.at = {0, 1.1f, 0}, .yaw = 20}).At(0, 0, -0.3f);
    Wheel(hub, 0.15f, 0.4f, style.metal);
    // Gives 4, 6 or 8 sails. The number has to stay even, or two of the same colour would meet
    // where the ring closes.
    const int sails = 2 + 2 * style.stage;
    for (int i = 0; i < sails; ++i) {
        const Builder sail = hub.At({.roll = 20 + i * 360.0f / sails});
        sail.Bar({0, 0, 0}, {0, 0.92f, 0}, 0.05f, kTimber);
        sail.Sheet({{0, 0.15f, 0}, {0, 0.9f, 0}, {0.44f, 0.78f, 0.1f}},
                   i % 2 == 0 ? kCanvas : kIndigo);
    }
}

// ---- The traps themselves

void PotTrap(const Builder& site, const Style& style) {
    const Finish pot = std::array{kClay, kIron, kLacquer}[style.stage - 1];
    FirePot(Bed(site, style, 0.44f).At({.scale = 1.3f}), pot);
}

void KegTrap(const Builder& site, const Style& style) {
    const Builder bed = Bed(site, style, 0.92f);
    FirePot(bed.At({.at = {0.1f, 0, 0.1f}, .scale = 2.1f + 0.15f * style.stage}), kIron);
    // One barrel more than the stage, 44 degrees apart: stage 1 has them at 245 and 289 degrees.
    for (int i = 0; i <= style.stage; ++i) {
        Barrel(bed.At({.at = OnCircle(245.0f + 44 * i, 0.58f), .scale = 0.85f}));
    }
}

void SpikeTrap(const Builder& site, const Style& style) {
    site.Box({.size = {0.8f, 0.1f, 0.8f}, .finish = kBoards});
    // Nine spikes in rows of three around the middle: i = 5 is row 1 and column 2, so x is 0.25
    // and z is 0.
    for (int i = 0; i < 9; ++i) {
        const int row = i / 3;
        site.Lathe({.at = {0.25f * (i % 3 - 1), 0.1f, 0.25f * (row - 1)},
                    .profile = {{0.075f, 0}, {0, 0.34f}},
                    .sides = 4,
                    .finish = std::array{kSeedling, kSteel, kGilt}[style.stage - 1]});
    }
}

void SkyLanternTrap(const Builder& site, const Style& style) {
    const Builder bed = Bed(site, style, 0.36f);
    Tether(bed, {0, 0.45f, 0});
    FirePot(bed.At({.at = {0, 0.28f, 0}, .scale = 0.55f}), kIron);
    bed.Lathe({.profile = {{0.15f, 0.58f}, {0.29f, 0.95f}, {0.22f, 1.14f}, {0, 1.22f}},
               .smooth = true,
               .finish = std::array{kCanvas, kSaffron, kRedCloth}[style.stage - 1]});
}

void KiteTrap(const Builder& site, const Style& style) {
    const Builder bed = Bed(site, style, 0.36f);
    Tether(bed, {0, 0.9f, 0.05f});
    const Builder kite = bed.At({.at = {0, 0.9f, 0}, .yaw = 35, .pitch = 15, .roll = 14});
    const Finish paper = std::array{kIndigo, kViolet, kLacquer}[style.stage - 1];
    // The halves share the spine at x 0, and their outer corners lie 0.08 further back, which
    // gives the kite a fold.
    for (const float side : {-1.0f, 1.0f}) {
        kite.Sheet({{0, -0.36f, 0}, {0, 0.32f, 0}, {0.42f * side, 0.1f, 0.08f}}, paper);
    }
    FirePot(kite.At({.at = {0, -0.14f, -0.1f}, .scale = 0.55f}), kIron);
}

void GraveTrap(const Builder& site, const Style& style) {
    const Builder bed = Bed(site, style, 0.46f);
    bed.Box({.at = {0, 0, 0.16f}, .size = {0.42f, 0.56f, 0.13f}, .finish = kRock});
    bed.Box({.at = {0, 0.56f, 0.16f},
             .size = {0.54f, 0.12f, 0.24f},
             .taper = 0.5f,
             .finish = style.roof});
    // The slab's front is at 0.16 - 0.065 = 0.095, so 0.085 holds the strip 0.01 clear of it.
    bed.Panel({0, 0.16f, 0.085f}, {0.13f, 0.34f}, kSaffron);
    // The centre is 0.12 up and the radius 0.14, so the skull is sunk 0.02 into the bed.
    const Builder skull = bed.At({.at = {-0.08f, 0.12f, -0.17f}, .yaw = 35});
    skull.Blob({.radii = glm::vec3(0.14f), .smooth = true, .finish = kLime});
    for (const float x : {-0.045f, 0.045f}) {
        skull.Panel({x, 0, -0.128f}, {0.05f, 0.06f}, kGloom);
    }
}

}  // namespace Orvessa::Keepwright::Content::Models
