#pragma once

#include "core/signal.hpp"
#include "engine/math/rect.hpp"
#include "engine/math/vectors.hpp"

namespace Orvessa {

/// The drawing surface, in real pixels (twice the window's points on a high-density display),
/// with the origin at the bottom left. It is 1280 x 720 until a window or a test says otherwise.
class Screen {
public:
    static constexpr int kDefaultWidth = 1280;
    static constexpr int kDefaultHeight = 720;

    static int Width();
    static int Height();
    static Vec2 Size();

    /// The part of the screen that notches and rounded corners leave free.
    static Rect SafeArea();

    /// Called by the window when it changes size, and by tests. Sides are at least one pixel.
    static void SetSize(int width, int height);

    static inline Signal<> resized;
};

}  // namespace Orvessa
