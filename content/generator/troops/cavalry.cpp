/*
 * Puts a rider on a horse by laying the horse's bones after the humanoid ones, so that the rider's
 * bone numbers stay good and one posture moves both. AddHorse gives a figure this joined skeleton
 * and the horse's skin, and Ride wraps a motion made for someone on foot into a clip. At a given
 * moment the clip takes the rider's pose, picks the horse's pose from the clip's name and phase,
 * and lets SolveMounted join the two. The bone numbers rest on the order in which MakeSkeleton
 * pushes the joints, and a clip from Ride suits only a figure that has the horse's bones.
 */
#include "content/generator/troops/cavalry.hpp"

#include "content/generator/kit/rig/outfit.hpp"
#include "content/generator/kit/rig/skin.hpp"
#include "core/numbers.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {
namespace {

// The horse has 14 joints: barrel, crest, then root, knee and hoof for each leg. For leg 3,
// LegRoot gives kBarrel + 11, and its hoof is kBarrel + 13, the last joint of the skeleton.
constexpr int kBarrel = kHumanoidBones;
constexpr int kCrest = kBarrel + 1;
constexpr int kLegs = 4;
constexpr Finish kChestnut{Rgb(0xa9683a)};
/// How far the saddle lifts the rider.
constexpr glm::vec3 kSeat{0, 0.21f, -0.02f};

/// Three joints each: left fore, right fore, left hind, right hind.
constexpr int LegRoot(int leg) {
    return kCrest + 1 + 3 * leg;
}

Skeleton MakeSkeleton() {
    // Humanoid() must supply exactly kHumanoidBones joints, or kBarrel would point at the wrong
    // bone.
    Skeleton skeleton = Humanoid();
    skeleton.push_back({.name = "Horse", .at = {0, 0.47f, 0}});
    skeleton.push_back({.name = "HorseCrest", .parent = kBarrel, .at = {0, 0.52f, 0.22f}});
    for (int leg = 0; leg < kLegs; ++leg) {
        const std::string name =
            std::string("Horse") + (leg < 2 ? "Fore" : "Hind") + (leg % 2 == 0 ? "L" : "R");
        const float x = leg % 2 == 0 ? -0.075f : 0.075f;
        const float z = leg < 2 ? 0.22f : -0.24f;
        // Joint places are measured in the figure's space at rest, not from the parent: the knee
        // at 0.24 is a height above the ground.
        skeleton.push_back({.name = name, .parent = kBarrel, .at = {x, 0.46f, z}});
        skeleton.push_back({.name = name + "Knee", .parent = LegRoot(leg), .at = {x, 0.24f, z}});
        skeleton.push_back(
            {.name = name + "Hoof", .parent = LegRoot(leg) + 1, .at = {x, 0.02f, z}});
    }
    return skeleton;
}

const Skeleton& Mounted() {
    // Built on the first call and shared from then on; the language lets only one thread build it
    // while others wait.
    static const Skeleton skeleton = MakeSkeleton();
    return skeleton;
}

/// With the saddle-cloth and the tail.
void AddBarrel(const Builder& barrel) {
    barrel.Sweep(
        {.path = {{0, 0.52f, -0.39f}, {0, 0.49f, -0.27f}, {0, 0.48f, 0.24f}, {0, 0.5f, 0.37f}},
         .radius = 0.15f,
         .swell = {0, 1, 1, 0},
         .sides = 6,
         .smooth = true,
         .finish = kChestnut});
    // A radius of 0.16 keeps the cloth 0.01 outside the barrel's 0.15, so the two surfaces do not
    // coincide.
    barrel.Sweep({.path = {{0, 0.49f, -0.17f}, {0, 0.485f, 0.13f}},
                  .radius = 0.16f,
                  .sides = 6,
                  .finish = kNavy});
    barrel.Sweep({.path = {{0, 0.57f, -0.34f}, {0, 0.52f, -0.47f}, {0, 0.22f, -0.5f}},
                  .radius = 0.06f,
                  .swell = {0.4f, 1, 0},
                  .sides = 3,
                  .smooth = true,
                  .finish = kBlack});
}

void AddHeadAndNeck(const Builder& crest) {
    crest.Sweep({.path = {{0, 0.5f, 0.22f}, {0, 0.8f, 0.4f}},
                 .radius = 0.125f,
                 .taper = 0.62f,
                 .sides = 5,
                 .smooth = true,
                 .finish = kChestnut});
    crest.Sweep({.path = {{0, 0.83f, 0.36f}, {0, 0.77f, 0.47f}, {0, 0.66f, 0.62f}},
                 .radius = 0.098f,
                 .swell = {0.7f, 1, 0.6f},
                 .smooth = true,
                 .capped = true,
                 .finish = kChestnut});
    crest.Sheet({{0, 0.6f, 0.13f}, {0, 0.8f, 0.2f}, {0, 0.93f, 0.38f}, {0, 0.75f, 0.38f}}, kBlack);
    // The ear and eye are given for the +x side only and mirrored for the other.
    for (const Builder& side : BothSides(crest)) {
        side.Sheet({{0.015f, 0.86f, 0.4f}, {0.05f, 0.96f, 0.39f}, {0.06f, 0.84f, 0.37f}},
                   kChestnut);
        side.Sheet({{0.072f, 0.81f, 0.46f}, {0.072f, 0.77f, 0.455f}, {0.068f, 0.775f, 0.5f}},
                   kBlack);
    }
}

// The two tubes meet at height 0.24 with the same radius, 0.038. That is also the height of the
// knee joint, so the leg bends at the seam.
void AddLeg(const Builder& limb, glm::vec3 hoof) {
    limb.Lathe({.at = hoof,
                .profile = {{0.038f, 0.24f}, {0.08f, 0.48f}},
                .sides = 4,
                .smooth = true,
                .open = true,
                .finish = kChestnut});
    limb.Lathe({.at = hoof,
                .profile = {{0.046f, 0}, {0.038f, 0.24f}},
                .sides = 4,
                .smooth = true,
                .open = true,
                .finish = kUmber});
}

Mesh HorseBody() {
    Skin skin(Detail::Rider, Mounted());
    AddBarrel(skin.On(kBarrel));
    AddHeadAndNeck(skin.On(kCrest));
    for (int leg = 0; leg < kLegs; ++leg) {
        // Dropping y from the leg's root leaves the point on the ground beneath it, from which
        // AddLeg measures its heights.
        AddLeg(skin.Limb(LegRoot(leg)), Mounted()[LegRoot(leg)].at * glm::vec3(1, 0, 1));
    }
    return skin.Bound();
}

/// The horse at one moment.
struct HorsePose {
    float rise = -0.025f;
    float pitch = 0;
    // Added to the pitch, so the neck turns by both.
    float nod = 0;
    float fallen = 0;                       ///< 1 lies on its side
    std::array<glm::vec3, kLegs> hooves{};  ///< from their rest places
};

struct Pace {
    Tread tread;
    std::array<float, kLegs> phases;
    float rocking = 0;  ///< degrees
};

// A leg's phase is how far it runs ahead in the cycle. The left hind, at 0.75, comes to the start
// of its step at phase 0.25, so the order is left fore, left hind, right fore, right hind, a
// quarter apart.
constexpr Pace kAmble{.tread = {.stride = 0.7f, .duty = 0.5f, .lift = 0.07f},
                      .phases = {0, 0.5f, 0.75f, 0.25f},
                      .rocking = 1};
// The fore hooves start their steps at 0 and 0.125 and the hind ones at 0.5 and 0.625: two close
// pairs, half a cycle apart.
constexpr Pace kGallop{.tread = {.stride = 1.6f, .duty = 0.24f, .lift = 0.17f},
                       .phases = {0, 0.875f, 0.5f, 0.375f},
                       .rocking = 6};

// The rocking peaks at phase 0.15. In a gallop the pitch is then 6 and the nod 20 degrees; half a
// cycle later they are -6 and -4. A leg's phase can pass 1, as 0.5 + 0.875 does, so Step has to
// accept more than one cycle.
HorsePose Pacing(const Pace& pace, float phase) {
    const float rock = pace.rocking * std::cos(2 * kPi * (phase - 0.15f));
    HorsePose pose{.rise = -0.055f, .pitch = rock, .nod = 8 + 2 * rock};
    for (int leg = 0; leg < kLegs; ++leg) {
        pose.hooves[leg] = Step(pace.tread, phase + pace.phases[leg]).at;
    }
    return pose;
}

// Negative pitch lifts the forehand. The two fore hooves paw, the right one a little lower, while
// the hind ones are left at zero and stay planted.
HorsePose Rearing(float height) {
    const glm::vec3 pawing = glm::vec3(0, 0.28f, 0.06f) * height;
    return {.rise = -0.025f + 0.06f * height,
            .pitch = -18 * height,
            .nod = -8 * height,
            .hooves = {pawing, pawing * 0.8f}};
}

// Offsets for a horse still upright, in leg order; the fall turns them with the rest. It lies on
// its left side, so -0.14 in x brings the upper, right-hand hooves down.
constexpr std::array<glm::vec3, kLegs> kLimpHooves{
    {{0, 0.14f, 0.3f}, {-0.14f, 0.22f, 0.04f}, {0, 0.16f, -0.3f}, {-0.14f, 0.14f, -0.14f}}};

HorsePose HorseIn(const std::string& clip, float phase) {
    if (clip == "WALK" || clip == "RUN") {
        return Pacing(clip == "RUN" ? kGallop : kAmble, phase);
    }
    if (clip == "IDLE") {
        return {.nod = 5 * std::sin(2 * kPi * phase)};
    }
    // Any other clip rears: highest at phase 0.25, down again by 0.5. HIT reaches only 0.3 of the
    // height.
    HorsePose pose = Rearing(std::sin(kPi * Clamp01(phase / 0.5f)) * (clip == "HIT" ? 0.3f : 1));
    if (clip == "DEATH") {
        // Squaring makes the fall start slowly: at phase 0.5 the horse is a quarter down, at 0.7
        // fully.
        pose.fallen = std::pow(InverseLerp(0.3f, 0.7f, phase), 2.0f);
        // Its neck and legs stretch out, or from above it would seem to stand.
        pose.nod += 42 * pose.fallen;
        for (int leg = 0; leg < kLegs; ++leg) {
            pose.hooves[leg] += kLimpHooves[leg] * pose.fallen;
        }
    }
    return pose;
}

/// The rider keeps his upper body; his legs grip the horse.
Pose Astride(Pose pose) {
    // A shift meant for someone on foot would lift or slide him out of the saddle.
    pose.shift = {0, 0, 0};
    pose.body.pitch = Clamp(pose.body.pitch, -25, 25);
    pose.right.at.x = Clamp(pose.right.at.x, 0.2f, 0.27f);
    pose.right.yaw = std::min(pose.right.yaw, 10.0f);
    pose.left = {.at = {-0.08f, 0.56f, 0.2f}, .pitch = 20};
    // In the rider's space, wide enough at 0.2 to clear the saddle-cloth's radius of 0.16.
    pose.leftFoot = {.at = {-0.2f, 0.13f, 0.07f}, .yaw = -40};
    pose.rightFoot = {.at = {0.2f, 0.13f, 0.07f}, .yaw = 40};
    return pose;
}

/// A falling horse throws its rider, who ends on the ground beside it as if he had died on foot.
Posture SolveRider(const Pose& rider, const Transform& saddle, float thrown) {
    constexpr glm::vec3 kLandsAt{-0.5f, 0, 0.05f};
    const Transform place{.at = glm::mix(saddle.at, kLandsAt, thrown),
                          .rotation = glm::slerp(saddle.rotation, glm::quat(1, 0, 0, 0), thrown)};
    // As he is thrown, the limits of the saddle fade out together with the saddle's place, so at 1
    // he has his own foot pose on the ground.
    Posture posture = Solve(Mix(Astride(rider), rider, thrown));
    for (Transform& joint : posture) {
        joint = place * joint;
    }
    return posture;
}

Posture SolveMounted(const Pose& rider, const HorsePose& horse) {
    const Skeleton& skeleton = Mounted();
    const Transform barrel{.at = skeleton[kBarrel].at + glm::vec3(0, horse.rise, 0),
                           .rotation = Turn{.pitch = horse.pitch}.Rotation()};
    // The seat is taken relative to the barrel, so the rider rises and tilts with it.
    const Transform saddle = barrel * Transform{.at = kSeat - skeleton[kBarrel].at};
    Posture posture = SolveRider(rider, saddle, horse.fallen);
    // The solved rider fills the first joints; room for the horse comes after. The barrel must be
    // set before the neck and legs that hang from it.
    posture.resize(skeleton.size());
    posture[kBarrel] = barrel;
    Attach(skeleton, posture, kCrest, Turn{.pitch = horse.pitch + horse.nod}.Rotation());
    for (int leg = 0; leg < kLegs; ++leg) {
        const bool hind = leg >= 2;
        // Hooves aim at places in the figure's space, not the barrel's, so a planted hoof stays
        // put while the body rocks. Fore legs bend forward, hind legs backward.
        Reach(skeleton, posture,
              {.root = LegRoot(leg),
               .end = {.at = skeleton[LegRoot(leg) + 2].at + horse.hooves[leg]},
               .bendToward = {0, 0, hind ? -1 : 1},
               .elbow = hind});
    }
    // Rolled by 88 degrees about the ground line, the barrel would sink to about height 0.02; the
    // lift of 0.13 brings it to about 0.15, its own radius.
    const Transform fall{.at = glm::vec3(0.6f, 0.13f, 0) * horse.fallen,
                         .rotation = Turn{.roll = 88 * horse.fallen}.Rotation()};
    // Starts at the barrel because SolveRider has already carried the rider to the ground; turning
    // him here would move him twice.
    for (int joint = kBarrel; joint < Count(posture); ++joint) {
        posture[joint] = fall * posture[joint];
    }
    return posture;
}

}  // namespace

void AddHorse(Figure& rider) {
    // The rider must be built on the plain humanoid skeleton, whose bones come first here, so his
    // body needs no new numbers.
    rider.skeleton = Mounted();
    rider.body.Append(HorseBody());
}

Clip Ride(const std::string& name, const Motion& motion) {
    Timing timing = motion.timing;
    // A clip that covers ground must do so at the horse's stride, or its hooves would slide. A
    // stride of 0 marks a clip on the spot and is kept.
    if (timing.stride > 0) {
        timing.stride = (name == "RUN" ? kGallop : kAmble).tread.stride;
    }
    // Name, motion and timing are captured by copy, so the clip may outlive the arguments. The
    // length must not be zero, since it divides the time into a phase.
    return {.name = name, .timing = timing, .at = [=](float seconds) {
                return SolveMounted(motion.at(seconds), HorseIn(name, seconds / timing.length));
            }};
}

}  // namespace Orvessa::Keepwright::Content::Models::Figures
