#pragma once

#include <optional>

#include "session/events.hpp"

namespace Orvessa::Keepwright {

/// What the game remembers of the account that is signed in. It is an optional, empty before the
/// first value, which empties itself when another account signs in.
///
///     static inline OfAccount<ZarnTowerState> st;
template <class Value>
class OfAccount : public std::optional<Value> {
public:
    OfAccount() {
        SessionEvents::accountChanged.Connect(&subscriber_, [this] { this->reset(); });
    }
    OfAccount(const OfAccount&) = delete;
    OfAccount& operator=(const OfAccount&) = delete;

    using std::optional<Value>::operator=;

private:
    Subscriber subscriber_;
};

}  // namespace Orvessa::Keepwright
