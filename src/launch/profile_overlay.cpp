/*
 * Puts a label with the profile's name on a node of its own that outlives scene changes, and draws
 * it anew on each late update. `Show` makes a new node at every call, so a second call would give
 * a second label.
 */
#include "launch/profile_overlay.hpp"

#include <algorithm>

#include "engine/platform/screen.hpp"
#include "engine/scene/node.hpp"
#include "engine/text/overlay.hpp"
#include "launch/profile.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kDepth = -20000;
constexpr int kLinesOnScreen = 60;
constexpr int kSmallestFont = 12;
constexpr Rect kLabelArea{.x = 8, .y = 4, .width = 600, .height = 40};
constexpr Rect kShadowArea{.x = 9, .y = 5, .width = 600, .height = 40};
constexpr Color kGold{1, 0.85f, 0.3f, 1};
constexpr Color kShadow{0, 0, 0, 0.7f};

}  // namespace

void ZARN_ProfileOverlay::Show() {
    const Handle<Node> node = Node::Create("~ZARN_ProfileOverlay");
    node->KeepAcrossScenes();
    node->Add<ZARN_ProfileOverlay>();
}

void ZARN_ProfileOverlay::LateUpdate() {
    // Kept after the first draw: a height of 2160 gives 36, while 480 gives 8, which the minimum
    // raises to 12.
    if (fontSize_ == 0) {
        fontSize_ = std::max(kSmallestFont, Screen::Height() / kLinesOnScreen);
    }
    const std::string text = "BUILD PROFILE: " + ZARN_Profile::Name();
    const auto size = static_cast<float>(fontSize_);
    const Overlay overlay(kDepth);
    // The later gold text covers the shadow, leaving a one-unit edge.
    overlay.Label(kShadowArea, text, {.size = size, .bold = true, .color = kShadow});
    overlay.Label(kLabelArea, text, {.size = size, .bold = true, .color = kGold});
}

}  // namespace Orvessa::Keepwright
