/*
 * Hands out squad numbers, soldier numbers and slots, and takes them back. Raise draws on all
 * three through the Free functions and Remove undoes it, so the taken bits, the free slots, `men`
 * and `living` change together. Slots stay valid as indices because emptied entries are reused and
 * not erased.
 */
#include "server/war/simulation/troops.hpp"

#include <algorithm>

namespace Orvessa::Keepwright::Server::Kharu {

// The squad is stored only once it has a man, so a failed call adds nothing to `squads` or
// `living`. If the kind's numbers run out halfway, it is raised with fewer men.
int Troops::Raise(const Levy& levy, const Figures& figures, MpPoint at) {
    const int number = FreeSquad();
    if (number == 0) {
        return 0;
    }
    Squad squad{.kind = levy.kind,
                .level = levy.level,
                .team = levy.team,
                .lord = levy.lord,
                .village = levy.village,
                .figures = figures,
                .post = at};
    for (int place = 0; place < levy.men; ++place) {
        const int soldierNumber = FreeNumber(levy.kind);
        if (soldierNumber < 0) {
            break;
        }
        const int slot = FreeSlot();
        soldiers[slot] = {.id = WarSoldierId::Of(levy.kind, soldierNumber),
                          .squad = number,
                          .team = levy.team,
                          .place = place,
                          .at = at,
                          .health = figures.health,
                          .goal = at};
        squad.men.push_back(slot);
    }
    if (squad.men.empty()) {
        return 0;
    }
    squads[number] = std::move(squad);
    living.push_back(number);
    return number;
}

// The id and the squad number are read from the soldier, so he is blanked last. A loop over `men`
// or `living` must not call this, as it erases from them.
void Troops::Remove(int slot) {
    Soldier& soldier = soldiers[slot];
    taken_[soldier.Kind()].reset(soldier.id % WarSoldierId::kOfAKind);
    Squad& squad = squads[soldier.squad];
    std::erase(squad.men, slot);
    if (squad.men.empty()) {
        std::erase(living, soldier.squad);
        squad = {};
    }
    soldier = {};
    freeSlots_.push_back(slot);
}

int Troops::FreeSquad() {
    // Goes round 1 to 1023 from the last number given, with 1 after 1023. 0 is left out, as it
    // means failure.
    for (int tried = 1; tried < kMostSquads; ++tried) {
        lastSquad_ = lastSquad_ % (kMostSquads - 1) + 1;
        if (squads[lastSquad_].men.empty()) {
            return lastSquad_;
        }
    }
    return 0;
}

int Troops::FreeNumber(int kind) {
    Numbers& taken = taken_[kind];
    // Without a free number the loop below would never end.
    if (taken.all()) {
        return -1;
    }
    int& last = lastNumber_[kind];
    do {
        last = (last + 1) % WarSoldierId::kOfAKind;
    } while (taken.test(last));
    taken.set(last);
    return last;
}

int Troops::FreeSlot() {
    if (freeSlots_.empty()) {
        // Growing may move the vector, so a reference to a soldier must not be kept across a
        // Raise.
        soldiers.emplace_back();
        return static_cast<int>(soldiers.size()) - 1;
    }
    const int slot = freeSlots_.back();
    freeSlots_.pop_back();
    return slot;
}

MpPoint Troops::PlaceOf(const Squad& squad) const {
    MpPoint sum;
    for (const int slot : squad.men) {
        sum = sum + soldiers[slot].at;
    }
    return squad.men.empty() ? squad.post : sum / static_cast<float>(squad.men.size());
}

// Men who have been removed do not count: three left with 100, 50 and 30 of 100 give 180 / 300 =
// 0.6.
float Troops::HealthOf(const Squad& squad) const {
    float sum = 0.0f;
    for (const int slot : squad.men) {
        sum += soldiers[slot].health;
    }
    return squad.men.empty() ? 0.0f
                             : sum / (squad.figures.health * static_cast<float>(squad.men.size()));
}

}  // namespace Orvessa::Keepwright::Server::Kharu
