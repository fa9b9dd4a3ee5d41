/*
 * Finds a picture for an item by trying sources from the most specific to the most general. Each
 * helper answers null for "nothing here", so callers chain them and the first hit wins. Plain keys
 * go through NewItemIcon, while ItemIcon adds the mod, sect, tier and slot steps around it.
 * SlotWeaponIcon may replace the result with the weapon of the hero's branch and then explains
 * that in a note. The two source functions repeat the lookups and answer with a tag in place of a
 * picture.
 */
#include "screens/hero/gear/item_icons.hpp"

#include <map>

#include "core/log.hpp"
#include "core/strings.hpp"
#include "data/item_rules.hpp"
#include "heroes/figure/hero_models.hpp"
#include "heroes/look/hero_look.hpp"
#include "heroes/look/modular_def.hpp"
#include "launch/option.hpp"
#include "screens/hero/hero_art.hpp"

namespace Orvessa::Keepwright::Items {
namespace {

/// A worn weapon shows the kind that the hero's branch fights with.
constexpr OnUnlessZero ShowsBranch{"-zarnslotbranch"};

using HeroArt::LegacyItemIcons;
using HeroArt::Picture;
using Pair = std::pair<std::string_view, std::string_view>;

// Picture joins folder and name as they are, so both folders need their closing slash.
constexpr std::string_view kIconFolder = "ZARN_ITEM_ICON/";
constexpr std::string_view kSupplyFolder = "ZARN_BF/";

/// From a hero's model code to the weapon type that it holds.
const std::map<std::string_view, std::string_view> BRANCH_WT = {
    {"TV", "thuong"},     {"TN", "thuong"},    {"TVC", "chuy"},     {"MG", "chuy"},
    {"MGL", "lenh"},      {"DM", "am_khi"},    {"DMT", "tu_tien"},  {"DT", "trien_thu"},
    {"NDC", "trien_thu"}, {"NM", "trien_thu"}, {"CB", "trien_thu"}, {"ND", "dao"},
    {"CL", "dao"},        {"TYD", "dao"},      {"TND", "dao"},      {"TY", "kiem"},
    {"VD", "kiem"},       {"VDK", "kiem"},     {"DTK", "kiem"},     {"NMK", "kiem"},
    {"CLK", "kiem"},      {"CBC", "con"},      {"TLC", "con"}};

// No ending is the tail of another, so a key matches one row at most and the order of rows is
// free.
constexpr Pair kTierOfEnding[] = {
    {"_T1", "LOW"}, {"_T2", "MID"}, {"_BLUE", "HIGH"}, {"_YELLOW", "TOP"}};
constexpr Pair kSupplies[] = {{"ITEM_THUOC_TRI_THUONG", "bf_pot_hp"}, {"ITEM_HO_PHU", "hophu"}};
constexpr Pair kGradedSupplies[] = {{"ITEM_TINH_THIET_", "tinhthiet_"},
                                    {"ITEM_TAY_LUYEN_", "tayluyen_"}};

// A graded supply keeps its grade as a number of at least two digits: "ITEM_TINH_THIET_3" becomes
// "tinhthiet_03", and a grade of "12" stays "12".
Ref<Sprite> SupplyIcon(std::string_view key) {
    for (const auto& [supply, name] : kSupplies) {
        if (key == supply) {
            return Picture(kSupplyFolder, name);
        }
    }
    for (const auto& [prefix, name] : kGradedSupplies) {
        if (key.starts_with(prefix)) {
            return Picture(kSupplyFolder, fmt::format("{}{:0>2}", name, key.substr(prefix.size())));
        }
    }
    return nullptr;
}

/// An item without a picture of its own borrows its family's test or starter picture.
Ref<Sprite> FamilyIcon(const std::string& key) {
    constexpr std::string_view kPrefix = "ITEM_";
    // The search starts after "ITEM_", so "ITEM_GIAP_T2" is cut to "ITEM_GIAP" and tries
    // "ITEM_GIAP_TEST". On a key shorter than the prefix, find gives npos and the key is refused.
    const std::size_t end = key.find('_', kPrefix.size());
    // Keys with "@" ask for one sect's variant. Were they to borrow here, SectWeaponIcon would
    // return a family picture and ItemIcon would never get to the item's own.
    if (!key.starts_with(kPrefix) || Strings::Contains(key, "@") || end == key.npos) {
        return nullptr;
    }
    const std::string test = key.substr(0, end) + "_TEST";
    const std::string starter = key.substr(0, end) + "_STARTER";
    // NewItemIcon has already missed the key itself, and test and starter items do not borrow from
    // each other.
    if (key == test || key == starter) {
        return nullptr;
    }
    const Ref<Sprite> icon = Picture(kIconFolder, test);
    return icon ? icon : Picture(kIconFolder, starter);
}

/// The hero's model code for a weapon; empty for any other item.
std::string BranchFor(const ZarnItem& item) {
    return item.slot == kWeaponSlot ? HeroModels::SectCode() : "";
}

// The leading underscore keeps such a key, for instance "_BRANCH_TV_LOW", out of the supply and
// family steps: it is either in the icon folder or null.
Ref<Sprite> BranchIcon(std::string_view sect, std::string_view tier) {
    return NewItemIcon(fmt::format("_BRANCH_{}_{}", sect, tier));
}

Ref<Sprite> SectWeaponIcon(const ZarnItem& item) {
    const std::string sect = BranchFor(item);
    return sect.empty() ? nullptr : NewItemIcon(item.key + "@" + sect);
}

// For the branch "TY", a key ending in "_T2" asks for "_BRANCH_TY_MID". Null for other endings,
// for items that are not weapons and for an empty branch code.
Ref<Sprite> TierWeaponIcon(const ZarnItem& item) {
    const std::string sect = BranchFor(item);
    for (const auto& [ending, tier] : kTierOfEnding) {
        if (!sect.empty() && item.key.ends_with(ending)) {
            return BranchIcon(sect, tier);
        }
    }
    return nullptr;
}

Ref<Sprite> Placeholder(const ZarnItem& item) {
    // Counts only when the item has no slot: manuals then get "bikip" and the rest "any".
    const std::string loose = item.key.starts_with("MANUAL_") ? "bikip" : "any";
    const Ref<Sprite> icon = NewItemIcon("_SLOT_" + (item.slot.empty() ? loose : item.slot));
    return icon ? icon : NewItemIcon("_SLOT_any");
}

Ref<Sprite> HeldWeaponIcon(const std::string& sect) {
    // The field `spear` gives the tier here for each sect, whatever weapon type it holds.
    const std::string tier = SectTiers(sect, OwnVisual()).spear;
    // A missing tier falls back to "LOW", so that the weapon at least has the right kind before
    // the general slot picture is used.
    for (const std::string& tried : {tier, std::string("LOW")}) {
        if (Ref<Sprite> icon = BranchIcon(sect, tried)) {
            return icon;
        }
    }
    Log::Warning("[ZARN] WEAPON_FAMILY_ICON_MISSING {}", sect);
    return NewItemIcon("_SLOT_vukhi");
}

std::string MismatchNote(const ZarnItem& item, std::string_view heldType) {
    const std::string held = WeaponName(heldType);
    return fmt::format("Nhân vật đang cầm: {} (vũ khí nhánh). Món trong ô là {} ({}){}", held,
                       item.name, WeaponName(item.weaponType),
                       item.compatible ? " — chưa có vật phẩm " + held + " cho nhánh này."
                                       : " — KHÔNG hợp phái, không cộng chỉ số.");
}

}  // namespace

// Null for each key in legacy mode, which also switches off the sect, tier and slot pictures that
// are fetched through here.
Ref<Sprite> NewItemIcon(const std::string& key) {
    if (LegacyItemIcons() || !HeroArt::IsPlainName(key)) {
        return nullptr;
    }
    Ref<Sprite> icon = SupplyIcon(key);
    icon = icon ? icon : Picture(kIconFolder, key);
    return icon ? icon : FamilyIcon(key);
}

Ref<Sprite> ItemIcon(const ZarnItem& item) {
    Ref<Sprite> icon = ModItemIcon(item.key);
    // Mod pictures win even in legacy mode, but there is no placeholder behind the old sheet, so
    // the result can be null.
    if (LegacyItemIcons()) {
        return icon ? icon : HeroArt::LegacyIcon(item.iconId);
    }
    icon = icon ? icon : SectWeaponIcon(item);
    icon = icon ? icon : NewItemIcon(item.key);
    // Reached only when the key has neither its own nor a family picture, since NewItemIcon tries
    // both.
    icon = icon ? icon : TierWeaponIcon(item);
    return icon ? icon : Placeholder(item);
}

WornIcon SlotWeaponIcon(const ZarnItem& item) {
    const std::string sect = BranchFor(item);
    if (!sect.empty() && ShowsBranch()) {
        const auto branch = BRANCH_WT.find(sect);
        if (branch == BRANCH_WT.end()) {
            // A branch without a weapon type cannot be compared with the item, so the item's own
            // picture is shown, without a note.
            Log::Warning("[ZARN] WEAPON_FAMILY_MAPPING_MISSING sect3d={} item={}", sect, item.key);
        } else if (branch->second != item.weaponType) {
            return {HeldWeaponIcon(sect), MismatchNote(item, branch->second)};
        }
    }
    return {ItemIcon(item)};
}

// "NEW" also covers supply and family pictures. The legacy test can wait until after the sect and
// key lookups because both give null in that mode.
std::string IconSourceOf(const ZarnItem& item) {
    if (ModItemIcon(item.key)) {
        return "MOD3D";
    }
    if (SectWeaponIcon(item)) {
        return "R3D@" + BranchFor(item);
    }
    if (NewItemIcon(item.key)) {
        return "NEW";
    }
    if (LegacyItemIcons()) {
        return "LEGACY";
    }
    return NewItemIcon("_SLOT_any") ? "SLOT" : "NONE";
}

std::string SlotWeaponSource(const ZarnItem& item) {
    // The note is the sign that the picture was replaced, so SlotWeaponIcon must fill it whenever
    // it shows the branch's weapon.
    return SlotWeaponIcon(item).note.empty() ? "ITEM" : "BRANCH@" + BranchFor(item);
}

}  // namespace Orvessa::Keepwright::Items
