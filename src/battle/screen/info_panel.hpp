// The widgets that surround a battle: the opponent, the clock, the score and the buttons.
#pragma once

#include <vector>

#include "battle/screen/score_panel.hpp"
#include "engine/ui/controls.hpp"
#include "engine/ui/image.hpp"

namespace Orvessa::Keepwright {

struct InfoPanel : TimerPlate {
    static InfoPanel Build(Handle<Node> elements);

    /// The countdown, the leave button and, in a normal raid, the next opponent at its price.
    void ShowPreparation(Data::BattleType type) const;
    /// In place of the countdown, for a guild's base that is only looked at.
    void ShowViewOnly() const;
    void ShowBattle() const;
    /// Under the button that ends the battle; nothing for 0.
    void ShowCostOfDefeat(int trophies) const;
    void HideButtons() const;
    /// For when the server has left the player with no other way home.
    void ShowOnlyLeave() const;

    Handle<Node> _infoPanel;
    Handle<Label> _playerNameText;
    ScorePanel score;
    Handle<Node> _damagePanel;
    Handle<Button> _findButton;  ///< the next opponent
    Handle<Label> _findCostText;
    Handle<Button> zarnStartButton;
    Handle<Button> _closeButton;  ///< leave
    Handle<Button> _surrenderButton;
    Handle<Image> _defeatPlate;
    Handle<Label> _defeatText;  ///< what it costs to end the battle without a star
};

/// Tells the sect and element of the town's master in a line under the opponent's name, in place of
/// the last one. There is one only in a normal raid on a town whose master has a named sect.
void ZarnOpponentSect(const InfoPanel& panel, const std::vector<Data::Building>& buildings,
                      Data::BattleType battleType);

}  // namespace Orvessa::Keepwright
