#include "app/load_ahead.hpp"

#include "engine/audio/audio_clip.hpp"
#include "engine/render/gl/device.hpp"
#include "engine/render/graphics.hpp"
#include "engine/render/sprite.hpp"
#include "home/villagers/city_life.hpp"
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

/// The bodies of the people in the player's town.
constexpr const char* kBodies[] = {"MALE", "FEMALE", "NPC_SOLDIER", "NPC_ARCHER"};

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
    if (ZARN_World3D::HomeOn() && ZARN_CityLife::On()) {
        for (const char* body : kBodies) {
            co_await NextFrame();
            Body::Load(body);
        }
    }
}

}  // namespace

void InstallLoadAhead() {
    StartLoading::barStarted.Connect([] { StartLoading::instanse->Run(LoadAhead()); });
}

}  // namespace Orvessa::Keepwright
