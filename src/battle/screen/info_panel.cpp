#include "battle/screen/info_panel.hpp"

#include "base/upgrade/progression.hpp"
#include "battle/search/ui_search.hpp"
#include "services/language/language.hpp"
#include "services/translation/template_texts.hpp"
#include "stage/raid.hpp"
#include "ui/no_theme.hpp"
#include "ui/palette.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace Template;

/// A fraction of the screen.
constexpr Rect kNextOpponent = Rect::Between({0.835f, 0.022f}, {0.9875f, 0.137f});
// Far from the cards and from each other, since one tap is enough for either.
constexpr Edges kLeave{24, 282, 274, 352};
constexpr Edges kEndBattle{1230, 20, 1480, 90};

Placement Over(const Rect& area) {
    return Fractions({area.x, area.y}, {area.Right(), area.Top()});
}

void AddNextOpponent(InfoPanel& panel) {
    panel._findButton = AddButton(panel._infoPanel, "ButtonNext", Over(kNextOpponent), "");
    AddLabel(panel._findButton, "Text", Fractions({0.08f, 0.46f}, {0.92f, 0.9f}), "KẾ TIẾP",
             {.size = 36, .color = Palette::INK});
    AddIcon(panel._findButton, "Icon", Fractions({0.16f, 0.14f}, {0.3f, 0.46f}), Art("Icons/gold"));
    panel._findCostText =
        AddLabel(panel._findButton, "Cost", Fractions({0.33f, 0.12f}, {0.9f, 0.48f}), "",
                 {.size = 28, .align = TextAlign::Left, .color = kWhite});
}

void AddStartButton(InfoPanel& panel) {
    const Rect area{kNextOpponent.x, kNextOpponent.Top() + 0.02f, kNextOpponent.width,
                    0.62f * kNextOpponent.height};
    panel.zarnStartButton = Kit::Btn(panel._infoPanel, "~ZARN_StartBattle", "XUẤT CHIẾN", 30,
                                     Over(area), Kit::kPrimary);
    const Handle<Node> node = panel.zarnStartButton;
    ZARN_NoTheme::Mark(node);
    const Handle<Label> label = node->GetInTree<Label>();
    label->color = {1, 0.95f, 0.85f, 1};
    label->SetAutoSize(14, 30);
    label->SetWrap(false);
    node->SetActive(false);
}

void AddWaysOut(InfoPanel& panel) {
    constexpr float kFontSize = 30;
    panel._closeButton =
        AddButton(panel._infoPanel, "ButtonClose", kLeave, "RỜI TRẬN", {.size = kFontSize});
    panel._surrenderButton = AddButton(panel._infoPanel, "ButtonSurrender", kEndBattle,
                                       "KẾT THÚC TRẬN", {.size = kFontSize});
    ZARN_NoTheme::Mark(panel._surrenderButton);
    const Handle<Label> label = panel._surrenderButton->GetNode()->GetInTree<Label>();
    label->SetAutoSize(10, 0.82f * kFontSize);
    label->SetWrap(false);
    label->SetMargins({.left = 10, .right = 10});
}

}  // namespace

InfoPanel InfoPanel::Build(Handle<Node> elements) {
    const Handle<Node> root = AddRect(elements, "InfoPanel");
    InfoPanel panel{AddTimerPlate(root)};
    panel._infoPanel = root;
    panel._playerNameText = AddOwnerPlate(root);
    panel.score = ScorePanel::Build(root, "DamagePanel");
    panel._damagePanel = panel.score.root;
    AddNextOpponent(panel);
    AddStartButton(panel);
    AddWaysOut(panel);
    return panel;
}

void InfoPanel::ShowPreparation(Data::BattleType type) const {
    _timerDescription->SetText(Language::IsPersian() ? "زمان تا شروع حمله:"
                                                     : ZARN_VI::Or("Battle Starts In:"));
    _timerText->SetText(MinutesAndSeconds(Data::battlePrepDuration));
    _damagePanel->SetActive(false);
    score.Place(/*belowStrip=*/type == Data::BattleType::quest);
    ShowOnlyLeave();
    if (type == Data::BattleType::normal && !Stage::guildWar.attacking) {
        _findButton->GetNode()->SetActive(true);
        ShowSearchCost(*_findButton, *_findCostText, SyncedTownHallLevel());
    }
}

void InfoPanel::ShowViewOnly() const {
    _timerDescription->SetText("XEM CĂN CỨ BANG CHIẾN");
    _timerText->SetText("RỜI TRẬN để về");
}

void InfoPanel::ShowBattle() const {
    _timerDescription->SetText(Language::IsPersian() ? "زمان تا پایان حمله:"
                                                     : ZARN_VI::Or("Battle Ends In:"));
    _timerText->SetText(MinutesAndSeconds(Data::battleDuration));
    _damagePanel->SetActive(true);
    HideButtons();
    _surrenderButton->GetNode()->SetActive(true);
}

void InfoPanel::HideButtons() const {
    for (const Handle<Node> button :
         {_findButton, zarnStartButton, _closeButton, _surrenderButton}) {
        button->SetActive(false);
    }
}

void InfoPanel::ShowOnlyLeave() const {
    HideButtons();
    _closeButton->GetNode()->SetActive(true);
}

}  // namespace Orvessa::Keepwright
