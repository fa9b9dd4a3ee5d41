// The home screen: the town's display and buttons, and the owner of the grid and the templates.
#pragma once

#include "base/building/building.hpp"
#include "base/grid/build_grid.hpp"
#include "data/initialization_data.hpp"
#include "engine/ui/controls.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"

namespace Orvessa::Keepwright {

/// The widgets below "Canvas/Main/Elements".
struct HomeWidgets {
    Handle<Node> _elements;
    Handle<Label> _goldText, _elixirText, _darkText, _gemsText;
    Handle<Label> _usernameText, _xpText, _trophiesText, _levelText;
    Handle<Image> _goldBar, _elixirBar, _darkBar, _gemsBar, _xpBar;
    Handle<Button> _shopButton, _battleButton, _chatButton, _settingsButton, _rankingButton;
    Handle<Button> _addGemsButton, _addShieldButton, _buyResourceButton, _battleReportsButton;
    /// Beside gold and elixir; they do what `_buyResourceButton` does.
    std::vector<Handle<Button>> resourceAddButtons;
    Handle<Button> addSilverButton;
    Handle<Label> _buildersText, _shieldText;
    Handle<Node> _battleReportsNew;
};

/// The grid, and what the town's objects are made from.
struct TownParts {
    Handle<BuildGrid> _grid;
    std::vector<Handle<Building>> _buildingPrefabs;
    /// Holds the widgets that follow the world. Its units are screen pixels.
    Handle<Node> buttonsParent;
    Handle<UI_Button> buttonCollectGold, buttonCollectElixir, buttonCollectDarkElixir;
    Handle<UI_Bar> barBuild;
};

/// A kind's template and its row of level 1. Both are there, or neither.
struct BuildingPrefab {
    Handle<Building> building{};
    const Data::ServerBuilding* row = nullptr;

    explicit operator bool() const { return row != nullptr; }
};

class UI_Main : public Component, public HomeWidgets, public TownParts {
public:
    static inline Handle<UI_Main> instanse;
    /// Raised after a sync has written the player's name, level and experience.
    static inline Signal<> playerShown;

    UI_Main(const HomeWidgets& widgets, TownParts parts)
        : HomeWidgets(widgets), TownParts(std::move(parts)) {}

    bool isActive() const { return _active; }
    /// Every screen that covers the town hides it when it opens, and shows it when it closes.
    void SetStatus(bool status);
    void ChangeUnreadBattleReports(int count);

    BuildingPrefab GetBuildingPrefab(Data::BuildingID id) const;
    /// Brings the grid into line with the buildings of the last sync.
    void DataSynced();
    /// The record's building, found or made at its cell of the layout on show. Empty for a kind
    /// without a template.
    Handle<Building> ShowBuilding(const Data::Building& record);
    bool haveAvalibaleBuilder() const { return busyWorkers < workers; }

    // Both write the session's values into the display.
    void ShowResources();
    void ShowPlayer();

    void ShopButtonClicked();
    void BattleButtonClicked();
    void ChatButtonClicked();
    void SettingsButtonClicked();
    void RankingButtonClicked();
    void BattleReportsButtonClicked();
    void AddGems();
    void BuyResource();
    void AddSilver();
    void AddShield();

private:
    void OnCreated() override;
    void Start() override;
    void Update() override;
    void OnDestroyed() override;
    void OnLeave();

    bool _active = true;
    int workers = 0;
    int busyWorkers = 0;
};

/// Marks the hero's place on the home screen. It has no behaviour.
class UI_Heros : public Component {};

}  // namespace Orvessa::Keepwright
