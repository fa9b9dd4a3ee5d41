#include "server/hero/state.hpp"

#include "server/hero/hero.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

std::string TakeNews(Realm& realm, AccountId account) {
    std::string news = LoadHero(realm, account).news;
    if (!news.empty()) {
        EditHero(realm, account, [](Hero& hero) { hero.news.clear(); });
    }
    return news;
}

}  // namespace

ZarnState StateOf(Realm& realm, AccountId account) {
    ZarnState state;
    realm.State<StateEvents>().describing.Raise(LoadTown(realm, account), state);
    return state;
}

void AnswerWithState(Request& request, std::string_view message) {
    ZarnState state = StateOf(request.realm, request.account);
    state.message = message.empty() ? TakeNews(request.realm, request.account) : message;
    request.Send(MakeMessage(RequestsID::STATE, state));
}

void PushState(Realm& realm, AccountId account) {
    if (realm.peers.IsOnline(account)) {
        ZarnState state = StateOf(realm, account);
        state.message = TakeNews(realm, account);
        realm.peers.Push(account, MakeMessage(RequestsID::STATE, state));
    }
}

void AddNews(Realm& realm, AccountId account, std::string_view line) {
    EditHero(realm, account, [line](Hero& hero) {
        hero.news += hero.news.empty() ? "" : "\n";
        hero.news += line;
    });
}

void TellWithState(Realm& realm, AccountId account, std::string_view words) {
    AddNews(realm, account, words);
    PushState(realm, account);
}

}  // namespace Orvessa::Keepwright::Server
