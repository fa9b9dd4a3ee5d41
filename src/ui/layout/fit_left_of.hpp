// Keeps a text box from running into boxes on its right.
#pragma once

#include <optional>
#include <vector>

#include "engine/ui/label.hpp"

namespace Orvessa::Keepwright {

/// Narrows its own rectangle, whose pivot should be at the left, and lets `text` shrink meanwhile.
class ZARN_FitLeftOf : public Widget {
public:
    std::vector<Handle<LayoutRect>> blockers;
    Handle<Label> text;
    std::optional<float> baseWidth;  ///< the full width; if not given, that of the first frame
    float gap = 8;
    float minFont = 12;

private:
    void LateUpdate() override;
    float FreeWidth() const;
    void LetTextShrink(bool narrowed);
};

}  // namespace Orvessa::Keepwright
