/*
 * Runs rows, columns, grids and fitters on a 300 by 100 panel and compares where their members
 * land. A change to a member or to the options marks the layout for a rebuild, which happens in
 * the next frame or at once through Layout::RebuildNow, so the tests do one or the other before
 * reading a rectangle. Widths are settled before heights, because a height may depend on the width
 * that was given. Positions count from the bottom-left corner, while a column fills from the top
 * unless its alignment says otherwise.
 */
#include "engine/ui/layout_groups.hpp"
#include "engine/ui/layout_sizes.hpp"
#include "tests/engine/ui/widget_fixture.hpp"

namespace Orvessa {
namespace {

/// Like wrapped text: the narrower it is, the taller it wants to be.
class Wrapping : public Graphic {
public:
    void Paint(Painter&) override {}
    float PreferredSize(Axis axis) override {
        // The height divides by the width the rectangle has at that moment, so it is right only
        // once the horizontal pass is over: 4000 over a width of 200 gives 20.
        return axis == kHorizontal ? area_ / 10 : area_ / GetRect()->Width();
    }
    void SetArea(float area) {
        area_ = area;
        // The area is the graphic's own field, so the layout has to be told that the wishes based
        // on it have changed.
        PreferredSizeChanged();
    }

private:
    float area_ = 4000;
};

class LayoutTest : public WidgetTest {
protected:
    Handle<LayoutRect> AddCell() { return AddRect(panel, "Cell", Box(0, 0, 40, 20)); }
    Handle<LayoutRect> AddElement(const ElementOptions& options) {
        return AddWidget<LayoutElement>(panel, "Element", {}, options)->GetRect();
    }

    Handle<LayoutRect> rect = AddRect(canvas, "Panel", Box(0, 0, 300, 100));
    // Initialised from rect, so it has to stay declared after it.
    Handle<Node> panel = rect;
};

TEST_F(LayoutTest, ARowGivesMinimumThenPreferredThenSpareRoom) {
    // Padding and spacing take 5 + 10 + 5 = 20 from the room before the members share the rest.
    panel->Add<HorizontalLayout>(LinearOptions{.spacing = 10,
                                               .padding = Padding::All(5),
                                               .controlWidth = true,
                                               .controlHeight = true,
                                               .expandHeight = true});
    const auto first = AddElement({.minWidth = 20, .preferredWidth = 100, .flexibleWidth = 1});
    const auto second = AddElement({.minWidth = 60, .flexibleWidth = 3});
    const struct {
        float room, first, second;
    } cases[] = {{50, 20, 60}, {140, 60, 60}, {180, 100, 60}, {260, 120, 120}};
    for (const auto& c : cases) {
        rect->Place(Box(0, 0, c.room, 100));
        Layout::RebuildNow();
        EXPECT_THAT(first->WorldRect(), IsRect(5, 5, c.first, 90));
        EXPECT_THAT(second->WorldRect(), IsRect(15 + c.first, 5, c.second, 90));
    }
}

TEST_F(LayoutTest, AColumnFollowsEveryChangeOfItsMembersAndOtherwiseRests) {
    const auto column =
        panel->Add<VerticalLayout>(LinearOptions{.spacing = 5, .alignment = Anchor::kTopRight});
    const auto first = AddCell();
    const auto second = AddCell();
    const auto last = AddCell();
    const auto element = second->GetNode()->Add<LayoutElement>();
    // The steps build on each other. The last cell's bottom is 100 less the heights and gaps above
    // it and its own 20: at first 100 - 20 - 5 - 20 - 5 - 20 = 30, and 55 once the first cell is
    // hidden.
    const struct {
        std::function<void()> change;
        float bottomOfLast;
    } steps[] = {
        {[] {}, 30},
        {[&] { first->SetHeight(30); }, 20},
        {[&] { first->GetNode()->SetActive(false); }, 55},
        {[&] { element->Edit().ignoreLayout = true; }, 80},
        {[&] { first->GetNode()->SetActive(true); }, 45},
        {[&] { column->Edit().spacing = 0; }, 50},
        {[&] { first->GetNode()->DestroyNow(); }, 80},
        {[&] { AddCell()->GetNode()->SetAsFirstSibling(); }, 60},
        {[&] { column->Edit().alignment = Anchor::kBottomRight; }, 0},
    };
    for (const auto& step : steps) {
        const std::int64_t before = Layout::RebuildCount();
        step.change();
        RunFrames();
        EXPECT_THAT(last->WorldRect(), IsRect(260, step.bottomOfLast, 40, 20));
        RunFrames(3);
        // One change costs one rebuild and the three idle frames add none. The first step changes
        // nothing itself; its rebuild comes from the setup above.
        EXPECT_EQ(Layout::RebuildCount(), before + 1);
    }
}

TEST_F(LayoutTest, NestedFittersSettleWidthsBeforeHeightsInOneRebuild) {
    // The options for the bubble, which pass its width on to the text and take the text's height
    // back.
    const LinearOptions fills{.controlWidth = true, .controlHeight = true, .expandWidth = true};
    panel->Add<VerticalLayout>(LinearOptions{.controlWidth = true, .expandWidth = true});
    panel->Add<SizeFitter>(FitOptions{.height = true});
    const Handle<Node> bubble = AddWidget<VerticalLayout>(panel, "Bubble", {}, fills);
    bubble->Add<SizeFitter>(FitOptions{.height = true});
    const auto text = AddWidget<Wrapping>(bubble, "Text");
    AddCell();

    rect->SetWidth(200);
    Layout::RebuildNow();
    // The text is given 200, though it prefers 400, and so wants 4000 / 200 = 20 in height. The
    // bubble fits that, and the panel fits the bubble plus the cell of 20.
    EXPECT_EQ(rect->Height(), 20 + 20);
    text->SetArea(10000);
    Layout::RebuildNow();
    // The larger area makes the text prefer 1000 in width, yet it stays at 200 and grows to 10000
    // / 200 = 50.
    EXPECT_EQ(text->GetRect()->Size(), Vec2(200, 50));
    EXPECT_EQ(rect->Height(), 50 + 20);
}

TEST_F(LayoutTest, AGridWrapsByWidthColumnsOrRows) {
    const auto grid = panel->Add<GridLayout>(GridOptions{.cellSize = {70, 20}, .spacing = {4, 6}});
    Handle<LayoutRect> fifth;
    for (int i = 0; i < 5; ++i) {
        fifth = AddCell();
    }
    // Zero leaves a count open. With both open, four columns of 70 and gaps of 4 fit into 300, so
    // the fifth cell starts a second row. Two columns make three rows, 3 * 20 + 2 * 6 = 72 high.
    // Two rows make three columns, which puts the fifth cell second in the lower row, at x = 74.
    const struct {
        int columns, rows;
        Vec2 alignment, corner;
        float height;
    } cases[] = {{0, 0, Anchor::kTopLeft, {0, 54}, 46},
                 {2, 0, Anchor::kTopRight, {156, 28}, 72},
                 {0, 2, Anchor::kBottomLeft, {74, 0}, 46}};
    for (const auto& c : cases) {
        grid->Edit().columns = c.columns;
        grid->Edit().rows = c.rows;
        grid->Edit().alignment = c.alignment;
        Layout::RebuildNow();
        EXPECT_THAT(fifth->WorldRect(), IsRect(c.corner.x, c.corner.y, 70, 20));
        EXPECT_EQ(grid->Wish(kVertical).preferred, c.height);
    }
}

TEST_F(LayoutTest, AnAspectFitterStaysInsideAParentThatChanges) {
    // The ratio is width to height. At 300 by 100 the height limits it to 200 by 100, centred with
    // 50 on either side; at 100 by 100 the width does, giving 100 by 50.
    const auto fitter = AddWidget<AspectFitter>(panel, "Fit", {}, 2.0f);
    RunFrames();
    EXPECT_THAT(fitter->GetRect()->WorldRect(), IsRect(50, 0, 200, 100));
    rect->Place(Box(0, 0, 100, 100));
    RunFrames();
    EXPECT_THAT(fitter->GetRect()->WorldRect(), IsRect(0, 25, 100, 50));
}

TEST_F(LayoutTest, ACopyOfAHiddenTemplateLaysOutItsOwnChildren) {
    // Hidden before the layout is added, so the template's own cells are not arranged and keep the
    // place AddCell gave them.
    panel->SetActive(false);
    panel->Add<HorizontalLayout>(LinearOptions{.spacing = 10});
    AddCell();
    const auto original = AddCell();
    const Handle<Node> copy = panel->Copy(canvas);
    copy->SetActive(true);
    RunFrames();
    EXPECT_THAT(copy->Child(1)->Get<LayoutRect>()->WorldRect(), IsRect(50, 80, 40, 20));
    // Had the copy's layout reached for the template's cells, this one would have moved.
    EXPECT_THAT(original->WorldRect(), IsRect(0, 0, 40, 20));
}

}  // namespace
}  // namespace Orvessa
