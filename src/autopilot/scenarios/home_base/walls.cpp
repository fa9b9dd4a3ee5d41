// What the options bar and the labels tell about a hall's ground, and about walls.
#include <algorithm>
#include <cstdlib>

#include "autopilot/scenarios/home_base/phases.hpp"
#include "autopilot/scenarios/home_base/town_steps.hpp"
#include "autopilot/steps/answers.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/buildings.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/login.hpp"
#include "autopilot/steps/raid.hpp"
#include "autopilot/steps/tally.hpp"
#include "autopilot/steps/verdict.hpp"
#include "autopilot/steps/widgets.hpp"
#include "base/upgrade/added_buildings.hpp"
#include "base/upgrade/extra_options.hpp"
#include "base/upgrade/foot_preview.hpp"
#include "base/upgrade/progression.hpp"
#include "base/upgrade/ui_building_upgrade.hpp"
#include "battle/screen/ui_battle.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "data/constants.hpp"
#include "data/progression.hpp"
#include "home/buildings/visual_tier.hpp"
#include "launch/option.hpp"
#include "session/player.hpp"
#include "session/requests.hpp"
#include "session/slice_client.hpp"
#include "ui/dialogs/confirm_box.hpp"
#include "world3d/city/w3d_city.hpp"

namespace Orvessa::Keepwright {
namespace {

using enum Data::BuildingID;

// ShowFootprint puts it in capitals for its picture names: a tag "sw" gives SW and SW_MAP.
constexpr TextOption PictureTag{"-zarntag", "SW"};

// Reads shared state of the preview, so the text holds for the moment of the call and not for a
// certain building.
std::string PreviewText() {
    return fmt::format("xem truoc={} vua={} o chan={}", Format::Bool(ZARN_FootPreview::showing),
                       Format::Bool(ZARN_FootPreview::fits), ZARN_FootPreview::blockedCells);
}

// Leaves the wall selected and in view, which ShowWallRemoval and ShowWallCap build on. Without a
// plain wall it relies on Abort to end the run, since the lines below use the handle.
StepsOf<Handle<Building>> SelectPlainWall(Autopilot& run) {
    const Handle<Building> wall = FirstWall(/*gate=*/false);
    if (!wall) {
        run.Abort("SAI: khong co o tuong thuong");
    }
    co_await LookAt(run, wall, /*zoom=*/4.6f, /*settle=*/0.8f, /*raise=*/0.6f);
    wall->Selected();
    co_await Seconds(0.8f);
    co_return wall;
}

// A missing state counts as a cap of 0, so a wait for a higher cap does not end on it.
int WallCap() {
    const auto state = Autopilot::S();
    return state ? state->wallCap : 0;
}

/// Upgrades the hall and pays for its end. The server then allows more walls.
Steps RaiseHallAtOnce(Autopilot& run, Handle<Building> hall) {
    // Taken before the upgrade is asked for; read later, it could already be the new cap, and the
    // wait would have nothing to wait for.
    const int before = WallCap();
    Requests::Upgrade(hall->databaseID);
    co_await Seconds(1.5f);
    // Ends an upgrade that must already be running, so it follows the first request after a pause.
    Requests::InstantBuild(hall->databaseID);
    co_await Seconds(2.5f);
    co_await SyncAndPause(1.5f);
    ZARN_SliceClient::RequestState();
    // Not fatal, so that the log line and the picture come even when the cap stays as it was.
    co_await run.Wait([before] { return WallCap() > before; }, 10, "tran tuong tang",
                      /*fatal=*/false);
    co_await LookAt(run, hall, /*zoom=*/6, /*settle=*/0.3f);
    run.L("INCREASE: {} -> {} | Sanh Chinh cap {}", before, WallCap(),
          ZARN_VisualTier::serverTownHall);
}

constexpr float kZoom = 5;

/// The first kind that has a finished building.
Handle<Building> BuildingToTurn() {
    // The order of the kinds is the order of preference. The outer loop goes by kind, so a gold
    // mine is taken before a barracks that stands earlier in Houses(). Finished means a level
    // above 0 and no construction under way.
    for (const Data::BuildingID kind : {goldmine, elixirmine, barracks, townhall}) {
        for (const Handle<Building>& house : Houses()) {
            if (house->id == kind && house->level() > 0 && !house->isCons()) {
                return house;
            }
        }
    }
    // An empty handle, which RotateGateV1 turns into a failed check.
    return {};
}

// Counts the gates that stand in the 3D town. GateCount() gives the number in the records, and
// MakeGate compares both to see that the picture follows the data.
int GateSites() {
    return static_cast<int>(std::ranges::count(ZARN_W3DCity::Sites(), "GATE", &Site::type));
}

// Turns a building by its button and passes when the door stands on another side in the 3D town.
// The old side, the tap and the wait must come in this order, since the wait ends on a side that
// differs from the old one.
Steps Turn(Autopilot& run, Tally& tally, Handle<Building> building, int turn) {
    building->Selected();
    co_await Seconds(1);
    const Handle<Button> button = ExtraOptions::instance->rotateButton.button;
    // Both are needed for a tap. If either is missing, the tap is skipped and the check below
    // fails, as it asks for `shown`.
    const bool shown = IsOnOffer(button) && button->interactable;
    const int side = ZARN_W3DCity::DoorSideOf(building);
    // Kept for the message alone; the check goes by the side in 3D and not by this value.
    const int record = building->data().zarnRot;
    co_await run.Shot(fmt::format("ROT_{}_TRUOC", turn));
    if (shown) {
        run.L("  bam Xoay: {}", RealTap(button));
        // The wait does not decide the result. Once it is over, the side is read again below and
        // judged there.
        co_await AwaitAnswer([=] { return ZARN_W3DCity::DoorSideOf(building) != side; },
                             Driver::Patience(10));
    }
    // Ends the selection, so that the picture after the turn shows the building without its
    // options.
    Deselect(building);
    co_await Seconds(2.5f);

    const int turned = ZARN_W3DCity::DoorSideOf(building);
    // A negative side counts as no door found. From side 1, a turn to 2 passes, while 1 again or
    // -1 fails.
    tally.Check(turned >= 0 && shown && turned != side,
                fmt::format("XOAY {} #{} | nut hien {} | zarnRot {} -> {} | canh cua 3D {} -> {}",
                            Data::ToString(building->id), building->databaseID, Format::Bool(shown),
                            record, building->data().zarnRot, side, turned));
    co_await run.Shot(fmt::format("ROT_{}_SAU", turn));
}

/// With the quota full, one gate becomes a wall again, so that the tap has room.
Steps MakeRoomForGate(Autopilot& run, int quota) {
    const Handle<Building> gate = FirstWall(/*gate=*/true);
    // With a quota of 2, two gates mean that one has to go, while one gate leaves room and nothing
    // is done. With a quota of 0 and no gates there is nothing to take away, and MakeGate then
    // expects a refusal.
    if (ZARN_BaseProgression::GateCount() < quota || !gate) {
        co_return;
    }
    // Goes through the server without the options bar, as the button itself is tried in MakeGate.
    ZARN_SliceClient::ToggleGate(gate->databaseID);
    co_await AwaitAnswer([quota] { return ZARN_BaseProgression::GateCount() < quota; },
                         Driver::Patience(10));
    co_await Seconds(2);  // the 3D town follows
    run.L("CONG: bo 1 cong truoc -> con {}", ZARN_BaseProgression::GateCount());
}

// Taps the gate button for a plain wall and compares records and 3D town with the numbers from
// before the tap. A full quota is a valid case too: then the check expects that nothing changes.
Steps MakeGate(Autopilot& run, Tally& tally, Handle<Building> wall, int quota) {
    const int gates = ZARN_BaseProgression::GateCount();
    const int sites = GateSites();
    // One gate more if the quota has room, else the same number. One gate with a quota of 2 gives
    // min(2, 2) = 2. Two gates with a quota of 2 give min(3, 2) = 2. Three gates over a quota of 2
    // give min(4, 3) = 3, so gates above the quota are expected to stay.
    const int expected = std::min(gates + 1, std::max(gates, quota));
    co_await LookAt(run, wall, kZoom, /*settle=*/1.5f);
    co_await run.Shot("GATE_TRUOC");
    // The options bar belongs to the selected building, so the button is looked at after this.
    wall->Selected();
    co_await Seconds(1);

    const Handle<Button> button = ExtraOptions::instance->optionButton.button;
    const bool shown = IsOnOffer(button);
    // Copied before the tap, because the check needs the words that stood on the button when it
    // was tapped.
    const std::string label = LblOf(button);
    run.L("CONG: chon o tuong #{} | nut hien {} | chu '{}'", wall->databaseID, Format::Bool(shown),
          label);
    co_await run.Shot("GATE_NUT");
    if (shown) {
        run.L("  bam Lam Cong: {}", RealTap(button));
        // Waits for the record and the 3D town together. When the quota is full the count is not
        // expected to rise, so the wait then lasts for all its patience.
        co_await AwaitAnswer(
            [=] { return ZARN_BaseProgression::GateCount() > gates && GateSites() > sites; },
            Driver::Patience(10));
    }
    const int now = ZARN_BaseProgression::GateCount();
    // If the count did not change, there is no new gate to look for in 3D. If it did, the 3D town
    // must show more gates than before.
    const bool stands = now == gates || GateSites() > sites;
    // Four things must hold: the button was on offer, its label speaks of a gate, the count is the
    // expected one, and the 3D town agrees with it.
    tally.Check(shown && Strings::Contains(label, "Cổng") && now == expected && stands,
                fmt::format("LAM CONG: cong {} -> {} | cong 3D {} -> {} | o tuong tag {}{}", gates,
                            now, sites, GateSites(), wall->data().zarnTag,
                            gates >= quota ? " (da du tran, server phai tu choi)" : ""));
    co_await LookAt(run, wall, kZoom, /*settle=*/2);
    co_await run.Shot("GATE_SAU");
}

/// By their indices in the battle. The gate comes last.
struct Targets {
    // Places in the battle's list of buildings. Demolish looks each one up anew, so no reference
    // to a building is held across a pause.
    std::vector<int> picked;
    // When it is set, the last index is the gate, and Demolish gives it a picture of its own.
    bool hasGate = false;
};

/// A few walls that stand together, and a gate.
Targets PickWalls(const Battle& battle) {
    constexpr int kWalls = 3;
    // The sum of the steps in x and y from the first wall picked. From (20, 20), a wall at (22,
    // 21) is 3 away and fits; one at (22, 22) is 4 away and does not.
    constexpr int kReach = 3;
    Targets targets;
    std::optional<int> gate;
    for (int index = 0; index < Count(battle._buildings); ++index) {
        const Data::Building& record = battle._buildings[index].building;
        if (record.id != Data::BuildingID::wall) {
            continue;
        }
        if (record.zarnTag == Data::BuildingTag::kGate) {
            // The first gate wins, and gates do not use up places meant for plain walls.
            gate = gate.value_or(index);
            continue;
        }
        // The first plain wall has no other to be measured against, so it is compared with itself
        // and gets in at distance 0.
        const Data::Building& first =
            targets.picked.empty() ? record : battle._buildings[targets.picked.front()].building;
        const int distance = std::abs(record.x - first.x) + std::abs(record.y - first.y);
        if (Count(targets.picked) < kWalls && distance <= kReach) {
            targets.picked.push_back(index);
        }
    }
    // Appended last, whatever its distance from the walls. At most four indices come out: three
    // walls and the gate.
    if (gate) {
        targets.picked.push_back(*gate);
        targets.hasGate = true;
    }
    return targets;
}

Steps LookAtWall(Autopilot& run, int index) {
    const Data::Building& record = Probe::NeedSim(run)._buildings.at(index).building;
    // The battle's coordinates include the grid offset, while Cell is given the place without it.
    const Vec3 place = Cell(record.x - Data::battleGridOffset, record.y - Data::battleGridOffset);
    co_await Cam(run, place, /*zoom=*/4.2f, /*settle=*/1.2f);
}

// Ends early at a town with at least three wall cells in 3D. If six tries find none, the last town
// stays, and WallRubbleV1 aborts when the battle there has no walls at all.
Steps FindWalledTown(Autopilot& run) {
    constexpr int kTries = 6;
    constexpr int kFewWalls = 2;
    for (int attempt = 1; attempt <= kTries; ++attempt) {
        // The scenario starts from home, so the first try has no town to leave. Later tries have
        // one on show from the try before.
        if (InBattle()) {
            UI_Battle::instanse->Find();  // for another town than the one on show
        }
        co_await PbFind(run, fmt::format("W{}", attempt));
        co_await Seconds(2);
        const CityCounts& city = ZARN_W3DCity::Current().counts;
        run.L("RUBBLE thu {}: tuong 3D {} | cong {}", attempt, city.StatWallCells, city.StatGates);
        if (city.StatWallCells > kFewWalls) {
            break;
        }
    }
}

// Takes a list that is not empty. The walls are brought down by setting their health to 0 in the
// simulation, between a picture before and a picture after from the same place.
Steps Demolish(Autopilot& run, Targets targets) {
    co_await LookAtWall(run, targets.picked.front());
    co_await run.Shot("RUBBLE_TRUOC");
    for (const int index : targets.picked) {
        Probe::NeedSim(run)._buildings.at(index).health = 0;
    }
    // Gives the 3D town time to react to the lost health.
    co_await Seconds(2.5f);
    co_await run.Shot("RUBBLE_SAU");
    if (targets.hasGate) {
        co_await LookAtWall(run, targets.picked.back());
        co_await Seconds(1);
        co_await run.Shot("RUBBLE_CONG");
    }
}

}  // namespace

Steps ShowFootprint(Autopilot& run) {
    co_await ArriveHome(run);
    const std::string tag = Unicode::ToUpper(PictureTag());
    const Handle<Building> hall = NeedBuilding(run, townhall);
    co_await LookAt(run, hall, /*zoom=*/5.4f, /*settle=*/0.8f);
    // Open() is given no building, so the hall has to be selected first.
    hall->Selected();
    co_await Seconds(0.6f);
    UI_BuildingUpgrade::instanse->Open();
    co_await Seconds(1.5f);
    run.L("FOOT {}x{} cap {} | {} cong trinh chan={}", hall->columns(), hall->rows(), hall->level(),
          PreviewText(), ZARN_FootPreview::blockers);
    co_await run.Shot(tag);

    // Closed before the hall is selected again, so that the second log line and picture tell of
    // the preview in the town.
    UI_BuildingUpgrade::instanse->Close();
    co_await Seconds(0.4f);
    hall->Selected();
    co_await Seconds(1);
    run.L("FOOT_MAP {}", PreviewText());
    co_await run.Shot(tag + "_MAP");
}

// Shows the remove button and its question, then closes the question without an answer.
Steps ShowWallRemoval(Autopilot& run) {
    co_await ArriveHome(run);
    const Handle<Building> wall = co_await SelectPlainWall(run);
    co_await Seconds(2.2f);
    const ExtraOptions& options = *ExtraOptions::instance;
    run.L("RM nut={} chu={} | nut1={}", Format::Bool(IsOnOffer(options.removeButton.button)),
          LblOf(options.removeButton.button), LblOf(options.optionButton.button));
    co_await run.Shot("WALL_REMOVE_BUTTON");

    // Called directly, so the question is tried whether or not the button is on offer.
    ZARN_Buildings::AskRemoveWall(wall->databaseID);
    co_await Seconds(0.8f);
    run.L("RM khung={}", Format::Bool(bool(Node::FindActive("~ZARN_Confirm"))));
    co_await run.Shot("WALL_REMOVE_CONFIRM");
    ConfirmBox::CloseConfirm();
}

// Takes the wall's label at the start and again after a request for one more wall. The upgrade of
// the hall follows at the end, as it moves the cap.
Steps ShowWallCap(Autopilot& run) {
    constexpr Int2 kFreeCorner{44, 44};
    co_await ArriveHome(run);
    const Handle<Building> wall = co_await SelectPlainWall(run);
    const auto state = Autopilot::S();
    run.L("NORMAL: {} | state {}", LabelOf(wall),
          state ? fmt::format("{}/{}", state->wallCount, state->wallCap) : "-");
    co_await run.Shot("WALL_CAP_UI_NORMAL");
    Deselect(wall);

    Player::lastBuildWasWall = true;
    Requests::Build(Data::BuildingID::wall, kFreeCorner.x, kFreeCorner.y, Requests::Layout::Home,
                    /*warPlacementID=*/0);
    co_await SyncAndPause(1);
    // Selected anew after the sync, so that the label is read with what the request has changed.
    wall->Selected();
    co_await Seconds(0.5f);
    run.L("FULL: {}", LabelOf(wall));
    co_await run.Shot("WALL_CAP_UI_FULL");
    Deselect(wall);
    co_await Seconds(3.5f);

    co_await RaiseHallAtOnce(run, NeedBuilding(run, townhall));
    co_await run.Shot("WALL_CAP_INCREASE");
}

// Tries the turning of a building first and then the making of a gate. Both parts report to one
// tally, so a failure in the first does not keep the second from running.
Steps RotateGateV1(Autopilot& run) {
    Tally tally(run);
    co_await ArriveInTown(run, 5);
    if (const Handle<Building> building = BuildingToTurn()) {
        co_await LookAt(run, building, kZoom, /*settle=*/1.5f);
        // The second turn starts from the side that the first one left, and the numbers keep the
        // pictures of the two apart.
        for (const int turn : {0, 1}) {
            co_await Turn(run, tally, building, turn);
        }
    } else {
        // A town without a building to turn fails the run, while a town without a plain wall
        // merely leaves a line in the log further down.
        tally.Check(false, "ROT: khong co cong trinh");
    }

    const int hall = ZARN_BaseProgression::TownHallLevel();
    const int quota = Data::ZarnGateCells(hall);
    run.L("CONG: tuong {} | cong {} / tran {} (Nha Chinh {})",
          ZARN_BaseProgression::Count(Data::BuildingID::wall), ZARN_BaseProgression::GateCount(),
          quota, hall);
    // Chosen before room is made, so it is a wall from the start and not the gate that
    // MakeRoomForGate turns back into one.
    const Handle<Building> wall = FirstWall(/*gate=*/false);
    if (wall) {
        co_await MakeRoomForGate(run, quota);
        co_await MakeGate(run, tally, wall, quota);
    } else {
        run.L("CONG: khong co o tuong thuong de thu");
    }
    co_await tally.End();
}

Steps WallRubbleV1(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 30, "vao thanh");
    co_await Seconds(3);
    co_await FindWalledTown(run);
    const Handle<Button> start = UI_Battle::instanse->ZarnStartButton();
    co_await PbClick(run, start, "xuat_chien");
    co_await run.Wait(BattleStarted, 8, "bat dau", /*fatal=*/false);
    co_await Seconds(2);

    // Stands before the simulation is dereferenced below. The wait for the battle is not fatal, so
    // the run can get here without one.
    if (!Probe::Sim()) {
        run.Abort("RESULT: FAIL khong co sim");
    }
    const Targets targets = PickWalls(*Probe::Sim());
    if (targets.picked.empty()) {
        run.Abort("RESULT: FAIL khong co tuong trong tran");
    }
    co_await Demolish(run, targets);
    const Handle<Node> rubble = Node::FindActive("~W3D_WALL_RUBBLE");
    // No rubble node counts as no pieces, which fails the run.
    const int pieces = rubble ? Count(rubble->Children()) : 0;
    run.L("RUBBLE pha {} o (cong {}) -> manh do nat {}", targets.picked.size(),
          Format::Bool(targets.hasGate), pieces);
    // Adds to an earlier failure instead of overwriting it, and must be set before the verdict is
    // given.
    run.failed = run.failed || pieces == 0;
    co_await GiveVerdict(run);
}

}  // namespace Orvessa::Keepwright
