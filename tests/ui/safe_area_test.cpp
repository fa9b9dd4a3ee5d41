/*
 * Checks how layouts keep clear of screen insets and of each other. Insets are given as left,
 * right, top and bottom through a launch option, and the components then need a few frames to
 * settle before rectangles are read. The screen is 1920 x 1080 unless a test changes it, so canvas
 * units and pixels agree.
 */
#include "ui/layout/safe_area.hpp"

#include "tests/ui/ui_test.hpp"
#include "ui/layout/fit_left_of.hpp"
#include "ui/layout/middle_page.hpp"
#include "ui/skin/ui_skin.hpp"

namespace Orvessa::Keepwright {
namespace {

class SafeArea : public UiTest {
protected:
    static void Simulate(const char* insets) {
        Screen::SetSize(1920, 1080);
        // The option and the screen size are set before the skin is booted and frames run, so that
        // these already work with the new area.
        Testing::LaunchWith({"-zarnsafe", insets});
        ZARN_UiSkin::Boot();
        RunFrames(4);
    }

    static Rect Seen(Handle<Node> node) { return node->Get<LayoutRect>()->WorldRect(); }
};

TEST_F(SafeArea, SimulatedInsetsNeverGiveAnEmptyArea) {
    // The first area is 1920 - 88 wide and 1080 - 34 high. Fewer than four numbers count as no
    // insets at all, an unreadable number as 0, and insets larger than the screen still leave a
    // height of 1.
    const std::pair<const char*, Rect> cases[] = {{"88,0,0,34", {88, 34, 1832, 1046}},
                                                  {"100,50", {0, 0, 1920, 1080}},
                                                  {"x,0,2000,2000", {0, 2000, 1920, 1}}};
    for (const auto& [insets, area] : cases) {
        Simulate(insets);
        EXPECT_EQ(ZARN_SafeArea::Rect(), area) << insets;
    }
}

TEST_F(SafeArea, OnlyStretchedRootsNearTheCanvasAreFitted) {
    const std::pair<const char*, float> leftEdges[] = {{"Main/Elements", 96},
                                                       {"a/b/Root", 96},
                                                       {"a/b/c/Root", 0},
                                                       {"Safe/Root1920", 0},
                                                       {"Half/Root", 0}};
    for (const auto& [path, left] : leftEdges) {
        At(path);
    }
    // Anchored to half the width, this root is not stretched and must stay at 0, as does the one
    // that is a level too deep.
    At("Half/Root")->Get<LayoutRect>()->Place(Fractions({0, 0}, {0.5f, 1}));
    Simulate("96,96,0,0");
    for (const auto& [path, left] : leftEdges) {
        EXPECT_NEAR(Seen(At(path)).x, left, 0.1f) << path;
    }
    // Insets of 96 on both sides leave 1728 of 1920, and the height shrinks by the same 0.9 to
    // keep the proportions.
    EXPECT_NEAR(Seen(At("Main/Elements")).height, 0.9f * 1080, 0.1f);
    EXPECT_NEAR(Seen(Node::FindActive("~ZARN_SafeSim/Bar1")).x, 1824, 0.1f);

    // Once fitted, a root must not be fitted again in later frames, or the counter would go on
    // rising.
    const int changes = ZARN_SafeArea::Fitted;
    RunFrames(5);
    EXPECT_EQ(ZARN_SafeArea::Fitted, changes);
}

TEST_F(SafeArea, TheHeroRowSettlesBetweenTheBattleAndShopButtons) {
    AddRect(At("Main/Elements"), "Button_Battle", Edges{20, 900, 300, 1060});
    const auto shop = AddRect(At("Main/Elements"), "Button_Shop", Edges{1600, 900, 1900, 1060});
    const Handle<Node> block = Kit::Root(Kit::MakeCanvas("~ZARN_SliceHome", 1));
    const Handle<Node> row = Kit::Button4(block, "Btn", "", 0, {100, 950, 1700, 1050}, false);
    Simulate("0,0,0,0");
    // The row ends up 12 away from both buttons: 300 + 12 and 1600 - 12.
    EXPECT_NEAR(Seen(row).x, 312, 1);
    EXPECT_NEAR(Seen(row).Right(), 1588, 2);

    // Now 176 units are left for a row 1600 wide, which would need a scale of 0.11. Shrinking
    // stops at 0.55 instead.
    shop->Place(Edges{500, 900, 800, 1060});
    RunFrames(4);
    EXPECT_NEAR(block->LocalScale().x, 0.55f, 0.001f);
}

TEST_F(SafeArea, APageStandsInTheMiddleOfATallerScreenAndOfWhatANotchLeaves) {
    const Handle<Node> root = MiddlePage::AddRoot(Kit::MakeCanvas("Pages", 1));
    const auto page = AddRect(root, "Page", Edges{0, 0, 1920, 1080});
    const struct {
        int width, height;
        const char* insets;
        Rect page;
    } cases[] = {{1920, 1080, "0,0,0,0", {0, 0, 1920, 1080}},
                 {1024, 768, "0,0,0,0", {0, 96, 1024, 576}},
                 {1024, 768, "0,0,0,100", {0, 146, 1024, 576}},
                 {2400, 1080, "200,0,0,0", {340, 0, 1920, 1080}}};
    for (const auto& c : cases) {
        Simulate(c.insets);
        // This must follow Simulate, which sets the screen back to 1920 x 1080. At 1024 x 768 the
        // page is 576 high, leaving 96 below it; with 100 cut off at the bottom it is 100 + (668 -
        // 576) / 2 = 146.
        Screen::SetSize(c.width, c.height);
        RunFrames(4);
        EXPECT_LT(glm::distance(Seen(page).Min(), c.page.Min()), 1) << c.width << " " << c.insets;
        EXPECT_LT(glm::distance(Seen(page).Max(), c.page.Max()), 1) << c.width << " " << c.insets;
    }
}

TEST_F(SafeArea, ATextBoxGivesWayToABlockerAndRecovers) {
    const auto place = Placement::At(Anchor::kTopLeft, {0, 0}, {600, 50}, Anchor::kTopLeft);
    const auto label = Kit::Text(canvas, "Sect", "Thiếu Lâm", 30, kWhite, TextAlign::Left, place);
    const auto blocker = AddRect(canvas, "Timer");
    const auto fit = label->GetNode()->Add<ZARN_FitLeftOf>();
    fit->blockers = {blocker};
    fit->text = label;
    // The box ends 8 before the blocker, but never gets narrower than 80 here, even with the
    // blocker at 20. A blocker below the text's 50 units of height does not count, and the full
    // 600 comes back.
    const std::pair<Edges, float> cases[] = {
        {{408, 0, 900, 50}, 400}, {{20, 0, 900, 50}, 80}, {{408, 60, 900, 90}, 600}};
    for (const auto& [edges, width] : cases) {
        blocker->Place(edges);
        RunFrames();
        EXPECT_NEAR(label->GetRect()->Width(), width, 0.1f);
        EXPECT_EQ(label->GetFormat().autoSize, width < 600);
    }
    EXPECT_EQ(label->FontSize(), 30);
}

}  // namespace
}  // namespace Orvessa::Keepwright
