// The panel in which the player moves squads between the reserve and the armies.
#pragma once

#include "engine/ui/image.hpp"
#include "realtime/layer.hpp"
#include "realtime/war/command/armies.hpp"

namespace Orvessa::Keepwright {

/// The panel is built anew after each click, and shows how the troops stood then.
class MpArmyOrganiser : public MpLayer {
public:
    using MpLayer::MpLayer;

    /// With that army; without it, with the first that is not the reserve.
    void KvOpenOrg(int id = 0);
    void Close();
    /// Moves one squad of the kind into the army on show, or back into the reserve.
    void KvOrgMove(int kind, bool intoArmy);

private:
    WarOrganiser Organiser() const;
    void Show();
    void AddTabs(const KvArmy& edited);
    void AddRow(int place, const WarMuster& muster, int no);
    void AddArmy();

    Handle<Image> kvOrg;  ///< empty while it is closed
};

}  // namespace Orvessa::Keepwright
