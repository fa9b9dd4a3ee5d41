// The mailbox: the list of conversations, and the open one.
#include <algorithm>

#include "data/market_state.hpp"
#include "engine/text/rich_text.hpp"
#include "features/market/deal_parts.hpp"
#include "features/market/item_cells.hpp"
#include "features/market/market.hpp"
#include "features/market/tabs.hpp"
#include "features/page_parts.hpp"
#include "screens/hero/gear/item_icons.hpp"
#include "services/language/i18n.hpp"

namespace Orvessa::Keepwright::MarketTabs {
using namespace HeroParts;
using namespace MarketColors;
using namespace MarketWords;
namespace {

using enum TextAlign;

// Threads beyond the tenth are not drawn; the list is shown in the order in which the state holds
// it.
constexpr int kMostThreads = 10;
// Rows are 40 high with 4 between them, so nine of them from 244 end at 636, just inside the
// ground that ends at 640. A tenth would run into the offers, which begin at 648.
constexpr int kMostMessages = 9;
constexpr int kMostPhrases = 10;
// Five buttons 246 wide and 252 apart reach from 580 to 1834, and two such rows end at 904, above
// the hint at 914. A change to either count needs a new layout.
constexpr int kPhrasesInARow = 5;
constexpr Color kBadge{0.86f, 0.12f, 0.08f, 1};
constexpr Color kGround{0.07f, 0.055f, 0.045f, 0.98f};
constexpr Color kOfferInk{1, 0.75f, 0.4f, 1};
constexpr Color kOwnInk{0.75f, 0.85f, 0.95f, 1};

// Draws nothing for a count of 0 or less. `top` is the top edge of the thread's row.
void AddUnread(Handle<Node> root, const std::string& number, int unread, float top) {
    if (unread > 0) {
        const Edges badge{510, top + 6, 552, top + 34};
        AddBox(root, "TU" + number, badge, kBadge);
        AddLine(root, "TUN" + number, std::to_string(unread), badge,
                {.size = 18, .color = kWhite, .align = Center, .bold = true});
    }
}

/// Its lines have the number in them, for elsewhere the same words say that somebody bids.
std::string OfferCount(int count) {
    // The translated text is itself the format string and is known only at run time, hence
    // fmt::runtime. A translation has to keep the {} for the count to appear.
    return count == 1 ? ZARN_I18N::T("1 trả giá")
                      : fmt::format(fmt::runtime(ZARN_I18N::T("{} trả giá")), count);
}

void AddThread(Handle<Node> root, const ZarnPmThread& thread, int index) {
    const std::string number = std::to_string(index);
    const Edges row = Edges{90, 238, 560, 304}.Row(index, 6);
    // Compared with the desk, not with the partner in the state: OpenThread writes the desk first,
    // so the row is marked even before the answer about that conversation has come.
    const bool open = thread.partner == ZARN_Market::pm.desk.pmPartner;
    // The handler keeps its own copy of the partner, because a new state may replace the list that
    // `thread` refers to before the row is pressed.
    MakeCell(AddPanel(root, "T" + number, row, open ? SEL : CARD), [partner = thread.partner] {
        ZARN_Market::pm.Pick(partner);
        ZARN_Market::Rebuild();
    });
    AddBox(root, "TD" + number, {102, row.t + 12, 114, row.t + 24}, thread.online ? OK : kOffline);
    const std::string offers = thread.openOffers < 1
                                   ? ""
                                   : fmt::format("  <size=75%><color=#FFD660>{}</color></size>",
                                                 OfferCount(thread.openOffers));
    // The count is joined on after Literal has dealt with the name, because the count's own tags
    // have to stay mark-up.
    AddQuote(root, "TN" + number, Literal(thread.name) + offers, {122, row.t + 2, 500, row.t + 32},
             {.size = 20, .color = INK, .bold = true});
    constexpr float kPreviewSize = 14;
    const Handle<Label> preview =
        AddQuote(root, "TL" + number, ZARN_I18N::T(Untagged(thread.last)),
                 {122, row.t + 32, 540, row.t + 62}, {.size = kPreviewSize, .color = DIM});
    // With wrapping off and the same least and greatest size, a long message stays on one line at
    // 14 instead of breaking or shrinking.
    preview->SetWrap(false);
    preview->SetAutoSize(kPreviewSize, kPreviewSize);
    AddUnread(root, number, thread.unread, row.t);
}

void AddThreads(Handle<Node> root, const std::vector<ZarnPmThread>& threads) {
    AddHeading(root, "MH", "HỘP THƯ", {90, 196, 560, 232}, 22);
    if (threads.empty()) {
        AddText(root, "ME", "Chưa có thư. Bấm LIÊN HỆ trên một tin rao để bắt đầu.",
                {90, 300, 560, 380}, {.size = 19, .color = DIM, .align = Center});
    }
    for (int i = 0; i < std::min(Count(threads), kMostThreads); ++i) {
        AddThread(root, threads[i], i);
    }
}

void AddHeader(Handle<Node> root, const ZarnPmState& state) {
    // The tags are inside the string that goes to T, so changing a colour or size here also
    // changes the text that is looked up for translation.
    const char* presence =
        state.partnerOnline
            ? "  <size=70%><color=#8CEB80>đang online</color></size>"
            : "  <size=70%><color=#8C8270>offline — vẫn nhận thư / trả giá</color></size>";
    AddQuote(root, "MP", Literal(state.partnerName) + ZARN_I18N::T(presence), {580, 196, 1500, 232},
             {.size = 24, .color = INK, .bold = true});
    // The clan's rule follows the fee only where a fee is due. A fee of 5 with the rule "X" ends
    // in "5% người bán chịu · X"; a free deal leaves the rule out.
    const std::string rule = state.guildRule.empty() ? "" : " · " + state.guildRule;
    AddText(root, "MF",
            state.feeFreeWithPartner ? "Cùng bang ≥72h: mua bán MIỄN PHÍ"
                                     : fmt::format("Phí {}% người bán chịu{}", state.feePct, rule),
            {1300, 200, 1840, 232}, {.size = 15, .color = DIM, .align = Right});
}

// The kind is looked at before the sender, so an offer has the same ink whether the player or the
// partner made it. Only the other kinds tell the two sides apart.
Color InkOf(const ZarnPmMsg& message) {
    if (message.kind == "system") {
        return KNB;
    }
    if (message.kind == "offer") {
        return kOfferInk;
    }
    return message.mine ? kOwnInk : INK;
}

// Whole hours, rounded down, with no step up to days: 59 gives 59', 119 gives 1h and 1500 gives
// 25h.
std::string Age(int minutes) {
    return minutes >= 60 ? fmt::format("{}h", minutes / 60) : fmt::format("{}'", minutes);
}

// `index` is the row on the screen, not the place in state.messages; AddMessages has already taken
// off the messages that are left out.
void AddMessage(Handle<Node> root, const ZarnPmState& state, const ZarnPmMsg& message, int index) {
    const std::string number = std::to_string(index);
    const Edges line = Edges{594, 244, 1600, 284}.Row(index, 4);
    // The ink of the label reaches only the message itself, since the speaker and the age bring
    // their own colours. Tags are taken out of the message before it is joined to ours.
    AddQuote(
        root, "MM" + number,
        fmt::format("<color=#8C8270>{}:</color> {}  <size=70%><color=#6E6658>{}</color></size>",
                    message.mine ? ZARN_I18N::T("Bạn") : Literal(state.partnerName),
                    ZARN_I18N::T(Untagged(message.text)), Age(message.ageMin)),
        line, {.size = 18, .color = InkOf(message)});
    // Only something that the partner says he has can be bid for, so the player's own messages get
    // no button.
    if (message.kind == "have" && !message.mine && message.item) {
        AddButton(root, "MMo" + number, "TRẢ GIÁ", {1610, line.t + 4, 1830, line.t + 38},
                  {.size = 16}, [partner = state.partner, item = message.item] {
                      ZARN_Market::pm.WriteOffer(partner, item);
                      // For an item whose kind the market does not know, Propose is passed over,
                      // and currency and price stay as they are after WriteOffer.
                      if (const auto* kind = ZARN_Market::market.FindKind(item->key)) {
                          MailDesk& desk = ZARN_Market::pm.desk;
                          MarketGoods::Propose(*kind, desk.ofCur, desk.ofPrice, item->stack);
                      }
                      ZARN_Market::Rebuild();
                  });
    }
}

void AddMessages(Handle<Node> root, const ZarnPmState& state) {
    AddPanel(root, "MBg", {580, 238, 1840, 640}, kGround);
    // Keeps the end of the list. With 12 messages `first` is 3, and messages 3 to 11 go to rows 0
    // to 8; with nine or fewer it is 0.
    const int first = std::max(0, Count(state.messages) - kMostMessages);
    for (int i = first; i < Count(state.messages); ++i) {
        AddMessage(root, state, state.messages[i], i - first);
    }
}

void AddPhrases(Handle<Node> root, const ZarnPmState& state) {
    AddLine(root, "PhH",
            "Gửi câu mẫu (chat gõ tự do chưa mở — chờ duyệt kiểm duyệt):", {580, 776, 1840, 802},
            {.size = 15, .color = DIM});
    // Phrase 0 is not offered, so the last one is at Count - 1. Twelve phrases give buttons 1 to
    // 10, and an empty list gives a bound of -1 and no button.
    for (int i = 1; i <= std::min(Count(state.phrases) - 1, kMostPhrases); ++i) {
        // The row comes from a whole-number division before the cast. Phrase 7 is in column 1 of
        // row 1, so its button starts at 832, 858.
        const Edges edges =
            Edges{580, 806, 826, 852}.Moved(252 * static_cast<float>((i - 1) % kPhrasesInARow),
                                            52 * static_cast<float>((i - 1) / kPhrasesInARow));
        AddButton(root, "Ph" + std::to_string(i), state.phrases[i], edges,
                  {.size = 13, .primary = false}, [partner = state.partner, i] {
                      // Only the number of the phrase is sent, not its words, so the numbering
                      // from state.phrases must be kept as it came.
                      ZARN_Market::pm.PmSend(MailOperation::Phrase, std::to_string(partner),
                                             std::to_string(i));
                  });
    }
    if (!MarketGoods::Bag().empty()) {
        AddLine(root, "HvH",
                "Muốn bán cho họ? Mở thẻ RAO → TÔI CÓ trên tin cần mua của họ, hoặc họ bấm TRẢ "
                "GIÁ trên tin bán của bạn.",
                {580, 914, 1840, 940}, {.size = 14, .color = DIM});
    }
}

// ---- Price offers

constexpr int kMostOffers = 2;
constexpr Color kOpenOffer{0.2f, 0.15f, 0.07f, 0.98f};
constexpr Color kFormGround{0.14f, 0.1f, 0.06f, 0.98f};

// Under an hour the time left is in minutes, else in hours rounded down: 59 gives "59 phút" and
// 119 gives "1 giờ". A status that is none of the four named here reads as expired.
std::string StatusText(const ZarnOffer& offer) {
    if (offer.status == "open") {
        return "ĐANG CHỜ · còn " + (offer.leftMin < 60 ? fmt::format("{} phút", offer.leftMin)
                                                       : fmt::format("{} giờ", offer.leftMin / 60));
    }
    if (offer.status == "accepted") {
        return "ĐÃ ĐỒNG Ý";
    }
    if (offer.status == "rejected") {
        return "BỊ TỪ CHỐI (đã hoàn tiền)";
    }
    return offer.status == "cancelled" ? "ĐÃ HUỶ (đã hoàn tiền)" : "HẾT HẠN (đã hoàn tiền)";
}

// Makes three lines: who bids for what, the price with its fee, and the status. Without an item
// its name is left blank. The deposit is spoken of only while the offer is open, for afterwards
// the status tells how it ended.
std::string OfferText(const ZarnOffer& offer) {
    const auto T = ZARN_I18N::T;
    const std::string who =
        offer.iAmBuyer ? T("Bạn trả giá") : Literal(offer.buyer) + " " + T("trả giá");
    const std::string fee =
        offer.feeFree ? "miễn phí cùng bang" : fmt::format("phí {}", WrittenNumber(offer.fee));
    return fmt::format("{} {}\n", who, offer.item ? T(ItemName(*offer.item)) : "") +
           T(fmt::format("{} <size=75%><color=#B0A48C>({}{})</color></size>\n"
                         "<size=80%>{}</size>",
                         Tinted(Price(offer.price, offer.currency), KNB), fee,
                         offer.status == "open" ? ", tiền đã ký gửi" : "", StatusText(offer)));
}

// The buyer can only take his offer back; the seller can accept or decline it. AddOffers calls
// this for open offers alone.
void AddAnswers(Handle<Node> root, const std::string& number, const ZarnOffer& offer, float left) {
    // The edges are written for a card whose left side is at 0. On the second card, at 1214, the
    // buttons reach from 1700 to 1830, inside its right side at 1840.
    const auto add = [&](const char* name, const char* label, const Edges& edges,
                         const ButtonLook& look, MailOperation operation) {
        // The press comes long after this function has returned, so it holds copies of the
        // operation and the offer's id, and none of the references that `add` uses.
        AddDealButton(
            root, name + number, label, edges.Moved(left, 0), look,
            [operation, id = offer.id] { ZARN_Market::pm.PmSend(operation, std::to_string(id)); });
    };
    if (offer.iAmBuyer) {
        add("OC", "HUỶ", {486, 688, 616, 732}, {.size = 18, .primary = false},
            MailOperation::Withdraw);
    } else {
        add("OA", "ĐỒNG Ý", {486, 658, 616, 704}, {.size = 18}, MailOperation::Accept);
        add("OR", "TỪ CHỐI", {486, 712, 616, 758}, {.size = 16, .primary = false},
            MailOperation::Decline);
    }
}

void AddOffers(Handle<Node> root, const ZarnPmState& state) {
    for (int i = 0; i < std::min(Count(state.offers), kMostOffers); ++i) {
        const ZarnOffer& offer = state.offers[i];
        const std::string number = std::to_string(i);
        const bool open = offer.status == "open";
        // Two cards 626 wide with 8 between them fill 580 to 1840, which is why kMostOffers is 2.
        const float left = 580 + 634 * static_cast<float>(i);
        AddPanel(root, "O" + number, {left, 648, left + 626, 768}, open ? kOpenOffer : CARD);
        if (offer.item) {
            AddIcon(root, "OI" + number, Items::ItemIcon(*offer.item),
                    {left + 8, 658, left + 98, 748});
        }
        // The text keeps its place when there is no icon, and ends 10 before the column of answer
        // buttons.
        AddQuote(root, "OT" + number, OfferText(offer), {left + 106, 654, left + 476, 764},
                 {.size = 17, .color = INK, .align = TextAlign::TopLeft});
        if (open) {
            AddAnswers(root, number, offer, left);
        }
    }
}

/// Where the player names a price for an item of the partner's.
void AddOfferForm(Handle<Node> root, const ZarnPmState& state) {
    // The desk must hold an item, which BuildPm checks first. The reference names a static object,
    // so the handlers below can use it without a capture and after this function has returned.
    MailDesk& desk = ZARN_Market::pm.desk;
    const ZarnItem& item = *desk.ofItem;
    AddPanel(root, "NF", {580, 776, 1840, 980}, kFormGround);
    AddIcon(root, "NFI", Items::ItemIcon(item), {590, 786, 680, 876});
    AddLine(root, "NFT",
            fmt::format(
                "TRẢ GIÁ: {}{}{}", ItemName(item), MisfitNote(item),
                item.serial.empty() ? "" : fmt::format("  <size=70%>mã {}</size>", item.serial)),
            {690, 782, 1830, 818}, {.size = 22, .color = INK, .bold = true});

    CurToggleS(root, {"NCb", "NCk"}, {690, 826, 780, 868}, desk.ofCur, [](const char* currency) {
        desk.ofCur = currency;
        ZARN_Market::Rebuild();
    });
    PriceRowS(root, "NP", {890, 826}, desk.ofPrice);

    // The fee comes out of the seller's share and is not added to the price. At a price of 1000
    // and a fee of 50 he is shown 950, and within a free clan deal the full 1000.
    const std::int64_t fee = state.feeFreeWithPartner ? 0 : FeeOn(desk.ofPrice, state.feePct);
    AddText(root, "NFn",
            fmt::format("Tiền ký gửi ngay. Người bán ĐỒNG Ý = đổi tự động; TỪ CHỐI / hết {} giờ = "
                        "hoàn tiền. Người bán nhận {} (phí {}).",
                        state.offerHours, WrittenNumber(desk.ofPrice - fee), WrittenNumber(fee)),
            {690, 876, 1500, 926}, {.size = 15, .color = DIM});
    AddDealButton(root, "NGo", "GỬI TRẢ GIÁ", {1510, 876, 1700, 926}, {.size = 20}, [] {
        ZARN_Market::pm.SendOffer();
        ZARN_Market::Rebuild();
    });
    // Dropping the item is enough to close the form, for BuildPm then chooses the phrases. Price
    // and currency stay on the desk.
    AddButton(root, "NX", "HUỶ", {1706, 876, 1830, 926}, {.size = 18, .primary = false}, [] {
        desk.ofItem.reset();
        ZARN_Market::Rebuild();
    });
}

}  // namespace

// Builds as much as is known: a waiting line without a state, the list alone without a partner,
// else the whole conversation. Partners count from 1, so anything lower means that nobody is
// chosen.
void BuildPm(Handle<Node> root) {
    const auto& state = ZARN_Market::pm.state;
    if (!state) {
        AddText(root, "MW", "Đang tải thư…", {90, 400, 1840, 460},
                {.size = 26, .color = DIM, .align = Center});
        return;
    }
    AddThreads(root, state->threads);
    if (state->partner < 1) {
        AddText(root, "MS", "← Chọn một cuộc trò chuyện.", {580, 400, 1840, 460},
                {.size = 24, .color = DIM, .align = Center});
        return;
    }
    AddHeader(root, *state);
    AddMessages(root, *state);
    AddOffers(root, *state);
    const MailDesk& desk = ZARN_Market::pm.desk;
    // An offer begun for somebody else stays on the desk but is not shown here, so it cannot be
    // mistaken for one to this partner. Form and phrases share the space from 776 down, so only
    // one of them is built.
    if (desk.ofItem && desk.ofSeller == state->partner) {
        AddOfferForm(root, *state);
    } else {
        AddPhrases(root, *state);
    }
}

}  // namespace Orvessa::Keepwright::MarketTabs
