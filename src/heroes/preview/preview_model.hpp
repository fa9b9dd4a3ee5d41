// Stands the hero's model in the preview's room.
#pragma once

#include "engine/scene/node.hpp"
#include "heroes/preview/preview_source.hpp"

namespace Orvessa::Keepwright {

/// "PREVIEW_MODEL" in its materials. Empty, with a warning, when the model is missing.
Handle<Node> AddPreviewModel(Handle<Node> room, const PreviewSource& source);

/// The last node of that name in the model, hidden ones too; or none.
Handle<Node> LastNamed(Handle<Node> model, std::string_view name);

/// At 0 it looks just past the camera.
void TurnPreviewModel(Node& model, float degrees);

}  // namespace Orvessa::Keepwright
