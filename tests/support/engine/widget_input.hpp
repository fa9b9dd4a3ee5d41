// Works widgets as a player does: by injected mouse input, through hit tests. For use in a
// `SceneTest`; each call runs the frames that it needs.
#pragma once

#include "engine/ui/layout_rect.hpp"

namespace Orvessa::Testing {

/// The middle of a widget on an overlay canvas, in screen pixels.
Vec2 CenterOf(Handle<Node> widget);

// One frame each.
void MoveMouse(Vec2 to);
void PressMouse(Vec2 at);
void ReleaseMouse(Vec2 at);
/// The player has changed to another window, and lets go there.
void AbandonMouse(Vec2 at);
void TurnWheel(Vec2 at, float notches);

/// A click of its own, however soon after another.
void ClickAt(Vec2 point);
/// Clicks its middle, and so whatever covers it.
void Click(Handle<Node> widget);
void DoubleClickAt(Vec2 point);
void DoubleClick(Handle<Node> widget);

/// Presses, moves in a straight line over some frames, and lets go at full speed.
void Drag(Vec2 from, Vec2 to, int frames = 10);
void Drag(Handle<Node> widget, Handle<Node> onto);

}  // namespace Orvessa::Testing
