/*
 * Builds the sword and hand models from code and returns each as GLB bytes. A sword starts as a
 * look whose fields fall back to defaults; one routine turns that look into a single mesh, laying
 * blade, band, signs, guard, grip and tassel onto one builder. That mesh stands with its point up,
 * so it is either exported as it is or given a half turn first. The hand takes its own path: its
 * parts go through a builder that is already turned, and the fade at the wrist is written into the
 * finished vertices last.
 */
#include "content/generator/effects/models.hpp"
#include "content/generator/kit/mesh/builder.hpp"
#include "content/generator/kit/mesh/model.hpp"

namespace Orvessa::Keepwright::Content {
namespace {

using namespace Models;

constexpr Finish kSteel{Rgb(0xa0b8d0)};
constexpr Finish kGold{Rgb(0xa87830)};
constexpr Finish kJade{Rgb(0x58b890)};
constexpr Finish kWood{Rgb(0x4c3428)};
constexpr Finish kSilk{Rgb(0xc03c3c)};
constexpr Finish kLight{Rgb(0xffffff)};

// Callers fill this with designated initialisers, which must follow the order of declaration, so
// moving a field breaks them.
struct SwordLook {
    // Half of the whole breadth: a section reaches this far to both sides, so 0.1 gives a blade
    // 0.2 across.
    float width = 0.1f;  ///< from the ridge to the edge
    float belly = 1;     ///< how much wider it is towards the point
    Finish blade = kSteel;
    Finish guard = kGold;
    Finish grip = kWood;
    float guardReach = 0.2f;
    bool hasWings = false;  ///< its guard sweeps up along the blade
    bool hasTassel = true;
    bool hasSigns = true;  ///< letters that shine on its blade
};

/// A ring around the blade, with a ridge on both of its faces.
Points Section(float height, float width, float depth) {
    // Each ring lists its corners in the same order (back, right, front, left), so corners of
    // stacked rings match by index.
    return {{0, height, -depth}, {width, height, 0}, {0, height, depth}, {-width, height, 0}};
}

// Five diamonds on each face, at heights 0.1 to 0.6, large and small by turns. Their side corners
// lie further back than their tips, so they fold over the ridge.
void AddSigns(const Builder& on, float width, float depth) {
    constexpr Finish kShining{Rgb(0xfff4d0)};
    for (const float side : {-1.0f, 1.0f}) {
        for (int sign = 0; sign < 5; ++sign) {
            const float height = 0.1f + 0.125f * sign;
            const float size = (sign % 2 == 0 ? 1.0f : 0.6f) * width;
            on.Sheet({{0, height - 1.6f * size, depth * side},
                      {size, height, 0.55f * depth * side},
                      {0, height + 1.6f * size, depth * side},
                      {-size, height, 0.55f * depth * side}},
                     kShining);
        }
    }
}

/// About 1.3 high, with its guard at the origin.
Mesh Sword(const SwordLook& look) {
    Mesh sword;
    const Builder on(sword);
    const float belly = look.width * look.belly;
    const float depth = 0.3f * look.width;
    // The last ring is tiny rather than zero, so that its four corners stay distinct at the point.
    on.Loft({Section(0, look.width, depth), Section(0.6f, belly, depth),
             Section(0.85f, 0.85f * belly, depth), Section(1, 0.002f, 0.001f)},
            look.blade);
    // A band along it is darker, or the blade would look flat: great ones shine strongly.
    const Finish band = look.blade.Shaded(look.hasSigns ? 0.42f : 0.6f);
    // Half as wide as the blade but 1.5 times as thick, so only its middle breaks through the
    // surface. At the guard that strip reaches a quarter of the way to each edge: there 1.5 * (1 -
    // 0.5) and 1 - 0.25 are both 0.75 of the depth.
    on.Loft({Section(0, 0.5f * look.width, 1.5f * depth),
             Section(0.75f, 0.5f * belly, 1.5f * depth), Section(0.92f, 0.002f, 0.5f * depth)},
            band);
    // The factor 1.56 keeps the signs just in front of the band, which ends at 1.5. Their side
    // corners lie at 0.55 * 1.56 = 0.86 of the depth, still ahead of the blade.
    if (look.hasSigns) {
        AddSigns(on, 0.26f * look.width, 1.56f * depth);
    }
    on.Box({.at = {0, -0.03f, 0},
            .size = {0.6f * look.guardReach, 0.07f, 0.09f},
            .bottom = true,
            .finish = look.guard});
    for (const float side : {-1.0f, 1.0f}) {
        const float rise = look.hasWings ? 0.16f : -0.03f;
        on.Sweep({.path = {{0, 0, 0},
                           {0.6f * side * look.guardReach, 0.01f, 0},
                           {side * look.guardReach, rise, 0}},
                  .radius = 0.04f,
                  .taper = 0.4f,
                  .sides = 5,
                  .capped = true,
                  .finish = look.guard});
    }
    on.Lathe({.at = {0, -0.27f, 0},
              .profile = {{0.022f, 0}, {0.03f, 0.12f}, {0.022f, 0.25f}},
              .sides = 6,
              .finish = look.grip});
    // The pommel spans -0.335 to -0.245, and so covers both the lower end of the grip and the
    // start of the tassel.
    on.Blob({.at = {0, -0.29f, 0}, .radii = glm::vec3(0.045f), .finish = look.guard});
    if (look.hasTassel) {
        on.Sweep({.path = {{0, -0.31f, 0}, {0.05f, -0.4f, 0.02f}, {0.03f, -0.54f, 0}},
                  .radius = 0.018f,
                  .taper = 1.8f,
                  .sides = 4,
                  .finish = kSilk});
    }
    return sword;
}

// The half turn is about the origin, where the guard is, so the guard stays there while the point
// goes from y = 1 to y = -1.
Bytes PointingDown(const SwordLook& look) {
    Mesh sword;
    Builder(sword).At({.roll = 180}).Add(Sword(look));
    return ToGlb("SWORD", sword);
}

}  // namespace

// Exported without the half turn. The tassel has to be off, as its red silk is fixed and would not
// follow the white finishes.
Bytes QiSword() {
    return ToGlb({.nodes = {{.name = "SWORD",
                             .mesh = Sword({.width = 0.16f,
                                            .blade = kLight,
                                            .guard = kLight,
                                            .grip = kLight,
                                            .guardReach = 0.3f,
                                            .hasWings = true,
                                            .hasTassel = false,
                                            .hasSigns = false})}}});
}

Bytes StraightSword() {
    return PointingDown({.width = 0.125f, .guardReach = 0.27f, .hasTassel = false});
}

Bytes BroadSword() {
    return PointingDown({.width = 0.13f, .belly = 1.15f, .guard = Finish{Rgb(0x8c98a8)}});
}

Bytes JadeSword() {
    return PointingDown({.width = 0.085f, .guard = kJade, .grip = Finish{Rgb(0x2c4c44)}});
}

// The wings sweep towards the point, so after the half turn they reach downwards.
Bytes WingedSword() {
    return PointingDown({.width = 0.085f,
                         .belly = 1.1f,
                         .guardReach = 0.32f,
                         .hasWings = true,
                         .hasTassel = false});
}

Bytes PointingHand() {
    constexpr Finish kFolded{Rgb(0x988070)};  // so that the fingers stand out from one another
    Mesh hand;
    // Modelled with its back up, and turned on its side: so its fingers show from above.
    const Builder on = Builder(hand).At({.roll = -90});
    // `swell` scales the radius along the path; each call gives one factor for each point of its
    // path.
    const auto finger = [&on](const Points& path, float radius, std::vector<float> swell,
                              const Finish& finish) {
        on.Sweep({.path = path,
                  .radius = radius,
                  .swell = std::move(swell),
                  .sides = 8,
                  .smooth = true,
                  .capped = true,
                  .finish = finish});
    };
    // The negated sine makes the ring run the same way round its loft as a sword's section does;
    // the other way would turn the faces inside out. The first point is not repeated at the end.
    const auto oval = [](float z, float half, float thick, float aside) {
        constexpr int kSides = 16;
        Points ring;
        for (int i = 0; i < kSides; ++i) {
            const float turn = 2 * glm::pi<float>() * i / kSides;
            ring.emplace_back(aside + half * std::cos(turn), -thick * std::sin(turn), z);
        }
        return ring;
    };
    // From the wrist, which comes out of the air, to the knuckles.
    on.Loft(
        {oval(-0.46f, 0.04f, 0.03f, 0), oval(-0.43f, 0.1f, 0.08f, 0), oval(-0.36f, 0.125f, 0.1f, 0),
         oval(-0.26f, 0.14f, 0.1f, 0), oval(-0.12f, 0.2f, 0.11f, 0.01f),
         oval(0.02f, 0.24f, 0.115f, 0.01f), oval(0.1f, 0.23f, 0.1f, 0.01f),
         oval(0.15f, 0.16f, 0.06f, 0.01f), oval(0.17f, 0.02f, 0.01f, 0.01f)},
        kLight, /*smooth=*/true);
    // Starts at z = 0.02, inside the palm that ends at 0.17, so that the joint is hidden.
    finger({{-0.16f, 0.03f, 0.02f},
            {-0.165f, 0.05f, 0.34f},
            {-0.165f, 0.045f, 0.64f},
            {-0.16f, 0.02f, 0.92f}},
           0.078f, {1.05f, 1, 0.9f, 0.55f}, kLight);
    // The others are bent into the palm, and the thumb holds them there.
    for (int i = 0; i < 3; ++i) {
        const float x = -0.02f + 0.12f * i;
        const float reach = 0.3f - 0.045f * i;
        // Forward, down and back again: the first runs through z = 0.04, 0.3, 0.34, 0.24 and 0.06.
        // Neighbours are 0.12 apart but 0.132 thick, so they touch, and the alternating shade
        // separates them.
        finger({{x, 0.05f, 0.04f},
                {x, 0.05f, reach},
                {x, -0.06f, reach + 0.04f},
                {x, -0.16f, reach - 0.06f},
                {x, -0.15f, reach - 0.24f}},
               0.066f, {1, 1.05f, 1, 0.92f, 0.7f}, i % 2 == 0 ? kFolded : kFolded.Shaded(0.86f));
    }
    finger({{-0.17f, -0.04f, -0.2f},
            {-0.24f, -0.13f, -0.02f},
            {-0.16f, -0.22f, 0.12f},
            {0.02f, -0.25f, 0.2f}},
           0.068f, {1.1f, 1.05f, 0.95f, 0.7f}, kLight);
    // Must come after the last part is added, as it reads finished positions. The wrist is fully
    // clear up to z = -0.42, half clear at -0.29 and solid from -0.16 on.
    for (Vertex& vertex : hand.subMeshes.front().vertices) {
        vertex.clear = 1 - glm::smoothstep(-0.42f, -0.16f, vertex.position.z);
    }
    return ToGlb("HAND", hand);
}

}  // namespace Orvessa::Keepwright::Content
