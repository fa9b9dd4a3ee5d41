/*
 * Carries a hero into the tower and its finds back out. Challenger::Load takes a snapshot of the
 * hero's fighting values, playing time and provisions, while Provisions reads and writes the
 * bottles of an account. GiveSpoils pays silver and experience, rolls the drops and puts each find
 * away through Pocket. It then adds the totals to the account's idling record.
 */
#include "server/floors/challenger.hpp"

#include "core/numbers.hpp"
#include "server/hero/fighter.hpp"
#include "server/hero/health.hpp"
#include "server/hero/rewards.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

// A key that starts like this is reported as IRON, any other item as GEAR.
constexpr std::string_view kIron = "ITEM_TINH_THIET_";

/// Whoever hunts for days with a full bag keeps no more than these waiting. The rest is sold.
constexpr int kMostWaiting = 200;

TowerLoot Pocket(Hero& hero, const std::string& key) {
    const int price = ItemKindOf(hero.realm, key).price;
    // An item is sold only if it has a price, the waiting list is full and the bag has no room for
    // it. With 199 waiting it is still given, and an item without a price is given even beyond
    // 200.
    if (price > 0 && Count(hero.waiting) >= kMostWaiting && !hero.HasRoomFor({.key = key})) {
        hero.Earn(price);
        return {.type = TowerCodes::SILVER, .amount = price};
    }
    return {.type = key.starts_with(kIron) ? TowerCodes::IRON : TowerCodes::GEAR,
            .amount = hero.Give(key).waits ? TowerCodes::kWaits : 1,
            .item = key};
}

}  // namespace

void Provisions::AddSchema(Realm& realm) {
    realm.schema.Add("floors", {R"(CREATE TABLE tower_provisions (
        account INTEGER PRIMARY KEY REFERENCES accounts ON DELETE CASCADE,
        potions INTEGER NOT NULL,
        mana INTEGER NOT NULL
    ))"});
}

Provisions Provisions::Load(Realm& realm, AccountId account, const TowerFightRules& rules) {
    const auto row =
        realm.db.FirstRow("SELECT potions, mana FROM tower_provisions WHERE account = ?", account);
    // The first amounts apply only until something is stored. A player who has used up everything
    // has a row with zeros and gets no new bottles here.
    return row ? Provisions{.potions = row->Int("potions"), .mana = row->Int("mana")}
               : Provisions{.potions = rules.potion.atFirst, .mana = rules.mana.atFirst};
}

void Provisions::Store(Realm& realm, AccountId account) const {
    realm.db.Run("REPLACE INTO tower_provisions VALUES (?, ?, ?)", account, potions, mana);
}

Challenger Challenger::Load(Realm& realm, AccountId account, const TowerFightRules& rules) {
    const Hero hero = LoadHero(realm, account);
    if (!hero.HasSect()) {
        // A hero without a sect gives an empty challenger, with strength and health 0.
        return {};
    }
    const Data::Unit unit = UnitOf(hero);
    return {.strength = StrengthOf(unit),
            .attack = RoundToInt(unit.damage),
            .health = unit.health,
            .critPct = unit.zarnCritPct,
            .critFactor = unit.zarnCritMul,
            .dodgePct = unit.zarnDodgePct,
            .passives = {.auraCells = unit.zarnAuraRadius,
                         .auraHarmPct = unit.zarnAuraDotPct,
                         .auraHealPct = unit.zarnAuraRegenPct,
                         .rescuePct = unit.zarnAutoHealPct,
                         .rescueBelow = unit.zarnAutoHealBelow,
                         .rescueSeconds = ToInt(unit.zarnAutoHealCd)},
            .isHealing = HealthOf(hero).IsKnockedOut(),
            .time = Idling(realm, account).TimeToPlay(),
            .provisions = Provisions::Load(realm, account, rules)};
}

std::vector<TowerLoot> GiveSpoils(Realm& realm, AccountId account, const Spoils& spoils) {
    // The silver entry is there even when it is 0. The check for a certain drop relies on it: a
    // size of 1 means that no item was found.
    std::vector<TowerLoot> loot = {{.type = TowerCodes::SILVER, .amount = spoils.silver}};
    Reward reward{.silver = spoils.silver, .xp = spoils.xp};
    EditHero(realm, account, [&](Hero& hero) {
        reward = CountingFor(hero, reward);
        GrantReward(hero, reward);
        for (const Drop& drop : spoils.drops) {
            // Each drop is rolled on its own for each try, so two drops with three tries can bring
            // up to six items.
            for (int i = 0; i < spoils.tries; ++i) {
                if (const std::optional<std::string> key = RollDrop(hero, drop)) {
                    loot.push_back(Pocket(hero, *key));
                }
            }
        }
        if (spoils.isCertain && loot.size() == 1) {
            // A certain drop needs at least one entry in the list of drops, as the first is taken
            // without a roll.
            if (const std::optional<std::string> key = KeyOfDrop(hero, spoils.drops.front())) {
                loot.push_back(Pocket(hero, *key));
            }
        }
    });
    // Silver from items sold in Pocket is included, and the experience is the amount that
    // CountingFor left.
    Idling(realm, account).AddSpoils(SilverIn(loot), reward.xp);
    return loot;
}

int SilverIn(const std::vector<TowerLoot>& loot) {
    int silver = 0;
    for (const TowerLoot& find : loot) {
        // A reward of 50 and an item sold for 30 make 80. The amounts of other finds are item
        // counts or the mark for waiting, so they must stay out.
        silver += find.type == TowerCodes::SILVER ? find.amount : 0;
    }
    return silver;
}

}  // namespace Orvessa::Keepwright::Server
