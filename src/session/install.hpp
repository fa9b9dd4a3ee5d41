#pragma once

namespace Orvessa::Keepwright {

void InstallSession();

}  // namespace Orvessa::Keepwright
