/*
 * Shows what can be researched on a set of cards and sends the player's choice to the server. Each
 * card works out its whole look again in Initialize, from the player's data and the academy's
 * state, so a refresh is just another call to it. Refreshes come from the academy's answers, from
 * syncs, from the reply to a request and from a countdown that runs out. The panel's Update also
 * drives the academy's clock and roof effect while the town is on view.
 */
#include "screens/army/ui_research.hpp"

#include "base/home/ui_main.hpp"
#include "base/upgrade/progression.hpp"
#include "data/progression.hpp"
#include "screens/army/troop_lab.hpp"
#include "screens/ui_info.hpp"
#include "services/language/i18n.hpp"
#include "session/answers/town.hpp"
#include "session/events.hpp"
#include "session/player.hpp"
#include "session/requests.hpp"
#include "stage/room.hpp"
#include "ui/assets_bank.hpp"
#include "ui/dialogs/message_box.hpp"
#include "ui/toast.hpp"
#include "ui/tools.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Why the academy cannot take a troop to a level; empty when it can.
std::string LabGate(Data::UnitID kind, int level) {
    // The first obstacle wins, so an unlearned kind is reported even where there is no academy.
    // The highest level is tested before the academy's cap: with a cap of 4, level 4 passes and
    // level 5 names the academy it needs.
    const int lab = Progress::BestLevel(Data::BuildingID::laboratory);
    if (!ZARN_TroopLab::Learned(kind)) {
        return "Chưa học binh pháp";
    }
    if (lab <= 0) {
        return "Cần xây Binh Pháp Viện";
    }
    if (level > Data::ZARN_TROOP_BY_LAB.back()) {
        return "Đã tối đa";
    }
    return level <= Data::ZarnTroopCapForLab(lab)
               ? ""
               : fmt::format("Cần Viện cấp {}", Data::ZarnLabForTroopLevel(level));
}

/// What to do about a closed card, for the player who presses it nevertheless; empty when only the
/// price is in the way.
std::string WayPast(Data::UnitID kind, int level) {
    // Goes through the obstacles in the same order as LabGate, so the advice fits the note on the
    // card. When the academy is good enough, only the building rules are left to name.
    const int lab = Progress::BestLevel(Data::BuildingID::laboratory);
    const std::string locked = ZARN_TroopLab::WhyLocked(kind);
    if (!ZARN_TroopLab::Learned(kind)) {
        return !locked.empty() ? locked
                               : "Phải học loại quân này trước: bấm Huấn luyện ở Doanh Trại, rồi "
                                 "bấm thẻ của nó.";
    }
    if (lab <= 0) {
        return "Cần xây Binh Pháp Viện.";
    }
    return level <= Data::ZarnTroopCapForLab(lab)
               ? locked
               : fmt::format("Cần nâng Binh Pháp Viện lên cấp {} (đang cấp {}).",
                             Data::ZarnLabForTroopLevel(level), lab);
}

constexpr std::pair<int, const char*> kRefusals[] = {
    {2, "Không đủ Lương thực / Vàng để nâng cấp."},
    {3, "Đang có quân nâng cấp — chờ xong mới nâng tiếp."},
    {4, "Chưa đủ điều kiện: cần học binh pháp và Binh Pháp Viện đủ cấp."},
    {5, "Binh Pháp Viện chỉ nâng cấp quân."},
};

// A code that is not listed gets the general text. SetupItem passes 0 to reach it on purpose.
const char* RefusalOf(int response) {
    for (const auto& [code, text] : kRefusals) {
        if (code == response) {
            return text;
        }
    }
    return "Không nâng cấp được lúc này.";
}

template <class Cards>
void RefreshCardOf(const Data::Research& research, const Cards& cards) {
    for (const auto& card : cards) {
        if (research.globalID == Data::ToString(card->id)) {
            card->Initialize();
        }
    }
}

}  // namespace

void ResearchCard::OnCreated() {
    AddFace();
    // The text is read when the press comes, so it is the one that the latest Initialize left.
    _button->refused.Connect(this, [this] { MessageBox::Refuse(whyClosed_); });
    _normalPanel = AddRect(_button, "Normal");
    _levelText = AddCornerNote(_normalPanel, "Level");
    _reqTimeText = AddLine(_normalPanel, "RequiredTime");
    hourglass_ = AddLineIcon(_normalPanel, "TimeIcon", "Icons/time");
    AddCost(_normalPanel);

    _researchingPanel = AddRect(_button, "Researching");
    AddLine(_researchingPanel, "Caption", "Đang nghiên cứu");
    _timeText = AddCountdown(_researchingPanel, "TimeLeft");

    _maxPanel = AddRect(_button, "Max");
    _maxLevelText = AddCornerNote(_maxPanel, "Level");
    AddFootnote(_maxPanel, "Caption", "Cấp tối đa");
}

// Exactly one panel is on: no next row means the highest level, a next row with time still to run
// means researching, and the rest are on offer. Returns the next row only for a card on offer,
// which spares the caller a second check.
template <class Kind>
auto ResearchCard::ShowState(Kind kind) {
    const int level = ResearchedLevel(kind);
    const auto* next = RowAt(kind, level + 1);
    const Data::Research* research = ResearchOf(kind);
    researching = next && research && research->end > Player::instanse->data.nowTime;
    const bool onOffer = next && !researching;

    _normalPanel->SetActive(onOffer);
    _researchingPanel->SetActive(researching);
    _maxPanel->SetActive(!next);
    // The price is read only when there is a next row, because onOffer is tested first.
    _button->interactable = onOffer && CanAfford(Price::ToResearch(*next));
    _levelText->SetText(fmt::format("+{}", level));
    _maxLevelText->SetText(fmt::format("+{}", level));
    _timeText->SetText("");
    if (researching) {
        _endResearch = research->end;
    } else if (next) {
        _reqTimeText->SetText(Tools::SecondsToTimeFormat(next->researchTime));
        ShowLineIcon(hourglass_, _reqTimeText, true);
        const ShownCost cost = ShowCost(Price::ToResearch(*next));
        _resourceText->SetText(WrittenNumber(cost.amount));
    }
    return onOffer ? next : nullptr;
}

void ResearchCard::Update() {
    if (!researching) {
        return;
    }
    const double left = (_endResearch - Player::instanse->data.nowTime).TotalSeconds();
    if (left > 0) {
        _timeText->SetText(Tools::SecondsToTimeFormat(left));
    } else {
        // Time up here is also time up for ShowState, so the card leaves the countdown at once and
        // this is not repeated every frame.
        Initialize();
    }
}

void UI_ResearchUnit::Initialize() {
    ShowKind(Language::GetUnitName(id), AssetsBank::GetUnitIcon(id));
    const Data::ServerUnit* next = ShowState(id);
    whyClosed_ = next ? SetupItem(*next) : "";
}

std::string UI_ResearchUnit::SetupItem(const Data::ServerUnit& next) {
    const Player& player = *Player::instanse;
    const Price goods{.gold = next.researchGold, .elixir = next.researchElixir};
    // ShowState has written a single amount. When both goods are asked for, it is replaced by a
    // text with both.
    if (goods.gold > 0 && goods.elixir > 0) {
        _resourceIcon->sprite = AssetsBank::instanse->elixirIcon;
        _resourceText->SetText(BothGoods(WrittenNumber(goods.elixir), WrittenNumber(goods.gold)));
    }
    _resourceText->color = CanAfford(goods) ? kWhite : kShortOfResources;

    const std::string gate = LabGate(id, next.level);
    if (!gate.empty()) {
        // The obstacle takes the place of the research time, so the hourglass goes too.
        _reqTimeText->SetText(gate);
        ShowLineIcon(hourglass_, _reqTimeText, false);
    }
    // Can only close the button further: what ShowState found too dear stays closed.
    _button->interactable &=
        gate.empty() && Data::IsUnitUnlocked(id, player.barracksLevel, player.darkBarracksLevel);
    if (_button->interactable || next.level > Data::ZARN_TROOP_BY_LAB.back()) {
        return "";
    }
    const std::string wayPast = WayPast(id, next.level);
    const std::string missing = MissingGoods(Price::ToResearch(next));
    // Names an obstacle before a lack of goods, since paying would not help against it. The
    // general text remains for a card that is closed though neither was found.
    return _titleText->Text() + ": " +
           (!wayPast.empty()  ? wayPast
            : missing.empty() ? RefusalOf(0)
                              : fmt::format("còn thiếu {}.", missing));
}

void UI_ResearchUnit::Clicked() {
    // Closed until the next Initialize, so a second tap cannot send the request twice.
    _button->interactable = false;
    Requests::Research(id);
}

void UI_ResearchUnit::Info() {
    UI_Info::instanse->OpenUnitInfo(id);
}

void UI_ResearchSpell::Initialize() {
    const Player& player = *Player::instanse;
    ShowKind(Language::GetSpellName(id), AssetsBank::GetSpellIcon(id));
    ShowState(id);
    _resourceText->color = kWhite;
    // Spells skip LabGate; beyond the price, only the levels of the two factories count.
    _button->interactable &=
        Data::IsSpellUnlocked(id, player.spellFactoryLevel, player.darkSpellFactoryLevel);
}

void UI_ResearchSpell::Clicked() {
    _button->interactable = false;
    Requests::Research(id);
}

void UI_ResearchSpell::Info() {
    UI_Info::instanse->OpenSpellInfo(id);
}

void UI_Research::Build(Handle<Node> canvas) {
    const ArmyFrame screen =
        AddArmyFrame(canvas, "Research", "Binh Pháp Viện · Nâng cấp quân", Stage::Panel::Research);
    UI_Research& panel = *screen.root->Add<UI_Research>();
    panel._elements = screen.elements;
    panel._closeButton = screen.close;
    // The grid's size and the cards come from the same table, so a new rule there brings its own
    // card.
    const Handle<Node> grid = AddCardGrid(
        screen.elements, {.cards = Count(Data::ZARN_TROOP_UNLOCK), .rows = 3, .top = 0.89f});
    for (const Data::ZarnTroopUnlock& rule : Data::ZARN_TROOP_UNLOCK) {
        const std::string name = "UI_ResearchUnit_" + Data::ToString(rule.id);
        panel.units.push_back(AddWidget<UI_ResearchUnit>(grid, name, {}, rule.id));
    }
    screen.close->clicked.Connect(&panel, &UI_Research::Close);
}

void UI_Research::OnCreated() {
    instanse = this;
    ZARN_TroopLab::changed.Connect(this, &UI_Research::ZarnRefresh);
    Answers::researchResponse.Connect(this, &UI_Research::ResearchResponse);
    SessionEvents::synced.Connect(this, &UI_Research::ZarnRefresh);  // with what is left to pay
}

void UI_Research::Update() {
    using Stage::View;
    // Outside the plain town view the effect is cleared every frame. Tick lights it again within
    // about a second of the return.
    if (Stage::IsShowing(View::Home) && !Stage::room.inWorld &&
        !Stage::AnyShowing({View::Battle, View::Scout, View::WarLayout})) {
        ZARN_TroopLab::Tick();
    } else {
        ZARN_TroopLab::ClearLabFx();
    }
}

void UI_Research::SetStatus(bool status) {
    // Comes first because ZarnRefresh skips a hidden panel. The cards are filled at once from what
    // is known, and again when the answer to Ask arrives.
    Show(status);
    if (status) {
        ZARN_TroopLab::Ask(true);
        ZarnRefresh();
        for (const Handle<UI_ResearchSpell>& card : spells) {
            card->Initialize();
        }
    }
}

void UI_Research::Close() {
    SetStatus(false);
    UI_Main::instanse->SetStatus(true);
}

void UI_Research::ZarnRefresh() {
    // A hidden panel misses these refreshes; SetStatus makes up for them when it opens.
    if (!isActive()) {
        return;
    }
    for (const Handle<UI_ResearchUnit>& card : units) {
        card->Initialize();
    }
}

void UI_Research::ResearchResponse(int response, const std::optional<Data::Research>& research) {
    if (!isActive()) {
        return;
    }
    // A refusal comes without a record and so does not tell which card was pressed; all troop
    // cards are refreshed.
    if (!research) {
        Toast(RefusalOf(response));
        ZarnRefresh();  // the card that was pressed can be pressed again
    } else if (research->type == Data::ResearchType::unit) {
        // Picks the card by the record, but the card then reads the player's data, which must
        // already hold the new research by now.
        RefreshCardOf(*research, units);
    } else {
        RefreshCardOf(*research, spells);
    }
}

}  // namespace Orvessa::Keepwright
