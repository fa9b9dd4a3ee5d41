// The 3D effects of the sects' skills. See docs/skills.md.
#pragma once

#include <memory>
#include <vector>

#include "effects/weight/hit_stop.hpp"
#include "engine/render/camera.hpp"
#include "launch/option.hpp"
#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright {

namespace Skills {

/// How often effects have played since the start, for the test tools.
struct SkillCounts {
    int SeqCasts = 0;
    int SigCasts = 0;   ///< whole skills, each of one effect or more
    int Frames = 0;     ///< in which something was drawn
    int PeakVerts = 0;  ///< the most vertices of quads in one frame

    int LightPools = 0;

    // The dragons.
    int CbCasts = 0;
    int CbContacts = 0;
    int CbDragonShown = 0;

    // The water palm.
    int Casts = 0;
    int Contacts = 0;

    // The sects.
    int Cl2Casts = 0;
    int ClkCasts = 0;
    int ClStormCasts = 0;
    int ClwCasts = 0;
    int R6Casts = 0;
    int CbcCasts = 0;
    int DmTrapCasts = 0;
    int DmNd1Casts = 0;
    int DmNd2Casts = 0;
    int NdToadCasts = 0;
    int MgCasts = 0;
    int MgDragonCasts = 0;
    int DtvdCasts = 0;
    int VdSwordCasts = 0;
    int NdCasts = 0;  ///< the finger beam's
    int NdHits = 0;
    int LbStarts = 0;  ///< steps on the waves
    int LbDodges = 0;
    int LbGhosts = 0;
    int TyFairyCasts = 0;
    int Ty2Casts = 0;
    int TvnmCasts = 0;
    int Nm99Casts = 0;
    int NmWaveRings = 0;
    int NmWaveE = 0;  ///< of those, the ones that curl over
    int NmWaveFoam = 0;
    int TnCasts = 0;
    int TnHits = 0;
    int TbCasts = 0;
    int TbHits = 0;
    int TnLavaCasts = 0;
    int TnkCasts = 0;
    int KimChungCasts = 0;     ///< golden bells
    int KimChungReflects = 0;  ///< their rings
    int TlcCasts = 0;
    int Tlc2Casts = 0;
    int TlPhucMaCasts = 0;
    int TlWowCasts = 0;
    int TvStarts = 0;
    int TvContacts = 0;
    int Tvc3dCasts = 0;
    int TvHoiPhongCasts = 0;
};

/// The order in which effects take their steps; most are `Skill`. Quads move after the palms, so
/// that a palm's own never lag behind it.
enum class TickGroup { Palm, Dragon, Stance, Meteor, Bell, Skill, Aura };

/// The effects that play. Each takes a step a frame.
class RunningEffects {
public:
    /// Its first step is in the next frame when an effect starts it.
    Seq& Play(const Aim& aim, EffectStep step, TickGroup group = TickGroup::Skill);

    void Tick(TickGroup group, float seconds);
    /// All but the heroes' auras, which end with their heroes.
    void Clear();
    bool IsEmpty() const { return seqs.empty(); }

private:
    struct Effect {
        Effect(const Aim& aim, EffectStep step, TickGroup group)
            : group(group), seq(aim), step(std::move(step)) {}

        /// False once it has ended, or failed.
        bool Advance(float seconds);

        TickGroup group;
        Seq seq;
        EffectStep step;
        bool isMuted = ZARN_CinePunch::Mute > 0;  ///< as its cast was, and what it starts is too
    };

    std::vector<std::shared_ptr<Effect>> seqs;
};

}  // namespace Skills

/// Plays effects in the 3D world, one step of each a frame. It is made when the first one starts.
class ZARN_SkillBench : public Component {
public:
    /// Skills have 3D effects.
    static constexpr OnWhenOne Flag{"-zarnbench"};
    /// Skills have 3D effects, and the 3D world is shown: only then does an effect start.
    static bool On();

    static ZARN_SkillBench& Ensure();

    static Skills::Seq& Play(const Skills::Aim& aim, Skills::EffectStep step,
                             Skills::TickGroup group = Skills::TickGroup::Skill);
    /// Quads within some metres of it come forward, so that no building hides them.
    static void BiasAt(Vec3 point) { Ensure().bias_ = point; }

    static bool IsPlaying() { return _i && !_i->running_.IsEmpty(); }

    /// The 3D world is rebuilt: ends what plays.
    static void ClearAll();
    /// What is alive, in one line for developers.
    static std::string FxSummary();

    static inline Skills::SkillCounts counts;

private:
    static inline Handle<ZARN_SkillBench> _i;

    void OnCreated() override;
    void OnDestroyed() override;
    void Update() override;
    void PreCull(const Camera& camera) const;
    bool IsIdle() const;
    void Clear();

    Skills::RunningEffects running_;
    std::optional<Vec3> bias_;
};

}  // namespace Orvessa::Keepwright
