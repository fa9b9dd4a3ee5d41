/*
 * Makes the clips for the townsfolk's daily life: walking, carrying, working, eating, talking and
 * hiding. Most motions set up one full pose, copy it, change the parts that move, and list the
 * poses as keys with their times. Walks, runs and idling come instead from a Stance, which holds
 * the pose that the figure keeps up meanwhile. EverydayClips calls them all and gives each motion
 * the name of its clip.
 */
#include "content/generator/town_life/town_life.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {
namespace {

constexpr float kWalkStride = 0.8f;
constexpr float kRunStride = 1.2f;
// Shorter than the plain walk's 0.8, and shared by carrying and pushing.
constexpr float kLoadedStride = 0.7f;

// The feet for work done standing. A motion gives the same pair to all its poses, so that the feet
// stay planted while the body swings.
constexpr Foot kLeftAhead{.at = {-0.1f, 0, 0.13f}, .yaw = -8};
constexpr Foot kRightBehind{.at = {0.11f, 0, -0.12f}, .yaw = 25};

constexpr Stance kAtEase{};
/// One hand steadies what lies on the shoulder.
constexpr Stance kShouldering{
    .pose = {.right = {.at = {0.2f, 0.76f, 0.12f}, .yaw = -80, .pitch = 70}}};
/// Both hands on a barrow's handles.
constexpr Stance kPushing{.pose = {.chest = {.pitch = 14},
                                   .right = {.at = {0.15f, 0.36f, 0.2f}, .pitch = 100},
                                   .left = {.at = {-0.15f, 0.36f, 0.2f}, .pitch = 100}},
                          .shielded = true};

// The keys must end at length with the pose they began with, or the figure would jump each time
// the motion starts over.
Motion Looped(float length, std::vector<Key> keys) {
    return Keyed({.length = length, .loops = true}, std::move(keys));
}

/// A pick, from over the shoulder into the ground.
Motion Dig() {
    constexpr float kLength = 1.5f;
    const Pose ready{.body = {.pitch = 8},
                     .chest = {.yaw = 24, .pitch = 10},
                     .right = {.at = {0.15f, 0.5f, 0.16f}, .yaw = -30, .pitch = 66},
                     .bothHands = 1,
                     .rightFoot = kRightBehind,
                     .leftFoot = kLeftAhead};
    // The other poses begin as copies, so both hands stay on the tool and the feet stay put.
    // Assigning a whole part, such as the chest, replaces all of it: what isn't named goes back to
    // its default instead of keeping the value from ready.
    Pose raised = ready;
    raised.body.pitch = -6;
    raised.chest = {.yaw = 34, .pitch = -10};
    raised.right = {.at = {0.17f, 0.8f, 0.12f}, .yaw = -20, .pitch = -30};
    Pose struck = ready;
    struck.shift = {0, -0.08f, 0.04f};
    struck.body.pitch = 30;
    struck.chest = {.yaw = 10, .pitch = 22};
    struck.right = {.at = {0.1f, 0.46f, 0.27f}, .yaw = -8, .pitch = 82};
    // Two keys in a row with one pose hold it: the pick waits overhead from 0.55 to 0.65 and rests
    // in the ground from 0.83 to 1.05. The blow takes 0.18 against 0.55 for the lift, which gives
    // it its weight.
    return Looped(kLength, {{0, ready},
                            {0.55f, raised},
                            {0.65f, raised},
                            {0.83f, struck, Ease::Accelerating},
                            {1.05f, struck},
                            {kLength, ready}});
}

/// A sickle low along the stalks that the left hand has gathered.
Motion Harvest() {
    constexpr float kLength = 1.7f;
    const Pose reaching{.shift = {0, -0.08f, -0.02f},
                        .body = {.pitch = 38},
                        .chest = {.yaw = 16, .pitch = 22},
                        .head = {.pitch = -20},
                        .right = {.at = {0.3f, 0.4f, 0.2f}, .yaw = 60, .pitch = 86, .twist = -90},
                        .left = {.at = {-0.12f, 0.36f, 0.3f}, .pitch = 80},
                        .rightFoot = kRightBehind,
                        .leftFoot = kLeftAhead};
    Pose cut = reaching;
    cut.chest.yaw = -18;
    // The twist is given again because this replaces the whole right hand; left out, the sickle
    // would roll over during the cut. The line above sets only the chest's yaw and so keeps its
    // pitch of 22. The left hand isn't touched and goes on holding the stalks.
    cut.right = {.at = {-0.02f, 0.38f, 0.3f}, .yaw = -50, .pitch = 90, .twist = -90};
    Pose laidAside = reaching;
    laidAside.body.pitch = 26;
    laidAside.chest = {.yaw = -24, .pitch = 8};
    laidAside.right = {.at = {0.16f, 0.46f, 0.2f}, .pitch = 80, .twist = -90};
    laidAside.left = {.at = {-0.32f, 0.44f, 0.12f}, .yaw = -40, .pitch = 80};
    return Looped(kLength, {{0, reaching},
                            {0.2f, reaching},
                            {0.5f, cut, Ease::Accelerating},
                            {0.65f, cut},
                            {1.15f, laidAside},
                            {kLength, reaching}});
}

/// A hammer onto the anvil.
Motion Hammer() {
    constexpr float kLength = 0.9f;
    const Pose raised{.body = {.pitch = 4},
                      .chest = {.yaw = 22, .pitch = -4},
                      .head = {.pitch = 14},
                      .right = {.at = {0.25f, 0.86f, 0.1f}, .pitch = -10},
                      .left = {.at = {-0.12f, 0.46f, 0.24f}, .yaw = 20, .pitch = 80},
                      .rightFoot = kRightBehind,
                      .leftFoot = kLeftAhead};
    Pose struck = raised;
    struck.shift = {0, -0.04f, 0.02f};
    struck.body.pitch = 12;
    struck.chest = {.yaw = -8, .pitch = 14};
    struck.right = {.at = {0.1f, 0.5f, 0.28f}, .pitch = 92};
    // The hammer bounces: the hand rises from 0.5 to 0.56 and falls back to the same struck pose,
    // while the body, copied from struck, stays still. The slow lift then fills the rest, from
    // 0.42 to 0.9.
    Pose rebound = struck;
    rebound.right = {.at = {0.12f, 0.56f, 0.27f}, .pitch = 74};
    return Looped(kLength, {{0, raised},
                            {0.2f, struck, Ease::Accelerating},
                            {0.32f, rebound, Ease::Slowing},
                            {0.42f, struck},
                            {kLength, raised}});
}

/// Scoops grain with both hands into a basket.
Motion Sort() {
    constexpr float kLength = 2;
    const Pose stooped{.shift = {0, -0.1f, -0.03f},
                       .body = {.pitch = 36},
                       .chest = {.yaw = 14, .pitch = 20},
                       .head = {.pitch = -10},
                       .right = {.at = {0.16f, 0.34f, 0.3f}, .yaw = -20, .pitch = 100},
                       .left = {.at = {-0.06f, 0.34f, 0.32f}, .yaw = 20, .pitch = 100},
                       .rightFoot = {.at = {0.12f, 0, -0.04f}, .yaw = 25},
                       .leftFoot = {.at = {-0.12f, 0, 0.04f}, .yaw = -20}};
    // The feet and the hips' shift stay as they were, so the figure pours by turning its chest
    // from 14 to -26 and rising a little.
    Pose poured = stooped;
    poured.body.pitch = 24;
    poured.chest = {.yaw = -26, .pitch = 10};
    poured.right = {.at = {-0.06f, 0.5f, 0.3f}, .yaw = -40, .pitch = 70};
    poured.left = {.at = {-0.24f, 0.48f, 0.24f}, .yaw = -20, .pitch = 70};
    return Looped(
        kLength,
        {{0, stooped}, {0.3f, stooped}, {1.0f, poured}, {1.3f, poured}, {kLength, stooped}});
}

// The lowest point of both PickUp and PutDown, kept in one place so that the two motions meet the
// ground alike.
Pose Stooping() {
    return {.shift = {0, -0.15f, -0.05f},
            .body = {.pitch = 46},
            .chest = {.pitch = 26},
            .head = {.pitch = -14},
            .right = {.at = {0.12f, 0.3f, 0.3f}, .yaw = -10, .pitch = 110},
            .left = {.at = {-0.12f, 0.3f, 0.3f}, .yaw = 10, .pitch = 110}};
}

/// Down to the ground, and up again with a load.
Motion PickUp() {
    constexpr float kLength = 1;
    // Plays once and ends in the pose of kShouldering, the stance in which CARRY walks, so the one
    // can follow the other without a jump. PutDown runs the other way, from that pose back to
    // standing at ease.
    return Keyed(
        {.length = kLength},
        {{0, kAtEase.pose}, {0.45f, Stooping()}, {0.6f, Stooping()}, {kLength, kShouldering.pose}});
}

Motion PutDown() {
    constexpr float kLength = 1;
    return Keyed(
        {.length = kLength},
        {{0, kShouldering.pose}, {0.45f, Stooping()}, {0.6f, Stooping()}, {kLength, kAtEase.pose}});
}

Motion Talk() {
    constexpr float kLength = 3.2f;
    const Pose listening{.head = {.yaw = -6, .pitch = 4}};
    Pose telling{.chest = {.yaw = -6},
                 .head = {.yaw = 8, .pitch = -4},
                 .right = {.at = {0.2f, 0.6f, 0.2f}, .yaw = 20, .pitch = 40}};
    Pose showing = telling;
    showing.right = {.at = {0.3f, 0.68f, 0.18f}, .yaw = 50, .pitch = 30};
    showing.left = {.at = {-0.24f, 0.56f, 0.16f}, .yaw = -40, .pitch = 50};
    // The hand goes out twice, at 0.95 and 1.8, and then the figure listens from 2.4 to the end, a
    // pause of 0.8 before it speaks again.
    return Looped(kLength, {{0, listening},
                            {0.5f, telling},
                            {0.95f, showing},
                            {1.4f, telling},
                            {1.8f, showing},
                            {2.4f, listening},
                            {kLength, listening}});
}

/// Cowers with the hands over the head.
Motion Cower() {
    constexpr float kLength = 0.5f;
    const Pose ducked{.shift = {0, -0.1f, -0.05f},
                      .body = {.pitch = 10},
                      .chest = {.pitch = 20},
                      .head = {.pitch = 18},
                      .right = {.at = {0.17f, 0.84f, 0.12f}, .yaw = -40, .pitch = 20},
                      .left = {.at = {-0.17f, 0.84f, 0.12f}, .yaw = 40, .pitch = 20}};
    // Only a small shift and a turn of the head differ from ducked. Reaching them at 0.25, halfway
    // through a loop of 0.5, makes an even, quick shiver.
    Pose trembling = ducked;
    trembling.shift.x = 0.012f;
    trembling.head.yaw = 12;
    return Looped(kLength, {{0, ducked}, {0.25f, trembling}, {kLength, ducked}});
}

/// On a low stool, with a bowl in the left hand and chopsticks in the right one.
Motion Eat() {
    constexpr float kLength = 2.4f;
    const Pose dipping{.shift = {0, -0.215f, -0.07f},
                       .body = {.pitch = 8},
                       .chest = {.pitch = 10},
                       .head = {.pitch = 14},
                       .right = {.at = {0.08f, 0.63f, 0.25f}, .yaw = -40, .pitch = 60},
                       .left = {.at = {-0.08f, 0.6f, 0.24f}, .pitch = 0},
                       .rightFoot = {.at = {0.11f, 0, 0.16f}, .yaw = 15},
                       .leftFoot = {.at = {-0.11f, 0, 0.19f}, .yaw = -15}};
    // The copy keeps the seat, the feet and the hand with the bowl still. Only the right hand
    // rises, from 0.63 to 0.8, while the head lifts from 14 to 6.
    Pose tasting = dipping;
    tasting.head.pitch = 6;
    tasting.right = {.at = {0.07f, 0.8f, 0.2f}, .yaw = -40, .pitch = 40};
    return Looped(
        kLength,
        {{0, dipping}, {0.4f, dipping}, {0.9f, tasting}, {1.4f, tasting}, {kLength, dipping}});
}

/// The back of the hand across the brow.
Motion Wipe() {
    constexpr float kLength = 2.6f;
    const Pose tired{.shift = {0, -0.02f, 0},
                     .chest = {.pitch = 8},
                     .left = {.at = {-0.17f, 0.5f, 0.06f}, .yaw = -60, .pitch = 70}};
    Pose start = tired;
    start.head = {.yaw = -12, .pitch = -6};
    start.right = {.at = {-0.07f, 0.89f, 0.17f}, .yaw = -90, .pitch = 60};
    // Copied from start, not from tired, so the head stays tipped back at -6 while it turns from
    // -12 to 12 under the hand. The keys go through start and end twice, for two strokes across
    // the brow.
    Pose end = start;
    end.head.yaw = 12;
    end.right = {.at = {0.14f, 0.9f, 0.15f}, .yaw = -80, .pitch = 50};
    return Looped(
        kLength,
        {{0, tired}, {0.5f, start}, {1.0f, end}, {1.4f, start}, {1.9f, end}, {kLength, tired}});
}

}  // namespace

std::vector<Clip> EverydayClips() {
    // Some clip names differ from the motion behind them: WORK is Sort, DROP is PutDown and SCARED
    // is Cower. Whatever plays a clip by name depends on these strings, so rename them only
    // together with their users.
    return {Perform("IDLE", Idle(kAtEase, 4)),
            Perform("WALK", Walk(kAtEase, kWalkStride)),
            Perform("RUN", Run(kAtEase, kRunStride)),
            Perform("CARRY", Walk(kShouldering, kLoadedStride)),
            Perform("WORK", Sort()),
            Perform("PICKUP", PickUp()),
            Perform("DROP", PutDown()),
            Perform("TALK", Talk()),
            Perform("SCARED", Cower()),
            Perform("WORK_PUSH", Walk(kPushing, kLoadedStride)),
            Perform("WORK_DIG", Dig()),
            Perform("WORK_HARVEST", Harvest()),
            Perform("WORK_HAMMER", Hammer()),
            Perform("WORK_EAT", Eat()),
            Perform("WORK_WIPE", Wipe())};
}

}  // namespace Orvessa::Keepwright::Content::Models::Figures
