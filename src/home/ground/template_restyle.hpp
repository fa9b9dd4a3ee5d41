// Gives the template's grass, grid and base tiles the game's own art.
#pragma once

#include "core/periodic.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "home/town_on_show.hpp"

namespace Orvessa::Keepwright {

/// Changes those sprites twice a second, since the template makes them anew whenever it builds
/// a view.
class ZARN_World : public Component {
public:
    /// The earth of a base tile on which its building fits.
    static constexpr Color PLOT{0.7f, 0.66f, 0.4f, 1};

    static void Boot();
    /// Changes the sprite, and rescales the node so that it is drawn as large as before.
    static void SwapKeepSize(Handle<SpriteRenderer> renderer, const Ref<Sprite>& sprite);

private:
    static inline Handle<ZARN_World> _i;

    void Start() override;
    void Update() override;
    void Apply() const;

    Ref<Sprite> sGround;
    Ref<Sprite> sGrid;
    Ref<Sprite> sBase;
    Periodic timer{.seconds = 0.5f};
};

}  // namespace Orvessa::Keepwright
