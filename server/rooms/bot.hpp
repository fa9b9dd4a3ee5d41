// A hero played by the server: it presses the same keys as a person.
#pragma once

#include "server/rooms/field.hpp"

namespace Orvessa::Keepwright::Server {

/// What the mode wants of a bot just now.
struct BotAim {
    MpPoint place;
    float near = 0.0f;     ///< how close is close enough
    bool mayChase = true;  ///< it may turn aside for a foe
};

class Bot {
public:
    /// The controls of one tick.
    ZarnMpCore::Input Think(Field& field, const RoomHero& hero, const BotAim& aim);

private:
    MpPoint Steer(Field& field, const RoomHero& hero, MpPoint target);
    void NoticeIfStuck(Field& field, const RoomHero& hero);
    bool FeelsLikeChasing(Random& random);

    MpPoint waypoint_;
    int waypointTicks_ = 0;  ///< until it looks for its way again
    int moodTicks_ = 0;      ///< until it makes up its mind again
    bool chases_ = false;
    MpPoint checkedPlace_;  ///< where it was when it last looked whether it gets on
    int checkTicks_ = 0;
    int detourTicks_ = 0;
    MpPoint detour_;
};

}  // namespace Orvessa::Keepwright::Server
