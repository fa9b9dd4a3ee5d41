/*
 * Shows a 3D ghost of the building that is being placed or moved. PreviewTick is the entry: it
 * finds that building and calls Follow, or Settle when there is none, and then tends the ghosts of
 * new buildings already put down. Follow remakes the ghost whenever its key changes, that is the
 * kind, level, rotation, cell or mode. While a building is moved, its own model is switched off
 * and kept in movedGo, and whoever clears movedGo there has to switch it on again. A ghost handed
 * to confirmed_ no longer belongs to the current placement.
 */
#include "world3d/city/placement_ghost.hpp"

#include "base/camera/camera_controller.hpp"
#include "base/ui_build.hpp"
#include "engine/render/assets/properties.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/controls.hpp"
#include "launch/option.hpp"
#include "world3d/city/dressing.hpp"
#include "world3d/city/kit_library.hpp"
#include "world3d/city/shadows.hpp"
#include "world3d/city/walls.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Shows a building in 3D while it is being placed or moved.
constexpr OnUnlessZero ShowsPlacement{"-zarnplace3d"};

/// It stays where it was put down until the town has been built anew.
constexpr OnUnlessZero Lingers{"-zarnplacesettle"};

constexpr float kLingerSeconds = 3;  ///< of a moved building, whose own model waits meanwhile
constexpr Color kBadTint{1, 0.45f, 0.40f};

void EndSight() {
    ShaderGlobals().SetVector("_ZarnSee", Vec4(0.0f));
}

/// Makes a hole in whatever stands before the ghost: a new building often begins behind others.
void KeepInSight(Handle<Node> ghost) {
    constexpr float kSpread = 1.05f;      // of its longer side
    constexpr float kSunk = 0.4f;         // of that: the shaders look from the chest of a figure up
    constexpr float kStillShown = 0.15f;  // of what is in the way
    const std::optional<Bounds> box = ghost ? ShownBounds(ghost) : std::nullopt;
    if (!box) {
        EndSight();
        return;
    }
    const Vec3 size = box->Size();
    const float radius = std::max(size.x, size.z) * kSpread;
    // For a box of 4 by 6 by 3 the radius is 4.2, and the point lies 0.4 * 4.2 = 1.68 below the
    // box's bottom.
    const Vec3 foot = box->center - kUp * (box->extents.y + kSunk * radius);
    ShaderGlobals().SetVector("_ZarnSee", Vec4(foot, 1.0f));
    ShaderGlobals().SetVector("_ZarnSeeP", {radius, kStillShown, 0, 0});
    for (const Handle<Renderer>& part : ghost->GetAllInTree<Renderer>(Inactive::Include)) {
        part->Overrides().SetVector("_ZarnSee", Vec4(0.0f));  // it does not hide itself
    }
}

bool SpotIsRefused() {
    const Handle<UI_Build> bar = UI_Build::instanse;
    // The placement bar has already judged the spot, so its confirm button is read instead of
    // testing the ground again. Without a bar or a button nothing counts as refused.
    return bar && bar->clickConfirmButton && !bar->clickConfirmButton->interactable;
}

Int2 CellOf(const Building& building) {
    return CellRect::Of(building).Min();
}

// The piece depends on the neighbouring walls, so the mask has to hold those that are to join it.
Handle<Node> WallGhost(const City& city, Int2 cell, const CellMask& walls, int level) {
    const Handle<Node> ghost = AddWorldNode("~W3D_PLACE_WALL", city.cityRoot);
    AddWallPieces(city, ghost, WallRun::Through(cell, walls), level);
    return ghost;
}

Handle<Node> BuildingGhost(const City& city, const Building& building, int level) {
    const Data::BuildingID id = building.data().id;
    const Handle<Node> ghost = KitLibrary::StageModel(id, level, "~W3D_PLACE_", city.cityRoot);
    if (!ghost) {
        return {};
    }
    // The stage model carries its levels of detail side by side; without this the coarse ones
    // would be drawn over the fine one.
    for (const Handle<Node> part : ghost->GetAllInTree<MeshRenderer>()) {
        part->SetActive(!IsCoarseLod(part->Name()));
    }
    Site site{.foot = CellRect::Of(building), .rotSide = ChosenDoorSide(building)};
    city.grid.SetDoor(site);
    // StageModel has returned a ghost, so the table has a row for this kind and Find is not null.
    KitLibrary::Fit(ghost->Find("body"), SiteFit(city, *AssetTable::Find(id), site, level));
    return ghost;
}

}  // namespace

void PlacementGhost::Forget() {
    DropGhost();
    // The list is taken out before the reset wipes it. Only the buildings go back in, without
    // ghosts, and TendConfirmed makes those anew.
    std::vector<Confirmed> confirmed = std::exchange(confirmed_, {});
    *this = {};
    for (const Confirmed& each : confirmed) {
        confirmed_.push_back({.building = each.building});  // the next city may lack it, too
    }
}

void PlacementGhost::PreviewTick(City& city) {
    const Handle<CameraController> view = CameraController::instanse;
    const Handle<Building> carried = CarriedBuilding();
    // A new building takes precedence over one that is being carried.
    const bool moving = !Building::buildInstanse && carried;
    const Handle<Building> building = moving ? carried : Building::buildInstanse;
    if (city.Home && building && view && (view->isPlacingBuilding || moving) && ShowsPlacement()) {
        Follow(city, building, moving);
    } else {
        Settle(city);
    }
    // Runs after both branches, because either may have added to confirmed_ or cleared ghosts
    // there that must be remade.
    TendConfirmed(city);
}

Handle<Building> PlacementGhost::CarriedBuilding() {
    const Handle<CameraController> view = CameraController::instanse;
    const Handle<Building> held =
        view && view->isReplacingBuilding ? Building::selectedInstanse : Handle<Building>();
    // A building that is selected but still on its original cell is not being carried. From (5, 7)
    // it counts once it stands on (6, 7), and no longer when it is back.
    const bool isAway = held && Int2(held->originalX(), held->originalY()) != CellOf(*held);
    return isAway ? held : Handle<Building>();
}

void PlacementGhost::Follow(City& city, Handle<Building> building, bool moving) {
    if (ghostB != building) {
        // Must come before ghostB changes, since it hands over the ghost of the previous building.
        LeaveConfirmed();
    }
    if (settleT || !ghost) {
        // Dropping also clears ghostKey, so the comparison below sees a change and a new ghost is
        // made.
        DropGhost();
    }
    if (std::exchange(ghostB, building) != building && movedGo) {
        // Another building is taken up before the city has caught up with the last one's move.
        std::exchange(movedGo, nullptr)->SetActive(true);
    }
    if (moving && !movedGo) {
        HideMovedModel(city);
    }
    const Data::Building& record = building->data();
    if (!AssetTable::Find(record.id)) {
        return;
    }

    const Key key{.id = record.id,
                  .level = std::max(record.level, 1),
                  .rotation = record.zarnRot,
                  .cell = CellOf(*building),
                  .moving = moving};
    if (std::exchange(ghostKey, key) != key) {
        Remake(city);
    }
    // Only a new building is tinted; a moved one is never marked as refused here.
    const bool bad = !moving && SpotIsRefused();
    if (ghost && std::exchange(ghostBad, bad) != bad) {
        KitLibrary::ApplyTint(ghost, bad ? kBadTint : kWhite);
    }
}

void PlacementGhost::HideMovedModel(const City& city) {
    for (const Live& live : city.lives) {
        if (live.go && live.s.bld == ghostB) {
            movedGo = live.go;
            movedFoot = live.s.foot;
            movedGo->SetActive(false);
        }
    }
}

void PlacementGhost::Remake(City& city) {
    HideAndDestroy(ghost);
    // A fresh model has no tint yet. With the flag cleared, Follow sees a refused spot as a change
    // and tints the new ghost in the same call.
    ghostBad = false;
    ghost = MakeGhost(city, ghostB);
    KeepInSight(ghost);
}

Handle<Node> PlacementGhost::MakeGhost(City& city, Handle<Building> building) const {
    const int level = std::max(building->data().level, 1);
    Handle<Node> made;
    if (building->data().id == Data::BuildingID::wall) {
        // Walls that were put down but are not yet in the city's mask are added, so a row placed
        // piece by piece joins up.
        CellMask walls = WallMask(city);
        for (const Confirmed& each : confirmed_) {
            if (each.building && each.building->id == Data::BuildingID::wall) {
                walls.Add(CellOf(*each.building));
            }
        }
        made = WallGhost(city, CellOf(*building), walls, level);
    } else {
        made = BuildingGhost(city, *building, level);
    }
    if (made) {
        ZARN_W3DShadow::Examine(made);
    }
    city.hidden.HideFor(building);
    // Forced, because the 2D art would otherwise show together with the ghost until the next scan
    // is due.
    city.hidden.Apply2D(true);
    return made;
}

void PlacementGhost::LeaveConfirmed() {
    // The ghost was of a new building that is no longer the one being placed.
    const bool isNew = ghostKey && !ghostKey->moving && ghostB != Building::buildInstanse;
    if (!isNew || !WasPutDown() || !Lingers()) {
        return;
    }
    const Int2 cell = CellOf(*ghostB);
    // The ghost changes owner here and the member becomes null, so Settle starts no linger timer
    // for it.
    confirmed_.push_back({.building = ghostB, .ghost = std::exchange(ghost, nullptr)});
    for (Confirmed& each : confirmed_) {
        // The row in which it stands turns with it.
        const Int2 way = each.building ? glm::abs(CellOf(*each.building) - cell) : Int2(0);
        // Only the four direct neighbours match: a difference of (0, 1) adds up to 1, a diagonal
        // one to 2 and the building itself to 0. TendConfirmed then remakes the cleared ghosts
        // with the new wall in the mask.
        if (way.x + way.y == 1) {
            HideAndDestroy(std::exchange(each.ghost, nullptr));
        }
    }
}

void PlacementGhost::TendConfirmed(City& city) {
    std::erase_if(confirmed_, [&](const Confirmed& each) {
        const bool isAwaited = city.Home && each.building && each.building != ghostB &&
                               !city.wallLv.contains(CellOf(*each.building));
        if (!isAwaited) {
            // The ghost has to be destroyed before its entry is erased, as the entry holds the
            // handle to it.
            HideAndDestroy(each.ghost);
        }
        return !isAwaited;
    });
    // Comes after the erasing, so that entries just dropped no longer count as walls in MakeGhost.
    for (Confirmed& each : confirmed_) {
        if (!each.ghost) {
            each.ghost = MakeGhost(city, each.building);
        }
    }
}

bool PlacementGhost::WasPutDown() const {
    // A moved building that is back on its first cell does not count, so its own model returns
    // without a wait.
    return ghost && !ghostBad && ghostB && (!movedGo || CellOf(*ghostB) != movedFoot.Min());
}

void PlacementGhost::Settle(City& city) {
    LeaveConfirmed();
    if (!settleT && WasPutDown() && Lingers()) {
        // Set once for each ghost: put down at 10 seconds, it stays until 13.
        settleT = Time::Unscaled() + kLingerSeconds;
        const Int2 cell = CellOf(*ghostB);
        // A ghost exists only after Follow has set ghostKey, so the key can be used without a
        // test.
        if (std::exchange(ghostKey->cell, cell) != cell) {  // it went back to its place
            Remake(city);
        }
    }
    // The wait ends early if the ghost or its building is gone.
    if (ghost && ghostB && settleT && Time::Unscaled() < *settleT) {
        return;
    }
    DropGhost();
    ghostB = nullptr;
    if (const Handle<Node> model = std::exchange(movedGo, nullptr)) {
        model->SetActive(true);
    }
}

void PlacementGhost::DropGhost() {
    // Clearing the key makes the next Follow build a new ghost, and clearing settleT lets a later
    // one linger in its turn.
    if (ghostKey) {  // the ghost itself may be gone with its scene
        EndSight();
    }
    HideAndDestroy(std::exchange(ghost, nullptr));
    ghostKey.reset();
    settleT.reset();
}

}  // namespace Orvessa::Keepwright
