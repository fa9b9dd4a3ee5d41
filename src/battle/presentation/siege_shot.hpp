// A boulder or a bolt on its way.
#pragma once

#include <string>

#include "data/kinds.hpp"
#include "effects/shots/proj_fx.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "sprites/frame_set.hpp"

namespace Orvessa::Keepwright {

struct SiegeFlight {
    std::string fx;  ///< the key of its frame sets
    Data::UnitID owner = Data::UnitID::siegecatapult;
    Vec3 from{0.0f};
    Vec3 to{0.0f};
    float wait = 0;    ///< seconds until it leaves
    float travel = 0;  ///< seconds in the air
    float height = 0;  ///< of its arc
    float scaleMul = 1;

    /// The point at a share of the flight.
    Vec3 At(float share) const;
};

/// It flies by the clock of the simulation on show, and so stands still when that does.
class ZARN_SiegeShot : public Component, public SiegeFlight {
public:
    static inline Handle<ZARN_SiegeShot> last;

    /// Nothing, not even a sound, without "fly" frames.
    static void Launch(const SiegeFlight& flight);
    static void ClearAll();

    ZARN_SiegeShot(const SiegeFlight& flight, Ref<FrameSet> frames);

    /// Whole frames of the simulation, smoothed by at most one more; game time without one.
    float SimElapsed();

    bool started = false;  ///< it has left the engine

private:
    void OnCreated() override;
    void Update() override;
    void Draw(float seconds, float share);
    void Land();

    Ref<FrameSet> fly;
    Handle<SpriteRenderer> sr;
    std::optional<ZARN_ProjFx::Live> live;  ///< its trail and glow; may be empty
    float t = 0;                            ///< game seconds since the launch
    int startFrame;
    int lastFrame;
    float frameChangedAt;
};

}  // namespace Orvessa::Keepwright
