// Sizes a rectangle once, in proportion to the screen's height.
#pragma once

#include "engine/ui/layout_rect.hpp"

namespace Orvessa::Keepwright {

class UI_RectResizer : public Component {
public:
    enum class Type { sizeOverride, matchWidthWithHeight, matchHeightWithWidth };

    void Apply();

    Type action = Type::sizeOverride;
    // Shares of the screen's height. A length of 0 leaves that side as it is.
    float width = 0.1f;
    float height = 0.1f;
    bool offset = true;
    float offsetX = 0;
    float offsetY = 0;
    Handle<LayoutRect> rect;  ///< its own when empty

private:
    void Start() override;
};

}  // namespace Orvessa::Keepwright
