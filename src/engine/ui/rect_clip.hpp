// Cuts widgets off at a rectangle.
#pragma once

#include "engine/ui/widget.hpp"

namespace Orvessa {

/// What lies below its node is seen and hit only inside the upright box around its rectangle.
/// Clips nest; a canvas with its own sorting escapes them. Overlay canvases only.
class RectClip : public Widget {
public:
    std::unique_ptr<Component> Copy() const override { return std::make_unique<RectClip>(*this); }

private:
    void OnCreated() override {
        Widget::OnCreated();
        GetRect()->Parts().clip = this;
    }
};

}  // namespace Orvessa
