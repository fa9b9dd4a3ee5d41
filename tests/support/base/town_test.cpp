/*
 * Puts a town scene on top of a session test and turns grid cells into camera moves and mouse
 * input. A cell becomes a world point and then a screen point, and the click or drag lands there.
 * The screen point depends on where the camera stands at that moment, so a cell has to be in view
 * before it is worked with.
 */
#include "tests/support/base/town_test.hpp"

#include "base/install.hpp"
#include "base/town_scene.hpp"
#include "server/town/storage.hpp"
#include "services/audio/sound_manager.hpp"
#include "stage/view_push.hpp"
#include "tests/support/engine/widget_input.hpp"
#include "ui/assets_bank.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Testing {

using namespace Keepwright;

void TownTest::InstallModules() {
    SessionTest::InstallModules();
    InstallBase();
}

void TownTest::BuildScreens() {
    SoundManager::Create();
    Node::Create("AssetsBank")->Add<AssetsBank>();
    BuildTown(Kit::MakeCanvas("Canvas", 0));
}

Handle<Building> TownTest::First(Data::BuildingID kind) {
    // The grid's own order decides which match wins. With no match the handle is empty, so a
    // caller has to check it or know that the town holds one.
    for (const Handle<Building>& building : Grid().buildings) {
        if (building->id == kind) {
            return building;
        }
    }
    return {};
}

Int2 TownTest::CellOf(Handle<Building> building) {
    return {building->currentX(), building->currentY()};
}

Vec2 TownTest::ScreenOf(Int2 cell) {
    // A footprint of 1 by 1 gives the middle of this cell alone, even where a larger building
    // covers it.
    return Stage::viewPush.AsSeen(
        View().WorldToScreen(Grid().GetCenterPosition(cell.x, cell.y, 1, 1)));
}

void TownTest::LookAt(Int2 cell, float zoom) {
    View()._root->SetPosition(Grid().CellToWorld(cell.x, cell.y));
    View().ZarnSetZoom(zoom);
    RunFor(1);
}

void TownTest::TapCell(Int2 cell) {
    ClickAt(ScreenOf(cell));
    RunFrames();
}

void TownTest::Select(Handle<Building> building) {
    LookAt(CellOf(building));
    TapCell(CellOf(building));
}

void TownTest::DragCell(Int2 from, Int2 to) {
    Drag(ScreenOf(from), ScreenOf(to));
}

void TownTest::EditOnServer(const std::function<void(Server::Town&)>& change) {
    // Read on the test's side, so that the callback carries a plain number to the server.
    const std::int64_t account = Player::instanse->data.id;
    server->Do([&](Server::Realm& realm) { Server::EditTown(realm, account, change); });
}

}  // namespace Orvessa::Testing
