/*
 * Connects the army screens to the rest of the game: packets of the troop lab go to its handler,
 * and the hooks of the base open the screens.
 */
#include "screens/army/install.hpp"

#include "base/hooks.hpp"
#include "screens/army/troop_lab.hpp"
#include "screens/army/ui_research.hpp"
#include "screens/army/ui_spell.hpp"
#include "screens/army/ui_train.hpp"
#include "screens/info/ui_info.hpp"
#include "session/router.hpp"

namespace Orvessa::Keepwright {

void InstallArmyScreens() {
    AnswerRouter::Claim(ZARN_TroopLab::ID, ZARN_TroopLab::OnPacket);
    // The hooks look up `instanse` when they are called, not here, so they can be filled before
    // the screens are built.
    BaseHooks::openTrain.Fill([] { UI_Train::instanse->Open(); });
    BaseHooks::openSpells.Fill([] { UI_Spell::instanse->SetStatus(true); });
    BaseHooks::openResearch.Fill([] { UI_Research::instanse->SetStatus(true); });
    BaseHooks::openBuildingInfo.Fill(
        [](Data::BuildingID kind, int level) { UI_Info::instanse->OpenBuildingInfo(kind, level); });
}

void BuildArmyScreens(Handle<Node> canvas) {
    UI_Train::Build(canvas);
    UI_Spell::Build(canvas);
    UI_Research::Build(canvas);
    UI_Info::Build(canvas);
}

}  // namespace Orvessa::Keepwright
