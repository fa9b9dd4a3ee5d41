#pragma once

#include <optional>
#include <vector>

#include "data/kinds.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "engine/scene/node.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

/// Dresses the shots of siege engines and sorcerers, and plays their impacts. Where it declines,
/// the caller keeps its plain look.
class ZARN_ProjFx {
public:
    /// A dressed shot, which its owner holds while it flies.
    struct Live {
        /// Every frame, with the direction of its motion on screen and its sorting order.
        void Tick(Vec3 motion, int order) const;
        /// On arrival: leaves its trails behind and plays the impact. The caller destroys the shot.
        void Detach(Vec3 at) const;

        Data::UnitID owner{};
        Handle<SpriteRenderer> comet{};
        Handle<SpriteRenderer> glow{};
        Handle<SpriteRenderer> hideCore{};
        std::vector<Handle<Node>> ps{};
        std::vector<Handle<Node>> trails{};
    };

    /// Shots leave trails, and burst where they strike.
    static constexpr OnUnlessZero On{"-zarnprojfx"};
    /// The effect sheet is there.
    static bool Ready();
    /// Null outside the sheet, or without it.
    static Ref<Sprite> Tile(int index);
    static Ref<Material> AddMat();

    /// For a catapult's or a ballista's shot.
    static std::optional<Live> Attach(Handle<Node> shot, Data::UnitID owner,
                                      Handle<SpriteRenderer> core);
    /// The orb then looks after itself, and bursts when its node is destroyed.
    static bool AttachOrb(Handle<Node> projectile, Handle<SpriteRenderer> core);
    static void Impact(Data::UnitID owner, Vec3 at, int order);

    // For captures.
    static inline Vec3 LastBlastAt{0};
    static inline float LastBlastT = -9;

private:
    /// A boulder's ball of fire; false when it is switched off or its sheet is missing.
    static bool SimBlast(Handle<Node> parent, Vec3 at, int order);
};

}  // namespace Orvessa::Keepwright
