/*
 * Lets the player shift squads between the reserve and one chosen army. The rules are left to a
 * WarOrganiser over the war's armies and squads, and the widgets here hold only what was true when
 * they were built. A press therefore runs in a circle: the button's action changes the war through
 * the organiser, then Show() throws the panel away and builds it again from the new state. The
 * army being edited is remembered in the war's armies, not in this class.
 */
#include "realtime/war/hud/army_organiser.hpp"

#include "realtime/hud/room_hud.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/war/command/army_cards.hpp"
#include "realtime/war/hud/army_bar.hpp"
#include "realtime/war/hud/troop_market.hpp"
#include "realtime/war/hud/war_chat.hpp"
#include "realtime/war/hud/war_toast.hpp"
#include "realtime/war/hud/war_widgets.hpp"
#include "realtime/war/war.hpp"
#include "services/language/i18n_runner.hpp"
#include "services/language/wording.hpp"
#include "stage/page.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kRowHeight = 50;

/// The button of a row; grey and dead when `on` is false.
void KvOrgBtn(Handle<Node> row, std::string name, std::string_view label, float right, bool on,
              Action action) {
    // Both forms use the same name and placement, so the row looks alike whether the button works
    // or not. The dead form is a plain image without an action, and the one passed in is dropped.
    constexpr Vec2 kSize{60, 38};
    const Placement placement = Placement::At(Anchor::kRight, {right, 0}, kSize, Anchor::kRight);
    if (on) {
        const auto button = AddWarButton(row,
                                         {.name = std::move(name),
                                          .label = label,
                                          .placement = placement,
                                          .size = 32,
                                          .color = {0.55f, 0.35f, 0.1f, 0.97f}},
                                         std::move(action));
        button->GetNode()->Get<Button>()->repeats = true;
        return;
    }
    const auto plate =
        AddWidget<Image>(row, std::move(name), placement, Color{0.2f, 0.2f, 0.2f, 0.6f});
    plate->catchesPointer = false;
    Kit::Text(plate, "t", label, 32, {0.5f, 0.5f, 0.5f}, TextAlign::Center, {});
}

/// A line that is worded in the language on show.
Handle<Label> AddWorded(Handle<Node> parent, std::string name, std::string_view text, float size,
                        const Placement& placement, TextAlign align = TextAlign::Left) {
    const auto label = Kit::Text(parent, std::move(name), text, size, kWhite, align, placement);
    label->SetWrap(false);
    // Long wording shrinks to fit instead of wrapping: at size 22 the letters may go down to 15.4.
    label->SetAutoSize(0.7f * size, size);
    label->GetNode()->Add<Untranslated>();
    return label;
}

}  // namespace

// Made afresh for each call, so no organiser is kept between clicks. The lab must already hold an
// MpWar, since the result of Find is dereferenced at once.
WarOrganiser MpArmyOrganiser::Organiser() const {
    MpWar& war = *lab.Find<MpWar>();
    return {war.armies, war.squads};
}

void MpArmyOrganiser::KvOpenOrg(int id) {
    // The organiser has to choose the army first, because Show() reads the choice from kvOrgArmy.
    Organiser().KvOpenOrg(id);
    Show();
}

void MpArmyOrganiser::Close() {
    Organiser().Close();
    ClosePanel(kvOrg);
}

void MpArmyOrganiser::KvOrgMove(int kind, bool intoArmy) {
    // A move that the organiser turns down changes nothing, so the panel on show is still right
    // and is not rebuilt.
    if (Organiser().KvOrgMove(kind, intoArmy)) {
        Show();
    }
}

void MpArmyOrganiser::AddArmy() {
    // An empty string means that the army was added. The toast is handed the string in both cases,
    // but the panel is rebuilt only after a success.
    const std::string refusal = Organiser().Add();
    lab.Find<MpWarToast>()->KvToast(refusal);
    if (refusal.empty()) {
        Show();
    }
}

// ---- The panel

void MpArmyOrganiser::Show() {
    constexpr float kHalfWidth = 470;
    constexpr float kAboveMiddle = 40;
    constexpr float kAroundRows = 190;
    // Only the widgets go here. Close() would also run the organiser's Close(), while the edited
    // army is still to be looked up below.
    ClosePanel(kvOrg);
    lab.Find<MpTroopMarket>()->Close();
    lab.Find<MpWarChat>()->OpenQuick(false);
    // The cards at the bottom show the same armies, so they are asked to follow the change at
    // once.
    lab.Find<MpArmyBar>()->Refresh();

    WarArmies& armies = lab.Find<MpWar>()->armies;
    // The result of Find is dereferenced unchecked: kvOrgArmy must name an existing army whenever
    // Show() runs.
    const KvArmy& edited = *armies.Find(armies.kvOrgArmy);
    const std::vector<WarMuster> musters = Organiser().Muster();
    // Four kinds give 4 * 50 + 190 = 390. With no kinds the height is still that of one row, 240,
    // which leaves room for the line about having no troops.
    const float height = static_cast<float>(std::max(Count(musters), 1)) * kRowHeight + kAroundRows;
    kvOrg = AddWarPlate(lab.Find<MpHud>()->controls, "kvOrg",
                        Placement::At(Anchor::kCenter, {0, kAboveMiddle}, {2 * kHalfWidth, height}),
                        WarColor::kPanel.WithAlpha(0.95f));
    AddRelief(kvOrg, /*edge=*/0.5f);
    kvOrg->GetNode()->Add<Stage::Page>([this] { Close(); }, Stage::Panel::Aside);
    Kit::Text(kvOrg, "t", "BIÊN CHẾ ĐẠO QUÂN — mỗi lần bấm chuyển 1 đội", 26, WarColor::kTitle,
              TextAlign::Left,
              {.anchorMin = Anchor::kTopLeft, .offsetMin = {20, -50}, .offsetMax = {-80, -8}});
    AddWarButton(
        kvOrg,
        {.name = "x",
         .label = "X",
         .placement = Placement::At(Anchor::kTopRight, {-10, -8}, {54, 52}, Anchor::kTopRight),
         .size = 28,
         .color = WarColor::kClose},
        [this] { Close(); });
    AddTabs(edited);

    // Only men in the edited army are summed; those in the reserve appear in their rows but not in
    // the total.
    int men = 0;
    for (int i = 0; i < Count(musters); ++i) {
        men += musters[i].army.men;
        AddRow(i, musters[i], edited.no);
    }
    if (lab.Find<MpWar>()->squads.kvSqMine.empty()) {
        Kit::Text(kvOrg, "none", "Chưa có quân", 24, kWhite, TextAlign::Center, {});
    }
    AddWorded(kvOrg, "sum",
              Worded("ĐẠO {}: {} lính — đóng bảng rồi chạm thẻ ĐẠO {} để điều quân", edited.no, men,
                     edited.no),
              20, {.anchorMax = Anchor::kBottomRight, .offsetMin = {10, 8}, .offsetMax = {-10, 44}},
              TextAlign::Center)
        ->color = {0.85f, 0.95f, 0.85f};
}

void MpArmyOrganiser::AddTabs(const KvArmy& edited) {
    constexpr float kTop = -60;
    constexpr float kGap = 8;
    constexpr Color kEdited{0.85f, 0.62f, 0.15f, 0.97f};
    constexpr Color kOther{0.25f, 0.18f, 0.1f, 0.95f};
    // The lambda below captures this by reference and moves it on after each tab, so the order of
    // the calls is the order on screen. Army tabs are 120 wide with a gap of 8 and start at 20,
    // 148, 276 and so on; the tab for a new army follows the last one.
    float left = 20;
    const auto add = [&](std::string name, std::string_view label, float width, Color color,
                         Action action) {
        const auto tab = AddWarButton(kvOrg,
                                      {.name = std::move(name),
                                       .label = label,
                                       .placement = Placement::At(Anchor::kTopLeft, {left, kTop},
                                                                  {width, 50}, Anchor::kTopLeft),
                                       .size = 22,
                                       .color = color},
                                      std::move(action));
        left += width + kGap;
        return tab;
    };
    for (const KvArmy& army : lab.Find<MpWar>()->armies.kvArmies) {
        // The reserve is not edited itself. It is the other side of each move, so it gets no tab.
        if (army.role != WarRole::Reserve) {
            const Color color = army.id == edited.id ? kEdited : kOther;
            // The id is copied into the action, which runs long after the loop's reference has
            // ended.
            const auto tab = add(fmt::format("tab{}", army.no), Worded("ĐẠO {}", army.no), 120,
                                 color, [this, id = army.id] { KvOpenOrg(id); });
            tab->GetNode()->Add<Untranslated>();
        }
    }
    if (Organiser().MayAdd()) {
        add("tabNew", "+ ĐẠO MỚI", 150, {0.12f, 0.3f, 0.12f, 0.95f}, [this] { AddArmy(); });
    }
}

void MpArmyOrganiser::AddRow(int place, const WarMuster& muster, int no) {
    constexpr float kFirst = -130;
    // Row 0 spans -130 to -176 and row 1 -180 to -226, which leaves 4 between them. Since the
    // panel grows by the same 50 for each row, the last one always ends 64 above the bottom edge,
    // clear of the summary line that reaches up to 44.
    const float top = kFirst - kRowHeight * static_cast<float>(place);
    const auto row = AddWidget<Image>(
        kvOrg, fmt::format("row{}", muster.kind),
        Placement{
            .anchorMin = Anchor::kTopLeft, .offsetMin = {20, top - 46}, .offsetMax = {-20, top}},
        kWhite.WithAlpha(place % 2 == 0 ? 0.05f : 0));
    row->catchesPointer = false;
    const auto leftEdge = [](float from, float to) {
        return Placement{
            .anchorMax = Anchor::kTopLeft, .offsetMin = {from, 0}, .offsetMax = {to, 0}};
    };
    // A kind can have a row without a squad on either side. It is then greyed as a whole, and both
    // its buttons are dead.
    const bool isEmpty = muster.army.squads == 0 && muster.reserve.squads == 0;
    constexpr Color kGrey{0.5f, 0.5f, 0.5f, 0.8f};
    if (const Ref<Sprite> icon = KvIcon(muster.kind)) {
        Kit::Raw(row, "p", icon, leftEdge(2, 52))->color = isEmpty ? kGrey : kWhite;
    }
    AddWorded(row, "n", KvNameOf(muster.kind), 22, leftEdge(60, 250))->color =
        isEmpty ? kGrey : kWhite;
    AddWorded(
        row, "c",
        fmt::format("<color={}>{}</color>  <color={}>{}</color>", isEmpty ? "#808080" : "#FFD660",
                    Worded("ĐẠO {}: {} lính", no, muster.army.men), isEmpty ? "#808080" : "#BBBBBB",
                    Worded("(dự bị {})", muster.reserve.men)),
        21, {.offsetMin = {255, 0}, .offsetMax = {-150, 0}});
    // Each button works only if its source has a squad to give. The minus covers 140 to 80 from
    // the right edge and the plus 70 to 10, so the counts stop at 150. The kind is copied because
    // the muster belongs to a vector that is gone once Show() returns.
    KvOrgBtn(row, "minus", "−", -80, muster.army.squads > 0,
             [this, kind = muster.kind] { KvOrgMove(kind, /*intoArmy=*/false); });
    KvOrgBtn(row, "plus", "+", -10, muster.reserve.squads > 0,
             [this, kind = muster.kind] { KvOrgMove(kind, /*intoArmy=*/true); });
}

}  // namespace Orvessa::Keepwright
