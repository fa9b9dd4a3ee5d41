// The painted objects that the table of icons is made of.
#pragma once

#include "content/generator/kit/paint/emblem.hpp"

namespace Orvessa::Keepwright::Content::Paint::Emblems {

// Wealth and trade.
Emblem Coin();
Emblem Coins();
Emblem Rice();
Emblem SilverBars();
Emblem GoldIngot();
Emblem Chest();
Emblem Purse();
Emblem Basket();
Emblem Gift();
Emblem Scales();
Emblem Stall();
Emblem Cart();
Emblem TreasureHouse();

// War and the town.
Emblem Sword();
Emblem Swords();
Emblem Shield();
Emblem Banner();
Emblem Fort();
Emblem Pagoda();
Emblem Gate();
/// A folded map with the way to a flag.
Emblem BattlePlan();
Emblem Tools();
Emblem Seal();
Emblem Drum();
Emblem Bubble();

// What a hero carries.
Emblem Robe();
Emblem Hat();
Emblem Boot();
Emblem Pendant();
Emblem Book();
Emblem Gourd();
Emblem Scroll();
Emblem Letter();

}  // namespace Orvessa::Keepwright::Content::Paint::Emblems
