// People of the flat town: they stroll from building to building, or run into a house.
#pragma once

#include <span>

#include "base/building/building.hpp"
#include "core/random.hpp"
#include "sprites/dir_sprite.hpp"

namespace Orvessa::Keepwright {

/// A sprite figure on the flat map of the town.
struct FlatActor {
    std::string name;
    std::string visual;
    Vec3 place{0.0f};  ///< in the world
    float scale = 1;
    float fps = 12;
    Vec2 facing{0, -1};  ///< on the screen
    std::string action{SpriteAction::kStand};
};

/// Its node is the driver's parent. Empty, and nothing is left behind, without its art.
Handle<ZARN_DirSprite> AddFlatActor(Handle<Node> root, const FlatActor& actor);

/// Someone who strolls, or flees. Places are in cells.
struct Walker {
    Handle<Node> go;
    Handle<ZARN_DirSprite> ds;
    Vec2 cell{0.0f};
    Vec2 target{0.0f};
    float wait = 0;  ///< seconds to stand yet
    bool fleeing = false;
    bool inside = false;  ///< in the house that it ran to
    float speed = 0.8f;   ///< cells a second
    float alpha = 1;
};

class Strollers {
public:
    using Buildings = std::span<const Handle<Building>>;

    static constexpr float kUntilCalled = 9999;  ///< seconds

    explicit Strollers(Handle<Node> root) : root_(root) {}

    /// Workers, who are at home in the town: more of them for more buildings.
    void SendWorkers(Buildings town);
    /// Civilians beside the stores and mines of a raided town. They stand until they flee.
    void PlaceCivilians(Buildings town);
    /// Each runs to the nearest house.
    void Flee(Buildings town);

    /// Those who stroll pick their next goal in the town.
    void Step(Buildings town, float seconds);

    int Count() const { return Orvessa::Count(walkers_); }
    int CountInside() const;

    /// How many workers a town of so many buildings has.
    static int WorkersFor(int buildings);

private:
    /// Null without its art, and where the 3D town has villagers of its own.
    Walker* Add(std::string_view visual, Vec2 cell);
    Vec2 Around(const Footprint& building);
    void PickNext(Walker& walker, Buildings town);
    void Walk(Walker& walker, float seconds);
    void FadeAway(Walker& walker, float seconds) const;

    Handle<Node> root_;
    std::vector<Walker> walkers_;
    Random random_{8181};
};

}  // namespace Orvessa::Keepwright
