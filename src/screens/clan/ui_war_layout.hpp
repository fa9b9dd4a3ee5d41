// The editor of the layout in which the town defends itself in a clan war.
#pragma once

#include "data/building.hpp"
#include "screens/parts/lists.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

/// The tile of a building that has no place in the war layout yet.
class UI_WarLayoutBuilding : public Component {
public:
    static constexpr const char* kName = "UI_WarLayoutBuilding";
    static constexpr float kLength = 0.16f * kReferenceSize.y;

    void Initialized(const Data::Building& building);
    void Clicked();
    void PlaceWall(int x, int y);

    std::int64_t _id = 0;  ///< the building's database id
    Data::BuildingID globalID{};
    std::optional<Int2> preferedCell;  ///< where it is dropped; chosen by the first click
    Handle<Button> _button;
    Handle<Image> _icon;
    Handle<Label> _name;

private:
    void OnCreated() override;
};

/// The editor borrows the town's grid, camera and confirm bar, which send war cells while its view
/// is on the stage. Buildings without a war cell wait on a strip of tiles.
class UI_WarLayout : public Component {
public:
    static inline Handle<UI_WarLayout> instanse;

    static void Build(Handle<Node> canvas);

    bool isActive() const { return _elements->ActiveSelf(); }
    void SetStatus(bool status);
    /// Also gives up a drop that was not confirmed.
    void Back();
    /// Shows every building that has a war cell.
    void DataSynced();

    /// Puts the tile's building on the grid, to be confirmed.
    void Drop(Handle<UI_WarLayoutBuilding> tile);
    /// The first wall that waits; empty without one.
    Handle<UI_WarLayoutBuilding> FirstWall() const;

    Handle<Node> _elements;
    Handle<Button> _backButton;
    Rows<UI_WarLayoutBuilding> buildingItems;
    Handle<UI_WarLayoutBuilding> placingItem;  ///< hidden while its building is being dropped

private:
    void OnCreated() override { instanse = this; }
    void OnDestroyed() override;
    void Update() override;
    void PlaceBuildings();
    void DropEnded(bool confirmed);
    /// The server refused it its place.
    void OfferAgain(std::int64_t id);
    void ClearItems();

    Handle<Node> emptyNote_;
};

}  // namespace Orvessa::Keepwright
