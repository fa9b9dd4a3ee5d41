// The state record of the hero layer, which also answers most of that layer's requests.
#pragma once

#include <string_view>

#include "data/hero_state.hpp"
#include "server/frame/request.hpp"
#include "server/town/town.hpp"

namespace Orvessa::Keepwright::Server {

/// Found at `realm.State<StateEvents>()`.
struct StateEvents {
    /// Each topic fills in its own fields, for the town's owner.
    Listeners<const Town&, ZarnState&> describing;
};

ZarnState StateOf(Realm& realm, AccountId account);

/// Sends the sender's state, with a code or words on how the request went; without any, with the
/// hero's news.
void AnswerWithState(Request& request, std::string_view message = "");

/// Sends the state, with the hero's news, to a player who did not ask for it.
void PushState(Realm& realm, AccountId account);

/// Adds a line to what the player has missed. The next state that tells of no request brings it.
void AddNews(Realm& realm, AccountId account, std::string_view line);

/// Tells the player now, together with all that he has missed, or else when he returns.
void TellWithState(Realm& realm, AccountId account, std::string_view words);

}  // namespace Orvessa::Keepwright::Server
