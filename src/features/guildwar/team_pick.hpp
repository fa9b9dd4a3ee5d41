// The members that a clan's leader has marked for the war, before he registers them.
#pragma once

#include <cstdint>
#include <set>
#include <string>

#include "data/guild_war_state.hpp"

namespace Orvessa::Keepwright {

class TeamPick {
public:
    int TeamSize() const { return teamSize; }
    int Picked() const { return static_cast<int>(pick.size()); }
    bool IsFull() const { return Picked() == teamSize; }
    bool Has(std::int64_t member) const { return pick.contains(member); }

    /// A smaller team lets the surplus go.
    void SetSize(int size);
    /// Marks the member, or clears his mark. A full team takes nobody.
    void Toggle(std::int64_t member);
    /// Takes over a registered team. Before that, it drops those who may no longer be picked.
    void Follow(const ZarnGwarState& state);

    /// As they are registered: "12,15,40".
    std::string Ids() const;

private:
    int teamSize = 20;
    std::set<std::int64_t> pick;
};

}  // namespace Orvessa::Keepwright
