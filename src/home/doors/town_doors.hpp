// Finds the doors of the built town, hangs leaves in them, and swings these.
#pragma once

#include "home/doors/action_world.hpp"
#include "world3d/city/hooks.hpp"

namespace Orvessa::Keepwright {

/// The leaves of one door.
class DoorLeaves {
public:
    /// `toward` is where its free edge swings to, and `edge` the way to that edge.
    void Hang(Handle<Node> hinge, Vec3 edge, Vec3 toward);
    /// Opens them by that many degrees.
    void Turn(float degrees) const;

    int Size() const { return Count(leaves); }

private:
    struct Leaf {
        Handle<Node> hinge;
        Quat baseRot;
        float sgn = 1;
    };
    std::vector<Leaf> leaves;
};

/// The moving doors of the town that stands. Without `-zarnaw01` there are none.
class TownDoors {
public:
    /// While the town is being built, for each gate whose model has leaves.
    static void RegisterGate(const CityHooks::MovableGate& gate);
    /// Once every building stands. Without a definition a building's door stays as it is.
    static void RegisterBuildings();
    /// Once a frame.
    static void Pose();
    static void Clear();

    /// Null without any.
    static std::shared_ptr<ZARN_ActionWorld> World() { return world_; }

private:
    static const Door& Add(Door door, DoorLeaves leaves);

    static inline std::shared_ptr<ZARN_ActionWorld> world_;
    static inline std::vector<DoorLeaves> leaves_;  ///< in the order of the doors
};

}  // namespace Orvessa::Keepwright
