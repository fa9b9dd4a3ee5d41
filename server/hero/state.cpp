#include "server/hero/state.hpp"

#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {

ZarnState StateOf(Realm& realm, AccountId account) {
    ZarnState state;
    realm.State<StateEvents>().describing.Raise(LoadTown(realm, account), state);
    return state;
}

void AnswerWithState(Request& request, std::string_view message) {
    ZarnState state = StateOf(request.realm, request.account);
    state.message = message;
    request.Send(MakeMessage(RequestsID::STATE, state));
}

void InstallHeroState(Realm& realm) {
    realm.router.On(RequestsID::STATE, [](Request& request) { AnswerWithState(request); });
}

}  // namespace Orvessa::Keepwright::Server
