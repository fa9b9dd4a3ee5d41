#pragma once

#include <functional>
#include <optional>

#include "core/even_walk.hpp"
#include "engine/text/world_text.hpp"
#include "launch/option.hpp"
#include "sprites/dir_sprite.hpp"

namespace Orvessa::Keepwright {

namespace Sim {
struct Building;
}

/// On a defending building's node: drives the figure that stands on it. A master's figure also
/// follows its building through the battle on show.
class ZARN_GuardSkin : public Component {
public:
    /// `battleIndex` is a master's place among the simulation's buildings, and -1 for a guard.
    void Setup(Handle<ZARN_DirSprite> driver, std::string key, float scale, int battleIndex);

    void Attack(Vec3 target);
    /// Writes a player's name over the figure.
    void Label(std::string_view text);

    bool IsMaster() const { return simIndex >= 0; }
    int Dir() const { return ds ? ds->Dir() : 0; }

    /// Masters log their place every frame.
    static constexpr OnWhenOne GuardLog{"-zarnguardlog"};

    Handle<ZARN_DirSprite> ds;  ///< the driver
    std::string visual;
    float scaleMul = 1;  ///< of the figure as it is drawn
    int simIndex = -1;
    Vec3 positionOffset{
        0.0f};            ///< of a master's figure from his place, for whoever spreads a crowd
    int crowdPlace = -1;  ///< among those around him
    /// Called every frame with the world point over the figure's head, where its health bar
    /// belongs.
    std::function<void(Vec3)> placeHealthBar;

private:
    /// A master's way, as simulated in steps and as drawn.
    struct Path {
        Vec3 simOffset;  ///< of the figure from the building's centre
        Vec3 smooth;     ///< where it is drawn
        Vec3 lastSim;
        float simStep = 0;
        float lastSimT = -9;
        Vec2 simDir{0, -1};
        EvenWalk<Vec3> walk{};

        void NoteStep(Vec3 sim);
    };

    void LateUpdate() override;
    void Follow(const Sim::Building& master);
    void LogPlace(Vec3 sim, bool isMoving, float distance) const;

    std::optional<Path> path_;
    Handle<WorldText> label_;
    float attackT_ = -1;  ///< seconds left
    bool logs_ = false;
};

}  // namespace Orvessa::Keepwright
