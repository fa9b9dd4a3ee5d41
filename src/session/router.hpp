#pragma once

#include <functional>

#include "net/wire/packet.hpp"

/// The one map from an answer's id to its reader. A feature claims what it reads by itself: the
/// room's (132, 133, 136, 138, 140), 116, 118 to 129, 142 to 144 and 146. The session reads all
/// others, mostly into the signals of `Answers`.
namespace Orvessa::Keepwright::AnswerRouter {

/// Gets the packet just after its id. An exception is logged and drops the packet.
using Reader = std::function<void(Packet&)>;

/// Call it in the feature's `Install`. Throws for an id that is not a feature's to read.
void Claim(RequestsID id, Reader reader);

/// For the session's own readers.
void On(RequestsID id, Reader reader);

/// False when nobody reads that id. A feature's id counts as read even while no feature claims it.
bool Route(RequestsID id, Packet& packet);

}  // namespace Orvessa::Keepwright::AnswerRouter
