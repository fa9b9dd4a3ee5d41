// The row of troops and spells that the player has brought to a battle.
#pragma once

#include <cstdint>
#include <deque>
#include <optional>
#include <vector>

#include "core/signal.hpp"
#include "data/kinds.hpp"
#include "data/player.hpp"
#include "engine/ui/controls.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/layout_rect.hpp"

namespace Orvessa::Keepwright {

/// A card: it holds the database ids of one kind that are still to be deployed. It builds its own
/// widgets: "Button" with "Icon" and "Have", and the highlight "Selected".
class DeployItem : public Component {
public:
    /// Below the button. In a bar of two rows, the name of the card below lies there.
    static constexpr float kGap = 18;

    int count() const { return Count(ids_); }
    void Add(std::int64_t databaseID);
    /// Takes the first id; -1 when there is none.
    std::int64_t Get();

    /// What a tap does.
    void Select() { chosen.Raise(); }
    void Highlight() { _selectEffects->SetActive(true); }
    void Deselect() { _selectEffects->SetActive(false); }

    Signal<> chosen;
    Handle<Image> _icon;
    Handle<Label> _haveText;
    Handle<Button> _buttonSelect;
    Handle<Node> _selectEffects;

protected:
    /// What stands before the count.
    struct Prefixes {
        std::string_view filling;
        std::string_view deploying;
    };

    explicit DeployItem(Prefixes prefixes) : prefixes_(prefixes) {}

private:
    void OnCreated() override;
    void ShowCount(std::string_view prefix);

    Prefixes prefixes_;
    std::deque<std::int64_t> ids_;
};

class UI_BattleUnit : public DeployItem {
public:
    UI_BattleUnit() : DeployItem({.filling = "x", .deploying = ""}) {}
    void Initialize(Data::UnitID kind);

    Data::UnitID id = Data::UnitID::barbarian;
};

class UI_BattleSpell : public DeployItem {
public:
    UI_BattleSpell() : DeployItem({.filling = "", .deploying = "x"}) {}
    void Initialize(Data::SpellID kind);

    Data::SpellID id = Data::SpellID::lightning;
};

/// The bar. At most one card is selected, and never an empty one.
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
    /// Whoever taps on after the last troop of a card means the troops still. Each such tap, told
    /// by `StillTaps`, keeps it so for a while longer.
    bool HasJustRunOut() const;
    void StillTaps();
    bool HaveHeroLeftToPlace() const;
    /// The hero counts; spells do not.
    bool HaveUnitLeftToPlace() const;
    bool HaveTroopLeftToPlace() const;

    /// Raised by a tap on the hero's card once he has been put down.
    Signal<> heroSought;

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

    std::optional<float> ranOutAt_;  ///< game time
};

}  // namespace Orvessa::Keepwright
