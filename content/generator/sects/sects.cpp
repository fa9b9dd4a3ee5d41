#include "content/generator/sects/sects.hpp"

#include <fmt/format.h>

#include "content/generator/kit/paint/emblem.hpp"
#include "content/generator/kit/paint/sprite.hpp"
#include "content/generator/sects/sect_looks.hpp"
#include "core/strings.hpp"

namespace Orvessa::Keepwright::Content {
namespace {

using namespace Paint;

constexpr int kIconPixels = 128;
constexpr int kSealPixels = 384;

Shape Ground(Reach reach) {
    switch (reach) {
        case Reach::Path:
            return Stroke("M 12 88 Q 44 44 88 12", 22) + Stroke("M 12 58 Q 30 30 58 12", 7) +
                   Stroke("M 42 88 Q 60 60 88 42", 7);
        case Reach::Fan:
            return Area("M 14 86 L 28 12 Q 80 20 88 72 Z");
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
    icon.layers.insert(icon.layers.end() - 1, ground);
    return icon;
}

/// A stitched book in the sect's colour, with the skill on its cover.
Emblem Manual(const SkillLook& skill, Colour colour) {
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
    return sect == 1 ? "GOLD" : sect == 2 ? "BLUE" : fmt::format("S{:02}", sect);
}

std::string SealPath(int sect) {
    const std::string name = sect == 1   ? "shaolin"
                             : sect == 2 ? "emei"
                                         : fmt::format("s{:02}", sect);
    return fmt::format("ZARN_EFK/{}/Texture/zarn_seal_{}", SealName(sect), name);
}

/// A particle effect: the seal lights up in a pool of its colour, turns a little and fades.
void WriteSealEffect(Output& output, int sect, Colour colour) {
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
    const auto byte = [](float channel) { return static_cast<int>(std::lround(channel * 255)); };
    output.WriteText(
        fmt::format("ZARN_EFK/{0}/ZARN_PYRELIGHT_HALO_TEST_01_{0}_SEAL.json", SealName(sect)),
        fmt::format(kEffect, byte(colour.r), byte(colour.g), byte(colour.b), SealPath(sect)));
}

}  // namespace

void GenerateSects(Output& output) {
    const std::vector<SectLook> sects = SectLooks();
    SpriteRecipes recipes;
    int number = 0;
    for (const SectLook& sect : sects) {
        WriteSealEffect(output, ++number, sect.colour);
        recipes.push_back({.path = SealPath(number),
                           .paint = [&sect] { return Seal(sect).Painted(kSealPixels); },
                           .border = {}});
        for (const SkillLook& skill : sect.skills) {
            recipes.push_back(
                {.path = "ZARN_ICON/" + sect.prefix + skill.id,
                 .paint = [&] { return SkillIcon(skill, sect.colour).Painted(kIconPixels); },
                 .border = {}});
            recipes.push_back(
                {.path = "ZARN_ITEM_ICON/" + Strings::Replace(sect.prefix, "SKILL_", "MANUAL_") +
                         skill.id,
                 .paint = [&] { return Manual(skill, sect.colour).Painted(kIconPixels); },
                 .border = {}});
        }
    }
    WriteSprites(output, recipes);
}

}  // namespace Orvessa::Keepwright::Content
