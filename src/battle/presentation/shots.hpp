// The shots that a raid draws in its own way: boulders, bolts, and the orbs of healers and
// sorcerers.
#pragma once

#include <map>
#include <string>

#include "base/battle_pieces.hpp"
#include "data/kinds.hpp"
#include "effects/shots/proj_fx.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "engine/scene/node.hpp"
#include "sprites/frame_set.hpp"

namespace Orvessa::Keepwright {

/// The firing of catapults and ballistas. Their shots are no `UI_Projectile`s: each is timed to
/// land in the frame of its hit.
class ZARN_Siege {
public:
    /// The frame of the attack from which an engine plays when it fires.
    static constexpr int FIRE_FROM_FRAME = 2;

    static bool Is(Data::UnitID kind);
    /// False, and nothing happens, for any other unit.
    static bool OnAttack(Handle<BattleUnit> engine, Vec3 target);

    /// The frame of the simulation on show, live or replayed; -1 without one.
    static int SimFrame();
    /// The seconds that the simulation gives this unit's shot, in whole frames; -1 when it gives
    /// none.
    static float SimFlight(const BattleUnit& engine);

    // Since the program started.
    static int Shots(Data::UnitID kind) { return shotsOf[kind]; }
    static int Impacts(Data::UnitID kind) { return impactsOf[kind]; }
    static inline int shots = 0;
    static inline int impacts = 0;
    static inline std::map<Data::UnitID, int> shotsOf;
    static inline std::map<Data::UnitID, int> impactsOf;
};

/// A boulder or a bolt on its way.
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

/// The shot flies by the clock of the simulation on show, and so stands still when that does.
class ZARN_SiegeShot : public Component, public SiegeFlight {
public:
    static inline Handle<ZARN_SiegeShot> last;

    /// Nothing, not even a sound, without "fly" frames.
    static void Launch(const SiegeFlight& flight);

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

/// The shots of healers and sorcerers, who borrow the archer's arrow.
namespace OrbShots {

/// Turns their projectile into a ball of light, and leaves that of any other kind as it is.
void SkinProjectile(Handle<Node> projectile, Data::UnitID shooter);

}  // namespace OrbShots

}  // namespace Orvessa::Keepwright
