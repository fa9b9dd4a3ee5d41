/*
 * Checks how a visual's key and an action become a set of frames, from the screen measures up to
 * pixels blended from layers. Small sheets are written into temporary content, so that cut, pivot
 * and colour can be worked out by hand. Launch options choose between the 3D view, whose sets
 * carry timing, and the 2D view, whose sets are drawn from pictures. What is loaded therefore
 * depends on the launch and content in force at that moment.
 */
#include "data/json.hpp"
#include "sprites/dir_sprite.hpp"
#include "sprites/layered_hero.hpp"
#include "tests/support/engine/content_files.hpp"
#include "tests/support/sprites/sprite_test.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace Testing;
using Art = ZARN_TempArt;
using FrameSets = SpriteTest;

std::string Png(Color32 color, int width = 8, int height = 8) {
    return Bitmap(width, height, color).EncodePng();
}

std::string Layer(std::vector<FrameJ> frames) {
    SetJ layer;
    // Counted before the move below, which leaves the vector without its frames.
    layer.fpd = Count(frames);
    layer.frames = std::move(frames);
    return Data::ToJson(layer);
}

TEST(ScreenMeasures, RoundHalvesToEven) {
    // At 100 steps a unit down from 5000 the first two heights fall on 4987.5 and 4962.5, and both
    // go to the even neighbour. The third is 5000 + 2, plus the offset of 3.
    EXPECT_EQ(Art::Order(0.125f), 4988);
    EXPECT_EQ(Art::Order(0.375f), 4962);
    EXPECT_EQ(Art::Order(-0.02f, 3), 5005);
    // Sectors run clockwise on the screen from 0, straight down, in steps of 45 degrees. {0.5, 1}
    // leans about 27 degrees from straight up, past the 22.5 where sector 5 begins. A zero vector
    // has no sector and gives -1.
    const std::pair<Vec2, int> sectors[] = {{{0, -1}, 0}, {{-1, -1}, 1},  {{-1, 0}, 2}, {{0, 1}, 4},
                                            {{1, 0}, 6},  {{0.5f, 1}, 5}, {{0, 0}, -1}};
    for (const auto& [direction, sector] : sectors) {
        EXPECT_EQ(Art::Dir8(direction), sector) << Format::Vector(direction);
    }
    // Right is 270 degrees clockwise from down, the third quarter turn.
    EXPECT_EQ(Art::DirN({1, 0}, 4), 3);
}

TEST_F(FrameSets, EveryFigureHasTimingInTheDefaultProfileAndPixelsInThe2DView) {
    std::vector<std::string> visuals{"TEMP_DEFENDER_ARCHER_01", "VYP:a11:h0:w7", "VYPF:a0:h0:w0"};
    for (const auto& [id, visual] : Art::TROOP_VISUAL) {
        visuals.push_back(visual);
    }
    // The 2D launch has to come last, as the picture below is drawn with whatever profile is then
    // in force.
    for (const bool has3D : {true, false}) {
        Launch(has3D ? std::vector<std::string>{}
                     : std::vector<std::string>{"-zarnprofile", "LEGACY_2D", "-zarnqodev", "1"});
        for (const std::string& visual : visuals) {
            for (const char* action : {"st01", "wlk", "at01", "bat", "die"}) {
                const Ref<FrameSet> set = Art::Load(visual, action);
                ASSERT_TRUE(set) << visual << " " << action;
                EXPECT_EQ(Art::IsDriver(set), has3D) << visual << " " << action;
                EXPECT_EQ(Count(set->frames), 8 * set->fpd);
            }
        }
        // Compares identity, not content: two outfits get one and the same set in 3D, but sets of
        // their own in 2D.
        EXPECT_EQ(Art::Load(visuals[1], "wlk") == Art::Load(visuals[2], "wlk"), has3D)
            << "heroes of a 3D view share their timing";
    }

    LookAtMeadow(4.5f);
    std::vector<Vec2> places;
    for (const std::string& visual : visuals) {
        const int i = Count(places);
        // Six figures to a row: the eighth, i = 7, stands at x -6.5 + 2.6 = -3.9 and y 1.8 - 2.8 =
        // -1.
        places.emplace_back(-6.5f + 2.6f * (i % 6), 1.8f - 2.8f * (i / 6));
        ZARN_DirSprite::Attach(NodeAt(places.back()), visual)->FaceScreen({i % 3 - 1, -1});
    }
    const Bitmap picture = Draw();
    KeepPicture(picture, "sprites_line_up");
    for (int i = 0; i < Count(places); ++i) {
        // Looks half a unit above the feet, where the body should cover the meadow.
        EXPECT_TRUE(ShowsFigure(picture, places[i] + Vec2(0, 0.5f))) << visuals[i];
    }
}

TEST_F(FrameSets, OnlyThePlayersOwnMonkGetsHisSheets) {
    // The first row meets all conditions. The second asks for another outfit than the player's
    // own, the third changes the sect and the fourth the key's prefix; each of these is enough to
    // keep the remapping off.
    const struct {
        std::string sect, own, asked;
        bool isRemapped;
    } cases[] = {{"SECT_01", "VYP:a1", "VYP:a1", true},
                 {"SECT_01", "VYP:a1", "VYP:a2", false},
                 {"SECT_02", "VYP:a1", "VYP:a1", false},
                 {"SECT_01", "VYPF:a1", "VYPF:a1", false}};
    for (const auto& c : cases) {
        const auto state = std::make_shared<ZarnState>();
        state->sectId = c.sect;
        state->heroVisual = c.own;
        ZARN_SliceClient::state = state;
        const Ref<FrameSet> set = Art::Load(c.asked, "at02");
        ASSERT_TRUE(set);
        EXPECT_EQ(set == Art::Load("ORIG_TL_QUORIL", "at02"), c.isRemapped) << c.sect << c.asked;
    }
}

TEST_F(FrameSets, CutsFromTheTopAndTakesDamagedOrEscapingKeysAsMissing) {
    const std::string good =
        R"({"anchorX": 12, "anchorY": 23, "ppu": 50, "blend": "additive",
            "frames": [{"x": 1, "y": 2, "w": 4, "h": 4, "ox": 11, "oy": 20}]})";
    const TemporaryContent content({{"ZARN_ORIG_SHEETS/ORIG_A_st01.json", good},
                                    {"ZARN_ORIG_SHEETS/ORIG_A_st01.png", Png({}, 8, 16)},
                                    {"ZARN_DRIVER/sub/B_st01.json", good},
                                    {"ZARN_DRIVER/BROKEN_st01.json", "{"}});
    const Ref<FrameSet> set = Art::Load("ORIG_A", "st01");
    ASSERT_TRUE(set);
    // The sheet counts y from the top, the rect from the bottom: 16 - 2 - 4 = 10. The pivot is the
    // anchor within the frame: (12 - 11) / 4 = 0.25 across and 1 - (23 - 20) / 4 = 0.25 up.
    EXPECT_EQ(set->frames.at(0)->rect, (Rect{1, 10, 4, 4}));
    EXPECT_EQ(set->frames.at(0)->pivot, Vec2(0.25f, 0.25f));
    EXPECT_TRUE(set->additive && set->dirs == 1 && set->pxScale == 2);

    // B and ORIG_A do exist on disk, so it is the separators in their keys that make them count as
    // missing. BROKEN has a plain key but JSON that does not parse.
    for (const char* visual : {"sub/B", "sub\\B", "../ZARN_ORIG_SHEETS/ORIG_A", "BROKEN"}) {
        // The second load runs because the first came back empty; together they must log the
        // failure once.
        EXPECT_FALSE(Art::Load(visual, "st01") || Art::Load(visual, "st01")) << visual;
        EXPECT_EQ(logs.Count(fmt::format("thieu bo hinh {}_st01", visual)), 1) << visual;
    }
}

TEST_F(FrameSets, LayersBlendInOrderAndBadFramesAreLeftOut) {
    const std::string prefix = "ZARN_REFERENCE/TEMP_VY_PLAYER_";
    const FrameJ atChest{.w = 4, .h = 4, .ox = 160, .oy = 150};
    // Reaches to x 6 + 4 = 10 on a sheet 8 wide.
    const FrameJ beyondSheet{.x = 6, .w = 4, .h = 4, .ox = 160, .oy = 150};
    const FrameJ farAway{.w = 4, .h = 4, .ox = 2300, .oy = 150};
    const TemporaryContent content(
        {{prefix + "ORDER_m_at01.json", R"({"fpd": 4, "orders": ["5,x,8", "8,5", "5,8"]})"},
         {prefix + "U5_R3_m_at01.json", Layer({atChest})},
         {prefix + "U5_R3_m_at01.png", Png({0, 0, 255, 255})},
         {prefix + "U8_R19_m_at01.json", Layer({atChest, atChest, beyondSheet, farAway})},
         {prefix + "U8_R19_m_at01.png", Png({255, 0, 0, 128})}});
    Launch({"-zarnqodev", "1"});
    const std::string visual = "VYP:x5:a6:h:w19";
    // The unknown part x5 and the h without a number are skipped without spoiling the rest of the
    // key.
    EXPECT_EQ(LayeredHero::ParseVy(visual), (LayeredHero::Outfit{.armour = 6, .weapon = 19}));

    const Ref<FrameSet> set = Art::Load(visual, "at01");
    ASSERT_TRUE(set);
    // Frame 0 has the half-transparent red weapon over the blue armour, frame 1 the reverse, so
    // that opaque blue hides the red. Frame 2 loses the weapon that lies beyond its sheet and
    // keeps the armour. Frame 3 would span too large an area and stays blank altogether. The
    // armour's single frame serves for the first three.
    const Color32 expected[] = {
        {128, 0, 126, 255}, {0, 0, 255, 255}, {0, 0, 255, 255}, {0, 0, 0, 0}};
    for (int frame = 0; frame < 4; ++frame) {
        const Sprite& sprite = *set->frames.at(frame);
        EXPECT_EQ(sprite.texture->Pixels().At(ToInt(sprite.rect.x), ToInt(sprite.rect.y)),
                  expected[frame]);
    }
    EXPECT_TRUE(logs.Has("muon giap R3") && logs.Has("ngoai tam anh") && logs.Has("qua lon"));

    const Ref<FrameSet> weapon = Art::LoadWeaponOnly(visual, "at01");
    EXPECT_EQ(weapon->tips.at(0), Vec2(2, 66) / 100.0f);
    // A frame whose weapon was left out has a zero tip, and so the list still lines up with the
    // frames.
    EXPECT_EQ(weapon->tips.at(2), Vec2(0, 0));
}

}  // namespace
}  // namespace Orvessa::Keepwright
