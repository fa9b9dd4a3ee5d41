// The list of the player's recent battles.
#pragma once

#include <vector>

#include "data/battle_report.hpp"
#include "data/player.hpp"
#include "engine/ui/controls.hpp"
#include "engine/ui/label.hpp"

namespace Orvessa::Keepwright {

/// One battle in the list.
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

class UI_BattleReports : public Component {
public:
    static inline Handle<UI_BattleReports> instanse;

    static void Build(Handle<Node> canvas);

    bool isActive() const { return _elements->ActiveSelf(); }
    /// Shows the panel at once; its rows come with the server's answer.
    void Open();
    void Close();

    std::vector<Handle<UI_BattleReportsItem>> items;
    Handle<Node> _elements;
    Handle<Button> _closeButton;

private:
    void Start() override;

    void OpenResponse(const std::vector<Data::BattleReportItem>& reports);
    void PlayReply(const Data::BattleReport& report, const Data::Player& player);
    void ClearItems();

    Handle<Node> list_;  ///< hidden until the answer comes
    Handle<Node> _reportsParent;
};

}  // namespace Orvessa::Keepwright
