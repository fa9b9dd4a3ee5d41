#include "session/router.hpp"

#include <map>
#include <stdexcept>

#include <fmt/format.h>

namespace Orvessa::Keepwright::AnswerRouter {
namespace {

std::map<RequestsID, Reader>& Readers() {
    using enum RequestsID;
    static std::map<RequestsID, Reader> readers = [] {
        std::map<RequestsID, Reader> unclaimed;
        for (const RequestsID id :
             {ROOM_SNAP, ROOM_PING, ROOM_JOINED, PARTY, TCHAT,     BANDIT,  BAOCAC,   TROOPLAB,
              DAILY,     MARKET,    TRADE,       RAO,   PM,        ACCOUNT, GUILDWAR, VERSION,
              REDEEM,    TREE,      FORGE,       TOWER, TIENTRANG, FRIENDS}) {
            unclaimed[id] = nullptr;
        }
        return unclaimed;
    }();
    return readers;
}

}  // namespace

void Claim(RequestsID id, Reader reader) {
    const auto found = Readers().find(id);
    if (found == Readers().end()) {
        throw std::logic_error(fmt::format("answer {} is not a feature's", static_cast<int>(id)));
    }
    found->second = std::move(reader);
}

bool Route(RequestsID id, Packet& packet) {
    const auto found = Readers().find(id);
    if (found == Readers().end()) {
        return false;
    }
    if (found->second) {
        found->second(packet);
    }
    return true;
}

}  // namespace Orvessa::Keepwright::AnswerRouter
