/*
 * Builds the game scene in one pass. The sound manager, the player and the assets bank come first,
 * then one canvas that the town and most screens share. The order of the calls is also the order
 * in which the screens cover each other, so moving a line changes what is drawn on top.
 */
#include "app/scenes.hpp"
#include "base/scene/town_scene.hpp"
#include "battle/install.hpp"
#include "features/social/friends_home.hpp"
#include "screens/army/install.hpp"
#include "screens/clan/install.hpp"
#include "screens/settings/ui_settings.hpp"
#include "screens/store/ui_store.hpp"
#include "services/audio/sound_manager.hpp"
#include "session/player.hpp"
#include "stage/canvas_order.hpp"
#include "ui/assets_bank.hpp"
#include "ui/dialogs/loading.hpp"
#include "ui/dialogs/message_box.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

void BuildGameScene() {
    SoundManager::Create();
    Node::Create("Player")->Add<Player>();
    Node::Create("AssetsBank")->Add<AssetsBank>();
    const Handle<Node> canvas = Kit::MakeCanvas("Canvas", CanvasOrder::kScreens);

    // The screens, one a line. A later one covers an earlier one.

    BuildTown(canvas);
    BuildFriendsButton();
    BuildArmyScreens(canvas);
    UI_Store::Build(canvas);
    BuildClanScreens(canvas);
    UI_Settings::Build(canvas);
    BuildBattleScreens(canvas);
    // Comes after the other screens on this canvas, so that it covers them.
    Loading::Build(canvas);
    BuildMessageBox();
}

}  // namespace Orvessa::Keepwright
