// The lords' heroes among the troops. The room moves them and lets their blows land; here is whom
// they can strike, and where those go that the computer plays.
#pragma once

#include "server/war/simulation/war.hpp"

namespace Orvessa::Keepwright::Server::Kharu {

/// An enemy of a general that is none itself: a soldier, or the hall of a village.
struct Foe {
    int code = 0;  ///< by which the news name it
    Target target;
    MpPoint at;
    float radius = 0.0f;
};

/// Those that any blow of a general could reach.
std::vector<Foe> FoesNear(const War& war, int lord);

/// A general's blow, of the damage that the room's rules give it, has struck one of them.
void StrikeAsGeneral(War& war, int lord, int code, int damage);

/// Has every general that the computer plays go with its army, and at whoever is near.
void LeadGenerals(War& war);

}  // namespace Orvessa::Keepwright::Server::Kharu
