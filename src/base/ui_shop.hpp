// The building shop, where every placement begins.
#pragma once

#include "data/initialization_data.hpp"
#include "engine/ui/controls.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"

namespace Orvessa::Keepwright {

/// One entry of the shop.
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

private:
    void Start() override;
    void Relink(const CopyMap& copies) override;

    void ShowKind();
    std::string WhyClosed(const Data::ServerBuilding& row, int count, bool canBegin) const;
    /// False when the town may have no more.
    bool ShowCount(int count);
    /// False when the player cannot pay.
    bool ShowCost(Data::ServerBuilding& row, int count);

    std::string whyClosed_;  ///< for the player who presses the card nevertheless
};

class UI_Shop : public Component {
public:
    static inline Handle<UI_Shop> instanse;

    static Handle<UI_Shop> Build(Handle<Node> canvas);

    bool isActive() const { return _active; }
    /// The resources and every entry are refreshed as it opens, and after every sync.
    void SetStatus(bool status);
    void CloseShop();
    bool IsBuildingInShop(Data::BuildingID id) const;
    /// Starts to place a new building; a negative cell means the best free one. False when the
    /// kind is unknown or too dear.
    bool PlaceBuilding(Data::BuildingID id, int x = -1, int y = -1);

    Handle<Node> _elements;
    Handle<Button> _closeButton;
    Handle<LayoutRect> _buildingsGrid;
    Handle<Label> _goldText, _elixirText, _darkText, _gemsText;
    Handle<UI_Building> _buildingPrefab;
    std::vector<Data::BuildingID> _buildingsAvailable;
    std::vector<Handle<UI_Building>> ui_buildings;

private:
    void OnCreated() override;
    void Start() override;
    void Update() override;
    void Refresh();

    bool _active = false;
};

}  // namespace Orvessa::Keepwright
