// The state record of the hero layer, which also answers most of that layer's requests.
#pragma once

#include <string>
#include <string_view>
#include <vector>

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

/// One line, in place of any other, which the next state that tells of no request brings.
void SetNews(Realm& realm, AccountId account, std::string_view line);

/// Tells the player now, or else when he returns.
void TellWithState(Realm& realm, AccountId account, std::string_view words);

/// Keeps how a match or a fight ended without the player, with what it brought him. He reads it at
/// home, in a notice that stays until he closes it.
void KeepForReturn(Realm& realm, AccountId account, std::string line);
/// All that was kept, for that notice.
std::vector<std::string> TakeMissed(Realm& realm, AccountId account);

}  // namespace Orvessa::Keepwright::Server
