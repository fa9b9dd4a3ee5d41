/*
 * Builds the catalogue of troops: soldiers from a table of designs, and three siege vehicles from
 * plain meshes. Make turns a Design into a Figure by dressing the body, making the weapons and
 * deriving each motion from the stance, then adapts the motions to foot or horse. The vehicles
 * share Cart, which lays wheels and deck into the caller's mesh and returns a builder on which the
 * ram, catapult or ballista is raised. They have an empty skeleton and no clips, and OnTheField
 * goes by that skeleton when it decides whether to resize.
 */
#include "content/generator/troops/catalogue.hpp"

#include "content/generator/kit/mesh/mesh.hpp"
#include "content/generator/kit/rig/gear.hpp"
#include "content/generator/kit/rig/head.hpp"
#include "content/generator/kit/rig/moves.hpp"
#include "content/generator/kit/rig/skin.hpp"
#include "content/generator/kit/rig/weapons.hpp"
#include "content/generator/troops/cavalry.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {
using namespace Moves;
using namespace Stances;
namespace {

// ---- The siege vehicles: still meshes that face +z and stand on the origin

constexpr Finish kPlanks{Rgb(0xb5824e)};
// The height of the deck's upper face. The boards are 0.06 thick and so are placed 0.06 lower,
// while the pole and all that a cart carries start from here.
constexpr float kDeck = 0.27f;

void CartWheel(const Builder& axle) {
    constexpr float kRadius = 0.19f;
    // Lifted by its own radius, so the rim touches the ground at 0. The roll turns the lathe's
    // upward axis towards +x, which points the hub away from the cart.
    const Builder wheel = axle.At({.at = {0, kRadius, 0}, .roll = -90});
    wheel.Lathe({.profile = {{0, -0.035f}, {kRadius, -0.035f}, {kRadius, 0.035f}, {0.15f, 0.035f}},
                 .open = true,
                 .finish = kUmber});
    // Closes the opening of 0.15 that the rim's profile leaves. At 0.152 it reaches slightly into
    // the rim, so no gap shows, and it lies 0.005 behind the rim's face at 0.035.
    wheel.Disc({0, 0.03f, 0}, 0.152f, 8, kPlanks);
    wheel.Lathe({.profile = {{0.06f, 0.03f}, {0, 0.1f}}, .sides = 5, .finish = kBrass});
}

/// Four wheels under a deck of planks, with a pennant at its back. Returns the deck.
Builder Cart(Mesh& mesh, const Finish& pennant) {
    constexpr int kBoards = 5;
    const Builder ground(mesh);
    for (const Builder& side : BothSides(ground)) {
        side.Box({.at = {0.27f, 0.17f, 0},
                  .size = {0.08f, 0.12f, 1.14f},
                  .bottom = true,
                  .finish = kLeather});
        CartWheel(side.At(0.35f, 0, 0.35f));
        CartWheel(side.At(0.35f, 0, -0.35f));
    }
    for (int i = 0; i < kBoards; ++i) {
        // Centres the row on the origin: five boards give -2 to 2, hence z from -0.42 to 0.42,
        // with gaps of 0.01 between boards 0.2 long. This needs an odd count, since four would
        // give -2 to 1 and sit off centre.
        const int fromMiddle = i - kBoards / 2;
        ground.Box({.at = {0, kDeck - 0.06f, 0.21f * fromMiddle},
                    .size = {0.5f, 0.06f, 0.2f},
                    .finish = kPlanks.Shaded(i % 2 == 0 ? 1 : 0.88f)});
    }
    // The foot is at x -0.27, on the beam along one side and not on the boards, which end at 0.25.
    const Builder pole = ground.At(-0.27f, kDeck, -0.53f);
    pole.Bar({0, 0, 0}, {0, 0.85f, 0}, 0.025f, kUmber);
    pole.Sheet({{0, 0.84f, 0}, {0.22f, 0.72f, -0.16f}, {0, 0.6f, 0}}, pennant);
    // From here on height 0 is the top of the boards. The builder goes on drawing into the
    // caller's mesh, so that mesh has to outlive it.
    return ground.Above(kDeck);
}

Mesh BatteringRam() {
    constexpr int kCourses = 3;
    Mesh mesh;
    const Builder deck = Cart(mesh, kYellow);
    for (const Builder& side : BothSides(deck)) {
        for (const float z : {-0.42f, 0.42f}) {
            // Leans inwards to end just under the roof: at x 0.2 a slope of 38 degrees has dropped
            // about 0.16 from the ridge at 0.66, to 0.50, and the post stops at 0.48.
            side.Bar({0.26f, 0, z}, {0.2f, 0.48f, z}, 0.06f, kUmber);
        }
        const Builder slope = side.At({.at = {0, 0.66f, 0}, .roll = -38});
        for (int i = 0; i < kCourses; ++i) {
            // Counted from the ridge down. Courses are 0.17 wide but 0.15 apart, so neighbours
            // overlap by 0.02, and each lies 0.012 deeper than the last, so the upper one laps
            // over the lower. The shade falls from 1 to 0.8 towards the eaves.
            slope.Box({.at = {0.08f + 0.15f * i, -0.012f * i, 0},
                       .size = {0.17f, 0.035f, 1.04f},
                       .bottom = true,
                       .finish = kRed.Shaded(1 - 0.1f * i)});
        }
    }
    deck.Box({.at = {0, 0.66f, 0}, .size = {0.08f, 0.06f, 1.12f}, .finish = kBrass});
    // The pitch lays the lathe's axis along +z, so the heights in the two profiles below are
    // distances towards the front.
    const Builder log = deck.At({.at = {0, 0.22f, 0}, .pitch = 90});
    log.Lathe({.profile = {{0, -0.62f}, {0.1f, -0.62f}, {0.11f, 0.62f}},
               .open = true,
               .finish = kLeather});
    // Begins at 0.58 with a radius of 0.1, inside the log that runs on to 0.62, and so covers the
    // log's open end.
    log.Lathe({.profile = {{0.1f, 0.58f}, {0.15f, 0.6f}, {0.14f, 0.74f}, {0.07f, 0.88f}},
               .finish = kDarkIron});
    // The horns are rooted inside the iron head, and the final swell of 0 draws each one out to a
    // point.
    for (const Builder& side : BothSides(deck.At(0, 0.26f, 0.68f))) {
        side.Sweep({.path = {{0.1f, 0, 0}, {0.24f, 0.05f, 0}, {0.22f, 0.2f, 0.06f}},
                    .radius = 0.045f,
                    .swell = {1, 0.9f, 0},
                    .finish = kGold});
    }
    return mesh;
}

Mesh CatapultCart() {
    // Measured from the deck. The legs, the bosses, the axle and the arm are all placed from this
    // point, so the frame stays joined when it moves.
    constexpr glm::vec3 kPivot{0, 0.5f, 0.12f};
    Mesh mesh;
    const Builder deck = Cart(mesh, kRed);
    for (const Builder& side : BothSides(deck)) {
        for (const float z : {-0.2f, 0.46f}) {
            side.Bar({0.25f, 0, z}, kPivot + glm::vec3(0.2f, 0, 0), 0.07f, kRed);
        }
        side.Blob({.at = kPivot + glm::vec3(0.21f, 0, 0),
                   .radii = glm::vec3(0.075f),
                   .bands = 3,
                   .finish = kBrass});
    }
    deck.Bar(kPivot - glm::vec3(0.2f, 0, 0), kPivot + glm::vec3(0.2f, 0, 0), 0.05f, kDarkIron);
    // Leans the arm back over the cart. Along the arm, positive heights lead to the cup and
    // negative ones to the weight at the short end, in front of the pivot.
    const Builder arm = deck.At({.at = kPivot, .pitch = -58});
    arm.Box({.at = {0, -0.25f, 0}, .size = {0.1f, 0.95f, 0.1f}, .taper = 0.6f, .finish = kPlanks});
    arm.Box(
        {.at = {0, -0.38f, 0}, .size = {0.26f, 0.2f, 0.22f}, .bottom = true, .finish = kDarkIron});
    // Turns most of the lean back: -58 and 75 leave the cup pitched by 17 degrees, near enough to
    // level to hold its stone. It sits at 0.72, just past the arm's end at 0.7.
    const Builder cup = arm.At({.at = {0, 0.72f, 0.04f}, .pitch = 75});
    cup.Lathe(
        {.profile = {{0, -0.06f}, {0.11f, -0.03f}, {0.16f, 0.07f}}, .sides = 6, .finish = kBrass});
    cup.Blob({.at = {0, 0.12f, 0}, .radii = glm::vec3(0.125f), .roughness = 0.1f, .finish = kAsh});
    // A spare stone on the boards. Its centre is at 0.08 and its radius is 0.11, so it sinks in a
    // little and does not seem to hover.
    deck.Blob({.at = {0.08f, 0.08f, -0.4f},
               .radii = glm::vec3(0.11f),
               .roughness = 0.1f,
               .finish = kAsh});
    return mesh;
}

Mesh BallistaCart() {
    Mesh mesh;
    const Builder deck = Cart(mesh, kBlue);
    deck.Box({.size = {0.3f, 0.28f, 0.34f}, .taper = 0.5f, .finish = kUmber});
    // A pitch of 80 turns the stock's upward axis forwards, leaving it raised by 10 degrees. The
    // weapons drawn on it are the ones that foot troops hold, and they point along that axis.
    const Builder stock = deck.At({.at = {0, 0.2f, -0.3f}, .pitch = 80});
    Crossbow(stock.At({.scale = 2.5f}), kRed, kPlanks);
    // The bolt is a spear at its usual size on a crossbow enlarged 2.5 times. The stock's z axis
    // now points almost straight down, so -0.19 lifts the spear by about 0.19 to lie above the
    // stock.
    Spear(stock.At(0, 0.25f, -0.19f), kSilver, kRed);
    for (const Builder& side : BothSides(deck)) {
        RoundShield(side.At({.at = {0.17f, 0.12f, 0.5f}, .yaw = 18}), kBlue, kGold);
    }
    return mesh;
}

// Both strides are the same for every design, on foot or mounted.
constexpr float kWalkStride = 0.8f;
constexpr float kRunStride = 1.2f;

// One row of the table that Make reads. The rows name their fields, and C++ wants those names in
// the order of declaration, so moving a field here means reordering it in the rows too.
struct Design {
    const char* kind;
    const char* unit;
    Outfit outfit;
    Weapon right;
    Weapon left;
    Stance stance;
    // Needs at least one move, since Make reads the first unasked. The first becomes ATTACK and
    // the second, if there is one, ATTACK2; a third would get no clip.
    std::vector<Move> attacks;
    Timing attack;  ///< strikes as its sound is heard
    bool mounted = false;
};

// Fields that a row leaves out keep their defaults, so an archer has no entry for the right hand
// and a bandit none for the left. Strikes written over kFrameRate are counts of frames turned into
// seconds. KHIENBINH takes only the pose from kShield and leaves the rest of its stance at the
// defaults.
std::vector<Design> Designs() {
    return {
        {.kind = "SOLDIER",
         .unit = "barbarian",
         .outfit = {.coat = kRed,
                    .trim = kYellow,
                    .sash = kYellow,
                    .pieces = {{SoldierHat, kStraw, kRed}}},
         .right = {Sabre},
         .left = {RoundShield, kStraw},
         .stance = kShield,
         .attacks = {kChop, kSlash},
         .attack = {.length = 0.875f, .strike = 0.375f}},
        {.kind = "ARCHER",
         .unit = "archer",
         .outfit = {.coat = kGreen,
                    .trousers = kUmber,
                    .look = Look::Calm,
                    .pieces = {{Topknot, kBlack, kRed},
                               {Headband, kRed},
                               {Quiver, kLeather, kWhite}}},
         .left = {Bow, kLeather, kHemp},
         .stance = kBow,
         .attacks = {kLoose},
         .attack = {.length = 1.875f, .strike = 1.375f}},
        {.kind = "BANDIT",
         .unit = "santac",
         .outfit = {.cut = Cut::Vest,
                    .coat = kUmber,
                    .trim = kAsh,
                    .sash = kRed,
                    .skin = kWeathered,
                    .pieces = {{WildHair, kBlack},
                               {Headband, kWine, kWine},
                               {EyePatch, kBlack},
                               {Beard, kBlack}}},
         .right = {Axe, kSilver, kDarkIron},
         .stance = kBlade,
         .attacks = {kChop, kBackhand},
         .attack = {.length = 0.875f, .strike = 0.375f}},
        {.kind = "DAITUONG",
         .unit = "daituong",
         .outfit = {.coat = kWine,
                    .trim = kGold,
                    .sash = kGreen,
                    .pieces = {{Helmet, kGold, kRed},
                               {Tassel, kRed},
                               {Beard, kBlack},
                               {Cuirass, kGold, kRed},
                               {Pauldrons, kGold},
                               {Cape, kRed, kWine},
                               {Pennants, kYellow, kUmber}}},
         .right = {Glaive, kSilver, kGold},
         .stance = kStaff,
         .attacks = {kPoleSweep, kPoleChop},
         .attack = {.length = 1.125f, .strike = 11 / kFrameRate}},
        {.kind = "THICHKHACH",
         .unit = "thichkhach",
         .outfit = {.coat = kCharcoal,
                    .trim = kPurple,
                    .sash = kRed,
                    .trousers = kBlack,
                    .pieces = {{Hood, kCharcoal}, {Veil, kPurple}}},
         .right = {Dagger},
         .left = {Dagger},
         .stance = kTwinBlades,
         .attacks = {kSlash, kThrust},
         .attack = {.length = 16 / kFrameRate, .strike = 7 / kFrameRate}},
        {.kind = "THUONG",
         .unit = "thuongbinh",
         .outfit = {.coat = kBlue,
                    .trim = kWhite,
                    .sash = kRed,
                    .pieces = {{LeafHat, kStraw, kLeather}, {Moustache, kBlack}}},
         .right = {Spear, kSilver, kRed},
         .stance = kPole,
         .attacks = {kPoleThrust, kPoleLift},
         .attack = {.length = 1, .strike = 0.5f}},
        {.kind = "THUATSI",
         .unit = "thuatsi",
         .outfit = {.cut = Cut::Robe,
                    .coat = kPurple,
                    .trim = kYellow,
                    .sash = kYellow,
                    .look = Look::Calm,
                    .pieces = {{WingedCap, kNavy}, {Beard, kWhite}}},
         .right = {Wand, kOrange, kGold},
         .stance = kStaff,
         .attacks = {kCast},
         .attack = {.length = 0.875f, .strike = 7 / kFrameRate}},
        {.kind = "KHIENBINH",
         .unit = "khienbinh",
         .outfit = {.coat = kNavy,
                    .trim = kAsh,
                    .pieces = {{Helmet, kDarkIron, kBrass},
                               {Cuirass, kDarkIron, kBrass},
                               {Pauldrons, kDarkIron}}},
         .right = {.draw = Sword, .scale = 0.8f},
         .left = {RoundShield, kDarkIron, kGold, 1.5f},
         .stance = {.pose = kShield.pose},
         .attacks = {kBash, kThrust},
         .attack = {.length = 0.875f, .strike = 8 / kFrameRate}},
        {.kind = "PHATHANH",
         .unit = "phathanh",
         .outfit = {.cut = Cut::Vest,
                    .coat = kMoss,
                    .trim = kUmber,
                    .sash = kBlack,
                    .trousers = kUmber,
                    .skin = kWeathered,
                    .pieces = {{Headband, kWhite, kRed}, {Beard, kBlack}, {Pauldrons, kLeather}}},
         .right = {Maul, kDarkIron},
         .stance = kPole,
         .attacks = {kPoleChop, kPoleLeap},
         .attack = {.length = 1.125f, .strike = 0.5f}},
        {.kind = "NOTHU",
         .unit = "nothu",
         .outfit = {.coat = kTeal,
                    .sash = kYellow,
                    .pieces = {{Turban, kNavy, kYellow}, {Quiver, kUmber, kRed}}},
         .right = {Crossbow, kBrass, kLeather},
         .stance = kCrossbow,
         .attacks = {kShoot},
         .attack = {.length = 0.875f, .strike = 0.25f}},
        {.kind = "KYBINH",
         .unit = "kybinh",
         .outfit = {.coat = kRed,
                    .trim = kYellow,
                    .pieces = {{Helmet, kSilver}, {Tassel, kYellow}}},
         .right = {Spear, kSilver, kYellow},
         .stance = kStaff,
         .attacks = {kThrust},
         .attack = {.length = 0.875f, .strike = 0.375f},
         .mounted = true},
        {.kind = "YSU",
         .unit = "ysu",
         .outfit = {.cut = Cut::Robe,
                    .coat = kWhite,
                    .trim = kMint,
                    .sash = kTeal,
                    .skin = kFair,
                    .look = Look::Woman,
                    .pieces = {{Turban, kTeal, kMint}, {Gourd, kOrange, kRed}}},
         .right = {Wand, kMint, kGreen},
         .stance = kStaff,
         .attacks = {kInvoke},
         .attack = {.length = 1, .strike = 10 / kFrameRate}},
    };
}

// Every design gets six clips, and a seventh if it has a second attack. The motions are first made
// as for someone on foot; only the last loop turns them into clips, through Ride for a mounted
// design and Perform for the others, so a new motion needs just one entry in the list.
Figure Make(const Design& design) {
    const Stance& stance = design.stance;
    std::vector<std::pair<std::string, Motion>> motions = {
        {"IDLE", Idle(stance)},
        {"WALK", Walk(stance, kWalkStride)},
        {"RUN", Run(stance, kRunStride)},
        {"HIT", Flinch(stance)},
        {"DEATH", Death(stance)},
        {"ATTACK", Blow(stance, design.attacks[0], design.attack)}};
    if (design.attacks.size() > 1) {
        // Uses the same timing as the first attack, so both moves strike at the same moment and
        // one sound fits either.
        motions.emplace_back("ATTACK2", Blow(stance, design.attacks[1], design.attack));
    }
    Figure figure{.body = Dress(design.outfit, design.mounted ? Detail::Rider : Detail::Troop),
                  .rightWeapon = design.right.Made(),
                  .leftWeapon = design.left.Made()};
    if (design.mounted) {
        // Done once the body and weapons are in place and before any clip is added.
        AddHorse(figure);
    }
    for (const auto& [name, motion] : motions) {
        figure.clips.push_back(design.mounted ? Ride(name, motion) : Perform(name, motion));
    }
    return figure;
}

}  // namespace

// Vehicles come back at the size they were built. Figures with bones are scaled by the same
// kCommonStature as the townspeople, so the two match side by side.
Figure Troop::OnTheField() const {
    return figure.skeleton.empty() ? figure : Resized(figure, kCommonStature);
}

std::vector<Troop> Troops() {
    std::vector<Troop> troops;
    for (const Design& design : Designs()) {
        troops.push_back({design.kind, design.unit, Make(design)});
    }
    // Vehicles bypass Make. The skeleton is emptied explicitly because OnTheField takes an empty
    // one as the sign of a still mesh, which it must not resize.
    troops.push_back({"XUNGXA", "xungxa", {.skeleton = {}, .body = BatteringRam()}});
    troops.push_back({"XEBANDA", "siegecatapult", {.skeleton = {}, .body = CatapultCart()}});
    troops.push_back({"XENO", "siegeballista", {.skeleton = {}, .body = BallistaCart()}});
    return troops;
}

}  // namespace Orvessa::Keepwright::Content::Models::Figures
