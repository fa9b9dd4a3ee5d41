// The defences that are engines of war.

#include "content/generator/buildings/designs/designs.hpp"
#include "content/generator/buildings/pieces/props.hpp"
#include "content/generator/buildings/pieces/structure.hpp"

namespace Orvessa::Keepwright::Content::Models {
namespace {

/// A drawn bow that shoots toward -z, with its grip at the origin.
void Bow(const Builder& site, const Finish& finish) {
    // The tips lie behind the grip, toward +z, as they do when a bow is drawn. Multiplying by
    // kMirror flips x alone, so one half describes both.
    constexpr glm::vec3 kTip{1.15f, 0, 0.34f};
    constexpr glm::vec3 kMirror{-1, 1, 1};
    constexpr glm::vec3 kBend{0.62f, 0, 0.1f};
    // The path runs from tip to tip through the grip, with one swell value for each of its five
    // points. A point added to one list needs a partner in the other.
    site.Sweep({.path = {kTip * kMirror, kBend * kMirror, {0, 0, 0}, kBend, kTip},
                .radius = 0.12f,
                .swell = {0.45f, 0.85f, 1, 0.85f, 0.45f},
                .capped = true,
                .finish = finish});
    // Both halves of the string end at one point 1.05 behind the grip, where the arrow's tail
    // belongs.
    for (const glm::vec3& tip : {kTip, kTip * kMirror}) {
        site.Sweep(
            {.path = {tip, {0, 0.06f, 1.05f}}, .radius = 0.022f, .sides = 3, .finish = kCanvas});
    }
}

/// A turntable with a pedestal. Returns its pivot, tilted up by `elevation` degrees.
Builder Mount(const Builder& floor, const Style& style, float elevation) {
    // Only the returned frame is tilted, so the ring and pedestal stay level. The pivot sits at
    // 0.62, the pedestal's height, and carries any turn or scale that the caller gave to `floor`.
    floor.Lathe({.profile = {{0.45f, 0}, {0.42f, 0.08f}}, .finish = style.metal});
    floor.Box({.size = {0.5f, 0.62f, 0.5f}, .taper = 0.55f, .finish = kTimber});
    return floor.At({.at = {0, 0.62f, 0}, .pitch = elevation});
}

Finish BowFinish(const Style& style) {
    // The stage must be 1 to 3, as it indexes this list directly.
    return std::array{kClay, kIndigo, kLacquer}[style.stage - 1];
}

}  // namespace

void GreatCrossbow(const Builder& site, const Style& style) {
    const Builder stock = Mount(Emplacement(site, style, 1.35f).At({.yaw = 12}), style, 4);
    // The stock is 2 long on a pedestal 0.5 wide, so its underside shows and needs a face.
    stock.Box({.size = {0.28f, 0.2f, 2.0f}, .bottom = true, .finish = kWood});
    stock.Box({.at = {0, -0.03f, -0.72f}, .size = {0.36f, 0.28f, 0.26f}, .finish = style.metal});
    Bow(stock.At({.at = {0, 0.14f, -0.72f}, .scale = 1.2f}), BowFinish(style));
    // The scale doubles the end points too: the tail lands at z 0.52. The string, drawn at scale
    // 1.2 from -0.72, comes back to 0.54, so the two meet.
    Shaft(stock.At({.at = {0, 0.3f, 0}, .scale = 2}), {0, 0, 0.26f}, {0, 0, -0.72f}, kSteel);
    Wheel(stock.At({.at = {0, 0.1f, 0.8f}, .yaw = 90}), 0.15f, 0.5f, style.metal);
}

void RepeatingCrossbow(const Builder& site, const Style& style) {
    const Builder floor = Keep(site, style, {2.3f, 0.25f + 0.12f * style.stage, 2.3f});
    const Builder stock = Mount(floor.At({.yaw = 12, .scale = 1.15f}), style, 4);
    stock.Box({.size = {0.5f, 0.18f, 1.8f}, .bottom = true, .finish = kWood});
    // The magazine stands on the stock's top at 0.18 and is 0.5 high, which is why its lid lies at
    // 0.68.
    stock.Box({.at = {0, 0.18f, 0.25f},
               .size = {0.36f, 0.5f, 0.8f},
               .finish = kJade.With(Pattern::Planks)});
    stock.Box({.at = {0, 0.68f, 0.25f}, .size = {0.42f, 0.07f, 0.86f}, .finish = style.metal});
    // At scale 0.9 the strings come back to about z 0.15 and 0.5, both within the length of the
    // magazine.
    for (const float z : {-0.8f, -0.45f}) {
        Bow(stock.At({.at = {0, 0.1f, z}, .scale = 0.9f}), BowFinish(style));
    }
    for (const float x : {-0.17f, 0.0f, 0.17f}) {
        // The bolts fan out: one that starts at x 0.17 ends at 0.255.
        Shaft(stock, {x, 0.25f, 0}, {x * 1.5f, 0.25f, -1.3f}, kSteel);
    }
}

void StoneThrower(const Builder& site, const Style& style) {
    // The legs, wheels, axle and arm all take their height from this. The counterweight does not.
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
    // The arm leans back by 38 degrees and turns about the axle, with 0.55 of its length below it
    // and 1.4 above.
    const Builder arm = floor.At({.at = {0, kAxle, 0}, .pitch = 38});
    arm.Box({.at = {0, -0.55f, 0}, .size = {0.18f, 1.95f, 0.18f}, .taper = 0.6f, .finish = kWood});
    // The cup sits just past the arm's end. Its own pitch makes 38 - 60 = -22 degrees in all, so
    // it opens upward and slightly forward.
    const Builder cup = arm.At({.at = {0, 1.42f, 0.04f}, .pitch = -60});
    cup.Lathe({.profile = {{0, -0.08f}, {0.2f, -0.04f}, {0.3f, 0.14f}},
               .sides = 6,
               .finish = style.metal});
    Boulder(cup, {0, 0.14f, 0}, glm::vec3(0.23f), kRock);
    // The weight is placed from the floor so that it hangs upright. The arm's lower end comes to
    // about y 0.72, z -0.34, inside this box, so a new pitch or axle height means moving it by
    // hand.
    floor.Box({.at = {0, 0.3f, -0.38f}, .size = {0.56f, 0.48f, 0.5f}, .finish = style.rampart});
    for (const glm::vec3& at :
         {glm::vec3(-0.9f, 0, -0.85f), {-0.88f, 0, -0.42f}, {-0.9f, 0.22f, -0.64f}}) {
        Boulder(floor, at, glm::vec3(0.22f), kRock);
    }
}

void RocketRack(const Builder& site, const Style& style) {
    const Builder rack =
        Mount(Emplacement(site, style, 1.25f).At({.yaw = -55, .scale = 1.15f}), style, -28);
    // Whole-number division gives 2, 3 and 3 columns for stages 1 to 3. The last stage therefore
    // differs from the second by its gilt tips.
    const int columns = 2 + style.stage / 2;
    const float width = 0.36f * columns;
    rack.Box({.at = {0, -0.1f, 0},
              .size = {width + 0.08f, 0.55f, 0.78f},
              .bottom = true,
              .finish = kBoards});
    for (int i = 0; i < columns * 2; ++i) {
        const int column = i / 2;
        // Rockets fill the columns in pairs, front then back, centred on the rack. With two
        // columns, x is -0.18 and then 0.18. They start at 0.45, the top of the box.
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
    // The turn comes before the step forward, so the hub moves along its own turned axis and stays
    // square to the post.
    const Builder hub = floor.At({.at = {0, 1.1f, 0}, .yaw = 20}).At(0, 0, -0.3f);
    Wheel(hub, 0.15f, 0.4f, style.metal);
    // The number is even at every stage (4, 6 or 8), so the two cloths alternate all the way round
    // without a matching pair where the circle closes.
    const int sails = 2 + 2 * style.stage;
    for (int i = 0; i < sails; ++i) {
        const Builder sail = hub.At({.roll = 20 + i * 360.0f / sails});
        sail.Bar({0, 0, 0}, {0, 0.92f, 0}, 0.05f, kTimber);
        // The third corner is 0.1 out of the plane of the spars, which gives each sail a slant to
        // the wind.
        sail.Sheet({{0, 0.15f, 0}, {0, 0.9f, 0}, {0.44f, 0.78f, 0.1f}},
                   i % 2 == 0 ? kCanvas : kIndigo);
    }
}

}  // namespace Orvessa::Keepwright::Content::Models
