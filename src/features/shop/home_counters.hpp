// The names of the town's counters, and the look of the premium shop's button there.
#pragma once

#include <vector>

#include "engine/ui/controls.hpp"
#include "engine/ui/label.hpp"

namespace Orvessa::Keepwright {

/// It outlives scenes, and dresses each new home screen once.
class HomeCounters : public Component {
public:
    static inline Handle<HomeCounters> I;

    static void Install();

    Handle<Button> hudButton;  ///< opens the premium shop

private:
    struct Caption {
        Handle<Label> counter;
        Handle<Label> name;
    };

    /// After the screens have written their numbers.
    void LateUpdate() override;
    void Dress();

    std::vector<Caption> captions;  ///< those that share a line with their number
};

}  // namespace Orvessa::Keepwright
