#include "heroes/install.hpp"

#include "heroes/troops/install.hpp"

namespace Orvessa::Keepwright {

void InstallHeroes() {
    InstallTroopFigures();
}

}  // namespace Orvessa::Keepwright
