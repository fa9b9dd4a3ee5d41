/*
 * Words the facts about a hero and the items for display, with colour tags where a line needs
 * them. HeroWords reads the sect and route out of the state it is given. In Items, ForgeBonus
 * feeds both ExtraLines and StatChanges, and Comparison sets the extra lines of two items against
 * each other in both directions. MissingHall and Fits decide instead of wording: they tell whether
 * an item can be worn, and need the session's current state for the hall level.
 */
#include "screens/hero/hero_words.hpp"

#include <algorithm>

#include "core/format.hpp"
#include "core/lookup.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "data/elements.hpp"
#include "data/item_rules.hpp"
#include "screens/hero/gear/item_icons.hpp"
#include "services/language/i18n.hpp"
#include "session/slice_client.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {
namespace HeroWords {

// Null when the state's sect is not in its list, so each caller tests it.
const ZarnSectDef* OwnSect(const ZarnState& state) {
    return FindById(state.sects, state.sectId);
}

// The route's weapon type goes before the hero's own. The latter is used when the sect is unknown,
// when no route is chosen or found, and when the route names no type.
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
    // A range of exactly 1 is still close combat, and so is an unknown sect.
    if (sect && sect->attackRange > 1) {
        return fmt::format("tầm xa ({} ô)",
                           WrittenNumber(Format::Number(sect->attackRange, "0.#")));
    }
    return "cận chiến";
}

std::string GenderRule(const ZarnSectDef& sect) {
    if (sect.allowedGender == "MALE_ONLY") {
        return "Chỉ nam";
    }
    // Any value but the two known words, an empty one included, means that both are allowed.
    return sect.allowedGender == "FEMALE_ONLY" ? "Chỉ nữ" : "Nam / Nữ";
}

std::string ElemName(int element) {
    // Entry 0 does not count as an element and gets the dash, as do negative numbers and those
    // past the end of the table.
    const bool known = element > 0 && element < std::ssize(Data::ZARN_ELEM_NAME);
    return std::string(known ? Data::ZARN_ELEM_NAME[element] : "—");
}

}  // namespace HeroWords

namespace Items {
namespace {

// For any rarity word that is missing from the table below, an empty one included.
constexpr Color kCommon{0.92f, 0.90f, 0.85f, 1.0f};
constexpr std::pair<std::string_view, Color> kRarityColors[] = {
    {"cam", {1.0f, 0.52f, 0.12f, 1.0f}},
    {"tim", {0.78f, 0.42f, 1.0f, 1.0f}},
    {"vang", {1.0f, 0.80f, 0.22f, 1.0f}},
    {"xanh", {0.40f, 0.70f, 1.0f, 1.0f}},
};

std::string Tinted(std::string_view text, const ZarnItem& item) {
    return fmt::format("<color=#{}>{}</color>", RarityColor(item.rarity).ToHex(), text);
}

// From 10 to 15 this reads "10 → 15   ▲ +5", with the last part in colour.
std::string Change(int from, int to) {
    return fmt::format("{} → {}   {}", from, to, SignedDelta(from, to));
}

/// The extra lines of `item` that `other` lacks. An item can have the same line several times.
std::string OwnLines(const ZarnItem& item, const ZarnItem& other) {
    std::vector<std::string> lines = ExtraLines(item);
    for (const std::string& shared : ExtraLines(other)) {
        if (const auto same = std::ranges::find(lines, shared); same != lines.end()) {
            // Removes one copy for each shared line, not all equal ones: a line that `item` has
            // twice and `other` once is still listed once.
            lines.erase(same);
        }
    }
    return Strings::Join(lines, ", ");
}

}  // namespace

// Returns the hall level that the item's slot needs, or 0 when nothing stands in the way. At hall
// 5, a slot that opens at 7 gives 7; at hall 7 it gives 0. Items that are not gear, unknown slots
// and a session without state also give 0.
int MissingHall(const ZarnItem& item) {
    const auto& state = ZARN_SliceClient::state;
    // A slot is only looked up when there is a state, so the test for a null slot below also
    // protects the reading of `state`.
    const ZarnSlotDef* slot = state && IsGear(item) ? FindById(state->slots, item.slot) : nullptr;
    return slot != nullptr && state->townHallLevel < slot->unlockTH ? slot->unlockTH : 0;
}

bool Fits(const ZarnItem& item) {
    return item.compatible && item.levelOk && MissingHall(item) == 0;
}

Color RarityColor(std::string_view rarity) {
    for (const auto& [word, color] : kRarityColors) {
        if (word == rarity) {
            return color;
        }
    }
    return kCommon;
}

Color NameColor(const ZarnItem& item) {
    // Manuals are gold whatever their rarity.
    return IsManual(item) ? Kit::GOLD : RarityColor(item.rarity);
}

// The order matters: materials and manuals are answered before the slot is looked at. Weapons go
// by type, armour and helmets by the gender that IsForWomen reads from the key, and the remaining
// gear is for everyone.
std::string Users(const ZarnItem& item) {
    if (IsMaterial(item)) {
        return "";
    }
    if (IsManual(item)) {
        return item.slotName;
    }
    if (item.slot == kWeaponSlot) {
        return "nhánh dùng " + WeaponName(item.weaponType);
    }
    if (item.slot == kArmourSlot || item.slot == kHelmSlot) {
        return IsForWomen(item.key) ? "nhân vật nữ" : "nhân vật nam";
    }
    return "mọi phái";
}

std::string RarityWord(const ZarnItem& item) {
    // Some have no accent, and would not be recognised within a line.
    return Unicode::ToUpper(ZARN_I18N::T(item.rarityName));
}

std::string RarityTag(const ZarnItem& item) {
    return Tinted(RarityWord(item), item);
}

std::string Bonuses(const ZarnItem& item, std::string_view separator) {
    std::vector<std::string> bonuses;
    // Zero and negative values are left out, so an item with attack 12 and health 0 reads "Công
    // +12", without a separator.
    if (item.attack >= 1) {
        bonuses.push_back(fmt::format("Công +{}", item.attack));
    }
    if (item.health >= 1) {
        bonuses.push_back(fmt::format("Máu +{}", item.health));
    }
    return Strings::Join(bonuses, separator);
}

std::string ForgeBonus(std::string_view slot, int plus) {
    // The table starts at +1, so `plus` is shifted down by one. An unforged item gives index -1
    // and ends here with an empty text, as does a plus beyond the table.
    if (!InRange(plus - 1, kHeroPercentByPlus)) {
        return "";
    }
    const int percent = kHeroPercentByPlus[plus - 1];
    if (slot == kWeaponSlot) {
        return fmt::format("công TƯỚNG +{}%", percent);
    }
    // Divided as a float so that the share keeps its fraction: 10 over 4 would be 2.5, not 2.
    const float share = static_cast<float>(percent) / kWeaponShareOfOtherGear;
    return fmt::format("máu TƯỚNG +{}%", WrittenNumber(Format::Number(share, "0.#")));
}

std::vector<std::string> ExtraLines(const ZarnItem& item) {
    // A copy, so the forge line can be added here, and OwnLines can erase lines, without touching
    // the item.
    std::vector<std::string> lines = item.affixText;
    if (std::string bonus = ForgeBonus(item.slot, item.plus); !bonus.empty()) {
        lines.push_back(std::move(bonus));
    }
    return lines;
}

std::string SignedDelta(int a, int b) {
    // Widened before subtracting, because two ints can differ by more than an int holds: from
    // -2000000000 to 2000000000 is 4000000000.
    const std::int64_t change = std::int64_t{b} - a;
    if (change == 0) {
        return "<color=#9A9080>=</color>";
    }
    // A negative number brings its own minus sign, so only a gain needs one written: 10 to 7 gives
    // "▼ -3".
    return change > 0 ? fmt::format("<color=#7CE07C>▲ +{}</color>", change)
                      : fmt::format("<color=#FF7070>▼ {}</color>", change);
}

std::string StatChanges(const ZarnItem& worn, const ZarnItem& item, std::string_view separator) {
    std::vector<std::string> changes;
    const auto add = [&](std::string_view name, int from, int to) {
        // A stat that neither item has is skipped; one that falls to 0 is still shown.
        if (from != 0 || to != 0) {
            changes.push_back(fmt::format("{} {} → {} {}", name, from, to, SignedDelta(from, to)));
        }
    };
    add("Công", worn.statAttack, item.statAttack);
    add("Máu", worn.statHealth, item.statHealth);
    const std::string gained = ForgeBonus(item.slot, item.plus);
    const std::string lost = ForgeBonus(worn.slot, worn.plus);
    // Forge bonuses are compared as finished text. Equal ones cancel out and show nothing, while a
    // change shows the new one in green and the old one in red.
    if (!gained.empty() && gained != lost) {
        changes.push_back("<color=#7CE07C>+ " + gained + "</color>");
    }
    if (!lost.empty() && gained != lost) {
        changes.push_back("<color=#FF7070>− " + lost + "</color>");
    }
    return Strings::Join(changes, separator);
}

// Unlike StatChanges, this lists both stats even at 0 and also compares the affix lines.
std::string Comparison(const ZarnItem& worn, const ZarnItem& item) {
    std::string text = fmt::format(
        "SO VỚI ĐANG MẶC:  {}\nCông   {}\nMáu    {}\n", Tinted(worn.name, worn),
        Change(worn.statAttack, item.statAttack), Change(worn.statHealth, item.statHealth));
    if (const std::string gained = OwnLines(item, worn); !gained.empty()) {
        text += "<color=#7CE07C>+ " + gained + "</color>\n";
    }
    // The same call with the items swapped: what the worn item has and the new one lacks is lost.
    if (const std::string lost = OwnLines(worn, item); !lost.empty()) {
        text += "<color=#FF7070>− " + lost + "</color>";
    }
    return text;
}

}  // namespace Items
}  // namespace Orvessa::Keepwright
