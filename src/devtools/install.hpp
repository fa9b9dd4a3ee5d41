#pragma once

namespace Orvessa::Keepwright {

void InstallDevtools();

}  // namespace Orvessa::Keepwright
