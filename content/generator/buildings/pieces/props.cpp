/*
 * Builds small props out of lathed, swept and flat pieces, each added through the builder it is
 * given. Most stand on that builder's origin, so a caller places, turns and scales a prop by
 * handing over a moved builder, while the lantern hangs down from it and the wheel is centred on
 * it. The functions keep no state and can be called in any order. Where two surfaces would meet in
 * one plane, such as a lid on a barrel or the contents of a jar, one is shifted by a few
 * thousandths.
 */
#include "content/generator/buildings/pieces/props.hpp"

#include "core/numbers.hpp"

namespace Orvessa::Keepwright::Content::Models {

void Crate(const Builder& site) {
    site.Box({.size = {0.38f, 0.3f, 0.38f}, .finish = kBoards});
    site.Box(
        {.at = {0, 0.3f, 0}, .size = {0.42f, 0.06f, 0.42f}, .finish = kWood.With(Pattern::Planks)});
}

void Barrel(const Builder& site) {
    site.Lathe(
        {.profile = {{0.16f, 0}, {0.21f, 0.22f}, {0.16f, 0.44f}}, .sides = 6, .finish = kBoards});
    // The hoop's radius of 0.215 is just over the staves' widest 0.21, so it shows all round. It
    // is an open band because the staves fill it.
    site.Lathe(
        {.profile = {{0.215f, 0.19f}, {0.215f, 0.25f}}, .sides = 6, .open = true, .finish = kIron});
    site.Disc({0, 0.445f, 0}, 0.135f, 6, kTimber);
}

void Bucket(const Builder& site) {
    site.Lathe(
        {.profile = {{0.13f, 0}, {0.18f, 0.28f}}, .sides = 6, .open = true, .finish = kBoards});
    // As wide as the rim and level with it, the water closes the open top, so nobody sees into the
    // bucket.
    site.Disc({0, 0.28f, 0}, 0.18f, 6, kWater);
    site.Sweep(
        {.path = {{-0.17f, 0.26f, 0}, {-0.1f, 0.43f, 0}, {0.1f, 0.43f, 0}, {0.17f, 0.26f, 0}},
         .radius = 0.02f,
         .sides = 3,
         .finish = kTimber});
}

void Basket(const Builder& site, const Finish& goods) {
    site.Lathe(
        {.profile = {{0.15f, 0}, {0.24f, 0.2f}}, .sides = 6, .finish = kWattle.Shaded(0.85f)});
    site.Lathe({.profile = {{0.2f, 0.2f}, {0, 0.34f}}, .sides = 6, .finish = goods});
}

void Jar(const Builder& site, const Finish& glaze, const Finish& contents) {
    site.Lathe(
        {.profile = {{0.14f, 0}, {0.25f, 0.22f}, {0.25f, 0.36f}, {0.15f, 0.46f}, {0.18f, 0.52f}},
         .sides = 7,
         .smooth = true,
         .finish = glaze});
    // Narrower than the 0.18 mouth, the disc leaves a ring of glaze 0.045 wide that reads as the
    // lip.
    site.Disc({0, 0.528f, 0}, 0.135f, 7, contents);
}

void Heap(const Builder& site, float radius, const Finish& finish) {
    // The shape is drawn for a radius of 1 and then scaled, so the height follows the radius: 0.2
    // gives a heap 0.17 high.
    site.At({.scale = radius})
        .Lathe({.profile = {{1, 0}, {0.5f, 0.6f}, {0, 0.85f}}, .sides = 7, .finish = finish});
}

void Haystack(const Builder& site) {
    site.Lathe({.profile = {{0.3f, 0}, {0.38f, 0.25f}, {0.26f, 0.62f}, {0.03f, 0.86f}, {0, 1.1f}},
                .sides = 6,
                .smooth = true,
                .finish = kThatch});
}

void Boulder(const Builder& site, glm::vec3 at, glm::vec3 radii, const Finish& finish) {
    Mesh stone;
    // The centre is only 0.35 of the height radius above the foot, so the lower part of the stone
    // reaches below it and is cut off later. Small stones get fewer sides and bands.
    Builder(stone).Blob({.at = at + glm::vec3(0, radii.y * 0.35f, 0),
                         .radii = radii,
                         .sides = radii.x > 0.4f ? 7 : 5,
                         .bands = radii.x > 0.4f ? 5 : 3,
                         .roughness = 0.14f,
                         .finish = finish});
    // Nothing may reach below the foot: the game stands a model on the bottom of its bounds.
    const glm::mat4 upright = Placement{.roll = -90}.Matrix();
    Mesh lying;
    lying.Append(stone, upright);
    // The cut works along x only, so the stone is laid down with its height along x, cut at the
    // foot and turned back up. With a height radius of 0.75 at ground level it would span about
    // -0.49 to 1.01; the part below 0 goes, and the upper limit of 1.5 leaves room for the
    // roughness.
    site.At({.roll = 90}).Add(SliceAlongX(lying, at.y, at.y + 2 * radii.y));
}

void LogPile(const Builder& site) {
    // Here x is the height of a log and y its place along z. The height also sets the shade: 1.09
    // for the lower two and 1.25 for the top one.
    for (const glm::vec2& log : {glm::vec2(0.09f, -0.1f), {0.09f, 0.1f}, {0.25f, 0}}) {
        site.Sweep({.path = {{-0.42f, log.x, log.y}, {0.42f, log.x, log.y}},
                    .radius = 0.1f,
                    .sides = 5,
                    .capped = true,
                    .finish = kWood.Shaded(1 + log.x)});
    }
}

void Lantern(const Builder& site) {
    // Every other rib is darker, and so it looks round even when it is small.
    constexpr int kRibs = 8;
    // Pairs of radius and height, from the bottom up. The heights are negative because the lantern
    // hangs.
    constexpr std::array<glm::vec2, 4> kSilk = {
        {{0.06f, -0.34f}, {0.13f, -0.26f}, {0.13f, -0.14f}, {0.06f, -0.06f}}};
    const auto corner = [&](int rib, int ring) {
        return OnCircle(rib * 360.0f / kRibs, kSilk[ring].x, kSilk[ring].y);
    };
    for (int rib = 0; rib < kRibs; ++rib) {
        for (int ring = 0; ring + 1 < Count(kSilk); ++ring) {
            // Four rings make three bands, and the middle one is the widest and brightest. The
            // last rib ends at 360 degrees, where the first began, so the silk closes.
            site.Face({corner(rib, ring), corner(rib, ring + 1), corner(rib + 1, ring + 1),
                       corner(rib + 1, ring)},
                      kLampSilk.Shaded((rib % 2 == 0 ? 1 : 0.7f) * (ring == 1 ? 1.1f : 0.9f)));
        }
    }
    for (const float height : {-0.37f, -0.07f}) {
        site.Box({.at = {0, height, 0}, .size = {0.11f, 0.04f, 0.11f}, .finish = kGilt});
    }
    site.Sheet({{-0.025f, -0.37f, 0}, {0.025f, -0.37f, 0}, {0, -0.5f, 0}}, kGilt);
}

void Flames(const Builder& site) {
    site.Lathe(
        {.profile = {{0.1f, 0}, {0.17f, 0.16f}, {0, 0.58f}}, .sides = 4, .finish = kFlameHeart});
    for (const float angle : {10.0f, 130.0f, 250.0f}) {
        // Each tongue is turned by its own angle, so that all three lean alike relative to the
        // middle.
        site.At({.at = OnCircle(angle, 0.11f), .yaw = -angle, .pitch = -10})
            .Lathe({.profile = {{0.13f, 0.02f}, {0, 0.4f}}, .sides = 3, .finish = kFlame});
    }
}

void Wheel(const Builder& hub, float radius, float thickness, const Finish& finish) {
    hub.Sweep({.path = {{0, 0, -thickness / 2}, {0, 0, thickness / 2}},
               .radius = radius,
               .sides = radius > 0.2f ? 10 : 6,
               .capped = true,
               .finish = finish});
}

void Shaft(const Builder& site, glm::vec3 from, glm::vec3 to, const Finish& head) {
    // The head takes up the last 0.22, so the two ends must lie further apart than that; with
    // equal ends there would be no direction to normalise.
    const glm::vec3 neck = to - glm::normalize(to - from) * 0.22f;
    site.Sweep({.path = {from, neck}, .radius = 0.03f, .sides = 3, .finish = kWood});
    site.Sweep({.path = {neck, to}, .radius = 0.08f, .taper = 0, .sides = 3, .finish = head});
}

void SpearRack(const Builder& site, const Style& style) {
    for (const float x : {-0.34f, 0.34f}) {
        site.Bar({x, 0, 0}, {x, 0.58f, 0}, 0.07f, style.post);
    }
    site.Bar({-0.4f, 0.52f, 0}, {0.4f, 0.52f, 0}, 0.07f, style.post);
    for (const float x : {-0.2f, 0.0f, 0.2f}) {
        // The spears lean back: at the rail's height of 0.52 they are at z -0.06, which lays them
        // against its front.
        Shaft(site, {x, 0.02f, -0.16f}, {x, 1.05f, 0.04f}, kSteel);
    }
}

void Drum(const Builder& site) {
    constexpr float kAxis = 0.52f;
    site.Box({.size = {0.5f, 0.3f, 0.36f}, .taper = 0.6f, .finish = kTimber});
    site.Sweep({.path = {{0, kAxis, -0.24f}, {0, kAxis, 0}, {0, kAxis, 0.24f}},
                .radius = 0.32f,
                .swell = {0.82f, 1, 0.82f},
                .sides = 8,
                .smooth = true,
                .finish = kLacquer});
    for (const float pitch : {-90.0f, 90.0f}) {
        // The skins are 0.265 in radius and the drum's ends 0.82 * 0.32 = 0.262, so each skin
        // covers its end fully.
        site.At({.at = {0, kAxis, 0}, .pitch = pitch}).Disc({0, 0.24f, 0}, 0.265f, 8, kCanvas);
    }
}

void FirePot(const Builder& site, const Finish& finish) {
    // The centre is as high as the radius, so the pot rests on the origin and still does at any
    // scale. The fuse starts at 0.37, inside the body, which leaves no gap at its foot.
    site.Blob({.at = {0, 0.2f, 0},
               .radii = glm::vec3(0.2f),
               .sides = 9,
               .bands = 6,
               .smooth = true,
               .finish = finish});
    site.Sweep({.path = {{0, 0.37f, 0}, {0.02f, 0.48f, 0}, {0.12f, 0.55f, -0.04f}},
                .radius = 0.045f,
                .taper = 0,
                .sides = 3,
                .finish = kFlame});
}

}  // namespace Orvessa::Keepwright::Content::Models
