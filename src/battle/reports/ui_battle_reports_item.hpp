// One battle in the list of reports.
#pragma once

#include "data/battle_report.hpp"
#include "engine/ui/button.hpp"
#include "engine/ui/label.hpp"

namespace Orvessa::Keepwright {

class UI_BattleReportsItem : public Component {
public:
    /// A new last row of a list.
    static Handle<UI_BattleReportsItem> Build(Handle<Node> list);

    void Initialize(const Data::BattleReportItem& report);
    /// Asks for the replay.
    void Reply();
    /// Asks for the attacker's town.
    void Revenge();

    Signal<> revengeAsked;
    Data::BattleReportItem _data;
    Handle<Label> _nameText;
    Handle<Label> _trophiesText;
    Handle<Node> _attackIcon, _defendIcon;
    Handle<Node> _backgroundVictory, _backgroundDefeate;
    Handle<Button> _playButton;
    Handle<Button> _revengeBtn;  ///< only where revenge is offered

private:
    void AddRevengeButton();
};

}  // namespace Orvessa::Keepwright
