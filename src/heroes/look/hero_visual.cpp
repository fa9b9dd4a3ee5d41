/*
 * Works out which gear tiers a sect hero's model shows. SectTiers leads the way: it parses the
 * visual string into levels, looks up armour and weapon in the sect's appearance tables, and then
 * applies the switches in an order that decides which of them wins. An unknown prefix gives zero
 * levels, and an unreadable file or an unlisted level gives "LOW" before the switches.
 */
#include "heroes/look/hero_visual.hpp"

#include "core/parse.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "data/json.hpp"
#include "engine/assets/text_asset.hpp"
#include "heroes/look/model_parts.hpp"
#include "heroes/sects.hpp"
#include "launch/option.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

/// A sect's appearance file: the tier of each level.
struct SectLook {
    std::vector<std::string> armor;
    std::vector<std::string> weapon;
};
RECORD(SectLook, armor, weapon);

SectLook LoadSectLook(const std::string& code) {
    const Ref<TextAsset> file = LoadOfSect<TextAsset>(code, "APPEARANCE");
    try {
        return file ? Data::FromJson<SectLook>(file->text) : SectLook{};
    } catch (const Data::RecordError&) {
        return {};
    }
}

/// "LOW", "HIGH" or "TOP": the tiers of every sect hero's armour and weapon.
constexpr TextOption ForcedBodyTier{"-zarnsecttier"};
constexpr TextOption ForcedWeaponTier{"-zarnsectspear"};

/// Weapons show their tier.
constexpr OnUnlessZero WeaponsShowTier{"-zarnsectwpntier"};

/// The spear sect always wears its plainest armour.
constexpr OnWhenOne SpearSectIsPlain{"-zarnsecttierlow"};

std::string Forced(const std::string& tier, const TextOption& option,
                   const std::optional<std::string>& devTier) {
    // An option given as "high" becomes "HIGH"; a lab value is used as it stands.
    const std::string given = Unicode::ToUpper(option());
    return devTier.value_or(given.empty() ? tier : given);
}

}  // namespace

GearLevels ParseVyp(std::string_view visual) {
    GearLevels levels{{"a", 0}, {"h", 0}, {"w", 0}};
    if (!visual.starts_with("VYP:") && !visual.starts_with("VYPF:")) {
        return levels;
    }
    for (const std::string& item : Strings::Words(visual.substr(visual.find(':')), ":")) {
        // Only the first character is the letter, so "w19" sets w to 19, while "wx" sets nothing.
        if (const std::optional<int> level = Parse::Int(item.substr(1))) {
            levels[item.substr(0, 1)] = *level;
        }
    }
    return levels;
}

std::string OwnVisual() {
    return ZARN_SliceClient::state ? ZARN_SliceClient::state->heroVisual : "";
}

std::string SectTierOf(std::span<const std::string> table, int row) {
    for (const auto& [level, tier] : Assignments(table)) {
        // The level is compared as a number, so an entry whose left side is not one cannot match.
        if (Parse::Int(level) == row) {
            return tier;
        }
    }
    return kLowTier;
}

GearTiers SectTiers(const std::string& code, std::string_view visual) {
    const GearLevels levels = ParseVyp(visual);
    const SectLook look = LoadSectLook(code);
    const bool isSpearman = SectHeroOf(code).isSpearman;
    GearTiers tiers{.body = SectTierOf(look.armor, levels.at("a")),
                    .spear = SectTierOf(look.weapon, levels.at("w"))};
    // With the switch off, sects other than the spear's show the lowest weapon tier unless the
    // forcing below sets one.
    if (!isSpearman && !WeaponsShowTier()) {
        tiers.spear = kLowTier;
    }
    tiers.body = Forced(tiers.body, ForcedBodyTier, GearTiers::DevBodyTier);
    tiers.spear = Forced(tiers.spear, ForcedWeaponTier, GearTiers::DevSpearTier);
    // Level 5 with "5=HIGH" and an option of "top" gives "TOP", yet this switch turns it into
    // "LOW".
    if (isSpearman && SpearSectIsPlain()) {
        tiers.body = kLowTier;
    }
    return tiers;
}

}  // namespace Orvessa::Keepwright
