/*
 * Keeps the entries in a linked list, which holds their order, and a hash index that leads from
 * each key to its place in that list. Both must hold the same keys, so adding and erasing change
 * the two together. Places in a `std::list` survive insertion, moving and swapping, so those need
 * no new index; a copied list has places of its own, so copying builds one.
 */
#pragma once

#include <functional>
#include <list>
#include <unordered_map>
#include <utility>

namespace Orvessa {

/// A map that is walked in the order in which its keys were first put in. References to values
/// stay valid until their key is erased.
template <class Key, class Value, class Hash = std::hash<Key>>
class OrderedMap {
public:
    using Entry = std::pair<const Key, Value>;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<Entry> entries) : entries_(entries) { Reindex(); }
    OrderedMap(const OrderedMap& other) : entries_(other.entries_) { Reindex(); }
    OrderedMap(OrderedMap&&) noexcept = default;
    // Takes its argument by value, so one operator serves copying and moving, and assigning a map
    // to itself is harmless. The old contents go with the parameter.
    OrderedMap& operator=(OrderedMap other) noexcept {
        entries_.swap(other.entries_);
        index_.swap(other.index_);
        return *this;
    }

    /// Adds a default value at the end when the key is new.
    Value& operator[](const Key& key) {
        const auto [place, isNew] = index_.try_emplace(key);
        if (isNew) {
            place->second = entries_.emplace(entries_.end(), key, Value());
        }
        return place->second->second;
    }

    /// Null when the key is absent.
    Value* Find(const Key& key) { return Lookup(key); }
    const Value* Find(const Key& key) const { return Lookup(key); }
    bool Contains(const Key& key) const { return index_.contains(key); }

    Value ValueOr(const Key& key, Value fallback = Value()) const {
        const Value* value = Find(key);
        return value ? *value : std::move(fallback);
    }

    bool Erase(const Key& key) {
        const auto place = index_.find(key);
        if (place == index_.end()) {
            return false;
        }
        // The index is erased by place and not by key, since `key` may refer to the entry that has
        // just been destroyed.
        entries_.erase(place->second);
        index_.erase(place);
        return true;
    }

    void Clear() { *this = OrderedMap(); }

    std::size_t size() const { return entries_.size(); }
    bool empty() const { return entries_.empty(); }
    auto begin() { return entries_.begin(); }
    auto end() { return entries_.end(); }
    auto begin() const { return entries_.begin(); }
    auto end() const { return entries_.end(); }

private:
    // Const, yet gives a changeable value, because the index stores plain iterators. The const
    // `Find` adds the const again.
    Value* Lookup(const Key& key) const {
        const auto place = index_.find(key);
        return place == index_.end() ? nullptr : &place->second->second;
    }

    // Expects an empty index. Of equal keys the first entry stays and later ones are dropped: {a,
    // 1}, {b, 2}, {a, 3} becomes a = 1, b = 2.
    void Reindex() {
        for (auto entry = entries_.begin(); entry != entries_.end();) {
            const bool isNew = index_.emplace(entry->first, entry).second;
            entry = isNew ? std::next(entry) : entries_.erase(entry);
        }
    }

    std::list<Entry> entries_;
    std::unordered_map<Key, typename std::list<Entry>::iterator, Hash> index_;
};

}  // namespace Orvessa
