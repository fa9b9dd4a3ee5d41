// The players whose chat lines this player does not want to see.
#pragma once

#include <cstdint>

/// One list for each account, in the preferences of this device. The server knows nothing of it.
namespace Orvessa::Keepwright::ZarnChatBlock {

/// For good. It also hides the sender's lines that are on show. Nobody blocks themselves.
void Block(std::int64_t accountID);
bool IsBlocked(std::int64_t accountID);

}  // namespace Orvessa::Keepwright::ZarnChatBlock
