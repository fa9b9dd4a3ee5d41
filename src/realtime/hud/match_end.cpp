/*
 * Puts the end of a match on a room's HUD and decides when the player leaves. ShowResult and
 * HideResult mirror each other: the banner, the controls, and the colour and place of the label
 * deadT go one way and then back. LeaveAfter keeps the clock between its calls.
 */
#include "realtime/hud/match_end.hpp"

#include <fmt/format.h>

#include "engine/scene/time.hpp"
#include "net/wire/rooms/modes.hpp"
#include "realtime/hud/room_hud.hpp"
#include "realtime/mp_lab.hpp"
#include "screens/hero/battle/room_results.hpp"
#include "services/language/i18n.hpp"
#include "stage/room.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr Color kAlarm{1.0f, 0.5f, 0.4f, 1.0f};
constexpr Color kVictory{1.0f, 0.85f, 0.35f, 1.0f};

// Of the big text: over the own hero, or under the result's picture.
constexpr Vec2 kUsualPlace{0, 105};
constexpr Vec2 kUnderBanner{0, -77};
constexpr Vec2 kTwoLinesUnderBanner{0, -95};

struct Outcome {
    std::string_view word;
    Color color;
};
constexpr Outcome kOutcomes[] = {{"THUA TRẬN", kAlarm}, {"HÒA", kWhite}, {"THẮNG", kVictory}};

}  // namespace

void MpMatchEnd::ShowResult(const MpHud& hud, int result, std::string_view more) {
    // Shifts -1, 0 and 1 to the indices 0, 1 and 2, so a defeat reads kOutcomes[0]; result must be
    // one of these three.
    const Outcome& outcome = kOutcomes[result + 1];
    ZARN_ResultBanner::Show(result);
    hud.controls->GetNode()->SetActive(false);
    hud.deadT->GetRect()->SetAnchoredPosition(more.empty() ? kUnderBanner : kTwoLinesUnderBanner);
    hud.deadT->color = outcome.color;
    hud.deadT->SetText(
        ZARN_I18N::T(outcome.word) +
        (more.empty() ? "" : fmt::format("\n<size=28>{}</size>", ZARN_I18N::T(more))));
}

void MpMatchEnd::HideResult(const MpHud& hud) {
    ZARN_ResultBanner::Hide();
    hud.controls->GetNode()->SetActive(true);
    hud.deadT->color = kAlarm;
    // Halfway between 60 and 150, the heights that MpHud gives this label. The words stay until
    // deadT is written again.
    hud.deadT->GetRect()->SetAnchoredPosition(kUsualPlace);
}

bool MpMatchEnd::IsArranged() {
    return ZARN_MpLab::KeyOverride && GameModes::IsArranged(*ZARN_MpLab::KeyOverride);
}

void MpMatchEnd::LeaveAfter(float seconds) {
    // The first call sets the time, and later calls keep it, so the seconds count from there.
    endSeenAt = endSeenAt.value_or(Time::Unscaled());
    const bool isForOneMatch = IsArranged() || Stage::room.isWar;
    if (isForOneMatch && Time::Unscaled() - *endSeenAt > seconds) {
        ZARN_MpLab::Exit();
    }
}

}  // namespace Orvessa::Keepwright
