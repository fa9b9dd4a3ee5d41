// A player's mailbox, with one conversation open or none.
#pragma once

#include "data/market/mail_state.hpp"
#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// `partner` 0 opens none.
ZarnPmState MailboxFor(Realm& realm, AccountId player, AccountId partner);

}  // namespace Orvessa::Keepwright::Server
