/*
 * Draws the battle's state over the shared MpHud. RefreshHud drives it: it does nothing until the
 * field has a battle, builds the widgets once, then hands the same match to one step after
 * another. Some steps only write labels, while CallToTask and WarnOfSiege may also queue a call
 * through BfCall, which other layers can use too. ShowCall comes last, so a call made earlier in a
 * refresh is on screen in that same refresh. What must outlast a refresh is kept in
 * hasCalledToTask_, hallHp_, siegeCall_ and calls_.
 */
#include "realtime/battlefield/battlefield_hud.hpp"

#include <utility>

#include "combat/view/widgets.hpp"
#include "core/strings.hpp"
#include "engine/scene/time.hpp"
#include "net/wire/battlefield/win_why.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/battlefield/texts.hpp"
#include "realtime/effects/arrows.hpp"
#include "realtime/hud/room_hud.hpp"
#include "realtime/mp_lab.hpp"
#include "services/language/i18n.hpp"
#include "services/language/i18n_runner.hpp"
#include "stage/room.hpp"

namespace Orvessa::Keepwright {
void BfHallBars::Build(Handle<Node> safe) {
    own_ = AddBar(safe, "hallA", -320, {0.3f, 0.7f, 1});
    foe_ = AddBar(safe, "hallB", 20, {1, 0.35f, 0.25f});
}

BfHallBars::Bar BfHallBars::AddBar(Handle<Node> safe, const std::string& name, float left,
                                   Color color) {
    // Both bars hang from the top centre and are 300 wide: a left of -320 spans -320 to -20, and a
    // left of 20 spans 20 to 320, so they mirror each other around a gap of 40.
    const Vec2 min(left, -150);
    const Vec2 max(left + 300, -128);
    const auto plate = AddWidget<Image>(safe, name,
                                        Placement{.anchorMin = Anchor::kTop,
                                                  .anchorMax = Anchor::kTop,
                                                  .offsetMin = min,
                                                  .offsetMax = max},
                                        kBlack.WithAlpha(0.65f));
    plate->catchesPointer = false;
    // The fill is a child of the plate and inset by 2 on each side, which leaves the dark plate
    // visible as a rim. The label goes on the safe node instead, with the plate's own rectangle.
    const auto fill = AddWidget<Image>(plate, "f", Placement::Inset(2, 2), color);
    fill->SetFill({});
    fill->catchesPointer = false;
    return {.fill = fill,
            .name = AddLine(
                safe,
                {.name = name + "t", .anchor = Anchor::kTop, .min = min, .max = max, .size = 17})};
}

void BfHallBars::Refresh(const BfMatch& match, int ownTeam) const {
    for (const auto& [id, structure] : match.bfB) {
        if (structure.kind == BfCodes::BB_HALL) {
            // The side decides the bar and the wording, but bfHallOpen is looked up by the hall's
            // real team number.
            const bool isOwn = structure.team == ownTeam;
            const Bar& bar = isOwn ? own_ : foe_;
            bar.fill->fillAmount = structure.Health();
            Combat::Say(bar.name, BfTexts::Hall(isOwn, match.state.bfHallOpen.at(structure.team)));
        }
    }
}

// ---- The HUD

void MpBattlefieldHud::RefreshHud() {
    const MpBattlefield& field = *lab.Find<MpBattlefield>();
    if (!field.bf) {
        return;
    }
    // bfCallT doubles as the sign that the HUD is built, since BfBuildHud creates it. This must
    // stay ahead of the steps below, which write to bfKdaT, bfCallT and the hall bars.
    if (!bfCallT) {
        BfBuildHud();
    }
    CallToTask(field.match.state);
    WriteLines(field.match.state);
    WriteTask(field.match.state);
    halls_.Refresh(field.match, lab.link.myTeam);
    WarnOfSiege(field.match);
    ShowFateOf(field.match.state);
    ShowCall();
}

// Besides adding its own widgets, this changes the shared MpHud: it takes over the writing of its
// lines, lets the task line shrink from 27 down to 14, and moves the toasts below the calls.
void MpBattlefieldHud::BfBuildHud() {
    MpHud& hud = *lab.Find<MpHud>();
    hud.modeWritesLines = true;
    hud.objT->SetAutoSize(14, 27);  // some tasks are long
    halls_.Build(hud.safe);
    bfKdaT = AddLine(hud.safe, {.name = "kda",
                                .anchor = Anchor::kTopRight,
                                .min = {-520, -52},
                                .max = {-170, -14},
                                .size = 22,
                                .color = {0.9f, 0.95f, 1},
                                .align = TextAlign::Right});
    bfKdaT->GetNode()->Add<Untranslated>();  // it is worded in the language on show
    bfCallT = AddLine(hud.safe, {.name = "bfCall",
                                 .anchor = Anchor::kTop,
                                 .min = {-620, -250},
                                 .max = {620, -170},
                                 .size = 40});
    bfCallT->SetOutline(0.25f, kBlack.WithAlpha(230.0f / 255));
    bfCallT->GetNode()->Add<Untranslated>();  // it may hold players' names
    hud.messagePlace = ToastLine::Place::UnderCalls;
}

/// Calls the task out once the player sees the field. Whoever comes later may find the hall open
/// already, and reads his task at the top.
void MpBattlefieldHud::CallToTask(const BfState& state) {
    const bool hasCome = state.bfLeft > 0 && !Stage::room.arenaPending;
    // The flag is set only once the player has come, because the left side is tested first. From
    // then on the chance is spent, even if the phase or the war keeps the call below from being
    // made.
    if (!hasCome || std::exchange(hasCalledToTask_, true)) {
        return;
    }
    if (state.bfPhase == BfCodes::PREPARING && !Stage::room.isWar) {  // a war has a call of its own
        // STREAK is the highest weight, so while this call shows only another STREAK can replace
        // it.
        BfCall({.text = ZARN_I18N::T("PHÁ NHÀ CHÍNH ĐỊCH — HẠ ĐẠI TƯỚNG ĐỂ MỞ CỬA"),
                .prio = BfNews::STREAK});
    }
}

// ---- Lines

void MpBattlefieldHud::WriteLines(const BfState& state) const {
    const MpHud& hud = *lab.Find<MpHud>();
    hud.scoreT->SetText(MpHud::ScoreLine(lab.link.myTeam, state.bfS0, state.bfS1));
    Combat::Say(hud.timerT, BfTexts::Clock(state));
    hud.netT->SetText(hud.Network());
    bfKdaT->SetText(BfTexts::Record(state));
}

std::optional<BfGoal> MpBattlefieldHud::Goal() const {
    return BfObjective(
        lab.Find<MpBattlefield>()->match,
        {.place = lab.hero.pred.Place(), .team = lab.link.myTeam, .carries = lab.hero.pred.carry});
}

void MpBattlefieldHud::WriteTask(const BfState& state) const {
    const MpHud& hud = *lab.Find<MpHud>();
    const Handle<Label> line = hud.objT;
    // Before the player has joined, the line tells why he is away, and neither a goal nor an arrow
    // is worked out.
    if (!lab.link.joined) {
        Combat::Say(line, hud.WhyAway("ĐANG VÀO TRẬN ĐỊA…"));
        return;
    }
    const std::optional<BfGoal> goal = Goal();
    Combat::Say(line, BfObjectiveText(state.bfPhase, goal));
    // The text is written with or without a goal, but the arrow needs one, and also a living hero
    // and a battle in its fighting phase.
    if (goal && !lab.hero.myDead && state.bfPhase == BfCodes::FIGHTING) {
        BfObjArrow(*goal);
    }
}

void MpBattlefieldHud::BfObjArrow(const BfGoal& goal) const {
    lab.Find<MpObjectiveArrow>()->ObjArrowAt(goal.at, goal.lbl);
}

/// The own hero's, and in the end that of the battle.
void MpBattlefieldHud::ShowFateOf(const BfState& state) {
    constexpr float kLooksFor = 8.0f;  // seconds
    const MpHud& hud = *lab.Find<MpHud>();
    // Either sign is enough: the lab's own flag or a respawn time that is still running.
    const bool isDown = lab.hero.myDead || state.bfDeadT > 0;
    const bool isOver = state.bfPhase == BfCodes::OVER;
    if (isOver) {
        end_.LeaveAfter(kLooksFor);
    }
    // A hero who is down when the battle ends sees his respawn line first; the result appears on
    // the first refresh that finds him up again. With own team 1, a bfWin of 1 gives 1 and that of
    // the other team gives -1, while a draw is shown as 0.
    if (isOver && !isDown) {
        const int result = state.bfWin == lab.link.myTeam ? 1 : -1;
        MpMatchEnd::ShowResult(hud, state.bfWin == BfCodes::DRAW ? 0 : result,
                               BfWinWhy(state.bfWinReason, result < 0));
        return;
    }
    // Reached on every refresh that shows no result, so it also takes down an earlier one. The
    // empty text below clears the respawn line once the hero is back.
    MpMatchEnd::HideResult(hud);
    Combat::Say(
        hud.deadT,
        isDown ? fmt::format("BỊ HẠ — HỒI SINH SAU {} s", BfTexts::SecondsOf(state.bfDeadT)) : "");
}

// ---- Calls

void MpBattlefieldHud::BfCall(const BfNews& news) {
    // Only a call that the banner accepts is logged. Commas in its text become spaces, as the log
    // line separates its fields by commas.
    if (calls_.BfCall(news, Time::Unscaled())) {
        lab.log.L(
            fmt::format("BF_CALL,{},{}", F(lab.SrvNow()), Strings::Replace(news.text, ",", " ")));
    }
}

/// The task may send the whole side to the enemy's hall while its own burns.
void MpBattlefieldHud::WarnOfSiege(const BfMatch& match) {
    if (Stage::room.isWar) {
        return;  // it has ten halls, and an alarm that names them
    }
    const auto hall = std::ranges::find_if(match.bfB, [this](const auto& entry) {
        return entry.second.kind == BfCodes::BB_HALL && entry.second.team == lab.link.myTeam;
    });
    if (hall == match.bfB.end()) {
        return;
    }
    // The health is stored on every pass, so each refresh compares with the one before. It starts
    // at 0, so the first sight of a hall at 5000 raises no alarm, while a later drop from 5000 to
    // 4900 can.
    const int before = std::exchange(hallHp_, hall->second.hp);
    // IsDue is asked last, so the ten-second timer is consulted only when the hall has really just
    // lost health to a blow and still stands.
    if (hall->second.hp < before && hall->second.hit && !hall->second.dead &&
        siegeCall_.IsDue(Time::Unscaled())) {
        BfCall(BfSiegeCall(hall->second));
    }
}

void MpBattlefieldHud::ShowCall() const {
    const BfNews* call = calls_.At(Time::Unscaled());
    // The label is emptied when no call is running; its colour then stays as it was, since nothing
    // is visible.
    bfCallT->SetText(call != nullptr ? call->text : "");
    if (call != nullptr) {
        bfCallT->color = call->color;
    }
}

}  // namespace Orvessa::Keepwright
