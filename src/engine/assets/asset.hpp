#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/scene/instance_id.hpp"

namespace Orvessa {

/// A share in an asset, which lives until the last share is gone.
template <class T>
using Ref = std::shared_ptr<T>;

/// What is shared between scene objects rather than placed in the scene: a texture, a mesh,
/// a material, a clip, a font. Made with `std::make_shared`, on the main thread.
class Asset : public std::enable_shared_from_this<Asset> {
public:
    explicit Asset(std::string name = "");
    /// A copy is another asset, with an id of its own.
    Asset(const Asset& other) : Asset(other.name_) {}
    Asset& operator=(const Asset&) = delete;
    virtual ~Asset();

    InstanceId Id() const { return id_; }
    const std::string& Name() const { return name_; }
    void SetName(std::string name) { name_ = std::move(name); }

    /// Every living asset of a type, in creation order.
    template <class T>
    static std::vector<Ref<T>> All() {
        std::vector<Ref<T>> found;
        for (const Ref<Asset>& asset : Living()) {
            if (Ref<T> typed = std::dynamic_pointer_cast<T>(asset)) {
                found.push_back(std::move(typed));
            }
        }
        return found;
    }

private:
    static std::vector<Ref<Asset>> Living();

    InstanceId id_ = NextInstanceId();
    std::string name_;
};

}  // namespace Orvessa
