#include "realtime/hud/chest_match_hud.hpp"

#include "combat/view/widgets.hpp"
#include "engine/scene/time.hpp"
#include "realtime/hud/room_hud.hpp"
#include "realtime/mp_lab.hpp"
#include "screens/hero/results/result_banner.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr Color kAlarm{1.0f, 0.5f, 0.4f, 1.0f};
constexpr Color kVictory{1.0f, 0.85f, 0.35f, 1.0f};

// Of the big text: over the own hero, or under the result's picture.
constexpr Vec2 kUsualPlace{0, 105};
constexpr Vec2 kUnderBanner{0, -55};

}  // namespace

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
        LeaveAfterEnd();
    }
}

void MpChestMatchHud::TaHud() {
    const MpHud& hud = *lab.Find<MpHud>();
    Combat::Say(hud.timerT, ChestMatchTexts::Timer(*ta));
    Combat::Say(hud.objT, ChestMatchTexts::Objective(*ta, lab.link.myTeam, lab.hero.pred.carry));
    if (ta->taPhase == ChestMatchState::OVER) {
        ShowResult();
    } else {
        ZARN_ResultBanner::Hide();
        hud.deadT->color = kAlarm;
        hud.deadT->GetRect()->SetAnchoredPosition(kUsualPlace);
    }
}

void MpChestMatchHud::ShowResult() {
    const Handle<Label> big = lab.Find<MpHud>()->deadT;
    big->GetRect()->SetAnchoredPosition(kUnderBanner);
    if (ta->taWin == ChestMatchState::kDraw) {
        ZARN_ResultBanner::Show(0);
        Combat::Say(big, "HÒA");
        big->color = kWhite;
        return;
    }
    const bool won = ta->taWin == lab.link.myTeam;
    ZARN_ResultBanner::Show(won ? 1 : -1);
    Combat::Say(big, won ? "THẮNG" : "THUA TRẬN");
    big->color = won ? kVictory : kAlarm;
}

void MpChestMatchHud::LeaveAfterEnd() {
    constexpr float kLooksFor = 6.0f;  // seconds
    const bool isArranged = ZARN_MpLab::KeyOverride && ZARN_MpLab::KeyOverride->starts_with('q');
    if (!isArranged || ta->taPhase != ChestMatchState::OVER) {
        return;
    }
    endSeenAt = endSeenAt.value_or(Time::Unscaled());
    if (Time::Unscaled() - *endSeenAt > kLooksFor) {
        ZARN_MpLab::Exit();
    }
}

}  // namespace Orvessa::Keepwright
