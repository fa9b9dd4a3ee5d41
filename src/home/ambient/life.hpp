// The life of the 3D town besides its people. See docs/home.md.
#pragma once

#include <string>

#include "engine/particles/particle_system.hpp"
#include "home/ambient/flocks.hpp"
#include "home/ambient/wind.hpp"
#include "launch/option.hpp"
#include "world3d/city/site.hpp"

namespace Orvessa::Keepwright {

/// What the town's life amounts to, for scenarios' reports.
struct ZARN_LifeStats {
    // Of the town on show.
    static inline int Flags = 0;
    static inline int Smokes = 0;   ///< from workshops
    static inline int Eaters = 0;   ///< at a meal now
    static inline int Resters = 0;  ///< wiping their brow now
    static inline int Props = 0;    ///< stays when the town is cleared

    static inline int Birds = 0;  ///< since the start

    static std::string Describe();
};

/// The smoke that rises from workshops, houses, farms and mines.
class WorkSmoke {
public:
    /// Over the buildings of the town, with which it goes.
    void BuildSmokes();
    void Clear();
    /// Once a frame: lets the wind carry it.
    void Drift();

private:
    struct SmokeWind {
        Handle<ParticleSystem> ps;
        float h = 1;  ///< the size that it is drawn by, in metres
    };

    std::vector<SmokeWind> smokes;
};

/// What stands before the town's workplaces, and in the yard where soldiers train.
class TownProps {
public:
    /// In the town that is built, with which they go.
    void BuildProps();
    void Clear();
    /// Once a frame: clears the yard away while the town is in danger.
    void TickYard();

private:
    void Add(const Site& site);
    void AddYard(const Site& camp);

    std::vector<Handle<Node>> props;
    std::vector<Handle<Node>> yardProps;  ///< those of them that are in the yard
    float yardHideT = 0;                  ///< game time until which the yard stays hidden
};

/// Blows the wind, and gives each town that is built its flags, smoke, props and birds.
class ZARN_Life : public Component {
public:
    /// Makes the only one, unless ambient life is switched off.
    static void Boot();

    /// The town must have been built.
    int ExecutionOrder() const override;

private:
    void OnCreated() override;
    void Update() override;
    void Build();
    void Clear();

    Flags flags_;
    Flocks flocks_;
    WorkSmoke smoke_;
    TownProps props_;
};

}  // namespace Orvessa::Keepwright
