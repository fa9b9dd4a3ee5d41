/*
 * Builds the gold models part by part and hands each back as packed bytes. A function makes an
 * empty Mesh, lays a Builder over it, adds turned, swept, rounded and lofted parts, and gives the
 * mesh to ToGlb under a name. The Builder writes into the mesh it was made over, so packing has to
 * come last. The lion's head shares one tilted Builder between two helpers. Both arhats dress the
 * same monk, but one is frozen in a pose while the other keeps its skeleton and a clip.
 */
#include "content/generator/effects/models.hpp"
#include "content/generator/kit/mesh/builder.hpp"
#include "content/generator/kit/mesh/model.hpp"
#include "content/generator/kit/rig/figure.hpp"
#include "content/generator/kit/rig/gear.hpp"
#include "content/generator/kit/rig/head.hpp"
#include "content/generator/kit/rig/moves.hpp"
#include "content/generator/kit/rig/outfit.hpp"

namespace Orvessa::Keepwright::Content {
namespace {

using namespace Models;

constexpr Finish kGilt{Rgb(0xe8b040)};
constexpr Finish kPaleGilt{Rgb(0xffe08c)};
constexpr Finish kDeepGilt{Rgb(0xb87824)};
constexpr Finish kShade{Rgb(0x6c3c14)};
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
    // The muzzle's surface lies near z = 0.48 at this height, and the nose reaches 0.55, so it
    // stands out instead of sinking in.
    on.Blob({.at = {0, 0.07f, 0.5f}, .radii = {0.08f, 0.05f, 0.05f}, .finish = kShade});
    on.Blob({.at = {0, -0.17f, 0.28f}, .radii = {0.17f, 0.11f, 0.18f}, .finish = kShade});
    // The lower jaw hangs from a hinge. A positive pitch tips +z downwards, so the blob 0.14 ahead
    // of the hinge drops by 0.14 * sin(24°), about 0.06, and leaves the dark mouth showing above
    // it.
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
        // The gleam reaches z = 0.355 and the dark socket only 0.34. Moved back by more than 0.015
        // it would vanish inside the socket.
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
        // The further a tooth is from the middle, the further back it sits, to follow the round
        // muzzle: the inner one starts at z = 0.41, the outer one at 0.34.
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
        // The rings start at depths 0.1, -0.06 and -0.22, and each reaches further out than the
        // one before, so the mane widens towards the back.
        const float depth = 0.1f - 0.16f * ring;
        for (int lock = 0; lock < kLocks; ++lock) {
            // Locks are 360 / 14, about 25.7 degrees, apart. Half a step more for each ring puts
            // the locks of the middle ring into the gaps of the first; the third ring has moved a
            // whole step and lines up with the first again.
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

/// A level cut through the arhat's trunk, which is broader than a soldier's.
constexpr Section kTrunk[] = {
    {.y = 0.46f, .half = {0.112f, 0.088f}}, {.y = 0.55f, .half = {0.12f, 0.094f}},
    {.y = 0.66f, .half = {0.168f, 0.108f}}, {.y = 0.72f, .half = {0.178f, 0.1f}},
    {.y = 0.765f, .half = {0.13f, 0.075f}}, {.y = 0.8f, .half = {0.055f, 0.05f}}};

/// Broad shoulders and a muscular back.
void Brawn(Skin& skin, const Finish& gold, const Finish& shade) {
    const Builder trunk = skin.Trunk();
    skin.Tube(trunk, {std::begin(kTrunk), std::end(kTrunk)}, gold);
    for (const int arm : {LeftArm, RightArm}) {
        const float x = Humanoid()[arm].at.x;
        // Rounds off the shoulder where the arm joins. It is put on the limb and not on the trunk,
        // and takes its x from the skeleton, so it follows the joint if the skeleton's proportions
        // change.
        skin.Ball(skin.Limb(arm), {x, 0.7f, 0}, {0.076f, 0.075f, 0.076f}, gold);
    }
    // The robe covers the left shoulder blade.
    trunk.Blob({.at = {0.08f, 0.67f, -0.084f},
                .radii = {0.07f, 0.075f, 0.028f},
                .sides = 14,
                .bands = 8,
                .smooth = true,
                .finish = gold});
    // The line of the spine. Its path keeps within about 0.002 of the trunk's own depth (0.104
    // against 0.1055 at height 0.64), so roughly half of the strip shows. Whoever changes the
    // sections of the trunk has to move this path too, or it sinks in or floats.
    trunk.Sweep({.path = {{0, 0.53f, -0.094f}, {0, 0.64f, -0.104f}, {0, 0.745f, -0.084f}},
                 .radius = 0.009f,
                 .swell = {0.6f, 1, 0.3f},
                 .sides = 6,
                 .smooth = true,
                 .finish = shade});
}

/// Close around the neck.
void Rosary(Skin& skin, const Finish& beads, const Finish&) {
    // Neighbours are about 0.034 apart and each bead is 0.04 wide, so they touch and form a closed
    // string. Fewer than 16 would leave gaps.
    constexpr int kBeads = 18;
    for (int i = 0; i < kBeads; ++i) {
        // The string hangs lower in front: at z = 1 a bead lies at height 0.77, and at the nape at
        // 0.794.
        const glm::vec3 round = OnCircle(360.0f * i / kBeads, 1);
        skin.Ball(skin.Trunk(), {0.108f * round.x, 0.782f - 0.012f * round.z, 0.088f * round.z},
                  glm::vec3(0.02f), beads);
    }
}

/// A monk's robe, which leaves the right shoulder bare.
void Kasaya(Skin& skin, const Finish& cloth, const Finish& hem) {
    // Shared by all the rings of the robe, so that a loft finds the same number of points at the
    // same angles in each. It must stay a multiple of 4, or the pleats would not close where the
    // ring ends.
    constexpr int kSides = 36;
    const auto pleated = [](float height, glm::vec2 half, float depth) {
        Points ring;
        for (int i = 0; i < kSides; ++i) {
            const glm::vec3 round = OnCircle((i + 0.5f) * 360 / kSides, 1);
            // Two points out, then two points in, which makes nine pleats around the body. A depth
            // of 0 gives a plain ellipse, as at the waist.
            const float fold = i % 4 < 2 ? depth : -depth;
            ring.emplace_back(round.x * (half.x + fold), height, round.z * (half.y + fold));
        }
        return ring;
    };
    // From the foot up, the pleats grow shallower: 0.018, 0.017, 0.009 and then none, so the cloth
    // lies flat where it meets the trunk.
    const Points foot = pleated(0.13f, {0.208f, 0.172f}, 0.018f);
    const Points border = pleated(0.16f, {0.206f, 0.17f}, 0.017f);
    const Points knees = pleated(0.33f, {0.196f, 0.163f}, 0.009f);
    const Points waist = pleated(0.475f, {0.138f, 0.112f}, 0);
    const Builder skirt = skin.Skirt();
    skirt.Loft({foot, border}, hem, /*smooth=*/true);
    skirt.Loft({border, knees, waist}, cloth, /*smooth=*/true);
    // The lining. It takes the rings from the top down, where the outer cloth takes them from the
    // bottom up, and this reversal is what turns its faces towards the legs. The darker shade
    // makes it read as the inside.
    skirt.Loft({waist, knees, foot}, cloth.Shaded(0.7f), /*smooth=*/true);

    // Around the trunk, from the right hip to the left shoulder.
    const auto slanted = [](float right, float left, float lift) {
        Points ring;
        for (int i = 0; i < kSides; ++i) {
            const glm::vec3 round = OnCircle((i + 0.5f) * 360 / kSides, 1);
            // The ring tilts: its height is `right` where x is 1, `left` where x is -1, and runs
            // evenly between them.
            const float height = glm::mix(left, right, 0.5f + 0.5f * round.x);
            // The sections must rise in height, for the search takes the first one above the
            // point. A height from 0.8 up finds none and carries on the slope of the last pair. A
            // height has to be at least 0.46, because the section before the found one is read as
            // well; the lowest asked for here is 0.48.
            const auto* above = std::ranges::find_if(
                kTrunk, [=](const Section& section) { return section.y > height; });
            const Section& high = *std::min(above, std::end(kTrunk) - 1);
            const Section& low = *(&high - 1);
            // Trunk's width at this height, plus the cloth's distance from the body. For
            // slanted(0.48, 0.6, 0.022) at x = 0 the height is 0.54, which is 0.89 of the way from
            // 0.46 to 0.55; the half width is then 0.119, and 0.141 with the lift.
            const glm::vec2 half =
                glm::mix(low.half, high.half, (height - low.y) / (high.y - low.y)) + lift;
            ring.emplace_back(round.x * half.x, height, round.z * half.y);
        }
        return ring;
    };
    // Larger by about 0.01 than the gold ball that Brawn puts on a shoulder, so the cloth covers
    // it. The right arm gets none, and stays bare.
    skin.Ball(skin.Limb(LeftArm), Humanoid()[LeftArm].at - glm::vec3(0, 0.005f, 0),
              {0.086f, 0.084f, 0.088f}, cloth);
    const Builder trunk = skin.Trunk();
    trunk.Loft({slanted(0.48f, 0.6f, 0.022f), slanted(0.515f, 0.68f, 0.034f),
                slanted(0.55f, 0.765f, 0.028f)},
               cloth, /*smooth=*/true);
    // Begins on the same slant as the cloth's last ring, but lifted by 0.03 instead of 0.028, so
    // the hem lies over the edge of the cloth and the two don't flicker through each other.
    trunk.Loft({slanted(0.55f, 0.765f, 0.03f), slanted(0.575f, 0.79f, 0.026f)}, hem,
               /*smooth=*/true);
}

/// Of bright gold, in a monk's red robe.
Mesh Monk() {
    constexpr Finish kSkin{Rgb(0xf4b43c)};
    constexpr Finish kRobe{Rgb(0xb83420)};
    constexpr Finish kHem{Rgb(0xfff0a8)};
    // A piece is a function with the finishes it is called with: Brawn gets the skin's gold and a
    // darker one for the spine. The rosary is given a single finish, since it ignores its second.
    return Dress({.cut = Cut::Vest,
                  .coat = kRobe,
                  .trim = kRobe,
                  .sash = kHem,
                  .trousers = kRobe,
                  .skin = kSkin,
                  .look = Look::Fierce,
                  .pieces = {{Brawn, kSkin, Finish{Rgb(0xa86420)}},
                             {Kasaya, kRobe, kHem},
                             {Rosary, Finish{Rgb(0x6c2c14)}},
                             {Beads, Finish{Rgb(0x6c2c14)}, kHem}}},
                 Detail::Hero);
}

constexpr float kLands = 1.7f;  // the game counts on it

/// A blow from a leap, which also carries him ahead.
Motion Leap() {
    constexpr float kTakesOff = 0.8f;
    constexpr float kAhead = 1.2f;
    constexpr float kHigh = 0.6f;
    // The moment of the blow and the end of the flight are the same constant, so the fists strike
    // as he lands. Changing one without the other would pull them apart.
    const Motion blow = Blow(Stances::kFists, Moves::kLeap, {.length = 3.4f, .strike = kLands});
    return {blow.timing, [=](float seconds) {
                // Share of the flight that is done, held at 0 before he takes off and at 1 after
                // he lands. At 1.25 seconds it is 0.5: he is 0.6 up and 0.6 ahead. From 1.7
                // seconds on, the sine is back at zero and he stays 1.2 ahead.
                const float flown =
                    glm::clamp((seconds - kTakesOff) / (kLands - kTakesOff), 0.0f, 1.0f);
                const glm::vec3 way(0, kHigh * std::sin(glm::pi<float>() * flown), kAhead * flown);
                Pose pose = blow.at(seconds);
                // The body and both feet get the same offset, which keeps the stance of the blow
                // in the air. With the shift alone, the feet would stay behind where he took off.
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
        // A band swells by 0.012 halfway up and draws in by 0.005 at its top, since the bell
        // narrows. The second one has a radius of 0.397 at height 0.195, where the wall has 0.383.
        // A new profile for the bell needs new radii here.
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
    // Each cut holds a height, how far the back lies to +x, and how far the edge lies to -x. The
    // first starts at 0.46, just inside the guard that ends at 0.47, which hides the joint.
    for (const glm::vec3 cut :
         {glm::vec3(0.46f, 0.06f, 0.08f), glm::vec3(0.7f, 0.06f, 0.11f), glm::vec3(1, 0.06f, 0.16f),
          glm::vec3(1.3f, 0.07f, 0.22f), glm::vec3(1.58f, 0.09f, 0.25f),
          glm::vec3(1.82f, 0.14f, 0.14f), glm::vec3(2, 0.2f, -0.18f)}) {
        // A triangle: two points 0.044 apart for the thick back, one for the sharp edge. The blade
        // is widest at height 1.58, with 0.09 + 0.25 = 0.34. At the tip the edge is negative, so
        // it crosses to x = 0.18, only 0.02 from the back.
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
    // The cap's profile reads the same from both ends, so it needs no turning. It is 0.28 long,
    // hence 1.72 for the upper one, which ends with the shaft at 2.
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
    // The helpers model the face along +z; this turn lays it along -y and the crown along +z. The
    // nose goes from (0, 0.07, 0.5) to (0, -0.5, 0.07).
    const Builder on = Builder(lion).At({.pitch = 90});
    AddFace(on);
    AddMane(on);
    return ToGlb("LION", lion);
}

Bytes Arhat() {
    const Figure monk{.body = Monk(),
                      .clips = {Perform("SLAM", Blow(Stances::kFists, Moves::kPush,
                                                     {.length = 1, .strike = 0.5f}))}};
    // Frozen at the moment the push strikes. The name must be that of the clip above, and the time
    // must follow its strike.
    return ToGlb("ARHAT", monk.Posed("SLAM", 0.5f));
}

Bytes LeapingArhat() {
    const Figure monk{.body = Monk(), .clips = {Perform("SLAM", Leap())}};
    // The model starts from the skeleton, and the body and the clip are then added to it.
    Model model = Rigged(monk.skeleton);
    AddSkin(model, "BODY", monk.body);
    AddClips(model, monk.clips);
    return ToGlb(model);
}

}  // namespace Orvessa::Keepwright::Content
