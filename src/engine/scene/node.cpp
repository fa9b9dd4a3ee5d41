/*
 * Keeps the tree of nodes: who owns whom, what is active, and where things are. A parent, or the
 * world for a root, owns its nodes through unique pointers, and Detach and Siblings move that
 * ownership about. Callbacks may change the tree at nearly any point, so the code settles its own
 * state first, walks over copied lists of handles, and tests each handle again before use. Poses
 * are stored locally; a change marks the world matrices below it as stale, and they are computed
 * again on demand.
 */
#include "engine/scene/node.hpp"

#include <algorithm>
#include <stdexcept>

#include "engine/scene/copy_map.hpp"
#include "engine/scene/world.hpp"

namespace Orvessa {
// ---- Its life: creation, activity, components, copying and destruction

Handle<Node> Node::Create(std::string name, Handle<Node> parent) {
    std::unique_ptr<Node> node(new Node(std::move(name)));
    const Handle<Node> handle = node.get();
    // A parent that was destroyed throws here, rather than leave a stray root behind.
    node->parent_ = parent.Id() == 0 ? nullptr : &*parent;
    node->activeInHierarchy_ = !parent || parent->activeInHierarchy_;
    // Siblings goes by `parent_`, so that must be set before. The handle stays valid, since moving
    // the pointer does not move the node.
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
    // The nodes below depend on this flag alone, so an unchanged flag ends the walk. Switching off
    // a node under an inactive parent changes nothing further down.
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
    // Goes by index because a callback may add a component, and the growing vector would
    // invalidate iterators.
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
    // Leaves out Create, so that Copy can relink the handles of new parts before OnCreated runs.
    component->node_ = this;
    component->callbacks_ = callbacks;
    return *components_.emplace_back(std::move(component));
}

void Node::Release(Component& component) {
    const auto place = std::ranges::find(components_, &component, &std::unique_ptr<Component>::get);
    // The world takes ownership before the empty entry is erased, so the component can still be
    // running the method that destroys it.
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
    // The parts are not created yet, so this move sends them no callbacks. Each is tested again
    // below, as the OnCreated of one may destroy another.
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
        // A component whose Copy returns null is left out, and handles to it go on pointing at the
        // original.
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
            // Destroy waits for the end of the frame; this hides the child at once.
            child->SetActive(false);
        }
    }
}

void Node::DestroyNow() {
    if (ending_) {
        return;
    }
    // Set before the callbacks, so that a DestroyNow from one of them returns at once.
    ending_ = true;
    AnnounceEnd();
    // A callback may have destroyed an ancestor, and this node with it.
    if (!IsAlive()) {
        return;
    }
    const Handle<Node> parent = parent_;
    // Detach clears `parent_`, which is why the parent was saved above. Burying comes before
    // Retire, so that the node is out of the tree when its handles go dead, while its memory
    // remains.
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
        // Does nothing for those that AnnounceEnd has already reached; it catches components that
        // callbacks added since.
        components_[i]->AnnounceEnd();
        components_[i]->Retire();
    }
    for (std::size_t i = 0; i < children_.size(); ++i) {
        children_[i]->Retire();
    }
    EndLife();
}

// ---- Its place in the tree, and searches through that

namespace {

std::vector<Handle<Node>> HandlesOf(const std::vector<std::unique_ptr<Node>>& nodes) {
    std::vector<Handle<Node>> handles;
    handles.reserve(nodes.size());
    for (const auto& node : nodes) {
        handles.emplace_back(node.get());
    }
    return handles;
}

/// Follows a path whose first name must be that of `node`, trying every child that fits.
Handle<Node> Follow(Handle<Node> node, std::string_view path, Inactive inactive) {
    // For "a/b" the slash is at 1: this node must be called "a", and its children are tried with
    // "b". Without a slash the whole path is compared.
    const std::size_t slash = path.find('/');
    if (node->Name() != path.substr(0, slash) ||
        (inactive == Inactive::Skip && !node->ActiveInHierarchy())) {
        return {};
    }
    if (slash == std::string_view::npos) {
        return node;
    }
    for (int i = 0; i < node->ChildCount(); ++i) {
        if (const Handle<Node> found = Follow(node->Child(i), path.substr(slash + 1), inactive)) {
            return found;
        }
    }
    return {};
}

}  // namespace

std::vector<Handle<Node>> Node::Roots() {
    return HandlesOf(World::Get().Roots());
}

Handle<Node> Node::FindActive(std::string_view path) {
    for (const Handle<Node>& root : Roots()) {
        // The path may begin at any node, not just at a root: "b/c" also finds "a/b/c".
        for (const Handle<Node>& node : root->Tree(Inactive::Skip)) {
            if (const Handle<Node> found = Follow(node, path, Inactive::Skip)) {
                return found;
            }
        }
    }
    return {};
}

std::string Node::Path() const {
    return parent_ ? parent_->Path() + "/" + name_ : name_;
}

Handle<Node> Node::Root() const {
    return parent_ ? parent_->Root() : Self();
}

void Node::SetParent(Handle<Node> parent, Keep keep) {
    // An empty handle means the top level, while one whose object was destroyed throws here. Like
    // the check for cycles below, this comes before anything is changed.
    Node* const target = parent.Id() == 0 ? nullptr : &*parent;
    if (target == parent_ || !IsAlive()) {
        return;
    }
    if (target && target->IsInside(this)) {
        throw std::invalid_argument("'" + Path() + "' cannot be put inside itself");
    }

    // The old parent and the world pose must be read before Detach, after which they would no
    // longer come from the old place.
    const Handle<Node> oldParent = parent_;
    const Vec3 position = Position();
    const Quat rotation = Rotation();
    const Mat4 world = WorldMatrix();
    persistent_ = !target && IsKeptAcrossScenes();
    std::unique_ptr<Node> self = Detach();
    parent_ = target;
    Siblings().push_back(std::move(self));
    MarkWorldStale();

    if (keep == Keep::WorldPose) {
        const Mat4 toLocal = target ? InverseAffine(target->WorldMatrix()) : Mat4(1.0f);
        const Quat local = target ? Inverse(target->Rotation()) * rotation : rotation;
        // Taking the local turn off the relative matrix leaves the scale on its diagonal. An
        // unturned node of world scale 1 under a parent of scale 2 gets 0.5. What lies off the
        // diagonal is skew, which a local pose cannot hold, so it is dropped.
        const glm::mat3 unturned = glm::mat3_cast(Inverse(local)) * glm::mat3(toLocal * world);
        SetLocalPose(TransformPoint(toLocal, position), local,
                     {unturned[0].x, unturned[1].y, unturned[2].z});
    }

    for (const Handle<Node>& node : Tree()) {
        if (node) {
            node->Tell(&Component::OnParentChanged);
        }
    }
    RefreshActive();
    for (const Handle<Node>& changed : {oldParent, parent}) {
        if (changed) {
            changed->Tell(&Component::OnChildrenChanged);
        }
    }
}

bool Node::IsInside(Handle<Node> ancestor) const {
    // A node counts as inside itself, so SetParent also refuses a node as its own parent.
    return Id() == ancestor.Id() || (parent_ && parent_->IsInside(ancestor));
}

std::vector<Handle<Node>> Node::Children() const {
    return HandlesOf(children_);
}

std::vector<Handle<Node>> Node::Tree(Inactive inactive) const {
    std::vector<Handle<Node>> nodes;
    CollectTree(nodes, inactive);
    return nodes;
}

void Node::CollectTree(std::vector<Handle<Node>>& nodes, Inactive inactive) const {
    // The starting node is added even when it is inactive; the filter applies to its descendants.
    nodes.push_back(Self());
    for (const auto& child : children_) {
        if (child->Passes(inactive)) {
            child->CollectTree(nodes, inactive);
        }
    }
}

Handle<Node> Node::Find(std::string_view path) const {
    for (const auto& child : children_) {
        if (const Handle<Node> found = Follow(child.get(), path, Inactive::Include)) {
            return found;
        }
    }
    return {};
}

Handle<Node> Node::FindDeep(std::string_view name) const {
    for (const auto& child : children_) {
        // Goes depth first: with children "a" and "b", a "b" below "a" is found before the direct
        // child.
        if (const Handle<Node> found = child->name_ == name ? child.get() : child->FindDeep(name)) {
            return found;
        }
    }
    return {};
}

int Node::SiblingIndex() const {
    const Nodes& siblings = Siblings();
    const auto place = std::ranges::find(siblings, this, &std::unique_ptr<Node>::get);
    return static_cast<int>(place - siblings.begin());
}

void Node::SetSiblingIndex(int index) {
    index = Clamp(index, 0, Count(Siblings()) - 1);
    if (!IsAlive() || index == SiblingIndex()) {
        return;
    }
    Node* const parent = parent_;
    std::unique_ptr<Node> self = Detach();
    // Detach cleared this, and without it Siblings would give the roots. The index counts after
    // the removal: moving A to 2 in A, B, C leaves B, C and then gives B, C, A.
    parent_ = parent;
    Siblings().insert(Siblings().begin() + index, std::move(self));
    if (parent_) {
        parent_->Tell(&Component::OnChildrenChanged);
    }
}

Node::Nodes& Node::Siblings() const {
    return parent_ ? parent_->children_ : World::Get().Roots();
}

// The result owns this node, so the caller must put it somewhere before letting go. Marking
// matrices and telling the parent are left to the caller as well.
std::unique_ptr<Node> Node::Detach() {
    Nodes& siblings = Siblings();
    const auto place = siblings.begin() + SiblingIndex();
    std::unique_ptr<Node> self = std::move(*place);
    siblings.erase(place);
    parent_ = nullptr;
    return self;
}

// ---- Its pose. World matrices are worked out when they are asked for

void Node::SetLocalPosition(const Vec3& position) {
    localPosition_ = position;
    PoseChanged();
}

void Node::SetLocalRotation(const Quat& rotation) {
    localRotation_ = glm::normalize(rotation);
    PoseChanged();
}

void Node::SetLocalScale(const Vec3& scale) {
    localScale_ = scale;
    PoseChanged();
}

// Changes all three with a single call to the watcher. The rotation is stored as given, without
// the normalizing that SetLocalRotation does.
void Node::SetLocalPose(const Vec3& position, const Quat& rotation, const Vec3& scale) {
    localPosition_ = position;
    localRotation_ = rotation;
    localScale_ = scale;
    PoseChanged();
}

Quat Node::Rotation() const {
    return parent_ ? parent_->Rotation() * localRotation_ : localRotation_;
}

Vec3 Node::WorldScale() const {
    const Mat4& world = WorldMatrix();
    const glm::mat3 axes = glm::mat3_cast(Rotation());
    // Measures each matrix column along the node's own turned axis. Unlike a plain length, that
    // keeps the sign of a mirrored axis.
    return {Dot(axes[0], Vec3(world[0])), Dot(axes[1], Vec3(world[1])),
            Dot(axes[2], Vec3(world[2]))};
}

void Node::SetPosition(const Vec3& position) {
    SetLocalPosition(parent_ ? parent_->ToLocal(position) : position);
}

void Node::SetRotation(const Quat& rotation) {
    SetLocalRotation(parent_ ? Inverse(parent_->Rotation()) * rotation : rotation);
}

void Node::LookAt(const Vec3& target, const Vec3& up) {
    SetRotation(LookRotation(target - Position(), up));
}

Vec3 Node::ToLocal(const Vec3& worldPoint) const {
    // The offset is taken first: far from the origin, that keeps the digits that matter.
    return TransformVector(InverseAffine(WorldMatrix()), worldPoint - Position());
}

void Node::PoseChanged() {
    MarkWorldStale();
    // The matrix is already stale here, so the watcher reads the new pose. A move of an ancestor
    // does not come through here.
    if (poseWatcher_) {
        poseWatcher_->OnPoseChanged();
    }
}

void Node::MarkWorldStale() {
    // Stopping here relies on everything below a stale node being stale too. That holds because a
    // node's matrix is worked out from its parent's, which is refreshed first.
    if (worldStale_) {
        return;
    }
    worldStale_ = true;
    for (const auto& child : children_) {
        child->MarkWorldStale();
    }
}

void Node::RefreshWorldMatrix() const {
    worldMatrix_ = parent_ ? parent_->WorldMatrix() * LocalMatrix() : LocalMatrix();
    worldStale_ = false;
    ++poseVersion_;
}

}  // namespace Orvessa
