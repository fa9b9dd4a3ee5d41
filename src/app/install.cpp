#include "app/install.hpp"

#include "data/install.hpp"
#include "engine/platform/application.hpp"

namespace Orvessa::Keepwright {

void InstallGame() {
    InstallData(Application::Arguments());
}

}  // namespace Orvessa::Keepwright
