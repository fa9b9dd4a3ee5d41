// What a troop figure is doing besides standing and walking.
#pragma once

#include <optional>
#include <string>

#include "figures/troops/troop_library.hpp"

namespace Orvessa::Keepwright {

/// An attack, a flinch or death. Troops on foot stop before they strike: an attack that is asked
/// for on the move waits a moment, and one that is walked away from ends.
class TroopAction {
public:
    static constexpr float ARCHER_LEAD_S = 0.35f;  ///< the start of its clip that an archer skips

    explicit TroopAction(const std::string& kind);

    /// None while it stands or walks.
    std::optional<TroopClip::Slot> Slot() const { return slot_; }
    /// Into the clip.
    float Seconds() const { return seconds_; }
    bool IsAttack() const { return slot_ == TroopClip::Attack || slot_ == TroopClip::Attack2; }

    /// Starts, holds back or cuts attacks, once a frame. True when one started.
    bool Decide(bool isAsked, bool isMoving, float delta);
    void Start(TroopClip::Slot slot);
    /// Death holds its last pose; the others end with their clip.
    void Advance(float delta);

    /// True once for each attack: when it is first asked at or after that moment.
    bool Release(float moment);

private:
    void StartAtk();
    bool StopFirst() const;
    bool EndsWait(bool isMoving);
    void CutIfWalking(bool isMoving, float delta);

    std::string kind_;
    const TroopAssets& assets_;
    std::optional<TroopClip::Slot> slot_;
    float seconds_ = 0;
    int attacks_ = 0;
    bool released_ = false;
    std::optional<float> waitingSince_;
    float movingInAttack_ = 0;  ///< seconds
};

}  // namespace Orvessa::Keepwright
