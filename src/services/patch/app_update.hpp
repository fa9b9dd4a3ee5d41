#pragma once

#include "services/patch/patch_screen.hpp"

namespace Orvessa::Keepwright {

/// Offers the web site's installer when it is newer than this app. Any failure skips the offer.
Steps ApkCheck(std::string patchUrl, Handle<PatchScreen> screen);

}  // namespace Orvessa::Keepwright
