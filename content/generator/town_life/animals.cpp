/*
 * Builds the animals and birds of the town as models and writes them under ZARN_LIFE. A beast is a
 * row of measures: Assemble turns it into a trunk, a head, a tail and four legs hung on joints,
 * and AddStandingClips and AddGait then move those joints, so Assemble has to come first. Meshes
 * and joints are placed in the same model space, where the feet stand at y = 0 and the rear lies
 * towards +z. A bird is simpler: one node with flat wings and a few solids, without joints or
 * clips.
 */
#include "content/generator/effects/jointed_prop.hpp"
#include "content/generator/kit/mesh/builder.hpp"
#include "content/generator/kit/mesh/model.hpp"
#include "content/generator/town_life/town_life.hpp"

namespace Orvessa::Keepwright::Content::Models {
namespace {

/// How the four legs take turns. Each has its moment of the cycle: the front ones first, and the
/// left before the right.
struct Gait {
    // Beasts() fills a Gait by position, so moving a field here shifts the numbers there. The
    // rabbit's 40, 16, 1.23, 1.6 and 0.14 are its swing, sway, speed, flight and leap.
    std::string_view clip;
    std::array<float, 4> moments{};
    float swing = 0;   ///< degrees, forward and back
    float sway = 0;    ///< degrees that the trunk pitches
    // AddGait divides by it, so it must not be 0.
    float speed = 1;   ///< metres a second
    float flight = 1;  ///< the way it covers, against what its feet do
    float leap = 0;    ///< how high it flies
};

// A leg's swing peaks at t = 0.25 - moment, so the peaks come a quarter of a cycle apart: hind
// right at 0, front left at 0.25, hind left at 0.5, front right at 0.75.
constexpr std::array<float, 4> kWalking{0, 0.5f, 0.75f, 0.25f};
// Equal moments pair the legs across the body: front left with hind right, front right with hind
// left.
constexpr std::array<float, 4> kTrotting{0, 0.5f, 0.5f, 0};
constexpr std::array<float, 4> kBounding{0, 0.08f, 0.5f, 0.58f};

/// In metres. It stands on its feet and faces -z.
struct Beast {
    // Beasts() sets the fields by name, and C++ wants those names in the order of this
    // declaration.
    std::string_view file;
    Finish coat;
    Finish belly;
    Finish dark;  ///< feet, nose, tips
    float leg = 0.5f;
    float legRadius = 0.05f;
    float hindFoot = 0;  ///< how far it lies ahead of the heel; like the others without
    float length = 1;    ///< of the trunk
    float girth = 0.2f;
    float neck = 0.2f;  ///< how high it carries its head over its back
    float head = 0.1f;
    float snout = 0.15f;
    glm::vec2 ear{0.03f, 0.08f};  ///< half its width, and its height; without one, `horns` adds it
    float tail = 0.3f;
    float tailRadius = 0.03f;
    std::vector<Gait> gaits;
    bool roots = false;  ///< it digs with its snout
    // What only this kind has: around the middle of the trunk, and around the skull.
    void (*marks)(const Beast& beast, const Builder& middle) = nullptr;
    // Null adds nothing, here and in marks. What marks draws joins the trunk's mesh and moves with
    // ROOT; what horns draws joins the head's mesh and nods with NECK.
    void (*horns)(const Beast& beast, const Builder& head) = nullptr;
};

float Wave(float share, float moment = 0) {
    // A share of 1 is a full turn, so Wave(0) and Wave(1) agree and a loop closes without a jump.
    // This holds while the share is multiplied by whole numbers, as in Wave(2 * t). A moment
    // brings the wave forward: with 0.25 it starts at its peak.
    return std::sin(2 * glm::pi<float>() * (share + moment));
}

/// The middle of the trunk.
float BackHeight(const Beast& beast) {
    // The hips hang at this height too, so it is also the length of the swinging leg in AddGait's
    // stride. For the boar it is 0.4 + 0.6 * 0.31 = 0.586.
    return beast.leg + 0.6f * beast.girth;
}

Mesh Trunk(const Beast& beast) {
    Mesh mesh;
    const Builder site(mesh);
    const Builder middle = site.Above(BackHeight(beast));
    const float half = beast.length / 2;
    // Runs from the rear to the chest, with one swell to each point of the path; a point added to
    // one list needs its partner in the other.
    middle.Sweep({.path = {{0, -0.02f, half},
                           {0, 0.03f, 0.7f * half},
                           {0, 0, 0},
                           {0, 0.04f, -0.7f * half},
                           {0, 0.05f, -half}},
                  .radius = beast.girth,
                  .swell = {0.45f, 0.95f, 0.9f, 1, 0.5f},
                  .sides = 8,
                  .smooth = true,
                  .capped = true,
                  .finish = beast.coat});
    // Reaches 0.35 + 0.7 = 1.05 girths below the middle, where the trunk has a radius of about
    // 0.9, so it shows underneath. At the sides its 0.75 stays hidden inside the trunk.
    middle.Blob({.at = {0, -0.35f * beast.girth, 0},
                 .radii = {0.75f * beast.girth, 0.7f * beast.girth, 0.75f * half},
                 .sides = 8,
                 .smooth = true,
                 .finish = beast.belly});
    if (beast.marks) {
        beast.marks(beast, middle);
    }
    return mesh;
}

Mesh Head(const Beast& beast, glm::vec3 neck, glm::vec3 skull) {
    Mesh mesh;
    const Builder site(mesh);
    // The neck starts a little below and behind its joint, inside the trunk, so that its end stays
    // covered when the head nods. The taper is worked out to finish at 0.8 of the head's size: for
    // the boar 0.144 / 0.1922, about 0.75. The girth must not be 0.
    site.Sweep({.path = {neck + glm::vec3(0, -0.2f * beast.girth, 0.1f), skull},
                .radius = 0.62f * beast.girth,
                .taper = 0.8f * beast.head / (0.62f * beast.girth),
                .sides = 7,
                .smooth = true,
                .finish = beast.coat});
    const Builder head = site.At({.at = skull});
    const float size = beast.head;
    head.Blob({.radii = {0.85f * size, 0.9f * size, size}, .smooth = true, .finish = beast.coat});
    head.Sweep({.path = {{0, -0.15f * size, -0.4f * size}, {0, -0.3f * size, -size - beast.snout}},
                .radius = 0.6f * size,
                .taper = 0.6f,
                .sides = 6,
                .capped = true,
                .finish = beast.belly});
    head.Blob({.at = {0, -0.2f * size, -size - beast.snout},
               .radii = glm::vec3(0.25f * size),
               .finish = beast.dark});
    for (const float side : {-1.0f, 1.0f}) {
        const glm::vec3 root{0.55f * side * size, 0.6f * size, 0.2f * size};
        const glm::vec3 aside{beast.ear.x, 0, 0};
        const glm::vec3 tip{0.2f * side * beast.ear.y, beast.ear.y, 0.15f * beast.ear.y};
        if (beast.ear.y > 0) {
            head.Sheet({root - aside, root + 0.7f * tip - aside, root + tip,
                        root + 0.7f * tip + aside, root + aside},
                       beast.coat.Shaded(0.85f));
        }
        // The centre lies just outside the skull's surface, so the eye bulges. Moving it inwards
        // by much would sink it into the skull.
        head.Blob({.at = {0.7f * side * size, 0.25f * size, -0.6f * size},
                   .radii = glm::vec3(0.14f * size),
                   .finish = {Rgb(0x1c1814)}});
    }
    if (beast.horns) {
        beast.horns(beast, head);
    }
    return mesh;
}

Mesh Leg(const Beast& beast, glm::vec3 hip) {
    // The rear is at positive z, so just the hind legs get the long foot.
    const float foot = hip.z > 0 ? beast.hindFoot : 0;
    Mesh mesh;
    const Builder site(mesh);
    const glm::vec3 ankle{hip.x, 0.12f * beast.leg, hip.z};
    site.Sweep({.path = {hip, ankle},
                .radius = 1.5f * beast.legRadius,
                .taper = 0.55f,
                .sides = 6,
                .finish = beast.coat});
    // The foot's length is added in full while the centre moves ahead by half of it, so the heel
    // stays under the ankle and the growth goes to the front.
    site.Box({.at = {hip.x, 0, hip.z - 0.3f * beast.legRadius - foot / 2},
              .size = {1.9f * beast.legRadius, 0.16f * beast.leg, 2.4f * beast.legRadius + foot},
              .taper = 0.8f,
              .finish = beast.dark});
    return mesh;
}

struct Joints {
    int root = 0;
    int neck = 0;
    int tail = 0;
    std::array<int, 4> legs{};
};

Joints Assemble(JointedProp& prop, const Beast& beast) {
    const float back = BackHeight(beast);
    const float half = beast.length / 2;
    const glm::vec3 neck{0, back + 0.3f * beast.girth, -0.75f * half};
    // The head moves ahead with the trunk's length as well as with the neck's height. A negative
    // neck, like the boar's -0.02, carries the skull lower than the neck's joint.
    const glm::vec3 skull = neck + glm::vec3(0, beast.neck, -0.35f * half - 0.4f * beast.neck);
    const glm::vec3 rump{0, back + 0.2f * beast.girth, 0.95f * half};

    // Comes first, because the neck, the tail and the legs name it as their parent.
    Joints joints{.root = prop.Joint("ROOT", {0, back, 0})};
    prop.Attach(joints.root, Trunk(beast));
    joints.neck = prop.Joint("NECK", neck, joints.root);
    prop.Attach(joints.neck, Head(beast, neck, skull));
    joints.tail = prop.Joint("TAIL", rump, joints.root);
    Mesh tail;
    Builder(tail).Sweep({.path = {rump, rump + glm::vec3(0, -0.35f, 0.8f) * beast.tail},
                         .radius = beast.tailRadius,
                         .taper = 0.7f,
                         .sides = 6,
                         .capped = true,
                         .finish = beast.coat});
    prop.Attach(joints.tail, tail);
    // Even legs are on the left and the first two are in front: 0 front left, 1 front right, 2
    // hind left, 3 hind right. The moments of a Gait are read in this order.
    for (int leg = 0; leg < 4; ++leg) {
        const float side = leg % 2 == 0 ? -1.0f : 1.0f;
        const float along = leg < 2 ? -0.62f : 0.62f;
        const glm::vec3 hip{0.55f * side * beast.girth, back, along * half};
        joints.legs.at(leg) = prop.Joint("LEG_" + std::to_string(leg), hip, joints.root);
        prop.Attach(joints.legs.at(leg), Leg(beast, hip));
    }
    return joints;
}

void AddGait(JointedProp& prop, const Joints& joints, const Beast& beast, const Gait& gait) {
    // The neck pitches against the trunk by 0.8 of its sway, which keeps the head steadier than
    // the back. The leap lifts the trunk in the first half of the cycle and is cut to 0 in the
    // second, so the animal isn't pushed below the ground. The lambdas copy the gait and don't
    // depend on the row.
    std::vector<JointedProp::Motion> motions{
        {joints.root,
         [=](float t) {  // it flies while it is stretched
             return Placement{.at = {0, gait.leap * std::max(0.0f, Wave(t)), 0},
                              .pitch = gait.sway * Wave(t, 0.1f)};
         }},
        {joints.neck, [=](float t) { return Placement{.pitch = -0.8f * gait.sway * Wave(t)}; }},
        {joints.tail, [=](float t) { return Placement{.yaw = 12 * Wave(t), .pitch = 25}; }}};
    for (std::size_t leg = 0; leg < joints.legs.size(); ++leg) {
        const float moment = gait.moments.at(leg);
        motions.push_back({joints.legs.at(leg), [=](float t) {
                               return Placement{.pitch = gait.swing * Wave(t, moment)};
                           }});
    }
    // A foot on the ground moves back as fast as the trunk moves ahead.
    const float stride = 4 * BackHeight(beast) * std::sin(glm::radians(gait.swing));
    // A foot sweeps 2 * height * sin(swing) in half a cycle, hence the 4 for a whole one. The
    // boar's stride is 4 * 0.586 * sin(24 degrees), about 0.95 metres, and at 0.85 metres a second
    // its clip lasts about 1.12 seconds. Changing the leg, girth or swing therefore also changes
    // the clip's length.
    prop.Clip(std::string(gait.clip), gait.flight * stride / gait.speed, /*loops=*/true, motions);
}

void AddStandingClips(JointedProp& prop, const Joints& joints, const Beast& beast) {
    // Shared by both clips below and timed by their length: two wags take 3.2 seconds in IDLE but
    // 1.2 in ROOT.
    const JointedProp::Motion tail{joints.tail,
                                   [](float t) { return Placement{.yaw = 18 * Wave(2 * t)}; }};
    prop.Clip("IDLE", 3.2f, /*loops=*/true,
              {{joints.neck,
                [](float t) { return Placement{.yaw = 16 * Wave(t), .pitch = 5 * Wave(2 * t)}; }},
               tail});
    // The clip has the same name as the trunk's joint but is another thing: the digging, which
    // among the rows the boar alone turns on.
    if (beast.roots) {
        prop.Clip("ROOT", 1.2f, /*loops=*/true,
                  {{joints.neck,
                    [](float t) {
                        // The pitch stays between -42 and -26 degrees, so the head is held to one
                        // side of its rest pose and nods twice a loop.
                        return Placement{.yaw = 9 * Wave(t), .pitch = -34 + 8 * Wave(2 * t)};
                    }},
                   tail});
    }
}

// ---- What only one kind has

void Tusks(const Beast& beast, const Builder& head) {
    // The places are measured in head sizes and leave the snout out. They suit the boar, whose
    // nose is 2 sizes ahead and whose tusks end at 1.6; with a much shorter snout they would hang
    // in front of it.
    const float size = beast.head;
    for (const float side : {-1.0f, 1.0f}) {
        head.Sweep({.path = {{0.4f * side * size, -0.4f * size, -1.2f * size},
                             {0.75f * side * size, -0.1f * size, -1.6f * size},
                             {0.7f * side * size, 0.3f * size, -1.6f * size}},
                    .radius = 0.13f * size,
                    .taper = 0.3f,
                    .finish = {Rgb(0xf2e8d0)}});
    }
}

void Antlers(const Beast& beast, const Builder& head) {
    constexpr Finish kHorn{Rgb(0xd8c49a)};
    const float size = beast.head;
    for (const float side : {-1.0f, 1.0f}) {
        // Both the main beam and the tine pass through this point, so the tine stays joined when
        // the fork is moved.
        const glm::vec3 fork{1.3f * side * size, 2 * size, 0.5f * size};
        head.Sweep({.path = {{0.3f * side * size, 0.7f * size, 0},
                             fork,
                             {1.5f * side * size, 3.4f * size, -0.1f * size}},
                    .radius = 0.15f * size,
                    .taper = 0.5f,
                    .finish = kHorn});
        head.Bar(fork, fork + glm::vec3(0.2f * side, 0.7f, -0.9f) * size, 0.14f * size, kHorn);
    }
}

/// Rings that narrow with the trunk.
void Stripes(const Beast& beast, const Builder& middle) {
    constexpr float kWidth = 0.045f;
    for (const float place : {-0.62f, -0.4f, -0.18f, 0.04f, 0.26f, 0.48f, 0.7f}) {
        const glm::vec3 from{0, 0.035f, place * beast.length / 2};
        // A little wider than the trunk at the same place, so that the ring lies over the coat:
        // 1.01 girths at 0.7, where the trunk has 0.95. It has 8 sides like the trunk, which keeps
        // their faces in line.
        middle.Sweep({.path = {from, from + glm::vec3(0, 0, kWidth)},
                      .radius = beast.girth * (0.94f + 0.1f * std::abs(place)),
                      .sides = 8,
                      .smooth = true,
                      .finish = beast.dark});
    }
}

void Spots(const Beast& beast, const Builder& middle) {
    for (const float side : {-1.0f, 1.0f}) {
        for (int spot = 0; spot < 6; ++spot) {
            const float up = spot % 2 == 0 ? 0.62f : 0.2f;
            // The six spots run from -0.6 to 0.6 of the half length, and the two heights take
            // turns, which gives a zigzag.
            const float along = -0.6f + 0.24f * static_cast<float>(spot);
            // The square root puts the spot on the trunk's round side: at 0.62 up it is 0.785 out,
            // at 0.2 up it is 0.98, before the 0.93 that draws it in. The height must stay within
            // 1, or the root has no real value.
            middle.Blob({.at = {side * std::sqrt(1 - up * up) * 0.93f * beast.girth,
                                up * beast.girth, along * beast.length / 2},
                         .radii = {0.02f, 0.025f, 0.035f},
                         .sides = 5,
                         .bands = 3,
                         .finish = beast.belly});
        }
    }
}

/// A high rump over strong haunches, and a white tail.
void Haunches(const Beast& beast, const Builder& middle) {
    const float girth = beast.girth;
    // Halfway between the trunk's middle and its end.
    const float rear = beast.length / 4;
    middle.Blob({.at = {0, 0.22f * girth, rear},
                 .radii = {girth, 1.05f * girth, 1.15f * girth},
                 .sides = 8,
                 .smooth = true,
                 .finish = beast.coat});
    for (const float side : {-1.0f, 1.0f}) {
        middle.Blob({.at = {0.78f * side * girth, -0.3f * girth, 0.9f * rear},
                     .radii = {0.48f * girth, 0.85f * girth, 0.95f * girth},
                     .sides = 8,
                     .smooth = true,
                     .finish = beast.coat.Shaded(0.88f)});
    }
    // Sits at the back edge of the rump, which reaches 1.15 girths behind its centre. It belongs
    // to the trunk's mesh, so it doesn't wag with the TAIL joint; the rabbit's jointed tail is so
    // short that it stays inside the rump.
    middle.Blob({.at = {0, 0.45f * girth, rear + 1.25f * girth},
                 .radii = glm::vec3(0.42f * girth),
                 .smooth = true,
                 .finish = {Rgb(0xfffaf0)}});
}

/// As long as the head twice over, upright, with dark tips.
void LongEars(const Beast& beast, const Builder& head) {
    constexpr Finish kInside{Rgb(0xf0b0a0)};
    const float size = beast.head;
    for (const float side : {-1.0f, 1.0f}) {
        // The roll changes its sign with the side, so the ears lean as mirror images.
        const Builder ear = head.At({.at = {0.45f * side * size, 0.6f * size, 0.15f * size},
                                     .pitch = 14,
                                     .roll = -14 * side});
        // Spans from -0.15 to 2.75 sizes along the ear, so its foot is sunk below the point where
        // it is set on the skull.
        ear.Blob({.at = {0, 1.3f * size, 0},
                  .radii = {0.38f * size, 1.45f * size, 0.2f * size},
                  .smooth = true,
                  .finish = beast.coat});
        // Set ahead by 0.1, so it comes through the front of the ear, 0.26 against 0.2, and stays
        // hidden at the back.
        ear.Blob({.at = {0, 1.25f * size, -0.1f * size},
                  .radii = {0.24f * size, 1.1f * size, 0.16f * size},
                  .smooth = true,
                  .finish = kInside});
        // Wider than the ear is at this height, so the dark tip wraps around it and ends a little
        // above.
        ear.Blob({.at = {0, 2.55f * size, 0},
                  .radii = {0.22f * size, 0.32f * size, 0.17f * size},
                  .finish = beast.dark});
    }
}

// Fields that a row leaves out keep the defaults of Beast. The clip and file names are views of
// literals, so they stay valid in copies of a row.
std::vector<Beast> Beasts() {
    return {
        {.file = "W_ANI_RABBIT",
         .coat = {Rgb(0xdca868)},
         .belly = {Rgb(0xf4e8d0)},
         .dark = {Rgb(0x5a4030)},
         .leg = 0.12f,
         .legRadius = 0.028f,
         .hindFoot = 0.07f,
         .length = 0.38f,
         .girth = 0.115f,
         .neck = 0.045f,
         .head = 0.09f,
         .snout = 0.005f,
         .ear = {0, 0},
         .tail = 0.02f,
         .tailRadius = 0.03f,
         .gaits = {{"HOP", kBounding, 40, 16, 1.23f, 1.6f, 0.14f}},
         .marks = Haunches,
         .horns = LongEars},
        {.file = "W_ANI_BOAR",
         .coat = {Rgb(0x6a4a38)},
         .belly = {Rgb(0x866450)},
         .dark = {Rgb(0x2e2420)},
         .leg = 0.4f,
         .legRadius = 0.06f,
         .length = 1.2f,
         .girth = 0.31f,
         .neck = -0.02f,
         .head = 0.18f,
         .snout = 0.18f,
         .ear = {0.05f, 0.14f},
         .tail = 0.2f,
         .tailRadius = 0.02f,
         .gaits = {{"TROT", kTrotting, 24, 2, 0.85f}},
         .roots = true,
         .horns = Tusks},
        {.file = "W_ANI_DEER",
         .coat = {Rgb(0xb86c34)},
         .belly = {Rgb(0xf0dcb4)},
         .dark = {Rgb(0x4a2c1c)},
         .leg = 0.66f,
         .legRadius = 0.045f,
         .length = 1.05f,
         .girth = 0.19f,
         .neck = 0.36f,
         .head = 0.1f,
         .snout = 0.1f,
         .ear = {0.035f, 0.15f},
         .tail = 0.12f,
         .tailRadius = 0.04f,
         .gaits = {{"WALK", kWalking, 20, 1, 0.69f}, {"RUN", kBounding, 38, 8, 3.1f, 1.5f}},
         .marks = Spots,
         .horns = Antlers},
        {.file = "W_ANI_WOLF",
         .coat = {Rgb(0x7c8088)},
         .belly = {Rgb(0xcac8c4)},
         .dark = {Rgb(0x34363c)},
         .leg = 0.46f,
         .legRadius = 0.045f,
         .length = 0.95f,
         .girth = 0.17f,
         .neck = 0.14f,
         .head = 0.12f,
         .snout = 0.13f,
         .ear = {0.035f, 0.12f},
         .tail = 0.46f,
         .tailRadius = 0.065f,
         .gaits = {{"WALK", kWalking, 24, 1, 1.15f}, {"RUN", kBounding, 40, 7, 3.5f, 1.6f}}},
        {.file = "W_ANI_TIGER",
         .coat = {Rgb(0xe88a2c)},
         .belly = {Rgb(0xf8ecd4)},
         .dark = {Rgb(0x2c2018)},
         .leg = 0.48f,
         .legRadius = 0.07f,
         .length = 1.45f,
         .girth = 0.23f,
         .neck = 0.1f,
         .head = 0.18f,
         .snout = 0.05f,
         .ear = {0.05f, 0.08f},
         .tail = 0.85f,
         .tailRadius = 0.035f,
         .gaits = {{"WALK", kWalking, 24, 1, 0.85f}, {"RUN", kBounding, 40, 7, 3.8f, 1.7f}},
         .marks = Stripes},
    };
}

// The game's shader gives each kind its own two colours for these.
constexpr Finish kMain{glm::vec3(1)};
constexpr Finish kDark{glm::vec3(0)};
// Used on the head alone. It differs from kMain in green and blue and from kDark in red, so the
// three can be told apart.
constexpr Finish kCrown{glm::vec3(1, 0, 0)};

/// In metres, before the game makes them larger than life.
struct BirdShape {
    std::string_view name;
    float length = 0.3f;  ///< of its body
    float span = 0.6f;    ///< from one tip of the wings to the other
    float chord = 0.1f;   ///< of a wing at its root
    float neck = 0;       ///< how far it stretches ahead
    float legs = 0;       ///< how far they trail behind
    bool darkTips = false;
};

constexpr BirdShape kBirds[] = {
    {.name = "W_BIRD_CRANE",
     .length = 0.26f,
     .span = 0.92f,
     .chord = 0.15f,
     .neck = 0.22f,
     .legs = 0.2f,
     .darkTips = true},
    {.name = "W_BIRD", .length = 0.15f, .span = 0.34f, .chord = 0.07f},
    {.name = "W_BIRD_SPARROW", .length = 0.09f, .span = 0.13f, .chord = 0.045f, .darkTips = true}};

void AddWings(const Builder& site, const BirdShape& bird) {
    const float half = bird.span / 2;
    const float elbow = 0.5f * half;
    for (const float side : {-1.0f, 1.0f}) {
        const Points inner = {{0, 0, -bird.chord / 2},
                              {side * elbow, 0, -0.62f * bird.chord},
                              {side * elbow, 0, 0.4f * bird.chord},
                              {0, 0, bird.chord / 2}};
        // Starts from the two elbow points of the inner sheet, so no gap opens where a dark tip
        // meets the wing. Change these points in both lists together.
        const Points outer = {{side * elbow, 0, -0.62f * bird.chord},
                              {side * half, 0, 0.1f * bird.chord},
                              {side * elbow, 0, 0.4f * bird.chord}};
        site.Sheet(inner, kMain);
        site.Sheet(outer, bird.darkTips ? kDark : kMain);
    }
}

Model BirdModel(const BirdShape& bird) {
    Mesh mesh;
    const Builder site(mesh);
    const float front = -bird.length / 2;
    const float back = bird.length / 2;
    // The head, neck, beak, tail and legs are sized by this too, so a longer body makes them all
    // heavier.
    const float thick = 0.17f * bird.length;
    site.Blob({.radii = {thick, thick, bird.length / 2}, .finish = kMain});
    AddWings(site, bird);

    const float head = front - bird.neck;
    // Starts inside the body, at 0.7 of the way to its front, so a bird whose neck is 0 still has
    // its head joined on.
    site.Bar({0, 0, front * 0.7f}, {0, 0.02f, head}, 0.5f * thick, kDark);
    site.Blob({.at = {0, 0.02f, head}, .radii = glm::vec3(0.55f * thick), .finish = kCrown});
    site.Bar({0, 0.015f, head}, {0, 0, head - 1.6f * thick}, 0.25f * thick, kDark);
    site.Sheet({{0, 0, back * 0.6f}, {-thick, 0, back * 1.6f}, {thick, 0, back * 1.6f}}, kDark);
    // Leaves out a bar of no length for the birds that show no legs.
    if (bird.legs > 0) {
        site.Bar({0, -0.01f, back}, {0, -0.01f, back + bird.legs}, 0.3f * thick, kDark);
    }
    return {.nodes = {{.name = std::string(bird.name), .mesh = std::move(mesh)}}};
}

}  // namespace

void WriteAnimals(Output& output) {
    // A new prop for each beast, so joints and clips don't carry over into the next file. The list
    // returned by Beasts() lives until the loop ends, which keeps the references to its rows
    // valid.
    for (const Beast& beast : Beasts()) {
        JointedProp prop;
        const Joints joints = Assemble(prop, beast);
        AddStandingClips(prop, joints, beast);
        for (const Gait& gait : beast.gaits) {
            AddGait(prop, joints, beast, gait);
        }
        output.Write("ZARN_LIFE/" + std::string(beast.file) + ".glb", prop.File());
    }
}

// The names in kBirds become the file names and the node names alike, so renaming a bird changes
// both.
void WriteBirds(Output& output) {
    for (const BirdShape& bird : kBirds) {
        output.Write("ZARN_LIFE/" + std::string(bird.name) + ".glb", ToGlb(BirdModel(bird)));
    }
}

}  // namespace Orvessa::Keepwright::Content::Models
