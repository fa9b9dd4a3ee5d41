// Plays a pre-rendered sheet of effect frames as one additive sprite.
#pragma once

#include <string>
#include <vector>

#include "engine/render/sprite_renderer.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

class ZARN_Flipbook : public Component {
public:
    /// Each is one world unit wide.
    using Frames = Ref<const std::vector<Ref<Sprite>>>;

    /// The frames of a sheet run in rows from its top left.
    struct Cut {
        int columns = 1;
        int rows = 1;
        int count = 1;
    };

    struct Placing {
        Vec3 at{0};
        float width = 1;
        float degrees = 0;  ///< about the view's axis
        bool loop = false;
        float squashY = 1;
    };

    static constexpr NumberOption Fps{"-zarnvfx3dfps", 20};
    /// The sheet of that name below "ZARN_VFX3D/", as it was first cut; null while it is missing.
    static Frames Load(const std::string& name, const Cut& cut);
    /// Empty without frames. Unless it loops, it destroys its node after the last.
    static Handle<ZARN_Flipbook> Spawn(Frames frames, const Placing& placing);

    ZARN_Flipbook(Frames frames, bool loop);

    /// Goes on playing while it fades, and then destroys its node.
    void Fade(float seconds);

    static inline int Plays = 0;
    static inline std::int64_t TexBytes = 0;  ///< of all sheets loaded

private:
    void OnCreated() override;
    void Update() override;
    Steps FadeAway(float seconds);

    Handle<SpriteRenderer> renderer_;
    Frames frames_;
    bool loop_;
    float fps_;
    float started_;
};

}  // namespace Orvessa::Keepwright
