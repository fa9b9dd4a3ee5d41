// How a burning town sounds.
#pragma once

#include "engine/render/camera.hpp"
#include "world3d/fire/burn_state.hpp"

namespace Orvessa::Keepwright {

/// Three voices follow the loudest fires, and one low bed carries the rest. A voice changes its
/// building only once it has faded out.
class FireAudio {
public:
    static constexpr int VOICES = 3;

    /// Once a frame. The sources live under `parent`, the city's root.
    static void Tick(Handle<Node> parent);
    static void Reset();

    /// 0..3.
    static float Level(const BurnState& state);
    static float LevelOf(Handle<Node> building);
    /// How much of a fire is heard, by where it lies on the screen.
    static float Att(Handle<Camera> camera, Vec3 point);

    // For scenarios, which may zero `MaxVoices` and `Phantom`. The others are of this frame.
    static inline int Audible = 0;
    static inline int MaxVoices = 0;
    static inline int Phantom = 0;  ///< frames with a sound that had no fire behind it
    static inline float LoudestVol = 0;
    static inline float SumVol = 0;
    static inline float BedVol = 0;
};

}  // namespace Orvessa::Keepwright
