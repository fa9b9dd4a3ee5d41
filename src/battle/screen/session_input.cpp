// The player's input, on its way into the simulation and to the server.
#include <ranges>

#include "battle/screen/battle_session.hpp"
#include "session/player.hpp"
#include "session/requests.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

/// None for an id that the player does not own, and for a hero who cannot fight.
std::optional<Data::Unit> RecordToDeploy(std::int64_t id) {
    // The hero has an id of his own and is not looked for in the army, but taken from the slice
    // client.
    if (id == Data::zarnHeroDatabaseID) {
        std::optional<Data::Unit> hero = ZARN_SliceClient::battleHero;
        return hero && !Stage::RaidHooks::refusesHero(*hero) ? hero : std::nullopt;
    }
    const std::vector<Data::Unit>& army = Player::instanse->data.units;
    const auto unit = std::ranges::find(army, id, &Data::Unit::databaseID);
    return unit == army.end() ? std::nullopt : std::optional(*unit);
}

}  // namespace

// Only queues: the command goes to the simulation and the server with the next SendInput. Gives
// its number, or -1 outside a started battle, where nothing is queued.
int BattleSession::ZarnSend(Data::ZarnCmd command) {
    if (!isStarted()) {
        return -1;
    }
    command.seq = ++zarnSeq;
    zarnCmdOut.push_back(command);
    return command.seq;
}

void BattleSession::SendInput() {
    if (toAddUnits.empty() && toAddSpells.empty() && zarnCmdOut.empty()) {
        return;
    }
    // Input is stamped for the frame after the last one simulated: at a frame count of 40 it
    // belongs to 41. The number grows only when there was something to send.
    Data::BattleFrame frame{.frame = battle->frameCount + 1, .zarnSeq = ++zarnDeploySeq};
    ApplyCommands(frame);
    ApplyUnits(frame);
    ApplySpells(frame);
    Requests::BattleFrame(frame);
}

void BattleSession::ApplyCommands(Data::BattleFrame& frame) {
    // Taking the queue and emptying it in one step sends each command once.
    frame.cmds = std::exchange(zarnCmdOut, {});
    for (const Data::ZarnCmd& command : frame.cmds) {
        // A cast waits for the server to accept it.
        if (command.type != Data::ZarnCmdType::kCast) {
            battle->ZarnQueueCmd(command);
        }
    }
    if (!frame.cmds.empty()) {
        Stage::RaidEvents::commandsSent.Raise(frame.frame, frame.cmds);
    }
}

void BattleSession::ApplyUnits(Data::BattleFrame& frame) {
    // Newest first. The frame lists the troops in the order in which the simulation took them; an
    // id without a record is left out of both.
    for (const auto& [id, x, y] : std::views::reverse(toAddUnits)) {
        if (std::optional<Data::Unit> unit = RecordToDeploy(id)) {
            battle->AddUnit(std::move(*unit), x, y, unitCallbacks_);
            frame.units.push_back({.id = id, .x = x, .y = y});
        }
    }
    toAddUnits.clear();
}

void BattleSession::ApplySpells(Data::BattleFrame& frame) {
    std::vector<Data::Spell>& owned = Player::instanse->data.spells;
    for (const auto& [id, x, y] : std::views::reverse(toAddSpells)) {
        if (const auto spell = std::ranges::find(owned, id, &Data::Spell::databaseID);
            spell != owned.end()) {
            // Comes before AddSpell, which is given the record as this call leaves it.
            Player::instanse->AssignServerSpell(*spell);
            battle->AddSpell(*spell, x, y, spellCallbacks_);
            frame.spells.push_back({.id = id, .x = x, .y = y});
        }
    }
    toAddSpells.clear();
}

}  // namespace Orvessa::Keepwright
