// A node's life: creation, activity, components, copying and destruction.

#include "engine/scene/node.hpp"

#include <algorithm>

#include "engine/scene/copy_map.hpp"
#include "engine/scene/world.hpp"

namespace Orvessa {

Handle<Node> Node::Create(std::string name, Handle<Node> parent) {
    std::unique_ptr<Node> node(new Node(std::move(name)));
    const Handle<Node> handle = node.get();
    // A parent that was destroyed throws here, rather than leave a stray root behind.
    node->parent_ = parent.Id() == 0 ? nullptr : &*parent;
    node->activeInHierarchy_ = !parent || parent->activeInHierarchy_;
    handle->Siblings().push_back(std::move(node));
    if (parent) {
        parent->Tell(&Component::OnChildrenChanged);
    }
    return handle;
}

void Node::SetActive(bool active) {
    activeSelf_ = active;
    RefreshActive();
}

void Node::SetLayer(int layer) {
    layer_ = Clamp(layer, 0, 31);
}

void Node::SetLayerOfTree(int layer) {
    SetLayer(layer);
    for (const auto& child : children_) {
        child->SetLayerOfTree(layer);
    }
}

/// All flags are settled before the first callback runs, since a callback may change the tree.
void Node::RefreshActive() {
    std::vector<Handle<Component>> changed;
    SpreadActive(changed);
    for (const Handle<Component>& component : changed) {
        if (component) {
            component->RefreshActive();
        }
    }
}

void Node::SpreadActive(std::vector<Handle<Component>>& changed) {
    const bool active = activeSelf_ && (!parent_ || parent_->activeInHierarchy_);
    if (active == activeInHierarchy_) {
        return;
    }
    activeInHierarchy_ = active;
    for (const auto& component : components_) {
        changed.emplace_back(component.get());
    }
    for (const auto& child : children_) {
        child->SpreadActive(changed);
    }
}

void Node::Tell(void (Component::*callback)()) const {
    for (std::size_t i = 0; i < components_.size(); ++i) {
        Component& component = *components_[i];
        if (component.created_ && !component.ending_) {
            Guarded([&] { (component.*callback)(); });
        }
    }
}

Component& Node::Adopt(std::unique_ptr<Component> component, Component::Callbacks callbacks) {
    if (!IsAlive()) {
        ThrowEmptyHandle(Id());
    }
    component->node_ = this;
    component->callbacks_ = callbacks;
    return *components_.emplace_back(std::move(component));
}

void Node::Release(Component& component) {
    const auto place = std::ranges::find(components_, &component, &std::unique_ptr<Component>::get);
    World::Get().Bury(std::move(*place));
    components_.erase(place);
}

Handle<Node> Node::Copy(Handle<Node> parent) const {
    // Built as a root, so that a node can be copied into its own subtree.
    CopyMap copies;
    const Handle<Node> copy = &CopyTree({}, copies);
    const std::vector<Handle<Component>> parts = copy->GetAllInTree<Component>(Inactive::Include);
    for (const Handle<Component>& part : parts) {
        part->Relink(copies);
    }
    copy->SetParent(parent);
    for (const Handle<Component>& part : parts) {
        if (part) {
            part->Create();
        }
    }
    return copy;
}

Node& Node::CopyTree(Handle<Node> parent, CopyMap& copies) const {
    Node& copy = *Create(name_, parent);
    copies.Add(*this, copy);
    copy.layer_ = layer_;
    copy.SetActive(activeSelf_);
    copy.SetLocalPose(localPosition_, localRotation_, localScale_);
    for (const auto& component : components_) {
        if (std::unique_ptr<Component> part = component->Copy()) {
            copies.Add(*component, copy.Adopt(std::move(part), component->callbacks_));
        }
    }
    for (const auto& child : children_) {
        child->CopyTree(&copy, copies);
    }
    return copy;
}

void Node::DestroyChildren() {
    for (const Handle<Node>& child : Children()) {
        if (child) {
            child->Destroy();
            child->SetActive(false);
        }
    }
}

void Node::DestroyNow() {
    if (ending_) {
        return;
    }
    ending_ = true;
    AnnounceEnd();
    // A callback may have destroyed an ancestor, and this node with it.
    if (!IsAlive()) {
        return;
    }
    const Handle<Node> parent = parent_;
    World::Get().Bury(Detach());
    Retire();
    if (parent) {
        parent->Tell(&Component::OnChildrenChanged);
    }
}

void Node::AnnounceEnd() {
    for (const Handle<Component>& component : GetAllInTree<Component>(Inactive::Include)) {
        // A callback may rescue a child by giving it another parent.
        if (component && component->node_->IsInside(this)) {
            component->AnnounceEnd();
        }
    }
}

void Node::Retire() {
    ending_ = true;
    for (std::size_t i = 0; i < components_.size(); ++i) {
        components_[i]->AnnounceEnd();
        components_[i]->Retire();
    }
    for (std::size_t i = 0; i < children_.size(); ++i) {
        children_[i]->Retire();
    }
    EndLife();
}

}  // namespace Orvessa
