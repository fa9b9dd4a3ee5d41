/*
 * Hangs on a node a list of what is to go with it: Add creates the component when needed and
 * appends, and the node's end works through the list.
 */
#include "launch/free_on_destroy.hpp"

namespace Orvessa::Keepwright {

void ZARN_FreeOnDestroy::Add(Handle<Node> owner, Ref<Asset> asset) {
    if (owner && asset) {
        owner->GetOrAdd<ZARN_FreeOnDestroy>()->owned.emplace_back(std::move(asset));
    }
}

void ZARN_FreeOnDestroy::Add(Handle<Node> owner, Handle<Object> object) {
    if (owner && object) {
        owner->GetOrAdd<ZARN_FreeOnDestroy>()->owned.emplace_back(object);
    }
}

void ZARN_FreeOnDestroy::OnDestroyed() {
    // Emptied before the loop, so that nothing a destruction sets off can change the list being
    // walked.
    for (auto& entry : std::exchange(owned, {})) {
        if (const auto* object = std::get_if<Handle<Object>>(&entry)) {
            Orvessa::Destroy(*object);
        } else {
            std::get<Ref<Asset>>(entry).reset();
        }
    }
}

}  // namespace Orvessa::Keepwright
