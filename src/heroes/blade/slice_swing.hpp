// What the parts of the slice layer share: the figure, the options, the events and the blade's
// roll.
#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "heroes/blade/training_dummy.hpp"
#include "heroes/figure/core_sequence.hpp"
#include "heroes/figure/hero_rig.hpp"

namespace Orvessa::Keepwright {

// ---- The launch options of the slice layer

enum class TrailMode { Narrow = 1, Wide = 2, WideWithSparks = 3 };

struct SliceOptions {
    /// For a figure that has a core sequence.
    static SliceOptions Read();

    /// Whether the sub-layer is on: "trail", "contact", "react", "audio", "target" or "cam".
    bool SL(std::string_view word) const;

    std::string SLICE;     ///< the sub-layers, between commas
    float SLICE_ROLL = 0;  ///< degrees by which the weapon turns about its blade
    float ROLL_IN = 0;     ///< seconds before the contact
    float ROLL_OUT = 0;    ///< seconds after the follow-through
    TrailMode TRAILMODE = TrailMode::Wide;
};

// ---- When each hit and each sound of a core sequence falls due. Times are seconds into the
// attack.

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

/// One frame, as the slice layer sees it.
struct SliceFrame {
    bool IsAttacking() const { return time >= 0; }

    float dt = 0;
    float time = HeroAction::kNone;  ///< in the attack
    float previousTime = HeroAction::kNone;
    bool inHold = false;
    Vec3 tipVelocity{0};
};

class SliceSwing {
public:
    /// Without a core sequence there are no events, and every sub-layer is off.
    explicit SliceSwing(HeroRig& figure);

    /// Makes the events anew from the sequence, and logs them.
    void BuildEvents();

    bool SL(std::string_view word) const { return options.SL(word); }
    float RollW(float time) const { return events.RollW(time, options.ROLL_IN, options.ROLL_OUT); }
    /// Turns the weapon further about its blade, by that share of the whole roll.
    void ApplyRoll(float weight) const;

    HeroRig& rig;
    const SliceOptions options;
    SliceEvents events;
};

}  // namespace Orvessa::Keepwright
