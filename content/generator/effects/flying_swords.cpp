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

struct SwordLook {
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
    return {{0, height, -depth}, {width, height, 0}, {0, height, depth}, {-width, height, 0}};
}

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
    on.Loft({Section(0, look.width, depth), Section(0.6f, belly, depth),
             Section(0.85f, 0.85f * belly, depth), Section(1, 0.002f, 0.001f)},
            look.blade);
    // A band along it is darker, or the blade would look flat: great ones shine strongly.
    const Finish band = look.blade.Shaded(look.hasSigns ? 0.42f : 0.6f);
    on.Loft({Section(0, 0.5f * look.width, 1.5f * depth),
             Section(0.75f, 0.5f * belly, 1.5f * depth), Section(0.92f, 0.002f, 0.5f * depth)},
            band);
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

Bytes PointingDown(const SwordLook& look) {
    Mesh sword;
    Builder(sword).At({.roll = 180}).Add(Sword(look));
    return ToGlb("SWORD", sword);
}

}  // namespace

Bytes QiSword() {
    return ToGlb({.nodes = {{.name = "SWORD",
                             .mesh = Sword({.width = 0.1f,
                                            .blade = kLight,
                                            .guard = kLight,
                                            .grip = kLight,
                                            .hasWings = true,
                                            .hasTassel = false,
                                            .hasSigns = false})}}});
}

Bytes StraightSword() {
    return PointingDown({});
}

Bytes BroadSword() {
    return PointingDown({.width = 0.13f, .belly = 1.15f, .guard = Finish{Rgb(0x8c98a8)}});
}

Bytes JadeSword() {
    return PointingDown({.width = 0.085f, .guard = kJade, .grip = Finish{Rgb(0x2c4c44)}});
}

Bytes WingedSword() {
    return PointingDown({.width = 0.085f,
                         .belly = 1.1f,
                         .guardReach = 0.32f,
                         .hasWings = true,
                         .hasTassel = false});
}

Bytes PointingHand() {
    Mesh hand;
    // Modelled with its back up, and turned on its side: so its fingers show from above.
    const Builder on = Builder(hand).At({.roll = -90});
    const auto finger = [&on](const Points& path, float radius, float taper) {
        on.Sweep({.path = path,
                  .radius = radius,
                  .taper = taper,
                  .sides = 7,
                  .smooth = true,
                  .capped = true,
                  .finish = kLight});
    };
    on.Sweep({.path = {{0, 0, -0.62f}, {0, 0, -0.5f}, {0, 0, -0.3f}},
              .radius = 0.13f,
              .swell = {1.2f, 1, 1.1f},
              .sides = 14,
              .smooth = true,
              .capped = true,
              .finish = kLight});
    on.Blob({.at = {0, 0, -0.12f},
             .radii = {0.29f, 0.14f, 0.27f},
             .sides = 12,
             .bands = 6,
             .smooth = true,
             .finish = kLight});
    finger({{-0.2f, 0.02f, 0.02f}, {-0.2f, 0.03f, 0.35f}, {-0.19f, 0.02f, 0.75f}}, 0.085f, 0.6f);
    // The others are bent into the palm.
    for (int i = 0; i < 3; ++i) {
        const float x = -0.05f + 0.14f * i;
        const float reach = 0.24f - 0.05f * i;
        finger({{x, 0.05f, 0},
                {x, 0.04f, reach},
                {x, -0.14f, reach - 0.01f},
                {x, -0.18f, reach - 0.22f}},
               0.076f, 0.85f);
    }
    finger({{-0.22f, -0.02f, -0.22f}, {-0.4f, -0.05f, -0.08f}, {-0.44f, -0.04f, 0.12f}}, 0.078f,
           0.75f);
    return ToGlb("HAND", hand);
}

}  // namespace Orvessa::Keepwright::Content
