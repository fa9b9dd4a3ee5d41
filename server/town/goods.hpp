// An amount of each currency of a town: a stock, a price or a reward.
#pragma once

#include <vector>

#include "data/record.hpp"

namespace Orvessa::Keepwright::Server {

// ---- How the tables write a number that depends on a level

/// The tables run from level 1 to this one.
inline constexpr int kTopLevel = 11;

/// No entry is 0, and one is the same at every level. Two are the values of level 1 and of the top
/// level, with even growth between them. More are a value for each level, the last repeating.
using Curve = std::vector<double>;

double ValueAt(const Curve& curve, int level);

/// A whole number. One that grows evenly is also rounded to two digits, to look like a price.
int WholeAt(const Curve& curve, int level);

// ---- Goods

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
