// The dressing of the flat view, and the life of the 3D town. See docs/home.md.
#pragma once

namespace Orvessa::Keepwright {

void InstallHome();

}  // namespace Orvessa::Keepwright
