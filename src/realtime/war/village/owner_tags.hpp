// The names of the players over their villages.
#pragma once

#include <vector>

#include "engine/ui/label.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

class MpOwnerTags : public MpLayer {
public:
    using MpLayer::MpLayer;

private:
    void RefreshHud() override;

    void KvOwnerTagsTick();
    Handle<Label> NextTag();

    std::vector<Handle<Label>> kvOwnerTags;
    int used_ = 0;  ///< in this frame
};

}  // namespace Orvessa::Keepwright
