/*
 * Carries out one order of the player. It looks for an enemy near the point, has the selected
 * armies laid out round it, and asks `WarOrders` for a march for each slot. Marches, target and
 * text go back to the caller, who does the sending.
 */
#include "realtime/war/command/command.hpp"

#include <algorithm>

#include "realtime/battlefield/wording.hpp"

namespace Orvessa::Keepwright {
namespace {

std::string Whom(const WarArmies& armies) {
    const int count = armies.KvSelCount();
    // The search cannot fail, as exactly one army is selected.
    return count == 1 ? KvArmyName(*std::ranges::find(armies.kvArmies, true, &KvArmy::sel))
                      : Worded("{} đạo quân", count);
}

std::string_view Deed(bool append, bool attacks) {
    if (append) {
        return "Thêm điểm đi qua — {}";
    }
    return attacks ? "TẤN CÔNG — {}" : "Tiến quân — {}";
}

}  // namespace

WarCommanded KvCommand(MpPoint point, bool append, const WarField& field, const WarArmies& armies,
                       const WarSquads& squads, WarOrders& orders) {
    WarCommanded done;
    done.enemy = KvEnemyAt(point, field.team, squads, field.structures, field.buildings);
    // Near an enemy, the armies form up round its place instead of the point given.
    done.at = done.enemy ? done.enemy->at : point;

    const std::vector<WarSlot> slots = KvDeploy(armies.kvArmies, squads, done.at, field.size);
    for (const WarSlot& slot : slots) {
        // A slot may yield no march; the text below depends on the slots alone.
        if (const auto march = orders.KvOrder(squads, field.map, slot, append)) {
            done.marches.push_back(*march);
        }
    }
    if (!slots.empty()) {
        done.told = Worded(Deed(append, done.enemy.has_value()), Whom(armies));
    }
    return done;
}

}  // namespace Orvessa::Keepwright
