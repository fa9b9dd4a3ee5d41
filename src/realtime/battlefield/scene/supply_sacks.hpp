// The sacks that a broken supply cart leaves, on the ground or on the head of whoever carries one.
#pragma once

#include "realtime/battlefield/match.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

class MpBfSacks : public MpLayer {
public:
    using MpLayer::MpLayer;

private:
    void Draw(float dt) override;

    Handle<Node> NewSack() const;
    Vec3 PlaceOf(const BfSack& sack) const;

    std::vector<Handle<Node>> bfSackPool;  ///< the first ones lie there; the rest are hidden
};

}  // namespace Orvessa::Keepwright
