#include "battle/screen/held_deployment.hpp"

#include "base/camera/camera_controller.hpp"
#include "base/home/ui_main.hpp"
#include "base/hooks.hpp"
#include "data/constants.hpp"
#include "engine/scene/time.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {
namespace {

static_assert(HeldRepeat::kHoldSeconds > InputActionSet::kTapSeconds, "or it would tap, too");

/// The places of a rank, in cells from its middle, in the order in which they are taken.
constexpr std::array kRank{0, 1, -1, 2, -2};

/// The next cell of a rank that stands across the way to the middle of the town.
Int2 StepAlongRank(Int2 cell) {
    const Int2 way = Int2(Data::gridSize / 2) - cell;
    const Int2 length = glm::abs(way);
    if (length.x > 2 * length.y) {
        return {0, 1};
    }
    if (length.y > 2 * length.x) {
        return {1, 0};
    }
    return way.x * way.y > 0 ? Int2(1, -1) : Int2(1, 1);
}

/// The screen point for that troop of a press. It is the pointer's own if the place is taken.
Vec2 PlaceInRank(Vec2 pointer, int troop) {
    constexpr int kSide = Data::gridSize + 2 * Data::battleGridOffset;
    constexpr Footprint kField{-Data::battleGridOffset, -Data::battleGridOffset, kSide, kSide};
    const CameraController& camera = *CameraController::instanse;
    const BuildGrid& grid = *UI_Main::instanse->_grid;
    const Int2 middle = grid.WorldToCell(camera.CameraScreenPositionToWorldPosition(pointer));
    const int offset = kRank.at(troop % Count(kRank));
    const Int2 cell = middle + StepAlongRank(middle) * offset;
    const Vec2 point = camera.WorldToScreen(grid.GetCenterPosition(cell.x, cell.y, 1, 1));
    const bool isFree = kField.Contains(cell) && Stage::LiveBattle()->CanAddUnit(cell.x, cell.y) &&
                        !BaseHooks::hudClaimsWorldTap(point) &&
                        !CameraController::IsScreenPointOverUI(point);
    return isFree ? point : pointer;
}

}  // namespace

void HeldDeployment::Update(bool troopChosen) {
    CameraController& camera = *CameraController::instanse;
    const Controls::MainActions actions = camera.inputs.Main();
    const Vec2 pointer = actions.PointerPosition().value;
    const bool pans = camera.gestures.IsPanning();
    if (!actions.Move().held) {
        press_ = Press::None;
    } else if (press_ == Press::None) {
        press_ = troopChosen && pans ? Press::Waiting : Press::Other;
        start_ = pointer;
        repeat_.Begin(Time::Unscaled());
        troops_ = 0;
    } else if (press_ == Press::Waiting &&
               (!pans || Distance(pointer, start_) > InputActionSet::kTapPixels)) {
        press_ = Press::Other;
    } else if (press_ != Press::Other && troopChosen && repeat_.IsDue(Time::Unscaled())) {
        press_ = Press::Deploying;
        camera.gestures.Stop();
        camera.ScreenClickedAt(PlaceInRank(pointer, troops_++));
    }
}

}  // namespace Orvessa::Keepwright
