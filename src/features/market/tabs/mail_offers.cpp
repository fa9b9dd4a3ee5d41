/*
 * Shows the price offers of a conversation as cards and draws the form for a new offer. The cards
 * are made from the state passed in, and only open ones get buttons, whose answers go out with the
 * offer's id. The form works on the draft in the mail desk: its controls write there and redraw,
 * and the fee text is worked out again from the draft at each drawing.
 */
#include "core/format.hpp"
#include "data/market/currency.hpp"
#include "features/market/market.hpp"
#include "features/market/parts/deal_button.hpp"
#include "features/market/parts/price_rows.hpp"
#include "features/market/parts/words.hpp"
#include "features/market/tabs/mail_views.hpp"
#include "features/parts/quote.hpp"
#include "screens/hero/gear/item_icons.hpp"

namespace Orvessa::Keepwright::MarketTabs {
namespace {

using namespace HeroParts;
using namespace MarketColors;
using namespace MarketWords;

// Two cards fill the row: they run from 580 to 1206 and from 1214 to 1840. A third would start at
// 1848, beyond the right end of the form below.
constexpr int kMostOffers = 2;
constexpr Color kOpenOffer{0.2f, 0.15f, 0.07f, 0.98f};
constexpr Color kFormGround{0.14f, 0.1f, 0.06f, 0.98f};

// Puts the state of an offer into words. Less than 60 minutes are given in minutes and the rest in
// whole hours, rounded down: 59 stays 59 minutes, while 60 and 119 both give 1 hour.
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
    // The last text is the fallback, so a status that none of the tests knows is shown as expired
    // too.
    return offer.status == "cancelled" ? "ĐÃ HUỶ (đã hoàn tiền)" : "HẾT HẠN (đã hoàn tiền)";
}

// Builds up to three lines: who offers for what, the price with its fee, and the status. The
// buyer's name goes through Literal and not through the translation, while the fixed words are
// translated piece by piece. An offer without an item just leaves its name out.
std::string OfferText(const ZarnOffer& offer) {
    const auto T = ZARN_I18N::T;
    const std::string who =
        offer.iAmBuyer ? T("Bạn trả giá") : Literal(offer.buyer) + " " + T("trả giá");
    const std::string fee = offer.feeFree ? "miễn phí cùng bang" : fmt::format("phí {}", offer.fee);
    return fmt::format("{} {}\n", who, offer.item ? T(ItemName(*offer.item)) : "") +
           T(fmt::format("{} <size=75%><color=#B0A48C>({}, tiền đã ký gửi)</color></size>\n"
                         "<size=80%>{}</size>",
                         Tinted(Price(offer.price, offer.currency), KNB), fee, StatusText(offer)));
}

// Gives each side the answers open to it: the buyer can withdraw, the other side can accept or
// decline.
void AddAnswers(Handle<Node> root, const std::string& number, const ZarnOffer& offer, float left) {
    const auto add = [&](const char* name, const char* label, const Edges& edges, bool primary,
                         MailOperation operation) {
        // The edges are written relative to the card and moved by its left side: on the second
        // card, at 1214, the buttons run from 1700 to 1830. The callback copies the id, as the
        // offer may be gone by the time of the press.
        AddButton(
            root, name + number, label, edges.Moved(left, 0), {.size = 18, .primary = primary},
            [operation, id = offer.id] { ZARN_Market::pm.PmSend(operation, std::to_string(id)); });
    };
    if (offer.iAmBuyer) {
        add("OC", "HUỶ", {486, 688, 616, 732}, false, MailOperation::Withdraw);
    } else {
        add("OA", "ĐỒNG Ý", {486, 658, 616, 704}, true, MailOperation::Accept);
        add("OR", "TỪ CHỐI", {486, 712, 616, 758}, false, MailOperation::Decline);
    }
}

}  // namespace

void AddOffers(Handle<Node> root, const ZarnPmState& state) {
    for (int i = 0; i < std::min(Count(state.offers), kMostOffers); ++i) {
        const ZarnOffer& offer = state.offers[i];
        const std::string number = std::to_string(i);
        const bool open = offer.status == "open";
        const float left = 580 + 634 * static_cast<float>(i);
        AddBox(root, "O" + number, {left, 648, left + 626, 768}, open ? kOpenOffer : CARD);
        if (offer.item) {
            AddIcon(root, "OI" + number, Items::ItemIcon(*offer.item),
                    {left + 8, 658, left + 98, 748});
        }
        AddQuote(root, "OT" + number, OfferText(offer), {left + 106, 654, left + 476, 764},
                 {.size = 17, .color = INK, .align = TextAlign::TopLeft});
        // An offer that is settled keeps its card and status text but gets no buttons.
        if (open) {
            AddAnswers(root, number, offer, left);
        }
    }
}

void AddOfferForm(Handle<Node> root, const ZarnPmState& state) {
    MailDesk& desk = ZARN_Market::pm.desk;
    // The caller must have set ofItem, as it is read here without a test. This reference ends with
    // the item that the cancel button drops, so no callback may use it.
    const ZarnItem& item = *desk.ofItem;
    AddBox(root, "NF", {580, 776, 1840, 980}, kFormGround);
    AddIcon(root, "NFI", Items::ItemIcon(item), {590, 786, 680, 876});
    AddLine(root, "NFT",
            fmt::format(
                "TRẢ GIÁ: {}{}", ItemName(item),
                item.serial.empty() ? "" : fmt::format("  <size=70%>mã {}</size>", item.serial)),
            {690, 782, 1830, 818}, {.size = 22, .color = INK, .bold = true});

    // The callbacks here write to desk without a capture. This relies on the desk living for the
    // whole run, not just for this call.
    CurToggleS(root, {"NCb", "NCk"}, {690, 826, 780, 868}, desk.ofCur, [](const char* currency) {
        desk.ofCur = currency;
        ZARN_Market::Rebuild();
    });
    PriceRowS(root, "NP", {890, 826}, desk.ofPrice, [](std::int64_t price) {
        desk.ofPrice = price;
        ZARN_Market::Rebuild();
    });

    // The fee is a preview from the draft price and drops to zero when the state frees trades with
    // this partner. A price of 1000 with a fee of 30 tells that the seller gets 970.
    const std::int64_t fee = state.feeFreeWithPartner ? 0 : FeeOn(desk.ofPrice, state.feePct);
    AddText(root, "NFn",
            fmt::format("Tiền ký gửi ngay. Người bán ĐỒNG Ý = đổi tự động; TỪ CHỐI / hết {} giờ = "
                        "hoàn tiền. Người bán nhận {} (phí {}).",
                        state.offerHours, Grouped(desk.ofPrice - fee), fee),
            {690, 876, 1500, 926}, {.size = 15, .color = DIM});
    AddDealButton(root, "NGo", "GỬI TRẢ GIÁ", {1510, 876, 1700, 926}, {.size = 20}, [] {
        ZARN_Market::pm.SendOffer();
        ZARN_Market::Rebuild();
    });
    AddButton(root, "NX", "HUỶ", {1706, 876, 1830, 926}, {.size = 18, .primary = false}, [] {
        // Only the item is dropped; the price and the currency of the draft stay on the desk.
        desk.ofItem.reset();
        ZARN_Market::Rebuild();
    });
}

}  // namespace Orvessa::Keepwright::MarketTabs
