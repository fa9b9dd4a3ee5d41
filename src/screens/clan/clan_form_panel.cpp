/*
 * Edits a working copy of a clan and sends it to found a clan or change one. `CreateOpen` has to
 * run first: it sets the mode and fills `clanToSave`, which the steppers and the colour picker
 * then change and `ShowChoices` draws. The name stays in its input until `CreateConfirm` reads it.
 * The answers arrive through signals: a founded clan closes the screen, a changed one refreshes
 * it, and a refusal leaves the form open with a notice.
 */
#include "screens/clan/clan_form_panel.hpp"

#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "data/constants.hpp"
#include "data/player_text.hpp"
#include "screens/clan/clan_badge.hpp"
#include "screens/clan/clan_rules.hpp"
#include "screens/clan/ui_clan.hpp"
#include "screens/parts/lists.hpp"
#include "services/language/i18n.hpp"
#include "session/answers/clan.hpp"
#include "session/player.hpp"
#include "session/requests.hpp"
#include "session/slice_client.hpp"
#include "ui/tools.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace Template;

constexpr int kMostTrophies = 5500;
constexpr int kTrophyStep = 100;
constexpr int kHighestHall = 15;
constexpr Color kUnaffordable{1, 0, 0, 1};

// Used when the profile holds no clan. The hall starts at 1, the lower end of its stepper.
Data::Clan NewClan() {
    return {
        .name = "", .minTownhallLevel = 1, .patternColor = "000000", .backgroundColor = "FFFFFF"};
}

int FoundingPrice() {
    // The server's price counts only when it is above 0; before any state has come, or with a
    // price of 0, the built-in one stands in.
    const auto& state = ZARN_SliceClient::state;
    return state && state->guildCreateSilver > 0 ? state->guildCreateSilver : Data::clanCreatePrice;
}

void AddCaption(Handle<Node> parent, const Edges& control, std::string_view text) {
    // The caption lies left of its control: for one that starts at 1060 it runs from 640 to 1040.
    AddLabel(parent, "Caption", Edges{control.l - 420, control.t, control.l - 20, control.b}, text,
             {.size = 32, .align = TextAlign::Left, .color = Palette::INK});
}

}  // namespace

void ClanFormPanel::OnCreated() {
    BuildBadgeCard();
    BuildSettings();
    constexpr Edges kButtons{640, 724, 1640, 816};
    _createCancel = AddButton(GetNode(), "ButtonCancel", kButtons.Column(0, 2, 24), "Huỷ",
                              {.onClick = [] { UI_Clan::instanse->Open(); }});
    _createConfirm = AddButton(GetNode(), "ButtonConfirm", kButtons.Column(1, 2, 24), "Xác nhận",
                               {.primary = true, .onClick = [this] { CreateConfirm(); }});
    // When founding, `ShowCost` disables the button for want of silver, so a refused tap gets that
    // notice. When editing, `_rightsText` already gives the reason.
    _createConfirm->refused.Connect([this] {
        if (!editingProfile) {
            ClanNotices::NotCreated(CharterStatus::NoSilver);
        }
    });
    Answers::clanCreateResponse.Connect(this, &ClanFormPanel::CreateResponse);
    Answers::clanEditResponse.Connect(this, &ClanFormPanel::EditResponse);
}

void ClanFormPanel::BuildBadgeCard() {
    const Handle<Node> card = AddPlate(GetNode(), "Card", Edges{0, 0, 580, 824}, Plate::Well);
    badge_ = ClanBadge::Add(card, Edges{80, 36, 500, 456});
    constexpr Edges kRow{50, 500, 530, 584};
    patternText_ = AddStepper(card, "Pattern", kRow, &Data::Clan::pattern,
                              {.least = 0, .most = ClanBadge::kPatterns - 1});
    AddButton(card, "ButtonPatternColor", kRow.Row(1, 18), "Màu hoa văn",
              {.onClick = [this] { PickColor(badge_._icon->color, &Data::Clan::patternColor); }});
    AddButton(card, "ButtonBackgroundColor", kRow.Row(2, 18), "Màu nền cờ", {.onClick = [this] {
                  PickColor(badge_._background->color, &Data::Clan::backgroundColor);
              }});
}

void ClanFormPanel::BuildSettings() {
    const Handle<Node> panel = GetNode();
    const auto captioned = [](Handle<Node> parent, int row, std::string_view caption) {
        const Edges control = Edges{1060, 36, 1640, 124}.Row(row, 42);
        AddCaption(parent, control, caption);
        return control;
    };
    nameInput = AddInput(panel, "NameInput", captioned(panel, 0, "Tên bang"), "Tên bang hội ...");
    // The join type is an enum, which a pointer to an int field cannot reach, so it is cast both
    // ways here. From 1 a step forward goes round to -1.
    joinTypeText_ =
        AddStepper(panel, "JoinType", captioned(panel, 1, "Cách gia nhập"), [this](int by) {
            const int type =
                Stepped(static_cast<int>(clanToSave.joinType), by, {.least = -1, .most = 1});
            clanToSave.joinType = static_cast<Data::ClanJoinType>(type);
        });
    trophiesText_ = AddStepper(panel, "MinTrophies", captioned(panel, 2, "Uy Danh tối thiểu"),
                               &Data::Clan::minTrophies,
                               {.least = 0, .most = kMostTrophies, .step = kTrophyStep});
    hallText_ = AddStepper(panel, "MinHall", captioned(panel, 3, "Cấp Nhà Chính tối thiểu"),
                           &Data::Clan::minTownhallLevel, {.least = 1, .most = kHighestHall});
    // This label shares row 4 with the cost. They never clash, as the text is empty when founding
    // and the cost panel is off when editing.
    _rightsText = AddLabel(panel, "Rights", Edges{640, 36, 1640, 124}.Row(4, 42), "",
                           {.size = 32, .color = Palette::NO});
    costPanel_ = AddRect(panel, "CostPanel");
    cost = AddCostTag(costPanel_, "Cost", captioned(costPanel_, 4, "Phí lập bang:").Inset(0, 8),
                      Art("ZARN_UI2/ui2_ic_silver"));
}

Handle<Label> ClanFormPanel::AddStepper(Handle<Node> parent, std::string name, const Edges& edges,
                                        const std::function<void(int)>& stepped) {
    constexpr float kArrow = 92;
    const Handle<Node> well = AddPlate(parent, std::move(name), edges, Plate::Slot);
    const auto addArrow = [&](const char* arrowName, float left, const char* sign, int direction) {
        // Captured by copy, as `stepped` and `direction` are gone when the arrow is tapped. The
        // redraw has to follow the change, since it reads `clanToSave`.
        const auto step = [=, this] {
            stepped(direction);
            ShowChoices();
        };
        AddButton(well, arrowName, Edges::Sized(left, 0, kArrow, edges.Height()), sign,
                  {.onClick = step})
            ->repeats = true;
    };
    addArrow("ButtonPrev", 0, "◀", -1);
    addArrow("ButtonNext", edges.Width() - kArrow, "▶", 1);
    return AddLabel(well, "Text", Placement::Inset(kArrow + 10, 6), "",
                    {.size = 34, .color = Kit::GOLD});
}

// Covers the plain int fields: the member pointer names the one in `clanToSave` that the arrows
// change.
Handle<Label> ClanFormPanel::AddStepper(Handle<Node> parent, std::string name, const Edges& edges,
                                        int Data::Clan::* field, Range range) {
    return AddStepper(parent, std::move(name), edges, [=, this](int direction) {
        clanToSave.*field = Stepped(clanToSave.*field, direction, range);
    });
}

int ClanFormPanel::Stepped(int value, int direction, Range range) {
    // Worked out in 64 bits, so a value near the limit of int cannot overflow. For trophies 5500 +
    // 100 passes the end and gives 0, and 0 - 100 gives 5500. A value already outside comes back
    // in: 6000 goes to 0 in either direction.
    const std::int64_t next = std::int64_t{value} + direction * range.step;
    if (next > range.most) {
        return range.least;
    }
    return next < range.least ? range.most : static_cast<int>(next);
}

void ClanFormPanel::CreateOpen(bool edit) {
    UI_Clan& screen = *UI_Clan::instanse;
    // Set before `ShowRights`, which reads it to choose between the rank and the silver.
    editingProfile = edit;
    clanToSave = screen.profileClan.value_or(NewClan());
    costPanel_->SetActive(!edit);
    ShowRights();
    // When founding, the name starts empty even if the other settings come from the clan in the
    // profile.
    nameInput->SetText(edit ? Data::DecodeString(clanToSave.name) : "");
    ShowChoices();
    screen.ShowPanel(GetNode(), edit ? "Sửa thông tin bang" : "Lập bang hội mới");
}

void ClanFormPanel::ShowRights() {
    const bool mayEdit = HasRight(MyAccount(), Data::clanRanksWithEditPermission);
    _rightsText->SetText(editingProfile && !mayEdit ? "Chỉ Bang Chủ và Phó Bang Chủ được sửa."
                                                    : "");
    // Exactly one branch sets `interactable`: the rank here, or `ShowCost` by the silver.
    if (editingProfile) {
        _createConfirm->interactable = mayEdit;
    } else {
        ShowCost();
    }
}

void ClanFormPanel::ShowCost() {
    const auto& state = ZARN_SliceClient::state;
    const int price = FoundingPrice();
    // Without a state the silver is unknown and counts as too little, so the price shows in red
    // and confirming stays off.
    const bool affordable = state && state->silver >= price;
    cost.text->SetText(fmt::format("{} Bạc", WrittenNumber(price)));
    cost.text->color = affordable ? kWhite : kUnaffordable;
    _createConfirm->interactable = affordable;
}

void ClanFormPanel::ShowChoices() {
    badge_.Show(clanToSave);
    // Shown from 1, so pattern 0 reads "1/12". It is widened before the addition so that the
    // largest int cannot overflow.
    patternText_->SetText(
        fmt::format("{}/{}", std::int64_t{clanToSave.pattern} + 1, ClanBadge::kPatterns));
    ShowNumber(trophiesText_, clanToSave.minTrophies);
    ShowNumber(hallText_, clanToSave.minTownhallLevel);
    // For an undefined join type the label keeps its earlier text.
    if (Data::IsDefined(clanToSave.joinType)) {
        joinTypeText_->SetText(JoinTypeText(clanToSave.joinType));
    }
}

void ClanFormPanel::PickColor(Color current, std::string Data::Clan::* field) {
    // The answer comes later, so `field` is captured by value. Closing the picker without
    // confirming leaves the clan untouched.
    UI_ColorPicker::instanse->Open(current, [this, field](bool confirmed, Color color) {
        if (confirmed) {
            clanToSave.*field = Tools::ColorToHex(color);
            ShowChoices();
        }
    });
}

void ClanFormPanel::CreateConfirm() {
    // Trimmed first, so spaces at the ends do not count towards the length. Bytes would not do as
    // a measure, since a letter such as "ạ" takes three in UTF-8.
    const std::string name(Strings::Trim(nameInput->Text()));
    if (Unicode::Length(name) < Data::clanNameMinLength) {
        return ClanNotices::NameTooShort();
    }
    const auto send = editingProfile ? Requests::EditClan : Requests::CreateClan;
    // The inner function holds `name` and `send` by reference, so `AskOnce` has to run it before
    // this method returns.
    UI_Clan::instanse->AskOnce([&] {
        send({.name = name,
              .minTrophies = clanToSave.minTrophies,
              .minTownHallLevel = clanToSave.minTownhallLevel,
              .pattern = clanToSave.pattern,
              .background = clanToSave.background,
              .patternColor = clanToSave.patternColor,
              .backgroundColor = clanToSave.backgroundColor,
              .joinType = static_cast<int>(clanToSave.joinType)});
    });
}

void ClanFormPanel::CreateResponse(CharterStatus status) {
    // Stored ahead of the check, so that a refusal is recorded as well.
    UI_Clan::ZarnLastCreate = static_cast<int>(status);
    if (status != CharterStatus::Done) {
        return ClanNotices::NotCreated(status);
    }
    // The notice takes the price from the state as it stands, before a sync is asked for.
    ClanNotices::Created(FoundingPrice());
    Player::RushSync();
    UI_Clan::instanse->Close();
}

void ClanFormPanel::EditResponse(CharterStatus status) {
    if (status != CharterStatus::Done) {
        return ClanNotices::NotEdited(status);
    }
    UI_Clan::instanse->Refresh();
}

}  // namespace Orvessa::Keepwright
