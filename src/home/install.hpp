// The dressing of the flat view: tier skins, walls and grounds. See docs/home.md.
#pragma once

namespace Orvessa::Keepwright {

void InstallHome();

}  // namespace Orvessa::Keepwright
