#pragma once

#include <functional>

namespace Orvessa::Keepwright {

/// Runs `body` for `first` up to but not including `end`, on several threads and in any order.
/// It returns when all are done, and passes on an exception that one of them threw.
void ParFor(int first, int end, const std::function<void(int)>& body);

}  // namespace Orvessa::Keepwright
