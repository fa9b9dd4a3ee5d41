/*
 * Remembers the people of a match and writes a message when a bot takes over for one, when he
 * returns, or when his entity disappears. Prepare drives it: Concerns picks the entities, Follow
 * compares them with people_, and ForgetWhoeverLeft drops those that are gone.
 */
#include "realtime/hud/stand_ins.hpp"

#include "realtime/battlefield/battlefield.hpp"
#include "realtime/hud/chest_match_hud.hpp"
#include "realtime/mp_lab.hpp"
#include "stage/room.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {

void MpStandIns::Prepare() {
    // Whoever was cut off himself finds the others as they are, and after a match all leave.
    if (!lab.link.joined || lab.link.IsReturning() || IsMatchOver()) {
        // With the map empty, the next sight of a person is a first one and brings no message.
        people_.clear();
        return;
    }
    for (const auto& [number, entity] : lab.entities.ents) {
        if (Concerns(entity)) {
            Follow(entity);
        }
    }
    ForgetWhoeverLeft();
}

bool MpStandIns::IsMatchOver() const {
    const std::optional<ChestMatchState>& match = lab.Find<MpChestMatchHud>()->ta;
    const MpBattlefield& field = *lab.Find<MpBattlefield>();
    return (match && match->taPhase == ChestMatchState::OVER) ||
           (field.bf && field.match.state.bfPhase == BfCodes::OVER);
}

bool MpStandIns::Concerns(const Ent& entity) const {
    // Without a chest match or a battlefield it is a duel, where the other team counts too.
    const bool isDuel = !lab.Find<MpChestMatchHud>()->ta && !lab.Find<MpBattlefield>()->bf;
    return !Stage::room.isWar && entity.acc != 0 && entity.ent != lab.link.myEnt &&
           (isDuel || entity.team == lab.link.myTeam);
}

void MpStandIns::Follow(const Ent& entity) {
    const bool isAway = (entity.fl & MpCodes::FL_BOT) != 0;
    // A new entry takes the present state, so the test below stays silent; an existing one keeps
    // its name and old state.
    Person& person = people_.try_emplace(entity.ent, BfName(entity), isAway).first->second;
    if (person.isAway != isAway) {
        person.isAway = isAway;
        ToastOfFight(person.name +
                     (isAway ? " đã rời trận — máy đánh thay." : " đã trở lại trận."));
    }
}

/// A seat that is given up goes to a bot of another name.
void MpStandIns::ForgetWhoeverLeft() {
    std::erase_if(people_, [this](const auto& entry) {
        const auto& [number, person] = entry;
        const bool hasLeft = lab.entities.Find(number) == nullptr;
        // Whoever was away has been announced already, so he goes without a second message.
        if (hasLeft && !person.isAway) {
            ToastOfFight(person.name + " đã rời trận.");
        }
        return hasLeft;
    });
}

}  // namespace Orvessa::Keepwright
