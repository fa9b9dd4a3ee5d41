#pragma once

#include "services/patch/manifest.hpp"
#include "services/patch/patch_screen.hpp"

namespace Orvessa::Keepwright {

/// Fetches and registers the `preload` bundles of the active version, whose bundles are at URLs.
Steps Preload(Manifest manifest, Handle<PatchScreen> screen);

}  // namespace Orvessa::Keepwright
