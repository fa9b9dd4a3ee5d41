// What a raid can still win.
#pragma once

#include <array>
#include <optional>

#include "data/economy.hpp"
#include "engine/ui/label.hpp"
#include "sim/battle.hpp"

namespace Orvessa::Keepwright {

/// "~ZARN_LootTable": a line for the loot and, before the battle, one for the trophies.
class LootTable {
public:
    explicit LootTable(Handle<Node> parent);

    void ZarnLootLayout(bool inBattle);
    void UpdateLoots(const Battle& battle) const;
    void ShowStakes(Data::BattleTrophies trophies, Data::BattleType type) const;

    Handle<LayoutRect> zarnLootRoot;
    Handle<Label> zarnLootGold, zarnLootFood, zarnCupWin, zarnCupLose;
    // The bare numbers, on labels that stay hidden.
    Handle<Label> _lootGoldText, _lootElixirText, _lootDarkText;
    Handle<Label> _winTrophiesText, _looseTrophiesText;

private:
    std::array<Handle<LayoutRect>, 5> zarnLootRows;
    std::optional<bool> zarnLootMode;  ///< whether the layout in force is that of the battle
};

}  // namespace Orvessa::Keepwright
