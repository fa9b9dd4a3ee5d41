/*
 * Builds the three vehicles as plain meshes without bones, facing +z. Cart lays wheels, beams and
 * deck into the caller's mesh and returns a builder whose zero height is the top of the deck, so
 * that the engines above are measured from there. That builder goes on writing into the same mesh,
 * which must outlive it.
 */
#include "content/generator/troops/vehicles.hpp"

#include "content/generator/kit/rig/skin.hpp"
#include "content/generator/kit/rig/weapons.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {
namespace {

constexpr Finish kPlanks{Rgb(0xb5824e)};
constexpr float kDeck = 0.27f;

void CartWheel(const Builder& axle) {
    constexpr float kRadius = 0.19f;
    // Raised by its radius, the wheel just touches the ground. The roll of -90 turns the lathe's
    // upward axis towards +x, so the brass hub points outwards.
    const Builder wheel = axle.At({.at = {0, kRadius, 0}, .roll = -90});
    wheel.Lathe({.profile = {{0, -0.035f}, {kRadius, -0.035f}, {kRadius, 0.035f}, {0.15f, 0.035f}},
                 .open = true,
                 .finish = kUmber});
    // Slightly wider than the rim's opening of 0.15, so no gap shows, and set 0.005 behind the
    // rim's face.
    wheel.Disc({0, 0.03f, 0}, 0.152f, 8, kPlanks);
    wheel.Lathe({.profile = {{0.06f, 0.03f}, {0, 0.1f}}, .sides = 5, .finish = kBrass});
}

/// Four wheels under a deck of planks, with a pennant at its back. Returns the deck.
Builder Cart(Mesh& mesh, const Finish& pennant) {
    constexpr int kBoards = 5;
    const Builder ground(mesh);
    for (const Builder& side : BothSides(ground)) {
        side.Box({.at = {0.27f, 0.17f, 0},
                  .size = {0.08f, 0.12f, 1.14f},
                  .bottom = true,
                  .finish = kLeather});
        CartWheel(side.At(0.35f, 0, 0.35f));
        CartWheel(side.At(0.35f, 0, -0.35f));
    }
    for (int i = 0; i < kBoards; ++i) {
        // Runs from -2 to 2, which centres the boards only while their number is odd. At 0.21
        // apart and 0.2 wide, they leave gaps of 0.01.
        const int fromMiddle = i - kBoards / 2;
        // A box stands on its given point, so starting 0.06 lower puts the top of the board
        // exactly at kDeck.
        ground.Box({.at = {0, kDeck - 0.06f, 0.21f * fromMiddle},
                    .size = {0.5f, 0.06f, 0.2f},
                    .finish = kPlanks.Shaded(i % 2 == 0 ? 1 : 0.88f)});
    }
    const Builder pole = ground.At(-0.27f, kDeck, -0.53f);
    pole.Bar({0, 0, 0}, {0, 0.85f, 0}, 0.025f, kUmber);
    pole.Sheet({{0, 0.84f, 0}, {0.22f, 0.72f, -0.16f}, {0, 0.6f, 0}}, pennant);
    return ground.Above(kDeck);
}

}  // namespace

Mesh BatteringRam() {
    constexpr int kCourses = 3;
    Mesh mesh;
    const Builder deck = Cart(mesh, kYellow);
    for (const Builder& side : BothSides(deck)) {
        for (const float z : {-0.42f, 0.42f}) {
            side.Bar({0.26f, 0, z}, {0.2f, 0.48f, z}, 0.06f, kUmber);
        }
        // The roll makes local +x run down the roof from the ridge; the other half is its mirror
        // image.
        const Builder slope = side.At({.at = {0, 0.66f, 0}, .roll = -38});
        for (int i = 0; i < kCourses; ++i) {
            // Steps of 0.15 under a width of 0.17 give an overlap of 0.02, and each course lies
            // 0.012 lower, so the upper one laps over the next.
            slope.Box({.at = {0.08f + 0.15f * i, -0.012f * i, 0},
                       .size = {0.17f, 0.035f, 1.04f},
                       .bottom = true,
                       .finish = kRed.Shaded(1 - 0.1f * i)});
        }
    }
    deck.Box({.at = {0, 0.66f, 0}, .size = {0.08f, 0.06f, 1.12f}, .finish = kBrass});
    // Pitched by 90 degrees, so heights along the log become distances forward: it runs from -0.62
    // to 0.62.
    const Builder log = deck.At({.at = {0, 0.22f, 0}, .pitch = 90});
    log.Lathe({.profile = {{0, -0.62f}, {0.1f, -0.62f}, {0.11f, 0.62f}},
               .open = true,
               .finish = kLeather});
    // The iron head starts at 0.58, before the wood ends at 0.62, which hides the joint.
    log.Lathe({.profile = {{0.1f, 0.58f}, {0.15f, 0.6f}, {0.14f, 0.74f}, {0.07f, 0.88f}},
               .finish = kDarkIron});
    for (const Builder& side : BothSides(deck.At(0, 0.26f, 0.68f))) {
        side.Sweep({.path = {{0.1f, 0, 0}, {0.24f, 0.05f, 0}, {0.22f, 0.2f, 0.06f}},
                    .radius = 0.045f,
                    .swell = {1, 0.9f, 0},
                    .finish = kGold});
    }
    return mesh;
}

Mesh CatapultCart() {
    constexpr glm::vec3 kPivot{0, 0.5f, 0.12f};
    Mesh mesh;
    const Builder deck = Cart(mesh, kRed);
    for (const Builder& side : BothSides(deck)) {
        for (const float z : {-0.2f, 0.46f}) {
            // The props of both sides lean in to the ends of the axle, so moving kPivot moves the
            // whole frame with it.
            side.Bar({0.25f, 0, z}, kPivot + glm::vec3(0.2f, 0, 0), 0.07f, kRed);
        }
        side.Blob({.at = kPivot + glm::vec3(0.21f, 0, 0),
                   .radii = glm::vec3(0.075f),
                   .bands = 3,
                   .finish = kBrass});
    }
    deck.Bar(kPivot - glm::vec3(0.2f, 0, 0), kPivot + glm::vec3(0.2f, 0, 0), 0.05f, kDarkIron);
    // Negative pitch tips the long end back, towards -z. The arm reaches from -0.25 to 0.7 along
    // its length, with the pivot at 0 and the weight round the short end.
    const Builder arm = deck.At({.at = kPivot, .pitch = -58});
    arm.Box({.at = {0, -0.25f, 0}, .size = {0.1f, 0.95f, 0.1f}, .taper = 0.6f, .finish = kPlanks});
    arm.Box(
        {.at = {0, -0.38f, 0}, .size = {0.26f, 0.2f, 0.22f}, .bottom = true, .finish = kDarkIron});
    // The cup undoes most of the arm's tilt: -58 + 75 leaves 17 degrees, so the stone appears to
    // rest in it.
    const Builder cup = arm.At({.at = {0, 0.72f, 0.04f}, .pitch = 75});
    cup.Lathe(
        {.profile = {{0, -0.06f}, {0.11f, -0.03f}, {0.16f, 0.07f}}, .sides = 6, .finish = kBrass});
    cup.Blob({.at = {0, 0.12f, 0}, .radii = glm::vec3(0.125f), .roughness = 0.1f, .finish = kAsh});
    deck.Blob({.at = {0.08f, 0.08f, -0.4f},
               .radii = glm::vec3(0.11f),
               .roughness = 0.1f,
               .finish = kAsh});
    return mesh;
}

Mesh BallistaCart() {
    Mesh mesh;
    const Builder deck = Cart(mesh, kBlue);
    deck.Box({.size = {0.3f, 0.28f, 0.34f}, .taper = 0.5f, .finish = kUmber});
    // At 80 degrees, local +y points forward and slightly up, and local -z points almost straight
    // up.
    const Builder stock = deck.At({.at = {0, 0.2f, -0.3f}, .pitch = 80});
    Crossbow(stock.At({.scale = 2.5f}), kRed, kPlanks);
    // The -0.19 therefore lifts the spear on top of the stock, and the 0.25 slides it forward. It
    // is outside the scale of 2.5 and keeps its own size.
    Spear(stock.At(0, 0.25f, -0.19f), kSilver, kRed);
    for (const Builder& side : BothSides(deck)) {
        RoundShield(side.At({.at = {0.17f, 0.12f, 0.5f}, .yaw = 18}), kBlue, kGold);
    }
    return mesh;
}

}  // namespace Orvessa::Keepwright::Content::Models::Figures
