// A control that is clicked.
#pragma once

#include "engine/ui/selectable.hpp"

namespace Orvessa {

/// It is hit through any graphic on or below its node that catches pointers.
class Button : public Selectable, public ClickHandler {
public:
    void OnClick(const PointerEvent& /*event*/) override {
        if (IsInteractable()) {
            clicked.Raise();
        }
    }

    std::unique_ptr<Component> Copy() const override { return std::make_unique<Button>(*this); }

    Signal<> clicked;
};

}  // namespace Orvessa
