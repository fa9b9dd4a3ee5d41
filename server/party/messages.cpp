#include "server/party/messages.hpp"

#include <fmt/format.h>

#include "net/wire/message.hpp"
#include "server/hero/state.hpp"
#include "server/rooms/chest_match.hpp"

namespace Orvessa::Keepwright::Server {

void SendNotice(Realm& realm, AccountId account, std::string_view text) {
    realm.peers.Push(account, MakeMessage(RequestsID::PARTY, PartyAnswer::NOTICE, text));
}

void TellWhoeverLeft(Realm& realm, AccountId account, std::string_view event,
                     std::string_view outcome) {
    KeepForReturn(
        realm, account,
        fmt::format("{}: {}. Vắng mặt lúc kết thúc nên không có thưởng.", event, outcome));
    realm.State<MatchEvents>().missed.Raise(realm, account);
}

void SendMatchFound(Realm& realm, AccountId account, std::string_view roomKey) {
    realm.peers.Push(account, MakeMessage(RequestsID::PARTY, PartyAnswer::MATCH_FOUND, roomKey));
}

}  // namespace Orvessa::Keepwright::Server
