// The look of a sorcerer's orb, in flight and when it bursts.
#pragma once

#include <optional>

#include "engine/render/sprite_renderer.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// Added by `ZARN_ProjFx::AttachOrb`, in place of the projectile's own sprite.
class OrbFx : public Component {
public:
    explicit OrbFx(Handle<SpriteRenderer> core) : core_(core) {}

private:
    void OnCreated() override;
    void LateUpdate() override;
    void OnDestroyed() override;
    void HideCore() const;
    int Order() const { return core_ ? core_->sortingOrder : 0; }

    Handle<SpriteRenderer> core_;
    Handle<SpriteRenderer> comet_;
    Handle<SpriteRenderer> glow_;
    Handle<Node> embers_;
    std::optional<Vec3> last_;  ///< where it was in the frame before
};

}  // namespace Orvessa::Keepwright
