// An amount of each currency of a town: a stock, a price or a reward.
#pragma once

#include "data/record.hpp"
#include "server/frame/curve.hpp"

namespace Orvessa::Keepwright::Server {

struct Goods {
    int gold = 0;
    int elixir = 0;  ///< shown to the player as food
    int dark = 0;
    int gems = 0;

    bool Covers(const Goods& price) const {
        return gold >= price.gold && elixir >= price.elixir && dark >= price.dark &&
               gems >= price.gems;
    }

    Goods operator+(const Goods& more) const {
        return {gold + more.gold, elixir + more.elixir, dark + more.dark, gems + more.gems};
    }
    Goods operator-(const Goods& less) const {
        return {gold - less.gold, elixir - less.elixir, dark - less.dark, gems - less.gems};
    }
    bool operator==(const Goods&) const = default;
};
RECORD(Goods, gold, elixir, dark, gems);

/// The currencies that need room in a storage.
inline constexpr int Goods::* kStoredGoods[] = {&Goods::gold, &Goods::elixir, &Goods::dark};

/// Goods that depend on a level.
struct GoodsCurve {
    Curve gold;
    Curve elixir;
    Curve dark;
    Curve gems;

    Goods At(int level) const {
        return {WholeAt(gold, level), WholeAt(elixir, level), WholeAt(dark, level),
                WholeAt(gems, level)};
    }
};
RECORD(GoodsCurve, gold, elixir, dark, gems);

}  // namespace Orvessa::Keepwright::Server
