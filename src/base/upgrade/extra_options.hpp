// The four buttons that are added to the options bar.
#pragma once

#include "base/building/building.hpp"
#include "base/ui_building_options.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

/// Each is a copy of the bar's research entry, and stands before it. It lives on the bar's node.
class ExtraOptions : public Component {
public:
    struct Entry {
        Handle<Node> root;
        Handle<Button> button;
        Handle<Label> label;
        Handle<Image> icon;
        UI_BuildingOptions::Act act = nullptr;

        void Show(std::string_view text, UI_BuildingOptions::Act action);
    };

    /// Empty until the bar has first been shown or hidden.
    static inline Handle<ExtraOptions> instance;

    /// Chooses the buttons for the selected building.
    static void OnOptions(const UI_BuildingOptions& bar, bool shown);

    Entry removeButton;  ///< takes a wall cell down
    Entry cancelButton;  ///< calls a construction off
    Entry rotateButton;
    Entry optionButton;  ///< opens the building's screen, or makes and unmakes a gate

private:
    void OnCreated() override;
    void Make(Entry& entry, std::string name);
    void OfferFor(Handle<Building> building);
    void OfferWall(const Data::Building& record);
    void OfferScreen(Data::BuildingID kind);

    Ref<Sprite> optionIconDefault_;
};

}  // namespace Orvessa::Keepwright
