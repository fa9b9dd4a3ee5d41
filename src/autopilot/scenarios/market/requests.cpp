#include "autopilot/scenarios/market/requests.hpp"

#include "autopilot/steps/answers.hpp"
#include "autopilot/steps/bag.hpp"
#include "data/item_rules.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {

StepsOf<Reply> AwaitReply(const int& results, int before) {
    if (!co_await AwaitAnswer([&results, before] { return results != before; }, kReplyLimit)) {
        co_return Reply::None;
    }
    co_return MarketCounter::lastOk ? Reply::Ok : Reply::Refused;
}

const char* Word(Reply reply) {
    constexpr const char* kWords[] = {"KHONG TRA LOI", "TU CHOI", "OK"};
    return kWords[static_cast<int>(reply)];
}

std::optional<ZarnItem> SpareGear() {
    return InvFind([](const ZarnItem& item) {
        return !item.equipped && item.kind == "equip" && item.key != kRouteChangeKey;
    });
}

int BagCount() {
    const auto state = Autopilot::S();
    return state ? Count(state->items) : 0;
}

Steps FreshBag() {
    const NewerState answered;
    ZARN_SliceClient::RequestState();
    co_await AwaitAnswer(answered, kReplyLimit);
}

}  // namespace Orvessa::Keepwright
