#pragma once

#include "engine/scene/component.hpp"

namespace Orvessa::Keepwright {

/// The gold label in the top left corner that names the launch profile.
class ZARN_ProfileOverlay : public Component {
public:
    /// Shows it for the rest of the run.
    static void Show();

private:
    void LateUpdate() override;

    int fontSize_ = 0;  ///< chosen when it is first drawn
};

}  // namespace Orvessa::Keepwright
