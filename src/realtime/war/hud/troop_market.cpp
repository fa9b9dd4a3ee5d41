/*
 * Opens a panel of troop cards, either for all that the own standing buildings train or for a
 * single building, and sends purchases to the war commander. Both ways lead to KvOpenBuyList,
 * which builds the panel anew, one card for each kind. The title starts empty and is filled by
 * RefreshHud, which joins the kept base text with the present state of the squads.
 */
#include "realtime/war/hud/troop_market.hpp"

#include "realtime/hud/room_hud.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/war/command/squads.hpp"
#include "realtime/war/hud/army_organiser.hpp"
#include "realtime/war/hud/war_toast.hpp"
#include "realtime/war/hud/war_widgets.hpp"
#include "realtime/war/land/war_villages.hpp"
#include "realtime/war/village_targets.hpp"
#include "realtime/war/war.hpp"
#include "realtime/war/war_commander.hpp"
#include "services/language/i18n_runner.hpp"
#include "services/language/language.hpp"
#include "services/language/wording.hpp"
#include "stage/page.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kColumns = 7;
constexpr Vec2 kCell{150, 200};
constexpr float kHeader = 66;

}  // namespace

void MpTroopMarket::Close() {
    ClosePanel(kvBuy);
}

void MpTroopMarket::KvOpenBuyAll() {
    // The same button opens and closes the market, so a call while it is open does nothing but
    // close it.
    if (IsOpen()) {
        Close();
        return;
    }
    const std::vector<int> kinds = KvTradesOf(VillageTargets::OwnStanding(lab));
    if (kinds.empty()) {
        lab.Find<MpWarToast>()->KvToast(ZARN_I18N::T(kTrainsNothing));
    } else {
        KvOpenBuyList(ZARN_I18N::T("MUA QUÂN"), kinds);
    }
}

void MpTroopMarket::KvOpenBuy(std::size_t building) {
    // The place must be one in the own village's list; at() throws for any other.
    const ZARN_KvVillage::Bld& opened = lab.Find<MpWarVillages>()->Home()->blds.at(building);
    KvOpenBuyList(
        Worded("{} · cấp {}", ZARN_I18N::T(Language::GetBuildingName(opened.id, opened.level)),
               opened.level),
        KvUnitsOf(opened.id));
}

void MpTroopMarket::KvOpenBuyList(std::string title, std::span<const int> kinds) {
    constexpr float kLeastWidth = 560;
    constexpr float kAboveCards = 170;
    // The old panel has to go before kvBuy is given the new one. The organiser is closed too, so
    // the two panels do not stand open together.
    Close();
    lab.Find<MpArmyOrganiser>()->Close();
    // At least one column and one row, which leaves space for the message when there is nothing to
    // train. Eight kinds give seven columns and (8 + 6) / 7 = 2 rows, a panel of 1090 by 480;
    // three kinds would need 490 and get the least width, 560.
    const int columns = Clamp(Count(kinds), 1, kColumns);
    const int rows = std::max(1, (Count(kinds) + kColumns - 1) / kColumns);
    const Vec2 size(std::max(kLeastWidth, static_cast<float>(columns) * kCell.x + 40),
                    static_cast<float>(rows) * kCell.y + 80);
    kvBuy = AddWarPlate(lab.Find<MpHud>()->controls, "kvBuy",
                        Placement::At(Anchor::kBottom, {0, kAboveCards}, size, Anchor::kBottom),
                        WarColor::kPanel);
    AddRelief(kvBuy, /*edge=*/0.5f);
    kvBuy->GetNode()->Add<Stage::Page>([this] { Close(); }, Stage::Panel::Aside);
    kvBuyTitleBase = std::move(title);
    kvBuyTitle =
        Kit::Text(kvBuy, "title", "", 30, WarColor::kTitle, TextAlign::Left,
                  {.anchorMin = Anchor::kTopLeft, .offsetMin = {20, -56}, .offsetMax = {-80, -8}});
    kvBuyTitle->SetAutoSize(18, 30);
    kvBuyTitle->SetWrap(false);
    kvBuyTitle->GetNode()->Add<Untranslated>();  // it is worded in the language on show

    for (int i = 0; i < Count(kinds); ++i) {
        AddCard(i, kinds[i]);
    }
    if (kinds.empty()) {
        Kit::Text(kvBuy, "none", "Công trình này không sản xuất quân", 26, kWhite,
                  TextAlign::Center, {});
    }
    AddWarButton(
        kvBuy,
        {.name = "close",
         .label = "X",
         .placement = Placement::At(Anchor::kTopRight, {-14, -14}, {56, 52}, Anchor::kTopRight),
         .size = 30,
         .color = WarColor::kClose},
        [this] { Close(); });
}

void MpTroopMarket::AddCard(int place, int kind) {
    const WarUnit& unit = KV_UNITS[kind];
    // Cards fill row by row from the top left, with y falling. Place 8 is column 1 of row 1, so
    // its corner is at (170, -266).
    const Vec2 corner(20 + kCell.x * static_cast<float>(place % kColumns),
                      -kHeader - kCell.y * static_cast<float>(place / kColumns));
    // At 140 by 192 in a cell of 150 by 200, neighbours keep a gap of 10 across and 8 down.
    const auto card =
        AddWarPlate(kvBuy, fmt::format("u{}", kind),
                    Placement::At(Anchor::kTopLeft, corner, {140, 192}, Anchor::kTopLeft),
                    {0.22f, 0.17f, 0.1f, 0.96f});
    // The kind is captured by value, because the button outlives this call. Buying leaves the
    // panel open.
    const auto buy = [this, kind] { lab.Find<MpWarCommander>()->KvBuyUnit(kind); };
    Kit::Clickable(card, buy)->repeats = true;
    // A kind without an icon still gets its card, with the name and price alone.
    if (const Ref<Sprite> icon = KvIcon(kind)) {
        Kit::Raw(card, "p", icon,
                 {.anchorMin = Anchor::kTopLeft, .offsetMin = {6, -124}, .offsetMax = {-6, -6}});
    }
    const auto line = [&](std::string name, std::string text, float size, float bottom, float top) {
        const auto label = Kit::Text(
            card, std::move(name), text, size, kWhite, TextAlign::Center,
            {.anchorMax = Anchor::kBottomRight, .offsetMin = {2, bottom}, .offsetMax = {-2, top}});
        label->SetWrap(false);
        label->SetAutoSize(12, size);
        // The text was already worded in the player's language before it came here, so it is
        // marked as not to be translated again.
        label->GetNode()->Add<Untranslated>();
    };
    line("n", fmt::format("{} {}", KvPer(kind), ZARN_I18N::T(unit.name)), 20, 30, 62);
    line("c", fmt::format("<color=#FFD660>{}</color>", Worded("{} Vàng", unit.cost)), 19, 4, 32);
}

void MpTroopMarket::RefreshHud() {
    if (kvBuy) {
        // Set on each refresh while the panel is open, so the title follows the squads as they
        // change.
        kvBuyTitle->SetText(KvBuyTitleText(kvBuyTitleBase, lab.Find<MpWar>()->squads));
    }
}

}  // namespace Orvessa::Keepwright
