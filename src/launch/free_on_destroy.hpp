#pragma once

#include <variant>
#include <vector>

#include "engine/assets/asset.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// Ties what was made at run time to the life of a node. When the node is destroyed, a scene
/// object is destroyed with it, and an asset is let go: it is freed once nothing else draws it.
class ZARN_FreeOnDestroy : public Component {
public:
    /// Both do nothing when the owner or the object is missing.
    static void Add(Handle<Node> owner, Ref<Asset> asset);
    static void Add(Handle<Node> owner, Handle<Object> object);

private:
    void OnDestroyed() override;

    std::vector<std::variant<Ref<Asset>, Handle<Object>>> owned;
};

}  // namespace Orvessa::Keepwright
