// The row of troops and spells that the player has brought to a battle.
#pragma once

#include <vector>

#include "battle/screen/deploy_items.hpp"
#include "data/player.hpp"
#include "engine/ui/layout_rect.hpp"

namespace Orvessa::Keepwright {

/// At most one card is selected, and never an empty one.
class DeployBar {
public:
    /// At the bottom left of the parent.
    explicit DeployBar(Handle<Node> parent);

    void AddHero();
    /// A card for each kind of the ready troops that may march, and of the ready spells.
    void AddArmy(const Data::Player& player);
    void Clear();

    void UnitSelected(Data::UnitID kind);
    void SpellSelected(Data::SpellID kind);
    /// Empty when there is none.
    Handle<DeployItem> Selected() const;
    /// Takes an id from the selected card, and lets go of the card if that was its last.
    std::int64_t TakeSelected();
    bool HaveHeroLeftToPlace() const;
    /// The hero counts; spells do not.
    bool HaveUnitLeftToPlace() const;

    const Handle<LayoutRect> battleItemsGridRoot;
    const Handle<LayoutRect> battleItemsGrid;
    std::vector<Handle<UI_BattleUnit>> units;
    std::vector<Handle<UI_BattleSpell>> spells;
    // Places in those lists; -1 for none.
    int selectedUnit = -1;
    int selectedSpell = -1;

private:
    Handle<UI_BattleUnit> CardOf(Data::UnitID kind);
    Handle<UI_BattleSpell> CardOf(Data::SpellID kind);
    Handle<Node> AddCell(std::string name) const;
    void Choose(int unit, int spell);
};

}  // namespace Orvessa::Keepwright
