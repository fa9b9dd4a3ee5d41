/*
 * Queues battle results as they arrive and shows them one at a time on a card with the outcome,
 * the items and the account of the fight. TryShowLoot runs on arrival, at the battle's end and at
 * every update, and decides whether the front of `unread_` may be shown. BuildLoot draws the card
 * anew from that result, and LootClose takes it off the queue. A result stays queued while its
 * card is up, so a card that is merely hidden comes back later. Boot needs `ZARN_SliceUI::I`,
 * whose node and canvas the screen uses.
 */
#include "screens/hero/battle/loot_screen.hpp"

#include <algorithm>

#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "data/guild_war_state.hpp"
#include "screens/hero/battle/result_screen.hpp"
#include "screens/hero/gear/item_icons.hpp"
#include "screens/hero/hero_words.hpp"
#include "screens/hero/panel_parts.hpp"
#include "screens/hero/slice_ui.hpp"
#include "services/language/i18n.hpp"
#include "session/events.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/canvas_order.hpp"
#include "stage/page.hpp"
#include "stage/raid.hpp"
#include "stage/stage.hpp"
#include "ui/layout/middle_page.hpp"

namespace Orvessa::Keepwright {
using namespace HeroParts;
using namespace Items;
using namespace Palette;
namespace {

constexpr Color kBackdrop{0.02f, 0.02f, 0.03f, 0.985f};
constexpr Color kCard{0.10f, 0.08f, 0.07f, 0.98f};
constexpr Color kYellowGround{0.30f, 0.22f, 0.07f, 1.0f};
constexpr Color kBlueGround{0.10f, 0.16f, 0.26f, 1.0f};
constexpr Color kPlainGround{0.20f, 0.16f, 0.10f, 1.0f};
constexpr Color kElementInk{0.95f, 0.72f, 0.40f, 1.0f};
constexpr Color kHeroInk{1.0f, 0.82f, 0.45f, 1.0f};

constexpr TextLook Centred(float size, Color color, bool bold = false) {
    return {.size = size, .color = color, .align = TextAlign::Center, .bold = bold};
}

/// A line across the card.
constexpr Edges Across(float top, float bottom) {
    return {480, top, 1440, bottom};
}

Edges Within(const Edges& box, float top, float bottom) {
    return {box.l + 6, top, box.r - 6, bottom};
}

// Any rarity but these two gets the plain ground.
Color GroundOf(const ZarnItem& item) {
    if (item.rarity == "vang") {
        return kYellowGround;
    }
    return item.rarity == "xanh" ? kBlueGround : kPlainGround;
}

/// One on a line, or two when that would take too many.
std::string BonusLines(const std::vector<std::string>& bonuses) {
    constexpr int kMostLines = 2;
    const int perLine = Count(bonuses) > kMostLines ? 2 : 1;
    std::string text;
    for (int i = 0; i < Count(bonuses); ++i) {
        // Three bonuses go two to a line: the second follows a dot, and the third, at index 2,
        // starts a new line. With one or two, `perLine` is 1, so the second gets a line of its
        // own.
        text += (i == 0 ? "" : i % perLine == 0 ? "\n" : "  ·  ") + bonuses[i];
    }
    return text;
}

// The number ends each node's name, which keeps the names of neighbouring items apart. The rows
// have fixed heights, so an item without affixes leaves its middle row blank and the requirement
// stays in place.
void AddItemStats(Handle<Node> root, const ZarnItem& item, const std::string& number,
                  const Edges& box) {
    AddText(root, "IS" + number, Bonuses(item, "  "), Within(box, 456, 484),
            Centred(21, OK, Kit::kBold));
    if (!item.affixText.empty()) {
        AddText(root, "IA" + number, BonusLines(item.affixText), Within(box, 486, 544),
                {.size = 18, .color = NameColor(item), .align = TextAlign::Top});
    }
    AddText(root, "IR" + number,
            fmt::format("Yêu cầu môn phái cấp {}{}", item.requiredSectLevel,
                        item.levelOk ? "" : " (chưa đạt)"),
            Within(box, 546, 572), Centred(17, item.levelOk ? DIM : NO));
}

void AddItem(Handle<Node> root, const ZarnItem& item, int index, const Edges& box) {
    const std::string number = std::to_string(index);
    const Color color = NameColor(item);
    const float middle = (box.l + box.r) / 2;
    AddRow(root, "Item" + number, box, GroundOf(item));
    AddBox(root, "ItemEdge" + number, {box.l, box.t, box.r, box.t + 7}, color);
    AddIcon(root, "ItemI" + number, ItemIcon(item), {middle - 45, 295, middle + 45, 385});
    // The translated name is what is measured, since its length may differ from the original's. A
    // name of 17 characters drops from size 28 to 22.
    AddText(root, "IN" + number, item.name, Within(box, 388, 428),
            Centred(Unicode::Length(ZARN_I18N::T(item.name)) > 16 ? 22 : 28, color, Kit::kBold));
    const std::string grade = fmt::format("{}  ·  cấp {}{}", RarityWord(item), item.itemLevel,
                                          item.slotName.empty() ? "" : "  ·  " + item.slotName);
    // A manual tells what it teaches in place of rarity, level and slot, and it skips the rows of
    // stats below.
    AddText(root, "IM" + number, IsManual(item) ? "Bí kíp · " + item.teachesName : grade,
            Within(box, 428, 456), Centred(19, INK));
    if (!IsManual(item)) {
        AddItemStats(root, item, number, box);
    }
    if (!item.dropNote.empty()) {
        AddText(root, "ID" + number, item.dropNote, Within(box, 574, 604),
                Centred(18, color, Kit::kBold));
    }
}

void AddItems(Handle<Node> root, const ZarnBattleResult& result) {
    if (result.items.empty()) {
        // These sentences are only for a result that brings no note of its own.
        const char* nothing = result.victory ? "Không có trang bị."
                                             : "Chưa hạ được cứ điểm. Không có chiến lợi phẩm.";
        AddText(root, "NoItem", result.note.empty() ? nothing : result.note, {560, 330, 1360, 480},
                Centred(30, DIM))
            ->SetOutline(0.2f);  // the seal lies behind it
        return;
    }
    constexpr Edges kRow{510, 280, 1398, 610};
    for (int i = 0; i < Count(result.items); ++i) {
        // The columns are counted from the items, so a single item has the whole row and more of
        // them share it.
        AddItem(root, result.items[i], i, kRow.Column(i, Count(result.items), 12));
    }
    // An item with a note still waits for room there.
    if (std::ranges::all_of(result.items,
                            [](const ZarnItem& item) { return item.dropNote.empty(); })) {
        AddText(root, "ID", "Đã cất vào Túi Đồ.", Across(612, 636), Centred(20, DIM));
    }
}

std::string HeroLine(const ZarnBattleResult& result) {
    if (!result.heroDeployed) {
        return "Nhân vật không xuất trận.";
    }
    // The last piece is left out below 1, so that no "+0" is shown.
    return fmt::format(
        "Nhân vật (Công {}) gây {} sát thương  ·  {} đòn  ·  chiêu 1: {}  ·  chiêu 2: {}{}",
        result.heroAttack, WrittenNumber(result.heroDamage), result.heroHits, result.heroSkillHits,
        result.heroSkill2Hits,
        result.voHocGained < 1 ? "" : fmt::format("  ·  +{} Võ Học", result.voHocGained));
}

/// The boss of a clan gives no goods; its note stands in the place of items when there are none.
std::string GainsLine(const ZarnBattleResult& result) {
    // The boss is asked about before the victory, so its note also stands here after a defeat.
    // With no items this is empty, because AddItems has already written the note.
    if (result.stage == GBOSS_STAGE) {
        return result.items.empty() ? "" : result.note;
    }
    if (!result.victory) {
        return "";
    }
    const std::string goods = fmt::format("+{} Vàng    +{} Lương", WrittenNumber(result.rewardGold),
                                          WrittenNumber(result.rewardElixir));
    // An older server names no silver.
    return result.rewardSilver > 0
               ? fmt::format("{}    +{} Bạc", goods, WrittenNumber(result.rewardSilver))
               : goods;
}

/// Empty when the storages had room for all.
std::string LossLine(const ZarnBattleResult& result) {
    std::vector<std::string> lost;
    for (const auto& [amount, name] :
         {std::pair(result.lostGold, "Vàng"), std::pair(result.lostElixir, "Lương")}) {
        // A loss of 1200 gold and no food names only the gold. When both are lost, a comma parts
        // them.
        if (amount > 0) {
            lost.push_back(fmt::format("{} {}", WrittenNumber(amount), name));
        }
    }
    return lost.empty() ? "" : fmt::format("Kho đầy, mất {}.", Strings::Join(lost, ", "));
}

// One star is looked up as a whole phrase, which lets a language use its singular. Other counts,
// zero too, put the number before the translated word.
std::string Stars(int count) {
    return count == 1 ? ZARN_I18N::T("1 sao") : fmt::format("{} {}", count, ZARN_I18N::T("sao"));
}

std::string StageLine(const ZarnBattleResult& result) {
    if (result.stage == GBOSS_STAGE) {
        return fmt::format("{}  ·  {}", ZARN_I18N::T("Boss Bang"), result.stageName);
    }
    return fmt::format("Cứ điểm {}  ·  {}   —   {}", result.stage, result.stageName,
                       Stars(result.stars));
}

// Each row has its own height on the card, so a missing one leaves a gap and moves nothing else.
void AddAccount(Handle<Node> root, const ZarnBattleResult& result) {
    if (const std::string gains = GainsLine(result); !gains.empty()) {
        AddLine(root, "Res", gains, Across(638, 676), Centred(28, INK, Kit::kBold));
    }
    if (!result.defenderMaster.empty()) {
        AddText(root, "Dm",
                fmt::format("{}{}   ·   gây {} sát thương, {} lần ra chiêu", result.defenderMaster,
                            result.masterKilled ? " — ĐÃ BỊ HẠ" : " — còn sống",
                            WrittenNumber(result.masterDamage), result.masterSkillHits),
                Across(744, 774), Centred(21, result.masterKilled ? OK : NO));
    }
    if (!result.elementLine.empty()) {
        AddText(root, "El", result.elementLine, Across(776, 822), Centred(19, kElementInk));
    }
    AddText(root, "Hero", HeroLine(result), Across(678, 716), Centred(22, kHeroInk));
    // What the full storages cost takes the place of the usual line about the server, in larger
    // and bolder type.
    const std::string loss = LossLine(result);
    AddText(root, "Srv", loss.empty() ? "(kết quả và vật phẩm do máy chủ chốt)" : loss,
            Across(716, 742), loss.empty() ? Centred(17, DIM) : Centred(20, NO, Kit::kBold));
}

// LootClose has hidden the card and closed the battle by then. Waiting a frame lets that finish
// before the gear opens.
Steps OpenGearLater() {
    co_await NextFrame();
    ZARN_SliceUI::I->OpenGear();
}

}  // namespace

void LootScreen::Boot() {
    // A second call finds the component already on the node and adds none.
    ZARN_SliceUI::I->GetNode()->GetOrAdd<LootScreen>();
}

void LootScreen::OnCreated() {
    instance = this;
    lootCanvas = ZARN_SliceUI::I->AddCanvas("~ZARN_SliceLoot", CanvasOrder::kLoot);
    // Leaving the page does the same as the Ok button, so the result counts as read that way too.
    lootCanvas->Add<Stage::Page>([this] { LootClose(false); }, Stage::Panel::Notice);
    Hide();
    // A result that comes while a card is up only joins the queue, since TryShowLoot returns at
    // once then.
    ZARN_SliceClient::ResultReceived.Connect(this, [this](const ZarnBattleResult& result) {
        unread_.push_back(result);
        TryShowLoot();
    });
    // A card that is still open when a battle appears is put away unread, and its result waits at
    // the front for the next chance.
    Stage::battleShown.Connect(this, &LootScreen::Hide);
    Stage::battleClosed.Connect(this, &LootScreen::Hide);
    // The queue is kept when the session ends. `awaitsTown_` then holds back the results of
    // earlier battles until the next sync.
    SessionEvents::ended.Connect(this, [this] {
        Hide();
        awaitsTown_ = true;
    });
    SessionEvents::synced.Connect(this, [this] { awaitsTown_ = false; });
    SessionEvents::accountChanged.Connect(this, [this] { unread_.clear(); });
}

// If the result is not there yet, `lootPending` stays set, and the result's arrival or a later
// update shows the card.
void LootScreen::ShowLootWhenReady() {
    if (instance) {
        instance->lootPending = true;
        instance->TryShowLoot();
    }
}

void LootScreen::TryShowLoot() {
    // While a card is up the front of the queue must stay as it is, since LootClose removes
    // whatever stands there.
    if (unread_.empty() || LootVisible()) {
        return;
    }
    // Without a last result, those that wait are of earlier battles.
    if (lootPending && ZARN_SliceClient::lastResult && ZARN_SliceClient::inPve) {
        lootPending = false;
        // New results are pushed at the back, so the last one is this battle's: A, B, C becomes C,
        // A, B. A single result stays where it is.
        std::ranges::rotate(unread_, unread_.end() - 1);  // this battle's before those that wait
        BuildLoot(unread_.front());
    } else if (!awaitsTown_ && !Stage::IsFighting() && !Stage::IsShowing(Stage::View::Battle)) {
        // An earlier battle's result waits until the town is there, no fight goes on and the
        // battle view is gone.
        BuildLoot(unread_.front());
    }
}

/// It stops waiting too, or the next battle's result would show before that battle's end.
void LootScreen::Hide() {
    lootPending = false;
    lootCanvas->SetActive(false);
}

// The result is a reference into `unread_`, valid until LootClose pops it, so the buttons capture
// only `this`. Both button handles are set anew with each card, as the old children are destroyed
// first.
void LootScreen::BuildLoot(const ZarnBattleResult& result) {
    lootCanvas->DestroyChildren();
    lootCanvas->SetActive(true);
    Kit::Veil(lootCanvas, "BG", kBackdrop);
    const Handle<Node> root = MiddlePage::AddRoot(lootCanvas);
    AddCard(root, "Card", {460, 110, 1460, 980}, kCard);
    AddBox(root, "CardEdge", {460, 110, 1460, 116}, Kit::GOLD);
    // It is added before the words, so that they are drawn over it.
    ZARN_ResultSeal::Card(root, result.victory);
    AddText(root, "T", result.victory ? "CHIẾN LỢI PHẨM" : "THUA TRẬN", Across(135, 215),
            Centred(60, result.victory ? Kit::GOLD : NO, Kit::kBold))
        ->SetOutline(0.2f);
    AddText(root, "S", StageLine(result), Across(215, 260), Centred(26, INK))->SetOutline(0.2f);
    AddItems(root, result);
    AddAccount(root, result);
    // After a defeat the button speaks of going home only while the battle is still on screen. A
    // result shown later has nothing to leave, so it just closes.
    const char* back = Stage::IsShowing(Stage::View::Battle) ? "VỀ LÀNG" : "ĐÓNG";
    btnLootOk = AddButton(root, "Ok", result.victory ? "NHẬN" : back, {560, 838, 920, 940},
                          {.size = 34}, [this] { LootClose(false); });
    btnLootOk->heedsTapping = true;  // the battle was fought by tapping
    btnLootBag = AddButton(root, "Bag", "MỞ TÚI ĐỒ", {1000, 838, 1360, 940},
                           {.size = 30, .primary = false}, [this] { LootClose(true); });
}

// Call it only while a card is up, because it removes the front result unasked. That happens
// before the card is hidden, or TryShowLoot would find the same result and show it again.
void LootScreen::LootClose(bool openBag) {
    unread_.pop_front();
    Hide();
    if (Stage::IsShowing(Stage::View::Battle)) {
        Stage::RaidHooks::closeBattle();
    }
    if (openBag) {
        Run(OpenGearLater());
    }
}

}  // namespace Orvessa::Keepwright
