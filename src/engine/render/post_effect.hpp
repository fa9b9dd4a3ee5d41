// Reworks a camera's finished picture.
#pragma once

#include "engine/render/render_texture.hpp"
#include "engine/render/roster.hpp"
#include "engine/scene/component.hpp"

namespace Orvessa {

/// Goes on a camera's node. Cameras share their target, so it also grades the cameras before.
class PostEffect : public Component, public Roster<PostEffect> {
public:
    /// Fills `destination` from `source` with `Graphics::Blit`. Called only when pixels are made,
    /// so keep timers in `Update`.
    virtual void Apply(const Ref<RenderTexture>& source, const Ref<RenderTexture>& destination) = 0;
};

}  // namespace Orvessa
