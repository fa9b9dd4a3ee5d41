// The soldiers, generals and carts of a battle.
#pragma once

#include "realtime/battlefield/match.hpp"
#include "realtime/battlefield/scene/carts.hpp"
#include "realtime/figures/troop.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

/// Each frame it shows those whom the match has.
class MpBfSoldiers : public MpLayer {
public:
    using MpLayer::MpLayer;
    ~MpBfSoldiers() override;

private:
    struct Shown : MpTroop {
        Handle<Node> ring;  ///< on the ground, in its side's colour
        Handle<Node> flag;
        std::optional<BfCartFigure> cart;
        int act = 0;
    };

    void Start() override;
    void Draw(float dt) override;

    void Happen(const BfEvent& event);
    void Build(const BfN& npc, Shown& shown) const;
    Handle<Node> KvFlag(const BfN& npc) const;
    void BfNpcVisual(const BfN& npc, Shown& shown) const;
    void ShowHealth(const BfN& npc) const;
    static void BfDropNpc(Shown& shown, bool died);
    bool IsOwn(const BfN& npc) const;

    std::map<int, Shown> shown_;  ///< by the soldier's id
};

}  // namespace Orvessa::Keepwright
