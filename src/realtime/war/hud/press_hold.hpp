// Tells a short press from a long one.
#pragma once

#include <optional>

#include "engine/ui/pointer_handlers.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

/// A long one is told while it lasts. Leaving the widget ends the press.
class KvHold : public Component, public PressHandler, public HoverHandler {
public:
    KvHold(Action tap, Action hold) : onTap(std::move(tap)), onHold(std::move(hold)) {}

    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnPointerExit(const PointerEvent& event) override;

private:
    void Update() override;
    void OnDisabled() override { t0_.reset(); }

    Action onTap;
    Action onHold;
    std::optional<float> t0_;  ///< when the press began, in unscaled time
};

}  // namespace Orvessa::Keepwright
