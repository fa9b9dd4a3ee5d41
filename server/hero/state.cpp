/*
 * Assembles the hero layer's state record from its listeners and sends it, either as the answer to
 * a request or unasked to a player who is online. The hero holds two kinds of message for its
 * player: one line of news, which goes out with a state, and a short list of missed lines, which
 * TakeMissed hands over. Both are copied out before the stored ones are cleared.
 */
#include "server/hero/state.hpp"

#include "server/hero/hero.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// Older towns hold a line for each thing that their player has ever missed.
std::string TakeNews(Realm& realm, AccountId account) {
    const std::string news = LoadHero(realm, account).news;
    if (!news.empty()) {
        EditHero(realm, account, [](Hero& hero) { hero.news.clear(); });
    }
    // Without a line break rfind gives npos, and npos + 1 wraps to 0, so the whole text returns;
    // of two lines, the second does.
    return news.substr(news.rfind('\n') + 1);
}

}  // namespace

ZarnState StateOf(Realm& realm, AccountId account) {
    ZarnState state;
    realm.State<StateEvents>().describing.Raise(LoadTown(realm, account), state);
    return state;
}

void AnswerWithState(Request& request, std::string_view message) {
    ZarnState state = StateOf(request.realm, request.account);
    // Words about the request leave the news stored for a later state.
    state.message = message.empty() ? TakeNews(request.realm, request.account) : message;
    state.answers = static_cast<int>(request.id);
    request.Send(MakeMessage(RequestsID::STATE, state));
}

void PushState(Realm& realm, AccountId account) {
    if (realm.peers.IsOnline(account)) {
        ZarnState state = StateOf(realm, account);
        state.message = TakeNews(realm, account);
        realm.peers.Push(account, MakeMessage(RequestsID::STATE, state));
    }
}

void SetNews(Realm& realm, AccountId account, std::string_view line) {
    EditHero(realm, account, [line](Hero& hero) { hero.news = line; });
}

void TellWithState(Realm& realm, AccountId account, std::string_view words) {
    // Stored first, so that the push finds it; with the player offline it stays with the hero.
    SetNews(realm, account, words);
    PushState(realm, account);
}

void KeepForReturn(Realm& realm, AccountId account, std::string line) {
    constexpr std::size_t kMostLines = 8;  // that fit the notice
    EditHero(realm, account, [&](Hero& hero) {
        hero.missed.push_back(std::move(line));
        // Each call adds one line, so dropping one is enough: a ninth pushes out the oldest.
        if (hero.missed.size() > kMostLines) {
            hero.missed.erase(hero.missed.begin());
        }
    });
}

std::vector<std::string> TakeMissed(Realm& realm, AccountId account) {
    std::vector<std::string> missed = LoadHero(realm, account).missed;
    if (!missed.empty()) {
        EditHero(realm, account, [](Hero& hero) { hero.missed.clear(); });
    }
    return missed;
}

}  // namespace Orvessa::Keepwright::Server
