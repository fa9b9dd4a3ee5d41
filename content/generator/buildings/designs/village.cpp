// Everyday life: homes, trade, ornament and building work.

#include "content/generator/buildings/designs/designs.hpp"
#include "content/generator/buildings/designs/plants.hpp"
#include "content/generator/buildings/pieces/props.hpp"
#include "content/generator/buildings/pieces/structure.hpp"

namespace Orvessa::Keepwright::Content::Models {
namespace {

/// A counter of goods under a striped awning.
void Stall(const Builder& site, const Style& style, const Finish& cloth, const Finish& goods) {
    constexpr int kStripes = 5;
    constexpr glm::vec2 kAwning{1.15f, 0.95f};
    // The posts stand in from the awning's edge and end at 0.92, between the eaves at 0.88 and the
    // ridge at 1.16, so the cloth overhangs them.
    for (const glm::vec3& corner : CornersOf(kAwning * 0.8f)) {
        site.Sweep({.path = {corner, corner + glm::vec3(0, 0.92f, 0)},
                    .radius = 0.045f,
                    .sides = 3,
                    .finish = style.post});
    }
    for (int i = 0; i < kStripes; ++i) {
        // The factor 1.0f forces a division of floats; i / kStripes alone would be 0 for every
        // stripe. The stripes are 0.23 wide, and the first runs from -0.575 to -0.345.
        const float left = kAwning.x * (1.0f * i / kStripes - 0.5f);
        const float right = left + kAwning.x / kStripes;
        // Each stripe is two sheets that meet at the ridge, one falling to the front and one to
        // the back. With an odd number of stripes both outer ones get the coloured cloth.
        for (const float z : {-kAwning.y / 2, kAwning.y / 2}) {
            site.Sheet({{left, 0.88f, z}, {left, 1.16f, 0}, {right, 1.16f, 0}, {right, 0.88f, z}},
                       i % 2 == 0 ? cloth : kCanvas);
        }
    }
    site.Box({.at = {0, 0, -0.22f}, .size = {0.9f, 0.3f, 0.48f}, .finish = kBoards});
    for (const float x : {-0.22f, 0.22f}) {
        site.Lathe({.at = {x, 0.3f, -0.27f},
                    .profile = {{0.19f, 0}, {0, 0.2f}},
                    .sides = 5,
                    .finish = goods});
    }
}

void LotusFlower(const Builder& site) {
    site.Disc({0.1f, 0.01f, 0.06f}, 0.2f, 7, kSeedling.Shaded(0.8f));
    site.Lathe({.profile = {{0.03f, 0}, {0.12f, 0.12f}, {0, 0.26f}}, .sides = 5, .finish = kLotus});
}

void StoneLamp(const Builder& site, const Style& style) {
    site.Lathe({.profile = {{0.24f, 0}, {0.1f, 0.16f}, {0.1f, 0.5f}, {0.24f, 0.6f}},
                .sides = 4,
                .finish = kPaleStone});
    site.Box({.at = {0, 0.6f, 0}, .size = {0.22f, 0.26f, 0.22f}, .finish = kFlameHeart});
    // The light ends at 0.86 and the eaves lie at 0.9. The thickness of the eaves hangs down into
    // that gap and closes most or all of it. No top is given, so the roof is a peak with a finial.
    Roof(site.Above(0.9f), style, {.eaves = {0.56f, 0.56f}, .rise = 0.24f});
}

}  // namespace

void Cottage(const Builder& site, const Style& style) {
    // Set back by 0.18 to leave room in front for the logs and the jar.
    House(site.At(0, 0, 0.18f), style, {1.3f, 0.8f, 0.95f});
    LogPile(site.At({.at = {-0.5f, 0, -0.76f}, .scale = 0.75f}));
    Jar(site.At({.at = {0.68f, 0, -0.72f}, .scale = 0.7f}), kClay, kWater);
}

void Market(const Builder& site, const Style& style) {
    site.Box({.size = {2.8f, 0.06f, 2.8f}, .finish = style.stage == 1 ? kSand : kPaving});
    // Everything after this is measured from the top of the paving, so a change to its thickness
    // must be made in both places.
    const Builder square = site.Above(0.06f);
    Shelter(square.At(0.35f, 0, 0.75f), style.OfTrade(), {1.5f, 1.0f + 0.1f * style.stage, 0.85f});
    Crate(square.At(0.3f, 0, 0.7f));
    Stall(square.At(0.72f, 0, -0.78f), style, kRedCloth, kSaffron);
    Stall(square.At({.at = {-0.88f, 0, 0.3f}, .yaw = 90}), style, kIndigo, kSeedling);
    Basket(square.At(-0.35f, 0, -1.05f), kRedCloth);
    Basket(square.At(-0.95f, 0, -0.7f), kRice);
    // The extras add up: stage 2 has the jar, and stage 3 has the jar and the banner.
    if (style.stage > 1) {
        Jar(square.At({.at = {-1.05f, 0, -1.15f}, .scale = 0.8f}), kClay, kGloom);
    }
    if (style.stage > 2) {
        Banner(square.At(-1.25f, 0, 1.25f), 1.85f, kJade);
    }
}

void LotusPond(const Builder& site, const Style& style) {
    site.Lathe({.profile = {{0.95f, 0}, {0.92f, 0.14f}}, .finish = style.plinth});
    // The basin ends at 0.14, and the water lies 0.01 above it to stay visible.
    const Builder water = site.Above(0.15f);
    water.Disc({}, 0.78f, 8, kWater);
    // Stage + 2 flowers, from 3 to 5. At stage 3 the last stands at 200 + 4 * 58 = 432 degrees,
    // which is 72, so the ring is never closed.
    for (int i = 0; i <= style.stage + 1; ++i) {
        LotusFlower(water.At({.at = OnCircle(200.0f + 58 * i, 0.46f), .yaw = 100.0f * i}));
    }
    StoneLamp(water.At(0.25f, 0, 0.3f), style);
}

void Obstacle(const Builder& site, const Style& style) {
    // Only stage 2 is stone. Stage 1 is a pine, and any other stage falls through to bamboo.
    if (style.stage == 2) {
        Boulder(site, {0.1f, 0, 0.15f}, {0.66f, 0.75f, 0.58f}, kRock);
        Boulder(site, {-0.5f, 0, -0.15f}, {0.34f, 0.36f, 0.36f}, kRock.Shaded(1.15f));
        Boulder(site, {0.4f, 0, -0.52f}, {0.28f, 0.24f, 0.26f}, kRock.Shaded(1.08f));
        return;
    }
    (style.stage == 1 ? Pine : Bamboo)(site.At({.scale = 0.8f}));
}

void Scaffold(const Builder& site) {
    constexpr float kEdge = 1.5f;
    constexpr float kOverhang = 0.16f;
    constexpr float kHeight = 2.4f;
    constexpr float kTopRail = kHeight * 0.92f;
    const auto pole = [](const Builder& face, glm::vec3 from, glm::vec3 to, float radius) {
        face.Sweep(
            {.path = {from, to}, .radius = radius, .sides = 3, .finish = kBamboo.Shaded(0.8f)});
    };
    for (const float yaw : {0.0f, 90.0f, 180.0f, 270.0f}) {
        // Turn first, then step out: the step follows the turned axes, so the four faces end up on
        // four sides. In the other order they would all stand at the front.
        const Builder face = site.At({.yaw = yaw}).At(0, 0, -kEdge);
        // Each face sets only its left upright, as the next face supplies the one at the other
        // corner. The rails run past the corners so that they cross there.
        pole(face, {-kEdge, 0, 0}, {-kEdge, kHeight, 0}, 0.09f);
        for (const float height : {kHeight * 0.5f, kTopRail}) {
            pole(face, {-kEdge - kOverhang, height, 0}, {kEdge + kOverhang, height, 0}, 0.07f);
        }
        pole(face, {-kEdge, 0, 0}, {kEdge, kTopRail, 0}, 0.05f);
    }
    // At 1.248 the deck lies just over the axis of the middle rail, at 1.2. It is a strip 0.5 deep
    // along the front face only.
    constexpr float kDeck = kHeight * 0.52f;
    constexpr float kInner = -kEdge + 0.5f;
    site.Sheet({{-kEdge, kDeck, -kEdge},
                {-kEdge, kDeck, kInner},
                {kEdge, kDeck, kInner},
                {kEdge, kDeck, -kEdge}},
               kWood);
}

void ConstructionSite(const Builder& site, int footprint) {
    // All sizes follow from the footprint: 3 gives a slab 1.98 wide and poles 1.3 high.
    const float side = footprint * 0.66f;
    const float height = 0.55f + 0.25f * footprint;
    site.Box({.size = {side, 0.12f, side}, .finish = kStone});
    site.Box({.at = {0, 0.12f, side * 0.36f},
              .size = {side * 0.9f, height * 0.42f, side * 0.14f},
              .finish = kBrick});
    site.Box({.at = {side * 0.38f, 0.12f, 0},
              .size = {side * 0.14f, height * 0.26f, side * 0.8f},
              .finish = kBrick});
    // The poles are 0.07 thick, so 0.05 beyond the slab keeps them just outside it.
    const float edge = side / 2 + 0.05f;
    for (const float yaw : {0.0f, 90.0f, 180.0f, 270.0f}) {
        const Builder face = site.At({.yaw = yaw}).At(0, 0, -edge);
        face.Bar({-edge, 0, 0}, {-edge, height, 0}, 0.07f, kBamboo);
        face.Bar({-edge - 0.12f, height * 0.85f, 0}, {edge + 0.12f, height * 0.85f, 0}, 0.055f,
                 kBamboo);
        face.Bar({-edge, 0.1f, 0}, {edge, height * 0.85f, 0}, 0.045f, kWood);
    }
    site.Box({.at = {0, height * 0.88f, edge * 0.75f},
              .size = {side + 0.2f, 0.04f, side * 0.26f},
              .finish = kBoards});
    if (footprint > 1) {
        LogPile(site.At({.at = {0, 0, -edge - 0.2f}, .scale = 0.4f + 0.15f * footprint}));
        // The heap starts on top of the slab. It reaches 0.05 of the side towards one wall and 0.1
        // towards the other, and both walls begin near 0.3, so it touches neither.
        Heap(site.At(-side * 0.15f, 0.12f, -side * 0.1f), side * 0.2f, kSand);
    }
    if (footprint > 2) {
        Crate(site.At(-edge - 0.22f, 0, 0.3f));
        Banner(site.At(edge, 0, edge), height + 0.6f, kSaffron);
    }
}

}  // namespace Orvessa::Keepwright::Content::Models
