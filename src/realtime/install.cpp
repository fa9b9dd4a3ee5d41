/*
 * Registers the layers of the room client and ties the client to the rest of the program. Each
 * `MpLayers::Add` stores a factory and the layer's index but makes no layer yet; that happens when
 * the factory is called with a `ZARN_MpLab`. The order of the calls is therefore behaviour: hooks
 * reach the layers in it, so moving a line changes who is asked first and who draws last. After
 * the list come the server listeners, the doors, the start-up functions and two session hooks.
 */
#include "realtime/install.hpp"

#include "engine/platform/application.hpp"
#include "realtime/battlefield/aim_marker.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/battlefield/battlefield_hud.hpp"
#include "realtime/battlefield/events.hpp"
#include "realtime/battlefield/glory_board.hpp"
#include "realtime/battlefield/minimap.hpp"
#include "realtime/battlefield/practice_bot.hpp"
#include "realtime/battlefield/scene/battle_scene.hpp"
#include "realtime/battlefield/scene/carts.hpp"
#include "realtime/battlefield/scene/fighters.hpp"
#include "realtime/battlefield/scene/shots.hpp"
#include "realtime/battlefield/scene/structures.hpp"
#include "realtime/battlefield/supplies.hpp"
#include "realtime/control/aim.hpp"
#include "realtime/control/auto_attack.hpp"
#include "realtime/control/mouse.hpp"
#include "realtime/control/room_bot.hpp"
#include "realtime/doors.hpp"
#include "realtime/effects/arrows.hpp"
#include "realtime/effects/blows.hpp"
#include "realtime/effects/overhead.hpp"
#include "realtime/effects/rising_texts.hpp"
#include "realtime/effects/skill_effects.hpp"
#include "realtime/entities/entities.hpp"
#include "realtime/figures/room_hero.hpp"
#include "realtime/figures/sight.hpp"
#include "realtime/figures/world_acts.hpp"
#include "realtime/figures/world_heroes.hpp"
#include "realtime/hud/chest_match_hud.hpp"
#include "realtime/hud/room_hud.hpp"
#include "realtime/hud/stand_ins.hpp"
#include "realtime/hud/team_chat.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/party/event_queue.hpp"
#include "realtime/party/party.hpp"
#include "realtime/scene/chest_field.hpp"
#include "realtime/scene/open_arena.hpp"
#include "realtime/scene/town_arena.hpp"
#include "realtime/tower/floor_scenery.hpp"
#include "realtime/tower/tower_floor.hpp"
#include "realtime/tower/tower_hud.hpp"
#include "realtime/war/fights/kv_shots.hpp"
#include "realtime/war/fights/war_fights.hpp"
#include "realtime/war/hud/army_bar.hpp"
#include "realtime/war/hud/army_organiser.hpp"
#include "realtime/war/hud/building_tags.hpp"
#include "realtime/war/hud/cart_arrows.hpp"
#include "realtime/war/hud/command_column.hpp"
#include "realtime/war/hud/name_tags.hpp"
#include "realtime/war/hud/order_marks.hpp"
#include "realtime/war/hud/troop_market.hpp"
#include "realtime/war/hud/war_chat.hpp"
#include "realtime/war/hud/war_minimap.hpp"
#include "realtime/war/hud/war_toast.hpp"
#include "realtime/war/hud/war_top_bar.hpp"
#include "realtime/war/land/war_scene.hpp"
#include "realtime/war/land/war_villages.hpp"
#include "realtime/war/performance_report.hpp"
#include "realtime/war/war.hpp"
#include "realtime/war/war_camera.hpp"
#include "realtime/war/war_commander.hpp"
#include "session/hooks.hpp"

namespace Orvessa::Keepwright {

// Meant to run once. Nothing here clears the list, so a second call would append each layer again,
// and `placeOf` would name the later copy.
void InstallRealtime() {
    // What the HUD and the views of a mode read.
    MpLayers::Add<MpBattlefield>();
    // Indices count from 0: in a list that was empty before, `placeOf<MpBattlefield>` is 0 and
    // `placeOf<MpWar>` is 1. In any one hook both have had their turn before the layers below.
    MpLayers::Add<MpWar>();

    // A mode comes before what it replaces.
    MpLayers::Add<MpOwnStatus>();
    MpLayers::Add<MpReactions>();
    MpLayers::Add<MpPracticeBot>();
    // Stands after the practice bot. In `BotThink` the first layer to answer true keeps the others
    // from setting the controls, so the earlier one has precedence.
    MpLayers::Add<MpRoomBot>();
    MpLayers::Add<MpWarChat>();
    MpLayers::Add<MpWarCamera>();
    MpLayers::Add<MpWarCommander>();
    MpLayers::Add<MpWarTaps>();

    MpLayers::Add<MpHud>();
    MpLayers::Add<MpTeamChat>();
    MpLayers::Add<MpGeneralTemper>();
    MpLayers::Add<MpMouse>();
    MpLayers::Add<MpAim>();
    MpLayers::Add<MpAutoAttack>();
    MpLayers::Add<MpChestMatchHud>();
    MpLayers::Add<MpStandIns>();
    MpLayers::Add<MpBattlefieldTargets>();
    MpLayers::Add<MpBattlefieldEvents>();
    MpLayers::Add<MpBattlefieldHud>();
    MpLayers::Add<MpSupplies>();
    MpLayers::Add<MpMinimap>();
    MpLayers::Add<MpWarMinimap>();
    MpLayers::Add<MpGloryBoard>();
    MpLayers::Add<MpAimMarker>();
    MpLayers::Add<MpWarTopBar>();
    MpLayers::Add<MpWarToast>();
    MpLayers::Add<MpVillageAlarm>();
    MpLayers::Add<MpArmyBar>();
    MpLayers::Add<MpCommandColumn>();
    MpLayers::Add<MpTroopMarket>();
    MpLayers::Add<MpArmyOrganiser>();
    MpLayers::Add<MpViewFrame>();
    MpLayers::Add<MpWarAim>();
    MpLayers::Add<MpTowerFloor>();
    MpLayers::Add<MpTowerHud>();
    MpLayers::Add<MpFloorScenery>();
    MpLayers::Add<MpChestArrow>();
    MpLayers::Add<MpBfHeroes>();
    MpLayers::Add<MpPlainHeroes>();
    MpLayers::Add<MpWorldHeroes>();
    MpLayers::Add<MpWorldActs>();
    MpLayers::Add<MpSight>();
    MpLayers::Add<MpSkillEffects>();
    MpLayers::Add<MpChestField>();
    MpLayers::Add<MpFightTexts>();

    // The scene goes before the battlefield's structures, soldiers, shots and sacks, so its own
    // turn in `Furnish` and `Draw` is over when theirs comes.
    MpLayers::Add<MpBfScene>();
    MpLayers::Add<MpBfStructures>();
    MpLayers::Add<MpBfSoldiers>();
    MpLayers::Add<MpBfShots>();
    MpLayers::Add<MpBfSacks>();
    MpLayers::Add<MpWarScene>();
    MpLayers::Add<MpWarVillages>();
    MpLayers::Add<MpKvShots>();
    MpLayers::Add<MpWarFights>();
    MpLayers::Add<MpCartArrows>();
    MpLayers::Add<MpSquadTags>();
    MpLayers::Add<MpPerformanceReport>();
    MpLayers::Add<MpBuildingTags>();
    MpLayers::Add<MpOwnerTags>();
    MpLayers::Add<MpOrderMarks>();

    // What others draw with, after them.
    MpLayers::Add<MpRings>();
    // `MpFightTexts` adds its texts here while it handles an event. Being later in the list, this
    // layer draws after the ones above and can show what they add in the same frame.
    MpLayers::Add<MpPops>();
    MpLayers::Add<MpNameTags>();
    MpLayers::Add<MpOverheadBars>();
    MpLayers::Add<MpObjectiveArrow>();
    MpLayers::Add<MpGoalRing>();

    MpLayers::Add<MpTownArena>();
    MpLayers::Add<MpOpenArena>();

    // From here on nothing belongs to a single room: these calls and connections are made once,
    // whether a room client exists or not.
    ZARN_MpLab::ListenToServer();
    OpenRoomDoors();
    // Connected rather than called, so that booting waits for the application's signal.
    Application::started.Connect(ZARN_MpParty::Boot);
    // The battlefield's icon stands beside the war's, and so must be placed after it.
    Application::started.Connect(ZARN_KvQueue::Boot);
    Application::started.Connect(ZARN_BfQueue::Boot);
    Application::started.Connect(ZARN_KvAutoEnter::Boot);
    SessionHooks::roomTakesDisconnect.Fill(&ZARN_MpLab::HandleDisconnect);
    // Looks up `I` at each call and not at installation, since a room client comes and goes. While
    // there is none, the `&&` stops before the arena is touched and the answer is false; otherwise
    // it is whatever the arena's `OnScout` answers.
    SessionHooks::roomTakesScout.Fill([](const Data::Player& town) {
        return ZARN_MpLab::I && ZARN_MpLab::I->arena.OnScout(*ZARN_MpLab::I, town);
    });
}

}  // namespace Orvessa::Keepwright
