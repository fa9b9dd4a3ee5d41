// Orders that must not be sent twice.
#pragma once

#include "net/sender.hpp"
#include "session/slice_client.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {

/// For an order that counts once. Repeated before its answer, it would be charged again, or undo
/// the first; or it would be refused, and the player would read that instead of what he has got.
/// Whoever reads the answer tells `ZARN_SliceClient::lock` that it has come.
inline bool MayOrder(RequestsID request) {
    const bool may = ZARN_SliceClient::lock.Take(OrderId{request});
    if (!may) {
        Toast("Máy chủ chưa trả lời.");
    }
    return may;
}

template <class... Fields>
bool SendOnce(RequestsID request, const Fields&... fields) {
    const bool may = MayOrder(request);
    if (may) {
        SendRequest(request, fields...);
    }
    return may;
}

}  // namespace Orvessa::Keepwright
