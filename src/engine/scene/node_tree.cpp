// A node's place in the tree, and searches through it.

#include <algorithm>
#include <stdexcept>

#include "engine/scene/node.hpp"
#include "engine/scene/world.hpp"

namespace Orvessa {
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
    // For "Canvas/Main" the slash is at 6: "Canvas" must match here and "Main" is left for the
    // children. Without a slash the whole path is the name.
    const std::size_t slash = path.find('/');
    if (node->Name() != path.substr(0, slash) ||
        (inactive == Inactive::Skip && !node->ActiveInHierarchy())) {
        return {};
    }
    if (slash == std::string_view::npos) {
        return node;
    }
    // A child that fits but leads nowhere does not end the search, so of two siblings with the
    // same name the second can still complete the path.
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
        // Every node is tried as a start, so the path need not begin at a root. `Tree` lists an
        // inactive root too; `Follow` turns it down.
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
    // Only the id 0 asks for a root. A handle with any other id is dereferenced, so a destroyed
    // parent is not mistaken for an empty one.
    Node* const target = parent.Id() == 0 ? nullptr : &*parent;
    if (target == parent_ || !IsAlive()) {
        return;
    }
    // `IsInside` also holds for the node itself. A loop of parents would make `Root` and `Path`
    // recurse without end.
    if (target && target->IsInside(this)) {
        throw std::invalid_argument("'" + Path() + "' cannot be put inside itself");
    }

    const Handle<Node> oldParent = parent_;
    const Vec3 position = Position();
    const Quat rotation = Rotation();
    const Mat4 world = WorldMatrix();
    // Only a root's flag counts. A child that becomes a root takes over the flag of its old root,
    // and a node that gets a parent drops its own. This must be read before `Detach` cuts the
    // link.
    persistent_ = !target && IsKeptAcrossScenes();
    std::unique_ptr<Node> self = Detach();
    // Set before `Siblings` is called, which picks the list by it. Until the push, `self` alone
    // owns the node.
    parent_ = target;
    Siblings().push_back(std::move(self));
    MarkWorldStale();

    if (keep == Keep::WorldPose) {
        const Mat4 toLocal = target ? InverseAffine(target->WorldMatrix()) : Mat4(1.0f);
        const Quat local = target ? Inverse(target->Rotation()) * rotation : rotation;
        // With the rotation taken out, the scale is left on the diagonal; shear beside it is
        // dropped. A world scale of 6 under a parent of scale 4 becomes 1.5.
        const glm::mat3 unturned = glm::mat3_cast(Inverse(local)) * glm::mat3(toLocal * world);
        SetLocalPose(TransformPoint(toLocal, position), local,
                     {unturned[0].x, unturned[1].y, unturned[2].z});
    }

    // The callbacks may destroy nodes, so this walks a snapshot of handles and tests each one.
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
    nodes.push_back(Self());
    for (const auto& child : children_) {
        // An inactive child is skipped with its whole branch, but the node the walk starts from is
        // listed untested.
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
        // A child's whole branch is searched before its next sibling, so a deep match under the
        // first child wins over the second child itself.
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
    // The last valid index is one less than the count: `SetAsLastSibling` among 3 passes 3, which
    // becomes 2.
    index = Clamp(index, 0, Count(Siblings()) - 1);
    if (!IsAlive() || index == SiblingIndex()) {
        return;
    }
    Node* const parent = parent_;
    std::unique_ptr<Node> self = Detach();
    parent_ = parent;
    // The index counts places after the removal: moving A to 2 in A B C D leaves B C D, then gives
    // B C A D.
    Siblings().insert(Siblings().begin() + index, std::move(self));
    if (parent_) {
        parent_->Tell(&Component::OnChildrenChanged);
    }
}

Node::Nodes& Node::Siblings() const {
    return parent_ ? parent_->children_ : World::Get().Roots();
}

// Hands over ownership: the caller must put the result into a list, or the node is deleted with
// it. `parent_` is cleared last, since the lookups above need it.
std::unique_ptr<Node> Node::Detach() {
    Nodes& siblings = Siblings();
    const auto place = siblings.begin() + SiblingIndex();
    std::unique_ptr<Node> self = std::move(*place);
    siblings.erase(place);
    parent_ = nullptr;
    return self;
}

}  // namespace Orvessa
