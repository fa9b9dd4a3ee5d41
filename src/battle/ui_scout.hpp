// The viewer of other players' towns, and of replays.
#pragma once

#include <optional>

#include "battle/field/battle_field.hpp"
#include "battle/screen/score_panel.hpp"
#include "combat/presentation/fight_show.hpp"
#include "core/checked_optional.hpp"
#include "data/battle_report.hpp"
#include "data/player.hpp"
#include "engine/ui/controls.hpp"

namespace Orvessa::Keepwright {

/// The widgets below "Canvas/Scout/Elements".
struct ScoutWidgets {
    static ScoutWidgets Build(Handle<Node> elements);

    Handle<Node> _elements;
    Handle<Node> _panelReport;
    Handle<Node> _panelScout;
    Handle<Label> _playerNameText;
    Handle<Label> _reportTitle;  ///< over the time
    Handle<Label> _timerText;
    ScorePanel score;
    Handle<Button> _backButton, _playButton, _pauseButton, _replayButton;
};

/// A replay is no recording: the report's input is fed to a new simulation, frame by frame.
class UI_Scout : public Component, public ScoutWidgets {
public:
    static inline Handle<UI_Scout> instanse;

    static void Build(Handle<Node> canvas);
    /// Null unless the viewer is shown.
    static const std::vector<BuildingOnGrid>* ZarnReplayBuildings();

    explicit UI_Scout(const ScoutWidgets& widgets) : ScoutWidgets(widgets) {}

    bool isActive() const { return _active; }
    const std::vector<BuildingOnGrid>& ZarnBuildings() const { return field.buildingsOnGrid; }

    /// With a report, its replay, paused at the start; without, the player's town. Takes the place
    /// of all that is on show, but not of a raid or a match, in which nothing happens.
    void Open(const Data::Player& player, Data::BattleType type,
              std::optional<Data::BattleReport> report = {});
    /// Plays on from the frame that has been reached.
    void PlayReplyFirstTime();
    void PauseReply();
    /// Once more from the start.
    void ReplayReort();
    /// Goes home, or to the clan screen if the viewer was opened from there.
    void Back();

    CheckedOptional<Data::BattleReport> _report;
    BattleField field{BattleField::Mode::Replay};
    bool isStarted = false;  ///< the replay's clock runs

private:
    void OnCreated() override;
    void Update() override;
    void OnDestroyed() override;

    void Display();
    void PlaceBuildings(const Data::Player& player, Data::BattleType type);
    void Advance();
    void Feed(const Data::BattleFrame& frame);
    void ShowControl(Handle<Button> control) const;

    Combat::ReplayedHero hero_;
    bool _active = false;
    BattleField::Town town_ = BattleField::Town::Foreign;
    bool backToClan_ = false;
    float homeZoom_ = 0;
    DateTime baseTime;  ///< when frame 0 was, or would have been
};

}  // namespace Orvessa::Keepwright
