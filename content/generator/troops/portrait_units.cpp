// The units without a figure of their own, as the players of a village pageant would show them.

#include "content/generator/kit/rig/gear.hpp"
#include "content/generator/kit/rig/head.hpp"
#include "content/generator/kit/rig/moves.hpp"
#include "content/generator/kit/rig/weapons.hpp"
#include "content/generator/troops/catalogue.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {
namespace {

// One row of the tables below. Rows are filled by position and unpacked by position in Seat, so
// the order of the fields matters to both.
struct Sitter {
    // Points at a string literal, which lives as long as the program; Seat copies it into the
    // troop's own string.
    const char* unit;
    Outfit outfit;
    // Left as {} for a unit with empty hands, such as the healer. Seat still calls Made on it and
    // gives it the blade stance.
    Weapon weapon;
};

/// A horned and winged spirit.
Outfit Winged(const Finish& hide, const Finish& wings, const Finish& horns) {
    // The wing colour also serves the coat and the hair, and the hide is the second colour of the
    // wings. The dragon, given kRed, kWine and kGold, has red skin, wine coat, hair and wings, and
    // gold horns and trim.
    return {.cut = Cut::Vest,
            .coat = wings,
            .trim = horns,
            .skin = hide,
            .pieces = {{WildHair, wings}, {Horns, horns}, {Wings, wings, hide}}};
}

/// A giant of rock, ice or fur.
Outfit Brute(const Finish& hide, const Finish& crust) {
    // Two colours do for the whole figure: the crust covers coat, trim, hair and beard, while the
    // hide is the skin and the second colour of the pauldrons. The yeti is thus ash skin under
    // white.
    return {.cut = Cut::Vest,
            .coat = crust,
            .trim = crust,
            .skin = hide,
            .pieces = {{WildHair, crust}, {Pauldrons, crust, hide}, {Beard, crust}}};
}

// The first string of a row ends up in the icon's file name, so "goblin" becomes
// Icons/unit_goblin.png. It must differ from that of the other rows and of the troops with a
// figure, or two units would write the same picture.
std::vector<Sitter> Sitters() {
    // A field that a row leaves out keeps the default of Outfit or Weapon. The miner names no cut
    // and no trim, the balloon no look. A change to those defaults therefore alters many portraits
    // at once.
    return {
        {"goblin",
         {.cut = Cut::Vest,
          .coat = kLeather,
          .skin = kGreen,
          .pieces = {{Turban, kUmber, kYellow}}},
         {Dagger}},
        {"healer",
         {.cut = Cut::Robe,
          .coat = kWhite,
          .trim = kGold,
          .skin = kFair,
          .look = Look::Woman,
          .pieces = {{LongHair, kBlack}, {Crown, kGold, kMint}, {Streamer, kMint}}},
         {}},
        {"wallbreaker",
         {.cut = Cut::Vest,
          .coat = kCharcoal,
          .pieces = {{ShortHair, kBlack}, {Headband, kOrange}}},
         {Bomb, kBlack, kOrange}},
        {"giant", Brute(kTan, kLeather), {Gauntlet, kLeather}},
        {"miner",
         {.coat = kUmber,
          .look = Look::Calm,
          .pieces = {{SoldierHat, kDarkIron, kYellow}, {Moustache, kBlack}}},
         {Axe, kDarkIron}},
        {"balloon",
         {.coat = kOrange, .pieces = {{Turban, kLeather, kRed}, {Pennants, kRed, kUmber}}},
         {Bomb, kRed, kYellow}},
        {"wizard",
         {.cut = Cut::Robe,
          .coat = kBlue,
          .trim = kGold,
          .pieces = {{Hood, kBlue}, {Beard, kBlack}}},
         {Wand, kOrange}},
        {"dragon", Winged(kRed, kWine, kGold), {Claws, kGold, kRed}},
        {"pekka",
         {.coat = kNavy,
          .pieces = {{Helmet, kDarkIron, kSilver},
                     {Veil, kDarkIron},
                     {Tassel, kIce},
                     {Cuirass, kDarkIron, kIce},
                     {Pauldrons, kDarkIron, kSilver}}},
         {GreatSabre}},
        {"babydragon", Winged(kMint, kGreen, kYellow), {}},
        {"electrodragon", Winged(kIce, kBlue, kWhite), {Claws, kWhite, kBlue}},
        {"yeti", Brute(kAsh, kWhite), {}},
        {"dragonrider",
         {.coat = kWine, .pieces = {{Helmet, kBrass, kRed}, {Wings, kOrange, kUmber}}},
         {Spear, kSilver, kRed}},
        {"electrotitan",
         {.coat = kNavy,
          .trim = kIce,
          .look = Look::Woman,
          .pieces = {{Ponytail, kWhite, kIce}, {Pauldrons, kGold, kIce}}},
         {Maul, kIce, kGold}},
        {"minion", Winged(kBlue, kNavy, kAsh), {}},
        {"hogrider",
         {.cut = Cut::Vest,
          .coat = kLeather,
          .skin = kWeathered,
          .pieces = {{Topknot, kBlack, kRed}, {Beads, kWhite, kRed}}},
         {Mace, kDarkIron}},
        {"valkyrie",
         {.coat = kRed,
          .skin = kFair,
          .look = Look::Woman,
          .pieces = {{LongHair, kBlack}, {Turban, kYellow}, {Cuirass, kBrass}}},
         {Axe}},
        {"golem", Brute(kAsh, kCharcoal), {Gauntlet, kAsh, kCharcoal}},
        {"witch",
         {.cut = Cut::Robe,
          .coat = kBlack,
          .trim = kPurple,
          .skin = kFair,
          .look = Look::Woman,
          .pieces = {{LongHair, kWhite}, {Crown, kPurple, kMint}}},
         {Wand, kPurple, kWhite}},
        {"lavahound", Winged(kCharcoal, kOrange, kRed), {Claws, kOrange, kCharcoal}},
        {"bowler", Brute(kWeathered, kMoss), {Bomb, kAsh, kAsh, 1.3f}},
        {"icegolem", Brute(kIce, kWhite), {Gauntlet, kIce, kWhite}},
        {"headhunter",
         {.coat = kWine,
          .look = Look::Woman,
          .pieces = {{LeafHat, kCharcoal, kRed}, {Veil, kBlack}}},
         {Darts, kSilver, kRed}},
        {"skeleton",
         {.cut = Cut::Vest,
          .coat = kCharcoal,
          .skin = kWhite,
          .pieces = {{SoldierHat, kMoss, kAsh}, {EyePatch, kBlack}}},
         {Sabre, kAsh}},
        {"bat", Winged(kPurple, kBlack, kPurple), {}},
        {"chuongmon",
         {.cut = Cut::Robe,
          .coat = kYellow,
          .trim = kRed,
          .sash = kRed,
          .look = Look::Calm,
          .pieces = {{Topknot, kWhite}, {Beard, kWhite}, {Mantle, kRed}}},
         {Sword, kSilver, kGold}},
    };
}

/// Each is named by the key of its general.
std::vector<Sitter> GeneralSitters() {
    // These names go into the zarn_face_ and zarn_hero_ pictures instead of a unit icon, so they
    // need to be unlike only one another. Since the file name is made from the key as it stands,
    // changing its spelling here moves the picture.
    return {
        {"velmorin",
         {.coat = kRed,
          .trim = kGold,
          .look = Look::Calm,
          .pieces = {{Helmet, kBrass, kRed}, {Beard, kBlack}, {Cuirass, kBrass}, {Mantle, kRed}}},
         {Sword, kSilver, kGold}},
        {"dastrel",
         {.cut = Cut::Vest,
          .coat = kBlue,
          .trim = kIce,
          .skin = kWeathered,
          .pieces = {{Topknot, kBlack, kIce}, {Headband, kIce}}},
         {Dagger}},
        {"corvanti",
         {.coat = kOrange,
          .trim = kGold,
          .pieces = {{Helmet, kDarkIron, kGold},
                     {Tassel, kOrange},
                     {Cuirass, kDarkIron, kGold},
                     {Pauldrons, kDarkIron, kGold}}},
         {Mace, kDarkIron}},
        {"seloune",
         {.coat = kPurple,
          .trim = kGold,
          .skin = kFair,
          .look = Look::Woman,
          .pieces = {{LongHair, kBlack}, {Turban, kGold}, {Cuirass, kBrass}, {Mantle, kPurple}}},
         {Sword, kSilver, kPurple}},
    };
}

// Turns rows into troops in the same order. The kind stays empty, which is what later keeps a unit
// from getting a model and sheets.
std::vector<Troop> Seat(const std::vector<Sitter>& sitters) {
    std::vector<Troop> units;
    // Bound by reference, so outfits and their lists of pieces are not copied for each row.
    for (const auto& [unit, outfit, weapon] : sitters) {
        // The choice goes by the function that draws the weapon, not by its size. The wizard's
        // Wand and the dragonrider's Spear take the staff stance; the GreatSabre and the Maul are
        // held like a blade. A new long weapon has to be added here.
        const bool isLong = weapon.draw == Wand || weapon.draw == Spear;
        // The body is dressed at Hero detail because it is seen only in pictures. IDLE is the
        // single clip, and the pictures pose it at time 0; asking for WALK or ATTACK would find
        // nothing. The skeleton is left to the default of Figure, and its size later decides
        // between a bust and a full picture for the icon.
        units.push_back({.unit = unit,
                         .figure = {.body = Dress(outfit, Detail::Hero),
                                    .rightWeapon = weapon.Made(),
                                    .clips = {Perform("IDLE", Idle(isLong ? Stances::kStaff
                                                                          : Stances::kBlade))}}});
    }
    return units;
}

}  // namespace

// Builds all the figures anew at every call, so callers should keep the result.
std::vector<Troop> PortraitOnlyUnits() {
    return Seat(Sitters());
}

// Kept apart from the units above because their pictures have other names and sizes.
std::vector<Troop> Generals() {
    return Seat(GeneralSitters());
}

}  // namespace Orvessa::Keepwright::Content::Models::Figures
