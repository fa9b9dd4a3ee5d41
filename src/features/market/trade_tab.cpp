// Live trades and gifts: whom the player can deal with, the running trade, and the gift to a clan
// mate.
#include "core/unicode.hpp"
#include "core/verbatim.hpp"
#include "data/market_state.hpp"
#include "features/market/deal_parts.hpp"
#include "features/market/deals.hpp"
#include "features/market/item_cells.hpp"
#include "features/market/market.hpp"
#include "features/market/tabs.hpp"
#include "features/page_parts.hpp"

namespace Orvessa::Keepwright::MarketTabs {
using namespace HeroParts;
using namespace MarketColors;
namespace {

using enum TextAlign;

constexpr float kCountdownOver = 0.05f;

// `amount` must outlive the row, since the button's callback writes to it through the reference.
// The callers pass sums of the shared desk for that reason.
void AddMoneyRow(Handle<Node> root, const std::string& name, const char* caption, Color color,
                 float top, std::int64_t& amount) {
    AddLine(root, name + "l", caption, {90, top, 150, top + 46}, {.size = 20, .color = color});
    PriceRow(root, name, {160, top}, amount);
    // The rebuild is what brings the cleared sum onto the screen; setting `amount` alone changes
    // no widget here.
    AddButton(root, name + "0", "0", {970, top, 1040, top + 46}, {.size = 18, .primary = false},
              [&amount] {
                  amount = 0;
                  ZARN_Market::Rebuild();
              });
}

/// The two sums of an offer or a gift. `prefix` begins the widgets' names.
void AddMoneyRows(Handle<Node> root, const std::string& prefix, float knbTop, float silverTop) {
    // The trade editor and the gift page write the same two sums of this one desk, so a sum
    // entered in one is still there in the other unless something clears it. The prefix keeps the
    // widgets apart, not the values.
    TradeDesk& desk = ZARN_Market::trade.desk;
    AddMoneyRow(root, prefix + "K", "KNB:", KNB, knbTop, desk.trKnb);
    AddMoneyRow(root, prefix + "B", "Bạc:", BAC, silverTop, desk.trBac);
}

// Works on the desk alone: a click toggles an item and redraws, and `TUp` hands the offer on.
// `BuildRunning` leaves it out while the player is locked.
void AddOfferEditor(Handle<Node> root) {
    // The handler below keeps this number by value, so the limit applied to a click is the one
    // that the line of help announced.
    const int most = ZARN_Market::trade.MostItems();
    AddLine(root, "PickH", fmt::format("Bấm món trong hành trang để thêm / bỏ (tối đa {}):", most),
            {90, 560, 870, 590}, {.size = 18, .color = DIM});
    BagCells(
        root, {.prefix = "P", .view = {90, 594, 950, 784}, .cell = {92, 92}},
        [](const ZarnItem& item) { return ZARN_Market::trade.desk.Holds(item.id); },
        [most](const ZarnItem& item) {
            ZARN_Market::trade.desk.Toggle(item.id, most);
            ZARN_Market::Rebuild();
        });
    AddMoneyRows(root, "T", 800, 852);
    AddButton(root, "TUp", "ĐƯA LÊN", {1100, 820, 1340, 880}, {.size = 24},
              [] { ZARN_Market::trade.SendOffer(); });
}

// Confirming needs both locks, a finished countdown and no earlier confirmation by this player.
// With both locked and 2.4 left the label ends in (3); at 0.05 the number goes and the button
// opens; once confirmed, it shuts for good in this state.
void AddConfirm(Handle<Node> root, const ZarnTradeState& state) {
    const bool bothLocked = state.myLocked && state.theirLocked;
    // The locks are tested along with the countdown, because a countdown of 0 may also mean that
    // none has begun.
    const bool ready = bothLocked && state.countdown <= kCountdownOver;
    std::string label = "XÁC NHẬN";
    if (state.myConfirmed) {
        label = "ĐÃ XÁC NHẬN";
    } else if (bothLocked && !ready) {
        // Rounded up, so that 0.3 reads as (1) and a shut button does not show (0).
        label += fmt::format(" ({})", CeilToInt(state.countdown));
    }
    const bool usable = ready && !state.myConfirmed;
    // After the player's own confirmation the reason is left empty, since the label already tells
    // why the button is shut. Otherwise it names the two steps still to come.
    AddDealButton(root, "TConf", label, {1600, 820, 1840, 880},
                  {.size = 24,
                   .primary = usable,
                   .enabled = usable,
                   .whyNot = state.myConfirmed ? "" : "Cả hai bên KHOÁ, rồi chờ đếm ngược xong."},
                  [] { ZARN_Market::trade.TradeSend(TradeOperation::Confirm); });
}

// With `feeFree` the text gives the hours needed in the clan, and the rule is left out. Otherwise
// a tax of 3 and a rule R give "3%. (R)". The warning that a change of items undoes both locks
// ends either text.
std::string FeeText(const ZarnTradeState& state) {
    const std::string rule = state.guildRule.empty() ? "" : " (" + state.guildRule + ")";
    return (state.feeFree
                ? fmt::format("Cùng bang ≥{}h: tiền chuyển MIỄN PHÍ.", state.clanNeedHours)
                : fmt::format("Tiền chuyển qua giao dịch chịu phí {}%.{}", state.taxPct, rule)) +
           " Đồ đổi sau khi khoá sẽ tự mở khoá cả hai bên.";
}

/// One side of a live trade.
struct TradeSide {
    std::string name;
    std::string title;  ///< rich text in the display language
    // A reference, so the list must live as long as this object. Each use here passes a temporary
    // for the length of one call, with a list that belongs to the trade's state.
    const std::vector<ZarnItem>& items;
    std::int64_t knb = 0;
    std::int64_t bac = 0;
    bool locked = false;
    bool confirmed = false;
    float left = 0;
    float right = 0;
};

// Draws one half of the trade from the state alone. `name` begins every widget's name, which keeps
// the two halves apart under their common parent.
void Side(Handle<Node> parent, const TradeSide& side) {
    constexpr int kMostCards = 6;
    constexpr Color kLocked{0.16f, 0.2f, 0.11f, 0.98f};
    const auto& [name, title, items, knb, bac, locked, confirmed, left, right] = side;
    // Confirmed outranks locked, and locked outranks choosing. The colours of panel and title
    // follow the lock alone.
    const char* progress = locked ? "  · ĐÃ KHOÁ" : "  · đang chọn";
    AddPanel(parent, name + "Bg", {left, 196, right, 550}, locked ? kLocked : CARD);
    // The title arrives ready in the display language and may hold a player's name, so just the
    // suffix is translated here. Without wrapping, a long name is cut with an ellipsis and does
    // not push the suffix onto a second line over the cards.
    AddQuote(parent, name + "T", title + ZARN_I18N::T(confirmed ? "  · ĐÃ XÁC NHẬN" : progress),
             {left + 14, 202, right - 10, 238},
             {.size = 22, .color = locked ? OK : Kit::GOLD, .bold = true})
        ->SetWrap(false);

    // This is the first row of cards, 86 high. With gaps of 6 the three rows start at 244, 336 and
    // 428, and the last ends at 514, just above the sums at 516. A fourth row would cover them,
    // hence the limit of six cards in two columns.
    const Edges cards{left + 14, 244, right - 14, 330};
    for (int i = 0; i < std::min(Count(items), kMostCards); ++i) {
        ItemCard(parent, name + "I" + std::to_string(i), items[i],
                 cards.Column(i % 2, 2, 8).Row(i / 2, 6));
    }
    AddLine(parent, name + "M",
            fmt::format("{}     {}", Tinted(MarketWords::Price(knb, "knb"), KNB),
                        Tinted(MarketWords::Price(bac, "bac"), BAC)),
            {left + 14, 516, right - 10, 548}, {.size = 24, .color = INK, .bold = true});
}

// Both halves come from `state`, while the editor below them works on the desk. The two may differ
// until an offer has been sent and a new state has come in.
void BuildRunning(Handle<Node> root, const ZarnTradeState& state) {
    Side(root, {.name = "Me",
                .title = ZARN_I18N::T("CỦA BẠN"),
                .items = state.myItems,
                .knb = state.myKnb,
                .bac = state.myBac,
                .locked = state.myLocked,
                .confirmed = state.myConfirmed,
                .left = 90,
                .right = 870});
    // `Literal` keeps markup in the partner's name from acting within the rich title, and the
    // game's own word is translated apart from it.
    Side(root, {.name = "Th",
                .title = ZARN_I18N::T("CỦA") + " " + Literal(Unicode::ToUpper(state.partner)),
                .items = state.theirItems,
                .knb = state.theirKnb,
                .bac = state.theirBac,
                .locked = state.theirLocked,
                .confirmed = state.theirConfirmed,
                .left = 990,
                .right = 1840});
    if (!state.myLocked) {
        AddOfferEditor(root);
    }
    // `locked` is copied at build time, so a click carries out what the label said. Locking goes
    // through the model's `Lock`, whereas unlocking sends the plain operation with "0".
    AddDealButton(root, "TLock", state.myLocked ? "MỞ KHOÁ" : "KHOÁ", {1380, 820, 1580, 880},
                  {.size = 26, .primary = !state.myLocked}, [locked = state.myLocked] {
                      if (locked) {
                          ZARN_Market::trade.TradeSend(TradeOperation::Lock, "0");
                      } else {
                          ZARN_Market::trade.Lock();
                      }
                  });
    AddConfirm(root, state);
    AddDealButton(root, "TCancel", "HUỶ GIAO DỊCH", {1600, 900, 1840, 950},
                  {.size = 22, .primary = false},
                  [] { ZARN_Market::trade.TradeSend(TradeOperation::Cancel); });
    AddText(root, "TTax", FeeText(state), {1100, 900, 1590, 950}, {.size = 17, .color = DIM});
}

// ---- Whom the player can deal with

// The foot of each list cuts through a row when there are more.
constexpr Edges kMatesList{90, 264, 940, 980};
// 720 high with 76 to a row shows nine rows and part of a tenth, which hints that the list
// scrolls.
constexpr Edges kOnlineList{980, 244, 1840, 964};
constexpr float kPeerHeight = 68;
constexpr float kPeerGap = 8;

// Every row counts with the gap below it: 10 rows make 760, more than either list shows at once,
// and 0 rows make 0.
float HeightOfPeers(int rows) {
    return static_cast<float>(rows) * (kPeerHeight + kPeerGap);
}

/// What the server says in its first state.
ZarnTradeState StateOrUsual() {
    ZarnTradeState usual;
    // The lobby's heading quotes these two values, so it reads sensibly before a state has
    // arrived. A real state replaces them as a whole; nothing is merged.
    usual.countdownTotal = 5;
    usual.taxPct = 3;
    return ZARN_Market::trade.state.value_or(usual);
}

// The account travels as decimal text, because `TradeSend` takes its argument as a string.
void Invite(std::int64_t account) {
    ZARN_Market::trade.TradeSend(TradeOperation::Invite, std::to_string(account));
}

// A mate who is not `ok` leads to a message with both players' hours in place of the gift page.
// That is why the gift button in `AddMate` stays open for him and merely looks less prominent.
void BeginGift(const ZarnTradePeer& mate) {
    if (mate.ok) {
        ZARN_Market::StartGift(mate.acc, mate.name);
        return;
    }
    const ZarnTradeState state = StateOrUsual();
    MarketCounter::Say(
        false, fmt::format("Cần ở trong bang đủ {} giờ để dùng Tặng / miễn phí giao dịch (bạn {}h, "
                           "{} {}h).",
                           state.clanNeedHours, state.clanHours, Verbatim(mate.name), mate.hours));
    ZARN_Market::Rebuild();
}

// Gives rich text for `AddQuote`, which leaves the label untranslated, so each of the game's own
// phrases is translated here and the name is passed as it is.
std::string ClanHeading(const ZarnTradeState& state) {
    if (state.clanName.empty()) {
        return ZARN_I18N::T("BANG HỘI");
    }
    const std::string name = Unicode::ToUpper(state.clanName);
    // The name is in capitals by now, so this finds the word in any spelling of its case. "Bang X"
    // stays "BANG X", and "X" becomes "BANG X" too, never "BANG BANG X".
    return (name.starts_with("BANG") ? "" : ZARN_I18N::T("BANG") + " ") + Literal(name) +
           ZARN_I18N::T(fmt::format(" — TẶNG / giao dịch MIỄN PHÍ khi cả hai ở bang ≥{} giờ",
                                    state.clanNeedHours));
}

// The second line turns green when the hours reach the need: with 48 needed, 47 is dull and 48 is
// green.
std::string MateText(const ZarnTradePeer& mate, int neededHours) {
    return fmt::format("{}{}\n<size=65%><color=#{}>{}</color></size>", Literal(mate.name),
                       mate.on ? "" : "  <size=70%><color=#8C8270>offline</color></size>",
                       mate.hours < neededHours ? "B0A48C" : "8CEB80",
                       ZARN_I18N::T(fmt::format("ở bang {}/{} giờ", mate.hours, neededHours)));
}

// `index` sets both the names and the place: index 2 gives a row from 152 to 220. All edges are
// relative to the list's content, not to the page.
void AddMate(Handle<Node> list, const ZarnTradePeer& mate, int index, int neededHours) {
    const std::string number = std::to_string(index);
    const Edges row = Edges{0, 0, 850, kPeerHeight}.Row(index, kPeerGap);
    AddPanel(list, "C" + number, row, CARD);
    AddBox(list, "CD" + number, {14, row.t + 27, 28, row.t + 41}, mate.on ? OK : kOffline);
    AddQuote(list, "CN" + number, MateText(mate, neededHours), {40, row.t, 510, row.b},
             {.size = 22, .color = INK, .bold = true});
    // The whole mate is copied into the handler. The state that `BuildLobby` draws from is a local
    // copy and is gone by the time of a click.
    Kit::BtnIcon(AddButton(list, "CG" + number, "TẶNG", {520, row.t + 10, 680, row.t + 58},
                           {.size = 20, .primary = mate.ok}, [mate] { BeginGift(mate); }),
                 ZARN_Art::U("ui2_mk_tang"), 4);
    // An invitation needs the mate online; a gift does not depend on it.
    AddDealButton(list, "CI" + number, "MỜI", {686, row.t + 10, 840, row.t + 58},
                  {.size = 22,
                   .primary = false,
                   .enabled = mate.on,
                   .whyNot = "Người này đang vắng: hãy mời khi họ vào game."},
                  [to = mate.acc] { Invite(to); });
}

void AddClan(Handle<Node> root, const ZarnTradeState& state) {
    AddIcon(root, "TCHi", ZARN_Art::U("ui2_mk_bang"), {84, 190, 118, 236});
    AddQuote(root, "TCH", ClanHeading(state), {124, 196, 940, 236},
             {.size = 20, .color = Kit::GOLD, .bold = true});
    AddLine(root, "TCR", state.guildRule, {90, 236, 940, 264}, {.size = 16, .color = NO});
    // There is no return here: a list of height 0 is still made below, and the loop adds nothing
    // to it.
    if (state.clanMates.empty()) {
        AddText(root, "TCE",
                "Bạn chưa vào bang nào (hoặc bang chưa có ai khác).\nVào bang để tặng đồ cho nhau "
                "không mất phí.",
                {90, 300, 940, 380}, {.size = 22, .color = DIM, .align = Center});
    }
    const float height = HeightOfPeers(Count(state.clanMates));
    const Handle<Node> list = AddList(root, "Mates", kMatesList, height)->content;
    for (int i = 0; i < Count(state.clanMates); ++i) {
        AddMate(list, state.clanMates[i], i, state.clanNeedHours);
    }
}

// Two cards to a row. Inviting is open on every card, since there is no offline case to shut it
// for as in `AddMate`.
void AddOnline(Handle<Node> root, const ZarnTradeState& state) {
    AddHeading(root, "TH",
               fmt::format("ĐANG ONLINE — giao dịch: cùng KHOÁ, đếm ngược {} giây rồi XÁC NHẬN · "
                           "phí {}% (cùng bang miễn phí)",
                           state.countdownTotal, state.taxPct),
               {980, 196, 1840, 236}, 20);
    if (state.online.empty()) {
        AddText(root, "TE", "Hiện không có người chơi nào khác đang online.", {980, 300, 1840, 340},
                {.size = 22, .color = DIM, .align = Center});
    }
    // Rounds up, so an odd last player gets a row: 5 players make 3 rows, 228 high.
    const float height = HeightOfPeers((Count(state.online) + 1) / 2);
    const Handle<Node> list = AddList(root, "Online", kOnlineList, height)->content;
    for (int i = 0; i < Count(state.online); ++i) {
        const std::string number = std::to_string(i);
        // Even numbers go left and odd ones right, with 12 between the columns. Card 3 lies in row
        // 1, from 432 to 852 across and from 76 down.
        const Edges card = Edges{0, 0, 420, kPeerHeight}
                               .Row(i / 2, kPeerGap)
                               .Moved(432 * static_cast<float>(i % 2), 0);
        AddPanel(list, "O" + number, card, CARD);
        AddQuote(list, "ON" + number, Literal(state.online[i].name),
                 {card.l + 14, card.t, card.l + 270, card.b},
                 {.size = 22, .color = INK, .bold = true});
        AddDealButton(list, "OB" + number, "MỜI",
                      {card.l + 280, card.t + 10, card.l + 410, card.t + 58}, {.size = 22},
                      [to = state.online[i].acc] { Invite(to); });
    }
}

// One copy of the state serves both halves, so they agree with each other, and the page can be
// drawn before any state has come.
void BuildLobby(Handle<Node> root) {
    const ZarnTradeState state = StateOrUsual();
    AddClan(root, state);
    AddOnline(root, state);
}

void BuildInvited(Handle<Node> root, const ZarnTradeState& state) {
    AddQuote(root, "TI",
             fmt::format("{} {} {}", ZARN_I18N::T("Đã mời"), Literal(state.partner),
                         ZARN_I18N::T("— chờ họ chấp nhận…")),
             {90, 400, 1840, 460}, {.size = 30, .color = INK, .align = Center});
    AddDealButton(root, "TIc", "HUỶ LỜI MỜI", {820, 500, 1100, 560}, {.size = 24, .primary = false},
                  [] { ZARN_Market::trade.TradeSend(TradeOperation::Cancel); });
}

// Refusing sends the same Cancel as withdrawing an invitation or ending a running trade; the
// status tells them apart, not the operation.
void BuildIncoming(Handle<Node> root, const ZarnTradeState& state) {
    AddQuote(root, "TI", Literal(state.partner) + " " + ZARN_I18N::T("mời bạn GIAO DỊCH."),
             {90, 380, 1840, 450}, {.size = 34, .color = KNB, .align = Center, .bold = true});
    AddDealButton(root, "TIa", "CHẤP NHẬN", {700, 490, 940, 560}, {.size = 26},
                  [] { ZARN_Market::trade.TradeSend(TradeOperation::Accept); });
    AddDealButton(root, "TId", "TỪ CHỐI", {980, 490, 1220, 560}, {.size = 26, .primary = false},
                  [] { ZARN_Market::trade.TradeSend(TradeOperation::Cancel); });
}

// ---- A gift to a clan mate

void AddTitle(Handle<Node> root, const TradeModel& trade) {
    // Without a state the hours are the default of the type, not those of `StateOrUsual`, which
    // leaves them alone as well.
    const int hours = trade.state.value_or(ZarnTradeState()).clanNeedHours;
    AddQuote(root, "GH",
             fmt::format("{} {} {}", ZARN_I18N::T("TẶNG CHO"),
                         Literal(Unicode::ToUpper(trade.desk.giftName)),
                         ZARN_I18N::T(fmt::format(
                             "(cùng bang ≥{}h · miễn phí · gửi thẳng vào hành trang)", hours))),
             {90, 196, 1500, 236}, {.size = 24, .color = Kit::GOLD, .bold = true});
    // Setting `giftTo` to 0 is what leads `BuildTrade` back to the lobby. The items and sums on
    // the desk are not cleared here.
    AddButton(root, "GBack", "◀ QUAY LẠI", {1600, 192, 1840, 238}, {.size = 20, .primary = false},
              [] {
                  ZARN_Market::trade.desk.giftTo = 0;
                  ZARN_Market::Rebuild();
              });
}

// The handlers keep `desk` by reference, so it must outlive the widgets. The number of chosen
// items is written once, when the line is made; the rebuild after each toggle keeps it true.
void AddChoice(Handle<Node> root, TradeDesk& desk, int most) {
    AddLine(root, "GPick",
            fmt::format("Bấm món để chọn / bỏ (tối đa {}). Đã chọn {}.", most, desk.trItems.size()),
            {90, 244, 1840, 272}, {.size = 18, .color = DIM});
    BagCells(
        root, {.prefix = "G", .view = {90, 278, 1840, 572}, .cell = {110, 144}, .nameHeight = 52},
        [&desk](const ZarnItem& item) { return desk.Holds(item.id); },
        [&desk, most](const ZarnItem& item) {
            desk.Toggle(item.id, most);
            ZARN_Market::Rebuild();
        });
}

// Reached while `giftTo` is at least 1 and no trade is under way. It fills the same desk as the
// trade editor, with the same limit of items.
void BuildGift(Handle<Node> root) {
    TradeModel& trade = ZARN_Market::trade;
    AddTitle(root, trade);
    AddChoice(root, trade.desk, trade.MostItems());
    AddLine(root, "GKnote", "Tặng Kim Nguyên Bảo đang MỞ (chờ duyệt chính sách kinh tế)",
            {160, 580, 960, 600}, {.size = 13, .color = DIM});
    AddMoneyRows(root, "G", 600, 654);
    // Whether the button is open is settled at build time from the desk, so whatever changes the
    // desk has to rebuild the page, or the button would keep its old state.
    Kit::BtnIcon(AddDealButton(root, "GSend", "TẶNG (MIỄN PHÍ)", {1100, 620, 1440, 690},
                               {.size = 26,
                                .enabled = !trade.desk.IsOfferEmpty(),
                                .whyNot = "Hãy chọn món hoặc số tiền muốn tặng."},
                               [] {
                                   trade.SendGift();
                                   ZARN_Market::Rebuild();
                               }),
                 ZARN_Art::U("ui2_mk_tang"), 4);
    AddText(root, "GNote",
            "Tặng là cho luôn, không lấy lại được. Mọi lần tặng đều ghi nhật ký (mã món, người "
            "nhận, giờ).",
            {1100, 700, 1840, 740}, {.size = 18, .color = DIM});
}

}  // namespace

// Picks one view from the status, and a trade under way goes before a gift: with a status set,
// `giftTo` is not even looked at. Any status other than "invited" and "incoming" is drawn as a
// running trade.
void BuildTrade(Handle<Node> root) {
    const auto& state = ZARN_Market::trade.state;
    if (!state || state->status.empty()) {
        return ZARN_Market::trade.desk.giftTo >= 1 ? BuildGift(root) : BuildLobby(root);
    }
    if (state->status == "invited") {
        return BuildInvited(root, *state);
    }
    if (state->status == "incoming") {
        return BuildIncoming(root, *state);
    }
    BuildRunning(root, *state);
}

}  // namespace Orvessa::Keepwright::MarketTabs
