/*
 * Keeps the latest state of a chest match and tells the player about it. ReadTail takes the state
 * from a packet, and at each refresh TaHud writes the timer and the task into the labels of MpHud,
 * or hands over to ShowEnd once the match is over. The arrow layer reads the same state to pick
 * its target and words. The texts depend only on the state and the player's side.
 */
#include "realtime/hud/chest_match_hud.hpp"

#include <fmt/format.h>

#include "combat/view/widgets.hpp"
#include "core/numbers.hpp"
#include "launch/option.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/effects/arrows.hpp"
#include "realtime/entities/entity.hpp"
#include "realtime/hud/room_hud.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/chest_field.hpp"
#include "realtime/scene/scene.hpp"
#include "sim/rooms/mp_core.hpp"
#include "stage/room.hpp"
#include "ui/toast.hpp"
#include "ui/tools.hpp"

namespace Orvessa::Keepwright {
namespace {

/// An arrow leads to the chest, its carrier or home.
constexpr OnUnlessZero LeadsTheWay{"-zarnmparrow"};

}  // namespace

namespace ChestMatchTexts {
namespace {

// Rounds up, so a positive rest never reads 0.
int SecondsLeft(const ChestMatchState& state) {
    return CeilToInt(static_cast<float>(state.taLeft) * ZarnMpCore::DT);
}

/// What the second round asks for.
std::string Mark(const ChestMatchState& state, bool attacks) {
    if (state.taRound != 2) {
        return "";
    }
    // The first round's count is the mark to beat: with 3 chests taken, the attackers must get
    // past 3 and the defenders must hold them to 3 at most. The format is chosen at run time,
    // hence `fmt::runtime`; both texts take exactly one number.
    return fmt::format(
        fmt::runtime(attacks ? " · VƯỢT {} RƯƠNG ĐỂ THẮNG" : " · GIỮ ĐỊCH ≤ {} RƯƠNG"), state.taR1);
}

// During the swap `taAtt` is read as the side that has just attacked, so the attackers are told
// that they defend next.
std::string Swap(const ChestMatchState& state, bool attacked) {
    const int taken = state.taR1;
    return attacked ? fmt::format("ĐỔI LƯỢT — TA ĐÃ LẤY {} RƯƠNG · SẮP THỦ", taken)
                    : fmt::format("ĐỔI LƯỢT — ĐỐI THỦ LẤY {} RƯƠNG · SẮP CÔNG: VƯỢT {} ĐỂ THẮNG",
                                  taken, taken);
}

}  // namespace

std::string Timer(const ChestMatchState& state) {
    if (state.taPhase == ChestMatchState::OVER) {
        return "HẾT TRẬN";
    }
    return fmt::format("LƯỢT {}/2 · {}", state.taRound,
                       Tools::MinutesAndSeconds(SecondsLeft(state)));
}

std::string Objective(const ChestMatchState& state, int team, bool carries) {
    const bool attacks = state.taAtt == team;
    switch (state.taPhase) {
        case ChestMatchState::PREPARING:
            return fmt::format("{} — CHUẨN BỊ {}{}", attacks ? "TA CÔNG" : "TA THỦ",
                               SecondsLeft(state), Mark(state, attacks));
        case ChestMatchState::PLAYING:
            if (carries) {
                // The way home replaces the whole task, the second round's mark included.
                return fmt::format("MANG RƯƠNG VỀ {}", kTeamFlags.at(team));
            }
            return (attacks ? "CÔNG: CƯỚP RƯƠNG Ở KHO ĐỊCH"
                            : "THỦ: GIỮ KHO, CHẶN NGƯỜI MANG RƯƠNG") +
                   Mark(state, attacks);
        case ChestMatchState::SWAPPING:
            return Swap(state, attacks);
        // Takes in OVER, where the ticks left count down to the next match.
        default:
            return fmt::format("HẾT TRẬN · TRẬN MỚI SAU {} s", SecondsLeft(state));
    }
}

}  // namespace ChestMatchTexts

// ---- The lines

/// The second round's task is long.
void MpChestMatchHud::Start() {
    lab.Find<MpHud>()->objT->SetAutoSize(16, 27);
}

bool MpChestMatchHud::ReadTail(std::uint8_t tag, Packet& packet, int /*serverMs*/) {
    constexpr int kLength = 7;
    // Refuses a foreign or too short tail before anything is read, so the packet stays where it
    // was.
    if (tag != MpCodes::TAIL_CHEST_MATCH || packet.UnreadLength() < kLength) {
        return false;
    }
    ta = ReadLayout<ChestMatchState>(packet);
    return true;
}

void MpChestMatchHud::RefreshHud() {
    // Until a first state has come, the labels are left alone.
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
    // Runs in every phase but OVER, so the result goes away once a new match has begun.
    MpMatchEnd::HideResult(hud);
}

void MpChestMatchHud::ShowEnd(const MpHud& hud) {
    constexpr float kLooksFor = 6.0f;  // seconds
    // 1 is a win and -1 a loss. A draw also gives -1 here, and is turned into 0 where the result
    // is shown.
    const int result = ta->taWin == lab.link.myTeam ? 1 : -1;
    const bool isArranged = MpMatchEnd::IsArranged();
    // An arranged match just says that it is over, without the countdown to a new one.
    Combat::Say(hud.objT,
                isArranged ? ChestMatchTexts::Timer(*ta)
                           : ChestMatchTexts::Objective(*ta, lab.link.myTeam, /*carries=*/false));
    MpMatchEnd::ShowResult(hud, ta->taWin == ChestMatchState::kDraw ? 0 : result);
    end_.LeaveAfter(kLooksFor);
}

// ---- The arrow

void MpChestArrow::RefreshHud() {
    const bool hasChest = !lab.fightsMonsters && !lab.Find<MpHud>()->modeWritesLines;
    if (hasChest && lab.link.joined && !lab.hero.myDead && LeadsTheWay()) {
        ObjArrow();
    }
}

void MpChestArrow::ObjArrow() const {
    const std::optional<ChestMatchState>& match = lab.Find<MpChestMatchHud>()->ta;
    // Without a match state the arrow still works; only the phase check and the word for defenders
    // fall away.
    if (match && match->taPhase >= ChestMatchState::SWAPPING) {
        return;
    }
    MpObjectiveArrow& arrow = *lab.Find<MpObjectiveArrow>();
    const RoomObjective& chest = lab.entities.objective;
    // Uses the predicted state, so the arrow can turn home before the room confirms the chest.
    if (lab.hero.pred.carry) {
        arrow.ObjArrowAt(InRoom(lab.HomeOf(lab.link.myTeam)), "VỀ CỜ");
    } else if (chest.state == MpCodes::CHEST_LIES) {
        // Defenders are sent to the same spot as attackers, but told to guard it.
        const bool defends = match && match->taAtt != lab.link.myTeam;
        arrow.ObjArrowAt({chest.x, 0.0f, chest.z}, defends ? "GIỮ KHO" : "RƯƠNG");
    } else if (const Ent* carrier = lab.entities.Find(chest.carrier);
               chest.state == MpCodes::CHEST_CARRIED && carrier != nullptr &&
               carrier->ent != lab.link.myEnt) {
        // The own hero is ruled out above: if the room still names him as carrier while the
        // prediction does not, no arrow points at himself. Teammates are to be escorted, enemies
        // stopped.
        arrow.ObjArrowAt(carrier->vis, carrier->team == lab.link.myTeam ? "HỘ TỐNG" : "CHẶN");
    }
}

}  // namespace Orvessa::Keepwright
