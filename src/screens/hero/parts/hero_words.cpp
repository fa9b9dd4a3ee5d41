/*
 * Turns the keys and numbers of the hero's state into the words that panels show. These are plain
 * lookups that change nothing, and what concerns the player's own sect starts from `OwnSect`. A
 * missing sect or an unknown value leads to a fallback, not to an error.
 */
#include "screens/hero/parts/hero_words.hpp"

#include <algorithm>
#include <map>

#include "core/format.hpp"
#include "core/lookup.hpp"
#include "data/elements.hpp"

namespace Orvessa::Keepwright::HeroWords {

std::string WeaponName(std::string_view key) {
    static const std::map<std::string_view, std::string_view> kNames = {
        {"", "—"},
        {"kiem", "Kiếm"},
        {"dao", "Đao"},
        {"thuong", "Thương"},
        {"con", "Côn"},
        {"chuy", "Chùy"},
        {"quyen", "Quyền"},
        {"cung", "Cung"},
        {"trien_thu", "Tay không / Triền Thủ"},
        {"am_khi", "Ám khí (Phi Đao)"},
        {"tu_tien", "Tụ Tiễn"},
        {"lenh", "Thánh Hỏa Lệnh"},
    };
    const auto name = kNames.find(key);
    return std::string(name == kNames.end() ? key : name->second);
}

// The result points into the state's own list, so it must not outlive that state.
const ZarnSectDef* OwnSect(const ZarnState& state) {
    return FindById(state.sects, state.sectId);
}

// The route decides only if the sect is known, the route is found in it and names a weapon. Any
// miss on the way falls back to the state's own weapon type.
std::string RouteWeapon(const ZarnState& state) {
    if (const ZarnSectDef* sect = OwnSect(state); sect && !state.routeId.empty()) {
        const auto route = std::ranges::find(sect->routes, state.routeId, &ZarnRouteDef::id);
        if (route != sect->routes.end() && !route->weaponType.empty()) {
            return route->weaponType;
        }
    }
    return state.weaponType;
}

std::string RangeText(const ZarnState& state) {
    const ZarnSectDef* sect = OwnSect(state);
    // A range of 4 reads "tầm xa (4 ô)"; a range of 1 and a missing sect both read as melee.
    if (sect && sect->attackRange > 1) {
        return "tầm xa (" + Format::Number(sect->attackRange, "0.#") + " ô)";
    }
    return "cận chiến";
}

std::string GenderRule(const ZarnSectDef& sect) {
    if (sect.allowedGender == "MALE_ONLY") {
        return "Chỉ nam";
    }
    return sect.allowedGender == "FEMALE_ONLY" ? "Chỉ nữ" : "Nam / Nữ";
}

std::string ElemName(int element) {
    // Index 0 stands for no element, and numbers outside the table, negative ones included, are
    // treated alike.
    const bool known = element > 0 && element < std::ssize(Data::ZARN_ELEM_NAME);
    return std::string(known ? Data::ZARN_ELEM_NAME[element] : "—");
}

}  // namespace Orvessa::Keepwright::HeroWords
