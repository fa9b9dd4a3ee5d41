// The battlefield's layer of the room client: it keeps the match, and tells what happens in it.
#pragma once

#include "core/signal.hpp"
#include "realtime/battlefield/match.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

/// The layer begins with the map, and does nothing in other rooms. The war, which has the same
/// soldiers and structures, is played on it, too.
class MpBattlefield : public MpLayer {
public:
    using MpLayer::MpLayer;

    /// Whether the open room is a battlefield or a war.
    static bool BfActive();

    bool bf = false;  ///< the map has come
    BfMatch match;
    /// Each event of a tail, in order. The match stands as that tail says, but still has whoever
    /// the event takes away.
    Signal<const BfEvent&> bfEvent;

    /// What the player of a war looks at, when that is not the own hero.
    std::optional<Vec3> KvView;
    /// The middle of what the player sees; nothing before the own hero is there.
    std::optional<Vec3> ViewPoint() const;
    /// Whether what happens there is before the player's eyes: in a war he may look elsewhere than
    /// at the own general.
    bool Sees(Vec3 place) const;

    /// `packet` must be past the tag of the section. The war's own section ends in one of these.
    void BfReadMap(Packet& packet);

private:
    bool ReadMap(std::uint8_t tag, Packet& packet) override;
    bool ReadTail(std::uint8_t tag, Packet& packet, int serverMs) override;
    void CompleteMover(ZarnMpCore::Mover& mover) override;
    void Prepare() override;
    void Draw(float dt) override;

    void TakeHeroes(const std::vector<BfHeroExtra>& heroes) const;
    ZarnMpGrid* Grid() const;
};

/// Soldiers and structures as targets of the own hero.
class MpBattlefieldTargets : public MpLayer {
public:
    using MpLayer::MpLayer;

private:
    void AddTargets(std::vector<MpTarget>& targets) override;
};

}  // namespace Orvessa::Keepwright
