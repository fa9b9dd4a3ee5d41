// Damage, dodges and statuses as texts over the heroes of a room.
#pragma once

#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

class MpFightTexts : public MpLayer {
public:
    using MpLayer::MpLayer;

private:
    void Happened(const RoomEvent& event, int serverMs) override;
    void StPop(const RoomEvent& event, const Ent& victim) const;
};

}  // namespace Orvessa::Keepwright
