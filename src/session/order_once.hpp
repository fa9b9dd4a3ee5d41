// Orders that must not be sent twice.
#pragma once

#include "net/sender.hpp"
#include "session/slice_client.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {

/// For an order that counts once. Repeated before its answer, it would be charged again, or undo
/// the first; or it would be refused, and the player would read that instead of what he has got.
/// The answer's reader tells `ZARN_SliceClient::lock` that it has come.
template <class... Fields>
bool SendOnce(RequestsID request, const Fields&... fields) {
    if (!ZARN_SliceClient::lock.Take(OrderId{request})) {
        Toast("Máy chủ chưa trả lời.");
        return false;
    }
    SendRequest(request, fields...);
    return true;
}

}  // namespace Orvessa::Keepwright
