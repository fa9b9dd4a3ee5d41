#pragma once

#include "net/sender.hpp"
#include "net/wire/message.hpp"

namespace Orvessa::Keepwright {

/// Sends a request of these fields, each written as its C++ type says (see `MakeMessage`).
template <class... Fields>
void SendRequest(RequestsID id, const Fields&... fields) {
    Sender::TCP_Send(MakeMessage(id, fields...));
}

}  // namespace Orvessa::Keepwright
