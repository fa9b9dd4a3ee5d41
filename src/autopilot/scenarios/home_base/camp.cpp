// The army in its camps fills up, and is spent in a stronghold again.
#include <algorithm>

#include "autopilot/scenarios/home_base/phases.hpp"
#include "autopilot/scenarios/home_base/town_steps.hpp"
#include "autopilot/steps/answers.hpp"
#include "autopilot/steps/army.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/buildings.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/login.hpp"
#include "autopilot/steps/tally.hpp"
#include "autopilot/steps/widgets.hpp"
#include "base/camera/camera_controller.hpp"
#include "base/ui_building_options.hpp"
#include "base/upgrade/progression.hpp"
#include "core/log.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "engine/platform/screen.hpp"
#include "engine/ui/event_system.hpp"
#include "home/flat/home_life.hpp"
#include "launch/option.hpp"
#include "screens/army/ui_train.hpp"
#include "session/player.hpp"

namespace Orvessa::Keepwright {
namespace {

// Drives the army through the town and a stronghold: it fills the camps, spends troops down to a
// number, watches civilians flee from an attack, and checks that the training panel opens by a
// tap. The scenarios at the end are put together from the small steps above them, and they judge
// the army by Player::instanse, read again after each change. Troops leave through SpendTroops,
// which marches, deploys, gives up and then syncs, so that the next count is a fresh one. The tap
// test adds placeholder troops and an error listener, both of which must end before its tally
// does.
constexpr TextOption PictureTag{"-zarntag", "before"};

/// The housing of the troops that are ready.
int ReadyHouse() {
    int housing = 0;
    for (const Data::Unit& unit : Player::instanse->data.units) {
        // A unit whose hosing is 0 still counts as one place. Ready units with hosing 0, 1 and 5
        // give 1 + 1 + 5 = 7, and units still in training add nothing.
        housing += unit.ready ? std::max(unit.hosing, 1) : 0;
    }
    return housing;
}

// Lands the hero first, then the swordsmen in blocks of at most 8 x 5 = 40. A count of 95 goes out
// as 40, 40 and 15.
Steps DeployBarbarians(Autopilot& run, int count) {
    co_await DeployHero(run, {3, 1});
    co_await Seconds(0.5f);
    constexpr int kColumns = 8;
    constexpr int kRows = 5;
    int placed = 0;
    while (placed < count) {
        const int block = std::min(count - placed, kColumns * kRows);
        const int tried = co_await DeployRows(Data::UnitID::barbarian, block, {2, 2},
                                              {.length = kColumns, .step = 1, .pause = 0.2f});
        placed += tried;
        // A block that comes back short ends the loop. Without this, a DeployRows that gave 0 each
        // time would keep placed below count for ever.
        if (tried < block) {
            break;
        }
    }
    run.L("THA {} Dao Binh (tra lai so quan cu)", placed);
    co_await Seconds(5);
}

/// Goes to the first stronghold, and looks at it for so many game seconds.
Steps March(Autopilot& run, float rest) {
    co_await OpenStrongholds(run, 1);
    co_await Seconds(0.6f);
    co_await MarchOn(run, 1);
    co_await Seconds(rest);
}

/// The hero and so many swordsmen march out, and do not come back.
Steps SpendTroops(Autopilot& run, int count) {
    co_await March(run, 1.5f);
    co_await DeployBarbarians(run, count);
    co_await GiveUpAndGoHome(run);
    // Callers measure the army as soon as this returns, so the sync has to come after the way
    // home.
    co_await SyncAndPause(4);
}

// Trains by one click on the card for each swordsman. A count of zero or less, as when the camps
// are already full, returns before the panel is opened.
Steps TrainSwordsmen(Autopilot& run, int count) {
    if (count < 1) {
        co_return;
    }
    UI_Train::instanse->Open();
    co_await Seconds(1);
    // Looked up only after the panel has been open for a second. The loop below uses the card
    // without a check, so it relies on Abort not coming back.
    const Handle<UI_Unit> card = TrainingCard(Data::UnitID::barbarian);
    if (!card) {
        run.Abort("SAI: khong co the Dao Binh");
    }
    for (int i = 0; i < count; ++i) {
        card->Clicked();
        co_await Seconds(0.12f);
    }
    run.L("LUYEN THEM {} Dao Binh (nut luyen quan)", count);
    UI_Train::instanse->Close();
}

/// Gives the seconds that it took.
StepsOf<int> AwaitFullCamps(int capacity) {
    constexpr int kPoll = 2;
    constexpr int kLimit = 400;
    // Adds up the nominal pauses only, not the time that a sync itself takes nor the last two
    // seconds. Camps that are full from the start give 0. Camps that never fill give 400 after 200
    // rounds, and that is not treated as a failure here.
    int waited = 0;
    while (ReadyHouse() < capacity && waited < kLimit) {
        waited += kPoll;
        co_await SyncAndPause(kPoll);
    }
    co_await Seconds(2);
    co_return waited;
}

using enum Data::BuildingID;

// The placeholders take the IDs 900000001 to 900000003. The destructor knows them by this range
// alone, so no real unit may have an ID in it.
constexpr std::int64_t kFirstPlaceholder = 900000001;
constexpr int kPlaceholders = 3;

/// Trained swordsmen that are not ready yet, in the client's copy of the army alone.
class PlaceholderTroops {
public:
    // Needs a living Player::instanse, unlike the destructor, which checks for one.
    PlaceholderTroops() {
        for (int i = 0; i < kPlaceholders; ++i) {
            Data::Unit unit;
            unit.id = Data::UnitID::barbarian;
            unit.level = 1;
            unit.trained = true;
            unit.databaseID = kFirstPlaceholder + i;
            unit.trainTime = 5;
            // Already past trainTime, 5.07 against 5, while ready is not set: the unit has done
            // its training but has not been handed over as ready.
            unit.trainedTime = 5.07f;
            Player::instanse->data.units.push_back(unit);
        }
    }
    ~PlaceholderTroops() {
        if (Player::instanse) {
            // Removes by ID and not by position, since the list may have grown, shrunk or been
            // replaced while the panel was in use. If the placeholders are already gone, nothing
            // is erased.
            std::erase_if(Player::instanse->data.units, [](const Data::Unit& unit) {
                return unit.databaseID >= kFirstPlaceholder &&
                       unit.databaseID < kFirstPlaceholder + kPlaceholders;
            });
        }
    }
    // A copy would take the troops out of the army at its own end, while the first object still
    // counted on them.
    PlaceholderTroops(const PlaceholderTroops&) = delete;
    PlaceholderTroops& operator=(const PlaceholderTroops&) = delete;
};

/// What the program's log has of errors since this was made.
class ErrorWatch {
public:
    // The count also serves as a bookmark: kept before an action, it is the index of the first
    // error that came after it, which LogSince takes as its start.
    int Seen() const { return Count(errors_); }
    void LogSince(Autopilot& run, int first) const {
        constexpr std::size_t kLongest = 900;
        for (int i = first; i < Seen(); ++i) {
            run.L("   LOI: {}", errors_[i].substr(0, kLongest));
        }
    }

private:
    // Must stay declared before listener_. Members are destroyed in reverse order, so the listener
    // goes first and cannot write into a list that is gone.
    std::vector<std::string> errors_;
    Log::Listener listener_{[this](const Log::Entry& entry) {
        if (entry.level == Log::Level::Error || entry.level == Log::Level::Exception) {
            // Line breaks in the stack become slashes, so that each error stays on one line of the
            // run's log.
            errors_.push_back(
                fmt::format("{} | {}", entry.message, Strings::Replace(entry.stack, "\n", " / ")));
        }
    }};
};

// Gives the first building of the kind with level 1 or more, or an empty handle if the town has
// none.
Handle<Building> FinishedBuilding(Data::BuildingID kind) {
    for (const Handle<Building>& house : Houses()) {
        if (house->id == kind && house->level() >= 1) {
            return house;
        }
    }
    return {};
}

std::string MissingButtons() {
    const UI_BuildingOptions& bar = *UI_BuildingOptions::instanse;
    const std::pair<const char*, Handle<Button>> buttons[] = {
        {"info", bar.infoButton},         {"upgrade", bar.upgradeButton},
        {"instant", bar.instantButton},   {"train", bar.trainButton},
        {"clan", bar.clanButton},         {"spell", bar.spellButton},
        {"research", bar.researchButton}, {"remove", bar.removeButton},
        {"boost", bar.boostButton}};
    std::string text = "   nut null:";
    for (const auto& [name, button] : buttons) {
        // Prints whether the handle is empty, so a true value marks a button that is missing.
        text += fmt::format(" {} {}", name, Format::Bool(!button));
    }
    return text;
}

/// Taps the button by the way that the town's own taps take.
void TapThroughCamera(Autopilot& run, Handle<Button> button, const ErrorWatch& errors) {
    const Int2 pixel = ClientPx(*button->GetRect());
    // Turns the height over, because the pixel is counted from the top and the raycast from the
    // bottom. On a screen 1080 high, a pixel y of 1000 becomes 80.
    const Vec2 point(pixel.x, Screen::Height() - pixel.y);
    std::vector<std::string> hits;
    for (const Handle<Node>& hit : EventSystem::Raycast(point)) {
        // Marks the button's own node among the hits, so the log shows whether something else lies
        // over it or takes its place.
        hits.push_back(hit->Name() + (hit == button->GetNode() ? "=TRAIN" : ""));
    }
    run.L("   raycast: {}", Strings::Join(hits, ", "));
    const int before = errors.Seen();
    Guarded([point] { CameraController::instanse->ScreenClickedAt(point); });
    run.L("   bam qua CameraController: buoc '{}' | loi moi {}", CameraController::zarnClickStep,
          errors.Seen() - before);
}

// Selects the building, taps its train button by two routes, and then checks once that the panel
// is open. A kind that the town lacks is logged and adds no check to the tally.
Steps OpenByTap(Autopilot& run, Tally& tally, const ErrorWatch& errors, Data::BuildingID id) {
    const std::string kind = Data::ToString(id);
    const Handle<Building> building = FinishedBuilding(id);
    if (!building) {
        run.L("TRAIN {}: khong co", kind);
        co_return;
    }
    building->Selected();
    co_await Seconds(1);
    const Handle<Button> button = UI_BuildingOptions::instanse->trainButton;
    const bool shown = IsOnOffer(button);
    // Taken before the first tap, so that the errors of both taps fall into the count and the list
    // below.
    const int before = errors.Seen();
    // RealTap does its work while the arguments of this log line are built. Without the line there
    // would be no first tap.
    run.L("TRAIN {}: nut hien {}{}", kind, Format::Bool(shown),
          shown ? " | " + RealTap(button) : "");
    run.L("{}", MissingButtons());
    if (shown) {
        TapThroughCamera(run, button, errors);
    }
    co_await Seconds(2);

    const bool open = UI_Train::instanse && UI_Train::instanse->isActive();
    tally.Check(open, fmt::format("TRAIN {} bang huan luyen mo={} | loi moi {}", kind,
                                  Format::Bool(open), errors.Seen() - before));
    errors.LogSince(run, before);
    co_await run.Shot("TRAIN_" + kind);
    // Closed again so that the next kind starts without a panel; one left open would pass the
    // check by itself.
    if (open) {
        UI_Train::instanse->Close();
    }
    co_await Seconds(1);
}

}  // namespace

Steps FillCamps(Autopilot& run) {
    co_await ArriveHome(run, /*pause=*/2.5f);
    const std::string tag = Unicode::ToUpper(PictureTag());
    // Here used holds the troops in training too, while before holds the ready ones only. With 50
    // places, 30 ready and 5 in training, 15 more are trained, and later 50 - 30 = 20 are spent,
    // which leads back to 30.
    const auto [ready, training, capacity] = ZARN_BaseProgression::Housing();
    const int used = ready + training;
    const int before = ReadyHouse();
    run.L("TRUOC: san sang {} | dang dung (ca dang luyen) {}/{} | nhan '{}'", before, used,
          capacity, ZARN_HomeLife::campLabel);
    co_await TrainSwordsmen(run, capacity - used);
    const int waited = co_await AwaitFullCamps(capacity);
    run.L("SAU LUYEN ({}s): san sang {}/{} | nhan '{}' | linh trong trai {}", waited, ReadyHouse(),
          capacity, ZARN_HomeLife::campLabel, ZARN_HomeLife::campSoldiers);

    co_await LookAt(run, NeedBuilding(run, Data::BuildingID::armycamp), /*zoom=*/4.2f,
                    /*settle=*/1.5f);
    co_await run.Shot(tag + "_ARMYCAMP_FULL");
    co_await Cam(run, HomeCam(), HOME_ZOOM, /*settle=*/1.5f);
    co_await run.Shot(fmt::format("HOME_{}_CAMPFULL", tag));

    // A difference in housing is passed as a number of swordsmen, which fits as long as each takes
    // one place.
    co_await SpendTroops(run, ReadyHouse() - before);
    run.L("SAU TRA LAI: san sang {}/{} (truoc {}) | nhan '{}'", ReadyHouse(), capacity, before,
          ZARN_HomeLife::campLabel);
}

// Can only make the army smaller. With 33 ready and a target of 20 it spends 13; with 15 ready it
// trains nobody, and the last check fails the run.
Steps TrimArmy(Autopilot& run) {
    constexpr float kUsualTarget = 20;
    const int target = ToInt(run.NumberOption("-zarntarget", kUsualTarget));
    co_await ArriveHome(run, /*pause=*/2.5f);
    run.L("TRIM: san sang {} -> muc tieu {}", ReadyHouse(), target);
    if (ReadyHouse() > target) {
        co_await SpendTroops(run, ReadyHouse() - target);
    }
    run.L("SAU TRIM: san sang {} (muc tieu {})", ReadyHouse(), target);
    if (ReadyHouse() != target) {
        run.Fail("SAI: quan con lai khong dung muc tieu");
    }
}

Steps WatchCiviliansFlee(Autopilot& run) {
    constexpr Int2 kHouses{22, 15};
    co_await ArriveHome(run, /*pause=*/2.5f);
    const std::string tag = Unicode::ToUpper(PictureTag()) + "_FLEE_";
    co_await March(run, 2);
    // The camera is in place before the hero lands, so the first picture shows the civilians
    // before they run.
    co_await Cam(run, Cell(kHouses.x, kHouses.y), /*zoom=*/2, /*settle=*/1);
    run.L("DAN PHU TRONG THANH BI DANH: {}", ZARN_HomeLife::battleCivilians);
    co_await run.Shot(tag + "0_BEFORE");

    co_await DeployHero(run, {22, 11});
    co_await run.Shot(tag + "1_RUNNING");
    co_await Seconds(0.3f);
    co_await run.Shot(tag + "1b_RUNNING");
    co_await Seconds(3);
    run.L("DA VAO NHA: {}/{}", ZARN_HomeLife::fledInside, ZARN_HomeLife::battleCivilians);
    // Civilians still outside give a warning in the log, and the run goes on.
    if (ZARN_HomeLife::fledInside < ZARN_HomeLife::battleCivilians) {
        run.L("CANH BAO: chua vao het");
    }
    co_await run.Shot(tag + "2_INSIDE");
    co_await GiveUpAndGoHome(run);
}

Steps TrainOpenV1(Autopilot& run) {
    Tally tally(run);
    co_await ArriveInTown(run, 4);
    {
        // Made before the troops and so destroyed after them, which keeps errors from their
        // removal in view. Both end with this block, before the tally is closed.
        const ErrorWatch errors;
        const PlaceholderTroops troops;
        run.L("TRAIN gia lap {} dao binh trained=1 ready=0", kPlaceholders);
        for (const Data::BuildingID kind : {armycamp, barracks}) {
            co_await OpenByTap(run, tally, errors, kind);
        }
    }
    co_await tally.End();
}

}  // namespace Orvessa::Keepwright
