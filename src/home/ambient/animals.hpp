// One wild animal at a time, which crosses the outskirts of the player's 3D town.
#pragma once

#include <span>

#include "engine/animation/animation_graph.hpp"
#include "engine/math/vectors.hpp"
#include "home/ambient/animal_kinds.hpp"

namespace Orvessa::Keepwright {

/// A way past the town, just outside its building grid. Points are in cells.
struct AnimalRoute {
    Vec2 a{0.0f};
    Vec2 b{0.0f};
    int side = 0;    ///< 0 along the lower edge, 1 along the left one
    int plants = 0;  ///< that stand on it
};

/// The clearest of a few.
AnimalRoute ChooseRoute(std::span<const Vec2> plants);

class ZARN_Animals : public Component {
public:
    /// Makes the only one, unless animals or all ambient life are switched off.
    static void Boot();

    /// Turns a model that faces -z to where it should look.
    static Quat FaceFix();

    // ---- For scenarios

    static inline int Spawned = 0;
    static inline std::string Last;       ///< the kind that came last,
    static inline Handle<Node> CurGo;     ///< and its model
    static inline bool TestHold = false;  ///< it stays, and plays its clip on
    /// Shows a clip of the animal that is there now, if any.
    static void ForceClip(std::string_view name);
    static const std::string& CurClip() { return _clip; }

    /// The town must have been built.
    int ExecutionOrder() const override;

private:
    struct Ani {
        const AnimalKind* k = nullptr;
        Handle<Node> holder;
        Handle<Node> go;
        AnimationGraph g;
        std::string clip;
        AnimalRoute route;
        Vec2 pos{0.0f};  ///< in cells
        AnimalMind mind;
        bool done = false;  ///< it has reached the end of its way
    };

    static std::optional<Ani> Spawn(const AnimalKind& kind);
    static void Tick(Ani& ani);
    static void LookAround(const Ani& ani);
    static void Flee(Ani& ani);
    static void Play(Ani& ani, std::string_view name);
    static void Face(const Ani& ani, Vec2 direction, bool snap);
    static void Move(Ani& ani, float speed);

    void Update() override;
    void AwaitNext();
    void Kill();

    static inline Handle<ZARN_Animals> inst;
    static inline std::string _clip;

    std::optional<Ani> cur;
    float nextT = 25;  ///< game time from which the next may come
};

}  // namespace Orvessa::Keepwright
