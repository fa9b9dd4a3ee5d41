// Whom the player can trade with or give to, and the invitations between them.
#include "core/unicode.hpp"
#include "core/verbatim.hpp"
#include "features/market/market.hpp"
#include "features/market/parts/words.hpp"
#include "features/market/tabs/trade_views.hpp"
#include "features/parts/quote.hpp"

namespace Orvessa::Keepwright::MarketTabs {
namespace {

using namespace HeroParts;
using namespace MarketColors;
using enum TextAlign;

constexpr int kMostMates = 9;
// Eighteen cards make nine rows of two. The last row starts at 244 + 8 * 76 = 852 and ends at 920.
constexpr int kMostOnline = 18;

/// What the server says in its first state.
ZarnTradeState StateOrUsual() {
    // Only the countdown and the fee get values here, as the heading over the online players names
    // both. The other fields keep their defaults, and a state that has come replaces all of it.
    ZarnTradeState usual;
    usual.countdownTotal = 5;
    usual.taxPct = 3;
    return ZARN_Market::trade.state.value_or(usual);
}

void Invite(std::int64_t account) {
    ZARN_Market::trade.TradeSend(TradeOperation::Invite, std::to_string(account));
}

// Opens the gift view for a mate who may receive one. Otherwise nothing is sent: the reason is put
// into the market's message line, with the hours of both players next to the hours needed.
void BeginGift(const ZarnTradePeer& mate) {
    if (mate.ok) {
        ZARN_Market::StartGift(mate.acc, mate.name);
        return;
    }
    // The state is read anew at the press, so the player's own hours are current, while the mate's
    // are those from the time the row was drawn.
    const ZarnTradeState state = StateOrUsual();
    // The message line at the foot of the market shows these two shared fields, so both must be
    // set before the redraw.
    MarketCounter::lastOk = false;
    MarketCounter::lastMessage = fmt::format(
        "Cần ở trong bang đủ {} giờ để dùng Tặng / miễn phí giao dịch (bạn {}h, {} "
        "{}h).",
        state.clanNeedHours, state.clanHours, Verbatim(mate.name), mate.hours);
    ZARN_Market::Rebuild();
}

std::string ClanHeading(const ZarnTradeState& state) {
    // Without a clan name the heading is just the general word, with no rule about hours.
    if (state.clanName.empty()) {
        return ZARN_I18N::T("BANG HỘI");
    }
    const std::string name = Unicode::ToUpper(state.clanName);
    // Keeps the word from standing there twice: a clan called "Bang X" stays "BANG X", while "X"
    // becomes "BANG X". The test runs on the name in upper case, so the way the player wrote it
    // does not matter.
    return (name.starts_with("BANG") ? "" : ZARN_I18N::T("BANG") + " ") + Literal(name) +
           ZARN_I18N::T(fmt::format(" — TẶNG / giao dịch MIỄN PHÍ khi cả hai ở bang ≥{} giờ",
                                    state.clanNeedHours));
}

std::string MateText(const ZarnTradePeer& mate, int neededHours) {
    return fmt::format("{}{}\n<size=65%><color=#{}>{}</color></size>", Literal(mate.name),
                       mate.on ? "" : "  <size=70%><color=#8C8270>offline</color></size>",
                       mate.hours < neededHours ? "B0A48C" : "8CEB80",
                       ZARN_I18N::T(fmt::format("ở bang {}/{} giờ", mate.hours, neededHours)));
}

void AddMate(Handle<Node> root, const ZarnTradePeer& mate, int index, int neededHours) {
    const std::string number = std::to_string(index);
    // The row is 68 high, and the parts below are placed from its top. The dot starts 27 down and
    // is 14 high, which leaves 27 under it and so centres it.
    const Edges row = Edges{90, 264, 940, 332}.Row(index, 8);
    AddBox(root, "C" + number, row, CARD);
    AddBox(root, "CD" + number, {104, row.t + 27, 118, row.t + 41}, mate.on ? OK : kOffline);
    AddQuote(root, "CN" + number, MateText(mate, neededHours), {130, row.t, 600, row.b},
             {.size = 22, .color = INK, .bold = true});
    // The gift button stays usable when the mate may not receive a gift and only loses its
    // highlight, so that a press can tell the reason through BeginGift. The callback keeps a copy
    // of the mate, because the state in BuildLobby ends with the drawing.
    Kit::BtnIcon(AddButton(root, "CG" + number, "TẶNG", {610, row.t + 10, 770, row.t + 58},
                           {.size = 20, .primary = mate.ok}, [mate] { BeginGift(mate); }),
                 ZARN_Art::U("ui2_mk_tang"), 4);
    // Unlike a gift, an invitation needs the mate to be online, so this button is disabled
    // otherwise.
    AddButton(root, "CI" + number, "MỜI", {776, row.t + 10, 930, row.t + 58},
              {.size = 22, .primary = false, .enabled = mate.on}, [to = mate.acc] { Invite(to); });
}

void AddClan(Handle<Node> root, const ZarnTradeState& state) {
    AddIcon(root, "TCHi", ZARN_Art::U("ui2_mk_bang"), {84, 190, 118, 236});
    AddQuote(root, "TCH", ClanHeading(state), {124, 196, 940, 236},
             {.size = 20, .color = Kit::GOLD, .bold = true});
    AddLine(root, "TCR", state.guildRule, {90, 236, 940, 264}, {.size = 16, .color = NO});
    // An empty list has two possible causes, no clan or no one else in it, and the text names
    // both.
    if (state.clanMates.empty()) {
        AddText(root, "TCE",
                "Bạn chưa vào bang nào (hoặc bang chưa có ai khác).\nVào bang để tặng đồ cho nhau "
                "không mất phí.",
                {90, 300, 940, 380}, {.size = 22, .color = DIM, .align = Center});
    }
    for (int i = 0; i < std::min(Count(state.clanMates), kMostMates); ++i) {
        AddMate(root, state.clanMates[i], i, state.clanNeedHours);
    }
}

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
    for (int i = 0; i < std::min(Count(state.online), kMostOnline); ++i) {
        const std::string number = std::to_string(i);
        // Fills row by row, left before right. Index 3 is moved by 432 and by 76, so its corner is
        // at 1412, 320. The cards are 420 by 68, which leaves gaps of 12 and 8.
        const Edges card = Edges{980, 244, 1400, 312}.Moved(432 * static_cast<float>(i % 2),
                                                            76 * static_cast<float>(i / 2));
        AddBox(root, "O" + number, card, CARD);
        AddQuote(root, "ON" + number, Literal(state.online[i].name),
                 {card.l + 14, card.t, card.l + 270, card.b},
                 {.size = 22, .color = INK, .bold = true});
        // Copies the account number alone, which is all that Invite needs and which outlives the
        // state.
        AddButton(root, "OB" + number, "MỜI",
                  {card.l + 280, card.t + 10, card.l + 410, card.t + 58}, {.size = 22},
                  [to = state.online[i].acc] { Invite(to); });
    }
}

}  // namespace

void BuildLobby(Handle<Node> root) {
    // Both halves are drawn from this one copy, so they show the same moment.
    const ZarnTradeState state = StateOrUsual();
    AddClan(root, state);
    AddOnline(root, state);
}

void BuildInvited(Handle<Node> root, const ZarnTradeState& state) {
    // The partner's name stands between two pieces that are translated on their own, which keeps
    // the name itself out of the translation.
    AddQuote(root, "TI",
             fmt::format("{} {} {}", ZARN_I18N::T("Đã mời"), Literal(state.partner),
                         ZARN_I18N::T("— chờ họ chấp nhận…")),
             {90, 400, 1840, 460}, {.size = 30, .color = INK, .align = Center});
    AddButton(root, "TIc", "HUỶ LỜI MỜI", {820, 500, 1100, 560}, {.size = 24, .primary = false},
              [] { ZARN_Market::trade.TradeSend(TradeOperation::Cancel); });
}

void BuildIncoming(Handle<Node> root, const ZarnTradeState& state) {
    AddQuote(root, "TI", Literal(state.partner) + " " + ZARN_I18N::T("mời bạn GIAO DỊCH."),
             {90, 380, 1840, 450}, {.size = 34, .color = KNB, .align = Center, .bold = true});
    AddButton(root, "TIa", "CHẤP NHẬN", {700, 490, 940, 560}, {.size = 26},
              [] { ZARN_Market::trade.TradeSend(TradeOperation::Accept); });
    // Turning an invitation down sends the same operation as taking back one's own in
    // BuildInvited.
    AddButton(root, "TId", "TỪ CHỐI", {980, 490, 1220, 560}, {.size = 26, .primary = false},
              [] { ZARN_Market::trade.TradeSend(TradeOperation::Cancel); });
}

}  // namespace Orvessa::Keepwright::MarketTabs
