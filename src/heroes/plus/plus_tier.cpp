/*
 * Polls the equipped weapon and publishes its tier and colour in static fields, from which the
 * player's own look is put together. Booting creates one persistent component unless the option
 * turns auras off, in which case nothing here updates the fields. Each due check reads the items,
 * lets the options override them and then derives both values, so a change of weapon can take half
 * a second to show.
 */
#include "heroes/plus/plus_tier.hpp"

#include "effects/icons/icon_fx.hpp"
#include "engine/scene/node.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Much improved weapons have an aura.
constexpr OnUnlessZero WeaponsHaveAura{"-zarnplusaura"};

/// Every weapon has that of the highest level, or of this rarity.
constexpr OnWhenOne ForcesTopLevel{"-zarnplusauraforce"};
constexpr TextOption ForcedRarity{"-zarnplusrar"};

constexpr int kTopLevel = 12;
constexpr char kCommonRarity[] = "trang";
constexpr Color kCommonSteel{0.82f, 0.9f, 1};

struct Weapon {
    std::string rarity = kCommonRarity;
    int plus = 0;
};

// The first equipped item in the slot wins; without one, or without a session, the result is a
// common weapon at plus 0.
Weapon Equipped() {
    if (ZARN_SliceClient::state) {
        for (const ZarnItem& item : ZARN_SliceClient::state->items) {
            if (item.equipped && item.slot == "vukhi") {
                return {.rarity = item.rarity, .plus = item.plus};
            }
        }
    }
    return {};
}

Weapon AsOptionsForce(Weapon weapon) {
    // The forced top level beats a forced plus, which beats the item's own. Rarity is overridden
    // separately.
    weapon.plus = ForcesTopLevel() ? kTopLevel : ZARN_IconPlusFire::ForcedPlus.Or(weapon.plus);
    if (const std::string rarity = ForcedRarity(); !rarity.empty()) {
        weapon.rarity = rarity;
    }
    return weapon;
}

}  // namespace

void PlusAuraRunner::Boot() {
    Off = !WeaponsHaveAura();
    if (!Off) {
        CreatePersistent<PlusAuraRunner>("~ZARN_PlusAura");
    }
}

void PlusAuraRunner::Update() {
    // Unscaled time keeps the checks going while the game is slowed or paused.
    if (!check_.IsDue(Time::Unscaled())) {
        return;
    }
    const Weapon weapon = AsOptionsForce(Equipped());
    OwnTier = PlusLook::TierOf(weapon.plus);
    OwnCol =
        weapon.rarity == kCommonRarity ? kCommonSteel : ZARN_IconRarityFx::ColorOf(weapon.rarity);
}

}  // namespace Orvessa::Keepwright
