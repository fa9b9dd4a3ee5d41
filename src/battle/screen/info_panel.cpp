/*
 * Builds the strip of information around a battle and switches it between preparation and fight.
 * `Build` creates every widget once; `ShowPreparation` and `ShowBattle` then hide all buttons and
 * bring back those that fit. `ZarnOpponentSect` works apart from that: it hangs a line about the
 * opponent's sect below his name, and replaces it at each call.
 */
#include "battle/screen/info_panel.hpp"

#include "base/upgrade/progression.hpp"
#include "battle/ui_search.hpp"
#include "core/log.hpp"
#include "data/elements.hpp"
#include "services/language/language.hpp"
#include "services/language/template_texts.hpp"
#include "session/slice_client.hpp"
#include "stage/raid.hpp"
#include "ui/art.hpp"
#include "ui/kit.hpp"
#include "ui/layout/fit_left_of.hpp"
#include "ui/no_theme.hpp"
#include "ui/palette.hpp"
#include "ui/template_parts.hpp"
#include "ui/tools.hpp"

namespace Orvessa::Keepwright {
using namespace Template;
namespace {

/// A fraction of the screen.
constexpr Rect kNextOpponent = Rect::Between({0.835f, 0.022f}, {0.9875f, 0.137f});
// Far from the cards and from each other, since one tap is enough for either.
constexpr Edges kLeave{24, 282, 274, 352};
constexpr Edges kEndBattle{1230, 20, 1480, 90};
constexpr Color kDefeatInk{1, 0.62f, 0.56f, 1};
constexpr Color kDefeatPlate{0, 0, 0, 0.6f};
// As wide as the button, 34 high, and 4 below its lower edge.
constexpr Placement kUnderButton{
    .anchorMin = {0, 0}, .anchorMax = {1, 0}, .offsetMin = {0, -38}, .offsetMax = {0, -4}};

// Turns an area given in fractions of the screen into anchors, so the widget scales with its
// parent.
Placement Over(const Rect& area) {
    return Fractions({area.x, area.y}, {area.Right(), area.Top()});
}

void AddNextOpponent(InfoPanel& panel) {
    // The button's own caption stays empty. The upper half holds the label made here, the lower
    // half the icon and the cost.
    panel._findButton = AddButton(panel._infoPanel, "ButtonNext", Over(kNextOpponent), "");
    AddLabel(panel._findButton, "Text", Fractions({0.08f, 0.46f}, {0.92f, 0.9f}), "KẾ TIẾP",
             {.size = 36, .color = Palette::INK});
    AddIcon(panel._findButton, "Icon", Fractions({0.16f, 0.14f}, {0.3f, 0.46f}), Art("Icons/gold"));
    panel._findCostText =
        AddLabel(panel._findButton, "Cost", Fractions({0.33f, 0.12f}, {0.9f, 0.48f}), "",
                 {.size = 28, .align = TextAlign::Left, .color = kWhite});
}

void AddStartButton(InfoPanel& panel) {
    // Sits 0.02 above the button for the next opponent and is equally wide. That one ends at
    // 0.137, so this one reaches from 0.157 to about 0.228.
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
    // `ShowPreparation` and `ShowBattle` hide it as well, so whoever wants it seen must switch it
    // on after them.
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
    // The caption stays on one line and may shrink from 24.6 down to 10 to fit between the
    // margins.
    label->SetAutoSize(10, 0.82f * kFontSize);
    label->SetWrap(false);
    label->SetMargins({.left = 10, .right = 10});
    // A child of the surrender button, so it is seen only while that button is.
    panel._defeatPlate =
        Kit::Panel(panel._surrenderButton, "DefeatPlate", "", kUnderButton, kDefeatPlate);
    panel._defeatText = Kit::Text(panel._defeatPlate, "Defeat", "", 22, kDefeatInk,
                                  TextAlign::Center, Placement::Inset(0, 0));
}

// ---- The opponent's sect

constexpr const char* kLineName = "~ZARN_OppSect";
constexpr Vec2 kLineSize{420, 34};

// By element, as `Data::ZARN_ELEM_NAME`; 0 is none.
constexpr std::array ZARN_ELEM_KEY{"", "kim", "moc", "thuy", "hoa", "tho"};
// Same order and length as `ZARN_ELEM_KEY`. `HasElement` checks an index against the keys alone,
// so a new element needs an entry in each of these tables and in `Data::ZARN_ELEM_NAME`.
constexpr Color ZARN_ELEM_COL[] = {kWhite,
                                   {0.92f, 0.92f, 0.96f, 1},
                                   {0.55f, 0.9f, 0.5f, 1},
                                   {0.55f, 0.78f, 1, 1},
                                   {1, 0.58f, 0.32f, 1},
                                   {0.92f, 0.74f, 0.42f, 1}};

// What the line tells of a sect. An element of 0, or one beyond the tables, counts as none, and
// then neither badge nor element text appears.
struct Sect {
    std::string name;
    int element = 0;

    bool HasElement() const { return element >= 1 && InRange(element, ZARN_ELEM_KEY); }
};

/// Without its tags, and without what follows a dot in the middle.
std::string PlainName(std::string_view displayName) {
    const std::string name = Tools::WithoutTags(displayName);
    const std::size_t dot = name.find(" · ");
    // "A · B" gives "A". Without a dot `find` returns `npos` and the whole name is kept; a name
    // that begins with the dot is kept, too, as cutting it would leave nothing.
    return dot == 0 ? name : name.substr(0, dot);
}

// Starts from what the building itself says, so there is a result even without a synced state or a
// matching sect. The name is then the bare id.
Sect SectOf(const Data::Building& master) {
    Sect sect{.name = master.zarnSect, .element = master.zarnElement};
    if (const auto state = ZARN_SliceClient::state) {
        const auto known = std::ranges::find(state->sects, master.zarnSect, &ZarnSectDef::id);
        if (known != state->sects.end()) {
            sect.name = known->displayName;
            // The building's own element wins; the one of the sect's definition only fills a gap.
            sect.element = sect.element < 1 ? known->element : sect.element;
        }
    }
    sect.name = PlainName(sect.name);
    return sect;
}

/// Gives the room that it takes.
float AddBadge(Handle<Node> line, const Sect& sect) {
    // The badge is a square of 34, the height of the line, which leaves 6 before the text. Without
    // an element or a picture the room is 0 and the text starts at the left edge.
    constexpr float kRoom = 40;
    const Ref<Sprite> badge =
        sect.HasElement() ? ZARN_Art::U(fmt::format("ui2_elem_{}", ZARN_ELEM_KEY[sect.element]))
                          : nullptr;
    if (!badge) {
        return 0;
    }
    Kit::Raw(line, "Badge", badge,
             Placement::At(Anchor::kLeft, {0, 0}, Vec2(kLineSize.y), Anchor::kLeft));
    return kRoom;
}

std::string Sentence(const Sect& sect) {
    std::string text = "Chưởng Môn: " + sect.name;
    if (sect.HasElement()) {
        text += fmt::format("  ·  <color=#{}>Hệ {}</color>",
                            Tools::ColorToHex(ZARN_ELEM_COL[sect.element]),
                            Data::ZARN_ELEM_NAME[sect.element]);
    }
    return text;
}

Handle<Label> AddLine(const InfoPanel& panel, const Sect& sect) {
    const Handle<Node> line =
        Kit::Panel(panel._playerNameText, kLineName, "",
                   Placement::At(Anchor::kBottomLeft, {0, -2}, kLineSize, Anchor::kTopLeft),
                   {0.05f, 0.04f, 0.03f, 0.55f});
    ZARN_NoTheme::Mark(line);
    const float indent = AddBadge(line, sect);
    const Handle<Label> label = Kit::Text(line, "Txt", Sentence(sect), 22, {0.96f, 0.92f, 0.82f, 1},
                                          TextAlign::Left, {.offsetMin = {indent, 0}});
    label->SetWrap(false);

    const Handle<ZARN_FitLeftOf> fit = line->Add<ZARN_FitLeftOf>();
    fit->text = label;
    // Both texts of the timer serve as blockers, so the timer plate has to exist before this line
    // is added.
    fit->blockers = {panel._timerText->GetRect(), panel._timerDescription->GetRect()};
    return label;
}

}  // namespace

InfoPanel InfoPanel::Build(Handle<Node> elements) {
    const Handle<Node> root = AddRect(elements, "InfoPanel");
    InfoPanel panel{AddTimerPlate(root)};
    panel._infoPanel = root;
    panel._playerNameText = AddOwnerPlate(root);
    panel.score = ScorePanel::Build(root, "DamagePanel");
    // The same node as `score.root`, kept under a second name, so switching it switches the whole
    // score.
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
    // Comes before the check below, since it hides all buttons and would take the next opponent
    // away again.
    ShowOnlyLeave();
    // Another opponent can be sought only in a normal battle that is not an attack in a guild war.
    if (type == Data::BattleType::normal && !Stage::guildWar.attacking) {
        _findButton->GetNode()->SetActive(true);
        ShowSearchCost(*_findButton, *_findCostText, SyncedTownHallLevel());
    }
}

// Changes the two timer texts and nothing else: the buttons and the score stay as the call before
// left them.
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

// For 12 trophies the plate reads "thua: −12 Uy Danh". At 0 or below it is hidden, though the text
// is still written.
void InfoPanel::ShowCostOfDefeat(int trophies) const {
    _defeatPlate->GetNode()->SetActive(trophies > 0);
    _defeatText->SetText(fmt::format("thua: −{} Uy Danh", trophies));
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

void ZarnOpponentSect(const InfoPanel& panel, const std::vector<Data::Building>& buildings,
                      Data::BattleType battleType) {
    // Done before any return, so that a battle without such a line does not keep the last
    // opponent's. It also keeps a second line from piling up on the first.
    if (const Handle<Node> old = panel._playerNameText->GetNode()->Find(kLineName)) {
        old->DestroyNow();
    }
    // The first building that names a sect speaks for the whole base.
    const auto master = std::ranges::find_if(
        buildings, [](const Data::Building& building) { return !building.zarnSect.empty(); });
    if (battleType != Data::BattleType::normal || master == buildings.end()) {
        return;
    }
    try {
        const Sect sect = SectOf(*master);
        // A name that still begins like this is an id for which no display name was found, so the
        // line is left out rather than showing it.
        if (!sect.name.starts_with("SECT_")) {
            // `AddLine` is called among the arguments of the log message, and this is where the
            // line comes into being. Removing the message would remove the line from the screen.
            Log::Info("[ZARN] doi thu: chuong mon {} ({}) he {} | text={}", master->zarnSect,
                      sect.name, sect.element, AddLine(panel, sect)->Text());
        }
    } catch (const std::exception& error) {
        // A failure costs no more than the line: it is logged, and the caller carries on.
        Log::Warning("[ZARN] doi thu: bo qua dong phai ({})", error.what());
    }
}

}  // namespace Orvessa::Keepwright
