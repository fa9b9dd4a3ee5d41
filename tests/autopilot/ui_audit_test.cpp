/*
 * Describes screens by hand as lists of placed buttons and texts, runs UiAudit over them and
 * compares the messages that come back. MadeUpScreen gathers the elements in a chain of calls, and
 * Findings hands the gathered screen to the audit. The tests pin how many pixels of overlap or
 * overhang are tolerated, which elements are exempt, and how a message quotes a text.
 */
#include "autopilot/steps/ui_audit.hpp"

#include <gmock/gmock.h>

namespace Orvessa::Keepwright {
namespace {

using testing::ElementsAre;
using testing::StartsWith;

// The safe area runs from x = 50 to x = 950 and over the full height, so sideways overhang is
// measured from those two edges.
constexpr Rect kSafe{50, 0, 900, 500};

/// A screen of 1000 by 500, with a notch at either side.
class MadeUpScreen {
public:
    // Works on a temporary and returns it by value, so calls can be chained and the end of the
    // chain can be stored in a case.
    MadeUpScreen Button(Rect rect, ShownElement rest = {}) && {
        screen_.buttons.push_back(Placed(rect, std::move(rest)));
        return std::move(*this);
    }
    MadeUpScreen Text(Rect rect, std::string text = "chu") && {
        screen_.texts.push_back(Placed(rect, {.text = std::move(text)}));
        return std::move(*this);
    }

    std::vector<std::string> Findings() const { return UiAudit(screen_).messages; }

private:
    // The rect argument replaces whatever rect the element carried. An element without a node gets
    // one of its own, so two such buttons are never the same node or parent and child.
    static ShownElement Placed(Rect rect, ShownElement element) {
        element.rect = rect;
        element.node = element.node ? element.node : Node::Create("x");
        return element;
    }

    ShownScreen screen_{.size = {1000, 500}, .safe = kSafe};
};

TEST(UiAudit, EachFaultOfAScreenIsFoundAndWhatIsOnlyCloseToOneIsNot) {
    const ShownElement covered{.coveredBy = "a veil"};
    const Rect button{100, 100, 100, 100};
    const struct {
        const char* what;
        MadeUpScreen screen;
        const char* finding;  ///< how it begins; null for none
    } cases[] = {
        {"one pixel over the edge", MadeUpScreen().Button({100, -1, 100, 50}), nullptr},
        {"cut off", MadeUpScreen().Button({100, -2, 100, 50}), "MAT NUT"},
        {"cut off at the top", MadeUpScreen().Button({100, 452, 100, 50}), "MAT NUT"},
        {"two pixels into the notch", MadeUpScreen().Button({48, 100, 904, 50}), nullptr},
        {"in the notch", MadeUpScreen().Button({47, 100, 100, 50}), "NGOAI VUNG AN TOAN"},
        {"covered", MadeUpScreen().Button(button, covered), "BI CHE"},
        {"touching", MadeUpScreen().Button(button).Button({197, 100, 100, 100}), nullptr},
        {"on each other", MadeUpScreen().Button(button).Button({195, 100, 100, 100}), "CHONG NUT"},
        {"a corner", MadeUpScreen().Button(button).Button({190, 190, 100, 100}), nullptr},
        {"a text in the notch", MadeUpScreen().Text({900, 100, 60, 20}), "CHU NGOAI VUNG AN TOAN"},
        {"lines that touch", MadeUpScreen().Text({100, 100, 90, 20}).Text({100, 113, 90, 20}),
         "CHONG CHU"},
        {"close lines", MadeUpScreen().Text({100, 100, 90, 20}).Text({100, 115, 90, 20}), nullptr},
        {"ends of lines", MadeUpScreen().Text({100, 100, 90, 20}).Text({186, 100, 90, 20}),
         "CHONG CHU"},
        {"a text on its button", MadeUpScreen().Button(button).Text(button), nullptr},
    };
    for (const auto& each : cases) {
        if (each.finding) {
            // Exactly one message is expected, so a fault that is reported twice or under a second
            // heading fails as well.
            EXPECT_THAT(each.screen.Findings(), ElementsAre(StartsWith(each.finding))) << each.what;
        } else {
            EXPECT_THAT(each.screen.Findings(), ElementsAre()) << each.what;
        }
    }
}

TEST(UiAudit, APartOfAButtonAndWhatIsOutOfReachAreLeftAlone) {
    const Rect place{100, 100, 100, 100};
    // Both buttons fill the same place, which would be an overlap if one node were not inside the
    // other.
    const Handle<Node> card = Node::Create("card");
    const Handle<Node> mark = Node::Create("mark", card);
    EXPECT_THAT(
        MadeUpScreen().Button(place, {.node = mark}).Button(place, {.node = card}).Findings(),
        ElementsAre());
    // The second button is both covered and on top of the first, yet being out of reach silences
    // both findings.
    EXPECT_THAT(MadeUpScreen()
                    .Button(place)
                    .Button(place, {.coveredBy = "a popup", .inReach = false})
                    .Findings(),
                ElementsAre());
}

TEST(UiAudit, AMessageHasTheStartOfALongTextOnOneLine) {
    const std::string text = "Một\ndòng chữ dài hơn hai mươi bốn";
    // The quote ends after 24 characters, not bytes, with the line break turned into a space. The
    // text starts at x = 0, outside the safe area, which is what brings up a message to read.
    EXPECT_THAT(MadeUpScreen().Text({0, 0, 60, 20}, text).Findings(),
                ElementsAre(StartsWith("CHU NGOAI VUNG AN TOAN 'Một dòng chữ dài hơn hai' ")));
}

}  // namespace
}  // namespace Orvessa::Keepwright
