// A building is turned and a wall made into a gate by real taps on the options bar.
#include <algorithm>

#include "autopilot/scenarios/home_base/phases.hpp"
#include "autopilot/scenarios/home_base/town_steps.hpp"
#include "autopilot/steps/answers.hpp"
#include "autopilot/steps/arrival.hpp"
#include "autopilot/steps/buildings.hpp"
#include "autopilot/steps/tally.hpp"
#include "autopilot/steps/widgets.hpp"
#include "base/upgrade/extra_options.hpp"
#include "base/upgrade/progression.hpp"
#include "core/strings.hpp"
#include "data/progression.hpp"
#include "session/slice_client.hpp"
#include "world3d/city/w3d_city.hpp"

namespace Orvessa::Keepwright {
namespace {

using enum Data::BuildingID;

// Turns a building twice and makes a wall into a gate, each by a tap on the options bar, and
// checks that the 3D town follows the change. Each step reads the state first, taps, waits until
// the state differs or patience runs out, and leaves the verdict to the tally. The gate part
// depends on the quota of the hall's level, so a gate may first have to be given up to make room
// for the new one.
constexpr float kZoom = 5;

/// The first kind that has a finished building.
Handle<Building> BuildingToTurn() {
    for (const Data::BuildingID kind : {goldmine, elixirmine, barracks, townhall}) {
        for (const Handle<Building>& house : Houses()) {
            // Level 0 and buildings under construction are passed over. The order of the kinds is
            // the order of preference, so a gold mine wins over a town hall.
            if (house->id == kind && house->level() > 0 && !house->isCons()) {
                return house;
            }
        }
    }
    return {};
}

// Counts the gates that stand in the 3D town, as against GateCount, which the checks compare with
// it.
int GateSites() {
    return static_cast<int>(std::ranges::count(ZARN_W3DCity::Sites(), "GATE", &Site::type));
}

Steps Turn(Autopilot& run, Tally& tally, Handle<Building> building, int turn) {
    building->Selected();
    co_await Seconds(1);
    const Handle<Button> button = ExtraOptions::instance->rotateButton.button;
    const bool shown = IsOnOffer(button) && button->interactable;
    // Side and record are read before the tap; afterwards there would be nothing to compare with.
    const int side = ZARN_W3DCity::DoorSideOf(building);
    const int record = building->data().zarnRot;
    co_await run.Shot(fmt::format("ROT_{}_TRUOC", turn));
    if (shown) {
        run.L("  bam Xoay: {}", RealTap(button));
        // Running out of patience is no error by itself, since the check below reads the side
        // again.
        co_await AwaitAnswer([=] { return ZARN_W3DCity::DoorSideOf(building) != side; },
                             Driver::Patience(10));
    }
    Deselect(building);
    co_await Seconds(2.5f);

    const int turned = ZARN_W3DCity::DoorSideOf(building);
    // A negative side never passes, even though it differs from the old one: 1 to -1 fails, 1 to 2
    // passes.
    tally.Check(turned >= 0 && shown && turned != side,
                fmt::format("XOAY {} #{} | nut hien {} | zarnRot {} -> {} | canh cua 3D {} -> {}",
                            Data::ToString(building->id), building->databaseID, Format::Bool(shown),
                            record, building->data().zarnRot, side, turned));
    co_await run.Shot(fmt::format("ROT_{}_SAU", turn));
}

/// With the quota full, one gate becomes a wall again, so that the tap has room.
Steps MakeRoomForGate(Autopilot& run, int quota) {
    const Handle<Building> gate = FirstWall(/*gate=*/true);
    if (ZARN_BaseProgression::GateCount() < quota || !gate) {
        co_return;
    }
    // Goes straight to the client without a tap, as this only prepares the town. With a quota of 2
    // and 2 gates, 1 is left.
    ZARN_SliceClient::ToggleGate(gate->databaseID);
    co_await AwaitAnswer([quota] { return ZARN_BaseProgression::GateCount() < quota; },
                         Driver::Patience(10));
    co_await Seconds(2);  // the 3D town follows
    run.L("CONG: bo 1 cong truoc -> con {}", ZARN_BaseProgression::GateCount());
}

Steps MakeGate(Autopilot& run, Tally& tally, Handle<Building> wall, int quota) {
    const int gates = ZARN_BaseProgression::GateCount();
    const int sites = GateSites();
    // One more gate, but not beyond the quota, and never fewer than now. With a quota of 2, 1 gate
    // gives 2, 2 stay 2, and 3 stay 3.
    const int expected = std::min(gates + 1, std::max(gates, quota));
    co_await LookAt(run, wall, kZoom, /*settle=*/1.5f);
    co_await run.Shot("GATE_TRUOC");
    wall->Selected();
    co_await Seconds(1);

    const Handle<Button> button = ExtraOptions::instance->optionButton.button;
    const bool shown = IsOnOffer(button);
    const std::string label = LblOf(button);
    run.L("CONG: chon o tuong #{} | nut hien {} | chu '{}'", wall->databaseID, Format::Bool(shown),
          label);
    co_await run.Shot("GATE_NUT");
    if (shown) {
        run.L("  bam Lam Cong: {}", RealTap(button));
        // Waits for the count and the 3D town together. With the quota full neither is expected to
        // change, so the whole patience is spent.
        co_await AwaitAnswer(
            [=] { return ZARN_BaseProgression::GateCount() > gates && GateSites() > sites; },
            Driver::Patience(10));
    }
    const int now = ZARN_BaseProgression::GateCount();
    // A new gate site is asked for only if the count has changed.
    const bool stands = now == gates || GateSites() > sites;
    tally.Check(shown && Strings::Contains(label, "Cổng") && now == expected && stands,
                fmt::format("LAM CONG: cong {} -> {} | cong 3D {} -> {} | o tuong tag {}{}", gates,
                            now, sites, GateSites(), wall->data().zarnTag,
                            gates >= quota ? " (da du tran, server phai tu choi)" : ""));
    co_await LookAt(run, wall, kZoom, /*settle=*/2);
    co_await run.Shot("GATE_SAU");
}

}  // namespace

Steps RotateGateV1(Autopilot& run) {
    Tally tally(run);
    co_await ArriveInTown(run, 5);
    if (const Handle<Building> building = BuildingToTurn()) {
        co_await LookAt(run, building, kZoom, /*settle=*/1.5f);
        // The second turn starts from the side where the first one ended, so both must change it.
        for (const int turn : {0, 1}) {
            co_await Turn(run, tally, building, turn);
        }
    } else {
        tally.Check(false, "ROT: khong co cong trinh");
    }

    const int hall = ZARN_BaseProgression::TownHallLevel();
    const int quota = Data::ZarnGateCells(hall);
    run.L("CONG: tuong {} | cong {} / tran {} (Nha Chinh {})",
          ZARN_BaseProgression::Count(Data::BuildingID::wall), ZARN_BaseProgression::GateCount(),
          quota, hall);
    const Handle<Building> wall = FirstWall(/*gate=*/false);
    // A town without a plain wall is only logged, while one without a building to turn fails a
    // check.
    if (wall) {
        co_await MakeRoomForGate(run, quota);
        co_await MakeGate(run, tally, wall, quota);
    } else {
        run.L("CONG: khong co o tuong thuong de thu");
    }
    co_await tally.End();
}

}  // namespace Orvessa::Keepwright
