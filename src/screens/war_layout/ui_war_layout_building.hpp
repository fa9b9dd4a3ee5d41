// The tile of a building that has no place in the war layout yet.
#pragma once

#include "data/building.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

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

}  // namespace Orvessa::Keepwright
