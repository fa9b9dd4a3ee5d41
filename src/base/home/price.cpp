/*
 * Weighs a price against the player's balances and turns the outcome into words, an icon or a
 * colour for a screen. CanAfford, MissingGoods and ShownCost::Of read Player::instanse afresh on
 * each call, so a player must exist first. ShowPrice takes its verdict from the caller, and
 * nothing is spent here.
 */
#include "base/home/price.hpp"

#include "core/strings.hpp"
#include "services/language/i18n.hpp"
#include "session/player.hpp"

namespace Orvessa::Keepwright {

bool CanAfford(const Price& price) {
    const Player& player = *Player::instanse;
    return player.data.gems >= price.gems && player.elixir >= price.elixir &&
           player.gold >= price.gold && player.darkElixir >= price.darkElixir;
}

std::string MissingGoods(const Price& price) {
    const Player& player = *Player::instanse;
    std::vector<std::string> missing;
    // Strictly less, so the written gap is at least 1: 500 needed and 320 held gives 180.
    if (player.elixir < price.elixir) {
        missing.push_back(WrittenNumber(price.elixir - player.elixir) + " Lương thực");
    }
    if (player.gold < price.gold) {
        missing.push_back(WrittenNumber(price.gold - player.gold) + " Vàng");
    }
    return Strings::Join(missing, ", ");
}

ShownCost ShownCost::Of(const Price& price) {
    const Player& player = *Player::instanse;
    const ShownCost resources[] = {{price.gold, player.gold, "Icons/gold", "Vàng"},
                                   {price.elixir, player.elixir, "Icons/elixir", "Lương thực"},
                                   {price.darkElixir, player.darkElixir, "Icons/dark", "Bạc"}};
    // The table's order decides. A price of 200 gold and 50 elixir shows the gold alone, so
    // IsMet() can be true while CanAfford() is false.
    for (const ShownCost& cost : resources) {
        if (cost.amount >= 1) {
            return cost;
        }
    }
    // A price of nothing also ends here, as 0 gems.
    return {.amount = price.gems,
            .held = player.data.gems,
            .icon = "Icons/gems",
            .currencyName = "Kim Nguyên Bảo",
            .inGems = true};
}

bool ShowPrice(Label& label, int amount, bool affordable) {
    constexpr Color kTooDear{1, 0, 0, 1};
    label.SetText(WrittenNumber(amount));
    label.color = affordable ? kWhite : kTooDear;
    return affordable;
}

}  // namespace Orvessa::Keepwright
