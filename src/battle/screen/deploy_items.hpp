// The cards of the deploy bar.
#pragma once

#include <cstdint>
#include <deque>

#include "data/kinds.hpp"
#include "engine/ui/controls.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"

namespace Orvessa::Keepwright {

/// Holds the database ids of one kind that are still to be deployed. It builds its own widgets:
/// "Button" with "Icon" and "Have", and the highlight "Selected".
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

}  // namespace Orvessa::Keepwright
