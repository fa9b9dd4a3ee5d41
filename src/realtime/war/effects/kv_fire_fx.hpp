// Fire, blasts, magic and water in the 3D scene of a war.
#pragma once

#include "engine/render/assets/material.hpp"
#include "realtime/war/effects/war_emitter.hpp"

namespace Orvessa::Keepwright {

/// What a shot with a comet's head is.
enum class CometKind { Stone, Magic, Healing };

/// Without its sheet of pictures, only the comets' heads and the craters show.
class ZARN_KvFireFx {
public:
    static constexpr int kSheetSide = 6;  ///< pictures along each side of the sheets of fire

    /// The burning fire's sheet; null when it is missing.
    static Ref<Material> BurnMat();

    /// Sets a flying stone on fire. `unit` is world units to a metre, here and below.
    static void Fireball(Handle<Node> rock, float unit);
    /// Where a stone lands.
    static void Blast(const WarSpot& spot, float scale);
    /// The hole that it leaves; `spot` is already scaled.
    static void Crater(const WarSpot& spot);
    static void MagicHit(const WarSpot& spot, bool heal);
    /// Shows a shot as a glowing head with a trail, in place of its own model.
    static void Comet(Handle<Node> shot, float unit, CometKind kind);

    /// Makes the droplets and rings that all who wade share. Once is enough while `parent` lives.
    static void WadeInit(Handle<Node> parent, float unit);
    /// `size` is 1 for a man.
    static void Wade(Vec3 at, float unit, float size, int drops);
    /// Where something heavy falls into water.
    static void Splash(const WarSpot& spot, float scale, bool steam);
};

}  // namespace Orvessa::Keepwright
