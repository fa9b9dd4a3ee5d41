// The still props, moving props and passers-by that the tier map puts on the flat home.
#pragma once

#include "home/buildings/visual_tier.hpp"
#include "sprites/dir_sprite.hpp"

namespace Orvessa::Keepwright {

class ZARN_HomeDressing : public Component {
public:
    static void Boot();

    // What the last build made; 0 while nothing is built.
    static inline int props = 0;
    static inline int anims = 0;
    static inline int actors = 0;

private:
    static constexpr float K = 240;  ///< pixels of art for the width of a cell

    struct Anim {
        Handle<SpriteRenderer> sr;
        Ref<FrameSet> frames;
        float fps = 8;
        float t = 0;  ///< in frames
    };
    struct Actor {
        Handle<Node> go;
        Handle<ZARN_DirSprite> ds;
        std::vector<Vec2> path;  ///< in cells; empty for one who stands
        std::size_t next = 0;
        float speed = 0;  ///< cell widths a second
    };

    static inline Handle<ZARN_HomeDressing> _i;

    void Update() override;
    void Build(const std::vector<HomeDress>& entries);
    void Clear();
    void MakeProp(const HomeDress& entry);
    void MakeActor(const HomeDress& entry);
    static void StepActor(Actor& actor, float seconds);

    Handle<Node> root;
    std::vector<Anim> animList;
    std::vector<Actor> actorList;
};

}  // namespace Orvessa::Keepwright
