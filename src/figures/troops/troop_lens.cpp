/*
 * Gives the filming rooms their camera, their one set of lights and the pixel size of their
 * pictures.
 */
#include "figures/troops/troop_lens.hpp"

#include "engine/platform/screen.hpp"
#include "figures/troops/troop_library.hpp"
#include "sprites/look.hpp"

namespace Orvessa::Keepwright::TroopLens {

Handle<Camera> AddCamera(Handle<Node> parent) {
    return kLens.AddCamera(Node::Create("Cam", parent), TroopLibrary::LAYER);
}

void SharedLights() {
    static Handle<Node> lights;
    if (lights) {
        return;
    }
    lights = Node::Create("~ZARN_Npc3DLights");
    lights->KeepAcrossScenes();
    ZARN_Look::Exclusive(TroopLibrary::LAYER,
                         ZARN_Look::Rig(lights, LayerBit(TroopLibrary::LAYER), ""));
    Log::Info("{}", ZARN_Look::Line());
}

int PixelsFor(float worldSize) {
    constexpr int kWithoutCamera = 256;
    constexpr float kSharpness = 1.25f;
    constexpr float kStep = 32;
    constexpr float kSmallest = 96;
    constexpr float kLargest = 512;

    const Handle<Camera> camera = Camera::Main();
    if (!camera) {
        return kWithoutCamera;
    }
    // At a screen height of 1080 and an orthographic size of 5, a width of 1 covers 108 pixels;
    // times 1.25 that is 135, which rounds to 128, the nearest multiple of 32.
    const float onScreen = worldSize * static_cast<float>(Screen::Height()) /
                           std::max(2 * camera->orthographicSize, 0.0001f);
    return ToInt(Clamp(Round(onScreen * kSharpness / kStep) * kStep, kSmallest, kLargest));
}

bool HasDrifted(int pixels, int wanted) {
    // The limit is a quarter of the present size: 128 still serves a wanted 160 but not 192.
    return std::abs(wanted - pixels) * 4 > pixels;
}

}  // namespace Orvessa::Keepwright::TroopLens
