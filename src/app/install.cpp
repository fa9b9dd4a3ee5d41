/*
 * Starts the game's modules by calling their installers in one fixed order, each once. The shell
 * goes first and the scenes last, because `InstallScenes` also asks for the start scene. Data and
 * the simulation receive the command line's arguments. The last step ties the end of a battle to
 * the return of freed memory.
 */
#include "app/install.hpp"

#include "app/app_shell.hpp"
#include "app/scenes.hpp"
#include "autopilot/install.hpp"
#include "base/install.hpp"
#include "battle/install.hpp"
#include "combat/install.hpp"
#include "data/install.hpp"
#include "devtools/install.hpp"
#include "effects/install.hpp"
#include "engine/platform/application.hpp"
#include "engine/platform/memory.hpp"
#include "features/install.hpp"
#include "figures/install.hpp"
#include "heroes/install.hpp"
#include "home/install.hpp"
#include "launch/install.hpp"
#include "net/install.hpp"
#include "realtime/install.hpp"
#include "screens/install.hpp"
#include "services/install.hpp"
#include "session/install.hpp"
#include "sim/install.hpp"
#include "skills/install.hpp"
#include "sprites/install.hpp"
#include "stage/battle_on_show.hpp"
#include "ui/install.hpp"
#include "world3d/install.hpp"

namespace Orvessa::Keepwright {

void InstallGame() {
    InstallAppShell();
    InstallData(Application::Arguments());
    InstallSim(Application::Arguments());
    InstallLaunch();
    InstallNet();
    InstallServices();
    InstallUi();
    InstallSession();
    InstallSprites();
    InstallBase();
    InstallWorld3D();
    InstallEffects();
    InstallFigures();
    InstallHeroes();
    InstallSkills();
    InstallHome();
    InstallScreens();
    InstallCombat();
    InstallBattle();
    InstallFeatures();
    InstallRealtime();
    InstallDevtools();
    InstallAutopilot();
    // Connects to the start bar's signal, so it has to come before `InstallScenes` asks for the
    // scene that holds the bar.
    InstallLoadAhead();
    InstallScenes();
    // The connection stays, so this runs each time the signal is raised and not just after the
    // first battle.
    Stage::battleClosed.Connect(&ReturnFreedMemory);
}

}  // namespace Orvessa::Keepwright
