// How one building burns, and how a burning town sounds.
#pragma once

#include <vector>

#include "engine/particles/particle_system.hpp"
#include "engine/render/camera.hpp"

namespace Orvessa::Keepwright {

/// The fire of one building. Times are game time.
struct BurnState {
    static constexpr int kNoStage = -1;
    static constexpr int kBlazing = 2;
    static constexpr int kAsh = 3;
    /// For so long a ruin still spreads its fire, burns troops and is heard.
    static constexpr float kGlowSeconds = 6;

    /// Its flames that are still emitting.
    int VisibleFires() const {
        return static_cast<int>(std::ranges::count_if(
            fires, [](const auto& flame) { return flame && flame->IsEmitting(); }));
    }

    bool lit = false;
    int stage = kNoStage;  ///< whose flames exist: 0 to `kBlazing`, or `kAsh`
    std::vector<Handle<ParticleSystem>> fires{};
    bool ash = false;
    float ashT = 0;  ///< when it turned to ash
    float litT = 0;  ///< when it was first seen burning
    Vec3 pos{0.0f};  ///< where it is heard
};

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
