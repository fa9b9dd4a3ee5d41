/*
 * Answers the client's requests about the premium shop, gift codes, the money exchange and
 * decoration trees. Each handler reads its packet fields in a fixed order, carries out the order
 * if there is one, and only then builds the state that it sends back, so the answer already shows
 * the effect. Shop orders, codes and gem exchanges pass through `DoOnce` with an id from the
 * client, which tells a repeated request from a new one.
 */
#include "server/shop/shop.hpp"
#include "server/topics.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

PremiumResult Act(Realm& realm, AccountId player, PremiumOperation operation, std::string_view id) {
    switch (operation) {
        case PremiumOperation::Buy:
            return BuyGood(realm, player, id);
        case PremiumOperation::Grant:
            return GrantPack(realm, player, id);
        case PremiumOperation::ClaimMonth:
            return ClaimMonthCard(realm, player);
        // The operation is cast from a number that the client sent, so it may match no enumerator.
        // Such an order ends here as a failed result and changes nothing.
        default:
            return {.message = "Yêu cầu không hợp lệ.", .code = "UNKNOWN"};
    }
}

void AnswerShop(Request& request) {
    LimitTexts(request.packet);
    const auto operation = static_cast<PremiumOperation>(request.packet.ReadInt());
    const std::string id = request.packet.ReadString();
    const std::string clientId = request.packet.ReadString();
    // A look has no effect to protect from repetition, so it leaves before `DoOnce` and without a
    // result.
    if (operation == PremiumOperation::State) {
        request.Answer(operation, ShopFor(request.realm, request.account));
        return;
    }
    const auto [result, repeated] = DoOnce(
        request, clientId, [&] { return Act(request.realm, request.account, operation, id); });
    // Read after the order, so that goods and balances are the new ones. `before` and `after` come
    // from the result instead, because on a replay they describe the first order.
    ZarnPremiumState state = ShopFor(request.realm, request.account);
    Report(std::optional(result), state);
    state.code = result.code;
    state.itemId = result.itemId;
    state.before = result.before;
    state.after = result.after;
    state.txId = clientId;
    state.replay = repeated;
    request.Answer(operation, state);
}

void AnswerCode(Request& request) {
    LimitTexts(request.packet);
    // Kept as a plain number, since there is only one thing to do here; it is merely echoed in the
    // answer.
    const int operation = request.packet.ReadInt();
    const std::string code = request.packet.ReadString();
    const std::string clientId = request.packet.ReadString();
    const auto [result, repeated] = DoOnce(
        request, clientId, [&] { return RedeemGiftCode(request.realm, request.account, code); });
    request.Answer(operation, ZarnRedeemState{.ok = result.ok,
                                              .code = result.code,
                                              .message = result.message,
                                              .reward = result.reward,
                                              .kim = result.knb,
                                              .replay = repeated});
}

/// A repeated press may be meant as a second exchange, so the player hears that there was none.
OrderResult ExchangeGems(const Request& request, int amount, int clientId) {
    auto [result, repeated] = DoOnce(request, clientId == 0 ? "" : std::to_string(clientId), [&] {
        return TurnGemsToGold(request.realm, request.account, amount);
    });
    // The stored message alone would read like a fresh success, so the notice goes in front of it.
    if (repeated) {
        result.message = "Lần bấm trước đã đổi xong, lần này không đổi thêm.\n" + result.message;
    }
    return result;
}

/// Nothing for a look.
std::optional<OrderResult> Exchange(const Request& request, ExchangeOperation operation, int amount,
                                    int clientId) {
    Realm& realm = request.realm;
    switch (operation) {
        case ExchangeOperation::State:
            return std::nullopt;
        case ExchangeOperation::GoldToSilver:
            return SellGold(realm, request.account, amount);
        case ExchangeOperation::SilverToGold:
            return BuyGold(realm, request.account, amount);
        case ExchangeOperation::GemsToGold:
            // The only branch that uses the client's id; the other two exchanges run each time
            // they are asked for.
            return ExchangeGems(request, amount, clientId);
    }
    // Reached when the client's number names no operation, as none of the cases returns then.
    return Refused("Yêu cầu không hợp lệ.");
}

void AnswerExchange(Request& request) {
    const auto operation = static_cast<ExchangeOperation>(request.packet.ReadInt());
    const int amount = request.packet.ReadInt();
    const int clientId = request.packet.ReadInt();
    const std::optional<OrderResult> result = Exchange(request, operation, amount, clientId);
    ZarnExchangeState state = ExchangeFor(request.realm, request.account);
    Report(result, state);
    state.reqId = clientId;
    request.Answer(operation, state);
}

void AnswerTrees(Request& request) {
    const auto operation = static_cast<TreeOperation>(request.packet.ReadInt());
    const std::int64_t id = request.packet.ReadLong();
    // Braced initialisers run from left to right, so x is taken from the packet before y. Chopping
    // reads the cell too, though only planting needs it.
    const Cell cell{.x = request.packet.ReadInt(), .y = request.packet.ReadInt()};
    std::optional<TreeResult> result;
    if (operation == TreeOperation::Chop) {
        result = ChopTree(request.realm, request.account, id);
    } else if (operation == TreeOperation::Plant) {
        result = PlantTree(request.realm, request.account, id, cell);
    }
    // The store is listed after the chop or planting, so the tree has already come or gone.
    // Without a result, as for a look, the gems are 0.
    ZarnTreeState state{.kim = result ? result->gems : 0,
                        .rewardKim = kGemsOfAWildTree,
                        .items = StoredTrees(request.realm, request.account)};
    Report(result, state);
    request.Answer(operation, state);
}

}  // namespace

void InstallShop(Realm& realm) {
    // The tables are registered along with the handlers that query them; a new part of the shop
    // needs both.
    AddShopSchema(realm);
    AddCodeSchema(realm);
    AddExchangeSchema(realm);
    AddTreeSchema(realm);
    realm.router.On(RequestsID::BAOCAC, Telling(AnswerShop));
    realm.router.On(RequestsID::REDEEM, Telling(AnswerCode));
    realm.router.On(RequestsID::TIENTRANG, Telling(AnswerExchange));
    realm.router.On(RequestsID::TREE, Telling(AnswerTrees));
}

}  // namespace Orvessa::Keepwright::Server
