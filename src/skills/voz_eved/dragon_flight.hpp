// One dragon: it gathers in the hero's palm, flies, strikes, and leaves the ground burning.
#pragma once

#include "skills/toolkit/prop.hpp"
#include "skills/voz_eved/dragon_spine.hpp"
#include "skills/voz_eved/dragons.hpp"

namespace Orvessa::Keepwright::Skills {

enum class DragonDetail { Full, Low };

/// Hidden until it is shown. Without a model every call does nothing.
class DragonBody {
public:
    DragonBody() = default;
    /// `length` is in metres.
    DragonBody(Seq& fx, DragonDetail detail, float length);

    explicit operator bool() const { return spine_.has_value(); }

    void Show() const;
    /// The tip of its nose is `sHead` metres along the way.
    void Fly(const FlightPath& path, float sHead, Vec3 flight, float seconds);
    /// Where and how large it is, for developers.
    std::string Describe() const;
    /// Hides it at 0. `burst` makes it flare up.
    void Fade(float fade, float burst) const;

private:
    SkA model_;
    std::optional<DragonSpine> spine_;
};

/// How one of several dragons differs from the others.
struct DragonLane {
    DragonKind kind = DragonKind::Palm;
    int lane = 0;  ///< the first one also draws what they share
    int count = 1;
    float laneSgn = 1;  ///< the side to which it sways, or around which it winds
    float phase = 0;    ///< degrees
    float length = 4;   ///< metres
    DragonDetail detail = DragonDetail::Full;
};

class DragonFlight {
public:
    explicit DragonFlight(const DragonLane& lane);

    bool operator()(Seq& fx);

private:
    const DragonRules& Rules() const { return kDragonRules[static_cast<int>(lane_.kind)]; }
    bool Erupts() const { return lane_.kind == DragonKind::Erupt; }
    bool IsLead() const { return lane_.lane == 0; }

    void Begin(Seq& fx);
    /// False when nobody knows where the hand is.
    bool FollowHand(const Seq& fx);
    void Charge(Seq& fx) const;
    void Release(Seq& fx);
    void LogFirstFlights() const;
    FlightPath FindWay() const;
    float SecondsToSurface() const;
    void Fly(const Seq& fx);
    void Strike(Seq& fx);

    DragonLane lane_;
    DragonTimes times_;
    DragonBody body_{};
    FlightPath path_{};
    Vec3 to3{0};
    Vec3 from3{0};  ///< the hand
    Vec3 dir = kForward;
};

}  // namespace Orvessa::Keepwright::Skills
