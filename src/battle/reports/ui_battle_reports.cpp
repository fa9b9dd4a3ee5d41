/*
 * Runs the panel that lists past battles and leads to their replays. `Open` shows it empty and
 * sends a request; the rows are built when the answer arrives, and the answer to a replay request
 * hides the panel and passes the report to `UI_Scout`. The stage's open flag is set and cleared
 * together with the panel's visibility.
 */
#include "battle/reports/ui_battle_reports.hpp"

#include "base/building/building.hpp"
#include "battle/viewer/ui_scout.hpp"
#include "services/audio/sound_manager.hpp"
#include "session/answers/battle.hpp"
#include "session/requests.hpp"
#include "stage/stage.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {

void UI_BattleReports::Build(Handle<Node> canvas) {
    using namespace Template;
    const auto [root, elements] = AddScreen(canvas, "BattleReports");
    AddBackdrop(elements);
    const Window window =
        AddWindow(elements, {.title = "Chiến báo", .size = {1300, 880}, .dimmed = false});
    instanse = root->Add<UI_BattleReports>();
    instanse->_elements = elements;
    instanse->_closeButton = window.close;
    instanse->_reportsParent = AddList(window.body, "Reports", {})->content;
    // Only the elements are switched off. The component sits on the root, outside what is hidden.
    elements->SetActive(false);
}

void UI_BattleReports::Start() {
    _closeButton->clicked.Connect(this, &UI_BattleReports::Close);
    Answers::reportsListed.Connect(this, &UI_BattleReports::OpenResponse);
    Answers::replayReceived.Connect(this, &UI_BattleReports::PlayReply);
}

void UI_BattleReports::OnDestroyed() {
    // Clears the flag for a panel that is destroyed while open.
    Stage::SetOpen(Stage::Panel::BattleReports, false);
}

void UI_BattleReports::Open() {
    // Rows of an earlier visit would otherwise show until the answer comes.
    ClearItems();
    Requests::BattleReports();
    _elements->SetActive(true);
    Stage::SetOpen(Stage::Panel::BattleReports, true);
}

void UI_BattleReports::OpenResponse(const std::vector<Data::BattleReportItem>& reports) {
    // Cleared again, because a second answer would add its rows below those of the first.
    ClearItems();
    for (const Data::BattleReportItem& report : reports) {
        const auto row = items.emplace_back(UI_BattleReportsItem::Build(_reportsParent));
        row->Initialize(report);
        row->revengeAsked.Connect(this, &UI_BattleReports::Close);
    }
}

void UI_BattleReports::ClearItems() {
    // The list and the nodes go together, so that no handle to a destroyed row is kept.
    items.clear();
    _reportsParent->DestroyChildren();
}

void UI_BattleReports::PlayReply(const Data::BattleReport& report, const Data::Player& player) {
    // The answer may come after the panel was closed. `Hide` is used in place of `Close` because
    // no button was pressed and no click should sound.
    if (isActive()) {
        Hide();
    }
    UI_Scout::instanse->Open(player, report.type, report);
}

void UI_BattleReports::Close() {
    SoundManager::Click();
    Hide();
}

void UI_BattleReports::Hide() {
    if (Building::selectedInstanse) {
        Building::selectedInstanse->Deselected();
    }
    _elements->SetActive(false);
    Stage::SetOpen(Stage::Panel::BattleReports, false);
}

}  // namespace Orvessa::Keepwright
