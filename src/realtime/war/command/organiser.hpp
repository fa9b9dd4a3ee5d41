// Building armies out of the reserve, squad by squad.
#pragma once

#include "realtime/war/command/armies.hpp"

namespace Orvessa::Keepwright {

/// Troops of one kind, in the army that is being organised and in the reserve.
struct WarMuster {
    struct Share {
        int squads = 0;
        int men = 0;
    };

    int kind = 0;
    Share army;
    Share reserve;
};

/// From when the player opens the panel until it closes, `kvOrgArmy` is the army on show. Each
/// click looks the armies up anew: an overview or a merge may have removed them.
class WarOrganiser {
public:
    WarOrganiser(WarArmies& armies, const WarSquads& squads) : armies_(armies), squads_(squads) {}

    /// Shows that army; without it, the first that is not the reserve, made when there is none.
    void KvOpenOrg(int id = 0);
    void Close();

    /// Kinds that neither of the two has are left out.
    std::vector<WarMuster> Muster() const;
    /// Moves the largest squad of that kind into the army, or back. Where a merge has removed the
    /// army on show, it only shows another. False when the panel stays as it is.
    bool KvOrgMove(int kind, bool intoArmy);

    bool MayAdd() const;
    /// Shows a new army. Empty, or why there is none.
    std::string Add();

private:
    WarArmies& armies_;
    const WarSquads& squads_;
};

}  // namespace Orvessa::Keepwright
