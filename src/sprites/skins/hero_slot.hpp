#pragma once

#include <vector>

#include "engine/ui/label.hpp"

namespace Orvessa::Keepwright {

/// On the hero's slot of the deployment bar: keeps its frame inside the safe area, and blanks
/// every label whose name does not begin "~ZARN".
class ZARN_HeroSlot : public Component {
private:
    void LateUpdate() override;
    void KeepInside();
    void BlankPlainLabels();

    std::vector<Handle<Label>> texts_;
    int textsAt_ = -999;  ///< the frame in which they were collected
};

}  // namespace Orvessa::Keepwright
