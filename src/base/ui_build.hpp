// The confirm and cancel buttons beside a building that is being placed.
#pragma once

#include <deque>
#include <functional>
#include <limits>
#include <optional>
#include <span>

#include "base/grid/build_grid.hpp"
#include "engine/ui/controls.hpp"

namespace Orvessa::Keepwright {

class Building;

/// Where the next wall of a line is offered. `chain` holds the walls confirmed one after another,
/// the newest last. The line runs on from the wall before it, else from a wall of the town that it
/// touches, and turns where it is blocked. When all that fails it is the next cell along x, free or
/// not.
Int2 NextWallCell(std::span<const Int2> chain, std::span<const Footprint> townWalls,
                  const std::function<bool(const Footprint&)>& fits);

/// A building of the town that is put on the war layout. That costs nothing.
struct WarDrop {
    std::int64_t databaseID = 0;
    std::function<void(bool confirmed)> ended;
    /// After it was confirmed: the server did not take it.
    std::function<void()> refused;
    /// Puts another wall on that cell, if one waits.
    std::function<void(Int2 cell)> offerWall;
};

/// Confirming pays at once and asks the server; after a wall it offers the next of the line.
class UI_Build : public Component {
public:
    static inline Handle<UI_Build> instanse;

    /// `parent` measures in screen pixels.
    static Handle<UI_Build> Build(Handle<Node> parent);

    void SetStatus(bool status) { _elements->SetActive(status); }
    /// Puts a building on a cell, where it can be dragged until it is confirmed or cancelled.
    /// Without `drop` it is bought.
    void Begin(Handle<Building> building, Int2 cell, std::optional<WarDrop> drop = {});
    void Confirm();
    void Cancel();
    /// Why the player cannot have the building being placed. Empty when he can.
    std::string_view CheckLimit() const;
    /// The server's answer to the oldest open request. A refused building is taken back.
    void BuildAnswered(bool accepted);

    Handle<Node> _elements;
    Handle<LayoutRect> buttonConfirm;
    Handle<LayoutRect> buttonCancel;
    Handle<Button> clickConfirmButton;
    float height = 0.06f;  ///< of the screen's height
    Vec2 size{0.0f};       ///< in pixels

private:
    void OnCreated() override;
    void LateUpdate() override;

    struct Awaited {
        Handle<Building> building;
        std::function<void()> refused;  ///< empty for one that was bought
    };

    void BuildConf(const std::optional<WarDrop>& drop);
    void CheckeWall(const std::optional<WarDrop>& drop);

    std::optional<WarDrop> drop_;
    bool isBuildingWall = false;
    // The cell of the building last confirmed.
    int wallX = 0;
    int wallY = 0;
    std::vector<Int2> wallsBuilt;
    float confirmedAt_ = std::numeric_limits<float>::lowest();  ///< the last wall, in unscaled time
    /// Answers name no building, but come in the order of the requests.
    std::deque<Awaited> awaitingAnswer_;
};

}  // namespace Orvessa::Keepwright
