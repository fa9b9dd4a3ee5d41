// Two clients swap silver, and one of them an item.
#include "autopilot/scenarios/market/phases.hpp"
#include "autopilot/scenarios/market/requests.hpp"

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
    if (inviter && State().countdown > 1) {
        co_await ConfirmTooSoon(run);
    }
    co_await run.Shot("TR_" + side + "_03_COUNTDOWN");
    co_await AwaitAnswer(
        [] { return Market::trade.Status() != "open" || State().countdown <= 0.05f; }, 15);
    Market::trade.TradeSend(TradeOperation::Confirm);
    co_await AwaitStatus("", 20);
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

}  // namespace Orvessa::Keepwright
