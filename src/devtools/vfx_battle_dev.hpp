#pragma once

#include <string>

#include "effects/vfx_host.hpp"
#include "engine/scene/component.hpp"
#include "launch/option.hpp"
#include "skills/hero_skills.hpp"

namespace Orvessa::Keepwright {

/// The cost of frames, and of the effects in them, over a window of seconds.
struct FrameStatistics {
    float acc = 0;  ///< seconds of real time
    int frames = 0;
    float worst = 0;  ///< the longest frame, in seconds
    int peakP = 0;    ///< the most particles of effects alive at once
    int peakA = 0;    ///< the most effect modules alive at once

    void AddFrame(float seconds);
    std::string Describe() const;
};

/// Shows effects from profiles in real battles, for whoever works on them: a blade in place of the
/// flat pictures of the hero's skills, an aura around the hero, and a reflected blow. It logs what
/// the frames cost, too. The battle itself goes on as ever.
class ZARN_VfxBattleDev : public Component {
public:
    static constexpr OnWhenGiven On{"-zarnvfxdev"};

    /// A battle is shown, or its hero takes the field.
    static void OnBattleStart();
    /// Draws the blow. False leaves that to the battle.
    static bool HeroSkill(const HeroHit& hit);
    /// That building attacks the hero.
    static void OnHeroAttacked(Handle<Node> attacker);

    // Since the program began.
    static inline int plays = 0;
    static inline int reflects = 0;
    static inline float prewarmSec = -1;  ///< what the effects' first use cost; below 0 not yet

private:
    static void Ensure();
    static Steps ReflectLater(Handle<ZARN_VfxHost> defender, Handle<ZARN_VfxHost> attacker,
                              float wait);

    void Update() override;

    static inline Handle<ZARN_VfxBattleDev> inst;
    static inline bool auraOn = false;    ///< in this battle
    static inline float nextReflect = 0;  ///< in game time

    FrameStatistics window_;
};

/// Plays one effect over and over in a battle of a test run, from the hero to the nearest building.
class ZARN_VfxDemo : public Component {
public:
    /// The hero takes the field.
    static void Ensure(Handle<Node> hero);

private:
    void Update() override;

    static inline Handle<ZARN_VfxDemo> inst;

    Handle<Node> hero_;
    float next = 3;  ///< in game time
    std::string id;  ///< the effect's profile
};

}  // namespace Orvessa::Keepwright
