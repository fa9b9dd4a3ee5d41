// Two figures on grass, for effects to be played between.
#pragma once

#include "effects/vfx.hpp"
#include "tests/support/engine/pixel_test.hpp"

namespace Orvessa::Testing {

class DuelTest : public PixelTest {
protected:
    using Host = Handle<Keepwright::ZARN_VfxHost>;

    static constexpr int kWidth = 330;
    static constexpr int kHeight = 230;
    static constexpr Color kGrass = Color::Hex(0x6a9a40);

    DuelTest();
    ~DuelTest() override;

    static Host AddFigure(Vec3 feet);
    /// Puts both figures back where they began, as new ones.
    void ResetFigures();

    /// The pool's renderers that have something to draw, of all modules or of one key's.
    static std::vector<Handle<Renderer>> Drawn(std::string_view key = "");
    /// How many modules of that key are playing.
    static int Playing(std::string_view key);

    Host caster;
    Host target;  ///< to the right of the caster
};

}  // namespace Orvessa::Testing
