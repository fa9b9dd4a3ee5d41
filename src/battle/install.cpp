#include "battle/install.hpp"

#include "stage/raid.hpp"

namespace Orvessa::Keepwright {

void InstallBattle() {
    using namespace Stage::RaidHooks;
    Hooks::Declare({&display, &sendCommand, &selectSpell, &surrender, &closeBattle, &refusesHero});
}

}  // namespace Orvessa::Keepwright
