#pragma once

#include <unordered_map>

#include "engine/scene/handle.hpp"

namespace Orvessa {

/// Which object of a copied subtree became which.
class CopyMap {
public:
    void Add(const Object& original, Object& copy) { copies_.emplace(original.Id(), &copy); }

    /// Points a handle at the copy of its object. One that leads out of the subtree stays.
    template <class T>
    void Relink(Handle<T>& handle) const {
        if (const auto copy = copies_.find(handle.Id()); copy != copies_.end()) {
            handle = dynamic_cast<T*>(copy->second);
        }
    }

private:
    std::unordered_map<InstanceId, Object*> copies_;
};

}  // namespace Orvessa
