#include "app/load_ahead.hpp"

#include "engine/audio/audio_clip.hpp"
#include "engine/render/gl/device.hpp"
#include "engine/render/graphics.hpp"
#include "engine/render/sprite.hpp"
#include "services/resources/res.hpp"
#include "session/start/start_loading.hpp"
#include "world3d/ground/ground_material.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr const char* kMusic[] = {"ZARN_MUSIC/EL_WX_HOME", "Template/mainMusic",
                                  "Template/battleMusic"};
/// The game scene makes its templates from most of the pictures in these.
constexpr const char* kSpriteFolders[] = {"Buildings", "Town"};

bool DrawsEveryFrame() {
    return Graphics::Settings().drawMode == DrawMode::Always && Gl::IsDeviceOpen();
}

/// One piece a frame, so that the bar keeps moving. The resource cache keeps what is loaded.
Steps LoadAhead() {
    for (const char* path : kMusic) {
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
        ZARN_Res::LoadAll<Sprite>(folder);
    }
}

}  // namespace

void InstallLoadAhead() {
    StartLoading::barStarted.Connect([] { StartLoading::instanse->Run(LoadAhead()); });
}

}  // namespace Orvessa::Keepwright
