// The palm that falls out of the sky: a sculpted hand of golden light.
#include <algorithm>
#include <array>

#include "content/generator/effects/formulas.hpp"
#include "content/generator/effects/models.hpp"
#include "content/generator/kit/mesh/builder.hpp"
#include "content/generator/kit/mesh/model.hpp"
#include "content/generator/kit/mesh/surface.hpp"

namespace Orvessa::Keepwright::Content {
namespace {

using namespace Models;

// ---- Its shape, as the distance to its surface: less than zero inside

struct Finger {
    std::array<glm::vec3, 4> joints;  ///< from the knuckle to the tip
    float radius;                     ///< at the knuckle
};

// From the shortest finger on the left to the one beside the thumb. The joints bend a little in z,
// so that the fingers do not look like straight rods.
constexpr Finger kFingers[] = {
    {{{{-0.24f, 0.2f, 0}, {-0.3f, 0.41f, -0.02f}, {-0.325f, 0.54f, 0}, {-0.34f, 0.66f, 0.03f}}},
     0.064f},
    {{{{-0.09f, 0.27f, 0}, {-0.12f, 0.55f, -0.02f}, {-0.13f, 0.72f, 0}, {-0.135f, 0.87f, 0.03f}}},
     0.073f},
    {{{{0.07f, 0.29f, 0}, {0.075f, 0.6f, -0.02f}, {0.08f, 0.79f, 0}, {0.08f, 0.95f, 0.03f}}},
     0.076f},
    {{{{0.225f, 0.25f, 0}, {0.265f, 0.52f, -0.02f}, {0.285f, 0.7f, 0}, {0.295f, 0.84f, 0.03f}}},
     0.073f}};
constexpr Finger kThumb{
    {{{0.26f, -0.1f, 0.05f}, {0.41f, 0.08f, 0.05f}, {0.48f, 0.24f, 0.05f}, {0.51f, 0.37f, 0.07f}}},
    0.088f};
// The hand is cut off flat here, and its skin is wholly clear at this height.
constexpr float kWrist = -0.62f;

/// The distance to a rod with round ends.
float ToRod(glm::vec3 point, glm::vec3 from, glm::vec3 to, float radius, float endRadius) {
    const glm::vec3 along = to - from;
    const float share = Paint::ShareAlong(point, from, along);
    return glm::distance(point, from + along * share) - glm::mix(radius, endRadius, share);
}

/// The distance to two shapes that flow into each other over a width.
float Melted(float one, float other, float width) {
    // One where both are equally far, zero once they differ by the width or more, and then the
    // nearer one counts unchanged. Two distances of 0.02 melted over 0.08 give 0.02 - 0.02 = 0, so
    // the skin bulges out to fill the corner between them.
    const float near = std::max(width - std::abs(one - other), 0.0f) / width;
    return std::min(one, other) - near * near * width / 4;
}

float ToFinger(glm::vec3 point, const Finger& finger) {
    constexpr float kTaper[] = {1, 0.86f, 0.7f, 0.42f};
    // Farther than the finger is from any point near it, so that the first rod replaces it
    // unmelted.
    float distance = 1;
    for (int i = 0; i < 3; ++i) {
        const float from = finger.radius * kTaper[i];
        const float to = finger.radius * kTaper[i + 1];
        // Slimmer between the joints than at them.
        const glm::vec3 middle = (finger.joints[i] + finger.joints[i + 1]) / 2.0f;
        // 92 percent of the mean of both ends. Each bone is made of two rods that meet in this
        // waist.
        const float waist = 0.46f * (from + to);
        distance = Melted(distance, ToRod(point, finger.joints[i], middle, from, waist), 0.01f);
        distance = Melted(distance, ToRod(point, middle, finger.joints[i + 1], waist, to), 0.01f);
    }
    return distance;
}

float ToHand(glm::vec3 point) {
    // Stretching z makes what is measured with it flatter: a radius of 0.17 becomes 0.136 in
    // depth. Fingers, pads and thumb use the true point and stay round.
    const glm::vec3 flat = point * glm::vec3(1, 1, 1.25f);
    // Starts 0.2 below the wrist, so that the rod's round end falls to the cut and only a flat end
    // is left.
    float palm = ToRod(flat, {0, kWrist - 0.2f, 0}, {0, -0.36f, 0}, 0.17f, 0.145f);
    float fingers = 1;
    for (const Finger& finger : kFingers) {
        // A bone from the wrist to each knuckle, and then a pad under the knuckle, on the side of
        // negative z only.
        const glm::vec3 knuckle = finger.joints[0];
        palm =
            Melted(palm, ToRod(flat, {0.4f * knuckle.x, -0.34f, 0}, knuckle, 0.13f, 0.09f), 0.07f);
        palm =
            Melted(palm, glm::distance(point, knuckle - glm::vec3(0, 0, 0.035f)) - 0.056f, 0.03f);
        // The plain minimum keeps neighbouring fingers apart; melting them would grow webs between
        // them. They flow into the palm only when all four are known.
        fingers = std::min(fingers, ToFinger(point, finger));
    }
    palm = Melted(palm, ToRod(point, {0.08f, -0.32f, 0.03f}, kThumb.joints[0], 0.11f, 0.1f), 0.08f);
    const float hand = Melted(Melted(palm, fingers, 0.05f), ToFinger(point, kThumb), 0.06f);
    // Keeps what is above the wrist: at y = -0.7 the second value is 0.08, which counts as
    // outside.
    return std::max(hand, kWrist - point.y);
}

glm::vec3 Outward(glm::vec3 point) {
    constexpr float kStep = 0.004f;
    // The distance grows fastest straight away from the skin, so its slopes along the three axes
    // give the normal. They are not divided by the step, since normalising removes the factor.
    // This costs six calls of ToHand.
    const auto slope = [&](glm::vec3 step) { return ToHand(point + step) - ToHand(point - step); };
    return glm::normalize(
        glm::vec3(slope({kStep, 0, 0}), slope({0, kStep, 0}), slope({0, 0, kStep})));
}

// ---- Its surface

/// A vertex of the skin: dark in the gaps and down the hand's sides, with a rim of light. One sees
/// through the hand, and it fades away towards the arm.
Vertex Painted(glm::vec3 place) {
    constexpr glm::vec3 kDeep = Rgb(0xa8641c);
    constexpr glm::vec3 kGold = Rgb(0xe4a048);
    constexpr glm::vec3 kRim = Rgb(0xfff0b0);
    constexpr float kReach = 0.08f;
    const glm::vec3 normal = Outward(place);
    // Looks 0.08 out from the skin. Over an open back the distance there is about 0.08 too, which
    // gives 1; if a neighbouring finger is only 0.02 away it gives 0.25, and the square below
    // darkens the gap further.
    const float open = std::clamp(ToHand(place + kReach * normal) / kReach, 0.0f, 1.0f);
    // One where the skin faces front or back, zero at the sides of the hand.
    const float level = std::abs(normal.z);
    const float lit = open * open * glm::mix(0.35f, 1.0f, level * level);
    const float rim = open * glm::smoothstep(0.5f, 0.05f, level);
    // Flat parts are 0.78 solid and the sides 0.96. Below y = -0.4 this sinks, to nothing at the
    // wrist.
    const float solid = glm::mix(0.96f, 0.78f, level) * glm::smoothstep(kWrist, -0.4f, place.y);
    return {.position = place,
            .normal = normal,
            .colour = glm::mix(glm::mix(kDeep, kGold, lit), kRim, rim),
            .clear = 1 - solid};
}

// ---- What shines on it

/// Draws on one side of the hand.
class Inlay {
public:
    // The side is 1 or -1, the sign of z of the face that is drawn on.
    Inlay(Mesh& mesh, float side) : on_(mesh), side_(side) {}

    /// A stripe along a line.
    void Stripe(const std::vector<glm::vec2>& line, float width, const Finish& finish) const {
        // A line of fewer than two points draws nothing, and neighbours must differ. Each corner
        // is raised by itself, so the stripe follows the curve of the skin.
        for (std::size_t i = 1; i < line.size(); ++i) {
            const glm::vec2 along = glm::normalize(line[i] - line[i - 1]);
            const glm::vec2 aside = glm::vec2(-along.y, along.x) * (width / 2);
            on_.Sheet({Raised(line[i - 1] - aside), Raised(line[i - 1] + aside),
                       Raised(line[i] + aside), Raised(line[i] - aside)},
                      finish);
        }
    }

    void Ring(glm::vec2 middle, float radius, float width, const Finish& finish) const {
        constexpr int kSides = 32;
        std::vector<glm::vec2> line;
        // One point more than there are sides, so that the ring closes on its beginning.
        for (int i = 0; i <= kSides; ++i) {
            const glm::vec3 round = OnCircle(360.0f * i / kSides, radius);
            line.push_back(middle + glm::vec2(round.x, round.z));
        }
        Stripe(line, width, finish);
    }

private:
    glm::vec3 Raised(glm::vec2 at) const {
        constexpr float kStep = 0.002f;
        constexpr float kAbove = 0.012f;
        // Walks inwards from outside the hand in at most about 120 steps until it meets the skin.
        // It ends a little above it, so that the skin does not cover the light. Where there is no
        // skin it stops near the middle plane.
        float height = 0.24f;
        while (height > 0 && ToHand({at, side_ * height}) > 0) {
            height -= kStep;
        }
        return {at, side_ * (height + kAbove)};
    }

    Builder on_;
    float side_;
};

void AddWheelOfTheLaw(const Inlay& on, const Finish& light) {
    constexpr glm::vec2 kMiddle{0, -0.04f};
    constexpr float kRadius = 0.15f;
    constexpr int kSpokes = 8;
    on.Ring(kMiddle, kRadius, 0.02f, light);
    on.Ring(kMiddle, 0.74f * kRadius, 0.008f, light);
    on.Ring(kMiddle, 0.2f * kRadius, 0.018f, light);
    for (int spoke = 0; spoke < kSpokes; ++spoke) {
        const glm::vec3 round = OnCircle(360.0f * spoke / kSpokes, kRadius);
        const glm::vec2 out(round.x, round.z);
        // The spoke runs from the hub at 0.03 past the rim to 0.18. Its point in between lets it
        // bend with the palm.
        on.Stripe({kMiddle + 0.2f * out, kMiddle + 0.6f * out, kMiddle + 1.2f * out}, 0.013f,
                  light);
    }
}

}  // namespace

Bytes GiantHand() {
    constexpr Finish kLight{Rgb(0xfff0b0)};
    Mesh hand;
    // The box reaches up to (0.61, 1.04, 0.24) and must hold the whole hand: the longest finger
    // ends near 0.98. It begins at -0.66, below the cut, so that the wrist gets a closed end.
    AddSurface(hand.For(kLight.material),
               {.corner = {-0.47f, -0.66f, -0.24f}, .cell = 0.02f, .cells = {54, 85, 24}}, ToHand,
               Painted);
    for (const float side : {-1.0f, 1.0f}) {
        AddWheelOfTheLaw(Inlay(hand, side), kLight);
    }
    return ToGlb("PALM", hand);
}

}  // namespace Orvessa::Keepwright::Content
