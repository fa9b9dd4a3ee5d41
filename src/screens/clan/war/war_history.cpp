/*
 * Shows the past wars of the player's clan as a list of rows in a window. WarHistoryOpen only
 * sends a request; the answer comes through the warHistoryListed signal, whose handler rebuilds
 * the rows and shows the window. Each row works out the outcome from the player's clan id and can
 * ask for that war's full report.
 */
#include "screens/clan/war/war_history.hpp"

#include "screens/clan/clan_rights.hpp"
#include "screens/clan/war/war_standing.hpp"
#include "screens/parts/player_parts.hpp"
#include "services/audio/sound_manager.hpp"
#include "session/answers/clan.hpp"
#include "session/requests.hpp"

namespace Orvessa::Keepwright {

using namespace Template;

void UI_WarReportItem::OnCreated() {
    const Handle<Node> plate = AddPlate(GetNode(), "Plate", {}, Plate::Slot);
    _background = AddIcon(plate, "Background", Placement::Inset(7, 7), Art("Clan/wash"));
    // The wash has to fill the whole plate, which is far wider than it is high.
    _background->keepAspect = false;
    // The three marks share one spot. Initialize shows exactly one, as OutcomeFor yields a single
    // outcome.
    constexpr Edges kMark{22, 12, 102, 92};
    _victory = AddIcon(plate, "Victory", kMark, Art("Clan/victory"));
    _defeate = AddIcon(plate, "Defeat", kMark, Art("Clan/defeat"));
    _draw = AddIcon(plate, "Draw", kMark, Art("Clan/draw"));
    _result =
        AddLabel(plate, "Result", Edges{126, 14, 480, 90}, "",
                 {.size = 38, .align = TextAlign::Left, .color = Palette::INK, .outlined = true});
    AddIcon(plate, "Star", Edges{520, 24, 576, 80}, Art("ZARN/zarn_star_on"));
    _stars = AddLabel(plate, "Stars", Edges{592, 14, 820, 90}, "",
                      {.size = 40, .align = TextAlign::Left, .color = Kit::GOLD});
    _detailsButton = AddButton(plate, "ButtonReport", Edges{852, 18, 1082, 86}, "Chi tiết",
                               {.size = 28, .onClick = [this] { Clicked(); }});
}

void UI_WarReportItem::Initialize(const Data::ClanWarData& war) {
    constexpr Color kGrey{0.5f, 0.5f, 0.5f, 1.0f};
    _data = war;
    const WarOutcome outcome = OutcomeFor(Me().clanID, war);
    _victory->SetActive(outcome == WarOutcome::Victory);
    _defeate->SetActive(outcome == WarOutcome::Defeat);
    _draw->SetActive(outcome == WarOutcome::Draw);
    _result->SetText(NameOf(outcome));
    _background->color = ColorOf(outcome, kGrey);
    _stars->SetText(StarsText(war));
    // The button appears only for a war that has a report to ask for.
    _detailsButton->GetNode()->SetActive(war.hasReport);
}

void UI_WarReportItem::Clicked() {
    // Disabled before the request goes out, so that a second tap can't send it again.
    _detailsButton->interactable = false;
    Requests::WarReport(_data.id);
}

void WarHistoryPanel::OnCreated() {
    const Window window =
        AddWindow(GetNode(), {.title = "Lịch sử bang chiến", .size = {1200, 760}});
    warHistoryItems.list = AddList(window.body, "List", {}, {.spacing = 8});
    emptyNote_ = AddEmptyNote(window.body, "Bang chưa đánh trận nào.");
    _profileWarHistoryClose = window.close;
    _profileWarHistoryClose->clicked.Connect(this, &WarHistoryPanel::CloseWarHistoryList);
    // The panel must exist before the answer arrives, since this connection is what opens the
    // window.
    Answers::warHistoryListed.Connect(this, &WarHistoryPanel::OpenWarHistoryList);
}

void WarHistoryPanel::WarHistoryOpen() {
    SoundManager::Click();
    Requests::WarReportList();
}

void WarHistoryPanel::OpenWarHistoryList(const std::vector<Data::ClanWarData>& wars) {
    // Old rows go first, or a second answer would list the wars twice.
    warHistoryItems.Clear();
    for (const Data::ClanWarData& war : wars) {
        warHistoryItems.Add()->Initialize(war);
    }
    emptyNote_->SetActive(wars.empty());
    GetNode()->SetActive(true);
}

void WarHistoryPanel::CloseWarHistoryList() {
    warHistoryItems.Clear();
    GetNode()->SetActive(false);
}

}  // namespace Orvessa::Keepwright
