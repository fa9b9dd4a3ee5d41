// Fades a subtree of widgets, or takes it out of the player's reach.
#pragma once

#include "engine/ui/widget.hpp"

namespace Orvessa {

/// It holds for its own node and all below. Nested groups multiply.
class CanvasGroup : public Widget {
public:
    std::unique_ptr<Component> Copy() const override {
        return std::make_unique<CanvasGroup>(*this);
    }

    float alpha = 1.0f;
    bool interactable = true;    ///< false disables the controls
    bool catchesPointer = true;  ///< false lets pointers through

private:
    void OnCreated() override {
        Widget::OnCreated();
        GetRect()->Parts().canvasGroup = this;
    }
};

}  // namespace Orvessa
