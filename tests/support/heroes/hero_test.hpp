// Tests of 3D heroes in the 2D view, on the generated content.
#pragma once

#include "heroes/figure/char_3d.hpp"
#include "tests/support/sprites/sprite_test.hpp"

namespace Orvessa::Testing {

/// The first and second route of every sect, but for the modular hero's, whose code is empty.
inline constexpr const char* kSectCodes[] = {"TLC", "NM", "NMK", "TV", "TVC", "DM", "DMT", "ND",
                                             "NDC", "TY", "TYD", "CB", "CBC", "TN", "TND", "VD",
                                             "VDK", "CL", "CLK", "MG", "MGL", "DT", "DTK"};

class HeroTest : public SpriteTest {
protected:
    using Hero = Handle<Keepwright::ZARN_Char3D>;

    HeroTest() { Keepwright::HeroModels::Forget(); }
    ~HeroTest() override { Keepwright::HeroModels::Forget(); }

    /// A unit with its sprite driver, and a figure as if it were the player's.
    static Hero Deploy(const std::string& code = "", Vec2 place = {0, 0}) {
        using namespace Keepwright;
        HeroModels::DevSectOverride = code;
        const Handle<Node> unit = NodeAt(place);
        return ZARN_Char3D::Attach(unit, ZARN_DirSprite::Attach(unit, "VYP:a0:h0:w0"));
    }

    /// Its unit walks for that long at a pace in metres a second, and then stands.
    static void March(Hero hero, Vec2 pace, float seconds) {
        const Keepwright::HeroRig& rig = hero->Rig();
        rig.driver->SetLoop(Keepwright::SpriteAction::kWalk);
        Walk(rig.host, pace * rig.M, seconds);
        rig.driver->SetLoop(Keepwright::SpriteAction::kStand);
    }

    /// The square of the screen that its quad covers. Needs a main camera.
    static Bitmap Portrait(Hero hero) {
        const Bitmap screen = Draw();
        const Bounds quad = hero->Rig().card.Quad()->WorldBounds();
        const Int2 low(Camera::Main()->WorldToScreen(quad.Min()));
        const Int2 size = Int2(Camera::Main()->WorldToScreen(quad.Max())) - low;
        return screen.Cropped({low.x, low.y, size.x, size.y});
    }
};

/// Pictures of one size, in rows from the top left: the frames of a move, or a line-up.
Bitmap Strip(std::span<const Bitmap> pictures, int perRow = 8);

}  // namespace Orvessa::Testing
