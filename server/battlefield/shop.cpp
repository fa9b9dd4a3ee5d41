/*
 * Sells potions, scrolls and mana for a hero's supplies, and applies what drinking does. `Buy`
 * finds the price and the counter for an item, `Trade` checks and books the purchase, and the
 * result is announced even when it is a refusal. Mana is drunk by a call, while `BfPotions`
 * notices a potion afterwards from the hero's cooldown.
 */
#include "server/battlefield/shop.hpp"

#include <algorithm>

namespace Orvessa::Keepwright::Server {
namespace {

// `held` refers to the hero's or the record's own counter, so raising it in `Trade` hands over the
// goods.
struct Goods {
    const BfGoodsRules& rules;
    int& held;
};

std::optional<Goods> GoodsOf(const BfShopRules& shop, RoomHero& buyer, BfRecord& record, int item) {
    switch (item) {
        case BfCodes::POTION:
            return Goods{shop.potion, buyer.mover.pot};
        case BfCodes::SCROLL:
            return Goods{shop.scroll, buyer.mover.scr};
        case BfCodes::MANA:
            return Goods{shop.mana, record.mana};
        default:
            return std::nullopt;
    }
}

// The first check that fails gives the answer, and nothing changes until all have passed.
BfCodes::Purchase Trade(const Battleground& ground, const RoomHero& buyer, BfRecord& record,
                        const Goods& goods) {
    if (!IsAtShop(ground, buyer)) {
        return BfCodes::NOT_AT_HOME;
    }
    if (goods.held >= goods.rules.most) {
        return BfCodes::FULL;
    }
    if (record.supplies < goods.rules.price) {
        return BfCodes::TOO_POOR;
    }
    record.supplies -= goods.rules.price;
    ++goods.held;
    return BfCodes::BOUGHT;
}

}  // namespace

bool IsAtShop(const Battleground& ground, const RoomHero& hero) {
    const MpPoint spawn = ground.map.camps.at(hero.Team()).bfSpawn;
    return !hero.IsDown() && Distance(hero.Place(), spawn) < ground.rules.shop.reach;
}

void Buy(Battleground& ground, RoomHero& buyer, BfRecord& record, int item) {
    if (const auto goods = GoodsOf(ground.rules.shop, buyer, record, item)) {
        const BfCodes::Purchase result = Trade(ground, buyer, record, *goods);
        ground.Announce(BfCodes::BE_BUY, buyer.ent, item, result, buyer.Place());
    }
}

void DrinkMana(Battleground& ground, RoomHero& drinker, BfRecord& record) {
    if (drinker.IsDown() || record.mana < 1 || record.manaCdTicks > 0) {
        return;
    }
    --record.mana;
    record.manaCdTicks = ground.rules.shop.manaCooldownTicks;
    HalveCooldowns(drinker);
    ground.Announce(BfCodes::BE_POT, 0, 0, 0, drinker.Place());
}

void BfPotions::Advance(Battleground& ground, Field& field) {
    for (RoomHero& hero : field.heroes) {
        // A cooldown that has risen means a potion was drunk: 0 to 300 counts, 300 to 299 does
        // not. It is stored for those who are down too, so that no heal waits for their return.
        const int before = std::exchange(cooldowns_[hero.ent], hero.mover.potCd);
        if (hero.mover.potCd > before && !hero.IsDown()) {
            const float healed = ground.rules.shop.potionHeals * static_cast<float>(hero.maxHealth);
            hero.health = std::min(hero.health + ToInt(healed), hero.maxHealth);
            ground.Announce(BfCodes::BE_POT, 0, 0, 0, hero.Place());
        }
    }
}

}  // namespace Orvessa::Keepwright::Server
