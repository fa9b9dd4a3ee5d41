// The base of the overlay's two kinds of sprite, each of which has a pool of its own.
#pragma once

#include "engine/render/sprite_renderer.hpp"
#include "sprites/temp_art.hpp"

namespace Orvessa::Keepwright {

template <class Kind>
class PooledOverlaySprite : public Component {
public:
    /// Hides it and hands it back.
    void Recycle() {
        if (GetNode()->ActiveSelf()) {
            ++Recycled;
            follow = nullptr;
            GetNode()->SetActive(false);
            pool.push_back(static_cast<Kind*>(this));
        }
    }

    static inline int Created = 0;
    static inline int Reused = 0;
    static inline int Recycled = 0;

protected:
    /// Active and additive, under that name and at that place.
    static Handle<Kind> Take(std::string name, Vec3 at) {
        std::erase_if(pool, [](const Handle<Kind>& idle) { return !idle; });
        Handle<Kind> taken;
        if (pool.empty()) {
            taken = Node::Create(name)->Add<Kind>();
            taken->sr = taken->GetNode()->template Add<SpriteRenderer>();
            ++Created;
        } else {
            taken = pool.back();
            pool.pop_back();
            ++Reused;
        }
        const Handle<Node> node = taken->GetNode();
        node->SetName(std::move(name));
        node->SetPosition(at);
        node->SetActive(true);
        taken->sr->SetMaterial(ZARN_TempArt::Additive());
        taken->t = 0;
        return taken;
    }

    /// What it had to stay with is gone or hidden.
    bool LostLeader() const { return hadFollow && !(follow && follow->ActiveInHierarchy()); }

    Handle<SpriteRenderer> sr;
    float t = 0;
    Handle<Node> follow;
    bool hadFollow = false;

private:
    static inline std::vector<Handle<Kind>> pool;
};

}  // namespace Orvessa::Keepwright
