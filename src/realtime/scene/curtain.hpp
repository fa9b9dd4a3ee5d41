// What of the town pauses while a room is open: its pictures and its music.
#pragma once

#include <vector>

#include "engine/audio/audio_source.hpp"
#include "engine/render/camera.hpp"
#include "engine/ui/canvas.hpp"

namespace Orvessa::Keepwright {

/// Hides what would show through the room, and brings it back.
class MpCurtain {
public:
    /// Every camera but the room's. Call it again for those that appear later.
    void HideCameras(Handle<Camera> ofRoom);
    /// Every canvas but the room's, and those that speak to the player wherever he is.
    void HideCanvases(Handle<Node> ofRoom);
    /// What was hidden shows again.
    void Lift();

private:
    std::vector<Handle<Camera>> offCams_;
    std::vector<Handle<Canvas>> offCanvas_;
};

/// The music of a room.
class MpMusic {
public:
    /// Pauses whatever music plays.
    void StartMusic(Handle<Node> node);
    void StopMusic();

private:
    /// A source has no pause of its own.
    struct Paused {
        Handle<AudioSource> source;
        float position = 0.0f;
    };

    Handle<AudioSource> music_;
    std::vector<Paused> pausedMusic_;
};

}  // namespace Orvessa::Keepwright
