#include "server/mail/messages.hpp"
#include "server/mail/offers.hpp"
#include "server/mail/view.hpp"
#include "server/market/events.hpp"
#include "server/topics.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr double kSecondsBetweenExpiries = 10.0;

/// The conversation that each player has open: the answers to other orders show it again.
struct OpenThreads {
    std::map<AccountId, AccountId> byPlayer;
};

AccountId PartnerIn(Realm& realm, AccountId player, const Order& order) {
    AccountId& open = realm.State<OpenThreads>().byPlayer[player];
    switch (static_cast<MailOperation>(order.operation)) {
        case MailOperation::List:
            return open = 0;
        case MailOperation::Open:
        case MailOperation::Phrase:
        case MailOperation::Have:
        case MailOperation::Offer:
            return open = IdIn(order.a);
        default:
            return open;
    }
}

/// Nothing for a look.
std::optional<OrderResult> Act(Realm& realm, AccountId player, const Order& order) {
    const std::int64_t id = IdIn(order.a);
    switch (static_cast<MailOperation>(order.operation)) {
        case MailOperation::List:
            return std::nullopt;
        case MailOperation::Open:
            MarkRead(realm, player, id);
            return std::nullopt;
        case MailOperation::Phrase:
            return SendPhrase(realm, player, id, Parse::Int(order.b).value_or(0));
        case MailOperation::Have:
            return SendHave(realm, player, id, IdIn(order.b));
        case MailOperation::Offer:
            return MakeOffer(realm, player, id, IdIn(order.b), PriceIn(order.c));
        case MailOperation::Accept:
            return AcceptOffer(realm, player, id);
        case MailOperation::Decline:
            return DeclineOffer(realm, player, id);
        case MailOperation::Withdraw:
            return WithdrawOffer(realm, player, id);
    }
    return Refused("Yêu cầu không hợp lệ.");
}

void AnswerMail(Request& request) {
    const Order order = Order::ReadFrom(request.packet);
    const std::optional<OrderResult> outcome = Act(request.realm, request.account, order);
    const AccountId partner = PartnerIn(request.realm, request.account, order);
    ZarnPmState state = MailboxFor(request.realm, request.account, partner);
    Report(outcome, state);
    request.Answer(order.operation, state);
}

/// A player who is away finds out what the market has sold and bought for him. Both partners read
/// the same sentence.
void ReportSales(MarketEvents& market) {
    market.sold.Add([](Realm& realm, const Sale& sale) {
        SendMessage(realm, {.sender = sale.buyer,
                            .receiver = sale.seller,
                            .kind = MessageKind::system,
                            .text = fmt::format("Đã mua {} ở chợ, người bán nhận {}.", sale.item,
                                                Written(sale.received))});
    });
    market.filled.Add([](Realm& realm, const Sale& sale) {
        SendMessage(realm, {.sender = sale.seller,
                            .receiver = sale.buyer,
                            .kind = MessageKind::system,
                            .text = fmt::format("Đã bán {} theo tin cầu mua, người bán nhận {}.",
                                                sale.item, Written(sale.received))});
    });
}

}  // namespace

void InstallMail(Realm& realm) {
    MailRulesOf(realm);  // a damaged table stops the start
    AddMessageSchema(realm);
    InstallOffers(realm);
    ReportSales(realm.State<MarketEvents>());
    realm.router.On(RequestsID::PM, Telling(AnswerMail));
    realm.jobs.Every(kSecondsBetweenExpiries, ExpireOffers);
}

}  // namespace Orvessa::Keepwright::Server
