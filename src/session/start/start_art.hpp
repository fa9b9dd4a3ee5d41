// The pictures that the start scene and the account panel share.
#pragma once

#include "engine/ui/image.hpp"

namespace Orvessa::Keepwright {

/// "Backdrop": the landscape, cropped to cover `parent` on a screen of any shape.
Handle<Image> AddLandscape(Handle<Node> parent, Color tint = kWhite);

/// "Logo"; nothing when the picture is missing.
void AddLogo(Handle<Node> parent, const Placement& placement);

}  // namespace Orvessa::Keepwright
