/*
 * Builds a building's tile from a plate, a picture and a name, fills it from the building's data,
 * and passes itself to `UI_WarLayout::instanse` when pressed. `OnCreated` has to run before
 * `Initialized`, which writes to the label and picture made there.
 */
#include "screens/war_layout/ui_war_layout_building.hpp"

#include "screens/war_layout/ui_war_layout.hpp"
#include "ui/assets_bank.hpp"

namespace Orvessa::Keepwright {

void UI_WarLayoutBuilding::OnCreated() {
    using namespace Template;
    const Handle<Image> plate = AddPlate(GetNode(), "Plate", {}, Plate::Slot);
    ZARN_NoTheme::Mark(plate);
    _button = Kit::Clickable(plate, [this] { Clicked(); });
    _icon = AddIcon(plate, "Picture", Fractions({0.1f, 0.24f}, {0.9f, 0.96f}),
                    Art("ZARN_UI2/ui2_hud_tools"));
    _name = AddLabel(plate, "Name", Fractions({0.06f, 0.04f}, {0.94f, 0.26f}), "",
                     {.size = 24, .color = Palette::INK});
}

void UI_WarLayoutBuilding::Initialized(const Data::Building& building) {
    globalID = building.id;
    _id = building.databaseID;
    _name->SetText(Language::GetBuildingName(building.id));
    // Without an icon in the bank, the picture keeps the art from `OnCreated`.
    if (Ref<Sprite> icon = AssetsBank::GetBuildingIcon(building.id)) {
        _icon->sprite = std::move(icon);
    }
}

void UI_WarLayoutBuilding::Clicked() {
    UI_WarLayout::instanse->Drop(this);
}

void UI_WarLayoutBuilding::PlaceWall(int x, int y) {
    // A negative number on either axis clears the cell: (0, 4) is kept, (-1, 4) is not.
    preferedCell = x >= 0 && y >= 0 ? std::optional(Int2(x, y)) : std::nullopt;
    Clicked();
}

}  // namespace Orvessa::Keepwright
