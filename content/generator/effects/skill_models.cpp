/*
 * Shapes the props of the skills as meshes and writes them to the output as GLB files, with a
 * white texture beside each. A rigid prop fills one mesh and hands it to ToGlb. A jointed one
 * makes its joints from the root outwards, attaches a mesh to each, and adds its clips, if it has
 * them, before it asks for the file. Joints and meshes are both given in the model's own space, so
 * a part has to be built around the place of its joint. A clip's motion turns the share of the
 * clip that has passed into a placement of the joint.
 */
#include "content/generator/effects/skill_models.hpp"

#include "content/generator/effects/flying_swords.hpp"
#include "content/generator/effects/golden_things.hpp"
#include "content/generator/effects/great_weapons.hpp"
#include "content/generator/effects/jointed_prop.hpp"
#include "content/generator/effects/spirits.hpp"
#include "content/generator/kit/mesh/glb_writer.hpp"

namespace Orvessa::Keepwright::Content {
namespace {

using namespace Models;

// These finishes are shared between props: kEye also colours the heart of the lotus and the studs
// of the hammer, and kDark the toad's pupils and the hammer's handle. A change made for one prop
// shows on the others.
constexpr Finish kJade{Rgb(0x3c9c66)};
constexpr Finish kPaleJade{Rgb(0xa8dcb8)};
constexpr Finish kBronze{Rgb(0xb07a34)};
constexpr Finish kDark{Rgb(0x2c3a30)};
constexpr Finish kVenom{Rgb(0x74a83c)};
constexpr Finish kPurple{Rgb(0x5e3c7c)};
constexpr Finish kEye{Rgb(0xe8c040)};
constexpr Finish kMaw{Rgb(0x7a1c3c)};

// `share` and `phase` are both counted in whole turns: a phase of 0.5 gives the opposite swing,
// and 0.25 runs a quarter ahead. Shares 0 and 1 give the same value, so a looping clip joins
// without a jump.
float Wave(float share, float phase = 0) {
    return std::sin(2 * glm::pi<float>() * (share + phase));
}

/// Rises to 1 in the middle, and falls again.
float Hump(float share) {
    // Half a turn of the sine, so it is 0 at both ends, and a clip built on it starts and ends in
    // the rest pose.
    return std::sin(glm::pi<float>() * share);
}

// ---- Đường Môn

Mesh SpiderBody() {
    Mesh trunk;
    const Builder on(trunk);
    on.Blob({.at = {0, 0.3f, 0.3f}, .radii = {0.24f, 0.2f, 0.3f}, .sides = 8, .finish = kPurple});
    on.Blob(
        {.at = {0, 0.25f, -0.08f}, .radii = {0.15f, 0.11f, 0.17f}, .sides = 7, .finish = kDark});
    // The mark's top lies at 0.51, a hundredth above the hind body's 0.5. Set any lower, it would
    // sink into the purple.
    on.Blob({.at = {0, 0.46f, 0.32f}, .radii = {0.07f, 0.05f, 0.14f}, .finish = kVenom});
    for (const float side : {-1.0f, 1.0f}) {
        on.Blob({.at = {0.06f * side, 0.31f, -0.2f}, .radii = glm::vec3(0.035f), .finish = kEye});
        on.Sweep({.path = {{0.05f * side, 0.2f, -0.22f}, {0.06f * side, 0.1f, -0.3f}},
                  .radius = 0.03f,
                  .taper = 0.2f,
                  .finish = kVenom});
    }
    return trunk;
}

/// `side` is -1 or 1; `z` is where its hip lies, and `reach` how far forward its foot is.
Mesh SpiderLeg(float side, float z, float reach) {
    // The first point of the path has to match the hip joint that Spider makes, or the leg would
    // swing about a place beside its root. The foot ends at height 0. `reach` is added to z, so a
    // negative one sets the foot towards the head.
    Mesh leg;
    Builder(leg).Sweep({.path = {{0.1f * side, 0.24f, z},
                                 {0.34f * side, 0.46f, z + 0.5f * reach},
                                 {0.56f * side, 0.26f, z + 0.8f * reach},
                                 {0.66f * side, 0, z + reach}},
                        .radius = 0.035f,
                        .taper = 0.4f,
                        .sides = 5,
                        .finish = kDark});
    return leg;
}

/// Its head lies at -z.
Bytes Spider() {
    constexpr int kLegPairs = 4;
    JointedProp spider;
    // The body is the parent of the hips, so the legs go with it when it pitches in the attack.
    const int body = spider.Joint("BODY", {0, 0.24f, 0});

    spider.Attach(body, SpiderBody());

    std::vector<JointedProp::Motion> crawl;
    // A positive pitch tips +y towards +z, which lifts the end at -z: the spider rears up by 24
    // degrees at half time and comes down again.
    std::vector<JointedProp::Motion> attack{
        {body, [](float share) { return Placement{.pitch = 24 * Hump(share)}; }}};
    for (int pair = 0; pair < kLegPairs; ++pair) {
        for (const float side : {-1.0f, 1.0f}) {
            // From pair 0 to pair 3 the hips lie at z -0.16, -0.06, 0.04 and 0.14, and the feet at
            // -0.46, -0.15, 0.16 and 0.47, so the legs fan out from front to back.
            const float z = -0.16f + 0.1f * pair;
            const float reach = -0.3f + 0.21f * pair;
            const int hip = spider.Joint(fmt::format("LEG_{}{}", pair, side < 0 ? "L" : "R"),
                                         {0.1f * side, 0.24f, z}, body);
            spider.Attach(hip, SpiderLeg(side, z, reach));
            // Neighbouring legs, and the two of a pair, move in opposite phase: right legs 0 and 2
            // go with left legs 1 and 3, and the other four follow half a cycle later.
            const float phase = (pair % 2 == 0) == (side > 0) ? 0.0f : 0.5f;
            // The lift runs a quarter of a cycle ahead of the swing, so a leg is not raised and
            // lowered along the same line. `side` mirrors the roll, since the same roll would lift
            // one side and press down the other. The values are captured by copy, as the motion is
            // used after this turn of the loop is over.
            crawl.push_back({hip, [=](float share) {
                                 return Placement{.yaw = 22 * Wave(share, phase),
                                                  .roll = 12 * side * Wave(share, phase + 0.25f)};
                             }});
            // Only the front legs have a motion of their own in the attack. They rise with the
            // body and come back with it, as both follow Hump.
            if (pair == 0) {
                attack.push_back({hip, [=](float share) {
                                      return Placement{.yaw = -16 * side * Hump(share),
                                                       .roll = 42 * side * Hump(share)};
                                  }});
            }
        }
    }
    spider.Clip("CRAWL", 0.5f, /*loops=*/true, crawl);
    spider.Clip("ATTACK", 0.75f, /*loops=*/false, attack);
    return spider.File();
}

/// One petal, which is pale at its tip and hollow along its rib.
void AddPetal(const Builder& on, float length, const Finish& finish) {
    // Gives a point of a petal that stands on the +z side: `along` is the share of its length, and
    // `lean` carries it further from the axis. At 0 the point lies at height 0.1 and 0.08 out,
    // which is where PoisonLotus puts the joint.
    const auto edge = [length](float along, float width, float lean) {
        return glm::vec3(width, 0.1f + along * length, 0.08f + lean);
    };
    const Points left{edge(0, -0.02f, 0), edge(0.3f, -0.1f, 0.07f), edge(0.6f, -0.105f, 0.1f)};
    const Points right{edge(0, 0.02f, 0), edge(0.3f, 0.1f, 0.07f), edge(0.6f, 0.105f, 0.1f)};
    // The rib lies further out than the edges, by 0.01 at the foot and 0.04 at 0.6 of the length.
    // This makes the hollow towards the heart.
    const Points rib{edge(0, 0, 0.01f), edge(0.3f, 0, 0.1f), edge(0.6f, 0, 0.14f)};
    const glm::vec3 tip = edge(1, 0, 0.04f);
    for (int part = 0; part < 2; ++part) {
        const Finish tone = part == 0 ? finish.Shaded(0.8f) : finish;
        // Both halves list their corners in the same direction, up the left side and down the
        // right, so they face the same way. The right half is darker, which makes the fold show.
        on.Sheet({left[part], left[part + 1], rib[part + 1], rib[part]}, tone);
        on.Sheet({rib[part], rib[part + 1], right[part + 1], right[part]}, tone.Shaded(0.85f));
    }
    const Finish pale{glm::mix(finish.colour, glm::vec3(1), 0.4f)};
    // Above 0.6 of the length the two edges meet in the tip, so a triangle on either side of the
    // rib closes the petal.
    on.Sheet({left[2], tip, rib[2]}, pale);
    on.Sheet({rib[2], tip, right[2]}, pale.Shaded(0.85f));
}

/// Three rings of slim petals, closed at first.
Bytes PoisonLotus() {
    JointedProp lotus;
    const int heart = lotus.Joint("HEART", glm::vec3(0));
    Mesh middle;
    Builder(middle).Blob({.at = {0, 0.16f, 0}, .radii = {0.1f, 0.09f, 0.1f}, .finish = kEye});
    lotus.Attach(heart, middle);
    std::vector<JointedProp::Motion> bloom;
    // From the inmost ring outwards the petals grow in number and length, and open wider: 24, 48
    // and 74 degrees.
    const struct {
        int petals;
        float length, open;
        Finish finish;
    } rings[] = {{6, 0.66f, 24, Finish{Rgb(0xd890f0)}},
                 {9, 0.86f, 48, Finish{Rgb(0xa85cd0)}},
                 {11, 0.98f, 74, Finish{Rgb(0x7840a8)}}};
    for (const auto& ring : rings) {
        for (int i = 0; i < ring.petals; ++i) {
            const float yaw = 360.0f * i / ring.petals;
            const Placement around{.yaw = yaw};
            const int petal =
                lotus.Joint("PETAL", around.Matrix() * glm::vec4(0, 0.1f, 0.08f, 1), heart);
            // The foot of the unturned petal, carried round by the same yaw as the mesh below. If
            // one of the two changes alone, the petal no longer opens about its foot.
            Mesh shape;
            AddPetal(Builder(shape).At(around), ring.length, ring.finish);
            lotus.Attach(petal, shape);
            // Outward, about an axis across the petal.
            const glm::vec3 across = around.Rotation() * glm::vec3(1, 0, 0);
            // The petal is fully open at a share of 0.625 and then holds still: 1.6 * 0.625 is 1.
            // At 0.25 an outer petal stands at 0.4 * 74, or 29.6 degrees. The angle is split by
            // the direction of the axis: at yaw 90 `across` is (0, 0, -1), so it all goes into
            // roll.
            bloom.push_back({petal, [=, open = ring.open](float share) {
                                 const float angle = open * std::min(1.6f * share, 1.0f);
                                 return Placement{.pitch = angle * across.x,
                                                  .roll = angle * across.z};
                             }});
        }
    }
    lotus.Clip("BLOOM", 1.45f, /*loops=*/false, bloom);
    return lotus.File();
}

// ---- Ngũ Độc

constexpr Finish kDemonSkin{Rgb(0x9c3468)};
constexpr Finish kDemonPalm{Rgb(0xc86888)};
constexpr Finish kHorn{Rgb(0xf0dca0)};
// The forearm's end, the bracelet, the palm, the wrist joint and the fingers are all measured from
// this height, so the hand moves as one when it changes. It has to stay above 0.06, the forearm's
// last bend before the wrist.
constexpr float kWrist = 0.17f;  ///< low, so that the hand shows below the top of the screen

/// Lean at the wrist, with horns along its back, and a bracelet of bronze.
Mesh DemonForearm() {
    Mesh forearm;
    const Builder on(forearm);
    // `swell` has one factor for each point of the path: the arm is thickest at height -0.1, with
    // 1.2 * 0.105, and thinnest at the wrist, with 0.7 * 0.105. It reaches 0.65 below the elbow
    // joint at the origin.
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
    // The horns stand on the +z side, as the palm faces -z, and their points sweep up towards the
    // hand.
    for (const float height : {-0.2f, -0.09f, 0.02f}) {
        on.Sweep(
            {.path = {{0, height, 0.08f}, {0, height + 0.04f, 0.17f}, {0, height + 0.13f, 0.22f}},
             .radius = 0.042f,
             .taper = 0.05f,
             .sides = 6,
             .finish = kHorn});
    }
    on.Lathe({.at = {0, kWrist - 0.09f, 0},
              .profile = {{0.08f, 0}, {0.11f, 0.015f}, {0.11f, 0.05f}, {0.075f, 0.065f}},
              .sides = 12,
              .finish = kBronze});
    return forearm;
}

Mesh DemonPalm() {
    Mesh palm;
    const Builder on(palm);
    on.Blob({.at = {0, kWrist + 0.14f, 0.01f},
             .radii = {0.19f, 0.17f, 0.085f},
             .sides = 10,
             .bands = 6,
             .smooth = true,
             .finish = kDemonSkin});
    // The lighter palm reaches to z -0.1 and the hand itself only to -0.075, so it shows on the
    // inner side and stays hidden from behind.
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
    // The ball is centred on the joint the part turns about and is wider than the bone, so it
    // fills the knuckle however far the finger bends.
    on.Blob({.at = from, .radii = glm::vec3(1.25f * radius), .smooth = true, .finish = kDemonSkin});
    on.Sweep({.path = {from, to},
              .radius = radius,
              .taper = 0.85f,
              .sides = 7,
              .smooth = true,
              .finish = kDemonSkin});
    return bone;
}

/// It rises from the origin, and its palm faces -z.
Bytes DemonArm() {
    JointedProp arm;
    const int elbow = arm.Joint("ELBOW", glm::vec3(0));
    // Elbow, wrist, knuckle and fingertip form a chain in which a joint carries those after it, so
    // the angles of the clip add up along a finger.
    const int wrist = arm.Joint("WRIST", {0, kWrist, 0}, elbow);
    arm.Attach(elbow, DemonForearm());
    arm.Attach(wrist, DemonPalm());

    // 0 up to a share of 0.55 and 1 from 0.65 on: the hand waits open, shuts within a tenth of the
    // clip, and stays shut. The wrist and the fingers share this timing, so they close together.
    const auto close = [](float share) { return glm::smoothstep(0.55f, 0.65f, share); };
    // The wrist leans back at 28 degrees while the hand is open, and forward at -22 once it is
    // shut. A negative pitch tips it towards the palm's side.
    std::vector<JointedProp::Motion> grab{
        {wrist, [=](float share) { return Placement{.pitch = -22 + 50 * (1 - close(share))}; }}};
    const struct {
        glm::vec3 root, middle, tip;  ///< from the wrist
    } fingers[] = {
        {{-0.15f, 0.28f, 0}, {-0.24f, 0.44f, 0.02f}, {-0.28f, 0.56f, -0.04f}},
        {{-0.055f, 0.31f, 0}, {-0.08f, 0.51f, 0.02f}, {-0.09f, 0.65f, -0.04f}},
        {{0.05f, 0.31f, 0}, {0.08f, 0.5f, 0.02f}, {0.09f, 0.63f, -0.04f}},
        {{0.145f, 0.27f, 0}, {0.23f, 0.42f, 0.02f}, {0.27f, 0.52f, -0.04f}},
        {{0.17f, 0.1f, -0.03f}, {0.31f, 0.17f, -0.05f}, {0.38f, 0.28f, -0.09f}},
    };
    // Taken by copy, as the loop below lifts the points from the wrist's space into the model's,
    // where both the joints and the meshes are given.
    for (auto finger : fingers) {
        for (glm::vec3* point : {&finger.root, &finger.middle, &finger.tip}) {
            point->y += kWrist;
        }
        // The five fingers get the same two names, so the motions below go by the number that
        // Joint returns.
        const int knuckle = arm.Joint("FINGER", finger.root, wrist);
        const int joint = arm.Joint("FINGERTIP", finger.middle, knuckle);
        arm.Attach(knuckle, Phalanx(finger.root, finger.middle, 0.046f));
        Mesh tip = Phalanx(finger.middle, finger.tip, 0.04f);
        const glm::vec3 along = finger.tip - finger.middle;
        // The claw starts a fifth of the last bone inside the fingertip, so no gap shows, and its
        // point bends towards the palm. It is built into the same mesh as the bone and so turns
        // with it.
        Builder(tip).Sweep({.path = {finger.tip - 0.2f * along, finger.tip + 0.5f * along,
                                     finger.tip + 0.9f * along + glm::vec3(0, -0.01f, -0.06f)},
                            .radius = 0.036f,
                            .taper = 0.05f,
                            .sides = 6,
                            .finish = kHorn});
        arm.Attach(joint, tip);
        // The knuckle goes from 16 degrees to -46 and the joint after it from 4 to -52. With the
        // wrist's turn added, the claws come round over the palm.
        grab.push_back(
            {knuckle, [=](float share) { return Placement{.pitch = 16 - 62 * close(share)}; }});
        grab.push_back(
            {joint, [=](float share) { return Placement{.pitch = 4 - 56 * close(share)}; }});
    }
    arm.Clip("GRAB", 2.1f, /*loops=*/false, grab);
    return arm.File();
}

/// It sits on the ground, and looks along +z.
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
        // The pupil stands a little in front of the eyeball and is taller than it is wide, which
        // gives an upright slit.
        on.Blob(
            {.at = {0.21f * side, 0.57f, 0.4f}, .radii = {0.025f, 0.06f, 0.04f}, .finish = kDark});
        on.Blob({.at = {0.42f * side, 0.2f, -0.24f},
                 .radii = {0.16f, 0.2f, 0.26f},
                 .smooth = true,
                 .finish = Finish{Rgb(0x5a44a8)}});
        // A foot is given by its place on the ground: `foot.x` is the distance from the middle,
        // mirrored by `side`, and `foot.y` is its z, not a height.
        for (const glm::vec2 foot : {glm::vec2(0.46f, -0.02f), glm::vec2(0.3f, 0.46f)}) {
            on.Sweep({.path = {{0.6f * foot.x * side, 0.24f, foot.y - 0.14f},
                               {1.05f * foot.x * side, 0.16f, foot.y - 0.06f},
                               {foot.x * side, 0.05f, foot.y + 0.02f}},
                      .radius = 0.085f,
                      .taper = 0.6f,
                      .sides = 7,
                      .smooth = true,
                      .finish = Finish{Rgb(0x5c4aa0)}});
            // The toes start from one point and spread by 0.1 to either side while they run 0.18
            // forward. `side` multiplies the sum, so the left foot mirrors the right.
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
        // The back curves down towards the flanks, so the outer stripes are set lower: 0.9 * 0.17
        // * 0.17 is 0.026. The middle stripe, at x 0, is not lowered.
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
    for (const glm::vec3 wart : {glm::vec3(0.16f, 0.6f, -0.08f), glm::vec3(-0.14f, 0.62f, -0.2f),
                                 glm::vec3(0.04f, 0.63f, 0.04f), glm::vec3(-0.26f, 0.5f, 0.02f),
                                 glm::vec3(0.28f, 0.46f, -0.24f)}) {
        on.Blob({.at = wart, .radii = glm::vec3(0.06f), .finish = Finish{Rgb(0xa8f048)}});
    }
    return ToGlb("TOAD", toad);
}

// ---- Minh Giáo

/// A plaque with a flame on it, which faces +z.
Bytes FireToken() {
    Mesh token;
    const Builder on(token);
    const Points outline{{-0.2f, -0.42f, 0},
                         {-0.28f, 0.16f, 0},
                         {0, 0.46f, 0},
                         {0.28f, 0.16f, 0},
                         {0.2f, -0.42f, 0}};
    // Shrinks the outline about the middle of the plaque and sets it at `depth`, so the smaller
    // plate leaves an even-looking rim of the larger one.
    const auto plate = [&](float scale, float depth, const Finish& finish) {
        Points front;
        for (const glm::vec3 corner : outline) {
            front.push_back(corner * scale + glm::vec3(0, 0, depth));
        }
        on.Sheet(front, finish);
    };
    // Both faces get the same layers. Their distance from the middle grows from 0.04 for the
    // bronze through 0.05 for the dark plate to 0.064 for the pale heart. Two layers at one depth
    // would flicker through each other.
    for (const float side : {-1.0f, 1.0f}) {
        plate(1, 0.04f * side, kBronze);
        plate(0.82f, 0.05f * side, kDark);
        // A flame of three tongues, with a pale heart
        const auto tongue = [&](float x, float foot, float tip, float width, float depth,
                                const Finish& finish) {
            // `x` is scaled by 0.4 at the foot and 1.5 at the tip, so the side tongues lean
            // outwards: from 0.028 to 0.105 for an x of 0.07. The middle ones, at x 0, stand
            // straight.
            on.Sheet({{0.4f * x, foot, depth * side},
                      {x - width, 0.5f * (foot + tip) - 0.06f, depth * side},
                      {1.5f * x, tip, depth * side},
                      {x + width, 0.5f * (foot + tip) - 0.06f, depth * side}},
                     finish);
        };
        tongue(-0.07f, -0.24f, 0.1f, 0.06f, 0.056f, kJade);
        tongue(0.07f, -0.24f, 0.12f, 0.06f, 0.056f, kJade);
        tongue(0, -0.26f, 0.28f, 0.09f, 0.06f, Finish{Rgb(0x68e090)});
        tongue(0, -0.24f, 0.08f, 0.045f, 0.064f, Finish{Rgb(0xf0ffd0)});
    }
    for (std::size_t i = 0; i < outline.size(); ++i) {
        // The remainder joins the last corner to the first, so the frame between the two faces is
        // closed.
        on.Bar(outline[i], outline[(i + 1) % outline.size()], 0.07f, kJade);
    }
    return ToGlb("TOKEN", token);
}

/// Its handle runs up to the head: a drum of jade between studded rims of bronze.
Bytes WarHammer() {
    constexpr int kSides = 10;
    constexpr float kHigh = 0.98f;
    Mesh hammer;
    const Builder on(hammer);
    // A profile is a list of radius and height. The handle ends at 0.95, inside the drum, whose
    // underside lies at 0.78.
    on.Lathe({.profile = {{0.04f, 0}, {0.045f, 0.3f}, {0.035f, 0.34f}, {0.04f, 0.95f}},
              .finish = kDark});
    for (const float ring : {0.08f, 0.3f, 0.72f}) {
        on.Lathe({.at = {0, ring, 0},
                  .profile = {{0.04f, 0}, {0.06f, 0.02f}, {0.04f, 0.04f}},
                  .finish = kBronze});
    }
    on.Blob({.at = {0, 0, 0}, .radii = glm::vec3(0.07f), .finish = kBronze});
    // The pitch lays the axis of the lathe along z, so the head lies across the handle.
    const Builder drum = on.At({.at = {0, kHigh, 0}, .pitch = 90});
    // The drum has no caps of its own. The rims below begin 0.06 inside its ends and cover them.
    drum.Lathe(
        {.profile = {{0.15f, -0.3f}, {0.19f, -0.15f}, {0.2f, 0}, {0.19f, 0.15f}, {0.15f, 0.3f}},
         .sides = kSides,
         .smooth = true,
         .open = true,
         .finish = kJade});
    drum.Lathe({.profile = {{0.2f, -0.04f}, {0.225f, 0}, {0.2f, 0.04f}},
                .sides = kSides,
                .open = true,
                .finish = kPaleJade});
    for (const float side : {-1.0f, 1.0f}) {
        // Turning by 90 * side makes +y point outwards at both ends, so one set of profiles serves
        // for the two.
        const Builder end = on.At({.at = {0, kHigh, 0.3f * side}, .pitch = 90 * side});
        end.Lathe({.profile = {{0.14f, -0.06f}, {0.235f, -0.02f}, {0.235f, 0.07f}, {0.17f, 0.1f}},
                   .sides = kSides,
                   .finish = kBronze});
        end.Lathe({.at = {0, 0.1f, 0},
                   .profile = {{0.09f, 0}, {0.05f, 0.05f}, {0, 0.14f}},
                   .sides = 6,
                   .finish = kPaleJade});
        for (int stud = 0; stud < kSides; ++stud) {
            // Ten studs, 36 degrees apart. The half step sets the first at 18 degrees instead of
            // on the axis.
            const float turn = 2 * glm::pi<float>() * (stud + 0.5f) / kSides;
            end.Blob({.at = {0.24f * std::cos(turn), 0.025f, 0.24f * std::sin(turn)},
                      .radii = glm::vec3(0.032f),
                      .finish = kEye});
        }
    }
    // Tongues of jade fire above
    for (const float z : {-0.12f, 0.0f, 0.12f}) {
        // Comparing with 0 is exact here, as `z` comes straight from the list. The tongues start
        // 0.18 above the drum's axis, just within its radius of 0.2, so their feet are hidden in
        // the jade.
        const float height = z == 0 ? 0.26f : 0.17f;
        on.Sheet({{0, kHigh + 0.18f, z - 0.05f},
                  {0, kHigh + 0.18f + 0.4f * height, z - 0.06f},
                  {0, kHigh + 0.18f + height, z + 0.02f},
                  {0, kHigh + 0.18f + 0.4f * height, z + 0.05f},
                  {0, kHigh + 0.18f, z + 0.05f}},
                 Finish{Rgb(0x68e090)});
    }
    return ToGlb("HAMMER", hammer);
}

constexpr Finish kBelly{Rgb(0xf0e0a0)};
constexpr Finish kScale{Rgb(0x2c9458)};
constexpr Finish kDarkScale{Rgb(0x1c6c48)};
constexpr Finish kLightScale{Rgb(0xb8e060)};
constexpr Finish kFin{Rgb(0xe85c30)};

/// A place on the serpent's neck, and which way its back points there.
struct Vertebra {
    // `back` is of unit length and square to the spine, so it can be multiplied by a radius or a
    // height to find a place on or above the skin.
    glm::vec3 at, back;
    float radius;
};

/// Its neck comes up from below.
std::vector<Vertebra> SerpentSpine() {
    constexpr int kVertebrae = 64;
    // The bends run from the head down, and all have x 0. The direction of the back, worked out
    // below, depends on that.
    const glm::vec3 bends[] = {{0, 0.02f, 0.06f},   {0, -0.01f, -0.06f}, {0, -0.08f, -0.2f},
                               {0, -0.28f, -0.32f}, {0, -0.62f, -0.34f}, {0, -1.06f, -0.24f},
                               {0, -1.7f, -0.12f},  {0, -2.6f, -0.1f}};
    constexpr float kSwell[] = {0.13f, 0.12f, 0.125f, 0.145f, 0.165f, 0.17f, 0.165f, 0.16f};
    // A smooth curve through all of the bends.
    const auto at = [&](float share) {
        // With eight bends a share of 0.5 gives place 3.5: halfway from bend 3 to bend 4. The
        // limit keeps share 1 in the last stretch with t at 1, and lets a share just beyond an end
        // run on past it.
        const float place = share * (std::size(bends) - 1);
        const int bend = std::min<int>(place, std::size(bends) - 2);
        const auto point = [&](int i) {
            // The first and last stretches lack a neighbour on one side, so the end bend stands in
            // for it.
            return bends[std::clamp<int>(i, 0, std::size(bends) - 1)];
        };
        const float t = place - bend;
        const glm::vec3 a = point(bend - 1), b = point(bend), c = point(bend + 1),
                        d = point(bend + 2);
        // A Catmull-Rom curve: it gives b at t 0 and c at t 1, and its direction at a bend comes
        // from the bends on either side, so the stretches join without a kink.
        return 0.5f * (2.0f * b + t * (c - a) + t * t * (2.0f * a - 5.0f * b + 4.0f * c - d) +
                       t * t * t * (3.0f * b - a - 3.0f * c + d));
    };
    std::vector<Vertebra> spine;
    for (int i = 0; i <= kVertebrae; ++i) {
        const float share = static_cast<float>(i) / kVertebrae;
        // The direction of the spine, from two points close by on either side. The curve runs on
        // past its ends, so this also works at shares 0 and 1.
        const glm::vec3 along = glm::normalize(at(share + 0.01f) - at(share - 0.01f));
        const float place = share * (std::size(kSwell) - 1);
        const int before = std::min<int>(place, std::size(kSwell) - 2);
        // A quarter turn of `along` within the yz plane. Where the neck runs straight down, (0,
        // -1, 0), the back points to (0, 0, -1), away from the mouth.
        spine.push_back({at(share),
                         {0, -along.z, along.y},
                         glm::mix(kSwell[before], kSwell[before + 1], place - before)});
    }
    return spine;
}

/// Broad plates below, and a chain of lozenges down its back. `around` is 0 on the ridge of the
/// back and 1 in the middle of the belly.
glm::vec3 ScaleColour(float row, float around) {
    constexpr float kLozenge = 10;  // rows
    constexpr float kBellyFrom = 0.68f;
    // 0 in the middle of a lozenge, at rows 0, 10 and 20, and 1 halfway between two. Row 12 gives
    // 0.4.
    const float inLozenge = std::abs(row / kLozenge - std::round(row / kLozenge)) * 2;
    // Adding the two distances gives a lozenge whose outline lies where the sum is 1: at `around`
    // 0.45 in its middle row, and on the ridge five rows further, where it touches the next one.
    const float fromHeart = around / 0.45f + inLozenge;
    const glm::vec3 back =
        glm::mix(kDarkScale.colour, kScale.colour, glm::smoothstep(0.8f, 1.2f, fromHeart));
    // Strongest on the outline and gone 0.28 to either side, which draws a light border between
    // the dark scales and the green.
    const float edge = 1 - glm::smoothstep(0.0f, 0.28f, std::abs(fromHeart - 1));
    const glm::vec3 plates = std::fmod(row, 2) < 1 ? kBelly.colour : kPaleJade.colour;
    // The plates are mixed in last, so they cover the lozenges from the flank to the belly. Even
    // rows are cream and odd ones pale jade.
    return glm::mix(glm::mix(back, kLightScale.colour, edge), plates,
                    glm::smoothstep(kBellyFrom - 0.06f, kBellyFrom + 0.02f, around));
}

/// Its skin is coloured corner by corner, so that the pattern runs smoothly.
Mesh SerpentSkin(const std::vector<Vertebra>& spine) {
    constexpr int kStrips = 18;
    Mesh skin;
    for (std::size_t row = 0; row + 1 < spine.size(); ++row) {
        for (int strip = 0; strip < kStrips; ++strip) {
            // A corner is a row of the spine and a step round it. Step 18 falls on the same place
            // as step 0, which closes the tube.
            const glm::ivec2 corners[] = {
                {row, strip}, {row, strip + 1}, {row + 1, strip + 1}, {row + 1, strip}};
            Points places;
            for (const glm::ivec2 corner : corners) {
                const Vertebra& bone = spine[corner.x];
                const float turn = 2 * glm::pi<float>() * corner.y / kStrips;
                // Turn 0 lies on the ridge of the back, half a turn in the middle of the belly.
                places.push_back(bone.at + bone.radius * (std::cos(turn) * bone.back +
                                                          std::sin(turn) * glm::vec3(1, 0, 0)));
            }
            Builder(skin).Face(places, kScale);
            // Fetched after the face is added, as its corners are the last four of this list, in
            // the order of `corners`. The loop counts back from the end to recolour just those, so
            // nothing may be added in between.
            std::vector<Vertex>& vertices = skin.For(kScale.material).vertices;
            for (std::size_t i = 0; i < std::size(corners); ++i) {
                // Folds the way round onto 0 to 1 and back: step 9 gives 1, and steps 0 and 18
                // both give 0, so the colours meet at the seam.
                const float around = 1 - std::abs(1 - 2.0f * corners[i].y / kStrips);
                vertices[vertices.size() - std::size(corners) + i].colour =
                    ScaleColour(corners[i].x, around);
            }
        }
    }
    // Comes last, when the faces on both sides of an edge are there to be smoothed together.
    SmoothNormals(skin);
    return skin;
}

Mesh SerpentBody() {
    const std::vector<Vertebra> spine = SerpentSpine();
    Mesh body = SerpentSkin(spine);
    const Builder on(body);
    // A fin of webbed spines along the back
    constexpr std::size_t kStep = 3;
    // A place over the back at `row`, `height` above the skin. It leans towards the tail in
    // proportion to its height, so the spines slope backwards. A negative height lies under the
    // skin.
    const auto ridge = [&](std::size_t row, float height) {
        const glm::vec3 along = spine[std::min(row + 1, spine.size() - 1)].at - spine[row].at;
        return spine[row].at + (spine[row].radius + height) * spine[row].back +
               1.2f * height * along;
    };
    for (std::size_t row = 2; row + kStep < spine.size(); row += kStep) {
        // The fin grows from the head on: 0.092 at row 2, 0.14 at row 5, 0.188 at row 8, and 0.2
        // from row 11.
        const float height = 0.2f * std::min(1.0f, 0.3f + 0.08f * row);
        // The web drops from the tip of one spine to the skin where the next begins. Its foot lies
        // 0.02 under the skin, so no gap opens on the curve. The odd step makes the rows alternate
        // between even and odd, and with them the two reds.
        on.Sheet({ridge(row, -0.02f), ridge(row, height), ridge(row + 2, 0.6f * height),
                  ridge(row + kStep, -0.02f)},
                 row % 2 == 0 ? kFin : kFin.Shaded(0.8f));
        on.Bar(ridge(row, -0.02f), ridge(row, 1.05f * height), 0.014f, kLightScale);
    }
    return body;
}

/// Without the lower jaw.
Mesh SerpentSkull() {
    Mesh skull;
    const Builder on(skull);
    on.Blob({.at = {0, 0.05f, 0.16f},
             .radii = {0.19f, 0.1f, 0.28f},
             .sides = 8,
             .smooth = true,
             .finish = kScale});
    on.Blob({.at = {0, 0.11f, 0.06f},
             .radii = {0.11f, 0.06f, 0.16f},
             .smooth = true,
             .finish = kDarkScale});
    on.Blob({.at = {0, 0.09f, 0.36f},
             .radii = {0.09f, 0.05f, 0.09f},
             .smooth = true,
             .finish = kLightScale});
    // A frill that spreads when it strikes
    for (const float side : {-1.0f, 1.0f}) {
        for (int rib = 0; rib < 3; ++rib) {
            // Three webs need four tips, as a web reaches from its own tip to the next one. The
            // table has to keep one entry more than there are webs.
            const auto tip = [side](int of) {
                constexpr glm::vec3 kTips[] = {{0.24f, 0.3f, -0.12f},
                                               {0.36f, 0.16f, -0.14f},
                                               {0.36f, -0.02f, -0.12f},
                                               {0.26f, -0.16f, -0.08f}};
                return kTips[of] * glm::vec3(side, 1, 1);
            };
            const glm::vec3 root(0.12f * side, 0.03f, 0.02f);
            // The outer edge is pulled in to 0.88 of the way between the tips, which scallops the
            // frill.
            on.Sheet({root, tip(rib), 0.88f * (tip(rib) + tip(rib + 1)) / 2.0f, tip(rib + 1)},
                     rib == 1 ? kFin.Shaded(0.8f) : kFin);
            on.Bar(root, tip(rib), 0.02f, kBelly);
        }
    }
    // The red roof of the mouth hangs just below the skull, where the open jaw leaves it in view.
    on.Blob({.at = {0, -0.02f, 0.14f}, .radii = {0.13f, 0.05f, 0.22f}, .finish = kMaw});
    for (const float side : {-1.0f, 1.0f}) {
        on.Blob({.at = {0.13f * side, 0.12f, 0.18f}, .radii = glm::vec3(0.045f), .finish = kEye});
        on.Sweep({.path = {{0.09f * side, -0.01f, 0.36f}, {0.09f * side, -0.17f, 0.34f}},
                  .radius = 0.028f,
                  .taper = 0.1f,
                  .finish = kPaleJade});
        on.Sweep({.path = {{0.1f * side, 0.12f, 0.04f}, {0.2f * side, 0.26f, -0.14f}},
                  .radius = 0.04f,
                  .taper = 0.2f,
                  .finish = kBronze});
    }
    return skull;
}

/// Open by about as much as the game shuts it.
Mesh SerpentJaw() {
    Mesh jaw;
    // The tilt of 48 degrees is built into the mesh, so the mouth stands open when the joint is at
    // rest, and closing it takes a turn the other way.
    Builder(jaw)
        .At({.at = {0, -0.05f, 0.02f}, .pitch = 48})
        .Blob({.at = {0, -0.01f, 0.16f},
               .radii = {0.14f, 0.05f, 0.24f},
               .sides = 8,
               .smooth = true,
               .finish = kPaleJade});
    return jaw;
}

/// Its open mouth points along +z.
Bytes JadeSerpent() {
    JointedProp serpent;
    const int neck = serpent.Joint("NECK", glm::vec3(0));
    // Neck and head share the origin, where the spine starts, so the head turns on the end of the
    // neck. The jaw hangs from the head and follows it. No clip is added here.
    const int head = serpent.Joint("HEAD", glm::vec3(0), neck);
    const int jaw = serpent.Joint("SERP_JAW", {0, -0.04f, 0.02f}, head);
    serpent.Attach(neck, SerpentBody());
    serpent.Attach(head, SerpentSkull());
    serpent.Attach(jaw, SerpentJaw());
    return serpent.File();
}

}  // namespace

void WriteSkillModels(Output& output) {
    // The name serves as both folder and file: DM_SPIDER goes to
    // ZARN_BENCH/DM_SPIDER/DM_SPIDER.glb, so two entries with one name would share a path. A
    // builder takes no arguments and returns the finished bytes.
    const struct {
        std::string_view name;
        Bytes (*build)();
    } models[] = {
        {"DM_SPIDER", Spider},
        {"DM_LOTUS", PoisonLotus},
        {"ND_DEMON_ARM", DemonArm},
        {"ND_TOAD", Toad},
        {"MG_TOKEN", FireToken},
        {"MG_HAMMER", WarHammer},
        {"MG_SERPENT", JadeSerpent},
        {"DT_QISWORD", QiSword},
        {"DT_HAND", PointingHand},
        {"VD_SWORD", StraightSword},
        {"VK_SWORD_1", BroadSword},
        {"VK_SWORD_3", JadeSword},
        {"VK_SWORD_4", WingedSword},
        {"TY_FAIRY", IceFairy},
        {"NM_GUANYIN", GoddessOfMercy},
        {"TN_METEOR", Meteor},
        {"TN_BELL", GreatBell},
        {"TN_SPEAR", FireSpear},
        {"TV_HAMMER", DrumHammer},
        {"KC_BELL", GlassBell},
        {"TL_SABER", GoldenSaber},
        {"TL_STAFF", GoldenStaff},
        {"TL_LION", LionHead},
        {"TL_PALM", GiantHand},
        {"TL_ARHAT", Arhat},
        {"TL_ARHAT_SLAM", LeapingArhat},
    };
    for (const auto& model : models) {
        const std::string path = fmt::format("ZARN_BENCH/{0}/{0}", model.name);
        output.Write(path + ".glb", model.build());
        Figures::WriteWhiteTexture(output, path + "_basecolor");
    }
    // The lotus gets a second white texture, under a name that the loop does not produce.
    Figures::WriteWhiteTexture(output, "ZARN_BENCH/DM_LOTUS/DM_PETAL");
}

}  // namespace Orvessa::Keepwright::Content
