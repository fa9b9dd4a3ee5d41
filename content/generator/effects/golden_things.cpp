#include "content/generator/effects/golden_things.hpp"

#include "content/generator/kit/mesh/builder.hpp"
#include "content/generator/kit/mesh/glb_writer.hpp"
#include "content/generator/kit/rig/figure.hpp"
#include "content/generator/kit/rig/gear.hpp"
#include "content/generator/kit/rig/headgear.hpp"
#include "content/generator/kit/rig/moves.hpp"
#include "content/generator/kit/rig/outfit.hpp"

namespace Orvessa::Keepwright::Content {
namespace {

using namespace Models;

constexpr Finish kGilt{Rgb(0xe8b040)};
constexpr Finish kPaleGilt{Rgb(0xffe08c)};
constexpr Finish kDeepGilt{Rgb(0xb87824)};
constexpr Finish kShade{Rgb(0x6c3c14)};
// The palm is so large that it catches more light than the others.
constexpr Finish kPalm{Rgb(0xb8802c)};
constexpr Finish kPalmLight{Rgb(0xd09c44)};
constexpr Finish kGlass{Rgb(0x4c3c20)};

// ---- The lion, modelled with its face along +z and its crown along +y

void AddFace(const Builder& on) {
    on.Blob(
        {.radii = {0.34f, 0.32f, 0.34f}, .sides = 10, .bands = 7, .smooth = true, .finish = kGilt});
    on.Blob({.at = {0, -0.02f, 0.34f},
             .radii = {0.2f, 0.13f, 0.2f},
             .sides = 9,
             .smooth = true,
             .finish = kPaleGilt});
    on.Blob({.at = {0, 0.07f, 0.5f}, .radii = {0.08f, 0.05f, 0.05f}, .finish = kShade});
    on.Blob({.at = {0, -0.17f, 0.28f}, .radii = {0.17f, 0.11f, 0.18f}, .finish = kShade});
    on.At({.at = {0, -0.26f, 0.14f}, .pitch = 24})
        .Blob({.at = {0, 0, 0.14f},
               .radii = {0.17f, 0.06f, 0.2f},
               .sides = 8,
               .smooth = true,
               .finish = kGilt});
    for (const float side : {-1.0f, 1.0f}) {
        on.Blob({.at = {0.16f * side, 0.13f, 0.29f},
                 .radii = {0.06f, 0.045f, 0.05f},
                 .finish = kShade});
        on.Blob(
            {.at = {0.16f * side, 0.13f, 0.33f}, .radii = glm::vec3(0.025f), .finish = kPaleGilt});
        on.Sweep({.path = {{0.04f * side, 0.16f, 0.36f},
                           {0.16f * side, 0.22f, 0.34f},
                           {0.28f * side, 0.2f, 0.24f}},
                  .radius = 0.045f,
                  .taper = 0.5f,
                  .sides = 6,
                  .smooth = true,
                  .finish = kDeepGilt});
        on.Blob(
            {.at = {0.27f * side, 0.3f, 0.04f}, .radii = {0.09f, 0.1f, 0.05f}, .finish = kGilt});
        for (const float tooth : {0.06f, 0.13f}) {
            on.Sweep({.path = {{tooth * side, -0.09f, 0.47f - tooth},
                               {tooth * side, -0.2f, 0.46f - tooth}},
                      .radius = 0.024f,
                      .taper = 0.1f,
                      .finish = kPaleGilt});
        }
    }
}

/// Locks in three rings around the face, which curl backwards.
void AddMane(const Builder& on) {
    constexpr int kLocks = 14;
    for (int ring = 0; ring < 3; ++ring) {
        const float depth = 0.1f - 0.16f * ring;
        for (int lock = 0; lock < kLocks; ++lock) {
            const Builder around = on.At({.roll = 360.0f / kLocks * (lock + 0.5f * ring)});
            around.Sweep({.path = {{0, 0.26f, depth},
                                   {0.03f, 0.42f + 0.03f * ring, depth + 0.02f},
                                   {0.09f, 0.54f + 0.04f * ring, depth - 0.1f}},
                          .radius = 0.085f,
                          .taper = 0.1f,
                          .sides = 5,
                          .smooth = true,
                          .finish = ring == 1 ? kDeepGilt : kGilt});
        }
    }
}

// ---- The arhat

using namespace Models::Figures;

/// Of bright gold, in a monk's red robe.
Mesh Monk() {
    constexpr Finish kSkin{Rgb(0xffc440)};
    constexpr Finish kRobe{Rgb(0xc03c20)};
    constexpr Finish kHem{Rgb(0xfff0a8)};
    return Dress({.cut = Cut::Vest,
                  .coat = kRobe,
                  .trim = kHem,
                  .sash = kHem,
                  .trousers = Finish{Rgb(0x8c2818)},
                  .skin = kSkin,
                  .look = Look::Fierce,
                  .pieces = {{Beads, Finish{Rgb(0x6c2c14)}, kHem},
                             {Crown, kHem, kRobe},
                             {Streamer, Finish{Rgb(0xf07838)}}}},
                 Detail::Hero);
}

constexpr float kLands = 1.7f;  // the game counts on it

/// A blow from a leap, which also carries him ahead.
Motion Leap() {
    constexpr float kTakesOff = 0.8f;
    constexpr float kAhead = 1.2f;
    constexpr float kHigh = 0.6f;
    const Motion blow = Blow(Stances::kFists, Moves::kLeap, {.length = 3.4f, .strike = kLands});
    return {blow.timing, [=](float seconds) {
                const float flown =
                    glm::clamp((seconds - kTakesOff) / (kLands - kTakesOff), 0.0f, 1.0f);
                const glm::vec3 way(0, kHigh * std::sin(glm::pi<float>() * flown), kAhead * flown);
                Pose pose = blow.at(seconds);
                pose.shift += way;
                pose.rightFoot.at += way;
                pose.leftFoot.at += way;
                return pose;
            }};
}

}  // namespace

Bytes GlassBell() {
    constexpr int kSides = 28;
    Mesh bell;
    const Builder on(bell);
    on.Lathe({.profile = {{0.46f, 0},
                          {0.41f, 0.08f},
                          {0.37f, 0.25f},
                          {0.35f, 0.55f},
                          {0.33f, 0.75f},
                          {0.26f, 0.88f},
                          {0.12f, 0.96f}},
              .sides = kSides,
              .smooth = true,
              .finish = kGlass});
    for (const glm::vec2 band : {glm::vec2(0.455f, 0.01f), glm::vec2(0.385f, 0.18f),
                                 glm::vec2(0.35f, 0.52f), glm::vec2(0.335f, 0.72f)}) {
        on.Lathe({.profile = {{band.x, band.y},
                              {band.x + 0.012f, band.y + 0.015f},
                              {band.x - 0.005f, band.y + 0.03f}},
                  .sides = kSides,
                  .open = true,
                  .finish = kPaleGilt});
    }
    on.Blob({.at = {0, 1, 0}, .radii = {0.08f, 0.07f, 0.08f}, .smooth = true, .finish = kPaleGilt});
    return ToGlb("KC_BELL", bell);
}

Bytes GoldenSaber() {
    Mesh saber;
    const Builder on(saber);
    on.Lathe(
        {.profile = {{0.035f, 0}, {0.042f, 0.2f}, {0.035f, 0.4f}}, .sides = 8, .finish = kShade});
    on.Blob({.at = {0, 0, 0}, .radii = glm::vec3(0.065f), .finish = kPaleGilt});
    on.Lathe({.at = {0, 0.4f, 0},
              .profile = {{0.06f, 0}, {0.13f, 0.03f}, {0.05f, 0.07f}},
              .sides = 10,
              .finish = kPaleGilt});
    // Its back is straight and thick, and its edge curves out.
    std::vector<Points> rings;
    for (const glm::vec3 cut :
         {glm::vec3(0.46f, 0.06f, 0.08f), glm::vec3(0.7f, 0.06f, 0.11f), glm::vec3(1, 0.06f, 0.16f),
          glm::vec3(1.3f, 0.07f, 0.22f), glm::vec3(1.58f, 0.09f, 0.25f),
          glm::vec3(1.82f, 0.14f, 0.14f), glm::vec3(2, 0.2f, -0.18f)}) {
        rings.push_back({{cut.y, cut.x, -0.022f}, {cut.y, cut.x, 0.022f}, {-cut.z, cut.x, 0}});
    }
    on.Loft(rings, kGilt);
    for (const float ring : {0.8f, 1.05f, 1.3f}) {
        on.Lathe({.at = {0.09f, ring, 0},
                  .profile = {{0.045f, 0}, {0.05f, 0.02f}, {0.045f, 0.04f}},
                  .sides = 8,
                  .finish = kPaleGilt});
    }
    return ToGlb("SABER", saber);
}

Bytes GoldenStaff() {
    Mesh staff;
    const Builder on(staff);
    on.Lathe(
        {.profile = {{0.034f, 0}, {0.034f, 2}}, .sides = 10, .smooth = true, .finish = kDeepGilt});
    for (const float end : {0.0f, 1.72f}) {
        on.Lathe({.at = {0, end, 0},
                  .profile = {{0.045f, 0},
                              {0.055f, 0.03f},
                              {0.046f, 0.06f},
                              {0.046f, 0.22f},
                              {0.055f, 0.25f},
                              {0.045f, 0.28f}},
                  .sides = 10,
                  .finish = kPaleGilt});
    }
    for (const float ring : {0.6f, 1.0f, 1.4f}) {
        on.Lathe({.at = {0, ring, 0},
                  .profile = {{0.036f, 0}, {0.05f, 0.02f}, {0.036f, 0.04f}},
                  .sides = 10,
                  .finish = kGilt});
    }
    return ToGlb("STAFF", staff);
}

Bytes LionHead() {
    Mesh lion;
    const Builder on = Builder(lion).At({.pitch = 90});
    AddFace(on);
    AddMane(on);
    return ToGlb("LION", lion);
}

void AddFinger(const Builder& on, const Points& path, float radius) {
    on.Sweep({.path = path,
              .radius = radius,
              .taper = 0.75f,
              .sides = 9,
              .smooth = true,
              .capped = true,
              .finish = kPalm});
    on.Blob({.at = path.back(),
             .radii = glm::vec3(0.76f * radius),
             .sides = 9,
             .smooth = true,
             .finish = kPalmLight});
}

void AddFingers(const Builder& on) {
    constexpr float kReach[] = {0.72f, 0.86f, 0.92f, 0.84f};
    for (int i = 0; i < 4; ++i) {
        const float x = -0.25f + 0.165f * i;
        AddFinger(on, {{x, 0.26f, 0}, {1.12f * x, 0.55f, 0.03f}, {1.2f * x, kReach[i], 0.1f}},
                  0.088f);
    }
    AddFinger(on, {{0.27f, -0.12f, 0.06f}, {0.44f, 0.1f, 0.1f}, {0.5f, 0.32f, 0.14f}}, 0.1f);
}

void AddWheelOfTheLaw(const Builder& on) {
    on.Lathe({.profile = {{0.15f, 0}, {0.17f, 0.03f}, {0.13f, 0.03f}, {0.15f, 0}},
              .sides = 18,
              .open = true,
              .finish = kPalmLight});
    for (int spoke = 0; spoke < 4; ++spoke) {
        const Builder across = on.At({.yaw = 45.0f * spoke});
        across.Bar({-0.14f, 0.025f, 0}, {0.14f, 0.025f, 0}, 0.025f, kPalmLight);
    }
}

Bytes GiantHand() {
    Mesh hand;
    const Builder on(hand);
    on.Blob({.at = {0, 0.02f, 0},
             .radii = {0.34f, 0.38f, 0.15f},
             .sides = 14,
             .bands = 8,
             .smooth = true,
             .finish = kPalm});
    on.Blob({.at = {0.2f, -0.1f, 0.08f},
             .radii = {0.14f, 0.2f, 0.12f},
             .sides = 9,
             .smooth = true,
             .finish = kPalmLight});
    on.Sweep({.path = {{0, -0.62f, -0.02f}, {0, -0.45f, -0.01f}, {0, -0.2f, 0}},
              .radius = 0.2f,
              .swell = {0.3f, 0.95f, 1.1f},
              .sides = 14,
              .smooth = true,
              .capped = true,
              .finish = kDeepGilt});
    AddFingers(on);
    for (const float bracelet : {-0.42f, -0.34f}) {
        on.Lathe({.at = {0, bracelet, -0.01f},
                  .profile = {{0.2f, 0}, {0.25f, 0.03f}, {0.2f, 0.06f}},
                  .sides = 16,
                  .smooth = true,
                  .finish = kPalmLight});
    }
    AddWheelOfTheLaw(on.At({.at = {-0.03f, 0.04f, 0.135f}, .pitch = 90}));
    return ToGlb("PALM", hand);
}

Bytes Arhat() {
    const Figure monk{.body = Monk(),
                      .clips = {Perform("SLAM", Blow(Stances::kFists, Moves::kPush,
                                                     {.length = 1, .strike = 0.5f}))}};
    return ToGlb("ARHAT", monk.Posed("SLAM", 0.5f));
}

Bytes LeapingArhat() {
    const Figure monk{.body = Monk(), .clips = {Perform("SLAM", Leap())}};
    Model model = Rigged(monk.skeleton);
    AddSkin(model, "BODY", monk.body);
    AddClips(model, monk.clips);
    return ToGlb(model);
}

}  // namespace Orvessa::Keepwright::Content
