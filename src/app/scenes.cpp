#include "app/scenes.hpp"

#include "devtools/pilot/pilot_scenes.hpp"
#include "engine/audio/audio_listener.hpp"
#include "engine/render/camera.hpp"
#include "engine/scene/node.hpp"
#include "engine/scene/scenes.hpp"
#include "session/scene_index.hpp"
#include "session/start/start_loading.hpp"
#include "ui/dialogs/message_box.hpp"

namespace Orvessa::Keepwright {
namespace {

void BuildStartScene() {
    const Handle<Node> camera = Node::Create("Main Camera");
    camera->Add<Camera>()->isMain = true;
    camera->Add<AudioListener>();
    StartLoading::Build();
    BuildMessageBox();
}

}  // namespace

void InstallScenes() {
    Scenes::Define(kStartScene, "Start", &BuildStartScene);
    Scenes::Define(kGameScene, "Game", &BuildGameScene);
    DefinePilotScenes(kGameScene + 1);
    Scenes::Load(kStartScene);
}

}  // namespace Orvessa::Keepwright
