// What the sect of five poisons calls up: a demon's arm, and a toad.
#include "content/generator/effects/jointed_prop.hpp"
#include "content/generator/effects/models.hpp"

namespace Orvessa::Keepwright::Content {
namespace {

using namespace Models;

// The bracelet of the arm is made of this; the three finishes below belong to the toad.
constexpr Finish kBronze{Rgb(0xb07a34)};
constexpr Finish kDark{Rgb(0x2c3a30)};
constexpr Finish kEye{Rgb(0xe8c040)};
constexpr Finish kMaw{Rgb(0x7a1c3c)};

constexpr Finish kDemonSkin{Rgb(0x9c3468)};
constexpr Finish kDemonPalm{Rgb(0xc86888)};
constexpr Finish kHorn{Rgb(0xf0dca0)};
constexpr float kWrist = 0.17f;  ///< low, so that the hand shows below the top of the screen

/// Lean at the wrist, with horns along its back, and a bracelet of bronze.
Mesh DemonForearm() {
    Mesh forearm;
    const Builder on(forearm);
    // Each of the five points of the path has its own number in the swell, so the two lists must
    // stay equally long. The path ends at the height of the WRIST joint, about which the palm
    // turns.
    on.Sweep({.path = {{0, -0.65f, 0},
                       {0, -0.3f, 0.02f},
                       {0.01f, -0.1f, 0.03f},
                       {0, 0.06f, 0},
                       {0, kWrist, 0}},
              .radius = 0.105f,
              .swell = {0.9f, 1.05f, 1.2f, 0.85f, 0.7f},
              .sides = 10,
              .smooth = true,
              .finish = kDemonSkin});
    // A horn begins at z = 0.08, inside the skin, whose radius is about 0.1, so that no gap shows
    // at its root. It then rises and leans outwards to z = 0.22.
    for (const float height : {-0.2f, -0.09f, 0.02f}) {
        on.Sweep(
            {.path = {{0, height, 0.08f}, {0, height + 0.04f, 0.17f}, {0, height + 0.13f, 0.22f}},
             .radius = 0.042f,
             .taper = 0.05f,
             .sides = 6,
             .finish = kHorn});
    }
    // The bracelet spans the heights 0.08 to 0.145, wholly below the joint at 0.17. It can
    // therefore stay with the forearm while the hand bends.
    on.Lathe({.at = {0, kWrist - 0.09f, 0},
              .profile = {{0.08f, 0}, {0.11f, 0.015f}, {0.11f, 0.05f}, {0.075f, 0.065f}},
              .sides = 12,
              .finish = kBronze});
    return forearm;
}

// Drawn where it lies in the whole arm, not from the wrist as its zero, as are all the meshes that
// DemonArm attaches.
Mesh DemonPalm() {
    Mesh palm;
    const Builder on(palm);
    on.Blob({.at = {0, kWrist + 0.14f, 0.01f},
             .radii = {0.19f, 0.17f, 0.085f},
             .sides = 10,
             .bands = 6,
             .smooth = true,
             .finish = kDemonSkin});
    // The paler blob reaches to z = -0.1 and the one of skin only to -0.075, so it shows on the
    // inner side of the hand, towards which the fingers close.
    on.Blob({.at = {0, kWrist + 0.14f, -0.05f},
             .radii = {0.14f, 0.13f, 0.05f},
             .sides = 9,
             .smooth = true,
             .finish = kDemonPalm});
    return palm;
}

/// A part of a finger, from one knuckle to the next.
Mesh Phalanx(glm::vec3 from, glm::vec3 to, float radius) {
    Mesh bone;
    const Builder on(bone);
    // The ball sits on the very point about which the bone turns, so it stays in place and covers
    // the gap that opens there when the finger bends.
    on.Blob({.at = from, .radii = glm::vec3(1.25f * radius), .smooth = true, .finish = kDemonSkin});
    on.Sweep({.path = {from, to},
              .radius = radius,
              .taper = 0.85f,
              .sides = 7,
              .smooth = true,
              .finish = kDemonSkin});
    return bone;
}

}  // namespace

// Builds a chain of joints from the elbow over the wrist to two joints for each finger, and hangs
// one mesh on each joint. A parent has to be made before its children, as they need its number.
// The motions are gathered on the way and become a single clip at the end.
Bytes DemonArm() {
    JointedProp arm;
    const int elbow = arm.Joint("ELBOW", glm::vec3(0));
    const int wrist = arm.Joint("WRIST", {0, kWrist, 0}, elbow);
    arm.Attach(elbow, DemonForearm());
    arm.Attach(wrist, DemonPalm());

    // Zero up to 0.55 and one from 0.65 on. In a clip of 2.1 the hand thus waits open until about
    // 1.16 and is shut by about 1.37, with wrist and fingers moving together.
    const auto close = [](float share) { return glm::smoothstep(0.55f, 0.65f, share); };
    // The wrist goes from a pitch of 28, bent back, to -22.
    std::vector<JointedProp::Motion> grab{
        {wrist, [=](float share) { return Placement{.pitch = -22 + 50 * (1 - close(share))}; }}};
    // Four fingers from the left to the right, then the thumb, which is rooted lower and further
    // aside. Tips have a negative z: they are slightly bent towards the palm even at rest.
    const struct {
        glm::vec3 root, middle, tip;  ///< from the wrist
    } fingers[] = {
        {{-0.15f, 0.28f, 0}, {-0.24f, 0.44f, 0.02f}, {-0.28f, 0.56f, -0.04f}},
        {{-0.055f, 0.31f, 0}, {-0.08f, 0.51f, 0.02f}, {-0.09f, 0.65f, -0.04f}},
        {{0.05f, 0.31f, 0}, {0.08f, 0.5f, 0.02f}, {0.09f, 0.63f, -0.04f}},
        {{0.145f, 0.27f, 0}, {0.23f, 0.42f, 0.02f}, {0.27f, 0.52f, -0.04f}},
        {{0.17f, 0.1f, -0.03f}, {0.31f, 0.17f, -0.05f}, {0.38f, 0.28f, -0.09f}},
    };
    // A copy, so that raising its points by the height of the wrist leaves the table alone.
    for (auto finger : fingers) {
        for (glm::vec3* point : {&finger.root, &finger.middle, &finger.tip}) {
            point->y += kWrist;
        }
        // Five joints share this name and five the next one; here they are told apart by the
        // numbers that Joint returns.
        const int knuckle = arm.Joint("FINGER", finger.root, wrist);
        const int joint = arm.Joint("FINGERTIP", finger.middle, knuckle);
        arm.Attach(knuckle, Phalanx(finger.root, finger.middle, 0.046f));
        Mesh tip = Phalanx(finger.middle, finger.tip, 0.04f);
        // The claw begins a fifth of the bone's length inside the tip, so that it looks grown in,
        // and hooks towards the palm: for the second finger from z = -0.028 to -0.154.
        const glm::vec3 along = finger.tip - finger.middle;
        Builder(tip).Sweep({.path = {finger.tip - 0.2f * along, finger.tip + 0.5f * along,
                                     finger.tip + 0.9f * along + glm::vec3(0, -0.01f, -0.06f)},
                            .radius = 0.036f,
                            .taper = 0.05f,
                            .sides = 6,
                            .finish = kHorn});
        arm.Attach(joint, tip);
        // Each joint carries the next, so the pitches add up. Open, the finger's end has 28 + 16 +
        // 4 = 48, and shut it has -22 - 46 - 52 = -120.
        grab.push_back(
            {knuckle, [=](float share) { return Placement{.pitch = 16 - 62 * close(share)}; }});
        grab.push_back(
            {joint, [=](float share) { return Placement{.pitch = 4 - 56 * close(share)}; }});
    }
    // The last pose is the shut hand, since the share of closing stays at one until the end.
    arm.Clip("GRAB", 2.1f, /*loops=*/false, grab);
    return arm.File();
}

// One stiff mesh without joints, made of blobs that sink into each other. It looks along z, and
// whatever comes in pairs is mirrored by the sign of x.
Bytes Toad() {
    Mesh toad;
    const Builder on(toad);
    on.Blob({.at = {0, 0.32f, -0.05f},
             .radii = {0.42f, 0.32f, 0.46f},
             .sides = 9,
             .bands = 6,
             .smooth = true,
             .finish = Finish{Rgb(0x6c54c0)}});
    on.Blob({.at = {0, 0.36f, 0.34f},
             .radii = {0.32f, 0.2f, 0.24f},
             .sides = 8,
             .smooth = true,
             .finish = Finish{Rgb(0x8870d8)}});
    on.Blob({.at = {0, 0.2f, 0.3f},
             .radii = {0.3f, 0.18f, 0.26f},
             .sides = 8,
             .smooth = true,
             .finish = Finish{Rgb(0xf0d860)}});
    on.Bar({-0.26f, 0.31f, 0.46f}, {0.26f, 0.31f, 0.46f}, 0.03f, kMaw);
    for (const float side : {-1.0f, 1.0f}) {
        on.Blob({.at = {0.2f * side, 0.55f, 0.32f},
                 .radii = glm::vec3(0.1f),
                 .smooth = true,
                 .finish = kEye});
        // The pupil's front is at z = 0.44 and the eyeball's at 0.42, so a narrow upright slit
        // stands out of it.
        on.Blob(
            {.at = {0.21f * side, 0.57f, 0.4f}, .radii = {0.025f, 0.06f, 0.04f}, .finish = kDark});
        on.Blob({.at = {0.42f * side, 0.2f, -0.24f},
                 .radii = {0.16f, 0.2f, 0.26f},
                 .smooth = true,
                 .finish = Finish{Rgb(0x5a44a8)}});
        // Here y is the depth, not a height. The leg's middle lies a little further out than its
        // foot, which bends the knee outwards: for the first foot x runs 0.276, 0.483, 0.46.
        for (const glm::vec2 foot : {glm::vec2(0.46f, -0.02f), glm::vec2(0.3f, 0.46f)}) {
            on.Sweep({.path = {{0.6f * foot.x * side, 0.24f, foot.y - 0.14f},
                               {1.05f * foot.x * side, 0.16f, foot.y - 0.06f},
                               {foot.x * side, 0.05f, foot.y + 0.02f}},
                      .radius = 0.085f,
                      .taper = 0.6f,
                      .sides = 7,
                      .smooth = true,
                      .finish = Finish{Rgb(0x5c4aa0)}});
            // The spread is added before the mirroring, so that the toes of both sides fan out
            // alike.
            for (const float toe : {-0.1f, 0.0f, 0.1f}) {
                on.Sweep({.path = {{foot.x * side, 0.05f, foot.y},
                                   {(foot.x + toe) * side, 0.03f, foot.y + 0.18f}},
                          .radius = 0.04f,
                          .finish = Finish{Rgb(0x8870d8)}});
            }
        }
    }
    // Stripes from its brow to its rump
    for (const float x : {-0.17f, 0.0f, 0.17f}) {
        // Lowers the outer stripes with the rounding of the back: by 0.026 at x = 0.17, by nothing
        // in the middle. The last point leaves it out, so that the stripes end at one height.
        const float low = 0.9f * x * x;
        on.Sweep({.path = {{0.9f * x, 0.55f - low, 0.28f},
                           {x, 0.635f - low, 0.02f},
                           {x, 0.61f - low, -0.2f},
                           {0.8f * x, 0.46f - low, -0.42f},
                           {0.5f * x, 0.3f, -0.5f}},
                  .radius = 0.034f,
                  .swell = {0.3f, 1, 1, 0.8f, 0.2f},
                  .sides = 6,
                  .smooth = true,
                  .finish = Finish{Rgb(0xf0d860)}});
    }
    // Set by hand near the surface of the body, so that a part of each sticks out. The first gives
    // 0.92 in the ellipsoid's formula, where 1 is the skin; other radii for the body would bury
    // them or let them float.
    for (const glm::vec3 wart : {glm::vec3(0.16f, 0.6f, -0.08f), glm::vec3(-0.14f, 0.62f, -0.2f),
                                 glm::vec3(0.04f, 0.63f, 0.04f), glm::vec3(-0.26f, 0.5f, 0.02f),
                                 glm::vec3(0.28f, 0.46f, -0.24f)}) {
        on.Blob({.at = wart, .radii = glm::vec3(0.06f), .finish = Finish{Rgb(0xa8f048)}});
    }
    return ToGlb("TOAD", toad);
}

}  // namespace Orvessa::Keepwright::Content
