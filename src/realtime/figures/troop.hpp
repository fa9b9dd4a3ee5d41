// A soldier in the town's 3D scene of a room: a monster of the tower, or one of a battle.
#pragma once

#include "figures/troops/npc_3d.hpp"
#include "realtime/scene/scene.hpp"

namespace Orvessa::Keepwright {

struct MpTroop {
    enum Side { Own = 1, Foe = 2 };

    Handle<Node> host;
    Handle<ZARN_Npc3D> n3;  ///< none where there is no such model
    Handle<ZARN_DirSprite> drv;

    struct Look {
        std::string name;  ///< of its node
        std::string kind;  ///< of troop
        float scale = 1.0f;
        Side side = Foe;
    };
    void BuildTroop(const MpScene& scene, Vec3 at, const Look& look);
    void MoveTroop(const MpScene& scene, Vec3 at, Vec3 facing) const;
    void Strike() const;
    /// Whoever has died leaves a body.
    void RemoveTroop(bool died);

    /// 256 make a turn; 0 is +z, and 64 is +x.
    static Vec3 FacingOf(int yaw);
};

}  // namespace Orvessa::Keepwright
