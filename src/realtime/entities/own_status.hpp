// What only the player is told of the own hero.
#pragma once

#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

class MpOwnStatus : public MpLayer {
public:
    using MpLayer::MpLayer;

    int mySlw = 0;  ///< ticks of a slow left
    int myTrSt = 0;
    std::string myTrCode;

private:
    bool ReadTail(std::uint8_t tag, Packet& packet, int serverMs) override;
    /// A snapshot without the tail means no slow.
    void CompleteMover(ZarnMpCore::Mover& mover) override { mover.slw = std::exchange(mySlw, 0); }
};

}  // namespace Orvessa::Keepwright
