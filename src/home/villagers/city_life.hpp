// The people of the 3D town. See docs/home.md.
#pragma once

#include "core/ordered_map.hpp"
#include "home/villagers/alarm.hpp"
#include "home/villagers/civ_figure.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

/// The crowd in one frame.
struct CityCensus {
    OrderedMap<St, int> StateCount{};  ///< the dead too
    int NNear = 0;
    int NMid = 0;
    int NFar = 0;
    int NHidden = 0;
};

/// Sends out a new crowd for each town that is built. There is one at a time, and everything may
/// be asked while there is none.
class ZARN_CityLife : public Component {
public:
    static constexpr OnWhenOne On{"-zarncitylife"};

    static void OnCityBuilt();
    static void Clear();
    static void SetShow(bool on);

    static Alert Level();
    /// Game time.
    static float LevelSince();
    /// The enemy is close, or has been.
    static bool Danger();

    // ---- For scenarios, and for those who live beside them

    static int Count();
    static const CityCensus& Census();
    static int HiddenSparrers();
    /// The doors and the test drive in one line; empty without either.
    static std::string DoorStat();
    /// Someone of that kind with a load, in the world.
    static std::optional<Vec3> CarryPos(std::string_view kind);
    /// Someone at that pastime, in the world.
    static std::optional<Vec3> LifePos(LifeMode mode);
    /// Someone of that kind, in the 2D world.
    static std::optional<Vec3> FindKind(std::string_view kind);
    /// The person outdoors who is nearest to a point and less than `r` away, in cells.
    static std::optional<Vec2> NearestCiv(Vec2 cell, float r);

    /// The city must have been built, and the battle have moved on.
    int ExecutionOrder() const override;

private:
    static inline Handle<ZARN_CityLife> _i;

    void Spawn();
    void Update() override;
    void ReadBattle();
    void Show(float seconds);
    void ForgetCrowd();
    /// The first person outdoors who passes.
    std::optional<Vec3> PlaceOf(const std::function<bool(const Civ&)>& passes) const;

    Crowd crowd_;
    AlertWatch watch_;
    std::optional<int> townHealth_;
    Handle<Node> civRoot;
    bool shown_ = true;
    std::vector<CivFigure> figures_;  ///< in the order of the crowd
    CityCensus census_;
};

}  // namespace Orvessa::Keepwright
