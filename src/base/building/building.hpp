// The scene object of one building on the grid.
#pragma once

#include "base/building/building_look.hpp"
#include "core/clock.hpp"
#include "data/building.hpp"

namespace Orvessa::Keepwright {

class UI_Bar;
class UI_Button;

/// Values of a request's layout field.
namespace TownLayout {
inline constexpr int kCurrent = 0;
inline constexpr int kHome = 1;
inline constexpr int kWar = 2;
/// `kWar` while the war-layout editor is open, else `kHome`.
int Current();
}  // namespace TownLayout

/// It stands at the bottom corner of its footprint. Its art is in `look`.
class Building : public Component {
public:
    using Level = BuildingLook::Level;
    using Angles = BuildingLook::Angles;
    using Wall = BuildingLook::Wall;

    static inline Handle<Building> buildInstanse;  ///< the one being placed
    static inline Handle<Building> selectedInstanse;

    Building() = default;
    Building(Data::BuildingID kind, BuildingLook art) : id(kind), look(std::move(art)) {}

    /// A new building at the world's origin, made from this template.
    Handle<Building> Instantiate() const;

    // ---- The record

    Data::Building& data() { return _data; }
    const Data::Building& data() const { return _data; }
    int& level() { return _data.level; }
    bool& isCons() { return _data.isConstructing; }
    /// Takes a synced record, unless it is older than a local change or of a lower level.
    void SetData(const Data::Building& record);
    void ForceData(const Data::Building& record);
    /// The server refused a change: its next fresh record counts, even with a lower level.
    void TrustNextRecord() { trustsNextRecord_ = true; }
    /// It changed here after the last sync was asked for.
    bool HasPendingChange() const;
    static Int2 GetBuildingPosition(const Data::Building& record, int layout);

    // ---- Its place

    int rows() const { return _rows; }
    int columns() const { return _columns; }
    void SetSize(int rowCount, int columnCount);
    /// Where it stands now, also while it is dragged.
    int currentX() const { return current_.x; }
    int currentY() const { return current_.y; }
    /// Where the server has it.
    int originalX() const { return original_.x; }
    int originalY() const { return original_.y; }
    Footprint GetFootprint() const { return {current_.x, current_.y, _rows, _columns}; }

    /// Puts it on a cell for good. Unless `notMovingIntended`, its base is tinted by fit.
    void PlacedOnGrid(int x, int y, bool notMovingIntended = false);
    void SetPosition(int x, int y);
    void SetBaseColor();
    void ShowBase(bool shown) { look.ShowBase(shown); }

    // ---- Selecting, moving and placing

    void Selected();
    void Deselected();
    void StartMovingOnGrid() { dragStart_ = current_; }
    /// One step of a drag, between two world points of the pointer.
    void UpdateGridPosition(Vec3 basePosition, Vec3 currentPosition);
    /// Sends the move if it fits; if not, `resetIfNot` puts the building back.
    void SaveLocation(bool resetIfNot);
    /// Cancels its placement, and destroys it.
    void RemovedFromGrid();
    void BuildForFirstTimeStarted();

    // ---- What it shows

    void CheckLevel();
    void CheckWall();
    /// Refreshes its collect button, boost and construction bar; ends a construction that is due.
    void AdjustUI(bool checkLevel = false);
    void Collect();

    Handle<Node> shootTarget() const { return look._center ? look._center : GetNode(); }
    void LookAt(Vec3 target) { look.Face(target - shootTarget()->Position()); }
    Handle<Node> GetMuzzle() const { return look.Muzzle(); }
    /// The name of the shown level's shots ("arrow", "bolt", "stone", "fire"); empty for none.
    std::string GetProjectile() const;

    std::unique_ptr<Component> Copy() const override { return std::make_unique<Building>(*this); }

    Data::BuildingID id = Data::BuildingID::townhall;
    BuildingLook look;
    std::int64_t databaseID = 0;  ///< 0 until the server has confirmed it
    bool scout = false;           ///< part of a town that is only viewed
    /// Stamp it with `Clock::Steady()` at every local change, so that a late sync cannot undo that.
    DateTime lastChange = Clock::Steady();
    bool waitingReplaceResponse = false;  ///< a move has been sent, and not been answered
    DateTime lastMove;                    ///< when it was sent. Its record stays as it is
    DateTime lastTurn;                    ///< when it was turned here. Its record has that at once
    /// What marks it just now: the art that stands for it, flat or a model, is multiplied by it.
    Color mark{1, 1, 1, 1};

    // These lie on the canvas, and are destroyed with the building.
    Handle<UI_Button> collectButton;
    Handle<UI_Bar> buildBar;
    Handle<UI_Bar> healthBar;

    bool collecting = false;  ///< the answer to a collection is awaited
    bool collectTimeout = false;
    float collectTimer = 0;

    int serverIndex = 1;  ///< while it is placed: its row among the server's buildings
    // What confirming it cost; held against every sync until the server lists the building.
    int placeGemCost = 0;
    int placeElixirCost = 0;
    int placeDarkElixirCost = 0;
    int placeGoldCost = 0;

private:
    void OnCreated() override { look.Prepare(shootTarget()->Position()); }
    void Update() override { AdjustUI(false); }
    void OnDestroyed() override;
    void Relink(const CopyMap& copies) override { look.Relink(copies); }

    void DataSet();
    void AdjustCollectButton();
    void AdjustConstruction();

    Data::Building _data;
    bool trustsNextRecord_ = false;
    int _rows = 1;
    int _columns = 1;
    Int2 current_{0};
    Int2 dragStart_{0};
    Int2 original_{0};
};

/// The middle of its footprint.
Vec3 CellCenter(const Building& building);
/// Where its guard stands, who may have walked off; for any other building, `CellCenter`.
Vec3 VisualCenter(const Building& building);

}  // namespace Orvessa::Keepwright
