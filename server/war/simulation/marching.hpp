// How soldiers walk: along their squad's way, each in its own place of the formation.
#pragma once

#include "server/war/simulation/war.hpp"

namespace Orvessa::Keepwright::Server::Kharu {

/// Squads ask the `WayFinder` by their number. These are the names of others who do: a soldier that
/// has lost its squad's way, and a general.
constexpr int StragglerOf(int slot) {
    return -1 - slot;
}
constexpr int kFirstGeneral = 1 << 20;
constexpr int GeneralOf(int lord) {
    return kFirstGeneral + lord;
}

/// Sets out the men of a new squad side by side, as far as there is room.
void FormUp(War& war, int squad);

/// Takes a soldier off the field, and its errands with it.
void TakeOff(War& war, int slot);

/// Gives the ways that have been found to those who asked.
void TakeWays(War& war);

bool IsMarching(const War& war, const Squad& squad);

/// Has the squads of a lord that go to one place together keep the pace of the slowest.
void KeepTogether(War& war, int lord);

/// Walks toward a place at some metres a second, along whatever is in the way. Gives the house that
/// stops it, if any does.
int Walk(const War& war, Soldier& soldier, float speed, MpPoint to, float seconds);

/// Goes on along the squad's way. Gives the wall that has to be broken first, if any.
int FollowWay(War& war, int slot, float seconds);

}  // namespace Orvessa::Keepwright::Server::Kharu
