// A hero played by the server: it presses the same keys as a person.
#pragma once

#include <optional>

#include "core/random.hpp"
#include "server/rooms/field.hpp"
#include "sim/rooms/mp_point.hpp"

namespace Orvessa::Keepwright::Server {

/// Gets a bot away from where it does not get on.
class Detour {
public:
    /// Where to walk instead for a while. Ask it in every tick in which the bot means to walk.
    std::optional<MpPoint> Way(Random& random, MpPoint place);

private:
    MpPoint checkedPlace_;  ///< where it was when it last looked whether it gets on
    int checkTicks_ = 0;
    int ticks_ = 0;  ///< that the detour still lasts
    MpPoint way_;
};

/// How hard a hero pushes the stick who walks to within `near` of a place: the nearer he is, the
/// less. At full pace he would run and stand by turns beside men who are slower.
float PushTo(const RoomHero& hero, MpPoint place, float near);

/// Where a hero who stands by a place steps while a mate stands in him: round the place, so that he
/// stays as near to it. The more room he has already, the less he pushes the stick.
MpPoint AsideOfMate(const Field& field, const RoomHero& hero, MpPoint place);

/// The way of a hero who walks, turned away from a mate who walks or stands in him.
MpPoint PastMate(const Field& field, const RoomHero& hero, MpPoint way);

/// What the mode wants of a bot just now.
struct BotAim {
    MpPoint place;
    float near = 0.0f;     ///< how close is close enough
    bool mayChase = true;  ///< it may turn aside for a foe
};

/// How well a bot plays.
struct BotPractice {
    int skills = ZarnMpCore::kSlots;  ///< that it uses, from the first slot
    float haste = 1.0f;               ///< the share of its usual chances to press a button
};

/// A bot is a match for the people of its room, and no more: it uses as many skills as they know on
/// average, and is as quick as their levels allow. Whoever stands in for a player has that player's
/// skills.
BotPractice PracticeOf(const Field& field, const RoomHero& bot);

/// What a bot presses when its foe is that far away: with the chances that make it as slow as a
/// person. Anything but an attack has to be aimed.
std::uint8_t PressForFoe(Random& random, const RoomHero& hero, float foeDistance,
                         const BotPractice& practice = {});

class Bot {
public:
    /// The controls of one tick.
    ZarnMpCore::Input Think(Field& field, const RoomHero& hero, const BotAim& aim);

private:
    MpPoint Steer(Field& field, const RoomHero& hero, MpPoint target);
    bool FeelsLikeChasing(Random& random);

    MpPoint waypoint_;
    int waypointTicks_ = 0;  ///< until it looks for its way again
    int moodTicks_ = 0;      ///< until it makes up its mind again
    bool chases_ = false;
    Detour detour_;
};

}  // namespace Orvessa::Keepwright::Server
