/*
 * Keeps the marked members as an ordered set of ids beside the wanted team size. Local marks last
 * only while the server lists those members as eligible; a registered team replaces them and the
 * size.
 */
#include "features/guildwar/team_pick.hpp"

#include <fmt/ranges.h>

namespace Orvessa::Keepwright {

void TeamPick::SetSize(int size) {
    teamSize = size;
    while (Picked() > teamSize) {
        // Drops the highest ids first, not the latest marks.
        pick.erase(std::prev(pick.end()));
    }
}

void TeamPick::Toggle(std::int64_t member) {
    if (pick.erase(member) == 0 && Picked() < teamSize) {
        pick.insert(member);
    }
}

void TeamPick::Follow(const ZarnGwarState& state) {
    std::set<std::int64_t> kept;
    for (const ZarnGwarMember& member : state.members) {
        if (state.registered ? member.picked : member.eligible && Has(member.id)) {
            kept.insert(member.id);
        }
    }
    pick = std::move(kept);
    if (state.registered) {
        teamSize = state.size;
    }
}

std::string TeamPick::Ids() const {
    return fmt::format("{}", fmt::join(pick, ","));
}

}  // namespace Orvessa::Keepwright
