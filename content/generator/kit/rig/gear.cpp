/*
 * Draws armour and carried things onto a Skin, one function per piece. Each function asks the skin
 * for a builder tied to a part of the body, such as the trunk, the skirt or a single bone, and
 * adds tubes, turned shapes or flat faces to it in the finishes it is given. Pieces return nothing
 * and do not call one another. Paired parts are mostly drawn through BothSides, with x measured
 * outwards. Some pieces have fewer sides or leave out parts when the skin is not fine.
 */
#include "content/generator/kit/rig/gear.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {

void Cuirass(Skin& skin, const Finish& plates, const Finish& mirror) {
    const Builder trunk = skin.Trunk();
    const Section low{.y = 0.53f, .half = {0.128f, 0.101f}};
    const Section high{.y = 0.7f, .half = {0.148f, 0.112f}};
    // Four rows of plates when fine, otherwise one that covers the same height.
    const int rows = skin.IsFine() ? 4 : 1;
    for (int row = 0; row < rows; ++row) {
        // Gives the section at a row's lower or upper edge, `step` rows up from `low`. The lower
        // edge flares by 0.006, so a row overhangs the one below: with four rows, the first ends
        // at a half width of 0.133 and the second starts at 0.139.
        const auto level = [&](int step, float flare) {
            const float t = 1.0f * step / rows;
            return Section{.y = glm::mix(low.y, high.y, t),
                           .half = glm::mix(low.half, high.half, t) + flare};
        };
        // Alternate shades keep the rows apart to the eye.
        skin.Tube(trunk, {level(row, 0.006f), level(row + 1, 0)},
                  plates.Shaded(row % 2 == 0 ? 1 : 0.86f));
    }
    skin.Tube(trunk, {high, {.y = 0.752f, .half = {0.12f, 0.082f}}}, plates.Shaded(0.85f));
    // A lathe turns about its own y axis, so a pitch near 90 points the mirror forwards. The extra
    // 2 degrees tip it slightly down.
    trunk.At({.at = {0, 0.635f, 0.114f}, .pitch = 92})
        .Lathe({.profile = {{0.05f, 0}, {0, 0.02f}},
                .sides = skin.IsFine() ? 10 : 6,
                .finish = mirror});
}

void BreastPlate(Skin& skin, const Finish& plate, const Finish& mirror) {
    const Builder breast = skin.Trunk().At({.at = {0, 0.645f, 0.106f}, .pitch = -5});
    // `cut` is how much is taken off each corner, and it follows the width alone: a half width of
    // 0.082 loses 0.0369 along both edges.
    const auto octagon = [&](glm::vec2 half, float z, const Finish& finish) {
        const float cut = half.x * 0.45f;
        Patch(breast,
              {{-half.x + cut, -half.y, z},
               {half.x - cut, -half.y, z},
               {half.x, -half.y + cut, z},
               {half.x, half.y - cut, z},
               {half.x - cut, half.y, z},
               {-half.x + cut, half.y, z},
               {-half.x, half.y - cut, z},
               {-half.x, -half.y + cut, z}},
              finish);
    };
    // The darker octagon is 0.01 larger on every side and lies 0.004 further back, so it shows as
    // a border round the lighter one.
    octagon({0.082f, 0.078f}, 0.004f, plate.Shaded(0.72f));
    octagon({0.072f, 0.068f}, 0.008f, plate);
    breast.At({.at = {0, 0, 0.008f}, .pitch = 90})
        .Lathe({.profile = {{0.036f, 0}, {0, 0.016f}}, .sides = 8, .finish = mirror});
}

void Pauldrons(Skin& skin, const Finish& plates, const Finish& rim) {
    // Each cap belongs to its own arm bone and moves with that arm. The sign of the joint's x
    // turns the roll over, so both caps lean outwards by 12 degrees.
    for (const int arm : {LeftArm, RightArm}) {
        const glm::vec3 joint = Humanoid()[arm].at;
        const Builder cap = skin.On(arm).At(
            {.at = joint * glm::vec3(1.06f, 1, 1), .roll = glm::sign(joint.x) * -12});
        const int sides = skin.IsFine() ? 10 : 5;
        cap.Lathe({.profile = {{0.088f, -0.04f}, {0.07f, 0.035f}, {0, 0.07f}},
                   .sides = sides,
                   .smooth = true,
                   .finish = plates});
        if (skin.IsFine()) {
            cap.Lathe({.profile = {{0.05f, -0.06f}, {0.097f, -0.064f}, {0.088f, -0.038f}},
                       .sides = sides,
                       .open = true,
                       .finish = rim});
        }
    }
}

void Tassets(Skin& skin, const Finish& plates, const Finish& rim) {
    for (const Builder& side : BothSides(skin.Skirt())) {
        // Three points from the side's back round to the front. `out` pushes the row away from the
        // body, and by half as much along the two remaining directions, so the plates spread
        // towards the hem.
        const auto row = [](float y, float out) {
            return Points{{0.128f + out, y, -0.06f - out},
                          {0.136f + out, y, 0.05f + out / 2},
                          {0.06f + out / 2, y, 0.108f + out}};
        };
        // The first two rows bound the plates, from 0.47 down to 0.345; the last two bound a rim
        // 0.03 high.
        const std::array rows{row(0.47f, 0), row(0.345f, 0.042f), row(0.315f, 0.048f)};
        for (int i = 0; i < 2; ++i) {
            for (int j = 0; j < 2; ++j) {
                side.Face({rows[i + 1][j], rows[i][j], rows[i][j + 1], rows[i + 1][j + 1]},
                          i == 0 ? plates : rim);
            }
        }
    }
}

void Cape(Skin& skin, const Finish& cloth, const Finish& lining) {
    const Points spine = {{0, 0.772f, -0.095f}, {0, 0.65f, -0.16f}, {0, 0.2f, -0.24f}};
    const Points edge = {{0.13f, 0.765f, -0.085f}, {0.18f, 0.65f, -0.14f}, {0.25f, 0.23f, -0.2f}};
    for (const Builder& side : BothSides(skin.Trunk())) {
        for (int row = 0; row < 2; ++row) {
            // The same four corners are drawn twice in opposite order, so that the cloth faces
            // backwards and the lining faces the body. The spine lies at x = 0, where both halves
            // meet.
            side.Face({spine[row], edge[row], edge[row + 1], spine[row + 1]}, cloth);
            side.Face({spine[row], spine[row + 1], edge[row + 1], edge[row]}, lining);
        }
    }
}

void Mantle(Skin& skin, const Finish& cloth, const Finish& rim) {
    // Both tubes use this section, so the rim and the cloth join without a gap.
    const Section band{.y = 0.725f, .half = {0.21f, 0.112f}, .tilt = -0.012f};
    skin.Tube(skin.On(Spine2), {{.y = 0.7f, .half = {0.228f, 0.12f}, .tilt = -0.016f}, band}, rim);
    skin.Tube(skin.On(Spine2),
              {band, {.y = 0.77f, .half = {0.16f, 0.085f}}, {.y = 0.8f, .half = {0.05f, 0.05f}}},
              cloth);
}

void Beads(Skin& skin, const Finish& beads, const Finish& largest) {
    constexpr int kEachSide = 5;
    // Counting from -5 to 5 gives 11 beads over 190 degrees, with the large one in the middle.
    for (int i = -kEachSide; i <= kEachSide; ++i) {
        const glm::vec3 round = OnCircle(i * 19.0f, 1);
        // One circle coordinate drives both height and depth, so the higher a bead hangs, the
        // further back it lies.
        const glm::vec3 at(round.x * 0.105f, 0.745f + round.z * 0.135f, 0.088f - round.z * 0.042f);
        skin.Trunk().Blob({.at = at,
                           .radii = glm::vec3(i == 0 ? 0.029f : 0.021f),
                           .bands = 3,
                           .smooth = true,
                           .finish = i == 0 ? largest : beads});
    }
}

void Quiver(Skin& skin, const Finish& leather, const Finish& feathers) {
    const Builder back =
        skin.On(Spine2).At({.at = {0.02f, 0.64f, -0.14f}, .pitch = -8, .roll = -32});
    back.Lathe(
        {.profile = {{0, -0.17f}, {0.04f, -0.16f}, {0.05f, 0.14f}}, .sides = 5, .finish = leather});
    for (const float x : {-0.03f, 0.0f, 0.03f}) {
        // The three feathers turn by -45, 0 and 45 degrees, and start at 0.13, just inside the
        // mouth at 0.14.
        back.At({.yaw = x * 1500})
            .Sheet({{x, 0.13f, 0}, {x * 1.5f - 0.022f, 0.29f, 0}, {x * 1.5f + 0.022f, 0.29f, 0}},
                   feathers);
    }
}

void Gourd(Skin& skin, const Finish& shell, const Finish& stopper) {
    const Builder hip = skin.On(Hips).At({.at = {-0.15f, 0.38f, 0.1f}, .roll = -14});
    hip.Lathe(
        {.profile =
             {{0, -0.06f}, {0.056f, -0.02f}, {0.022f, 0.035f}, {0.036f, 0.065f}, {0.012f, 0.1f}},
         .sides = skin.Sides(),
         .smooth = true,
         .finish = shell});
    // The stopper begins 0.01 below the neck's end, so no gap shows.
    hip.Bar({0, 0.09f, 0}, {0, 0.125f, 0}, 0.022f, stopper);
}

void Pennants(Skin& skin, const Finish& cloth, const Finish& poles) {
    for (const Builder& side : BothSides(skin.On(Spine2))) {
        const Builder pole = side.At({.at = {0.04f, 0.62f, -0.13f}, .pitch = -12, .roll = -22});
        pole.Sweep(
            {.path = {{0, 0, 0}, {0, 0.6f, 0}}, .radius = 0.011f, .sides = 3, .finish = poles});
        // One edge of the triangle runs along the pole, from 0.58 down to 0.32.
        pole.Sheet({{0, 0.58f, 0}, {0.2f, 0.4f, -0.04f}, {0, 0.32f, 0}}, cloth);
    }
}

void Streamer(Skin& skin, const Finish& silk, const Finish&) {
    for (const Builder& side : BothSides(skin.Trunk())) {
        // The stretch flattens the round sweep into a ribbon: a radius of 0.026 is only about 0.01
        // deep. `swell` needs one value for each path point, and its final 0 ends the silk in a
        // point.
        side.At({.at = {0, 0, -0.17f}, .stretch = {1, 1, 0.4f}})
            .Sweep({.path = {{0, 1.15f, -0.1f},
                             {0.16f, 1.1f, -0.1f},
                             {0.27f, 0.92f, 0},
                             {0.24f, 0.7f, 0.1f},
                             {0.27f, 0.5f, 0.1f},
                             {0.36f, 0.36f, 0},
                             {0.35f, 0.2f, -0.1f}},
                    .radius = 0.026f,
                    .swell = {1, 1, 0.9f, 0.7f, 1, 1.3f, 0},
                    .smooth = true,
                    .finish = silk});
    }
}

void Wings(Skin& skin, const Finish& membrane, const Finish& bones) {
    constexpr glm::vec3 kRoot{0.05f, 0.66f, -0.11f};
    constexpr glm::vec3 kWrist{0.3f, 1.06f, -0.18f};
    // kRoot comes last, so the final bar is the arm from wrist to back, and the final sheet closes
    // the membrane against the body. Four tips give three sheets, since the first has no neighbour
    // before it.
    const Points tips = {
        {0.58f, 0.92f, -0.2f}, {0.46f, 0.68f, -0.2f}, {0.28f, 0.56f, -0.17f}, kRoot};
    for (const Builder& side : BothSides(skin.On(Spine2))) {
        for (std::size_t i = 0; i < tips.size(); ++i) {
            side.Bar(kWrist, tips[i], 0.018f, bones);
            if (i > 0) {
                side.Sheet({kWrist, tips[i - 1], tips[i]}, membrane);
            }
        }
    }
}

}  // namespace Orvessa::Keepwright::Content::Models::Figures
