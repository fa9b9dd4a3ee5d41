// Steps that press widgets as a finger would, and that tell what is on the screen.
#pragma once

#include "autopilot/driver/autopilot.hpp"
#include "engine/ui/layout_rect.hpp"
#include "ui/layout/on_screen.hpp"

namespace Orvessa::Keepwright {

/// "(x:1, y:2, width:3, height:4)", each number written by the pattern.
std::string Describe(const Rect& rect, std::string_view pattern);
/// The names of the node and of up to four ancestors, joined by "/".
std::string UsPath(Handle<Node> node);

/// Calls `judge(first, second, shared)` for every two elements whose `rect` overlap.
void ForEachOverlap(const auto& elements, const auto& judge) {
    for (auto first = elements.begin(); first != elements.end(); ++first) {
        for (auto second = first + 1; second != elements.end(); ++second) {
            const Rect shared = first->rect.Intersection(second->rect);
            if (!shared.IsEmpty()) {
                judge(*first, *second, shared);
            }
        }
    }
}

/// The pixel of the rectangle's centre, from the top left of the screen.
Int2 ClientPx(const LayoutRect& rect);

struct Hit {
    std::string text;  ///< what was hit, for the log
    bool ok = false;   ///< it is the rectangle's own node, or lies below it
};

/// What a finger on the rectangle's centre would hit.
Hit TopHit(const LayoutRect& rect);

/// Taps the button's centre as a finger would: whatever lies on top there is pressed and clicked.
/// Gives what that was, and whether it was the button.
std::string RealTap(Handle<Button> button);

/// The button that the player sees in place of a screen's own: the art set may have another.
Handle<Button> Shown(std::string_view key, Handle<Button> button);
/// The button exists, and is active in the scene.
bool IsOnOffer(Handle<Button> button);
/// The first active button of that name; empty without one.
Handle<Button> FindButton(std::string_view name);
/// The text of the button's first label, or "-".
std::string LblOf(Handle<Button> button);

/// A click that skips the hit test. The button's own state decides what it does.
void PointerClick(Handle<Button> button);
/// Logs whether the button is covered, and clicks it all the same: once, or four times in a frame.
Steps PbClick(Autopilot& run, Handle<Button> button, std::string name, bool four = false);

// ---- For panels that are built anew after every change, whose buttons are found by name

/// The first button of that name below the active node `root`, also an inactive one.
Handle<Button> FindBtn(std::string_view root, std::string_view name);
/// Every text below the active node `root`, each followed by " | ".
std::string AllText(std::string_view root);
/// Logs what a finger on the button would hit, and clicks it. A missing button only shows in the
/// log.
Steps KcClick(Autopilot& run, Handle<Button> button, std::string name);

/// Logs every image and label that is on show.
void DumpUi(Autopilot& run, std::string_view label);

}  // namespace Orvessa::Keepwright
