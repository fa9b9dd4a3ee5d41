// Points to what the own hero should go for, where two teams fight for a chest.
#pragma once

#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

class MpChestArrow : public MpLayer {
public:
    using MpLayer::MpLayer;

private:
    void RefreshHud() override;

    void ObjArrow() const;
};

}  // namespace Orvessa::Keepwright
