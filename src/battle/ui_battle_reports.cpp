/*
 * Shows the player's past battles and leads from each row to a replay or to revenge. Opening the
 * panel sends a request and leaves the list hidden; the server's answer arrives as a signal and
 * builds one row per report. A row sends its own requests, but the replay's answer goes to the
 * panel, which hides itself and hands the report to the scout screen. Revenge travels the other
 * way: the row raises a signal and the panel closes. Rows live until the next opening or the next
 * answer, so a button that was switched off after a press comes back with a new row.
 */
#include "battle/ui_battle_reports.hpp"

#include "base/building/building.hpp"
#include "battle/screen/score_panel.hpp"
#include "battle/ui_scout.hpp"
#include "data/player_text.hpp"
#include "engine/text/rich_text.hpp"
#include "services/audio/sound_manager.hpp"
#include "services/language/i18n_runner.hpp"
#include "session/answers/battle.hpp"
#include "session/player.hpp"
#include "session/requests.hpp"
#include "session/revenge.hpp"
#include "ui/palette.hpp"
#include "ui/template_parts.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
using namespace Template;
namespace {

constexpr float kRowHeight = 104;
constexpr double kRevengeHours = 48;
constexpr Vec2 kButtonSize{180, 68};
constexpr float kButtonGap = 16;

/// Counted from the row's right end.
Placement ButtonPlace(int place) {
    // Place 0 gives -16 and place 1 gives -16 - (180 + 16) = -212, so neighbouring buttons are 16
    // apart.
    const float x = -kButtonGap - static_cast<float>(place) * (kButtonSize.x + kButtonGap);
    return Placement::At(Anchor::kRight, {x, 0}, kButtonSize, Anchor::kRight);
}

// A row gets both outcomes, one over the other, and `Initialize` leaves one of them visible.
Handle<Node> AddOutcome(Handle<Node> row, std::string name, std::string_view word, Color color) {
    const Handle<Node> wash = Kit::Panel(row, std::move(name), "zarn_white", Placement::Inset(6, 6),
                                         color.WithAlpha(0.14f));
    AddLabel(wash, "Word", Edges{104, 52, 520, 86}, word,
             {.size = 24, .align = TextAlign::Left, .color = color});
    return wash;
}

}  // namespace

// The two washes, and likewise the two side icons, share one place. A row is therefore fit to be
// shown only after `Initialize` has hidden what doesn't apply.
Handle<UI_BattleReportsItem> UI_BattleReportsItem::Build(Handle<Node> list) {
    constexpr Edges kSide{22, 18, 90, 86};
    const Handle<Node> node = AddPlate(list, "UI_BattleReportsItem", Item(kRowHeight), Plate::Slot);
    const auto row = node->Add<UI_BattleReportsItem>();
    row->_backgroundVictory = AddOutcome(node, "Victory", "Chiến thắng", Palette::OK);
    row->_backgroundDefeate = AddOutcome(node, "Defeat", "Thua trận", Palette::NO);
    row->_attackIcon = AddIcon(node, "Attack", kSide, Art("ZARN_UI2/ui2_attack_swords"));
    row->_defendIcon = AddIcon(node, "Shield", kSide, Art("ZARN_UI2/ui2_hud_truce"));
    row->_nameText = AddLabel(node, "Name", Edges{110, 12, 580, 60}, "",
                              {.size = 34, .align = TextAlign::Left, .color = Palette::INK});
    // The name is a player's own text, not the game's, so it is marked to be kept out of
    // translation.
    row->_nameText->GetNode()->Add<Untranslated>();
    row->_nameText->SetOverflow(TextOverflow::Ellipsis);
    AddIcon(node, "TrophyIcon", Edges{600, 26, 652, 78}, Art("ZARN_UI2/ui2_hud_seal"));
    row->_trophiesText = AddLabel(node, "Trophies", Edges{664, 26, 780, 78}, "",
                                  {.size = 36, .align = TextAlign::Left, .color = Kit::GOLD});
    row->_playButton = AddButton(node, "ButtonPlay", ButtonPlace(0), "Xem lại",
                                 {.size = 28, .onClick = [row] { row->Reply(); }});
    return row;
}

void UI_BattleReportsItem::Initialize(const Data::BattleReportItem& report) {
    const Data::Player& player = Player::instanse->data;
    const bool attacked = report.attacker == player.id;
    const bool defended = report.defender == player.id;
    // Stars belong to the attacker: one is enough for the attacker to win, and the defender wins
    // only with none. A report with 2 stars is thus a victory for one side and a defeat for the
    // other. If the player is on neither side, the row shows a defeat.
    const bool won = (attacked && report.stars > 0) || (defended && report.stars < 1);

    // The buttons read the id and the name from this copy long after `report` is gone.
    _data = report;
    ShowPlayerName(_nameText, report.username);
    _trophiesText->SetText(std::to_string(report.trophies));
    _attackIcon->SetActive(attacked);
    _defendIcon->SetActive(defended);
    _backgroundVictory->SetActive(won);
    _backgroundDefeate->SetActive(!won);
    // A hidden replay button keeps its place, so the revenge button stays at place 1 either way.
    _playButton->GetNode()->SetActive(report.hasReply);
    // Revenge is for a defender, won or lost, and the limit is exclusive: at 47.9 hours the button
    // is there, at exactly 48 it isn't. The age is measured against the time in the player's data,
    // not the device's clock.
    if (defended && !attacked && (player.nowTime - report.time).TotalHours() < kRevengeHours) {
        AddRevengeButton();
    }
}

// `_revengeBtn` is set nowhere else, and `Revenge` uses it unchecked. That holds because the
// button made here is what calls it.
void UI_BattleReportsItem::AddRevengeButton() {
    _revengeBtn = AddButton(GetNode(), "ZarnRevenge", ButtonPlace(1), "PHỤC THÙ",
                            {.primary = true, .size = 24, .onClick = [this] { Revenge(); }});
    _revengeBtn->GetNode()->GetInTree<Label>()->color = kWhite;
}

void UI_BattleReportsItem::Reply() {
    // Switched off before the request, so that a second tap can't ask twice.
    _playButton->interactable = false;
    Requests::BattleReport(_data.id);
}

void UI_BattleReportsItem::Revenge() {
    _revengeBtn->interactable = false;
    Revenge::Take(_data.id);
    // The report carries the name encoded, so it has to be decoded for the message.
    Toast("Đang tìm căn cứ kẻ cướp " + Literal(Data::DecodeString(_data.username)) + "…");
    // Raised last, since the panel answers it by closing.
    revengeAsked.Raise();
}

void UI_BattleReports::Build(Handle<Node> canvas) {
    const auto [root, elements] = AddPage(canvas, "BattleReports");
    AddBackdrop(elements);
    const Window window = AddWindow(elements, {.title = "Chiến báo",
                                               .size = {1300, 880},
                                               .dimmed = false,
                                               .page = Stage::Panel::BattleReports});
    // `Start` connects to `_closeButton`, so the handles below must be set before it runs.
    instanse = root->Add<UI_BattleReports>();
    instanse->_elements = elements;
    instanse->_closeButton = window.close;
    const Handle<ScrollView> list = AddList(window.body, "Reports", {});
    instanse->list_ = list;
    instanse->_reportsParent = list->content;
}

void UI_BattleReports::Start() {
    _closeButton->clicked.Connect(this, &UI_BattleReports::Close);
    Answers::reportsListed.Connect(this, &UI_BattleReports::OpenResponse);
    Answers::replayReceived.Connect(this, &UI_BattleReports::PlayReply);
}

void UI_BattleReports::Open() {
    // Rows of the last opening go at once, or they would show as soon as the list does.
    ClearItems();
    list_->SetActive(false);
    Requests::BattleReports();
    _elements->SetActive(true);
}

void UI_BattleReports::OpenResponse(const std::vector<Data::BattleReportItem>& reports) {
    // Cleared again, because two openings in quick succession can bring two answers, and the rows
    // would appear twice.
    ClearItems();
    list_->SetActive(true);
    for (const Data::BattleReportItem& report : reports) {
        const auto row = items.emplace_back(UI_BattleReportsItem::Build(_reportsParent));
        row->Initialize(report);
        row->revengeAsked.Connect(this, &UI_BattleReports::Close);
    }
}

void UI_BattleReports::ClearItems() {
    // The handles go together with their nodes, so `items` never keeps a row that has been
    // destroyed.
    items.clear();
    _reportsParent->DestroyChildren();
}

void UI_BattleReports::PlayReply(const Data::BattleReport& report, const Data::Player& player) {
    _elements->SetActive(false);  // without the click of whoever closes it
    UI_Scout::instanse->Open(player, report.type, report);
}

void UI_BattleReports::Close() {
    SoundManager::Click();
    if (Building::selectedInstanse) {
        Building::selectedInstanse->Deselected();
    }
    _elements->SetActive(false);
}

}  // namespace Orvessa::Keepwright
