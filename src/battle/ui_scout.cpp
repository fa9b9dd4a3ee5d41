/*
 * Shows a town that isn't being fought over: either as it stands, or as the replay of a recorded
 * battle. The presence of a report decides which. Without one the buildings are placed on the home
 * grid; with one the battle is built anew from the recorded town and simulated again. The replay
 * is no film: each due frame gets its recorded input and is then executed, at a pace set by a
 * steady clock. The play, pause and replay buttons steer this through `isStarted` and `baseTime`,
 * and leaving restores the time scale, the player's town and the camera.
 */
#include "battle/ui_scout.hpp"

#include "base/building/building.hpp"
#include "base/camera/camera_controller.hpp"
#include "base/hooks.hpp"
#include "battle/field/field_templates.hpp"
#include "battle/leave_pages.hpp"
#include "battle/presentation/slice_battle.hpp"
#include "battle/screen/battle_session.hpp"
#include "core/clock.hpp"
#include "engine/scene/time.hpp"
#include "session/answers/battle.hpp"
#include "session/player.hpp"
#include "sim/battle.hpp"
#include "stage/room.hpp"
#include "stage/stage.hpp"
#include "ui/escape_key.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Where the battle's first troop was put down. Empty if there was none.
std::optional<Int2> FirstLanding(const std::vector<Data::BattleFrame>& frames) {
    // Frames that hold only spells or commands are passed over: if troops first appear in the
    // third entry, its first troop gives the place.
    for (const Data::BattleFrame& frame : frames) {
        if (!frame.units.empty()) {
            return Int2(frame.units.front().x, frame.units.front().y);
        }
    }
    return std::nullopt;
}

}  // namespace

ScoutWidgets ScoutWidgets::Build(Handle<Node> elements) {
    using namespace Template;
    const Handle<Node> report = AddRect(elements, "PanelReport");
    const Handle<Node> scout = AddRect(elements, "PanelScout");
    AddTitle(scout, Edges{720, 20, 1200, 112}, "Do thám");
    const TimerPlate timer = AddTimerPlate(report);

    // Only one of them is shown at a time.
    const auto addControl = [&](const char* name, const char* icon) {
        return AddIconButton(report, name, Edges{896, 928, 1024, 1056}, Art(icon));
    };
    return {._elements = elements,
            ._panelReport = report,
            ._panelScout = scout,
            ._playerNameText = AddOwnerPlate(elements),
            ._reportTitle = timer._timerDescription,
            ._timerText = timer._timerText,
            .score = ScorePanel::Build(report, "Score"),
            ._backButton = AddButton(elements, "ButtonBack", Edges{28, 968, 288, 1056}, "QUAY VỀ"),
            ._playButton = addControl("ButtonPlay", "ZARN_UI2/ui2_ic_play"),
            ._pauseButton = addControl("ButtonPause", "ZARN_UI2/ui2_ic_pause"),
            ._replayButton = addControl("ButtonReplay", "Icons/turn")};
}

void UI_Scout::Build(Handle<Node> canvas) {
    const auto [root, elements] = Template::AddScreen(canvas, "Scout");
    root->Add<UI_Scout>(ScoutWidgets::Build(elements));
}

// Null unless this screen is active, so callers can tell a replay or a scouted town from the
// player's own.
const std::vector<BuildingOnGrid>* UI_Scout::ZarnReplayBuildings() {
    return instanse && instanse->_active ? &instanse->ZarnBuildings() : nullptr;
}

void UI_Scout::OnCreated() {
    instanse = this;
    _elements->SetActive(false);
    _backButton->clicked.Connect(this, &UI_Scout::Back);
    _playButton->clicked.Connect(this, &UI_Scout::PlayReplyFirstTime);
    _pauseButton->clicked.Connect(this, &UI_Scout::PauseReply);
    _replayButton->clicked.Connect(this, &UI_Scout::ReplayReort);
    field.scoreChanged.Connect([this] { score.Show(*field.battle); });
    // This answer brings no report, so it opens the plain view of the town.
    Answers::scouted.Connect(
        this, [this](const Data::Player& player, Data::BattleType type) { Open(player, type); });
}

void UI_Scout::OnDestroyed() {
    // A paused replay has set the global time scale to 0, which would outlive this screen.
    if (_active) {
        Time::SetScale(1);
    }
    field.LeaveStage();
    Stage::SetShowing(Stage::View::Scout, false);
}

void UI_Scout::Open(const Data::Player& player, Data::BattleType type,
                    std::optional<Data::BattleReport> report) {
    if (Stage::room.isOpen || Stage::IsShowing(Stage::View::Battle)) {
        return;  // it has begun since the player asked
    }
    // Read before the pages are left, since the clan panel may not be open afterwards. The second
    // half keeps the way back when one scouted town follows another.
    const bool fromClan = Stage::IsOpen(Stage::Panel::Clan) || (_active && backToClan_);
    LeavePages();
    backToClan_ = fromClan;
    // Taken before `Display` can move the camera; `Back` returns to it.
    homeZoom_ = CameraController::instanse->ZarnZoom();
    if (Building::selectedInstanse) {
        Building::selectedInstanse->Deselected();  // its name would stay on the screen
    }
    _active = true;
    isStarted = false;
    _elements->SetActive(true);
    Stage::SetShowing(Stage::View::Scout, true);
    if (UI_Main::instanse->isActive()) {
        UI_Main::instanse->SetStatus(false);
    }

    _report = std::move(report);
    _panelReport->SetActive(_report.has_value());
    _panelScout->SetActive(!_report);
    _reportTitle->SetText("Xem lại");
    ShowPlayerName(_playerNameText, player.name);
    town_ = player.id == Player::instanse->data.id ? BattleField::Town::Own
                                                   : BattleField::Town::Foreign;
    if (_report) {
        Display();
    } else {
        PlaceBuildings(player, type);
    }
}

void UI_Scout::Display() {
    // A copy, because `Display` runs again for each replay. Shifting the report's own records
    // would move the town by the offset a second time.
    std::vector<Data::Building> town = _report->buildings;
    for (Data::Building& record : town) {
        record.x -= Data::battleGridOffset;
        record.y -= Data::battleGridOffset;
    }
    // A war's report already has the war layout in `x` and `y`.
    field.Open(
        Data::BuildingsToBattleBuildings(town, Data::BattleType::normal, LastTownHallLevel(town)),
        town_);
    // The simulation must follow the rules that the recorded battle was fought by, or it would
    // drift from its result. A value of 0 or 1 leaves the switch off, 2 turns it on.
    field.battle->switches.mendedFallsAndHeals = _report->zarnMoveLock > 1;
    hero_.Attach(field.battle);
    ZARN_SliceBattle::OnReplayDisplayed(field, FirstLanding(_report->frames));
    _timerText->SetText(MinutesAndSeconds(Data::battleDuration));
    // The replay waits at its first frame until the player presses play.
    ShowControl(_playButton);
}

void UI_Scout::PlaceBuildings(const Data::Player& player, Data::BattleType type) {
    // Removes what an earlier replay has left on the field before the town goes onto the home
    // grid.
    field.Close();
    for (Data::Building record : player.buildings) {
        // The war layout is copied over `x` and `y`, so the check and the placing below serve both
        // layouts. `record` is a copy, and the player's data stays as it was.
        if (type == Data::BattleType::war) {
            record.x = record.warX;
            record.y = record.warY;
        }
        const BuildingPrefab prefab = UI_Main::instanse->GetBuildingPrefab(record.id);
        // A negative coordinate means that the building has no place in this layout: with `warX`
        // at -1 it is left out of a war view. Records without a prefab are skipped too.
        if (prefab && record.x >= 0 && record.y >= 0) {
            PlaceForeignBuilding(prefab, record)->scout = true;
        }
    }
    // Once, after the last building, as the grid has to know them together.
    UI_Main::instanse->_grid->RefreshBuildings();
}

void UI_Scout::PlayReplyFirstTime() {
    // Also resumes after a pause. The start is set back by the time already simulated: at 30
    // seconds into the battle, `baseTime` lies 30 seconds in the past, and `elapsed` goes on from
    // 30. The length of the pause drops out, so the battle doesn't rush to catch up.
    baseTime = Clock::Steady().AddSeconds(-field.battle->Time());
    isStarted = true;
    Time::SetScale(1);
    ShowControl(_pauseButton);
}

// The two lines stop different things: `isStarted` holds back the simulation, which runs by the
// steady clock, and the time scale freezes what moves by the engine's time.
void UI_Scout::PauseReply() {
    isStarted = false;
    Time::SetScale(0);
    ShowControl(_playButton);
}

void UI_Scout::ReplayReort() {
    CameraController& camera = *CameraController::instanse;
    // Saved first, because `Display` frames the battle anew. It also replaces the battle, so the
    // clock below starts from the new one's time.
    const Vec3 place = camera._root->Position();
    const float zoom = camera.ZarnZoom();
    Display();
    camera.CutTo(place, zoom);  // the view that the player has chosen
    PlayReplyFirstTime();
}

void UI_Scout::ShowControl(Handle<Button> control) const {
    for (const Handle<Button>& each : {_playButton, _pauseButton, _replayButton}) {
        each->GetNode()->SetActive(each == control);
    }
}

void UI_Scout::Update() {
    if (_active && EscapeKey::IsFree()) {
        Back();
        // `Back` has closed the field, so nothing may be updated after it.
        return;
    }
    if (isStarted) {
        Advance();
    }
    // The figures are placed while paused, too: the bars must follow the camera.
    if (_active && _report) {
        field.UpdateUnits();
        field.UpdateBuildings();
    }
}

void UI_Scout::Advance() {
    Battle& battle = *field.battle;
    // Checked before a step, so the frame numbered `totalFrames` is the last to run.
    if (battle.frameCount >= _report->totalFrames) {
        isStarted = false;
        ShowControl(_replayButton);
        field.bars.RemoveAll();
        return;
    }
    const double elapsed = (Clock::Steady() - baseTime).TotalSeconds();
    // Below 20 frames a second, the battle falls behind the clock.
    _timerText->SetText(MinutesAndSeconds(Data::battleDuration - battle.Time()));
    // At most one frame for each update: with 45 due and 40 done, this call runs the 41st and the
    // next call the 42nd.
    if (battle.frameCount < ZARN_SimClock::FramesDue(elapsed)) {
        const auto input =
            std::ranges::find(_report->frames, battle.frameCount + 1, &Data::BattleFrame::frame);
        if (input != _report->frames.end()) {
            // Input goes in before the frame is executed, so that it takes effect in the frame it
            // was recorded for.
            Feed(*input);
        }
        battle.ExecuteFrame();
    }
}

// Troops go in first, then commands, then spells; a replay must keep one fixed order to repeat
// itself. Entries without a troop or spell are skipped.
void UI_Scout::Feed(const Data::BattleFrame& frame) {
    Battle& battle = *field.battle;
    for (const Data::BattleFrameUnit& troop : frame.units) {
        if (troop.unit) {
            battle.AddUnit(*troop.unit, troop.x, troop.y, field.UnitCallbacks());
        }
    }
    for (const Data::ZarnCmd& command : frame.cmds) {
        battle.ZarnQueueCmd(command);
    }
    for (const Data::BattleFrameSpell& cast : frame.spells) {
        if (cast.spell) {
            battle.AddSpell(*cast.spell, cast.x, cast.y, field.SpellCallbacks());
        }
    }
}

void UI_Scout::Back() {
    _active = false;
    isStarted = false;
    // The player may leave during a pause, and home would stand still at a scale of 0.
    Time::SetScale(1);
    // The field is closed before the player's own town is shown, so that the two don't overlap.
    field.Close();
    _elements->SetActive(false);
    Stage::SetShowing(Stage::View::Scout, false);
    ShowOwnTown();
    CameraController::instanse->ComeHome(homeZoom_);  // a replay has framed its own battle
    // Comes last, so the clan panel opens over the restored home.
    if (backToClan_) {
        BaseHooks::openClan();
    }
}

}  // namespace Orvessa::Keepwright
