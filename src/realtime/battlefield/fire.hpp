// Where the enemy's towers shoot.
#pragma once

#include <vector>

#include "realtime/battlefield/match.hpp"

namespace Orvessa::Keepwright {

/// The buildings of the battlefield that shoot at the heroes of a team. There are none elsewhere,
/// nor in the war, where armies storm them.
class BfFire {
public:
    BfFire(const BfMatch& match, int team);

    /// They could shoot at this place, or at one a step away from it.
    bool Reaches(MpPoint place) const;
    /// Whether they would shoot at a hero somewhere on his way. They spare him while soldiers are
    /// within reach; a single one no longer counts, as he soon falls.
    bool Threatens(MpPoint from, MpPoint to) const;
    bool Threatens(MpPoint place) const { return Threatens(place, place); }

private:
    struct Shooter {
        MpPoint place;
        bool isBusy = false;
    };
    std::vector<Shooter> shooters_;
};

}  // namespace Orvessa::Keepwright
