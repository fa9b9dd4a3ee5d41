// One 3D hero, as its layers see it. See docs/heroes/README.md.
#pragma once

#include <map>

#include "heroes/figure/hero_frame.hpp"
#include "heroes/figure/hero_graph.hpp"
#include "heroes/figure/hero_marks.hpp"
#include "heroes/figure/hero_models.hpp"
#include "heroes/figure/hero_room.hpp"
#include "heroes/sects.hpp"
#include "stage/hero_figure.hpp"

namespace Orvessa::Keepwright {

namespace Sim {
struct Unit;
}

/// What a figure is built from.
struct HeroRecipe {
    std::string code{};                   ///< see `HeroModels`
    bool isInstance = false;              ///< it stands for a member of a sect, not for the player
    std::optional<std::string> visual{};  ///< none: that of its unit, or else the player's
    Handle<ZARN_DirSprite> driver{};      ///< the real-time rooms have none
    float scaleMul = 1.1f;
};

/// Members are built in the order in which they stand, so each may use those before it.
class HeroRig {
public:
    HeroRig(Handle<HeroFigure> owner, const HeroRecipe& recipe, const Model& source);
    HeroRig(const HeroRig&) = delete;

    /// False once a corpse has taken its model, room and quad; its frame no longer runs then.
    bool IsAlive() const { return static_cast<bool>(model); }
    bool IsSect() const { return !code.empty(); }
    /// It is the one that `ZARN_TLSkillFx::Hero` gives.
    bool IsHero() const;
    /// Its unit in the simulation, when it is that hero and a battle has one. Until the next step.
    const Sim::Unit* SimUnit() const;
    /// By that unit if there is one, else by its own speed.
    bool SimMoving() const;
    /// Seconds into the core sequence while that plays, else -1.
    float CoreT() const { return graph.core && action.PlaysAttackSlot() ? action.atkT : -1; }

    /// The first node of that name in the model; empty without one. The answer is remembered.
    Handle<Node> FindT(std::string_view name) const;

    /// Where the unit stands in the 2D view.
    Vec3 Position() const { return host->Position(); }
    /// The ground under the model, as a room point; zero once it has died.
    Vec3 RoomGround() const { return room.Ground(); }
    /// The point of the 2D view at which the picture shows a room point.
    Vec3 RoomToWorld(Vec3 roomPoint) const;
    /// Where a room point lies in the 3D world, at its height above the ground; nothing without
    /// that world.
    std::optional<Vec3> To3DRoom(Vec3 roomPoint) const;

    const Handle<HeroFigure> figure;  ///< to run steps on, and to hold in what outlives a frame
    const Handle<Node> host;
    const Handle<ZARN_DirSprite> driver;
    const std::string code;
    const SectHero& sect;
    const std::optional<std::string> instSect;  ///< that code again; none for the player's own
    const std::optional<std::string> instVisual;
    const float M;  ///< world units of the 2D view for each metre of the room

    HeroRoom room;
    Handle<Node> model;
    HeroClips clips;
    HeroGraph graph;
    HeroMarks marks;
    HeroCard card;
    HeroAction action;
    HeroMotion motion;
    HeroLayers layers;

private:
    mutable std::map<std::string, Handle<Node>, std::less<>> bones_;
};

}  // namespace Orvessa::Keepwright
