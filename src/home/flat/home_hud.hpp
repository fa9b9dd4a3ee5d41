// Touches up the home screen's counters and its row of buttons.
#pragma once

#include "core/periodic.hpp"
#include "engine/ui/widget_effects.hpp"

namespace Orvessa::Keepwright {

/// The row fades out while a building's options are open, so that the two never overlap.
class ZARN_HomeHud : public Component {
public:
    static void Boot();

    static inline bool navHidden = false;

private:
    static inline Handle<ZARN_HomeHud> _i;

    void Update() override;
    void ColourBars();
    void FindRow();
    void FadeRow() const;

    std::vector<Handle<CanvasGroup>> nav;
    bool barsDone = false;
    Periodic scan{.seconds = 0.5f};
};

}  // namespace Orvessa::Keepwright
