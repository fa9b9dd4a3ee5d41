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

/// It stays for a moment where it was put down, until the town has been built anew.
constexpr OnUnlessZero Lingers{"-zarnplacesettle"};

constexpr float kLingerSeconds = 3;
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
    const Vec3 foot = box->center - kUp * (box->extents.y + kSunk * radius);
    ShaderGlobals().SetVector("_ZarnSee", Vec4(foot, 1.0f));
    ShaderGlobals().SetVector("_ZarnSeeP", {radius, kStillShown, 0, 0});
    for (const Handle<Renderer>& part : ghost->GetAllInTree<Renderer>(Inactive::Include)) {
        part->Overrides().SetVector("_ZarnSee", Vec4(0.0f));  // it does not hide itself
    }
}

bool SpotIsRefused() {
    const Handle<UI_Build> bar = UI_Build::instanse;
    return bar && bar->clickConfirmButton && !bar->clickConfirmButton->interactable;
}

Handle<Node> WallGhost(const City& city, Int2 cell, int level) {
    const Handle<Node> ghost = AddWorldNode("~W3D_PLACE_WALL", city.cityRoot);
    AddWallPieces(city, ghost, WallRun::Through(cell, WallMask(city)), level);
    return ghost;
}

Handle<Node> BuildingGhost(const City& city, const Building& building, int level) {
    const Data::BuildingID id = building.data().id;
    const Handle<Node> ghost = KitLibrary::StageModel(id, level, "~W3D_PLACE_", city.cityRoot);
    if (!ghost) {
        return {};
    }
    for (const Handle<Node> part : ghost->GetAllInTree<MeshRenderer>()) {
        part->SetActive(!IsCoarseLod(part->Name()));
    }
    Site site{.foot = CellRect::Of(building), .rotSide = ChosenDoorSide(building)};
    city.grid.SetDoor(site);
    KitLibrary::Fit(ghost->Find("body"), SiteFit(city, *AssetTable::Find(id), site, level));
    return ghost;
}

}  // namespace

void PlacementGhost::Forget() {
    DropGhost();
    *this = {};
}

void PlacementGhost::PreviewTick(City& city) {
    const Handle<CameraController> view = CameraController::instanse;
    const Handle<Building> carried = CarriedBuilding();
    const bool moving = !Building::buildInstanse && carried;
    const Handle<Building> building = moving ? carried : Building::buildInstanse;
    if (city.Home && building && view && (view->isPlacingBuilding || moving) && ShowsPlacement()) {
        Follow(city, building, moving);
    } else {
        Settle(city);
    }
}

Handle<Building> PlacementGhost::CarriedBuilding() {
    const Handle<CameraController> view = CameraController::instanse;
    const Handle<Building> held =
        view && view->isReplacingBuilding ? Building::selectedInstanse : Handle<Building>();
    const bool isAway =
        held && Int2(held->originalX(), held->originalY()) != CellRect::Of(*held).Min();
    return isAway ? held : Handle<Building>();
}

void PlacementGhost::Follow(City& city, Handle<Building> building, bool moving) {
    if (settleT || !ghost) {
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
                  .cell = CellRect::Of(*building).Min(),
                  .moving = moving};
    if (std::exchange(ghostKey, key) != key) {
        Remake(city);
    }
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
    ghostBad = false;
    ghost = ghostKey->id == Data::BuildingID::wall
                ? WallGhost(city, ghostKey->cell, ghostKey->level)
                : BuildingGhost(city, *ghostB, ghostKey->level);
    if (ghost) {
        ZARN_W3DShadow::Examine(ghost);
    }
    KeepInSight(ghost);
    city.hidden.HideFor(ghostB);
    city.hidden.Apply2D(true);
}

bool PlacementGhost::WasPutDown() const {
    return ghost && !ghostBad && ghostB &&
           (!movedGo || CellRect::Of(*ghostB).Min() != movedFoot.Min());
}

void PlacementGhost::Settle(City& city) {
    if (!settleT && WasPutDown() && Lingers()) {
        settleT = Time::Unscaled() + kLingerSeconds;
        const Int2 cell = CellRect::Of(*ghostB).Min();
        if (std::exchange(ghostKey->cell, cell) != cell) {  // it went back to its place
            Remake(city);
        }
    }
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
    if (ghostKey) {  // the ghost itself may be gone with its scene
        EndSight();
    }
    HideAndDestroy(std::exchange(ghost, nullptr));
    ghostKey.reset();
    settleT.reset();
}

}  // namespace Orvessa::Keepwright
