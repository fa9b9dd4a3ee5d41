// What a search for a town to raid has cost, for as long as it may have been in vain.
#pragma once

#include <optional>
#include <string_view>

#include "server/frame/request.hpp"

namespace Orvessa::Keepwright::Server {

/// Keeps the player's paid search in place of his last one, until its raid is settled.
void NoteSearch(const Request& request, AccountId town, int gold);
/// The town of his last search, if its answer may never have reached him: it was paid over another
/// connection, shortly ago. Its gold goes back, as far as the sign-in has not seen to that.
std::optional<AccountId> TakeBackLostSearch(const Request& request);
/// Its raid may not start, so the player gets his gold back. Gives the words that tell him so.
std::string RefundSearch(Realm& realm, AccountId player);

/// False when the search's gold has gone back: another device of the player's has signed in.
bool BeginPaidRaid(Realm& realm, AccountId player);
void ForgetSearch(Realm& realm, AccountId player);

void InstallSearches(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
