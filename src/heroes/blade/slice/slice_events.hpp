// When each hit and each sound of a core sequence falls due. Times are seconds into the attack.
#pragma once

#include <span>
#include <string>
#include <vector>

#include "heroes/blade/target/hit_target.hpp"
#include "heroes/figure/core_sequence.hpp"

namespace Orvessa::Keepwright {

struct SlHit {
    bool IsFirst() const { return idx == 0; }
    ZarnHitTier Tier() const { return IsFirst() ? ZarnHitTier::Flinch : ZarnHitTier::Stagger; }
    float Hold() const { return holdEnd - contact; }
    /// "ATTACK_1" for the first.
    std::string Name() const { return "ATTACK_" + std::to_string(idx + 1); }

    int idx = 0;
    int seg = 0;         ///< of the sequence
    bool rolls = false;  ///< its clip cuts with the blade turned over
    float srcHitF = 0;   ///< its frame in that clip
    float swing = 0;
    float contact = 0;
    float holdEnd = 0;
    float follow = 0;

    // What has happened in the present attack.
    bool swingDone = false;
    bool fired = false;
    bool holdDone = false;
};

struct SlSfx {
    float t = 0;
    std::string n;  ///< its name
    float v = 0;    ///< its volume
};

class SliceEvents {
public:
    /// Replaces both tables.
    void BuildEvents(std::span<const CoreSeg> segments);

    /// For a new attack: every hit and sound is to come again.
    void Rearm();
    /// The sounds that are due by then, each only once.
    std::span<const SlSfx> TakeSounds(float time);

    /// The pose stands still at a contact.
    bool InHold(float time) const;
    /// How far the blade is turned over, 0..1: in before the contact of the first hit that rolls,
    /// and out after its follow-through.
    float RollW(float time, float rollIn, float rollOut) const;

    /// " | ATTACK_1 SWING ..." for each hit.
    std::string Describe() const;

    std::vector<SlHit> slHits;
    std::vector<SlSfx> slSfx;  ///< by rising time

private:
    void AddSounds(const SlHit& hit);
    /// So that its loudest moment falls on `time`.
    void AddSfx(float time, const std::string& name, float volume);

    std::size_t slSfxNext_ = 0;
};

}  // namespace Orvessa::Keepwright
