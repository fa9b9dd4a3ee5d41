// Looking something up, where it may be missing.
#pragma once

#include <algorithm>
#include <functional>
#include <iterator>
#include <type_traits>

namespace Orvessa {

/// The first entry whose `field` has that value; null without one.
template <class List, class Value, class Field = std::identity>
auto* FindIn(List& list, const Value& value, Field field = {}) {
    const auto found = std::ranges::find(list, value, field);
    return found == std::end(list) ? nullptr : &*found;
}

/// The first entry that passes the test; null without one.
template <class List, class Test>
auto* FindWhere(List& list, Test test) {
    const auto found = std::ranges::find_if(list, test);
    return found == std::end(list) ? nullptr : &*found;
}

/// The first entry whose `id` is that one; null without one.
template <class List, class Id>
auto* FindById(List& list, const Id& id) {
    return FindWhere(list, [&](const auto& entry) { return entry.id == id; });
}

/// An entry has that value, or one whose `field` does.
template <class List, class Value, class Field = std::identity>
bool Includes(const List& list, const Value& value, Field field = {}) {
    return std::ranges::find(list, value, field) != std::end(list);
}

/// What a map has for the key, or else `fallback`.
template <class Map, class Key>
typename Map::mapped_type ValueOr(const Map& map, const Key& key,
                                  const std::type_identity_t<typename Map::mapped_type>& fallback) {
    const auto found = map.find(key);
    return found == map.end() ? fallback : found->second;
}

}  // namespace Orvessa
