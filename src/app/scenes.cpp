/*
 * Defines the game's scenes, builds the start scene and the game scene, and loads assets ahead of
 * need. `InstallScenes` registers a builder for each of the two and then asks for the start scene.
 * That scene builds `StartLoading`, whose `barStarted` signal sets off the `LoadAhead` coroutine.
 * What it loads stays in the resource cache, where the game scene finds it later.
 */
#include "app/scenes.hpp"

#include "base/town_scene.hpp"
#include "battle/install.hpp"
#include "devtools/pilot_director.hpp"
#include "engine/audio/audio_clip.hpp"
#include "engine/audio/audio_source.hpp"
#include "engine/render/assets/sprite.hpp"
#include "engine/render/camera.hpp"
#include "engine/render/gl/device.hpp"
#include "engine/render/graphics.hpp"
#include "engine/scene/node.hpp"
#include "engine/scene/scenes.hpp"
#include "features/friends.hpp"
#include "home/villagers/city_life.hpp"
#include "screens/install.hpp"
#include "screens/ui_settings.hpp"
#include "screens/ui_store.hpp"
#include "services/audio/sound_manager.hpp"
#include "services/resources/res.hpp"
#include "session/install.hpp"
#include "session/player.hpp"
#include "session/start/start_loading.hpp"
#include "stage/canvas_order.hpp"
#include "ui/assets_bank.hpp"
#include "ui/dialogs/loading.hpp"
#include "ui/dialogs/message_box.hpp"
#include "ui/kit.hpp"
#include "world3d/ground/ground_material.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

// Has a camera and an audio listener of its own, since it runs before the game scene is built. The
// message box is built in both scenes, so that either can show one.
void BuildStartScene() {
    const Handle<Node> camera = Node::Create("Main Camera");
    camera->Add<Camera>()->isMain = true;
    camera->Add<AudioListener>();
    StartLoading::Build();
    BuildMessageBox();
}

constexpr const char* kMusic[] = {"ZARN_MUSIC/EL_WX_HOME", "Template/mainMusic",
                                  "Template/battleMusic"};
/// The game scene makes its templates from most of the pictures in these.
constexpr const char* kSpriteFolders[] = {"Buildings", "Town"};

/// The bodies of the people in the player's town.
constexpr const char* kBodies[] = {"MALE", "FEMALE", "NPC_SOLDIER", "NPC_ARCHER"};

// False when the draw mode is anything but `Always`, or when no GL device is open. `LoadAhead`
// then leaves out the ground pictures, because binding a texture needs the device.
bool DrawsEveryFrame() {
    return Graphics::Settings().drawMode == DrawMode::Always && Gl::IsDeviceOpen();
}

/// One piece a frame, so that the bar keeps moving. The resource cache keeps what is loaded.
Steps LoadAhead() {
    for (const char* path : kMusic) {
        // Waiting before the load keeps the work out of the frame that raised `barStarted`.
        co_await NextFrame();
        ZARN_Res::Load<AudioClip>(path);
    }
    if (ZARN_World3D::HomeOn() && DrawsEveryFrame()) {
        for (const Ref<Texture>& picture : GroundPictures()) {
            picture->Bind();
            co_await NextFrame();
        }
    }
    for (const char* folder : kSpriteFolders) {
        co_await NextFrame();
        // A whole folder counts as one piece: all its sprites load in a single step, so the two
        // folders take two steps however many pictures they hold.
        ZARN_Res::LoadAll<Sprite>(folder);
    }
    // The bodies are loaded only when both the 3D home and the city life are on.
    if (ZARN_World3D::HomeOn() && ZARN_CityLife::On()) {
        for (const char* body : kBodies) {
            co_await NextFrame();
            Body::Load(body);
        }
    }
}

}  // namespace

void InstallScenes() {
    Scenes::Define(kStartScene, "Start", &BuildStartScene);
    Scenes::Define(kGameScene, "Game", &BuildGameScene);
    // The pilot scenes are numbered from the one after the game scene, so a new scene with a fixed
    // number must not fall into their range.
    DefinePilotScenes(kGameScene + 1);
    // Comes after the definitions, because the scene is asked for by the number it was defined
    // under.
    Scenes::Load(kStartScene);
}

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
    Loading::Build(canvas);
    BuildMessageBox();
}

void InstallLoadAhead() {
    // The lambda reads `instanse` when the signal is raised and not when it is connected, since
    // the start scene is not built yet at this point.
    StartLoading::barStarted.Connect([] { StartLoading::instanse->Run(LoadAhead()); });
}

}  // namespace Orvessa::Keepwright
