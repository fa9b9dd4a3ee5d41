// The box in the upgrade panel that shows the summary.
#pragma once

#include <optional>
#include <string>

#include "engine/ui/label.hpp"

namespace Orvessa::Keepwright {

/// It lies between the building's icon and the cost column, and is as high as its text.
class UpgradePreview : public Component {
public:
    /// The box's label; the box is its parent. Empty until the panel has first been opened.
    static inline Handle<Label> previewText;

    /// The rectangles between which the box is placed.
    static void FitRefs(Handle<LayoutRect> left, Handle<LayoutRect> right);
    /// Shows the text, in a box that is made below `root` on first use.
    static void Preview(Handle<Node> root, const std::string& text);
    /// Places the box sideways, and gives its width.
    static float FitWidth(LayoutRect& box);

private:
    void LateUpdate() override;
    void FitPreview();

    static inline Handle<LayoutRect> fitLeft;
    static inline Handle<LayoutRect> fitRight;

    std::optional<std::string> last;  ///< the text that the height was fitted to
};

}  // namespace Orvessa::Keepwright
