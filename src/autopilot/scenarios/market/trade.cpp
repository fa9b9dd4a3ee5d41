// Two clients swap silver, and one of them an item.
#include "autopilot/scenarios/market/phases.hpp"
#include "autopilot/scenarios/market/requests.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

using Market = ZARN_Market;

const ZarnTradeState& State() {
    return *Market::trade.state;
}

bool BothLocked() {
    return State().myLocked && State().theirLocked;
}

/// The phases wait on the other client, so these limits are long.
StepsOf<bool> AwaitStatus(std::string status, float limit) {
    return AwaitAnswer([status] { return Market::trade.Status() == status; }, limit);
}

Steps Invite(Autopilot& run) {
    const bool somebody =
        co_await AwaitAnswer([] { return Market::trade.state && !State().online.empty(); }, 60);
    if (!somebody) {
        run.Abort("TR khong co ai online");
    }
    const ZarnTradePeer peer = State().online.front();
    run.L("TR moi {} #{}", peer.name, peer.acc);
    co_await run.Shot("TR_A_01_LOBBY");
    Market::trade.TradeSend(TradeOperation::Invite, std::to_string(peer.acc));
    co_await AwaitStatus("open", 90);
}

Steps AcceptInvitation(Autopilot& run) {
    if (!co_await AwaitStatus("incoming", 90)) {
        run.Abort("TR khong nhan duoc loi moi");
    }
    co_await run.Shot("TR_B_01_INCOMING");
    run.L("TR {} moi -> CHAP NHAN", State().partner);
    Market::trade.TradeSend(TradeOperation::Accept);
    co_await AwaitStatus("open", 20);
}

Steps PutUpOffer(Autopilot& run, bool inviter) {
    std::string items;
    if (const auto gear = inviter ? SpareGear() : std::nullopt) {
        run.L("TR dua {} ma {}", gear->name, gear->serial);
        items = std::to_string(gear->id);
    }
    Market::trade.TradeSend(TradeOperation::Offer, items, "0", inviter ? "5" : "3");
    // Whoever locks before the other has put his offer up would be unlocked by it.
    co_await AwaitAnswer([] { return State().myBac > 0 && State().theirBac > 0; }, 30);
}

/// The server must refuse to confirm while the countdown runs.
Steps ConfirmTooSoon(Autopilot& run) {
    const int before = Market::trade.results;
    Market::trade.TradeSend(TradeOperation::Confirm);
    const Reply reply = co_await AwaitReply(Market::trade.results, before);
    run.L("TR xac nhan som -> {}", reply == Reply::Refused
                                       ? "TU CHOI: " + MarketCounter::lastMessage
                                   : reply == Reply::Ok ? "OK (SAI!)"
                                                        : "khong tra loi");
    run.failed = run.failed || reply != Reply::Refused;
}

Steps LockAndConfirm(Autopilot& run, std::string side, bool inviter) {
    Market::trade.TradeSend(TradeOperation::Lock, "1");
    co_await AwaitAnswer(BothLocked, 30);
    run.L("TR khoa ca hai: {} dem nguoc {}", Format::Bool(BothLocked()),
          Format::Number(State().countdown));
    co_await Seconds(1);
    co_await run.Shot("TR_" + side + "_03_COUNTDOWN");
    if (inviter && State().countdown > 1) {
        co_await ConfirmTooSoon(run);
    }
    co_await AwaitAnswer(
        [] { return Market::trade.Status() != "open" || State().countdown <= 0.05f; }, 15);
    Market::trade.TradeSend(TradeOperation::Confirm);
    co_await AwaitStatus("", 20);
}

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
    run.L("GF Bac {} -> {} (mong doi -10, khong phi) | so mon {} -> {}", silver,
          Market::trade.state->walletBac, items, BagCount());
    co_await run.Shot("GF_03_GIFT_DONE");
}

}  // namespace

Steps RunTrade(Autopilot& run) {
    co_await Seconds(3);
    const bool inviter = run.phase == "trade_a";
    const std::string side = inviter ? "A" : "B";
    Market::Open(MarketTab::Trade);
    co_await (inviter ? Invite(run) : AcceptInvitation(run));
    if (Market::trade.Status() != "open") {
        run.Abort("TR phien khong mo");
    }

    co_await FreshBag();
    const std::int64_t silver = State().walletBac;
    const int items = BagCount();
    co_await PutUpOffer(run, inviter);
    co_await run.Shot("TR_" + side + "_02_OFFER");
    co_await LockAndConfirm(run, side, inviter);

    run.L("TR ket thuc: trang thai '{}' | {}", Market::trade.Status(), MarketCounter::lastMessage);
    co_await FreshBag();
    co_await Seconds(1);
    run.L("TR Bac {} -> {} | so mon {} -> {}", silver, State().walletBac, items, BagCount());
    if (BagCount() == items) {
        run.Fail("TR SO MON KHONG DOI");
    }
    co_await run.Shot("TR_" + side + "_04_DONE");
}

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
