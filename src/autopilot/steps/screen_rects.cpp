/*
 * Turns rectangles and scene nodes into short text for logs and audit messages.
 */
#include "autopilot/steps/screen_rects.hpp"

#include "core/format.hpp"

namespace Orvessa::Keepwright {
std::string Describe(const Rect& rect, std::string_view pattern) {
    return fmt::format("(x:{}, y:{}, width:{}, height:{})", Format::Number(rect.x, pattern),
                       Format::Number(rect.y, pattern), Format::Number(rect.width, pattern),
                       Format::Number(rect.height, pattern));
}

std::string UsPath(Handle<Node> node) {
    constexpr int kAncestors = 4;
    std::string path = node->Name();
    // Stops early at the root. For node e in root/a/b/c/d/e the path is "a/b/c/d/e": four
    // ancestors, and root is left out.
    for (int i = 0; i < kAncestors && node->Parent(); ++i) {
        node = node->Parent();
        path = node->Name() + "/" + path;
    }
    return path;
}

}  // namespace Orvessa::Keepwright
