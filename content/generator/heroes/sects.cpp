/*
 * Holds the table from which the hero models are built. Schools, lineages and outfit helpers come
 * first as shared parts, and Sects() joins them into a row for each model code. SectFigure turns a
 * row's outfit and weapon into meshes and its school and lineage into clips, while WriteSect puts
 * the code into file and node names. Rows copy the shared parts, so a change to a school or
 * lineage reaches each row that names it.
 */
#include "content/generator/heroes/sects.hpp"

#include "content/generator/kit/rig/gear.hpp"
#include "content/generator/kit/rig/head.hpp"
#include "content/generator/kit/rig/moves.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {
namespace {

using namespace Moves;

// In each school the first attack becomes ATTACK and the second ATTACK2, and the skill moves are
// dealt out by position. VD has seven skills for these four moves, so 159 and 169 both get
// kBackhand. Reordering the moves changes which skill shows which.
const School kSwordplay{Stances::kBlade, {kSlash, kThrust}, {kBackhand, kCast, kWhirl, kLift}};
const School kSabreplay{Stances::kBlade, {kChop, kBackhand}, {kSlash, kWhirl, kLeap, kLift}};
// Three moves go evenly into the lineage that uses them here: TYD's six skills run through the
// list exactly twice.
const School kTwinplay{Stances::kTwinBlades, {kSlash, kBackhand}, {kWhirl, kLift, kLeap}};
// TV's timed clips take the place of both attacks and of some skills, so TN is the row that shows
// this list in full.
const School kSpearplay{
    Stances::kPole, {kPoleThrust, kPoleSweep}, {kPoleThrust, kPoleWhirl, kPoleLeap, kPoleLift}};
const School kStaffplay{
    Stances::kPole, {kPoleChop, kPoleSweep}, {kPoleLeap, kPoleWhirl, kPoleLift, kPoleThrust}};
// Stance and attacks match kStaffplay; just the skills differ. MGL's seven skills go round the
// three moves twice and end on kPoleLift.
const School kSorcery{Stances::kPole, {kPoleChop, kPoleSweep}, {kPoleLift, kPoleWhirl, kPoleLeap}};
const School kBoxing{Stances::kFists, {kPunch, kBash}, {kPush, kPunch, kWhirl}};
// ATTACK and ATTACK2 come out as the same motion. Listing kShoot twice among four skill moves
// makes every other skill a shot: of DMT's eight, 59, 66, 72 and 74.
const School kArchery{Stances::kCrossbow, {kShoot, kShoot}, {kShoot, kCast, kShoot, kPoleWhirl}};
const School kThrowing{Stances::kTwinBlades, {kThrow, kBackhand}, {kThrow, kWhirl, kBackhand}};

// The quoted prefix goes into clip names and need not match the model code: TLC's skill 29 becomes
// "SK_SL_CON_29". Ids in the first list take moves by their place, so inserting one shifts the
// moves of those after it, while appending does not. Ids in the second list all get kInvoke, in
// any order.
const Lineage kThieuLam{1, "SL_CON", {29, 31, 33, 36, 821, 822}, {25}};
const Lineage kNgaMi{2, "NM", {96, 99, 103, 837}, {98, 110, 835, 867}};
// This prefix also switches on the timed skill clips in TimedClips. Blessing 46 is among them, so
// it keeps its own timing, while 55 gets the usual one.
const Lineage kThienVuong{3, "TV", {38, 41, 50, 53, 56, 823}, {46, 55}};
// With no second list, the loop over blessings adds nothing.
const Lineage kDuongMon{4, "DM", {59, 62, 66, 69, 72, 73, 74, 830}};
const Lineage kNguDoc{5, "ND", {76, 80, 83, 86, 90, 93, 831, 833}};
const Lineage kThuyYen{6, "TY", {111, 114, 117, 120, 123, 125}, {115, 122, 839}};
const Lineage kCaiBang{7, "CB", {128, 131, 134, 137, 140, 141, 491}, {132}};
const Lineage kThienNhan{8, "TN", {143, 146, 148, 149, 151, 153, 154, 156}};
const Lineage kVoDang{9, "VD", {159, 162, 165, 167, 169, 171, 852}, {161}};
const Lineage kConLon{10, "CL", {175, 178, 181, 188, 190, 192}, {177, 191}};
const Lineage kMinhGiao{11, "MG", {194, 198, 199, 202, 205, 208, 211}, {861}};
// Both routes share this prefix, yet the hurried attack goes by the model code, so DT has it and
// DTK does not.
const Lineage kDoanThi{12, "DT", {213, 216, 223, 226, 229, 232}, {219, 230}};

// Drawing with Gauntlet does more than pick a mesh: it keeps the sect's own stance for the walk,
// straps the right grip to the fist and adds "_DTB" to the weapon's node name. NM and CB borrow
// theirs, so only DT's model holds the meshes.
constexpr Weapon kGauntlets{Gauntlet, kBrass, kSilver};
// Used by NM, NMK, TY and TYD; rows that set no stride keep the default of 0.945.
constexpr float kShortStride = 0.835f;

// Trim and sash matter beyond the plain clothes, since AtTier reuses them for the added gear. CL
// at TOP gets pauldrons with kUmber as their second finish, and a cape of kTeal with kUmber.
Outfit Robe(const Finish& coat, const Finish& trim, const Finish& sash, std::vector<Piece> pieces) {
    return {.cut = Cut::Robe,
            .coat = coat,
            .trim = trim,
            .sash = sash,
            .look = Look::Calm,
            .pieces = std::move(pieces)};
}

Outfit Tunic(const Finish& coat, const Finish& trim, const Finish& sash,
             std::vector<Piece> pieces) {
    // Cut, look, trousers and skin are left at the defaults of Outfit.
    return {.coat = coat, .trim = trim, .sash = sash, .pieces = std::move(pieces)};
}

Outfit Vest(const Finish& coat, const Finish& trim, const Finish& sash, std::vector<Piece> pieces) {
    // The fields must stay in the order in which Outfit declares them, as designated initialisers
    // require.
    return {.cut = Cut::Vest,
            .coat = coat,
            .trim = trim,
            .sash = sash,
            .trousers = kUmber,
            .skin = kWeathered,
            .pieces = std::move(pieces)};
}

}  // namespace

// Builds a new vector on each call, so a caller that keeps a reference to a row must keep the
// vector too. Codes are compared as text when clips are chosen: renaming "TV", "NM" or "DT" would
// drop their special clips or timing as well as change the file names.
std::vector<Sect> Sects() {
    // A fourth value in a weapon is its scale, which tier growth multiplies: CL's 1.15 at TOP
    // becomes 1.15 * 1.15 = 1.3225. A Helmet or Cuirass listed among the pieces keeps the finish
    // given here at LOW and takes the tier's metal from BRONZE on.
    return {
        {.code = "TLC",
         .lineage = kThieuLam,
         .outfit = Tunic(kYellow, kWine, kWine, {{Ordination, kWine}, {Beads, kUmber, kRed}}),
         .weapon = {Cudgel, kBrass, kRed},
         .school = kStaffplay},
        {.code = "NM",
         .lineage = kNgaMi,
         .outfit = Gown(kPink, kWhite, kWine, {{LongHair, kBlack}, {TwinBuns, kBlack, kWhite}}),
         .weapon = kGauntlets,
         .paired = true,
         .borrows = true,
         .school = kBoxing,
         .walkStride = kShortStride},
        {.code = "NMK",
         .lineage = kNgaMi,
         .outfit = Gown(kWhite, kPink, kPink, {{LongHair, kBlack}, {Topknot, kBlack, kPink}}),
         .weapon = {Sword},
         .school = kSwordplay,
         .walkStride = kShortStride},
        {.code = "TV",
         .lineage = kThienVuong,
         .outfit = Tunic(kRed, kYellow, kBlack,
                         {{Helmet, kDarkIron}, {Tassel, kRed}, {Cuirass, kSilver}}),
         .weapon = {Spear, kSilver, kRed},
         .school = kSpearplay,
         .walkStride = 0.834f},
        {.code = "TVC",
         .lineage = kThienVuong,
         .outfit = Tunic(
             kWine, kYellow, kBlack,
             {{Helmet, kBrass, kRed}, {Tassel, kBlack}, {Beard, kBlack}, {Cuirass, kBrass, kRed}}),
         .weapon = {Maul, kDarkIron},
         .school = kStaffplay,
         .walkStride = 0.834f},
        {.code = "DM",
         .lineage = kDuongMon,
         .outfit = Tunic(kNavy, kSilver, kTeal, {{Ponytail, kBlack, kTeal}, {Veil, kTeal}}),
         .weapon = {Darts, kSilver, kRed},
         .paired = true,
         .school = kThrowing},
        {.code = "DMT",
         .lineage = kDuongMon,
         .outfit = Tunic(kTeal, kSilver, kNavy,
                         {{Hood, kNavy}, {Veil, kCharcoal}, {Quiver, kUmber, kMint}}),
         .weapon = {Crossbow, kSilver, kLeather},
         .school = kArchery},
        {.code = "ND",
         .lineage = kNguDoc,
         .outfit = Gown(kPurple, kGreen, kGreen,
                        {{LongHair, kBlack}, {Turban, kPurple, kSilver}, {Beads, kSilver, kGreen}}),
         .weapon = {Sabre, kMint, kSilver},
         .school = kSabreplay},
        {.code = "NDC",
         .lineage = kNguDoc,
         .outfit =
             Gown(kCharcoal, kGreen, kPurple, {{LongHair, kWhite}, {Headband, kGreen, kSilver}}),
         .weapon = {Claws, kMint, kCharcoal},
         .paired = true,
         .school = kBoxing},
        {.code = "TY",
         .lineage = kThuyYen,
         .outfit = Gown(kIce, kWhite, kBlue, {{LongHair, kNavy}, {Headband, kWhite, kBlue}}),
         .weapon = {Sword, kWhite, kBlue},
         .school = kSwordplay,
         .walkStride = kShortStride},
        {.code = "TYD",
         .lineage = kThuyYen,
         .outfit = Gown(kMint, kWhite, kTeal, {{Ponytail, kNavy, kWhite}}),
         .weapon = {Sabre, kWhite, kTeal, 0.85f},
         .paired = true,
         .school = kTwinplay,
         .walkStride = kShortStride},
        {.code = "CB",
         .lineage = kCaiBang,
         .outfit = Vest(kMoss, kHemp, kRed,
                        {{WildHair, kUmber}, {Headband, kHemp, kRed}, {Gourd, kOrange, kRed}}),
         .weapon = kGauntlets,
         .paired = true,
         .borrows = true,
         .school = kBoxing,
         .walkStride = 1.587f},
        {.code = "CBC",
         .lineage = kCaiBang,
         .outfit = Vest(kLeather, kHemp, kMoss,
                        {{LeafHat, kStraw, kUmber}, {Beard, kAsh}, {Gourd, kOrange, kRed}}),
         .weapon = {Cudgel, kStraw, kGreen},
         .school = kStaffplay},
        {.code = "TN",
         .lineage = kThienNhan,
         .outfit = Tunic(kBlack, kRed, kRed, {{WildHair, kRed}, {Horns, kCharcoal}}),
         .weapon = {Spear, kOrange, kBlack},
         .school = kSpearplay},
        {.code = "TND",
         .lineage = kThienNhan,
         .outfit = Robe(kCharcoal, kOrange, kRed, {{Hood, kWine}, {Veil, kBlack}}),
         .weapon = {Glaive, kOrange, kDarkIron},
         .school = kStaffplay},
        {.code = "VD",
         .lineage = kVoDang,
         .outfit = Robe(kWhite, kNavy, kNavy, {{Topknot, kBlack, kBlue}, {Beard, kBlack}}),
         .weapon = {Sword},
         .school = kSwordplay,
         .walkStride = 0.808f},
        {.code = "VDK",
         .lineage = kVoDang,
         .outfit = Robe(kBlue, kWhite, kBlack, {{Topknot, kWhite, kNavy}, {Beard, kWhite}}),
         .weapon = {Sword, kIce, kSilver},
         .school = kSwordplay},
        {.code = "CL",
         .lineage = kConLon,
         .outfit = Robe(kStraw, kUmber, kTeal, {{PriestCap, kTeal, kGold}, {Moustache, kBlack}}),
         .weapon = {Sabre, kSilver, kTeal, 1.15f},
         .school = kSabreplay},
        {.code = "CLK",
         .lineage = kConLon,
         .outfit = Robe(kAsh, kYellow, kPurple, {{LongHair, kBlack}, {Headband, kYellow, kPurple}}),
         .weapon = {Sword, kYellow, kPurple},
         .school = kSwordplay},
        {.code = "MG",
         .lineage = kMinhGiao,
         .outfit = Tunic(kWhite, kRed, kRed, {{Turban, kRed, kGold}, {Beard, kUmber}}),
         .weapon = {Mace, kDarkIron},
         .school = kStaffplay},
        {.code = "MGL",
         .lineage = kMinhGiao,
         .outfit = Robe(kRed, kYellow, kBlack, {{LongHair, kBlack}, {Headband, kGold, kRed}}),
         .weapon = {Wand, kOrange, kBrass},
         .school = kSorcery,
         .walkStride = 1.587f},
        {.code = "DT",
         .lineage = kDoanThi,
         .outfit = Robe(kGreen, kYellow, kYellow, {{Topknot, kBlack}, {Headband, kGold, kRed}}),
         .weapon = kGauntlets,
         .paired = true,
         .school = kBoxing},
        {.code = "DTK",
         .lineage = kDoanThi,
         .outfit = Robe(kWhite, kGreen, kYellow, {{WingedCap, kBlack}}),
         .weapon = {Sword, kSilver, kGreen},
         .school = kSwordplay},
    };
}

}  // namespace Orvessa::Keepwright::Content::Models::Figures
