/*
 * Tables of the poses a figure fights in: stances to rest in, and moves of wind-up, strike and
 * follow-through. Blow turns one of each into keys, so the tables say where the body goes while a
 * Timing says when. Small builders fill in what related poses share: Coil and Lunge for free
 * hands, PoleCoil and PoleLunge for a shaft, Archer for a bow. Some moves borrow poses or hands
 * from earlier ones, so a change there shows in several blows, and the order of definition
 * matters. Positions are in model units with x to the figure's right, y up and z ahead; angles are
 * in degrees.
 */
#include "content/generator/kit/rig/moves.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {

namespace Stances {

// Shared by the blade, shield and twin stances, so moving it moves the resting hand of all three.
constexpr Hand kBladeHand{.at = {0.23f, 0.5f, 0.12f}, .yaw = 60, .pitch = 34, .twist = 45};

constexpr Stance kBlade{.pose = {.right = kBladeHand}};
// The flag makes Blow put this left hand into all three poses of a move, and cuts the left arm's
// swing in a gait to a quarter.
constexpr Stance kShield{
    .pose = {.right = kBladeHand, .left = {.at = {-0.19f, 0.52f, 0.17f}, .yaw = -22, .pitch = 0}},
    .shielded = true};
// The left hand mirrors the right one: x, yaw and twist change sign, while height, reach and pitch
// stay.
constexpr Stance kTwinBlades{
    .pose = {.right = kBladeHand,
             .left = {.at = {-0.23f, 0.5f, 0.12f}, .yaw = -60, .pitch = 34, .twist = -45}}};
constexpr Hand kLeadingHand{.at = {0.24f, 0.5f, 0.1f}, .yaw = 16, .pitch = 50};
constexpr Stance kMarch{.pose = {.right = kLeadingHand}};
constexpr Stance kCharge{
    .pose = {.right = kLeadingHand, .left = {.at = {-0.24f, 0.5f, 0.1f}, .yaw = -16, .pitch = 50}}};
// Leaves the left hand unset, as bothHands puts it on the shaft. The chest's yaw survives in a
// gait, where the stride's own turn is added to it.
constexpr Stance kPole{.pose = {.chest = {.yaw = 14},
                                .right = {.at = {0.13f, 0.47f, 0.11f}, .yaw = -62, .pitch = 58},
                                .bothHands = 1}};
constexpr Stance kStaff{
    .pose = {.right = {.at = {0.29f, 0.56f, 0.11f}, .yaw = 45, .pitch = 9, .twist = 45}}};
constexpr Stance kBow{.pose = {.left = {.at = {-0.24f, 0.52f, 0.12f}, .yaw = -40, .pitch = 14}}};
constexpr Stance kCrossbow{.pose = {.chest = {.yaw = 16},
                                    .right = {.at = {0.1f, 0.52f, 0.14f}, .yaw = -30, .pitch = 76},
                                    .bothHands = 1}};
// The guard is uneven: the left hand is higher and 0.1 further ahead, and the chest is turned to
// match. The lowered shift shows at rest and between blows, but a gait replaces it.
constexpr Stance kFists{.pose = {.shift = {0, -0.03f, 0},
                                 .chest = {.yaw = 14},
                                 .right = {.at = {0.19f, 0.55f, 0.12f}, .pitch = 15},
                                 .left = {.at = {-0.16f, 0.61f, 0.22f}, .pitch = 0}}};

}  // namespace Stances

namespace Moves {
namespace {

// Shifts of the body for the three depths of a blow: drawn back, stepping in, and sunk into the
// follow-through. Going from kCoiled to kLunging carries the body 0.12 ahead.
constexpr glm::vec3 kCoiled{0.01f, -0.03f, -0.04f};
constexpr glm::vec3 kLunging{0, -0.06f, 0.08f};
constexpr glm::vec3 kDeep{0, -0.09f, 0.1f};
// The height of 0 matters: Keyed then sees a step along the ground and adds its own small arc.
// Strike and follow-through share this place, so the foot stays planted between them.
constexpr Foot kStepIn{.at = {-0.105f, 0, 0.21f}, .yaw = -10};
// The tucked feet carry their height themselves, and Keyed adds no arc on the way to or from them.
constexpr Foot kRightTucked{.at = {0.09f, 0.2f, -0.08f}, .yaw = 20, .heel = 35};
constexpr Foot kLeftTucked{.at = {-0.09f, 0.25f, 0.1f}, .yaw = -10, .heel = 15};
constexpr Hand kLeftAhead{.at = {-0.14f, 0.65f, 0.24f}, .pitch = 10};
constexpr Hand kLeftBack{.at = {-0.29f, 0.56f, -0.1f}, .yaw = -70, .pitch = 70};
constexpr Hand kRightAtHip{.at = {0.21f, 0.52f, -0.03f}, .yaw = 15, .pitch = 55};

/// A pose that has stepped in behind its right hand.
constexpr Pose Lunge(glm::vec3 shift, Turn chest, Hand right, Hand left = kLeftBack) {
    return {.shift = shift,
            .body = {.pitch = 6},
            .chest = chest,
            .right = right,
            .left = left,
            .leftFoot = kStepIn};
}

/// A pose that has drawn back for a blow.
constexpr Pose Coil(Turn chest, Hand right, Hand left = kLeftAhead) {
    return {.shift = kCoiled, .body = {.pitch = -4}, .chest = chest, .right = right, .left = left};
}

/// The pose with both hands on a shaft.
constexpr Pose Gripping(Pose pose, Hand right) {
    pose.right = right;
    pose.bothHands = 1;
    return pose;
}

/// The chest turns `sideOn` degrees further than the body, and the head keeps to the foe.
constexpr Pose PoleCoil(Turn body, float sideOn, Hand right) {
    return Gripping({.shift = kCoiled,
                     .body = body,
                     .chest = {.yaw = sideOn},
                     .head = {.yaw = -0.7f * body.yaw}},
                    right);
}

// Starts from PoleCoil to get the same head and grip, then overrides the shift and plants the left
// foot. Unlike Lunge it adds no pitch of its own; the caller gives it in `body`.
constexpr Pose PoleLunge(glm::vec3 shift, Turn body, float sideOn, Hand right) {
    Pose pose = PoleCoil(body, sideOn, right);
    pose.shift = shift;
    pose.leftFoot = kStepIn;
    return pose;
}

/// Side-on behind a bow at arm's length.
constexpr Pose Archer(Hand right, float bowPitch) {
    return {.chest = {.yaw = 62},
            .head = {.yaw = 12},
            .right = right,
            .left = {.at = {-0.05f, 0.73f, 0.45f}, .pitch = bowPitch}};
}

}  // namespace

// The hand falls from 0.93 to 0.74 and then 0.52, while its pitch goes from -62 through 56 to 106.
// The larger part of that turn, 118 degrees, lies before the strike.
constexpr Move kChop{
    .windUp =
        Coil({.yaw = 28, .pitch = -12}, {.at = {0.23f, 0.93f, 0.03f}, .yaw = -10, .pitch = -62}),
    .strike = Lunge(kLunging, {.yaw = -14, .pitch = 6}, {.at = {0.12f, 0.74f, 0.22f}, .pitch = 56}),
    .follow = Lunge(kDeep, {.yaw = -26, .pitch = 22},
                    {.at = {0.02f, 0.52f, 0.29f}, .yaw = -16, .pitch = 106})};

// A level cut from the right to the left: yaw runs 128, 8, -92. The twist is the same in all three
// poses, so the blade does not roll on its way.
constexpr Move kSlash{
    .windUp =
        Coil({.yaw = 48}, {.at = {0.35f, 0.7f, -0.08f}, .yaw = 128, .pitch = 62, .twist = -90}),
    .strike = Lunge(kLunging, {.yaw = -12},
                    {.at = {0.14f, 0.67f, 0.33f}, .yaw = 8, .pitch = 80, .twist = -90}),
    .follow = Lunge(kDeep, {.yaw = -50, .pitch = 10},
                    {.at = {-0.12f, 0.6f, 0.26f}, .yaw = -92, .pitch = 88, .twist = -90})};

// The slash the other way, with yaw from -118 to 92 and the opposite twist. The left hand also
// swaps its usual places, back in the wind-up and ahead at the end, to balance the chest.
constexpr Move kBackhand{
    .windUp = Coil({.yaw = -48},
                   {.at = {-0.1f, 0.68f, 0.2f}, .yaw = -118, .pitch = 68, .twist = 90}, kLeftBack),
    .strike = Lunge(kLunging, {.yaw = -6},
                    {.at = {0.12f, 0.68f, 0.33f}, .yaw = -6, .pitch = 80, .twist = 90}),
    .follow = Lunge(kDeep, {.yaw = 38},
                    {.at = {0.4f, 0.68f, 0.08f}, .yaw = 92, .pitch = 78, .twist = 90}, kLeftAhead)};

// Rises from 0.48 to 0.92 with the hand turned over by a twist of 180. The follow-through has its
// own shift, since kDeep would sink the body while the blade goes up.
constexpr Move kLift{
    .windUp = Coil({.yaw = 36, .pitch = 16},
                   {.at = {0.27f, 0.48f, 0}, .yaw = 70, .pitch = 108, .twist = 180}),
    .strike = Lunge(kLunging, {.yaw = -8}, {.at = {0.12f, 0.68f, 0.3f}, .pitch = 66, .twist = 180}),
    .follow = Lunge({0, -0.02f, 0.08f}, {.yaw = -20, .pitch = -16},
                    {.at = {0.14f, 0.92f, 0.2f}, .pitch = 2, .twist = 180})};

// The pitch stays between 80 and 86, so the point keeps its line while the hand goes 0.47 ahead.
// The strike already uses kDeep, and the follow-through adds just 0.03 of reach.
constexpr Move kThrust{
    .windUp = Coil({.yaw = 42}, {.at = {0.18f, 0.57f, -0.12f}, .yaw = -8, .pitch = 86}),
    .strike = Lunge(kDeep, {.yaw = -8, .pitch = 10}, {.at = {0.07f, 0.65f, 0.35f}, .pitch = 80}),
    .follow = Lunge({0, -0.1f, 0.12f}, {.yaw = -14, .pitch = 14},
                    {.at = {0.06f, 0.65f, 0.38f}, .pitch = 80})};

constexpr Hand kRightOut{.at = {0.44f, 0.7f, 0.1f}, .yaw = 75, .pitch = 86, .twist = -90};
// Not a full mirror of kRightOut: the twist keeps its sign, and the hand is a little further back.
constexpr Hand kLeftOut{.at = {-0.44f, 0.7f, 0}, .yaw = -90, .pitch = 86, .twist = -90};
// Crouches, spins in the air with both feet tucked, and lands in a crouch. The spin must end on a
// whole turn: Blow keeps the last value through the recovery, and at -360 the figure faces as it
// did in the stance.
constexpr Move kWhirl{
    .windUp = {.shift = {0, -0.11f, 0},
               .chest = {.yaw = 55, .pitch = 12},
               .right = {.at = {0.3f, 0.62f, -0.14f}, .yaw = 140, .pitch = 80, .twist = -90},
               .left = kLeftAhead},
    .strike = {.shift = {0, 0.12f, 0},
               .right = kRightOut,
               .left = kLeftOut,
               .rightFoot = kRightTucked,
               .leftFoot = kLeftTucked,
               .spin = -170},
    .follow = {.shift = {0, -0.1f, 0},
               .chest = {.yaw = -20, .pitch = 10},
               .right = kRightOut,
               .left = kLeftOut,
               .spin = -360}};

// The wind-up is already in the air, and Blow holds it there for a moment before the strike. The
// body then drops from 0.2 to -0.14 while the hand swings through 160 degrees of pitch.
constexpr Move kLeap{.windUp = {.shift = {0, 0.2f, 0.02f},
                                .chest = {.yaw = 14, .pitch = -18},
                                .right = {.at = {0.21f, 0.96f, 0.04f}, .pitch = -60},
                                .left = {.at = {-0.24f, 0.9f, 0.08f}, .pitch = -30},
                                .rightFoot = kRightTucked,
                                .leftFoot = kLeftTucked},
                     .strike = Lunge({0, -0.14f, 0.1f}, {.yaw = -14, .pitch = 26},
                                     {.at = {0.05f, 0.55f, 0.32f}, .pitch = 100}),
                     .follow = Lunge({0, -0.17f, 0.1f}, {.yaw = -18, .pitch = 32},
                                     {.at = {0.05f, 0.5f, 0.32f}, .pitch = 102})};

// The left hand does the work, going from 0.04 to 0.36 ahead as the chest turns 66 degrees behind
// it. The right one stays at the hip throughout.
constexpr Move kBash{.windUp = Coil({.yaw = -34}, kRightAtHip,
                                    {.at = {-0.21f, 0.58f, 0.04f}, .yaw = -35, .pitch = 0}),
                     .strike = Lunge(kLunging, {.yaw = 32}, kRightAtHip,
                                     {.at = {-0.06f, 0.66f, 0.36f}, .pitch = -8}),
                     .follow = Lunge(kDeep, {.yaw = 38, .pitch = 8}, kRightAtHip,
                                     {.at = {-0.05f, 0.66f, 0.4f}, .pitch = -8})};

constexpr Hand kLeftAtHip{.at = {-0.19f, 0.52f, -0.02f}, .pitch = 30};
// Right and left hands trade places: one shoots from -0.12 to 0.39 ahead while the other is pulled
// from 0.24 back to the hip. The chest turns 80 degrees between them.
constexpr Move kPunch{
    .windUp = Coil({.yaw = 44}, {.at = {0.2f, 0.58f, -0.12f}, .pitch = 10}),
    .strike = Lunge(kLunging, {.yaw = -36}, {.at = {0.06f, 0.7f, 0.39f}, .pitch = -8}, kLeftAtHip),
    .follow = Lunge(kDeep, {.yaw = -44, .pitch = 8}, {.at = {0.04f, 0.7f, 0.43f}, .pitch = -8},
                    kLeftAtHip)};

// Differs from the punch in its wind-up alone, so changes to kPunch's strike or follow-through
// show here too. The shift of 0.04 to the right puts the weight over the foot that still stands.
constexpr Move kCrane{.windUp = {.shift = {0.04f, 0, -0.06f},
                                 .body = {.pitch = -8},
                                 .chest = {.yaw = 48, .pitch = -6},
                                 .right = {.at = {0.34f, 0.92f, -0.12f}, .yaw = 50, .pitch = 10},
                                 .left = {.at = {-0.2f, 0.74f, 0.3f}, .pitch = 0},
                                 .leftFoot = kLeftTucked},
                      .strike = kPunch.strike,
                      .follow = kPunch.follow};

// Both hands gather on the right side, where the left one crosses the middle to an x of 0.1, then
// go out as mirror images.
constexpr Move kPush{
    .windUp = Coil({.yaw = 50}, {.at = {0.22f, 0.55f, -0.06f}, .pitch = 20},
                   {.at = {0.1f, 0.6f, 0.12f}, .pitch = 20}),
    .strike = Lunge(kLunging, {.pitch = 6}, {.at = {0.08f, 0.7f, 0.32f}, .pitch = 10},
                    {.at = {-0.08f, 0.7f, 0.32f}, .pitch = 10}),
    .follow = Lunge(kDeep, {.pitch = 12}, {.at = {0.09f, 0.7f, 0.36f}, .pitch = 10},
                    {.at = {-0.09f, 0.7f, 0.36f}, .pitch = 10})};

// Strike and follow-through share one shift, so the body stays in place and just the chest and
// hand carry on after the missile has left.
constexpr Move kCast{
    .windUp = Coil({.yaw = 30, .pitch = -10}, {.at = {0.29f, 0.84f, 0}, .pitch = -22}),
    .strike = Lunge(kLunging, {.yaw = -20}, {.at = {0.14f, 0.73f, 0.33f}, .pitch = 42}),
    .follow =
        Lunge(kLunging, {.yaw = -26, .pitch = 8}, {.at = {0.12f, 0.69f, 0.36f}, .pitch = 54})};

// Uses neither Coil nor Lunge, because the figure stays on its spot: it bows with hands together,
// then straightens and opens them upwards. The head pitches the same way as the chest in each
// pose.
constexpr Move kInvoke{.windUp = {.shift = {0, -0.09f, 0},
                                  .chest = {.pitch = 16},
                                  .head = {.pitch = 18},
                                  .right = {.at = {0.09f, 0.6f, 0.21f}, .yaw = 40, .pitch = 20},
                                  .left = {.at = {-0.05f, 0.62f, 0.21f}, .yaw = -40, .pitch = 20}},
                       .strike = {.chest = {.pitch = -10},
                                  .head = {.pitch = -16},
                                  .right = {.at = {0.27f, 0.96f, 0.08f}, .yaw = 60, .pitch = 8},
                                  .left = {.at = {-0.27f, 0.96f, 0.08f}, .yaw = -60, .pitch = 8}},
                       .follow = {.chest = {.pitch = -14},
                                  .head = {.pitch = -22},
                                  .right = {.at = {0.33f, 0.95f, 0.04f}, .yaw = 80, .pitch = 14},
                                  .left = {.at = {-0.33f, 0.95f, 0.04f}, .yaw = -80, .pitch = 14}}};

// Goes over the shoulder like the chop, but starts further back and ends across the body, at an x
// of -0.03.
constexpr Move kThrow{
    .windUp = Coil({.yaw = 52, .pitch = -8}, {.at = {0.26f, 0.86f, -0.16f}, .pitch = -30}),
    .strike = Lunge(kLunging, {.yaw = -26}, {.at = {0.13f, 0.78f, 0.35f}, .pitch = 62}),
    .follow = Lunge(kDeep, {.yaw = -44, .pitch = 18},
                    {.at = {-0.03f, 0.55f, 0.33f}, .yaw = -30, .pitch = 110})};

// The wind-up already holds the string back, and the strike draws it 0.04 further. The hand flies
// back after the strike, once the missile is gone, and the bow tips from -4 to 14.
constexpr Move kLoose{.windUp = Archer({.at = {0.05f, 0.75f, 0.1f}, .pitch = 0}, -4),
                      .strike = Archer({.at = {0.07f, 0.75f, 0.06f}, .pitch = 0}, -4),
                      .follow = Archer({.at = {0.24f, 0.79f, -0.18f}, .pitch = -25}, 14)};

constexpr Pose kAiming{.shift = {0, -0.04f, 0.01f},
                       .chest = {.yaw = 28},
                       .head = {.pitch = 6},
                       .right = {.at = {0.06f, 0.68f, 0.19f}, .pitch = 90},
                       .bothHands = 1};
// Wind-up and strike are the same pose, so the aim is still until the shot. The recoil comes
// wholly in the follow-through, which moves the body back by 0.05 and tips the weapon from 90 to
// 72.
constexpr Move kShoot{.windUp = kAiming,
                      .strike = kAiming,
                      .follow = {.shift = kCoiled,
                                 .body = {.pitch = -7},
                                 .chest = {.yaw = 32},
                                 .right = {.at = {0.07f, 0.7f, 0.165f}, .pitch = 72},
                                 .bothHands = 1}};

// Grips for a shaft that several moves share: raised over the shoulder, brought down ahead, and
// swept across the body.
constexpr Hand kShouldered{.at = {0.19f, 0.72f, 0.16f}, .yaw = -30, .pitch = -38};
constexpr Hand kPoleDown{.at = {0.18f, 0.54f, 0.15f}, .yaw = -16, .pitch = 88};
constexpr Hand kPoleAcross{.at = {0.15f, 0.6f, 0.19f}, .yaw = -66, .pitch = 86, .twist = -90};

// The chest stays 40 degrees side-on throughout, so the force comes from the body's pitch, -8 to
// 16, and from the shaft, which turns from -38 to 88.
constexpr Move kPoleChop{
    .windUp = PoleCoil({.pitch = -8}, 40, kShouldered),
    .strike = PoleLunge(kLunging, {.pitch = 8}, 40,
                        {.at = {0.17f, 0.63f, 0.18f}, .yaw = -16, .pitch = 58}),
    .follow = PoleLunge(kDeep, {.pitch = 16}, 40, kPoleDown)};

// Body and chest unwind together: their yaws add up to 103 degrees, then 55, then -13. The steady
// twist keeps the blade level, as in kSlash.
constexpr Move kPoleSweep{
    .windUp = PoleCoil({.yaw = 48}, 55,
                       {.at = {0.2f, 0.58f, -0.02f}, .yaw = 4, .pitch = 72, .twist = -90}),
    .strike = PoleLunge(kLunging, {.yaw = 20, .pitch = 6}, 35,
                        {.at = {0.17f, 0.59f, 0.17f}, .yaw = -22, .pitch = 78, .twist = -90}),
    .follow = PoleLunge(kDeep, {.yaw = -18, .pitch = 6}, 5, kPoleAcross)};

// The upward cut for a shaft: its pitch falls from 104 to 24 with the hand turned over. The body
// goes from leaning ahead to leaning back, and the last shift rises with it.
constexpr Move kPoleLift{
    .windUp = PoleCoil({.yaw = 24, .pitch = 8}, 50,
                       {.at = {0.2f, 0.56f, 0}, .yaw = -4, .pitch = 104, .twist = 180}),
    .strike = PoleLunge(kLunging, {.pitch = 4}, 40,
                        {.at = {0.17f, 0.6f, 0.17f}, .yaw = -16, .pitch = 64, .twist = 180}),
    .follow = PoleLunge({0, -0.02f, 0.08f}, {.pitch = -8}, 30,
                        {.at = {0.17f, 0.68f, 0.2f}, .yaw = -16, .pitch = 24, .twist = 180})};

// The hand goes 0.35 ahead by the strike while `sideOn` falls from 58 to 36, so the turning chest
// adds to the reach.
constexpr Move kPoleThrust{
    .windUp = PoleCoil({.yaw = 10, .pitch = -4}, 58,
                       {.at = {0.21f, 0.55f, -0.13f}, .yaw = -14, .pitch = 86}),
    .strike = PoleLunge(kDeep, {.yaw = 12, .pitch = 12}, 36,
                        {.at = {0.14f, 0.62f, 0.22f}, .yaw = -18, .pitch = 74}),
    .follow = PoleLunge({0, -0.1f, 0.13f}, {.yaw = 12, .pitch = 16}, 32,
                        {.at = {0.13f, 0.63f, 0.25f}, .yaw = -18, .pitch = 70})};

// Takes the jump and spin from kWhirl and changes just the grip, so the whole turn that Blow
// relies on is set there. The hands keep a twist of -90 from wind-up to end.
constexpr Move kPoleWhirl{.windUp = PoleCoil({.yaw = 48, .pitch = 8}, 55, kPoleSweep.windUp.right),
                          .strike = Gripping(kWhirl.strike, kPoleAcross),
                          .follow = Gripping(kWhirl.follow, kPoleAcross)};

// Jumps with kLeap's wind-up and lands with the same two shifts, written out again here, so a
// change to one landing needs the other. The grip is the same in the last two poses; after the
// strike the body just sinks and leans a little more.
constexpr Move kPoleLeap{.windUp = Gripping(kLeap.windUp, kShouldered),
                         .strike = PoleLunge({0, -0.14f, 0.1f}, {.pitch = 14}, 40, kPoleDown),
                         .follow = PoleLunge({0, -0.17f, 0.1f}, {.pitch = 18}, 40, kPoleDown)};

}  // namespace Moves

}  // namespace Orvessa::Keepwright::Content::Models::Figures
