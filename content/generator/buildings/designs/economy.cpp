// Where gold, rice and black rice are won and kept.

#include "content/generator/buildings/designs/designs.hpp"
#include "content/generator/buildings/pieces/props.hpp"
#include "content/generator/buildings/pieces/structure.hpp"

namespace Orvessa::Keepwright::Content::Models {
namespace {

// The box runs from y 0.12 to 0.38, so the heap sits at 0.38, on its top edge.
void MineCart(const Builder& site) {
    site.Box(
        {.at = {0, 0.12f, 0}, .size = {0.36f, 0.26f, 0.46f}, .taper = 1.25f, .finish = kBoards});
    Heap(site.Above(0.38f), 0.22f, kGilt);
    // Turned by 90 degrees, each wheel has its axle along x. At 0.48 long it sticks out past both
    // sides of the 0.36 body, so one roll passes for a pair of wheels.
    for (const float z : {-0.14f, 0.14f}) {
        Wheel(site.At({.at = {0, 0.13f, z}, .yaw = 90}), 0.1f, 0.48f, kIron);
    }
}

/// The timbered mouth of a gallery, with the rails that run out of it.
void Adit(const Builder& site, const Style& style) {
    site.Box({.at = {0, 0, 0.35f}, .size = {0.8f, 0.85f, 0.7f}, .finish = kGloom});
    // The jambs reach z -0.08 while the dark box begins at z 0, so the opening looks recessed. The
    // same x, scaled by 0.36, sets the rails about 0.15 either side of the middle.
    for (const float x : {-0.42f, 0.42f}) {
        site.Box({.at = {x, 0, 0.3f}, .size = {0.16f, 0.85f, 0.76f}, .finish = style.rampart});
        site.Bar({x * 0.36f, 0.03f, 0}, {x * 0.36f, 0.03f, -1.05f}, 0.05f, kIron);
    }
    site.Floor({0, 0.012f, -0.5f}, {0.5f, 1.05f}, kBoards.Shaded(0.7f));
    Roof(site.At(0, 0.92f, 0.28f), style,
         {.eaves = {1.45f, 1.05f}, .rise = 0.4f, .top = {0.85f, 0}});
}

/// The winding gear over a shaft: it tells a mine from every side.
void Hoist(const Builder& site, const Style& style, float height) {
    // Feet and heads are paired by index, so both lists must give their corners in the same order.
    // The heads' plan is half as wide as the feet's, which makes the legs lean inward.
    const Points feet = CornersOf(glm::vec2(1.1f));
    const Points heads = CornersOf(glm::vec2(0.55f));
    for (int leg = 0; leg < 4; ++leg) {
        site.Bar(feet[leg], heads[leg] + glm::vec3(0, height, 0), 0.11f, style.post);
    }
    Wheel(site.At({.at = {0, height * 0.72f, 0}, .yaw = 45}), 0.3f, 0.1f, kGilt);
    Roof(site.Above(height), style, {.eaves = {1.1f, 0.95f}, .rise = 0.34f, .top = {0.55f, 0}});
}

// Six single triangles stand 60 degrees apart. Even blades are tall and steep, odd ones short and
// splayed, and the shade runs through 0.84, 0.92 and 1. Cycles of two and three make each blade of
// a tuft differ from the other five.
void RiceTuft(const Builder& site, const Finish& crop) {
    constexpr int kBlades = 6;
    for (int i = 0; i < kBlades; ++i) {
        const glm::vec3 tip = i % 2 == 0 ? glm::vec3(0, 0.42f, -0.08f) : glm::vec3(0, 0.3f, -0.2f);
        site.At({.yaw = i * 360.0f / kBlades})
            .Sheet({{-0.06f, 0, -0.03f}, tip, {0.06f, 0, -0.03f}},
                   {.colour = crop.colour * (0.84f + 0.08f * (i % 3)), .bright = true});
    }
}

void RicePlot(const Builder& site, glm::ivec2 tufts, const Finish& crop) {
    constexpr float kSpacing = 0.29f;
    // Four tufts a side make 1.16 of water in a bank of 1.36. Farm sets two such plots 1.4 apart,
    // which leaves a gap of 0.04, so wider spacing would make them collide.
    const glm::vec2 plan = glm::vec2(tufts) * kSpacing;
    site.Box({.size = {plan.x + 0.2f, 0.09f, plan.y + 0.2f}, .taper = 0.96f, .finish = kEarth});
    // The bank is a solid block 0.09 high, so the water has to lie just above its top to be seen.
    site.Floor({0, 0.1f, 0}, plan, kWater);
    for (int i = 0; i < tufts.x * tufts.y; ++i) {
        // The column is i % tufts.x and the row is the whole-number quotient. In a 4 by 4 plot,
        // tuft 5 is in column 1, row 1, and 1.5 * 0.29 - 0.58 puts it at -0.145 on both axes.
        const glm::vec2 at = (glm::vec2(i % tufts.x, i / tufts.x) + 0.5f) * kSpacing - plan / 2.0f;
        RiceTuft(site.At({.at = {at.x, 0.1f, at.y}, .yaw = i * 47.0f}), crop);
    }
}

/// The bamboo wheel that lifts water into a field.
void WaterWheel(const Builder& site, const Style& style) {
    constexpr int kSpokes = 8;
    constexpr float kRadius = 0.58f;
    // The rim's lowest edge comes 0.14 above the ground, which is 0.04 over the water that Farm
    // lays at 0.1. A larger radius lifts the hub with it and keeps that clearance.
    const Builder hub = site.Above(kRadius + 0.14f);
    for (int i = 0; i < kSpokes; ++i) {
        const Builder spoke = hub.At({.roll = i * 360.0f / kSpokes});
        spoke.Sweep(
            {.path = {{0, 0, 0}, {0, kRadius, 0}}, .radius = 0.03f, .sides = 3, .finish = kBamboo});
        // Each paddle reaches 0.24 to either side of its spoke. With eight spokes, 0.58 * tan(22.5
        // degrees) is also 0.24, so neighbours meet edge to edge and close the rim. Another radius
        // or number of spokes needs another width.
        spoke.Sheet({{-0.24f, kRadius, -0.1f},
                     {-0.24f, kRadius, 0.1f},
                     {0.24f, kRadius, 0.1f},
                     {0.24f, kRadius, -0.1f}},
                    kBoards);
    }
    // The posts stand outside the paddles, which reach only 0.1 along z, and end 0.06 above the
    // hub.
    for (const float z : {-0.16f, 0.16f}) {
        Post(site, style, {0, 0, z}, kRadius + 0.2f);
    }
}

/// A round woven bin under a conical hat.
void RiceBin(const Builder& site, const Style& style) {
    site.Lathe({.profile = {{0.62f, 0}, {0.6f, style.plinthHeight}}, .finish = style.plinth});
    const Builder floor = site.Above(style.plinthHeight);
    floor.Lathe({.profile = {{0.48f, 0}, {0.57f, 0.5f}, {0.5f, 1.0f}},
                 .smooth = true,
                 .open = true,
                 .finish = kWattle});
    if (style.stage > 1) {
        // The hoop follows the swelling side of the bin about 0.02 further out, or the wattle
        // would swallow it.
        floor.Lathe(
            {.profile = {{0.52f, 0.12f}, {0.54f, 0.22f}}, .open = true, .finish = style.post});
    }
    // The panel hangs from its lower edge, so the shift of -0.13, half its height, centres it on
    // the pivot. The roll then stands the square on a corner.
    floor.At({.at = {0, 0.42f, -0.545f}, .roll = 45})
        .Panel({0, -0.13f, 0}, {0.26f, 0.26f}, kRedCloth);
    // The profile starts under the hat and runs out to the eaves, which gives the brim an
    // underside. A straight slope would pass radius 0.38 at about 1.22, so thatch at 1.3 bulges
    // and tiles at 1.12 sag.
    floor.Lathe({.profile = {{0.5f, 0.9f},
                             {0.78f, 0.95f},
                             {0.38f, style.Thatched() ? 1.3f : 1.12f},
                             {0.06f, 1.44f}},
                 .open = true,
                 .finish = style.roof});
    // It begins below the hat's tip at 1.44 and is wider there, so it covers the hole of radius
    // 0.06 left at the top.
    floor.Lathe({.profile = {{0.08f, 1.38f}, {0.13f, 1.5f}, {0, 1.64f}},
                 .sides = 4,
                 .finish = style.ridge});
}

/// A cash coin, round with a square hole, standing on its edge.
void CoinSign(const Builder& site, float radius) {
    // Raising the hub by the radius puts the rim on the caller's origin, so callers give the point
    // the coin stands on.
    const Builder hub = site.Above(radius);
    Wheel(hub, radius, 0.09f, kGilt);
    for (const float yaw : {0.0f, 180.0f}) {
        // The hole is a dark panel on each face. The scale also applies to its offset, so dividing
        // by the radius keeps it at 0.055, just clear of the coin's half thickness of 0.045, at
        // any size.
        hub.At({.yaw = yaw, .scale = radius})
            .Panel({0, -0.28f, -0.055f / radius}, glm::vec2(0.56f), kTimber);
    }
}

void Chest(const Builder& site) {
    site.Box({.size = {0.52f, 0.28f, 0.36f}, .finish = kLacquer});
    // The positive pitch leans the open lid back, away from the front at -z.
    site.At({.at = {0, 0.28f, 0.2f}, .pitch = 15})
        .Box({.size = {0.52f, 0.3f, 0.06f}, .finish = kLacquer});
    // The stretch takes 0.18 to about 0.25 along x, just under half the chest's width of 0.52.
    Heap(site.At({.at = {0, 0.28f, 0}, .stretch = {1.4f, 0.9f, 1}}), 0.18f, kGilt);
}

}  // namespace

void GoldMine(const Builder& site, const Style& style) {
    const float height = 0.6f + 0.08f * style.stage;
    Boulder(site, {-0.02f, 0, 0.5f}, {1.28f, height, 0.9f}, kRock);
    Boulder(site, {-0.85f, 0, 0.15f}, {0.55f, 0.66f, 0.68f}, kRock.Shaded(1.12f));
    Boulder(site, {0.98f, 0, 0.05f}, {0.42f, 0.55f, 0.5f}, kRock.Shaded(0.9f));
    // Stages 1 to 3 take the first 4, 5 and 6 of these, so their order is the order in which veins
    // appear. A further stage needs a further entry.
    const Points veins = {{-1.0f, 0.5f, -0.1f}, {0.55f, 0.3f, 1.15f}, {-0.75f, 0.35f, 1.1f},
                          {1.05f, 0.42f, 0.3f}, {-1.2f, 0, -0.6f},    {-0.9f, 0.6f, 0.5f}};
    for (int i = 0; i < 3 + style.stage; ++i) {
        Boulder(site, veins[i], glm::vec3(0.26f), kGilt);
    }
    // The hoist is tied to the rock's height: its feet stand at 0.54 in stage 1 and at 0.67 in
    // stage 3.
    Hoist(site.At(0.05f, height * 0.8f, 0.55f), style.OfTrade(), 0.95f + 0.1f * style.stage);
    Adit(site.At(0.15f, 0, -0.42f), style.OfTrade());
    // This shares the adit's x and stands 0.68 in front of it, on rails that run out 1.05. Move
    // the two together.
    MineCart(site.At(0.15f, 0, -1.1f));
    Heap(site.At(-0.7f, 0, -1.0f), 0.22f + 0.07f * style.stage, kGilt);
    if (style.stage > 1) {
        Basket(site.At(1.0f, 0, -0.95f), kGilt);
    }
}

void Treasury(const Builder& site, const Style& style) {
    // The store is set back to leave the front of the plot for the chest and the gold.
    const Builder store = site.At(0, 0, 0.35f);
    const float height = 0.75f + 0.12f * style.stage;
    const Builder top = Keep(store, style, {2.2f, height, 1.7f});
    Roof(top.Above(0.05f), style.OfTrade(),
         {.eaves = {2.55f, 2.05f}, .rise = 0.66f, .top = {1.3f, 0}});
    // The roof starts at 0.05 and rises 0.66, so 0.72 stands the coin on the ridge. Change these
    // together.
    CoinSign(top.At({.at = {0, 0.72f, 0}, .yaw = 20}), 0.3f + 0.04f * style.stage);
    Chest(site.At({.at = {0.85f, 0, -1.0f}, .yaw = 12}));
    Heap(site.At(-0.8f, 0, -1.0f), 0.26f + 0.06f * style.stage, kGilt);
    if (style.stage > 1) {
        Heap(site.At(-0.3f, 0, -1.22f), 0.22f, kGilt);
    }
    Crate(site.At({.at = {-1.28f, 0, -0.3f}, .yaw = 10, .scale = 0.85f}));
    if (style.stage > 2) {
        Chest(site.At({.at = {-1.28f, 0, 0.6f}, .yaw = 90}));
    }
}

void Farm(const Builder& site, const Style& style) {
    constexpr Finish kRipe{Rgb(0xecd050)};
    RicePlot(site.At(-0.7f, 0, -0.7f), {4, 4}, kSeedling);
    // From stage 2 on only this plot ripens, and the other stays green.
    RicePlot(site.At(0.7f, 0, -0.7f), {4, 4}, style.stage == 1 ? kSeedling : kRipe);
    const Builder hut = site.At(0.62f, 0, 0.8f);
    RoofOver(Walls(hut, style, {1.05f, 0.78f, 0.8f}), style.OfTrade(), {1.05f, 0.8f});
    // The haystack takes the corner that the pond and its wheel fill in later stages, hence the
    // early return.
    if (style.stage == 1) {
        Haystack(site.At(-0.8f, 0, 0.7f));
        return;
    }
    site.Box({.at = {-0.8f, 0, 0.6f}, .size = {1.15f, 0.09f, 0.7f}, .finish = style.plinth});
    site.Floor({-0.8f, 0.1f, 0.6f}, {1.0f, 0.54f}, kWater);
    WaterWheel(site.At(-0.8f, 0, 0.6f), style);
}

void Granary(const Builder& site, const Style& style) {
    // Each row holds as many bins as its stage number. A placement that names no scale keeps the
    // default.
    const std::array<std::vector<Placement>, kStageCount> bins = {{
        {{.at = {0.1f, 0, 0.25f}, .scale = 1.4f}},
        {{.at = {0.6f, 0, 0.35f}, .scale = 1.25f}, {.at = {-0.75f, 0, 0.6f}}},
        {{.at = {0.5f, 0, 0.55f}, .scale = 1.4f},
         {.at = {-0.85f, 0, 0.55f}, .scale = 0.95f},
         {.at = {0.8f, 0, -0.8f}, .scale = 0.9f}},
    }};
    for (const Placement& bin : bins[style.stage - 1]) {
        RiceBin(site.At(bin), style.OfTrade());
    }
    site.Disc({-0.72f, 0.015f, -0.8f}, 0.6f, 8, kWattle.Shaded(0.8f));
    Heap(site.At(-0.72f, 0.015f, -0.8f), 0.45f, kRice);
    Basket(site.At(0.05f, 0, -1.15f), kRice);
    Basket(site.At(-1.2f, 0, -0.15f), kRice);
    // The last stage puts its third bin in this corner, so the haystack has to go.
    if (style.stage < kStageCount) {
        Haystack(site.At(1.0f, 0, -0.95f));
    }
}

void BlackWell(const Builder& site, const Style& style) {
    const Builder floor = Plinth(site, style, glm::vec2(2.3f));
    floor.Lathe({.profile = {{0.78f, 0}, {0.75f, 0.45f}}, .finish = style.rampart});
    // The surface lies 0.01 above the curb's rim at 0.45, and the bucket just above it at 0.48.
    floor.Disc({0, 0.46f, 0}, 0.6f, 8, kViolet.Shaded(0.7f));
    Colonnade(floor, style, 1.55f, 1.65f, 2);
    floor.Bar({-0.9f, 1.1f, 0}, {0.9f, 1.1f, 0}, 0.13f, kWood);
    floor.Bar({0, 0.8f, 0}, {0, 1.1f, 0}, 0.03f, kCanvas);
    Wheel(floor.At({.at = {-0.92f, 1.1f, 0}, .yaw = 90}), 0.3f, 0.07f, style.metal);
    Bucket(floor.Above(0.48f));
    // The roof rests at 1.65, the figure also given to the colonnade, so the two must change
    // together.
    Roof(floor.Above(1.65f), style.Tiled(kNightGlaze),
         {.eaves = {2.1f, 1.1f}, .rise = 0.45f, .top = {1.4f, 0}});
    Basket(floor.At(0.85f, 0, -0.85f), kBlackRice);
}

void BlackStore(const Builder& site, const Style& style) {
    constexpr Finish kGlaze{Rgb(0x4e4468)};
    const Builder floor = Plinth(site, style, glm::vec2(2.5f));
    const Builder vat = floor.At({.at = {0.2f, 0, 0.2f}, .scale = 2.6f + 0.25f * style.stage});
    Jar(vat, kGlaze, kViolet);
    // The hoop is drawn in the vat's own scaled frame, so it keeps its fit as the vat grows from
    // 2.85 to 3.35.
    vat.Lathe({.profile = {{0.256f, 0.27f}, {0.256f, 0.33f}},
               .sides = 7,
               .open = true,
               .finish = style.metal});
    const Points places = {
        {-0.85f, 0, -0.8f}, {0.85f, 0, -0.85f}, {-0.88f, 0, 0.75f}, {-0.9f, 0, -0.05f}};
    // The bound is inclusive: stages 1 to 3 show 2, 3 and 4 small jars, and the last uses every
    // place.
    for (int i = 0; i <= style.stage; ++i) {
        Jar(floor.At({.at = places[i], .scale = 1.25f}), kGlaze.Shaded(1.25f), kViolet);
    }
}

}  // namespace Orvessa::Keepwright::Content::Models
