// The building shop, where every placement begins.
#pragma once

#include "base/shop/ui_building.hpp"

namespace Orvessa::Keepwright {

class UI_Shop : public Component {
public:
    static inline Handle<UI_Shop> instanse;

    static Handle<UI_Shop> Build(Handle<Node> canvas);

    bool isActive() const { return _active; }
    /// Opening refreshes the resources and every entry.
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
    void OnCreated() override { instanse = this; }
    void Start() override;
    void OnDestroyed() override;
    void Refresh();

    bool _active = false;
};

}  // namespace Orvessa::Keepwright
