// How one topic lets others take part in its work.
#pragma once

#include <functional>
#include <vector>

namespace Orvessa::Keepwright::Server {

/// Called in the order of adding. Unlike a `Signal` it lets an exception through, so that the
/// whole transaction is rolled back when one listener fails.
template <class... Args>
class Listeners {
public:
    void Add(std::function<void(Args...)> listener) { listeners_.push_back(std::move(listener)); }

    void Raise(Args... args) const {
        for (const auto& listener : listeners_) {
            listener(args...);
        }
    }

private:
    std::vector<std::function<void(Args...)>> listeners_;
};

}  // namespace Orvessa::Keepwright::Server
