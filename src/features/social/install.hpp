#pragma once

namespace Orvessa::Keepwright {

/// Friends, and the letters that players write to each other.
void InstallSocial();

}  // namespace Orvessa::Keepwright
