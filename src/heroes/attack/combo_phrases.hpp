// Plays the first two segments of the core sequence as phrases, chained while requests keep coming.
#pragma once

#include <array>
#include <string_view>

#include "heroes/blade/trace_log.hpp"
#include "heroes/figure/hero_graph.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

class HeroRig;

/// The launch options of the combo, its counters and its log.
struct ComboOptions {
    /// A core sequence of two segments or more is played as phrases.
    static constexpr OnUnlessZero CHAIN{"-zarncombo"};
    static ComboOptions Read();

    bool SINGLECUT = false;    ///< a late request draws the blade back and repeats B
    float COMBO_EXIT_F = 21;   ///< the frame of its clip from which B may be left,
    float COMBO_ENTRY_F = 9;   ///< and at which a chain enters it again
    float COMBO_LEAD = 0.55f;  ///< seconds by which a swing may start ahead of its blow
    bool logs = false;
};

namespace ComboStats {

inline int CbPre = 0;  ///< predicted swings
inline int CbPreConsumed = 0;
inline int CbPreOrphan = 0;
inline int CbHits0 = 0;  ///< phrases B,
inline int CbHits1 = 0;  ///< and N1
inline int CbRequests = 0;
inline int CbBuffered = 0;
inline int CbLate = 0;
inline int CbChains = 0;
inline int CbStops = 0;
// Swings of a hero that walked.
inline int SfDeferred = 0;
inline int SfDropped = 0;
inline int SfCut = 0;

}  // namespace ComboStats

/// Events, and a row of measures for each frame; only if they are asked for.
inline TraceLog CbLog;
void CbEv(std::string_view event);

/// One pose of the combo, as a mix of the three core clips and the guard stance. A cross-fade
/// starts from a frozen one, and so needs no clip players of its own.
struct ComboPose {
    static constexpr int kGuard = CoreSequence::kClips;

    /// What the graph shows now; the guard alone when that is nothing, or when `isAtRest`.
    static ComboPose Snapshot(const HeroGraph& graph, bool isAtRest);

    /// This pose, giving way by `share` to one clip at one time.
    ComboPose FadedTo(int clip, float time, float share) const;
    void ComboApply(HeroGraph& graph, float master) const;

    std::array<float, kGuard + 1> weights{};
    std::array<float, kGuard + 1> times{};
};

/// From the guard into B; from B into N1 and from N1 into B; from either back to the guard.
/// While it is active, it sets the action's time. Only a sequence of two segments may be asked.
class ComboPhrases {
public:
    enum class CbState { Idle, Phrase, ToPhrase, ToGuard };

    explicit ComboPhrases(HeroRig& rig) : options(ComboOptions::Read()), rig_(rig) {}

    bool ComboActive() const { return cbState_ != CbState::Idle; }
    /// In a phrase, or on the way into one.
    bool Strikes() const { return cbState_ == CbState::Phrase || cbState_ == CbState::ToPhrase; }
    /// "Idle", "Phrase_B", "ToPhrase_N1", ...
    std::string ComboStateName() const;
    /// Seconds into the phrase.
    float PhraseTime() const { return cbU_; }

    void ComboRequest();
    /// Ends it at once, with any request that waits.
    void Abandon();

    void ComboTick(float dt);
    /// Overrides the core inputs of the mixer while it is active.
    void ComboWeights();

    const ComboOptions options;

private:
    enum Phrase { B, N1 };

    static std::string_view NameOf(Phrase phrase) { return phrase == B ? "B" : "N1"; }
    const CoreSeg& SegmentOf(Phrase phrase) const;
    float PhraseLen(Phrase phrase) const;
    /// The earliest time at which B may be left for the next phrase.
    float ExitU() const;
    /// The time at which a chain enters B.
    float EntryU() const;

    void EnterFromGuard();
    void LeaveB();
    void StartPhrase(Phrase phrase, float blend);
    void StartGuard();
    void StartFade(CbState state, float seconds);

    void TickB(float dt);
    void TickN1(float dt);
    void TickToPhrase(float dt);
    void TickToGuard(float dt);

    HeroRig& rig_;
    CbState cbState_ = CbState::Idle;
    Phrase cbPhrase_ = B;
    Phrase cbTarget_ = B;  ///< of a cross-fade
    bool cbQueued_ = false;
    float cbU_ = 0;
    float cbEntryU_ = 0;
    float cbGrace_ = 0;  ///< seconds for which N1 has held its end
    // On the sequence's timeline.
    float cbT_ = 0;
    float cbCarry_ = -1;  ///< from which it runs on while B is entered; -1 for none
    float cbGuardT0_ = 0;
    // The cross-fade: how far it is, its length, and what it leaves.
    float cbE_ = 0;
    float cbD_ = 0;
    ComboPose frozen_;
};

}  // namespace Orvessa::Keepwright
