// The dice of drops and chests.
#pragma once

#include "core/numbers.hpp"
#include "core/random.hpp"
#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// One stream for each server. A test assigns to it to seed it.
inline Random& LuckOf(Realm& realm) {
    struct Luck {
        std::optional<Random> stream;
    };
    std::optional<Random>& stream = realm.State<Luck>().stream;
    if (!stream) {
        stream.emplace(static_cast<std::uint64_t>(realm.clock.Now().ticks));
    }
    return *stream;
}

/// Any entry of a list that has some.
template <class List>
const auto& PickFrom(Realm& realm, const List& list) {
    return list.at(LuckOf(realm).Range(0, Count(list)));
}

}  // namespace Orvessa::Keepwright::Server
