#pragma once

namespace Orvessa::Keepwright {

void InstallSession();

// The scenes between which the session moves. The program defines them.
inline constexpr int kStartScene = 0;
inline constexpr int kGameScene = 1;

}  // namespace Orvessa::Keepwright
