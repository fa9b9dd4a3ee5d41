#include "features/install.hpp"

#include "features/social/install.hpp"

namespace Orvessa::Keepwright {

/// One line a folder.
void InstallFeatures() {
    InstallSocial();
}

}  // namespace Orvessa::Keepwright
