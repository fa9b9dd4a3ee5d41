// The panel in which the selected building is upgraded.
#pragma once

#include <optional>
#include <string>

#include "base/building/building.hpp"
#include "data/initialization_data.hpp"
#include "engine/ui/controls.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"

namespace Orvessa::Keepwright {

/// The box that shows the summary. It lies between the building's icon and the cost column, and is
/// as high as its text.
class UpgradePreview : public Component {
public:
    /// The box's label; the box is its parent. Empty until the panel has first been opened.
    static inline Handle<Label> previewText;

    /// The rectangles between which the box is placed.
    static void FitRefs(Handle<LayoutRect> left, Handle<LayoutRect> right);
    /// Shows the text, in a box that is made below `root` on first use.
    static void Preview(Handle<Node> root, const std::string& text);
    static void PlacePreviewUnderTitle(Handle<Label> title);
    /// Places the box sideways, and gives its width.
    static float FitWidth(LayoutRect& box);

private:
    void LateUpdate() override;
    void FitPreview();

    static inline Handle<LayoutRect> fitLeft;
    static inline Handle<LayoutRect> fitRight;

    std::optional<std::string> last;  ///< the text that the height was fitted to
};

/// The widgets below "Canvas/Upgrade/Elements". A cost's label is a child of its row.
struct UpgradeWidgets {
    Handle<Node> _elements;
    Handle<Button> _closeButton, _upgradeButton;
    Handle<Node> _maxLevelPanel, _detailsPanel;
    Handle<Label> _titleLevel, _titleBuilding;
    Handle<Image> _icon;
    Ref<Sprite> _defaultIcon;
    Handle<Label> reqGold, reqElixir, reqDark, reqGems, reqTime;
    /// The notice that says why the upgrade is blocked, whatever the reason.
    Handle<Node> _townHallRequiredPanel;
    Handle<Label> _townHallRequiredText;
};

class UI_BuildingUpgrade : public Component, public UpgradeWidgets {
public:
    static inline Handle<UI_BuildingUpgrade> instanse;

    static Handle<UI_BuildingUpgrade> Build(Handle<Node> canvas);
    explicit UI_BuildingUpgrade(const UpgradeWidgets& widgets) : UpgradeWidgets(widgets) {}

    bool isActive() const { return _active; }
    /// For `Building::selectedInstanse`. It stays closed for a building that no sync has listed.
    void Open();
    /// Starts the work at once, and tells the server.
    void Upgrade();
    void Close();
    /// Without the click.
    void Close2();

private:
    void OnCreated() override;
    void Update() override;
    void Fill();
    void ShowDetails(const Data::Building& record, const Data::ServerBuilding& next);

    /// What the player can upgrade with.
    struct Means {
        int gold = 0;
        int elixir = 0;
        int gems = 0;
        int busyBuilders = 0;

        static Means Now();
        bool operator==(const Means&) const = default;
    };

    Means filledWith_;
    std::string whyClosed_;  ///< for whoever presses the grey button
    bool _active = false;
    std::optional<Data::ServerBuilding> serverBuilding;  ///< the next level's row
    Handle<Building> selectedInstanse;
    std::int64_t id = 0;
};

}  // namespace Orvessa::Keepwright
