/*
 * Builds the weapons and the rock as separate meshes, each from lathes, blobs, sweeps and sheets
 * in colours they share. A Builder fills the mesh, and ToGlb packs it under a name once the last
 * part is in. The bell, the spear and the hammer rise along +y from about zero, while the meteor
 * is centred on the origin. Parts are joined by letting them run into one another, so a change to
 * one length or radius often calls for a change to its neighbour.
 */
#include "content/generator/effects/models.hpp"
#include "content/generator/kit/mesh/builder.hpp"
#include "content/generator/kit/mesh/model.hpp"

namespace Orvessa::Keepwright::Content {
namespace {

using namespace Models;

constexpr Finish kBasalt{Rgb(0x4a3a34)};
constexpr Finish kSlag{Rgb(0x8c4a2c)};
constexpr Finish kDarkBronze{Rgb(0x6e4a30)};
constexpr Finish kBronze{Rgb(0xb07a3c)};
constexpr Finish kGold{Rgb(0xe8b848)};
constexpr Finish kSteel{Rgb(0xd8c4b4)};
constexpr Finish kFlame{Rgb(0xf07028)};
constexpr Finish kSilk{Rgb(0xb82c20)};
constexpr Finish kWood{Rgb(0x5c2c20)};

}  // namespace

Bytes Meteor() {
    Mesh rock;
    const Builder on(rock);
    on.Blob({.radii = {0.46f, 0.42f, 0.5f},
             .sides = 9,
             .bands = 7,
             .roughness = 0.16f,
             .finish = kBasalt});
    // The lumps' middles all lie within the body's ellipsoid, so each juts out only in part and
    // none floats free. The first, for one, is at about 0.8 of the way to the surface.
    for (const glm::vec3 lump : {glm::vec3(0.3f, 0.18f, 0.1f), glm::vec3(-0.26f, -0.12f, 0.26f),
                                 glm::vec3(0.05f, 0.28f, -0.3f), glm::vec3(-0.2f, 0.25f, -0.05f),
                                 glm::vec3(0.16f, -0.3f, -0.14f)}) {
        on.Blob({.at = lump, .radii = glm::vec3(0.2f), .roughness = 0.2f, .finish = kSlag});
    }
    return ToGlb("METEOR", rock);
}

Bytes GreatBell() {
    constexpr int kSides = 16;
    Mesh bell;
    const Builder on(bell);
    on.Lathe({.profile = {{0.44f, 0},
                          {0.4f, 0.1f},
                          {0.36f, 0.3f},
                          {0.345f, 0.6f},
                          {0.31f, 0.76f},
                          {0.22f, 0.85f},
                          {0.06f, 0.89f}},
              .sides = kSides,
              .smooth = true,
              .finish = kDarkBronze});
    // The radius is given by the caller and not worked out from the bell's profile. Each one is
    // 0.003 to 0.004 more than the wall at its height, such as 0.375 against 0.372 at 0.24, and
    // must follow if the profile changes.
    const auto band = [&](float height, float radius) {
        on.Lathe({.profile = {{radius, height},
                              {radius + 0.015f, height + 0.02f},
                              {radius, height + 0.04f}},
                  .sides = kSides,
                  .open = true,
                  .finish = kGold});
    };
    band(0.02f, 0.435f);
    band(0.24f, 0.375f);
    band(0.58f, 0.35f);
    // Rows of knobs between the bands, and the dragon's loop from which it hangs.
    for (int knob = 0; knob < 8; ++knob) {
        // Both rows fit between the band that ends at 0.28 and the one that starts at 0.58. The
        // wall's radius is 0.351 to 0.358 here, so knobs centred at 0.36 sit about half sunk in
        // it.
        for (const float height : {0.35f, 0.48f}) {
            on.Blob({.at = OnCircle(45.0f * knob, 0.36f, height),
                     .radii = glm::vec3(0.035f),
                     .sides = 5,
                     .bands = 3,
                     .finish = kBronze});
        }
    }
    // The loop's feet start at 0.86, slightly below the crown's surface at that distance from the
    // axis, so no gap shows.
    on.Sweep({.path = {{-0.12f, 0.86f, 0},
                       {-0.11f, 0.98f, 0},
                       {0, 1.04f, 0},
                       {0.11f, 0.98f, 0},
                       {0.12f, 0.86f, 0}},
              .radius = 0.04f,
              .sides = 6,
              .smooth = true,
              .finish = kGold});
    return ToGlb("BELL", bell);
}

Bytes FireSpear() {
    Mesh spear;
    const Builder on(spear);
    on.Lathe({.profile = {{0.02f, 0}, {0.024f, 1.45f}}, .sides = 6, .finish = kWood});
    on.Blob({.at = {0, 0.02f, 0}, .radii = {0.035f, 0.05f, 0.035f}, .finish = kGold});
    // The collar hides the joint: the shaft ends at 1.45 and the blade starts at 1.5, both inside
    // its span from 1.4 to 1.52.
    on.Lathe(
        {.profile = {{0.03f, 1.4f}, {0.055f, 1.46f}, {0.03f, 1.52f}}, .sides = 8, .finish = kGold});
    // A leaf of steel with four edges, and flames that curl away from its foot.
    on.Lathe({.profile = {{0.03f, 1.5f}, {0.085f, 1.64f}, {0.05f, 1.82f}, {0, 2}},
              .sides = 4,
              .finish = kSteel});
    for (int flame = 0; flame < 4; ++flame) {
        // One flame and one ribbon are modelled towards +z and set at 45, 135, 225 and 315
        // degrees. The flame bends out to 0.17, then back to 0.12 at its tip, at height 1.44 +
        // 0.26 = 1.7.
        const Builder tongue = on.At({.at = {0, 1.44f, 0}, .yaw = 90.0f * flame + 45});
        tongue.Sweep(
            {.path = {{0, 0, 0.04f}, {0, 0.02f, 0.13f}, {0, 0.12f, 0.17f}, {0, 0.26f, 0.12f}},
             .radius = 0.035f,
             .swell = {0.8f, 1, 0.7f, 0.05f},
             .finish = kFlame});
        // A ribbon that hangs from 1.4 down to 1.18, growing narrower and standing further off the
        // shaft.
        tongue.Sheet({{-0.03f, -0.04f, 0.03f},
                      {0.03f, -0.04f, 0.03f},
                      {0.02f, -0.26f, 0.08f},
                      {-0.02f, -0.26f, 0.08f}},
                     kSilk);
    }
    return ToGlb("SPEAR", spear);
}

Bytes DrumHammer() {
    constexpr glm::vec3 kHead{0, 0.8f, 0};
    Mesh hammer;
    const Builder on(hammer);
    on.Lathe({.profile = {{0.045f, 0}, {0.045f, 0.7f}}, .sides = 8, .finish = kWood});
    on.Blob({.at = {0, 0, 0}, .radii = glm::vec3(0.07f), .finish = kGold});
    on.Lathe({.profile = {{0.05f, 0.46f}, {0.09f, 0.52f}, {0.05f, 0.58f}}, .finish = kGold});
    // A barrel across the handle, with a rim and a boss at both ends.
    for (const float end : {-1.0f, 1.0f}) {
        // Pitching by 90 degrees either way lays the half's own +y along +z or -z, so the same
        // profiles serve both ends. Heights below are distances from the middle of the head.
        const Builder half = on.At({.at = kHead, .pitch = 90 * end});
        half.Lathe({.profile = {{0.25f, 0}, {0.22f, 0.24f}}, .sides = 10, .finish = kDarkBronze});
        // Starts at 0.22, before the barrel ends at 0.24, so the rim grips it.
        half.Lathe({.profile = {{0.25f, 0.22f}, {0.27f, 0.26f}, {0.27f, 0.33f}, {0.23f, 0.36f}},
                    .sides = 10,
                    .finish = kGold});
        half.Blob({.at = {0, 0.36f, 0}, .radii = {0.12f, 0.06f, 0.12f}, .finish = kSteel});
    }
    // The barrel's top is near 1.05, and the cap starts at 1.02 to be rooted in it.
    on.Lathe({.profile = {{0.1f, 1.02f}, {0.07f, 1.09f}, {0, 1.16f}}, .finish = kGold});
    return ToGlb("HAMMER", hammer);
}

}  // namespace Orvessa::Keepwright::Content
