#pragma once

namespace Orvessa::Keepwright {

void InstallWorld3D();

}  // namespace Orvessa::Keepwright
