#pragma once

#include <vector>

#include "engine/scene/node.hpp"

namespace Orvessa {

/// The components whose class passes a test, in creation order. The test is asked once a class.
std::vector<Handle<Component>> FindComponents(bool (*isWanted)(const Component&),
                                              Inactive inactive);

/// Every component that is a `T`, in creation order. It costs by their number, not the scene's.
template <class T>
std::vector<Handle<T>> FindAll(Inactive inactive = Inactive::Skip) {
    const auto isWanted = [](const Component& c) { return dynamic_cast<const T*>(&c) != nullptr; };
    std::vector<Handle<T>> found;
    for (const Handle<Component>& component : FindComponents(isWanted, inactive)) {
        found.emplace_back(static_cast<T*>(component.Get()));
    }
    return found;
}

template <class T>
Handle<T> FindFirst(Inactive inactive = Inactive::Skip) {
    const std::vector<Handle<T>> found = FindAll<T>(inactive);
    return found.empty() ? Handle<T>() : found.front();
}

/// A feature's single instance: a root node of that name, which outlives scene changes.
template <class T, class... Args>
Handle<T> CreatePersistent(std::string name, Args&&... args) {
    const Handle<Node> node = Node::Create(std::move(name));
    node->KeepAcrossScenes();
    return node->Add<T>(std::forward<Args>(args)...);
}

}  // namespace Orvessa
