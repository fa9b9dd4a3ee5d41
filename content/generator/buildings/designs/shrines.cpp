// Places of brewing and of worship.

#include "content/generator/buildings/designs/designs.hpp"
#include "content/generator/buildings/pieces/props.hpp"
#include "content/generator/buildings/pieces/structure.hpp"

namespace Orvessa::Keepwright::Content::Models {
namespace {

/// A three-legged bronze vessel over a fire, with fumes rising.
void Cauldron(const Builder& site, const Finish& metal, const Finish& brew) {
    for (const float angle : {0.0f, 120.0f, 240.0f}) {
        // The feet are splayed to 0.5, and the upper ends reach inside the bowl, which is about
        // 0.46 wide at that height, so no gap opens between leg and vessel.
        site.Bar(OnCircle(angle, 0.5f, 0.03f), OnCircle(angle, 0.36f, 0.5f), 0.12f, metal);
    }
    site.Lathe({.profile = {{0.25f, 0.34f}, {0.62f, 0.62f}, {0.5f, 0.94f}, {0.6f, 1.02f}},
                .smooth = true,
                .finish = metal});
    // Takes over only the colour of the brew, so that any pattern of that finish is left out.
    const Finish glowing{.colour = brew.colour, .bright = true};
    site.Disc({0, 1.03f, 0}, 0.49f, 8, glowing);
    Flames(site.At({.stretch = {1.5f, 0.8f, 1.5f}}));
    // The fumes shrink as they rise: radii of 0.15, 0.12 and 0.09 at heights of 1.2, 1.44 and
    // 1.68.
    for (int i = 0; i < 3; ++i) {
        site.Blob({.at = OnCircle(140.0f * i, 0.16f, 1.2f + 0.24f * i),
                   .radii = glm::vec3(0.15f - 0.03f * i),
                   .sides = 5,
                   .bands = 3,
                   .smooth = true,
                   .finish = glowing.Shaded(1.2f)});
    }
}

/// Steps on every side, up to a paved top.
Builder Terraces(const Builder& site, const Style& style, int count) {
    constexpr float kStep = 0.16f;
    for (int i = 0; i < count; ++i) {
        // Every step is 0.42 narrower than the one below, which leaves a ledge of 0.21 all round.
        // The width would turn negative at an eighth step.
        const float side = 2.6f - 0.42f * i;
        site.Box({.at = {0, kStep * i, 0},
                  .size = {side, kStep, side},
                  .finish = style.plinth.Shaded(1 + 0.04f * i)});
    }
    return site.Above(kStep * count);
}

/// The ancient drum with a sun on its face.
void BronzeDrum(const Builder& site, const Finish& metal) {
    site.Lathe({.profile = {{0.58f, 0}, {0.42f, 0.26f}, {0.6f, 0.52f}, {0.55f, 0.66f}},
                .sides = 10,
                .smooth = true,
                .finish = metal});
    site.Disc({0, 0.67f, 0}, 0.44f, 10, metal.Shaded(0.7f));
    // A triangle repeats every 120 degrees, so three of them turned by 40 degrees make a star with
    // nine even points. They can share one height because they have the same colour.
    for (const float yaw : {0.0f, 40.0f, 80.0f}) {
        site.At({.yaw = yaw}).Disc({0, 0.68f, 0}, 0.36f, 3, kGilt);
    }
}

}  // namespace

void Apothecary(const Builder& site, const Style& style) {
    House(site.At(0.2f, 0, 0.8f), style.Tiled(kJadeGlaze), {1.7f, 0.95f, 0.85f});
    Cauldron(site.At(-0.55f, 0, -0.7f), kBronze, kJade);
    Jar(site.At(0.95f, 0, -0.65f), kClay, kJade);
    Basket(site.At(0.55f, 0, -1.15f), kSeedling);
}

void NightApothecary(const Builder& site, const Style& style) {
    const Builder floor = Emplacement(site, style, 1.4f);
    Cauldron(floor.At({.scale = 1.15f}), kIron, kViolet);
    // The steles stand on one side of the cauldron only: between 220 and 50 degrees a gap of 190
    // degrees stays open.
    for (const float angle : {50.0f, 135.0f, 220.0f}) {
        const Builder stele = floor.At({.at = OnCircle(angle, 1.0f)});
        stele.Lathe({.profile = {{0.2f, 0}, {0.15f, 1.0f + 0.15f * style.stage}},
                     .sides = 4,
                     .finish = kNightGlaze.With(Pattern::Stones)});
        // Repeats the height of the shaft, 1.45 at stage 3, so that the cap sits right on it;
        // change both together.
        stele.Above(1.0f + 0.15f * style.stage)
            .Lathe({.profile = {{0.17f, 0}, {0, 0.3f}}, .sides = 4, .finish = style.metal});
    }
}

void KingAltar(const Builder& site, const Style& style) {
    // The integer division gives two terraces at stages 1 and 2, and three at stage 3. The top one
    // is then 1.76 wide, and the drum, enlarged by 1.44, just fits with a width of about 1.73.
    const Builder top = Terraces(site, style, 1 + (style.stage + 1) / 2);
    BronzeDrum(top.At({.scale = 1.2f + 0.08f * style.stage}),
               style.stage == kStageCount ? kBronze : kVerdigris);
    // The height of 0.16 is one step of the terraces: the banner and the fire bowls stand on the
    // lowest one, however many there are.
    Banner(site.At(1.15f, 0.16f, 1.15f), 2.1f, kRedCloth);
    for (const glm::vec3& at : {glm::vec3(-1.1f, 0.16f, 1.1f), {1.1f, 0.16f, -1.1f}}) {
        site.Lathe({.at = at,
                    .profile = {{0.17f, 0}, {0.08f, 0.55f}, {0.24f, 0.75f}},
                    .sides = 6,
                    .finish = style.metal});
        Flames(site.At({.at = at + glm::vec3(0, 0.75f, 0)}));
    }
}

void QueenAltar(const Builder& site, const Style& style) {
    site.Box({.size = {2.6f, 0.16f, 2.6f}, .finish = style.plinth});
    // The water lies 0.01 above the stone and the lotus leaves 0.01 above the water, so that no
    // two surfaces coincide.
    site.Floor({0, 0.17f, 0}, {2.25f, 2.25f}, kWater);
    for (const glm::vec3& corner : CornersOf(glm::vec2(1.6f))) {
        const Builder lotus = site.At({.at = corner + glm::vec3(0, 0.18f, 0)});
        lotus.Disc({0.1f, 0, 0.08f}, 0.24f, 6, kSeedling.Shaded(0.8f));
        lotus.Lathe(
            {.profile = {{0.04f, 0}, {0.14f, 0.13f}, {0, 0.3f}}, .sides = 5, .finish = kLotus});
    }
    // A shrine on a single pillar, like a lotus on its stem.
    site.Lathe({.profile = {{0.24f, 0.17f}, {0.24f, 0.7f}},
                .sides = 6,
                .open = true,
                .finish = kPaleStone});
    // Starts at 0.66, a little below the pillar's end at 0.7, and so covers its open top. The
    // shrine stands on the upper edge at 1.12.
    site.Lathe(
        {.profile = {{0.28f, 0.66f}, {0.9f, 1.05f}, {0.9f, 1.12f}}, .sides = 4, .finish = kBoards});
    RoofOver(Walls(site.Above(1.12f), style, {0.9f, 0.8f, 0.9f}), style, {0.9f, 0.9f});
}

}  // namespace Orvessa::Keepwright::Content::Models
