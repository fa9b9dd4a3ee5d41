#include "server/party/messages.hpp"

#include "net/wire/message.hpp"

namespace Orvessa::Keepwright::Server {

void SendNotice(Realm& realm, AccountId account, std::string_view text) {
    realm.peers.Push(account, MakeMessage(RequestsID::PARTY, PartyAnswer::NOTICE, text));
}

void SendMatchFound(Realm& realm, AccountId account, std::string_view roomKey) {
    realm.peers.Push(account, MakeMessage(RequestsID::PARTY, PartyAnswer::MATCH_FOUND, roomKey));
}

}  // namespace Orvessa::Keepwright::Server
