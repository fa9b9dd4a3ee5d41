// Tests that play in a town, against the development server.
#pragma once

#include "base/camera/camera_controller.hpp"
#include "base/home/ui_main.hpp"
#include "tests/support/session/session_test.hpp"

namespace Orvessa::Keepwright::Server {
struct Town;
}

namespace Orvessa::Testing {

/// A `SessionTest` whose game scene holds the town. Cells are worked with the mouse.
class TownTest : public SessionTest {
protected:
    void InstallModules() override;
    void BuildScreens() override;

    static Keepwright::BuildGrid& Grid() { return *Keepwright::UI_Main::instanse->_grid; }
    static Keepwright::CameraController& View() { return *Keepwright::CameraController::instanse; }
    /// The first confirmed building of the kind.
    static Handle<Keepwright::Building> First(Keepwright::Data::BuildingID kind);
    static Int2 CellOf(Handle<Keepwright::Building> building);

    /// The screen point of the middle of a cell.
    static Vec2 ScreenOf(Int2 cell);
    /// Brings the cell to the middle of the screen.
    static void LookAt(Int2 cell, float zoom = 5);
    static void TapCell(Int2 cell);
    /// Looks at the building and taps it.
    static void Select(Handle<Keepwright::Building> building);
    static void DragCell(Int2 from, Int2 to);

    /// Changes the town behind the client's back.
    void EditOnServer(const std::function<void(Keepwright::Server::Town&)>& change);
};

}  // namespace Orvessa::Testing
