/*
 * Builds the dragon's rigged model at two levels of detail, and a separate golden head with no
 * bones, and writes them as GLB files. The rigged one starts from a skeleton of joints along the z
 * axis; the spine, head, jaw and legs are then shaped around those same positions, bound to bones
 * and merged. Bones are known by index alone, so the enum, the name table and the order in which
 * joints are added must agree. The whole is turned over only at the end, once every part is bound.
 * The golden head reuses the skull, face, mane and jaw shapes, adds a neck of its own and
 * recolours the result.
 */
#include <array>

#include "content/generator/effects/models.hpp"
#include "content/generator/kit/mesh/builder.hpp"
#include "content/generator/kit/mesh/model.hpp"
#include "content/generator/kit/rig/figure.hpp"

namespace Orvessa::Keepwright::Content {
namespace {

using namespace Models;

// Metres. It is modelled along the z axis, with its nose ahead.
constexpr int kSegments = 13;       // from the nose to the tip of the tail
constexpr float kSegment = 0.268f;  // between two joints of the body
constexpr float kTip = 0.5f;        // behind the last one
// Joints lie at whole multiples of `kSegment` from the root: the head's at 0.804 ahead, the last
// of the tail at 2.144 behind. Skeleton, body, crest and binding all measure from these two, so a
// change here moves them together.
constexpr float kFirstJoint = 3 * kSegment;
constexpr float kLastJoint = -8 * kSegment;
constexpr float kHeadRaised = 22.4f;  // degrees

constexpr Finish kBack{Rgb(0xd8361c)};
constexpr Finish kBelly{Rgb(0xf6c45a)};
constexpr Finish kStripe{Rgb(0xa81e18)};
constexpr Finish kFlame{Rgb(0xff9a24)};
constexpr Finish kFlameTip{Rgb(0xffd860)};
constexpr Finish kHorn{Rgb(0xfff0c8)};
constexpr Finish kEye{Rgb(0xfffae0)};
constexpr Finish kMaw{Rgb(0x5a0c10)};

// ---- Bones

/// In the order of `kBoneNames`.
enum DragonBone {
    Root,
    Neck0,
    Neck1,
    Neck2,
    HeadBone,
    Jaw,
    Tail0,
    // Leaves indices for the nine tail bones, of which only the first is named. That puts the legs
    // at 15 to 18 and makes `kBoneCount` 19.
    Legs = Tail0 + 9,
    kBoneCount = Legs + 4
};
constexpr std::array<std::string_view, kBoneCount> kBoneNames{
    "ROOT",  "NECK0", "NECK1", "NECK2", "HEAD",  "JAW",    "TAIL0",  "TAIL1",  "TAIL2", "TAIL3",
    "TAIL4", "TAIL5", "TAIL6", "TAIL7", "TAIL8", "LEG_FL", "LEG_FR", "LEG_HL", "LEG_HR"};

struct Leg {
    // This is the parent of the leg's joint. Each leg lies between its parent's joint and the next
    // one: `Tail0 + 1` is at z = -0.268 and the one after at -0.536, with the front legs at -0.4.
    int bone = 0;  ///< of the body
    float side = 1;
    float z = 0;
};
constexpr Leg kLegs[] = {
    {Tail0 + 1, -1, -0.4f}, {Tail0 + 1, 1, -0.4f}, {Tail0 + 5, -1, -1.5f}, {Tail0 + 5, 1, -1.5f}};
constexpr glm::vec3 kHip{0.13f, -0.06f, 0};

/// Which bone moves a segment, counted from the nose.
int BoneOfSegment(int segment) {
    // Segments run from the nose backwards but neck bones are numbered from the body outwards,
    // hence the reversed order. Segment 4 is then `Tail0`, and segment 12, the last, is `Tail0 +
    // 8`.
    constexpr int kHeadAndNeck[] = {HeadBone, Neck2, Neck1, Neck0};
    return segment < 4 ? kHeadAndNeck[segment] : Tail0 + segment - 4;
}

// A joint's index is its place in the vector, and its name is looked up by that index, so the
// calls to `add` must follow the order of `DragonBone`. Positions are measured from the model's
// origin, not from the parent.
Figures::Skeleton MakeSkeleton() {
    Figures::Skeleton skeleton;
    const auto add = [&](std::optional<int> parent, glm::vec3 at) {
        skeleton.push_back(
            {.name = std::string(kBoneNames[skeleton.size()]), .parent = parent, .at = at});
    };
    add({}, glm::vec3(0));
    for (int neck = 0; neck < 4; ++neck) {
        // With the root at index 0, the joint added just before has the index `neck`, which makes
        // it the parent. The fourth pass adds `HeadBone`, at three segments, which is
        // `kFirstJoint`.
        add(neck, {0, 0, kSegment * neck});
    }
    add(HeadBone, {0, 0, kFirstJoint + 0.12f});
    for (int tail = 0; tail < 9; ++tail) {
        // The first tail joint hangs from the root and shares the origin with `Neck0`, so neck and
        // tail bend apart from each other. The later ones chain on to the one before.
        add(tail == 0 ? Root : Tail0 + tail - 1, {0, 0, -kSegment * tail});
    }
    for (const Leg& leg : kLegs) {
        add(leg.bone, {leg.side * kHip.x, kHip.y, leg.z});
    }
    return skeleton;
}

// Overwrites the binding of every vertex in the mesh, so it must run on a part before that part is
// merged with others.
void BindTo(Mesh& mesh, int bone) {
    for (SubMesh& part : mesh.subMeshes) {
        for (Vertex& vertex : part.vertices) {
            vertex.binding = {.bone = bone};
        }
    }
}

/// Bends smoothly from one segment to the next.
void BindToSpine(Mesh& mesh) {
    for (SubMesh& part : mesh.subMeshes) {
        for (Vertex& vertex : part.vertices) {
            // The added half puts an even blend right at each joint: at z = 0, place is 3.5, half
            // `Neck0` and half `Tail0`. Midway between two joints a vertex follows one bone alone.
            // The clamp holds whatever lies beyond the ends, such as the tuft of the tail, to the
            // outermost bone.
            const float place = glm::clamp((kFirstJoint - vertex.position.z) / kSegment + 0.5f,
                                           0.0f, kSegments - 1.0f);
            // Stops at the last but one, so that `segment + 1` is still a bone of the spine. At
            // the tip, place is 12 and segment 11, which gives a weight of 1 to the last tail
            // bone; segment 12 would reach into the legs.
            const int segment = std::min(static_cast<int>(place), kSegments - 2);
            vertex.binding = {.bone = BoneOfSegment(segment),
                              .other = BoneOfSegment(segment + 1),
                              .towardOther = place - segment};
        }
    }
}

// ---- Shapes

/// How thick it is at a place of its body, 0 at the neck to 1 at the tip of its tail.
float Thickness(float share) {
    // The sine swells from 0.105 at the neck to 0.195 at a third of the way, and is back at 0.105
    // by two thirds, where `min` holds it. From 0.45 on, the second line narrows that towards 0.02
    // at the tip.
    const float chest = 0.105f + 0.09f * std::sin(glm::pi<float>() * std::min(share * 1.5f, 1.0f));
    return glm::mix(chest, 0.02f, glm::smoothstep(0.45f, 1.0f, share));
}

/// Golden plates below, an orange flank, and stripes above. `ring` is the way from one ring of
/// corners to the next.
void PaintBody(Mesh& body, float ring) {
    constexpr Finish kPlateEdge{Rgb(0xc8742c)};
    for (Vertex& vertex : body.subMeshes.front().vertices) {
        // Counts rings from the first joint, so the colours alternate from ring to ring. Corners
        // ahead of that joint can give -1, whose remainder is -1 in C++, so the test is against 0
        // and not for 1.
        const bool isDark = std::lround((kFirstJoint - vertex.position.z) / ring) % 2 != 0;
        const glm::vec3 below = isDark ? kPlateEdge.colour : kBelly.colour;
        const glm::vec3 above = isDark ? kStripe.colour : kBack.colour;
        // The normal tells belly from back: corners that face steeply down are plates, those that
        // face slightly down are flank, and the rest is back. It needs the body upright, as it is
        // before `DragonFile` turns it over.
        const float height = vertex.normal.y;
        vertex.colour = height < -0.6f ? below : height < -0.2f ? kFlame.colour : above;
    }
}

Mesh Body(int rings, int sides) {
    const float front = kFirstJoint + 0.08f;
    const float back = kLastJoint - kTip;
    // With a radius of 1, each swell is itself the thickness in metres.
    SweepShape tube{.radius = 1, .sides = sides, .smooth = true, .finish = kBack};
    for (int i = 0; i <= rings; ++i) {
        const float share = static_cast<float>(i) / rings;
        tube.path.emplace_back(0, 0, glm::mix(front, back, share));
        tube.swell.push_back(Thickness(share));
    }
    Mesh body;
    Builder(body).Sweep(tube);
    // Needs the same spacing as the path above: 3.528 m over 46 rings is about 0.077 m. With
    // another value the stripes would drift away from the rings of corners.
    PaintBody(body, (front - back) / rings);
    return body;
}

/// A tongue of flame that leans back from its root.
void AddPlume(const Builder& on, glm::vec3 root, glm::vec3 tip, float width) {
    const glm::vec3 along(0, 0, width / 2);
    // The middle lies a little ahead of the straight line from root to tip, which gives the plume
    // its backward curve. Both sheets use the same two corners there, so they join without a gap.
    const glm::vec3 middle = glm::mix(root, tip, 0.55f) + glm::vec3(0, 0, 0.2f * width);
    on.Sheet({root - along, middle - along * 0.9f, middle + along * 0.9f, root + along}, kFlame);
    on.Sheet({middle - along * 0.9f, tip, middle + along * 0.9f}, kFlameTip);
}

Mesh Crest(int plumes) {
    Mesh crest;
    const float length = kFirstJoint - kLastJoint + kTip;
    for (int i = 0; i < plumes; ++i) {
        // The half centres each plume in its own stretch of the back. With 17 plumes the shares
        // run from about 0.03 to 0.97, and the heights fall from about 0.25 to 0.12.
        const float share = (i + 0.5f) / plumes;
        const float z = kFirstJoint - share * length;
        const float height = 0.12f + 0.13f * (1 - share);
        // At 0.7 of the thickness the root is sunk into the back, so no gap shows where the round
        // body falls away beneath it.
        const float root = 0.7f * Thickness(share);
        AddPlume(Builder(crest), {0, root, z}, {0, root + height, z - 0.2f},
                 0.9f * length / plumes);
    }
    // The tuft at its end.
    for (const float rise : {0.22f, 0.02f, -0.2f}) {
        // Three plumes spring from one point just inside the tip, and fan upwards, nearly straight
        // back and downwards.
        AddPlume(Builder(crest), {0, 0, kLastJoint - kTip + 0.1f},
                 {0, rise, kLastJoint - kTip - 0.3f}, 0.2f);
    }
    return crest;
}

/// With the neck's end at the origin.
void AddSkull(const Builder& on) {
    on.Blob(
        {.at = {0, 0.05f, 0.16f}, .radii = {0.15f, 0.13f, 0.2f}, .smooth = true, .finish = kBack});
    on.Sweep({.path = {{0, 0.05f, 0.24f}, {0, 0.03f, 0.42f}, {0, 0.05f, 0.55f}},
              .radius = 0.1f,
              .swell = {1, 0.75f, 0.85f},
              .sides = 6,
              .smooth = true,
              .capped = true,
              .finish = kBack});
    // The inside of the mouth belongs to the skull and not to `LowerJaw`, so it stays with the
    // head when the jaw swings away from it.
    on.Sweep({.path = {{0, -0.03f, 0.22f}, {0, -0.03f, 0.5f}},
              .radius = 0.06f,
              .sides = 4,
              .capped = true,
              .finish = kMaw});
}

void AddFace(const Builder& on) {
    for (const float side : {-1.0f, 1.0f}) {
        // Mirrors x alone, so one set of numbers serves both halves of the face.
        const auto at = [side](float x, float y, float z) { return glm::vec3(side * x, y, z); };
        on.Blob({.at = at(0.1f, 0.12f, 0.27f), .radii = glm::vec3(0.04f), .finish = kEye});
        on.Blob({.at = at(0.05f, 0.11f, 0.53f), .radii = glm::vec3(0.04f), .finish = kFlame});
        on.Sweep(
            {.path = {at(0.06f, 0.14f, 0.12f), at(0.11f, 0.32f, -0.04f), at(0.14f, 0.38f, -0.3f)},
             .radius = 0.04f,
             .taper = 0.3f,
             .finish = kHorn});
        on.Sweep({.path = {at(0.11f, 0.3f, -0.02f), at(0.16f, 0.48f, 0.02f)},
                  .radius = 0.03f,
                  .taper = 0.3f,
                  .finish = kHorn});
        on.Sweep({.path = {at(0.07f, 0.03f, 0.52f), at(0.22f, 0.1f, 0.62f), at(0.34f, 0.12f, 0.4f),
                           at(0.4f, 0.2f, 0.12f)},
                  .radius = 0.018f,
                  .taper = 0.4f,
                  .sides = 3,
                  .finish = kFlameTip});
    }
}

/// Flames all around the back of the head.
void AddMane(const Builder& on, int plumes) {
    for (int i = 0; i < plumes; ++i) {
        // Spreads the plumes from -130 to 130 degrees, where 0 is straight up, and leaves the
        // throat free. Nine plumes stand 32.5 degrees apart, five 65. There must be at least two,
        // since the divisor is one less than their number.
        const float angle = glm::radians(-130 + 260.0f * i / (plumes - 1));
        const glm::vec3 outward(std::sin(angle), std::cos(angle), 0);
        AddPlume(on, outward * 0.1f + glm::vec3(0, 0.02f, 0.06f),
                 outward * 0.27f + glm::vec3(0, 0.02f, -0.32f), 0.2f);
    }
}

Mesh LowerJaw() {
    Mesh jaw;
    const Builder on(jaw);
    on.Sweep({.path = {{0, -0.07f, 0.12f}, {0, -0.13f, 0.3f}, {0, -0.16f, 0.48f}},
              .radius = 0.07f,
              .swell = {1, 0.8f, 0.5f},
              .sides = 5,
              .smooth = true,
              .capped = true,
              .finish = kBelly});
    AddPlume(on, {0, -0.16f, 0.42f}, {0, -0.34f, 0.26f}, 0.12f);
    return jaw;
}

Mesh LegShape(const Leg& leg) {
    Mesh shape;
    // Uses the same z as the leg's joint in `MakeSkeleton`, so that the leg swings about its upper
    // end.
    const Builder on = Builder(shape).At(0, 0, leg.z);
    const auto at = [&leg](float x, float y, float z) { return glm::vec3(leg.side * x, y, z); };
    on.Sweep({.path = {at(0.1f, -0.03f, 0), at(0.24f, -0.14f, -0.12f), at(0.24f, -0.3f, 0.03f)},
              .radius = 0.06f,
              .swell = {1.2f, 0.8f, 0.6f},
              .sides = 5,
              .smooth = true,
              .finish = kBack});
    for (const float spread : {-0.07f, 0.0f, 0.07f}) {
        on.Sweep({.path = {at(0.24f, -0.3f, 0.03f), at(0.24f + spread, -0.34f, 0.14f),
                           at(0.24f + spread, -0.41f, 0.17f)},
                  .radius = 0.025f,
                  .taper = 0.4f,
                  .sides = 3,
                  .finish = kHorn});
    }
    return shape;
}

struct Detail {
    int rings;
    // Corners around the body; `crest` and `mane` are numbers of plumes.
    int sides;
    int crest;
    int mane;
};
constexpr Detail kFull{.rings = 46, .sides = 12, .crest = 17, .mane = 9};
constexpr Detail kSimple{.rings = 20, .sides = 5, .crest = 9, .mane = 5};

Mesh WholeDragon(const Detail& detail) {
    Mesh spine = Body(detail.rings, detail.sides);
    // The crest joins the body before the binding, so its plumes bend along with the back they
    // stand on.
    Builder(spine).Add(Crest(detail.crest));
    BindToSpine(spine);

    // Head and jaw share this placement, which keeps them fitted together. A negative pitch lifts
    // the nose, as it points along +z.
    const Placement neckEnd{.at = {0, 0, kFirstJoint}, .pitch = -kHeadRaised};
    Mesh head;
    const Builder onHead = Builder(head).At(neckEnd);
    AddSkull(onHead);
    AddFace(onHead);
    AddMane(onHead, detail.mane);
    BindTo(head, HeadBone);
    Mesh jaw;
    Builder(jaw).At(neckEnd).Add(LowerJaw());
    BindTo(jaw, Jaw);

    Mesh whole;
    const Builder dragon(whole);
    for (const Mesh& part : {spine, head, jaw}) {
        dragon.Add(part);
    }
    for (int leg = 0; leg < 4; ++leg) {
        Mesh shape = LegShape(kLegs[leg]);
        // `kLegs` is in the order of the leg bones, so one index serves for both.
        BindTo(shape, Legs + leg);
        dragon.Add(shape);
    }
    return whole;
}

/// Scaled, with a fin of flames. It is mostly seen from behind, as it flies away from its hero.
void AddNeck(const Builder& on) {
    const Points spine{{0, 0.05f, 0.2f},    {0, 0.06f, 0.02f},   {0, 0.02f, -0.16f},
                       {0, -0.07f, -0.34f}, {0, -0.15f, -0.54f}, {0, -0.18f, -0.76f}};
    // Kept apart from the sweep because the scales below need the same radii to lie on the surface
    // of the neck.
    constexpr float kSwell[] = {0.9f, 1.05f, 1.1f, 1.15f, 1.1f, 1};
    on.Sweep({.path = spine,
              .radius = 0.13f,
              .swell = {std::begin(kSwell), std::end(kSwell)},
              .sides = 12,
              .smooth = true,
              .finish = kBack});
    constexpr int kScales = 9;
    for (std::size_t i = 1; i + 1 < spine.size(); ++i) {
        // `way` points back along the neck and `up` stands square to it, so each row of scales
        // follows the bend of the neck.
        const glm::vec3 way = glm::normalize(spine[i + 1] - spine[i]);
        const glm::vec3 up = glm::cross(glm::vec3(1, 0, 0), way);
        const float radius = 0.13f * kSwell[i];
        // Rows of scales, which overlap like tiles
        for (int scale = 0; scale < kScales; ++scale) {
            // The nine scales are 200/9, about 22 degrees, apart over the top and sides. Odd rows
            // are shifted by half of that, so their scales sit between those of their neighbours.
            const float turn =
                glm::radians(-100 + 200.0f * (scale + (i % 2 == 0 ? 0.0f : 0.5f)) / kScales);
            // `around` is in radians and `lift` is the height above the skin. The lift grows from
            // 0.008 at a scale's root to 0.024 at its point, so the rear edge stands proud.
            const auto at = [&](float along, float around, float lift) {
                return spine[i] + along * way +
                       (radius + lift) * (std::sin(turn + around) * glm::vec3(1, 0, 0) +
                                          std::cos(turn + around) * up);
            };
            on.Sheet({at(-0.02f, -0.17f, 0.008f), at(0.1f, -0.13f, 0.016f), at(0.17f, 0, 0.024f),
                      at(0.1f, 0.13f, 0.016f), at(-0.02f, 0.17f, 0.008f)},
                     i % 2 == 0 ? kFlameTip : Finish{Rgb(0xffc040)});
        }
        AddPlume(on, spine[i] + radius * up, spine[i] + (radius + 0.22f) * up + 0.2f * way, 0.2f);
    }
}

/// All of gold, and alone: its neck ends in light. It faces -z.
Bytes GoldenHead() {
    constexpr glm::vec3 kDeepGold = Rgb(0xb8500c);
    constexpr glm::vec3 kPaleGold = Rgb(0xffe488);
    Mesh head;
    const Builder on = Builder(head).At({.yaw = 180});
    AddSkull(on);
    AddFace(on);
    AddMane(on, kFull.mane);
    AddNeck(on);
    on.Add(LowerJaw());
    // Runs once all parts are in, so that jaw and neck are gilded as well. The weights add up to
    // 1, so white gives a light of 1; squaring it keeps the middle tones deep, as 0.5 becomes
    // 0.25.
    for (Vertex& vertex : head.subMeshes.front().vertices) {
        const float light = glm::dot(vertex.colour, glm::vec3(0.3f, 0.6f, 0.1f));
        vertex.colour = glm::mix(kDeepGold, kPaleGold, light * light);
        // The half turn has put the neck on +z, where it ends at 0.76. `clear` is 0 up to 0.4 and
        // rises to 1 at that end.
        vertex.clear = glm::smoothstep(0.4f, 0.76f, vertex.position.z);
    }
    return ToGlb("TV_DRAGON_HEAD", head);
}

// ---- Flight

/// Its legs row, and its jaw opens and closes. The game bends its spine.
Animation Flight() {
    // Sixteen steps over 0.8 s match 20 frames a second. There are 17 keys, as the last repeats
    // the first to close the loop.
    constexpr int kSteps = 16;
    constexpr float kSeconds = 0.8f;
    Animation flight{.name = "FLY", .length = kSeconds, .frameRate = 20, .loops = true};
    const auto swing = [&flight](int bone, float middle, float degrees, float phase) {
        Track track{.node = bone};
        for (int step = 0; step <= kSteps; ++step) {
            const float turn = 2 * glm::pi<float>() * (static_cast<float>(step) / kSteps + phase);
            track.rotations.push_back(
                Placement{.pitch = middle + degrees * std::sin(turn)}.Rotation());
        }
        flight.tracks.push_back(std::move(track));
    };
    // The jaw swings between -18 and 2 degrees. In the overturned model the belly is on +y, so
    // negative pitch, which moves the nose towards +y, is what opens it.
    swing(Jaw, /*middle=*/-8, /*degrees=*/10, 0);
    for (int leg = 0; leg < 4; ++leg) {
        // Legs on a diagonal move together, the first with the fourth, and the other two half a
        // turn later.
        swing(Legs + leg, /*middle=*/0, /*degrees=*/28, leg == 0 || leg == 3 ? 0.0f : 0.5f);
    }
    return flight;
}

/// On its back, as the game wants it: its flight turns it over.
Bytes DragonFile(const Detail& detail) {
    const Placement onItsBack{.roll = 180};
    Figures::Skeleton skeleton = MakeSkeleton();
    for (Figures::Joint& joint : skeleton) {
        // Does to the joints what a roll of 180 degrees does to the mesh: x and y change sign and
        // z stays. The two must match, or the bones would lie away from the parts they move. The
        // bindings hold bone indices and so are unaffected.
        joint.at *= glm::vec3(-1, -1, 1);
    }
    Mesh body;
    Builder(body).At(onItsBack).Add(WholeDragon(detail));
    Model model = Figures::Rigged(skeleton);
    Figures::AddSkin(model, "DRAGON", body);
    model.animations.push_back(Flight());
    return ToGlb(model);
}

}  // namespace

void WriteDragons(Output& output) {
    output.Write("ZARN_BENCH/CB_DRAGON/CB_DRAGON.glb", DragonFile(kFull));
    output.Write("ZARN_BENCH/CB_DRAGON_LOD/CB_DRAGON_LOD.glb", DragonFile(kSimple));
    // The colours are on the vertices, so the texture is plain white.
    Figures::WriteWhiteTexture(output, "ZARN_BENCH/CB_DRAGON/CB_DRAGON_basecolor");
    output.Write("ZARN_VFX3D/TV_DRAGON_HEAD.glb", GoldenHead());
    Figures::WriteWhiteTexture(output, "ZARN_VFX3D/TV_DRAGON_HEAD_basecolor");
}

}  // namespace Orvessa::Keepwright::Content
