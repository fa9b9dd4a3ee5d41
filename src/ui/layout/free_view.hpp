// Keeps what floats over the town clear of the screens above it.
#pragma once

#include "engine/math/rect.hpp"
#include "engine/scene/component.hpp"

namespace Orvessa::Keepwright {

/// Whether the place, in screen pixels, is wholly in the safe area and under no widget. Veils and
/// vignettes do not count.
bool IsInFreeView(const Rect& place);

/// Hides its widget wherever that is not in free view. The node stays active.
class GivesWay : public Component {
public:
    std::unique_ptr<Component> Copy() const override { return std::make_unique<GivesWay>(*this); }

private:
    void LateUpdate() override;
};

}  // namespace Orvessa::Keepwright
