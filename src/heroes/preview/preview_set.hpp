// The camera, the lights and the scenery of the preview's room.
#pragma once

#include "engine/render/camera.hpp"
#include "engine/render/light.hpp"
#include "heroes/preview/preview_source.hpp"

namespace Orvessa::Keepwright {

/// It has no target yet. In the studio it is disabled, since it is rendered by hand.
Handle<Camera> AddPreviewCamera(Handle<Node> room, const PreviewSource& source);

/// Lights the room, and keeps the scene's lights and main camera out of it.
void LightPreviewRoom(Handle<Node> room, Handle<Camera> camera, const PreviewSource& source);

/// A point light that shines on the preview alone.
Handle<Light> AddPreviewLamp(std::string name, Handle<Node> parent);

}  // namespace Orvessa::Keepwright
