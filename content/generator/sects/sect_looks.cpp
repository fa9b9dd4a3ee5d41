/*
 * Holds the looks of twelve sects as plain data. Each row has the prefix of its asset names, its
 * colour, the motif of its seal and its skills, each with an id, a motif and, where one is given,
 * a reach. GenerateSects works from such a table: prefix and id together name the icon and the
 * manual, the colour paints them, and the place of a row gives the sect its number.
 */
#include "content/generator/sects/sect_looks.hpp"

#include "content/generator/sects/skill_motifs.hpp"

namespace Orvessa::Keepwright::Content::Paint {

// The names of motifs and reaches are brought in inside the function, which keeps the rows short
// and the namespace free of them. Out there Area would clash with the function that makes a shape
// from a path; in here it means the reach.
std::vector<SectLook> SectLooks() {
    using namespace Motif;
    using enum Reach;
    // New sects belong at the end: the third row is S03 in the names of its seal, and a row put in
    // before it would shift that number. Ids need to differ only within a sect, as 902 is in every
    // one. A motif may come twice: DAO_24 and DAO_1241 both have a crescent, and their icons
    // differ only by the marks for Path and Area.
    return {
        {"SKILL_SL_", Hex(0xc8862a), Bell(), {{"DAO_21", Sabre()}, {"DAO_24", Crescent(), Path}, {"DAO_1241", Crescent(), Area}, {"DAO_26", Lotus(), Self}, {"DAO_27", Sabre(), Path}, {"DAO_820", Flame(), Self}, {"CON_29", Staff()}, {"CON_25", Shield(), Self}, {"CON_33", Volley(Staff())}, {"CON_31", Waves(), Area}, {"CON_822", Palm()}, {"CON_821", Cup(), Area}, {"CON_36", Staff(), Area}, {"DAO_22", Bell(), Passive}, {"902", Sun(), Aura}}},
        {"SKILL_NM_", Hex(0x3c8fd0), Lotus(), {{"96", Palm()}, {"103", Blade()}, {"98", Plus(), Self}, {"99", Snowflake(), Area}, {"867", Drop(), Self}, {"835", Sun(), Self}, {"837", Volley(Blade()), Area}, {"110", Lotus(), Self}, {"901", Leaf(), Passive}, {"902", Lotus(), Aura}}},
        {"SKILL_TV_", Hex(0xa8702e), Spear(), {{"38", Volley(Lance())}, {"50", Mace()}, {"41", Lance(), Path}, {"53", Mace(), Fan}, {"46", Banner(), Self}, {"55", Bell(), Self}, {"823", Bolt(), Area}, {"56", Mace(), Path}, {"901", Shield(), Passive}, {"902", Banner(), Aura}}},
        {"SKILL_DM_", Hex(0x3f8f5a), Dart(), {{"72", Dart()}, {"59", Dart(), Path}, {"69", Skull(), Area}, {"62", Net(), Area}, {"73", Lock(), Area}, {"66", Volley(Dart()), Fan}, {"74", Volley(Dart()), Area}, {"830", Skull()}, {"901", Eye(), Passive}, {"902", Cloud(), Aura}}},
        {"SKILL_ND_", Hex(0x7a4aa8), Snake(), {{"76", Sabre()}, {"86", Palm()}, {"80", Skull(), Fan}, {"93", Wind(), Path}, {"83", Crescent(), Path}, {"90", Drop(), Area}, {"831", Cloud(), Area}, {"833", Skull()}, {"901", Scroll(), Passive}, {"902", Snake(), Aura}}},
        {"SKILL_TY_", Hex(0x2fa5ad), Snowflake(), {{"111", Wind(), Path}, {"120", Lotus(), Path}, {"115", Steps(), Self}, {"122", Shield(), Self}, {"114", Waves(), Fan}, {"123", Snowflake(), Area}, {"839", Egret(), Self}, {"117", Blade(), Path}, {"125", Snowflake(), Path}, {"901", Cloud(), Passive}, {"902", Snowflake(), Aura}}},
        {"SKILL_CB_", Hex(0xc0622a), Palm(), {{"128", Palm()}, {"137", Staff()}, {"131", Flame()}, {"140", Volley(Staff())}, {"132", Steps(), Self}, {"491", Flame(), Area}, {"134", Palm(), Area}, {"141", Staff(), Area}, {"901", Cup(), Passive}, {"902", Banner(), Aura}}},
        {"SKILL_TN_", Hex(0xb42c2c), Flame(), {{"143", Lance()}, {"151", Flame()}, {"146", Flame(), Area}, {"153", Flame(), Path}, {"148", Bell(), Area}, {"154", Skull(), Area}, {"149", Lance(), Area}, {"156", FivePointStar(), Area}, {"901", Eye(), Passive}, {"902", Flame(), Aura}}},
        {"SKILL_VD_", Hex(0x4a62b4), TwoForces(), {{"159", Bolt()}, {"167", Blade()}, {"161", TwoForces(), Self}, {"169", CrossedSwords(), Area}, {"162", Bolt(), Area}, {"171", Blade(), Path}, {"165", TwoForces(), Area}, {"852", Volley(Blade()), Area}, {"901", TwoForces(), Passive}, {"902", Cloud(), Aura}}},
        {"SKILL_CL_", Hex(0x8d8a3c), Mountain(), {{"175", Sabre()}, {"188", Bolt(), Area}, {"177", Wind(), Self}, {"190", Bolt(), Path}, {"178", Wind(), Fan}, {"191", Mountain(), Self}, {"181", Crescent(), Path}, {"192", Cloud(), Area}, {"901", Bolt(), Passive}, {"902", Wind(), Aura}}},
        {"SKILL_MG_", Hex(0xd0492a), Sun(), {{"194", Mace()}, {"205", Flame(), Area}, {"198", Crack(), Path}, {"861", Shield(), Self}, {"199", Lock()}, {"208", Skull(), Area}, {"202", Snake()}, {"211", Sun(), Area}, {"901", Flame(), Passive}, {"902", Sun(), Aura}}},
        {"SKILL_DT_", Hex(0xb0457e), DrumFace(), {{"213", Palm(), Path}, {"226", Cloud(), Path}, {"216", Sun()}, {"229", Blade(), Area}, {"219", Steps(), Self}, {"230", Banner(), Self}, {"223", Sun(), Area}, {"232", Volley(Blade()), Fan}, {"901", Scroll(), Passive}, {"902", DrumFace(), Aura}}},
    };
}

}  // namespace Orvessa::Keepwright::Content::Paint
