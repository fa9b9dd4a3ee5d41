// Rectangles of the screen, for those who judge a layout.
#pragma once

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

}  // namespace Orvessa::Keepwright
