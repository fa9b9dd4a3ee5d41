// The scene of a room that does not play in the town: a clearing in the forest.
#pragma once

#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

class MpOpenArena : public MpLayer {
public:
    using MpLayer::MpLayer;

private:
    void Start() override;
    /// The camera follows the own hero, as far as there is something to see.
    void Draw(float dt) override;

    void BuildArena();
    void AddCamera() const;
    void AddLight() const;

    bool isPlaced_ = false;  ///< the camera; at first it does not glide
};

}  // namespace Orvessa::Keepwright
