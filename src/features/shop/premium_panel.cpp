/*
 * Draws the premium shop from the state, the outcome and the lock that ZARN_BaoCac holds, and
 * keeps nothing of its own between two builds. Build lays the veil, the header, the goods, the
 * gift codes, the packs and the last outcome, in that order. Its buttons call back into
 * ZARN_BaoCac, which then has everything drawn again, so each label, colour and enabled flag is
 * settled once per build and never updated in place. The goods and the packs need a kept state;
 * the header and the gift codes do without.
 */
#include "features/shop/premium_panel.hpp"

#include "core/lookup.hpp"
#include "data/premium_state.hpp"
#include "engine/render/assets/sprite.hpp"
#include "features/forge/forge_views.hpp"
#include "features/shop/closed_alpha.hpp"
#include "features/shop/premium_shop.hpp"
#include "screens/hero/hero_art.hpp"
#include "screens/hero/panel_parts.hpp"
#include "screens/tower.hpp"
#include "services/language/i18n.hpp"
#include "ui/art.hpp"
#include "ui/kit.hpp"
#include "ui/palette.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The healing potion.
Ref<Sprite> ThuocIcon() {
    const Ref<Sprite> flask = HeroArt::Picture("ZARN_BF/", "bf_pot_hp");
    return flask ? flask : HeroArt::Picture("ZARN_ITEM_ICON/", "ITEM_THUOC_TRI_THUONG");
}

/// Goods whose pictures belong to other screens.
constexpr struct {
    // Pairs the icon key of a good with the function that finds its picture. The functions are
    // called during a build, when a key matches, not when this table is set up.
    std::string_view icon;
    Ref<Sprite> (*find)();
} kBorrowed[] = {
    {"uythac", ZARN_Tower::Icon}, {"hophu", ForgeIcons::HoPhuIcon}, {"thuoc", ThuocIcon}};

// Keys that GoodArt can turn into a sprite name: "cart" becomes "ui2_good_cart_art". A key that is
// in neither table gets no picture of its own and ends at the fallback in GoodIcon.
constexpr std::string_view kPainted[] = {"build",  "train",  "market", "cart",
                                         "taytuy", "ngodao", "month"};

Ref<Sprite> GoodArt(std::string_view name) {
    return ZARN_Art::U(fmt::format("ui2_good_{}_art", name));
}

// Gives null for an unknown key. A borrowed key returns whatever its function finds, even null,
// without trying the painted ones; GoodIcon covers both cases.
Ref<Sprite> OwnIcon(std::string_view key) {
    for (const auto& [icon, find] : kBorrowed) {
        if (icon == key) {
            return find();
        }
    }
    const bool isPainted = Includes(kPainted, key);
    return isPainted ? GoodArt(key) : nullptr;
}

/// The picture of a good of the premium shop: its own, or a frame that serves all.
Ref<Sprite> GoodIcon(const ZarnPremiumItem& good) {
    if (Ref<Sprite> own = OwnIcon(good.icon)) {
        return own;
    }
    return good.id == "KNB_MONTH" ? ZARN_Art::U("ui2_ic_knb") : GoodArt("frame");
}

}  // namespace

namespace PremiumPanel {
namespace {

using HeroParts::AddBox;
using HeroParts::AddButton;
using HeroParts::AddPanel;
using enum TextAlign;

constexpr Color DIM{0.78f, 0.72f, 0.62f, 1};
constexpr Color OK{0.55f, 0.92f, 0.5f, 1};
constexpr Color NO{1, 0.5f, 0.45f, 1};
constexpr Color kMoney{1, 0.86f, 0.45f, 1};
constexpr Color kPanel{0.1f, 0.08f, 0.06f, 0.97f};
constexpr Color kGood{0.17f, 0.13f, 0.09f, 0.98f};
constexpr Color kMonthCard{0.22f, 0.15f, 0.07f, 0.98f};
constexpr Color kNotYet{0.35f, 0.33f, 0.3f, 1};
constexpr Color kCodes{0.13f, 0.1f, 0.07f, 0.98f};

constexpr int kColumns = 3;
// Holds three columns and three rows exactly: 2 × 484 + 470 = 1438 wide and 2 × 158 + 150 = 466
// high. It has to change together with PlaceOf and kMostOnShow.
constexpr Edges kGoods{240, 250, 1678, 716};
constexpr int kMostOnShow = 9;

// Runs before the first answer too, so the balance is read only if there is a state, and is "…"
// until then.
void AddHeader(Handle<Node> root) {
    const auto& state = ZARN_BaoCac::channel.state;
    AddEdgedCard(root, {200, 70, 1720, 1010}, kPanel);
    Kit::Pic(root, "Logo", ZARN_Art::U("ui2_baocac_art"), {222, 80, 336, 194});
    Kit::Txt(root, "Title", "BẢO CÁC", 52, Kit::GOLD, Left, {346, 92, 650, 160}, Kit::kBold);
    Kit::Txt(root, "BadgeT", "THỬ NGHIỆM", 20, Kit::GOLD, Left, {664, 106, 846, 148}, Kit::kBold);
    Kit::Txt(root, "Sub", "Kỳ trân & dịch vụ tiện lợi · không bán trang bị", 22, DIM, Left,
             {348, 156, 1100, 192});
    Kit::Pic(root, "KnbIc", ZARN_Art::U("ui2_ic_knb"), {1190, 100, 1250, 160});
    Kit::Txt(root, "Bal", "Kim Nguyên Bảo: " + (state ? WrittenNumber(state->balance) : "…"), 34,
             kMoney, Left, {1256, 100, 1640, 160}, Kit::kBold)
        ->SetAutoSize(20, 34);
    Kit::Button4(root, "Close", "X", 34, {1650, 88, 1706, 144}, Kit::kPrimary, ZARN_BaoCac::Close);
    Kit::Txt(root, "HHdr", "HÀNG HOÁ", 28, Kit::GOLD, Left, {240, 200, 560, 240}, Kit::kBold);
    Kit::Txt(root, "Notice", ZarnClosedAlpha::NOTICE_BAOCAC, 16, DIM, Right, {600, 198, 1680, 244});
}

// ---- One good

bool IsMonthCard(const ZarnPremiumItem& good) {
    return good.id == "KNB_MONTH";
}

// A running month card tells the days left and the daily amount in place of its own text. With
// less than one day left it reads like any other good.
std::string Description(const ZarnPremiumItem& good, const ZarnPremiumState& state) {
    if (!IsMonthCard(good) || state.monthDays < 1) {
        return good.desc;
    }
    return fmt::format(
        "Còn <color=#FFD660>{} ngày</color> · mỗi ngày nhận {} KNB. Mua thêm = cộng 30 ngày.",
        state.monthDays, state.monthDaily);
}

// A gold price above 0 wins over the premium price. The day's count is added only where there is a
// limit: price 20, limit 5 and 2 bought give "20 KNB · hôm nay 2/5". The month card never shows
// one.
std::string PriceText(const ZarnPremiumItem& good) {
    const std::string price =
        good.gold > 0 ? WrittenNumber(good.gold) + " Vàng" : fmt::format("{} KNB", good.price);
    const bool limited = good.dailyLimit > 0 && !IsMonthCard(good);
    return limited ? fmt::format("{} · hôm nay {}/{}", price, good.boughtToday, good.dailyLimit)
                   : price;
}

// The order of the tests decides: a good that is not usable says so even if it is also used up,
// and the lock shows only on goods that could otherwise be bought.
const char* BuyLabel(const ZarnPremiumItem& good, bool locked) {
    if (!good.usable) {
        return "SẮP CÓ";
    }
    if (!good.state.empty()) {
        return "HẾT LƯỢT";
    }
    return locked ? "…" : "MUA";
}

// Needs a kept state, which it dereferences unchecked; Build gets here only when there is one.
void AddGoodButtons(Handle<Node> root, int index, const Edges& card, const ZarnPremiumItem& good) {
    const bool locked = ZARN_BaoCac::I->Locked();
    const ZarnPremiumState& state = *ZARN_BaoCac::channel.state;
    // Claiming and buying are separate orders, so a claimable month card has both buttons side by
    // side: this one ends at 330 from the card's left edge, the other begins at 340.
    if (IsMonthCard(good) && state.monthClaimable) {
        AddButton(root, fmt::format("CM{}", index), fmt::format("NHẬN {}", state.monthDaily),
                  {card.l + 200, card.t + 106, card.l + 330, card.t + 144},
                  {.size = 20, .enabled = !locked}, [] { ZARN_BaoCac::I->ClaimMonth(); });
    }
    // Can be pressed only if the good is usable, not used up, and no order is under way. The
    // handler captures the id, not the good, because the list that the good belongs to is replaced
    // by the next answer.
    AddButton(root, fmt::format("CB{}", index), BuyLabel(good, locked),
              {card.l + 340, card.t + 106, card.r - 10, card.t + 144},
              {.size = 22,
               .primary = good.usable,
               .enabled = good.usable && good.state.empty() && !locked,
               .whyNot = good.state.empty() ? "" : "Hôm nay bạn đã mua hết lượt món này."},
              [id = good.id] { ZARN_BaoCac::I->Buy(id); })
        ->heedsTapping = good.gold > 0;  // one buys several potions, but nothing dearer unawares
}

void AddGood(Handle<Node> root, int index, const Edges& card, const ZarnPremiumItem& good) {
    const auto [x, y, right, bottom] = card;
    // The index keeps the names of the nodes apart, as all cards share one parent: card 4 has
    // "C4", "CE4", "CI4" and so on.
    const auto named = [index](const char* part) { return part + std::to_string(index); };
    AddPanel(root, named("C"), card, IsMonthCard(good) ? kMonthCard : kGood);
    AddBox(root, named("CE"), {x, y, x + 6, bottom}, good.usable ? Kit::GOLD_D : kNotYet);
    Kit::Pic(root, named("CI"), GoodIcon(good), {x + 14, y + 12, x + 104, y + 102});
    Kit::Txt(root, named("CN"), good.name, 24, good.usable ? Kit::GOLD : DIM, Left,
             {x + 114, y + 6, right - 10, y + 38}, Kit::kBold);
    Kit::Txt(root, named("CD"), Description(good, *ZARN_BaoCac::channel.state), 16, kPageInk,
             TopLeft, {x + 114, y + 38, right - 10, y + 104})
        ->SetAutoSize(11, 16);
    Kit::Txt(root, named("CP"), PriceText(good), 19, kMoney, Left,
             {x + 14, y + 106, x + 330, y + 144});
    AddGoodButtons(root, index, card, good);
}

/// The place of a card, counted from that of the first.
Edges PlaceOf(int index) {
    // The row comes from an integer division, made before the cast. Index 4 is column 1 and row 1,
    // so its left edge is at 484 and its top at 158.
    return Edges::Sized(484 * static_cast<float>(index % kColumns),
                        158 * static_cast<float>(index / kColumns), 470, 150);
}

/// More goods than the page has room for scroll.
void AddGoods(Handle<Node> root, const std::vector<ZarnPremiumItem>& goods,
              Handle<ScrollView>& drawnBefore) {
    const int count = Count(goods);
    Handle<Node> parent = root;
    Vec2 corner{kGoods.l, kGoods.t};
    // Up to nine goods go straight onto the root, moved to the corner of kGoods. Beyond that they
    // go into a list that already lies there, so their corner is zero. The bottom of the last card
    // gives the height of the content: ten goods need 474 + 150 = 624, against 466 in view.
    if (count > kMostOnShow) {
        const auto list = HeroParts::AddList(root, "Goods", kGoods, PlaceOf(count - 1).b);
        list->SetBar(HeroParts::AddScrollBar(root, "GoodsBar", {1686, kGoods.t, 1712, kGoods.b}));
        // The exchange hands the former list to KeepScroll and leaves the new one in the caller's
        // handle for the next build, in a single step.
        HeroParts::KeepScroll(std::exchange(drawnBefore, list), list);
        parent = list->content;
        corner = Vec2(0.0f);
    }
    for (int i = 0; i < count; ++i) {
        AddGood(parent, i, PlaceOf(i).Moved(corner.x, corner.y), goods[i]);
    }
}

// ---- Gift codes

void AddCodes(Handle<Node> root, bool topUp) {
    // While a code is being checked the button shows "…" and cannot be pressed. The text field is
    // not made here: the shop places its own at kCodeField, which ends at 900, left of the button
    // at 920.
    const bool waiting = ZarnClosedAlpha::redeemBusy.IsOn();
    AddPanel(root, "TopBg", {240, 730, 1680, 900}, kCodes);
    Kit::Txt(root, "THdr", "MÃ QUÀ TẶNG", 28, topUp ? kMoney : Kit::GOLD, Left,
             {260, 740, 560, 778}, Kit::kBold);
    // Testers have the buttons of their packs at the right of it.
    Kit::Txt(root, "TCode", std::string(ZarnClosedAlpha::NOTICE_CODE) + " Không mua bán mã.", 18,
             DIM, Left, {570, 736, 1150, 782})
        ->SetAutoSize(12, 18);
    Kit::Button4(root, "Redeem", waiting ? "…" : "NHẬP MÃ", 24, {920, 786, 1140, 836},
                 Kit::kPrimary, [] { ZARN_BaoCac::I->Redeem(); })
        ->interactable = !waiting;
    if (const auto& verdict = ZarnClosedAlpha::codes.state) {
        Kit::Txt(root, "TRes", verdict->message, 20, verdict->ok ? OK : NO, Left,
                 {1160, 786, 1660, 836});
    }
}

// The grant flag is part of the loop's condition, so without it no button is made, whatever packs
// the state lists.
void AddPacks(Handle<Node> root, const ZarnPremiumState& state) {
    for (int i = 0; state.devGrant && i < Count(state.packs); ++i) {
        // Each button is 160 wide with a gap of 10: the first three start at 1160, 1330 and 1500,
        // and the third ends at 1660, within the panel's 1680.
        const float x = 1160 + 170 * static_cast<float>(i);
        Kit::Button4(root, fmt::format("P{}", i), fmt::format("DEV +{}", state.packs[i].amount), 18,
                     {x, 744, x + 160, 776}, Kit::kNormal,
                     [id = state.packs[i].id] { ZARN_BaoCac::I->DevGrant(id); })
            ->interactable = !ZARN_BaoCac::I->Locked();
    }
}

// A reward already claimed today is a refusal too, but gets gold instead of the colour of a
// failure.
Color OutcomeColor(const ZARN_BaoCac::Outcome& outcome) {
    if (outcome.lastOk) {
        return OK;
    }
    return outcome.lastCode == "ALREADY_CLAIMED_TODAY" ? Kit::GOLD : NO;
}

}  // namespace

// Expects a canvas already cleared of the former build, since it only adds nodes. The caller needs
// the returned root to put the code field on it.
Handle<Node> Build(Handle<Node> canvas, bool topUp, Handle<ScrollView>& goods) {
    Kit::Veil(canvas, "Dim", {0, 0, 0, 0.66f});
    const Handle<Node> root = AddRect(canvas, "Root", Centered(kReferenceSize))->GetNode();
    ZARN_NoTheme::Mark(root);
    AddHeader(root);
    if (const auto& state = ZARN_BaoCac::channel.state) {
        AddGoods(root, state->items, goods);
    } else {
        Kit::Txt(root, "Wait", "Đang tải…", 26, DIM, Center, {240, 300, 1680, 360});
    }
    AddCodes(root, topUp);
    // Comes after AddCodes because these buttons lie on the panel that it lays.
    if (const auto& state = ZARN_BaoCac::channel.state) {
        AddPacks(root, *state);
    }
    if (const auto& outcome = ZARN_BaoCac::outcome) {
        Kit::Txt(root, "Res", outcome->lastMessage, 24, OutcomeColor(*outcome), Center,
                 {240, 920, 1680, 990});
    }
    return root;
}

}  // namespace PremiumPanel
}  // namespace Orvessa::Keepwright
