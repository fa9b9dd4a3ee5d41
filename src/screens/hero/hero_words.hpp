// The words for ranges, elements and genders, and the colours and short texts by which
// items are told apart.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "data/hero_item.hpp"
#include "data/hero_state.hpp"
#include "engine/math/color.hpp"

namespace Orvessa::Keepwright {
namespace HeroWords {

/// The weapon key of the player's route, or else of the sect.
std::string RouteWeapon(const ZarnState& state);
/// How far the player's sect strikes.
std::string RangeText(const ZarnState& state);
std::string GenderRule(const ZarnSectDef& sect);
/// "—" for no element.
std::string ElemName(int element);

/// Null when the list lacks the player's sect.
const ZarnSectDef* OwnSect(const ZarnState& state);

}  // namespace HeroWords

namespace Items {

inline bool IsManual(const ZarnItem& item) {
    return item.kind == "manual";
}
inline bool IsMaterial(const ZarnItem& item) {
    return item.kind == "material";
}
inline bool IsGear(const ZarnItem& item) {
    return !IsManual(item) && !IsMaterial(item);
}
/// The town hall's level that the item's slot still waits for, or 0 once it is open.
int MissingHall(const ZarnItem& item);
/// The item suits the hero's sect, the sect's level is high enough, and the slot is open.
bool Fits(const ZarnItem& item);

Color RarityColor(std::string_view rarity);
/// Gold for a manual, else the rarity's.
Color NameColor(const ZarnItem& item);
/// Which heroes can use it, whatever their level: "nhân vật nữ". Empty for a material.
std::string Users(const ZarnItem& item);

/// The rarity's name in capitals, in the display language.
std::string RarityWord(const ZarnItem& item);
/// The rarity's name in its colour.
std::string RarityTag(const ZarnItem& item);
/// "Công +5" and "Máu +20", as far as the item gives them.
std::string Bonuses(const ZarnItem& item, std::string_view separator);

/// What the hero gains by wearing an item of the slot with so many levels from the forge: "công
/// TƯỚNG +2%". Empty without any.
std::string ForgeBonus(std::string_view slot, int plus);
/// The item's affixes, and what the forge has added for the hero.
std::vector<std::string> ExtraLines(const ZarnItem& item);

/// The change from `a` to `b`, as a coloured arrow.
std::string SignedDelta(int a, int b);
/// The changes of attack and health by wearing `item` in place of `worn`: "Công 38 → 35 ▼ -3". A
/// value that neither has is left out. What the forge has added for the hero follows them.
std::string StatChanges(const ZarnItem& worn, const ZarnItem& item, std::string_view separator);
/// What would be gained and lost by wearing `item` in place of `worn`.
std::string Comparison(const ZarnItem& worn, const ZarnItem& item);

}  // namespace Items
}  // namespace Orvessa::Keepwright
