#pragma once

#include <functional>

#include "net/wire/packet.hpp"

/// The answers that a feature reads by itself: the room's (132, 133, 136, 138, 140), 116,
/// 118 to 129, 142 to 144 and 146. Those that the session reads are in `Answers`.
namespace Orvessa::Keepwright::AnswerRouter {

/// Gets the packet just after its id. An exception is logged and drops the packet.
using Reader = std::function<void(Packet&)>;

/// Call it in the feature's `Install`. Throws for an id that is not a feature's to read.
void Claim(RequestsID id, Reader reader);

/// True for a feature's id, whether or not anybody has claimed it.
bool Route(RequestsID id, Packet& packet);

}  // namespace Orvessa::Keepwright::AnswerRouter
