// A gift to a clan mate, and one to somebody outside the clan.
#include "autopilot/scenarios/market/phases.hpp"
#include "autopilot/scenarios/market/requests.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

using Market = ZARN_Market;

constexpr TextOption ExpectedVerdict{"-zarngiftexpect"};
/// No account of a test has so high a number.
constexpr const char* kOutsider = "894";

StepsOf<Reply> Give(std::string account, std::string items, int silver) {
    const int before = Market::trade.results;
    Market::trade.TradeSend(TradeOperation::Gift, account, items, fmt::format("0:{}", silver));
    co_return co_await AwaitReply(Market::trade.results, before);
}

Steps GiveToMate(Autopilot& run, ZarnTradePeer mate) {
    co_await FreshBag();
    const std::optional<ZarnItem> item = SpareGear();
    const int items = BagCount();
    const std::int64_t silver = Market::trade.state->walletBac;
    Market::StartGift(mate.acc, mate.name, item ? item->id : 0, 10);
    co_await Seconds(1);
    co_await run.Shot("GF_02_GIFT_FORM");

    const Reply reply =
        co_await Give(std::to_string(mate.acc), item ? std::to_string(item->id) : "", 10);
    const bool expectsRefusal = ExpectedVerdict() == "deny";
    run.L("GF tang -> {} (mong doi {}) | {} | quy tac: {}", Word(reply),
          expectsRefusal ? "TU CHOI 72h" : "OK", MarketCounter::lastMessage,
          Market::trade.state->guildRule);
    run.failed = run.failed || reply != (expectsRefusal ? Reply::Refused : Reply::Ok);

    co_await FreshBag();
    Market::trade.TradeSend(TradeOperation::State);
    co_await Seconds(2);
    run.L("GF Bac {} -> {} (mong doi {}, khong phi) | so mon {} -> {}", silver,
          Market::trade.state->walletBac, expectsRefusal ? 0 : -10, items, BagCount());
    co_await run.Shot("GF_03_GIFT_DONE");
}

}  // namespace

Steps RunGift(Autopilot& run) {
    co_await Seconds(3);
    Market::Open(MarketTab::Trade);
    const bool hasMates = co_await AwaitAnswer(
        [] { return Market::trade.state && !Market::trade.state->clanMates.empty(); }, 15);
    if (!hasMates) {
        run.Abort("GF khong thay thanh vien bang");
    }
    const ZarnTradeState& state = *Market::trade.state;
    const ZarnTradePeer mate = state.clanMates.front();
    run.L("GF bang '{}' {} nguoi | tang cho {} #{} online={}", state.clanName,
          state.clanMates.size(), mate.name, mate.acc, Format::Bool(mate.on));
    co_await run.Shot("GF_01_CLAN_LOBBY");
    co_await GiveToMate(run, mate);

    const Reply reply = co_await Give(kOutsider, "", 1);
    run.L("GF tang nguoi ngoai bang -> {}",
          reply == Reply::Ok ? "OK (SAI!)"
                             : fmt::format("{}: {}", Word(reply), MarketCounter::lastMessage));
    run.failed = run.failed || reply != Reply::Refused;
}

}  // namespace Orvessa::Keepwright
