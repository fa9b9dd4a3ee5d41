#include "realtime/hud/chest_match_hud.hpp"

#include "combat/view/widgets.hpp"
#include "realtime/hud/room_hud.hpp"
#include "realtime/mp_lab.hpp"

namespace Orvessa::Keepwright {
/// The second round's task is long.
void MpChestMatchHud::Start() {
    lab.Find<MpHud>()->objT->SetAutoSize(16, 27);
}

bool MpChestMatchHud::ReadTail(std::uint8_t tag, Packet& packet, int /*serverMs*/) {
    constexpr int kLength = 7;
    if (tag != MpCodes::TAIL_CHEST_MATCH || packet.UnreadLength() < kLength) {
        return false;
    }
    ta = ReadLayout<ChestMatchState>(packet);
    return true;
}

void MpChestMatchHud::RefreshHud() {
    if (ta && lab.link.joined) {
        TaHud();
    }
}

void MpChestMatchHud::TaHud() {
    const MpHud& hud = *lab.Find<MpHud>();
    Combat::Say(hud.timerT, ChestMatchTexts::Timer(*ta));
    if (ta->taPhase == ChestMatchState::OVER) {
        ShowEnd(hud);
        return;
    }
    Combat::Say(hud.objT, ChestMatchTexts::Objective(*ta, lab.link.myTeam, lab.hero.pred.carry));
    MpMatchEnd::HideResult(hud);
}

void MpChestMatchHud::ShowEnd(const MpHud& hud) {
    constexpr float kLooksFor = 6.0f;  // seconds
    const int result = ta->taWin == lab.link.myTeam ? 1 : -1;
    const bool isArranged = MpMatchEnd::IsArranged();
    Combat::Say(hud.objT,
                isArranged ? ChestMatchTexts::Timer(*ta)
                           : ChestMatchTexts::Objective(*ta, lab.link.myTeam, /*carries=*/false));
    MpMatchEnd::ShowResult(hud, ta->taWin == ChestMatchState::kDraw ? 0 : result);
    end_.LeaveAfter(kLooksFor);
}

}  // namespace Orvessa::Keepwright
