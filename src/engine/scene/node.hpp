#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/rotation.hpp"
#include "engine/scene/component.hpp"

namespace Orvessa {

/// Whether a search also finds what is on inactive nodes.
enum class Inactive { Skip, Include };

/// Which pose a node keeps when it gets another parent.
enum class Keep { LocalPose, WorldPose };

/// A set of the layers that nodes are on.
using LayerMask = std::uint32_t;

inline constexpr LayerMask kAllLayers = ~LayerMask{0};

/// The mask of one layer, 0 to 31.
constexpr LayerMask LayerBit(int layer) {
    return LayerMask{1} << layer;
}

/// A named place in the scene tree, with a pose and components.
class Node final : public Object {
public:
    /// Active, with no local offset, last among its siblings, on layer 0. Without a parent it is
    /// a root of the current scene.
    static Handle<Node> Create(std::string name, Handle<Node> parent = {});

    /// The first active node of a name or path ("Canvas/Main") anywhere in the scene.
    static Handle<Node> FindActive(std::string_view path);
    static std::vector<Handle<Node>> Roots();

    const std::string& Name() const { return name_; }
    void SetName(std::string name) { name_ = std::move(name); }
    /// The names from its root down, joined by "/".
    std::string Path() const;

    bool ActiveSelf() const { return activeSelf_; }
    bool ActiveInHierarchy() const { return activeInHierarchy_; }
    void SetActive(bool active);

    /// 0..31; cameras and lights choose what they see by it.
    int Layer() const { return layer_; }
    void SetLayer(int layer);
    void SetLayerOfTree(int layer);

    /// Lets its root outlive scene changes.
    void KeepAcrossScenes() { Root()->persistent_ = true; }
    bool IsKeptAcrossScenes() const { return Root()->persistent_; }

    /// A copy of the subtree and of those components that can be copied, with the same local pose.
    Handle<Node> Copy(Handle<Node> parent = {}) const;

    void DestroyNow() override;
    /// Hides every child now and destroys it at the end of the frame.
    void DestroyChildren();

    // ---- The tree

    Handle<Node> Parent() const { return parent_; }
    Handle<Node> Root() const;
    /// An empty parent makes it a root. Throws for a parent inside its own subtree.
    void SetParent(Handle<Node> parent, Keep keep = Keep::LocalPose);
    /// True for the node itself too.
    bool IsInside(Handle<Node> ancestor) const;

    int ChildCount() const { return Count(children_); }
    /// Throws when out of range.
    Handle<Node> Child(int index) const { return children_.at(index).get(); }
    /// A snapshot, so the tree may change while it is walked.
    std::vector<Handle<Node>> Children() const;
    /// This node and all below it, depth first.
    std::vector<Handle<Node>> Tree(Inactive inactive = Inactive::Include) const;

    /// A child by name, or a deeper one by path; inactive ones too.
    Handle<Node> Find(std::string_view path) const;
    /// The first of that name at any depth below; inactive ones too.
    Handle<Node> FindDeep(std::string_view name) const;

    /// Later siblings draw over earlier ones. The index is held to the range.
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    void SetAsFirstSibling() { SetSiblingIndex(0); }
    void SetAsLastSibling() { SetSiblingIndex(Count(Siblings())); }

    // ---- Components

    template <class T, class... Args>
    Handle<T> Add(Args&&... args) {
        auto component = std::make_unique<T>(std::forward<Args>(args)...);
        const Handle<T> handle = component.get();
        Adopt(std::move(component), Component::CallbacksOf<T>()).Create();
        return handle;
    }

    /// The first component that is a `T`.
    template <class T>
    Handle<T> Get() const {
        for (const auto& component : components_) {
            if (T* typed = dynamic_cast<T*>(component.get())) {
                return typed;
            }
        }
        return {};
    }

    template <class T>
    Handle<T> GetOrAdd() {
        const Handle<T> found = Get<T>();
        return found ? found : Add<T>();
    }

    template <class T>
    std::vector<Handle<T>> GetAll() const {
        std::vector<Handle<T>> found;
        Collect(found);
        return found;
    }

    /// The component on the node that `Find` gives; empty when either is missing.
    template <class T>
    Handle<T> Find(std::string_view path) const {
        const Handle<Node> node = Find(path);
        return node ? node->Get<T>() : Handle<T>();
    }

    /// On this node or the nearest ancestor that has one.
    template <class T>
    Handle<T> GetInParents() const {
        const Handle<T> found = Get<T>();
        return found || !parent_ ? found : parent_->GetInParents<T>();
    }

    /// On this node or below it, depth first.
    template <class T>
    Handle<T> GetInTree(Inactive inactive = Inactive::Skip) const {
        Handle<T> found = Get<T>();
        for (std::size_t i = 0; !found && i < children_.size(); ++i) {
            if (children_[i]->Passes(inactive)) {
                found = children_[i]->GetInTree<T>(inactive);
            }
        }
        return found;
    }

    template <class T>
    std::vector<Handle<T>> GetAllInTree(Inactive inactive = Inactive::Skip) const {
        std::vector<Handle<T>> found;
        for (const Handle<Node>& node : Tree(inactive)) {
            node->Collect(found);
        }
        return found;
    }

    // ---- The pose

    const Vec3& LocalPosition() const { return localPosition_; }
    const Quat& LocalRotation() const { return localRotation_; }
    const Vec3& LocalScale() const { return localScale_; }
    void SetLocalPosition(const Vec3& position);
    void SetLocalRotation(const Quat& rotation);
    void SetLocalScale(const Vec3& scale);
    void SetLocalScale(float scale) { SetLocalScale(Vec3(scale)); }
    void SetLocalPose(const Vec3& position, const Quat& rotation, const Vec3& scale);

    Vec3 Position() const { return WorldMatrix()[3]; }
    Quat Rotation() const;
    /// Exact unless the node is sheared.
    Vec3 WorldScale() const;
    void SetPosition(const Vec3& position);
    void SetRotation(const Quat& rotation);
    void LookAt(const Vec3& target, const Vec3& up = kUp);

    Vec3 Right() const { return Rotation() * kRight; }
    Vec3 Up() const { return Rotation() * kUp; }
    Vec3 Forward() const { return Rotation() * kForward; }

    Mat4 LocalMatrix() const { return PoseMatrix(localPosition_, localRotation_, localScale_); }
    const Mat4& WorldMatrix() const {
        if (worldStale_) {
            RefreshWorldMatrix();
        }
        return worldMatrix_;
    }
    Vec3 ToWorld(const Vec3& localPoint) const { return TransformPoint(WorldMatrix(), localPoint); }
    Vec3 ToLocal(const Vec3& worldPoint) const;

    /// Changes whenever `WorldMatrix` may have: a key for what is worked out from it.
    std::uint32_t PoseVersion() const {
        WorldMatrix();
        return poseVersion_;
    }

    /// The one component whose `OnPoseChanged` hears of the local pose being set.
    void SetPoseWatcher(Handle<Component> watcher) { poseWatcher_ = watcher; }

private:
    friend class Component;
    friend class World;
    using Nodes = std::vector<std::unique_ptr<Node>>;

    explicit Node(std::string name) : name_(std::move(name)) {}

    template <class T>
    void Collect(std::vector<Handle<T>>& found) const {
        for (const auto& component : components_) {
            if (T* typed = dynamic_cast<T*>(component.get())) {
                found.emplace_back(typed);
            }
        }
    }

    bool Passes(Inactive inactive) const { return activeSelf_ || inactive == Inactive::Include; }
    Handle<Node> Self() const { return const_cast<Node*>(this); }
    Nodes& Siblings() const;
    std::unique_ptr<Node> Detach();
    void CollectTree(std::vector<Handle<Node>>& nodes, Inactive inactive) const;
    void Tell(void (Component::*callback)()) const;
    void RefreshActive();
    void SpreadActive(std::vector<Handle<Component>>& changed);
    Node& CopyTree(Handle<Node> parent, CopyMap& copies) const;

    Component& Adopt(std::unique_ptr<Component> component, Component::Callbacks callbacks);
    void Release(Component& component);
    void AnnounceEnd();
    void Retire();

    void PoseChanged();
    void MarkWorldStale();
    void RefreshWorldMatrix() const;

    std::string name_;
    Node* parent_ = nullptr;
    Nodes children_;
    std::vector<std::unique_ptr<Component>> components_;
    Handle<Component> poseWatcher_;

    Vec3 localPosition_{0.0f};
    Quat localRotation_;
    Vec3 localScale_{1.0f};
    mutable Mat4 worldMatrix_;
    mutable std::uint32_t poseVersion_ = 0;
    mutable bool worldStale_ = true;  ///< when set, it is set on every node below too

    int layer_ = 0;
    bool activeSelf_ = true;
    bool activeInHierarchy_ = true;
    bool persistent_ = false;
    bool ending_ = false;
};

}  // namespace Orvessa
