// Edits of a standard map that do not mind whether the key is there.
#pragma once

#include <utility>

namespace Orvessa::Keepwright::AStarPathfinding {

namespace DictionaryExtensions {

template <class Map>
void AddUpdate(Map& dictionary, const typename Map::key_type& key,
               typename Map::mapped_type value) {
    dictionary.insert_or_assign(key, std::move(value));
}

template <class Map>
void TryRemove(Map& dictionary, const typename Map::key_type& key) {
    dictionary.erase(key);
}

}  // namespace DictionaryExtensions

}  // namespace Orvessa::Keepwright::AStarPathfinding
