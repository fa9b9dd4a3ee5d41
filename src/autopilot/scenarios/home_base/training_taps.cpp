// The training screen opens by a real tap while troops wait to be ready.
#include <algorithm>

#include "autopilot/scenarios/home_base/phases.hpp"
#include "autopilot/steps/arrival.hpp"
#include "autopilot/steps/buildings.hpp"
#include "autopilot/steps/tally.hpp"
#include "autopilot/steps/widgets.hpp"
#include "base/camera/camera_controller.hpp"
#include "base/options/ui_building_options.hpp"
#include "core/log.hpp"
#include "core/strings.hpp"
#include "engine/platform/screen.hpp"
#include "engine/ui/event_system.hpp"
#include "screens/army/ui_train.hpp"
#include "session/player.hpp"

namespace Orvessa::Keepwright {
namespace {

using enum Data::BuildingID;

// The constructor hands out 900000001 to 900000003 and the destructor removes exactly that range,
// so no real unit may have an ID in it.
constexpr std::int64_t kFirstPlaceholder = 900000001;
constexpr int kPlaceholders = 3;

/// Trained swordsmen that are not ready yet, in the client's copy of the army alone.
class PlaceholderTroops {
public:
    PlaceholderTroops() {
        for (int i = 0; i < kPlaceholders; ++i) {
            Data::Unit unit;
            unit.id = Data::UnitID::barbarian;
            unit.level = 1;
            unit.trained = true;
            unit.databaseID = kFirstPlaceholder + i;
            // The time trained is just past the time needed, 5.07 against 5, and trained is set,
            // while nothing here marks the unit as ready.
            unit.trainTime = 5;
            unit.trainedTime = 5.07f;
            Player::instanse->data.units.push_back(unit);
        }
    }
    ~PlaceholderTroops() {
        // The player may already be gone when the scope ends. Units are found by ID and not by
        // position, so it does not matter if the list was refilled or reordered meanwhile.
        if (Player::instanse) {
            std::erase_if(Player::instanse->data.units, [](const Data::Unit& unit) {
                return unit.databaseID >= kFirstPlaceholder &&
                       unit.databaseID < kFirstPlaceholder + kPlaceholders;
            });
        }
    }
    // A copy would remove the same IDs in its own destructor, while the first object still counts
    // on them.
    PlaceholderTroops(const PlaceholderTroops&) = delete;
    PlaceholderTroops& operator=(const PlaceholderTroops&) = delete;
};

/// What the program's log has of errors since this was made.
class ErrorWatch {
public:
    // Callers keep this number as a mark: with 2 before a tap and 5 after it, 3 errors are new,
    // and LogSince(run, 2) prints entries 2 to 4.
    int Seen() const { return Count(errors_); }
    void LogSince(Autopilot& run, int first) const {
        constexpr std::size_t kLongest = 900;
        for (int i = first; i < Seen(); ++i) {
            run.L("   LOI: {}", errors_[i].substr(0, kLongest));
        }
    }

private:
    std::vector<std::string> errors_;
    // Declared after the list it fills, so it is built later and destroyed earlier, and the
    // callback finds the list alive. It captures this, so the object has to stay where it was
    // made.
    Log::Listener listener_{[this](const Log::Entry& entry) {
        if (entry.level == Log::Level::Error || entry.level == Log::Level::Exception) {
            errors_.push_back(
                fmt::format("{} | {}", entry.message, Strings::Replace(entry.stack, "\n", " / ")));
        }
    }};
};

Handle<Building> FinishedBuilding(Data::BuildingID kind) {
    const Handle<Building> building = HomeBuilding(kind);
    // A building at level 0 counts as absent.
    return building && building->level() >= 1 ? building : Handle<Building>();
}

// Prints true for each button whose handle is empty.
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
        text += fmt::format(" {} {}", name, Format::Bool(!button));
    }
    return text;
}

/// The same point once more, by the way that the town's own taps take.
void TapThroughCamera(Autopilot& run, Handle<Button> button, const ErrorWatch& errors) {
    const Int2 pixel = ClientPx(*button->GetRect());
    // Turns the y axis over: on a screen 1080 high, a pixel y of 200 becomes 880.
    const Vec2 point(pixel.x, Screen::Height() - pixel.y);
    std::vector<std::string> hits;
    for (const Handle<Node>& hit : EventSystem::Raycast(point)) {
        hits.push_back(hit->Name() + (hit == button->GetNode() ? "=TRAIN" : ""));
    }
    run.L("   raycast: {}", Strings::Join(hits, ", "));
    const int before = errors.Seen();
    Guarded([point] { CameraController::instanse->ScreenClickedAt(point); });
    run.L("   bam qua CameraController: buoc '{}' | loi moi {}", CameraController::zarnClickStep,
          errors.Seen() - before);
}

// Selects the building, taps its train button in two ways and checks that the training screen is
// open. A building that is absent or unfinished is only logged and adds no check to the tally.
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
    // Marked before either tap, so the count in the check covers both.
    const int before = errors.Seen();
    // The real tap happens here, while the arguments of the log line are evaluated, and only if
    // the button is on offer. Without this line there would be no tap.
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
    if (open) {
        // Closed before the next building's turn; a screen left open would let the next check pass
        // without a tap that works.
        UI_Train::instanse->Close();
    }
    co_await Seconds(1);
}

}  // namespace

Steps TrainOpenV1(Autopilot& run) {
    Tally tally(run);
    co_await ArriveInTown(run, 4);
    {
        // Declared before the troops, so it is still listening when they are removed. Both end
        // with this block, before the tally closes.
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
