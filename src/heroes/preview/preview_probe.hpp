// Measures how the preview's hero holds its weapon, to catch a badly exported model.
#pragma once

#include <string>

#include "heroes/preview/preview_room.hpp"

namespace Orvessa::Keepwright {

/// One line: palms and wrists, each weapon against its grip, and the bones that are scaled.
std::string DevProbe(const PreviewRoom& room);

/// The wrist, when the hand has no middle finger.
Vec3 PalmOf(Handle<Node> model, const Node& hand);

}  // namespace Orvessa::Keepwright
