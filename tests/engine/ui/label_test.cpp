/*
 * Checks that a label's measures, glyphs and pixels follow its text, box and font, and that text
 * changes are announced. Most tests read the label straight after a change without running a
 * frame, so its layout has to be brought up to date on reading. Only the pixel test draws.
 */
#include "engine/ui/label.hpp"

#include "engine/ui/canvas.hpp"
#include "tests/support/engine/content_files.hpp"
#include "tests/support/engine/pixel_test.hpp"

namespace Orvessa::Testing {
namespace {

class LabelTest : public PixelTest {
protected:
    LabelTest() : PixelTest(200, 100) {
        AddPixelCamera();
        canvas->Add<Canvas>();
    }

    Handle<Label> AddLabel(std::string_view text, float size = 20) {
        return AddWidget<Label>(canvas, "Label", Placement::Edges(0, 0, 100, 50), text,
                                TextFormat{.size = size});
    }

    const Handle<Node> canvas = Node::Create("Canvas");
};

TEST_F(LabelTest, MeasuresFollowTheTextAndTheBoxAtOnce) {
    const Handle<Label> label = AddLabel("0000 0000 0000");
    EXPECT_TRUE(label->Overflows());
    // The text wraps into two lines of 25.6, and 51.2 is just more than the box's 50, hence the
    // overflow. At its full preferred width it fits on one line.
    EXPECT_FLOAT_EQ(label->PreferredSize(kVertical), 2 * 25.6f);

    label->GetRect()->SetWidth(label->PreferredSize(kHorizontal));
    EXPECT_FALSE(label->Overflows());
    label->SetText("0");
    EXPECT_NEAR(label->TextBounds().x, label->GetRect()->LocalRect().x, 1.5f);
    EXPECT_LT(label->TextBounds().width, 12);
}

TEST_F(LabelTest, SmallTextKeepsItsPixelsWhereverItsBaselineFalls) {
    const Handle<Label> label = AddLabel("ĐEẾ", 12);
    const int solid = CountPixels(Draw(), kWhite, 30);
    // Keeps the comparisons below from passing on an empty picture.
    EXPECT_GT(solid, 15);
    // Four quarter steps move the label by one whole pixel, so the baseline passes through each
    // fraction on the way.
    for (int step = 0; step < 4; ++step) {
        label->GetRect()->SetAnchoredPosition(label->GetRect()->AnchoredPosition() -
                                              Vec2(0, 0.25f));
        EXPECT_EQ(CountPixels(Draw(), kWhite, 30), solid) << step;
    }
}

TEST_F(LabelTest, TheTranslatorHearsOfFirstAndChangedTextsOnly) {
    const Subscriber translator;
    std::vector<std::string> heard;
    // Connected before the label exists, or its first text would go unheard. Setting the same text
    // again or making it bold must add nothing.
    TextElement::AnyTextChanged().Connect(
        &translator, [&](Handle<Component> text) { heard.push_back(text.As<Label>()->Text()); });
    const Handle<Label> label = AddLabel("Đóng");
    label->SetText("Đóng");
    label->SetBold(true);
    label->SetText("Close");
    EXPECT_EQ(heard, (std::vector<std::string>{"Đóng", "Close"}));
}

TEST_F(LabelTest, AFallbackAddedLaterReachesTextThatWasAlreadySet) {
    const Ref<Font> latin = std::make_shared<Font>(
        "Latin", std::vector{FontWeights{.regular = Font::Default()->FaceFor(U'a', false)}});
    const Handle<Label> label = AddLabel("★");
    label->SetFont(latin);
    // Glyph 0 is a font's sign for a missing character. Reading it here also makes the label lay
    // itself out, so the check below would catch a layout that was kept from before the fallback.
    EXPECT_EQ(label->Layout().glyphs.at(0).id, 0u);

    latin->SetFallbacks({Font::Default()});
    EXPECT_NE(label->Layout().glyphs.at(0).id, 0u);
}

TEST_F(LabelTest, ADamagedFontIsALoggedMissAndTheLabelShowsNothing) {
    // Has to be in place before the label is made, so that the label meets the damaged font.
    const TemporaryContent content(FileSet{{"Fonts/SDF.ttf", "not a font"}});
    const Handle<Label> label = AddLabel("Đóng");
    EXPECT_EQ(label->PreferredSize(), Vec2(0));
    EXPECT_TRUE(label->Layout().glyphs.empty());
    // One entry, although the label was asked twice.
    EXPECT_EQ(logs.Count("Fonts/SDF"), 1);
}

}  // namespace
}  // namespace Orvessa::Testing
