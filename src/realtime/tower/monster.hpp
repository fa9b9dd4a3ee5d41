// The monsters of a tower floor: what this client knows of them, how they look and how they move.
#pragma once

#include "engine/animation/animation_graph.hpp"
#include "home/ambient/animal_kinds.hpp"
#include "net/wire/rooms/tower.hpp"
#include "realtime/effects/overhead.hpp"
#include "realtime/entities/samples.hpp"
#include "realtime/figures/troop.hpp"

namespace Orvessa::Keepwright {

class ZARN_MpLab;

/// A monster as the server tells it, with its figure.
struct TMon : MpTroop {
    int id = 0;
    int kind = 0;
    int act = 0;  ///< not 0 while it strikes
    int yaw = 0;  ///< 256 make a turn
    bool elite = false;
    bool boss = false;
    float hp = 1.0f;    ///< the share that is left
    float seen = 0.0f;  ///< unscaled time of the last tail that listed it
    Vec3 vis{0.0f};     ///< where it is drawn
    float pace = 0.0f;  ///< in metres a second, as it was drawn of late
    MpSamples buf{30};

    // ---- Its figure: an animal below its holder, or else a soldier. Effects follow the host.

    Handle<Node> ring;  ///< on the ground; it shrinks with the health
    Handle<Node> holder;
    Handle<Node> ani;
    AnimationGraph g;
    AnimalClips clips;
    std::string clip;  ///< that plays

    /// Untranslated.
    std::string_view TttName() const;
    Vec3 Facing() const { return FacingOf(yaw); }
};

/// How monsters look and move.
namespace MonsterFigures {

/// Makes the figure when there is none yet, and puts it where the server had the monster a moment
/// ago.
void Draw(const ZARN_MpLab& lab, TMon& monster, float dt);
void TttAttackAnim(TMon& monster);
/// A soldier who has died leaves a body.
void Remove(TMon& monster, bool died);

/// Shows for so long that an `MpCodes::Status` is on it, if that one has a sign.
void Mark(const TMon& monster, int status, float seconds);

/// Metres, at full health.
float RingWidth(const TMon& monster);
/// Of its body: a boss is struck from farther away.
float RadiusOf(const TMon& monster);
/// The health bar over its head.
MpOverheadBars::Bar BarOf(const TMon& monster);

}  // namespace MonsterFigures
}  // namespace Orvessa::Keepwright
