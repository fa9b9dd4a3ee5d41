#include "content/generator/troops/catalogue.hpp"

#include "content/generator/kit/rig/face.hpp"
#include "content/generator/kit/rig/gear.hpp"
#include "content/generator/kit/rig/headgear.hpp"
#include "content/generator/kit/rig/moves.hpp"
#include "content/generator/kit/rig/resized.hpp"
#include "content/generator/kit/rig/weapons.hpp"
#include "content/generator/troops/cavalry.hpp"
#include "content/generator/troops/vehicles.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {
namespace {

using namespace Moves;
using namespace Stances;

constexpr float kWalkStride = 0.8f;
constexpr float kRunStride = 1.2f;

struct Design {
    const char* kind;
    const char* unit;
    Outfit outfit;
    Weapon right;
    Weapon left;
    Stance stance;
    std::vector<Move> attacks;
    Timing attack;  ///< strikes as its sound is heard
    bool mounted = false;
};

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
         .left = {TallShield, kRed, kGold},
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
        motions.emplace_back("ATTACK2", Blow(stance, design.attacks[1], design.attack));
    }
    Figure figure{.body = Dress(design.outfit, design.mounted ? Detail::Rider : Detail::Troop),
                  .rightWeapon = design.right.Made(),
                  .leftWeapon = design.left.Made()};
    if (design.mounted) {
        AddHorse(figure);
    }
    for (const auto& [name, motion] : motions) {
        figure.clips.push_back(design.mounted ? Ride(name, motion) : Perform(name, motion));
    }
    return figure;
}

}  // namespace

Figure Troop::OnTheField() const {
    return figure.skeleton.empty() ? figure : Resized(figure, kCommonStature);
}

std::vector<Troop> Troops() {
    std::vector<Troop> troops;
    for (const Design& design : Designs()) {
        troops.push_back({design.kind, design.unit, Make(design)});
    }
    troops.push_back({"XUNGXA", "xungxa", {.skeleton = {}, .body = BatteringRam()}});
    troops.push_back({"XEBANDA", "siegecatapult", {.skeleton = {}, .body = CatapultCart()}});
    troops.push_back({"XENO", "siegeballista", {.skeleton = {}, .body = BallistaCart()}});
    return troops;
}

}  // namespace Orvessa::Keepwright::Content::Models::Figures
