/*
 * Keeps one table from answer id to reader, built on first use with the features' ids already
 * marked. Claim fills in marked ids only, On sets any id, and Route looks an id up and runs its
 * reader.
 */
#include "session/router.hpp"

#include <map>
#include <stdexcept>

#include <fmt/format.h>

namespace Orvessa::Keepwright::AnswerRouter {
namespace {

struct Entry {
    Reader reader;
    bool isFeatures = false;
};

std::map<RequestsID, Entry>& Entries() {
    using enum RequestsID;
    static std::map<RequestsID, Entry> entries = [] {
        std::map<RequestsID, Entry> unclaimed;
        for (const RequestsID id :
             {ROOM_SNAP, ROOM_PING, ROOM_JOINED, PARTY, TCHAT,     BANDIT,  BAOCAC,   TROOPLAB,
              DAILY,     MARKET,    TRADE,       RAO,   PM,        ACCOUNT, GUILDWAR, VERSION,
              REDEEM,    TREE,      FORGE,       TOWER, TIENTRANG, FRIENDS}) {
            unclaimed[id].isFeatures = true;
        }
        return unclaimed;
    }();
    return entries;
}

}  // namespace

void Claim(RequestsID id, Reader reader) {
    const auto found = Entries().find(id);
    // Looked up with find rather than [], so that a refused id leaves no entry behind.
    if (found == Entries().end() || !found->second.isFeatures) {
        throw std::logic_error(fmt::format("answer {} is not a feature's", static_cast<int>(id)));
    }
    found->second.reader = std::move(reader);
}

void On(RequestsID id, Reader reader) {
    // Adds a new id or replaces its earlier reader; a feature's mark stays as it was.
    Entries()[id].reader = std::move(reader);
}

bool Route(RequestsID id, Packet& packet) {
    const auto found = Entries().find(id);
    if (found == Entries().end()) {
        return false;
    }
    // A marked id without a claim holds an empty function, and calling that would throw.
    if (found->second.reader) {
        found->second.reader(packet);
    }
    return true;
}

}  // namespace Orvessa::Keepwright::AnswerRouter
