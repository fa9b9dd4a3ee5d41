// Judges the layout of a screen by the rectangles of what it shows.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/math/rect.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// A button or a text on show.
struct ShownElement {
    Handle<Node> node;  ///< a part of another element does not overlap it
    std::string path{};
    Rect rect{};              ///< in screen pixels
    std::string text{};       ///< a text's own
    std::string coveredBy{};  ///< what a finger meets in place of an enabled button
    /// False under a popup, and where a list shows only a part of it: it is then not judged.
    bool inReach = true;
    bool movesWithTown = false;  ///< and so may leave the safe area
};

struct ShownScreen {
    Vec2 size{0.0f};
    Rect safe{};  ///< what notches and round corners leave free
    std::vector<ShownElement> buttons{};
    std::vector<ShownElement> texts{};
};

/// What is wrong with a screen, or with several.
struct UiFindings {
    int Sum() const { return usLost + usUnsafe + usCovered + usOverlap; }
    UiFindings& operator+=(const UiFindings& other);

    int usLost = 0;                       ///< buttons that are not wholly on the screen
    int usUnsafe = 0;                     ///< buttons and texts outside the safe area
    int usCovered = 0;                    ///< enabled buttons that no finger reaches
    int usOverlap = 0;                    ///< pairs of buttons, and pairs of texts
    std::vector<std::string> messages{};  ///< one for each finding
};

UiFindings UiAudit(const ShownScreen& screen);
/// How many of them are judged.
int CountInReach(const std::vector<ShownElement>& elements);

/// Of each class of component and asset, by the class's name.
std::map<std::string, int> Census();

/// Every button and every text on show, in the order of the scene's search.
ShownScreen MeasureScreen();

}  // namespace Orvessa::Keepwright
