/*
 * Tests the painter on small shapes with known pixels, and then the finished art for what a player
 * would notice. The painter tests check path reading, outlines, bevels and the bytes of soft
 * edges. The art tests decode built PNG files through Built, so the content must have been built
 * first; only the motif test works on the sect data directly.
 */
#include <gtest/gtest.h>

#include "content/generator/kit/paint/sprite.hpp"
#include "content/generator/sects/sects.hpp"
#include "core/files.hpp"
#include "tests/support/core/folders.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

Canvas Built(const std::string& path) {
    return DecodePng(AsBytes(Files::ReadText(Testing::ContentFolder() / (path + ".png")).value()));
}

/// The contrast ratio of the web's accessibility guidelines: 3 is enough for large, bold text.
float Contrast(Colour first, Colour second) {
    // The three weights add up to 1, and the 0.05 keeps black from dividing by zero. White on
    // black gives 1.05 / 0.05 = 21, in whichever order the two are passed.
    const auto luminance = [](Colour c) {
        return 0.2126f * std::pow(c.r, 2.2f) + 0.7152f * std::pow(c.g, 2.2f) +
               0.0722f * std::pow(c.b, 2.2f) + 0.05f;
    };
    return std::max(luminance(first) / luminance(second), luminance(second) / luminance(first));
}

TEST(Painter, ReadsPathsAndRefusesWhatItCannotDraw) {
    // V takes two numbers in a row, so the path goes down to 40 and back to 25. The curve then
    // starts and ends at 25 with its control point at -35, and its middle reaches 12.5 - 17.5 =
    // -5, which is the top of the box rather than -35.
    const Box bounds = Area("M10,20 H30 V40 25 Q20 -35 -5 25 Z").Bounds();
    EXPECT_EQ(bounds.left, -5);
    EXPECT_EQ(bounds.top, -5);
    EXPECT_EQ(bounds.right, 30);
    EXPECT_EQ(bounds.bottom, 40);
    for (const char* path : {"L1 1", "M1", "M0 0 l1 1", "M0 0 Q1 1", "M0 0 L1 1 Z 4", "M0 0 #"}) {
        EXPECT_THROW(Area(path), std::invalid_argument) << path;
    }
}

TEST(Painter, OutlinesHolesAndBevelsFromTheTop) {
    constexpr Colour kGrey = {0.5f, 0.5f, 0.5f};
    // The scale of 2 doubles the drawing: the plate covers pixels 10 to 70 and the hole 28 to 52.
    Canvas canvas(80, 80, 2);
    canvas.Draw(Rectangle({5, 5, 35, 35}) - Circle({20, 20}, 6),
                {.fill = kGrey, .outline = 2, .outlineColour = kBlack, .bevel = 2});

    EXPECT_EQ(canvas.Pixel(40, 5).a, 0);
    EXPECT_EQ(canvas.Pixel(40, 40).a, 0);
    // The outline lies outside the filled shape and is 4 pixels wide here: rows 6 to 9 above the
    // plate, and row 30 just within the hole.
    for (const int outlineY : {6, 9, 30}) {
        EXPECT_NEAR(canvas.Pixel(40, outlineY).a, 1, 0.01f) << outlineY;
        EXPECT_NEAR(canvas.Pixel(40, outlineY).r, 0, 0.01f) << outlineY;
    }
    // Rows 10 and 69 are the first and last of the fill, lit and shaded by the bevel; row 19 lies
    // between and keeps the plain grey.
    EXPECT_GT(canvas.Pixel(40, 10).r, 0.6f);
    EXPECT_NEAR(canvas.Pixel(40, 19).r, 0.5f, 0.01f);
    EXPECT_LT(canvas.Pixel(40, 69).r, 0.4f);
}

TEST(Painter, SoftEdgesKeepTheirColourInTheFile) {
    Canvas canvas(3, 1);
    // Covers the first pixel fully, the second by half and the third not at all. The empty one
    // must still hold the orange, or filtering would blend a dark rim into the edge.
    canvas.Fill(Rectangle({0, 0, 1.5f, 1}), Hex(0xff8000));
    const Bytes bytes = canvas.Bytes();
    EXPECT_EQ(Bytes(bytes.begin() + 4, bytes.begin() + 7), (Bytes{255, 128, 0}));
    EXPECT_NEAR(bytes[7], 128, 1);
    EXPECT_EQ(Bytes(bytes.begin() + 8, bytes.end()), (Bytes{255, 128, 0, 0}));
}

TEST(InterfaceArt, TextCanBeReadOnItsPlate) {
    constexpr Colour kTextOnPaper = Hex(0x30261e);
    const std::pair<const char*, Colour> cases[] = {
        {"ZARN/zarn_panel_wood", kGold},    {"ZARN/zarn_panel_slot", kGold},
        {"ZARN/zarn_panel_paper", kCream},  {"ZARN/zarn_panel_paper", kTextOnPaper},
        {"ZARN/zarn_btn_normal", kGold},    {"ZARN/zarn_btn_primary", kCream},
        {"ZARN/zarn_btn_disabled", kCream}, {"ZARN_UI2/ui2_plaque", kCream},
        {"ZARN_UI3/ui3_tube_a", kCream},    {"ZARN_UI3/ui3_title_plate", kCream},
    };
    for (const auto& [path, text] : cases) {
        const Canvas plate = Built(path);
        // Samples the middle column at three heights, since a plate need not have one shade
        // throughout.
        for (const int percent : {35, 50, 65}) {
            const Colour behind = plate.Pixel(plate.Width() / 2, plate.Height() * percent / 100);
            EXPECT_GE(Contrast(text, behind), 3) << path << " at " << percent;
        }
    }
}

TEST(SectArt, NoTwoSkillsOfASectShareAMotif) {
    const auto outlineOf = [](const SkillLook& skill) {
        std::vector<Polyline> outline;
        for (const Shape::Piece& piece : skill.motif.pieces) {
            std::ranges::copy(piece.lines, std::back_inserter(outline));
        }
        return outline;
    };
    for (const SectLook& sect : SectLooks()) {
        for (const SkillLook& skill : sect.skills) {
            // The count includes the skill itself, so 1 means that no other has the same lines.
            // Colours and the division into pieces play no part.
            EXPECT_EQ(std::ranges::count(sect.skills, outlineOf(skill), outlineOf), 1)
                << sect.prefix << skill.id;
        }
    }
}

TEST(InterfaceArt, GrassRepeatsWithoutASeam) {
    const Canvas grass = Built("ZARN/zarn_ground");
    const int last = grass.Width() - 1;
    // Compares two columns and the two rows of the same numbers in one sum, which needs a square
    // picture.
    const auto difference = [&](int first, int second) {
        float sum = 0;
        for (int i = 0; i <= last; ++i) {
            sum += std::abs(grass.Pixel(first, i).g - grass.Pixel(second, i).g) +
                   std::abs(grass.Pixel(i, first).g - grass.Pixel(i, second).g);
        }
        return sum;
    };
    // The step across the seam, from the last line to the first, must be smaller than the two
    // ordinary steps next to it taken together.
    EXPECT_LT(difference(last, 0), difference(0, 1) + difference(last - 1, last));
}

}  // namespace
}  // namespace Orvessa::Keepwright::Content::Paint
