#include "features/install.hpp"

namespace Orvessa::Keepwright {

/// One line a folder.
void InstallFeatures() {}

}  // namespace Orvessa::Keepwright
