// The names of the players over their villages.
#pragma once

#include "realtime/layer.hpp"
#include "realtime/marks/tag_pool.hpp"

namespace Orvessa::Keepwright {

class MpOwnerTags : public MpLayer {
public:
    using MpLayer::MpLayer;

private:
    void RefreshHud() override;

    void KvOwnerTagsTick();

    MpTagPool kvOwnerTags{{.name = "kvOwn", .box = {440, 40}, .size = 26, .outline = 0.28f}};
};

}  // namespace Orvessa::Keepwright
