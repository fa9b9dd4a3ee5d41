/*
 * Makes the art of the sects from one table: a seal and its particle effect for each sect, and an
 * icon and a manual for each skill. GenerateSects walks the table from SectLooks, writes the
 * effects at once as text and gathers the pictures as recipes, which go to WriteSprites at the
 * end. Emblems are stacks of layers, the lowest first. The place of a sect in the table is its
 * number, from which SealName and SealPath make the names that tie an effect to its texture.
 */
#include "content/generator/sects/sects.hpp"

#include <fmt/format.h>

#include "content/generator/families.hpp"
#include "content/generator/kit/paint/emblem.hpp"
#include "content/generator/kit/paint/sprite.hpp"
#include "content/generator/sects/skill_motifs.hpp"
#include "core/strings.hpp"

namespace Orvessa::Keepwright::Content {
using namespace Paint;
namespace {

// Emblems are laid out in units, so these sizes set only how finely they are painted.
constexpr int kIconPixels = 128;
constexpr int kSealPixels = 384;

// Draws the mark behind a skill's motif that shows its reach. One is the case that leaves the
// switch by break, to get the star at the end. With no default case, a compiler that checks enums
// can point out a new reach that is not handled here.
Shape Ground(Reach reach) {
    switch (reach) {
        case Reach::Path:
            return Stroke("M 12 88 Q 44 44 88 12", 22) + Stroke("M 12 58 Q 30 30 58 12", 7) +
                   Stroke("M 42 88 Q 60 60 88 42", 7);
        case Reach::Fan:
            return Area("M 14 86 L 28 12 Q 80 20 88 72 Z");
        // Reach is spelt out because plain Area is the function that makes a shape from a path.
        case Reach::Area:
            return Ring(kMiddle, 37, 5) + Ring(kMiddle, 27, 2.5f);
        case Reach::Self:
            return Star(kMiddle, 16, 41, 26);
        case Reach::Aura:
            return Circle({50, 14}, 3).Around(kMiddle, 16);
        case Reach::Passive:
            return Ring(kMiddle, 36, 2);
        case Reach::One:
            break;
    }
    return Star(kMiddle, 4, 50, 15).Turned(-45, kMiddle);
}

/// What is cast has a square plate, and what is always on a round one.
Emblem SkillIcon(const SkillLook& skill, Colour colour) {
    const bool cast = skill.reach != Reach::Passive && skill.reach != Reach::Aura;
    const Colour deep = Darker(colour, 0.12f);
    Emblem icon = cast ? Tile(skill.motif, deep) : Badge(skill.motif, deep);
    const Emblem::Layer ground{Ground(skill.reach), Flat(Lighter(colour, 0.4f).WithAlpha(0.6f))};
    // Slips the mark in just below the top layer, so that what the plate draws last stays in front
    // of it. The plate must have at least one layer, or end() - 1 is not a valid place.
    icon.layers.insert(icon.layers.end() - 1, ground);
    return icon;
}

/// A stitched book in the sect's colour, with the skill on its cover.
Emblem Manual(const SkillLook& skill, Colour colour) {
    // The pages come first, and the cover hides all but a strip of them, 6 units wide at the right
    // and 7 high at the bottom. The motif starts at x 30, clear of the binding at 23.
    return {{Rectangle({18, 12, 88, 94}, 3), Enamel(kCream)},
            {Rectangle({12, 6, 82, 87}, 3), Enamel(Darker(colour, 0.3f))},
            {Line("M23 8 V85 M14 21 H23 M14 38 H23 M14 55 H23 M14 72 H23", 1.8f), Flat(kPaper)},
            {skill.motif.Fitted({30, 22, 76, 70}), {.fill = kCream, .outline = 1.2f}}};
}

/// Lines of light, since it is shown half transparent behind other things.
Emblem Seal(const SectLook& sect) {
    const Shape lines = Ring(kMiddle, 47, 1.8f) + Ring(kMiddle, 43.6f, 0.7f) +
                        Ring(kMiddle, 33, 1.2f) +
                        Stroke("M 50 8 Q 51 12 50 15.5", 3.6f).Around(kMiddle, 24);
    const Style light{.fill = Vertical({Lighter(sect.colour, 0.7f), Lighter(sect.colour, 0.2f)})};
    return {{Circle(kMiddle, 47), Flat(sect.colour.WithAlpha(0.28f))},
            {lines, light},
            {sect.seal.Fitted({27, 27, 73, 73}), light}};
}

/// The name that the seal's folder and its effect share.
std::string SealName(int sect) {
    // The first two sects have names of their own, and the rest are numbered with two digits: 3
    // gives S03, and 12 gives S12.
    return sect == 1 ? "GOLD" : sect == 2 ? "BLUE" : fmt::format("S{:02}", sect);
}

std::string SealPath(int sect) {
    const std::string name = sect == 1   ? "shaolin"
                             : sect == 2 ? "emei"
                                         : fmt::format("s{:02}", sect);
    // The texture's recipe and the effect that shows it both take the path from here, so they
    // cannot drift apart. Sect 3 gives ZARN_EFK/S03/Texture/zarn_seal_s03.
    return fmt::format("ZARN_EFK/{}/Texture/zarn_seal_{}", SealName(sect), name);
}

/// A particle effect: the seal lights up in a pool of its colour, turns a little and fades.
void WriteSealEffect(Output& output, int sect, Colour colour) {
    // A format string: doubled braces come out as single ones, and the single ones take the three
    // colour bytes and the seal's path. Any brace added to the JSON has to be doubled too. Both
    // layers have an alpha of 0 at either end, so neither pops in or out.
    constexpr std::string_view kEffect = R"([
    {{"texture": "ZARN_EFK/Texture/glow", "shader": "ZARN_Shaders/ZARN_VfxAdd",
     "start": {{"life": 1.5, "size": 1.8, "color": "{:02X}{:02X}{:02X}"}},
     "overLife": {{"color": {{"alpha": [[0, 0], [0.15, 0.2], [0.6, 0.15], [1, 0]]}}}}}},
    {{"texture": "{}", "shader": "ZARN_Shaders/ZARN_VfxAdd",
     "start": {{"life": 1.5, "size": 1.4}}, "motion": {{"spin": 40}},
     "overLife": {{"size": [[0, 0.5], [0.2, 1], [1, 1.05]],
                  "color": {{"alpha": [[0, 0], [0.15, 0.8], [0.65, 0.7], [1, 0]]}}}}}}
]
)";
    // Channels must lie between 0 and 1: 0.5 becomes 128 and prints as 80. A value of 1.1 would
    // become 281 and print three digits, since 02 sets only the least width.
    const auto byte = [](float channel) { return static_cast<int>(std::lround(channel * 255)); };
    output.WriteText(
        fmt::format("ZARN_EFK/{0}/ZARN_PYRELIGHT_HALO_TEST_01_{0}_SEAL.json", SealName(sect)),
        fmt::format(kEffect, byte(colour.r), byte(colour.g), byte(colour.b), SealPath(sect)));
}

}  // namespace

namespace Paint {

// Builds the table anew at each call and returns it by value, so a caller that keeps references
// into it must keep the vector too.
std::vector<SectLook> SectLooks() {
    using namespace Motif;
    using enum Reach;
    // Within a sect no motif is used twice, a Volley counting as one of its own. Manual relies on
    // this, as it draws no reach: the motif is all that tells two books of one sect apart. A row
    // put in between others would renumber the seals after it.
    return {
        {"SKILL_SL_",
         Hex(0xc8862a),
         Bell(),
         {{"DAO_21", Sabre()},
          {"DAO_24", Crescent(), Path},
          {"DAO_1241", Wheel(), Area},
          {"DAO_26", Lotus(), Self},
          {"DAO_27", Volley(Sabre()), Path},
          {"DAO_820", Flame(), Self},
          {"CON_29", Staff()},
          {"CON_25", Shield(), Self},
          {"CON_33", Volley(Staff())},
          {"CON_31", Waves(), Area},
          {"CON_822", Palm()},
          {"CON_821", Cup(), Area},
          {"CON_36", SevenStars(), Area},
          {"DAO_22", Bell(), Passive},
          {"902", Sun(), Aura}}},
        {"SKILL_NM_",
         Hex(0x3c8fd0),
         Lotus(),
         {{"96", Palm()},
          {"103", Blade()},
          {"98", Plus(), Self},
          {"99", Snowflake(), Area},
          {"867", Drop(), Self},
          {"835", Sun(), Self},
          {"837", Volley(Blade()), Area},
          {"110", Lotus(), Self},
          {"901", Leaf(), Passive},
          {"902", Crescent(), Aura}}},
        {"SKILL_TV_",
         Hex(0xa8702e),
         Spear(),
         {{"38", Volley(Lance())},
          {"50", Mace()},
          {"41", Lance(), Path},
          {"53", Wind(), Fan},
          {"46", Banner(), Self},
          {"55", Bell(), Self},
          {"823", Bolt(), Area},
          {"56", Snake(), Path},
          {"901", Shield(), Passive},
          {"902", WarDrum(), Aura}}},
        {"SKILL_DM_",
         Hex(0x3f8f5a),
         Dart(),
         {{"72", Dart()},
          {"59", Arrow(), Path},
          {"69", Drop(), Area},
          {"62", Net(), Area},
          {"73", Lock(), Area},
          {"66", Volley(Dart()), Fan},
          {"74", Rings(), Area},
          {"830", Skull()},
          {"901", Eye(), Passive},
          {"902", Cloud(), Aura}}},
        {"SKILL_ND_",
         Hex(0x7a4aa8),
         Snake(),
         {{"76", Sabre()},
          {"86", Palm()},
          {"80", Skull(), Fan},
          {"93", Wind(), Path},
          {"83", Crescent(), Path},
          {"90", Drop(), Area},
          {"831", Cloud(), Area},
          {"833", Bone()},
          {"901", Scroll(), Passive},
          {"902", Snake(), Aura}}},
        {"SKILL_TY_",
         Hex(0x2fa5ad),
         Snowflake(),
         {{"111", Wind(), Path},
          {"120", Lotus(), Path},
          {"115", Steps(), Self},
          {"122", Shield(), Self},
          {"114", Waves(), Fan},
          {"123", Snowflake(), Area},
          {"839", Egret(), Self},
          {"117", Blade(), Path},
          {"125", Crack(), Path},
          {"901", Cloud(), Passive},
          {"902", Mountain(), Aura}}},
        {"SKILL_CB_",
         Hex(0xc0622a),
         Palm(),
         {{"128", Palm()},
          {"137", Staff()},
          {"131", Flame()},
          {"140", Volley(Staff())},
          {"132", Steps(), Self},
          {"491", Jaws(), Area},
          {"134", Snake(), Area},
          {"141", Net(), Area},
          {"901", Cup(), Passive},
          {"902", Banner(), Aura}}},
        {"SKILL_TN_",
         Hex(0xb42c2c),
         Flame(),
         {{"143", Lance()},
          {"151", Finger()},
          {"146", Flame(), Area},
          {"153", Crack(), Path},
          {"148", Bell(), Area},
          {"154", Skull(), Area},
          {"149", Snake(), Area},
          {"156", FivePointStar(), Area},
          {"901", Eye(), Passive},
          {"902", Sun(), Aura}}},
        {"SKILL_VD_",
         Hex(0x4a62b4),
         TwoForces(),
         {{"159", Bolt()},
          {"167", Blade()},
          {"161", Lotus(), Self},
          {"169", Rings(), Area},
          {"162", CrossedSwords(), Area},
          {"171", Egret(), Path},
          {"165", Wheel(), Area},
          {"852", Volley(Blade()), Area},
          {"901", TwoForces(), Passive},
          {"902", Cloud(), Aura}}},
        {"SKILL_CL_",
         Hex(0x8d8a3c),
         Mountain(),
         {{"175", Sabre()},
          {"188", Bolt(), Area},
          {"177", Leaf(), Self},
          {"190", Crescent(), Path},
          {"178", Wind(), Fan},
          {"191", Mountain(), Self},
          {"181", Snowflake(), Path},
          {"192", Cloud(), Area},
          {"901", WarDrum(), Passive},
          {"902", Waves(), Aura}}},
        {"SKILL_MG_",
         Hex(0xd0492a),
         Sun(),
         {{"194", Mace()},
          {"205", Flame(), Area},
          {"198", Crack(), Path},
          {"861", Shield(), Self},
          {"199", Lock()},
          {"208", Skull(), Area},
          {"202", Snake()},
          {"211", FivePointStar(), Area},
          {"901", Cup(), Passive},
          {"902", Sun(), Aura}}},
        {"SKILL_DT_",
         Hex(0xb0457e),
         DrumFace(),
         {{"213", Finger(), Path},
          {"226", Cloud(), Path},
          {"216", Sun()},
          {"229", Blade(), Area},
          {"219", Steps(), Self},
          {"230", Banner(), Self},
          {"223", Flame(), Area},
          {"232", Volley(Blade()), Fan},
          {"901", Scroll(), Passive},
          {"902", WarDrum(), Aura}}},
    };
}

}  // namespace Paint

void GenerateSects(Output& output) {
    // The recipes below keep references into this vector, so it must stay alive and unchanged
    // until WriteSprites is done.
    const std::vector<SectLook> sects = SectLooks();
    SpriteRecipes recipes;
    int number = 0;
    for (const SectLook& sect : sects) {
        // Counts up before the number is used, so the first sect is 1. The seal's recipe needs the
        // same number and has to come after this line.
        WriteSealEffect(output, ++number, sect.colour);
        recipes.push_back({.path = SealPath(number),
                           .paint = [&sect] { return Seal(sect).Painted(kSealPixels); },
                           .border = {}});
        for (const SkillLook& skill : sect.skills) {
            // Both loop variables are references, so the captures lead to elements of the vector.
            // Loops over copies would leave them dangling after each round.
            recipes.push_back(
                {.path = "ZARN_ICON/" + sect.prefix + skill.id,
                 .paint = [&] { return SkillIcon(skill, sect.colour).Painted(kIconPixels); },
                 .border = {}});
            // SKILL_NM_ with skill 96 becomes MANUAL_NM_96. The prefix has to stay in the name,
            // since ids such as 902 come back in every sect.
            recipes.push_back(
                {.path = "ZARN_ITEM_ICON/" + Strings::Replace(sect.prefix, "SKILL_", "MANUAL_") +
                         skill.id,
                 .paint = [&] { return Manual(skill, sect.colour).Painted(kIconPixels); },
                 .border = {}});
        }
    }
    // By now a sect with ten skills has added 21 recipes: its seal, ten icons and ten manuals.
    WriteSprites(output, recipes);
}

}  // namespace Orvessa::Keepwright::Content
