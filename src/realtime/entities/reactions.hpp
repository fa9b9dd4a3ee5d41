// What the blows of a room do to its heroes and to the ground under them.
#pragma once

#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

class MpReactions : public MpLayer {
public:
    using MpLayer::MpLayer;

    /// The own hero is hurt by something that is no hero.
    void HurtOwn(int damage) const;

private:
    void Happened(const RoomEvent& event, int serverMs) override;
    void Fall(Ent& victim);
    void Hit(Ent& victim, const Ent* attacker, const RoomEvent& event);
    static void Flinch(const Ent& victim, const Ent* attacker, int damage);
};

}  // namespace Orvessa::Keepwright
