/*
 * Answers what a hero's code implies: family, sect name, element, colour and usual skills. The
 * lookups go through the first two letters in capitals, so "nmk" and "NMK" give the same sect. An
 * unknown code falls back to the wanderer, whose element is KIM.
 */
#include "realtime/entities/entity.hpp"

#include <algorithm>

#include "core/numbers.hpp"
#include "core/unicode.hpp"
#include "engine/text/rich_text.hpp"
#include "services/language/i18n.hpp"
#include "skills/signatures.hpp"

namespace Orvessa::Keepwright {
namespace {

using El = WorldImpact::El;

struct Sect {
    std::string_view family;
    std::string_view name;
    El element = El::KIM;
};

// Rows without an element take KIM from the default of Sect. TL and SL are two families of one
// sect, so both need a row.
constexpr Sect kSects[] = {
    {"TL", "Thiếu Lâm"},           {"SL", "Thiếu Lâm"},        {"TV", "Thiên Vương"},
    {"TN", "Thiên Nhẫn", El::HOA}, {"DT", "Đoàn Thị"},         {"TY", "Thúy Yên", El::BANG},
    {"ND", "Ngũ Độc", El::DOC},    {"NM", "Nga Mi", El::THUY}, {"DM", "Đường Môn", El::DOC},
    {"MG", "Minh Giáo", El::HOA},  {"VD", "Võ Đang"},          {"CB", "Voz Eved", El::HOA},
    {"CL", "Côn Lôn", El::LOI}};
constexpr Sect kWanderer = {.name = "Hiệp khách"};

// Indexed by the number of the element, so the rows must keep the order of El.
constexpr Color kElementColors[] = {
    {1.0f, 0.45f, 0.15f},  // HOA
    {0.55f, 0.85f, 1.0f},  // BANG
    {0.3f, 0.6f, 1.0f},    // THUY
    {0.45f, 1.0f, 0.3f},   // DOC
    {1.0f, 0.95f, 0.75f},  // KIM
    {1.0f, 0.75f, 0.35f},  // THO
    {0.75f, 0.55f, 1.0f},  // LOI
};

/// By family: a skill that comes before the others of `Skills::SigsOf`.
constexpr std::pair<std::string_view, std::string_view> kFirstSkills[] = {
    {"CB", "SKILL_CB_131"}, {"TN", "SKILL_TN_148"}, {"DT", "SKILL_DT_216"}};

const Sect& SectOfCode(std::string_view code) {
    const auto* sect = std::ranges::find(kSects, SectFamily2(code), &Sect::family);
    return sect != std::end(kSects) ? *sect : kWanderer;
}

}  // namespace

std::string SectFamily2(std::string_view code) {
    // A code shorter than two letters gives what there is, and an empty one gives an empty family.
    return Unicode::ToUpper(code.substr(0, 2));
}

std::string_view SectViName(std::string_view code) {
    return SectOfCode(code).name;
}

El ElOf(std::string_view code) {
    return SectOfCode(code).element;
}

Color ElColor(El element) {
    const auto index = static_cast<int>(element);
    // A number outside the table takes the colour of KIM. KIM itself must have a row, or this call
    // would not end.
    return InRange(index, kElementColors) ? kElementColors[index] : ElColor(El::KIM);
}

std::array<std::string, ZarnMpCore::kSlots> UsualSkills(std::string_view code) {
    const std::string letters = SectFamily2(code);
    // Skills are looked up under SL, while the effects of a blow are looked up under TL.
    const std::string family = letters == "TL" ? "SL" : letters;
    std::vector<std::string> ids = Skills::SigsOf(family);
    for (const auto& [of, first] : kFirstSkills) {
        if (of == family) {
            // Goes in front and moves the others back by one, so a TN hero has SKILL_TN_148 in
            // slot 0. What no longer fits into the slots is left out, and slots without a skill
            // stay empty.
            ids.emplace(ids.begin(), first);
        }
    }
    std::array<std::string, ZarnMpCore::kSlots> skills;
    std::copy_n(ids.begin(), std::min(ids.size(), skills.size()), skills.begin());
    return skills;
}

std::string BfName(const Ent& hero) {
    // The sect's name is translated; a hero's own name is not, and goes through Literal instead.
    return hero.name.empty() ? ZARN_I18N::T(SectViName(hero.sect)) : Literal(hero.name);
}

}  // namespace Orvessa::Keepwright
