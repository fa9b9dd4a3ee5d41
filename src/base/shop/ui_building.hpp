// One entry of the building shop.
#pragma once

#include "data/initialization_data.hpp"
#include "engine/ui/button.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"

namespace Orvessa::Keepwright {

class UI_Building : public Component {
public:
    /// The card that every entry is copied from.
    static Handle<UI_Building> Build(Handle<Node> parent);

    /// Shows the kind's name, price and count, and enables the entry if it can be bought.
    void Initialize(bool haveWorker);
    void Clicked();
    void Info();

    std::unique_ptr<Component> Copy() const override {
        return std::make_unique<UI_Building>(*this);
    }

    Data::BuildingID id = Data::BuildingID::townhall;
    Handle<Button> _button, _buttonInfo;
    Handle<Image> _icon, _resourceIcon;
    Handle<Label> _titleText, _resourceText, _timeText, _countText;
    Handle<Label> _unlockText;  ///< the town hall that allows more

private:
    void Start() override;
    void Relink(const CopyMap& copies) override;

    void ShowKind();
    /// False when the town may have no more.
    bool ShowCount(int count);
    /// False when the player cannot pay.
    bool ShowCost(Data::ServerBuilding& row, int count);
};

}  // namespace Orvessa::Keepwright
