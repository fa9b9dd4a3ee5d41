// The list of the player's recent battles.
#pragma once

#include <vector>

#include "battle/reports/ui_battle_reports_item.hpp"
#include "data/player.hpp"

namespace Orvessa::Keepwright {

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
    void OnDestroyed() override;

    void OpenResponse(const std::vector<Data::BattleReportItem>& reports);
    void PlayReply(const Data::BattleReport& report, const Data::Player& player);
    void ClearItems();
    /// Without the sound.
    void Hide();

    Handle<Node> _reportsParent;
};

}  // namespace Orvessa::Keepwright
