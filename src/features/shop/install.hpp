// The premium shop, the gift codes, the money house, and the trees.
#pragma once

namespace Orvessa::Keepwright {

void InstallShops();

}  // namespace Orvessa::Keepwright
