/*
 * Models the weapons that figures hold, each in the frame of the grip: the fist is at the origin,
 * +y runs along the weapon and +z toward its edge. `Weapon::Made` calls a drawing function with a
 * scaled builder and two finishes, and that function puts its shape together from shared parts
 * such as `Blade`, `Shaft`, `Knob` and `Hilt`. Pieces overlap or meet at equal heights, so moving
 * one usually means moving its neighbour. Things worn on the fist are built along +z instead,
 * which in the hand's frame points on past the knuckles.
 */
#include "content/generator/kit/rig/weapons.hpp"

#include "content/generator/kit/rig/skin.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {
namespace {

/// A cut across a blade: how far up, and where its back and its edge lie along z.
struct BladeCut {
    // Height above the fist; the cuts of a blade are listed from the lowest up.
    float y = 0;
    float back = 0;
    // Equal to `back` where the blade closes to a point.
    float edge = 0;
};

/// Its ridge catches the light, so it shows from every side.
void Blade(const Builder& grip, const std::vector<BladeCut>& cuts, const Finish& finish) {
    constexpr float kHalfThickness = 0.012f;
    std::vector<Points> rings;
    for (const auto& [y, back, edge] : cuts) {
        // A cut without width also loses its thickness, which closes the blade. It still yields
        // four points, like the other rings that it is lofted with.
        const float half = back == edge ? 0 : kHalfThickness;
        const float ridge = (back + edge) / 2;
        // A diamond with its ridges midway: a cut from -0.025 to 0.025 has them at z 0, 0.012 to
        // either side.
        rings.push_back({{0, y, back}, {half, y, ridge}, {0, y, edge}, {-half, y, ridge}});
    }
    grip.Loft(rings, finish);
}

// Profiles give the radius first, then the height. The ends are left open, so a visible one needs
// something over it.
void Shaft(const Builder& grip, float from, float to, const Finish& finish) {
    grip.Lathe({.profile = {{0.017f, from}, {0.017f, to}},
                .sides = 4,
                .smooth = true,
                .open = true,
                .finish = finish});
}

/// Two cones, base to base: a guard, a pommel, a collar.
void Knob(const Builder& grip, float y, glm::vec3 radii, const Finish& finish) {
    grip.Blob({.at = {0, y, 0}, .radii = radii, .sides = 4, .bands = 2, .finish = finish});
}

// `guard` is half the guard's length along z: 0.095 makes it 0.19 long. Guard and pommel cover the
// two ends of the handle, and a blade that starts at 0.06 rises from inside the guard.
void Hilt(const Builder& grip, float guard, const Finish& finish) {
    Shaft(grip, -0.08f, 0.06f, kUmber);
    Knob(grip, 0.062f, {0.04f, 0.024f, guard}, finish);
    Knob(grip, -0.085f, glm::vec3(0.032f), finish);
}

}  // namespace

Mesh Weapon::Made() const {
    Mesh mesh;
    // A weapon without a drawing function yields an empty mesh. Scaling is about the grip, so the
    // fist still closes on the same point.
    if (draw) {
        draw(Builder(mesh).At({.scale = scale}), main, accent);
    }
    return mesh;
}

void Sword(const Builder& grip, const Finish& blade, const Finish& hilt) {
    Hilt(grip, 0.095f, hilt);
    Blade(grip, {{0.06f, -0.028f, 0.028f}, {0.47f, -0.025f, 0.025f}, {0.55f, 0, 0}}, blade);
}

void Sabre(const Builder& grip, const Finish& blade, const Finish& hilt) {
    Hilt(grip, 0.07f, hilt);
    // The back drifts behind the grip and the tip ends at z -0.075, which gives the curve.
    Blade(grip,
          {{0.06f, -0.02f, 0.025f},
           {0.24f, -0.02f, 0.04f},
           {0.38f, -0.045f, 0.042f},
           {0.49f, -0.075f, -0.075f}},
          blade);
}

void GreatSabre(const Builder& grip, const Finish& blade, const Finish& hilt) {
    Hilt(grip, 0.1f, hilt);
    Blade(grip,
          {{0.06f, -0.028f, 0.04f},
           {0.3f, -0.028f, 0.065f},
           {0.5f, -0.06f, 0.085f},
           {0.58f, -0.05f, 0.045f},
           {0.66f, -0.075f, -0.075f}},
          blade);
    // Rings set astride the back of the blade, which lies between z -0.028 and about -0.041 at
    // these heights.
    for (const float y : {0.2f, 0.29f, 0.38f}) {
        Knob(grip.At(0, 0, -0.038f), y, {0.02f, 0.026f, 0.032f}, hilt);
    }
    // Starts inside the pommel, and is red whichever finishes are passed.
    grip.Sheet({{0, -0.1f, 0}, {0, -0.09f, 0.12f}, {0, -0.145f, 0.1f}}, kRed);
}

void Dagger(const Builder& grip, const Finish& blade, const Finish& hilt) {
    Knob(grip, 0.055f, {0.035f, 0.02f, 0.065f}, hilt);
    Blade(grip, {{0.05f, -0.02f, 0.022f}, {0.18f, -0.026f, 0.034f}, {0.3f, -0.03f, -0.03f}}, blade);
}

void Spear(const Builder& grip, const Finish& head, const Finish& tassel) {
    Shaft(grip, -0.36f, 0.66f, kLeather);
    // A skirt round the shaft: from the axis out to its rim at 0.55, then in to 0.016 at 0.67,
    // just under the shaft's own 0.017.
    grip.Lathe({.profile = {{0, 0.57f}, {0.055f, 0.55f}, {0.016f, 0.67f}},
                .sides = 5,
                .open = true,
                .finish = tassel});
    Blade(grip, {{0.66f, -0.012f, 0.012f}, {0.73f, -0.045f, 0.045f}, {0.9f, 0, 0}}, head);
}

void Glaive(const Builder& grip, const Finish& blade, const Finish& collar) {
    Shaft(grip, -0.42f, 0.46f, kWine);
    // Hides the seam at 0.46, where the shaft ends and the blade begins.
    Knob(grip, 0.45f, {0.05f, 0.045f, 0.075f}, collar);
    Blade(grip,
          {{0.46f, -0.025f, 0.035f},
           {0.64f, -0.035f, 0.09f},
           {0.76f, -0.035f, 0.06f},
           {0.88f, -0.085f, -0.085f}},
          blade);
}

void Axe(const Builder& grip, const Finish& head, const Finish& collar) {
    Shaft(grip, -0.12f, 0.44f, kLeather);
    Knob(grip, 0.37f, {0.04f, 0.07f, 0.06f}, collar);
    // The cuts climb along the shaft, so the bit closes to a point at both ends, 0.23 and 0.5.
    // Between them its back lies on the shaft's axis and its edge at z 0.17.
    Blade(grip, {{0.23f, 0.13f, 0.13f}, {0.33f, 0, 0.17f}, {0.41f, 0, 0.17f}, {0.5f, 0.13f, 0.13f}},
          head);
}

void Maul(const Builder& grip, const Finish& head, const Finish& bands) {
    Shaft(grip, -0.2f, 0.5f, kLeather);
    // Pitched by 90, so that the head's own axis lies along z, across the shaft.
    const Builder across = grip.At({.at = {0, 0.54f, 0}, .pitch = 90});
    across.Lathe({.profile = {{0, -0.15f}, {0.095f, -0.14f}, {0.095f, 0.14f}, {0, 0.15f}},
                  .sides = 6,
                  .finish = head});
    // Wider than the head by 0.008, or the band would vanish into it.
    across.Lathe({.profile = {{0.103f, -0.04f}, {0.103f, 0.04f}},
                  .sides = 6,
                  .open = true,
                  .finish = bands});
}

void Mace(const Builder& grip, const Finish& head, const Finish& studs) {
    Shaft(grip, -0.22f, 0.5f, kUmber);
    const Builder ball = grip.Above(0.56f);
    ball.Blob({.radii = glm::vec3(0.1f), .sides = 8, .bands = 5, .finish = head});
    // The base, at 0.08, lies inside the ball of radius 0.1, so its open side does not show.
    const LatheShape stud{.profile = {{0.036f, 0.08f}, {0, 0.165f}}, .sides = 4, .finish = studs};
    ball.Lathe(stud);
    // Six studs round the ball, 60 degrees apart, besides the one on top. The underside is left to
    // the shaft.
    for (int i = 0; i < 6; ++i) {
        ball.At({.yaw = i * 60.0f, .pitch = 90}).Lathe(stud);
    }
}

void Cudgel(const Builder& grip, const Finish& ends, const Finish& wood) {
    grip.Lathe({.profile = {{0.022f, -0.3f}, {0.022f, 0.62f}},
                .sides = 6,
                .smooth = true,
                .finish = wood});
    // Caps from -0.4 to -0.26 and from 0.6 to 0.74, overlapping the wood's ends at -0.3 and 0.62.
    for (const float y : {-0.4f, 0.6f}) {
        grip.Above(y).Lathe({.profile = {{0, 0}, {0.032f, 0.01f}, {0.032f, 0.13f}, {0, 0.14f}},
                             .sides = 6,
                             .finish = ends});
    }
}

void Wand(const Builder& grip, const Finish& orb, const Finish& ring) {
    Shaft(grip, -0.46f, 0.42f, kLeather);
    grip.Blob(
        {.at = {0, 0.51f, 0}, .radii = glm::vec3(0.058f), .sides = 5, .bands = 3, .finish = orb});
    // The mirror works along the builder's own x, so the yaw puts the two horns in front of and
    // behind the orb instead of left and right.
    for (const Builder& side : BothSides(grip.At({.yaw = -90}))) {
        side.Sweep({.path = {{0, 0.4f, 0}, {0.1f, 0.5f, 0}, {0.04f, 0.65f, 0}},
                    .radius = 0.024f,
                    .swell = {0.8f, 1, 0},
                    .sides = 3,
                    .finish = ring});
    }
}

void Bow(const Builder& grip, const Finish& limbs, const Finish& wrap) {
    constexpr glm::vec3 kTip{0, 0.36f, -0.13f};
    // A roll of 180 sends the second limb down but keeps its z, so both tips lie 0.13 behind the
    // grip, where the string joins them.
    for (const Builder& half : {grip, grip.At({.roll = 180})}) {
        half.Sweep(
            {.path = {{0, 0, 0}, {0, 0.16f, -0.005f}, kTip - glm::vec3(0, 0.06f, -0.02f), kTip},
             .radius = 0.024f,
             .taper = 0.5f,
             .sides = 3,
             .smooth = true,
             .finish = limbs});
    }
    grip.Sweep(
        {.path = {kTip * glm::vec3(1, -1, 1), kTip}, .radius = 0.005f, .sides = 3, .finish = wrap});
}

void Crossbow(const Builder& grip, const Finish& limbs, const Finish& stock) {
    grip.Box(
        {.at = {0, -0.1f, -0.04f}, .size = {0.05f, 0.46f, 0.05f}, .bottom = true, .finish = stock});
    for (const Builder& side : BothSides(grip.At(0, 0, -0.055f))) {
        constexpr glm::vec3 kTip{0.23f, 0.21f, 0};
        side.Sweep({.path = {{0, 0.32f, 0}, {0.13f, 0.3f, 0}, kTip},
                    .radius = 0.026f,
                    .taper = 0.5f,
                    .sides = 3,
                    .finish = limbs});
        // Half of the string, from the tip to the middle of the stock; with its mirror image it
        // makes the V of a drawn bow.
        side.Sweep(
            {.path = {kTip, {0, 0.07f, -0.012f}}, .radius = 0.005f, .sides = 3, .finish = kHemp});
    }
    // The yaw lays the bolt's head flat, its width along x.
    Blade(grip.At({.at = {0, 0, -0.075f}, .yaw = 90}), {{0.33f, -0.022f, 0.022f}, {0.43f, 0, 0}},
          kSilver);
}

void Darts(const Builder& grip, const Finish& blades, const Finish& tails) {
    // A fan of three through one fist, 24 degrees apart.
    for (const float pitch : {-24.0f, 0.0f, 24.0f}) {
        const Builder dart = grip.At({.pitch = pitch});
        Blade(dart, {{0.03f, -0.006f, 0.006f}, {0.15f, -0.024f, 0.024f}, {0.25f, 0, 0}}, blades);
        dart.Sheet({{0, -0.03f, 0}, {0, -0.13f, 0.018f}, {0, -0.13f, -0.018f}}, tails);
    }
}

void Claws(const Builder& grip, const Finish& blades, const Finish& mount) {
    // The finishes swap places here: the gauntlet takes its plates first, so the mount goes there
    // and the blades' finish to the studs.
    Gauntlet(grip, mount, blades);
    for (const float y : {-0.034f, 0.0f, 0.034f}) {
        grip.Sweep(
            {.path = {{0, y, 0.04f}, {0, y * 1.4f + 0.01f, 0.16f}, {0, y * 1.6f - 0.03f, 0.27f}},
             .radius = 0.015f,
             .swell = {1, 0.9f, 0},
             .finish = blades});
    }
}

void Gauntlet(const Builder& grip, const Finish& plates, const Finish& studs) {
    // Turns the lathe's axis to +z. The wrist lies at -0.0385 on it, so a profile from -0.055
    // begins behind the wrist and closes beyond the knuckles.
    const Builder fist = grip.At({.pitch = 90});
    fist.Lathe({.profile = {{0.046f, -0.055f}, {0.057f, -0.01f}, {0.052f, 0.035f}, {0, 0.06f}},
                .smooth = true,
                .finish = plates});
    for (const float y : {-0.028f, 0.0f, 0.028f}) {
        Knob(grip.At(0, 0, 0.052f), y, {0.02f, 0.016f, 0.034f}, studs);
    }
}

void Bomb(const Builder& grip, const Finish& shell, const Finish& spark) {
    grip.Blob({.at = {0, 0.11f, 0},
               .radii = glm::vec3(0.1f),
               .sides = 8,
               .bands = 5,
               .smooth = true,
               .finish = shell});
    // Reaches down to 0.19, into the shell, whose top is at 0.21.
    Knob(grip, 0.24f, {0.035f, 0.05f, 0.035f}, spark);
}

void RoundShield(const Builder& grip, const Finish& face, const Finish& boss) {
    const Builder front = grip.At({.at = {0, 0, 0.05f}, .pitch = 90});
    // Rim, face and boss share their border points, (0.135, 0.022) and (0.05, 0.04). Change these
    // in both neighbours, or a gap opens.
    front.Lathe(
        {.profile = {{0, 0}, {0.165f, 0}, {0.135f, 0.022f}}, .open = true, .finish = kUmber});
    front.Lathe({.profile = {{0.135f, 0.022f}, {0.05f, 0.04f}}, .open = true, .finish = face});
    front.Lathe({.profile = {{0.05f, 0.04f}, {0, 0.08f}}, .finish = boss});
}

}  // namespace Orvessa::Keepwright::Content::Models::Figures
