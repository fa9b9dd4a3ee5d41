/*
 * Runs the premium shop: it sends orders, keeps the answers and has the panel drawn again from
 * them. Install hooks it up, and Boot creates the single instance, without which Open shows
 * nothing. An order takes the lock, goes out through the channel and comes back in OnAnswer, which
 * stores state and outcome before it calls Rebuild. Update makes up for a rebuild put off during a
 * press and redraws when a lock runs out.
 */
#include "features/shop/premium_shop.hpp"

#include "base/hooks.hpp"
#include "engine/input/input.hpp"
#include "engine/platform/application.hpp"
#include "engine/scene/registry.hpp"
#include "features/channel.hpp"
#include "features/shop/closed_alpha.hpp"
#include "features/shop/premium_panel.hpp"
#include "services/audio/sfx.hpp"
#include "session/player.hpp"
#include "stage/canvas_order.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr std::string_view kNoBalance = "SERVER_ERROR_NO_BALANCE";

/// What came of the last press would read as if it had just happened.
void ForgetOutcomes() {
    ZARN_BaoCac::outcome.reset();
    ZarnClosedAlpha::codes.state.reset();
}

/// An answer without a balance keeps the last known goods on show.
void FillFrom(const ZarnPremiumState& last, ZarnPremiumState& answer) {
    // The result and its message stay those of the answer, so a refusal is still reported.
    answer.balance = last.balance;
    answer.items = last.items;
    answer.packs = last.packs;
    answer.monthDays = last.monthDays;
    answer.monthDaily = last.monthDaily;
    answer.monthClaimable = last.monthClaimable;
}

void LogOutcome(const ZarnPremiumState& state) {
    Log::Info("[ZARN_KNB] ket qua: {} [{}] | {} | vi {} -> {}{}", state.ok ? "OK" : "TU CHOI",
              state.code, state.message, state.before, state.after, state.replay ? " (lap)" : "");
}

}  // namespace

void ZARN_BaoCac::Install() {
    channel.Listen(OnAnswer);
    Application::started.Connect(Boot);
    BaseHooks::openPremiumShop.Fill(Open);
    SessionEvents::ended.Connect(Close);
    // The panel shows what was bought today, which a new day makes outdated. A closed shop can
    // wait, as Open asks anyway.
    SessionEvents::dayChanged.Connect([] {
        if (IsOpen()) {
            AskState();
        }
    });
}

void ZARN_BaoCac::Boot() {
    I = CreatePersistent<ZARN_BaoCac>("~ZARN_BaoCac");
    I->codeField.submitted.Connect([](const std::string&) { I->Redeem(); });
}

void ZARN_BaoCac::Open(bool topUp) {
    ZARN_Sfx::Ui("ui_open", 0.7f, 0.3f);
    if (I) {
        // Has to come before Show, which draws at once. The state is asked for last, so the goods
        // known so far are on show until the answer arrives.
        ForgetOutcomes();
        I->Show(topUp);
        AskState();
    }
}

void ZARN_BaoCac::Show(bool topUp) {
    wantTopup = topUp;
    // With no former list there is no scroll position to carry over into this opening.
    goods_ = {};
    if (!panelCanvas) {
        panelCanvas = Kit::MakePage("~ZARN_BaoCacPanel", CanvasOrder::kPremiumShop, Close);
        panelCanvas->GetNode()->SetParent(GetNode());
    }
    // Must precede Rebuild, which does nothing while the canvas is inactive.
    panelCanvas->GetNode()->SetActive(true);
    Rebuild();
}

void ZARN_BaoCac::Close() {
    if (IsOpen()) {
        ZARN_Sfx::Ui("ui_close", 0.6f, 0.2f);
        I->panelCanvas->GetNode()->SetActive(false);
    }
}

void ZARN_BaoCac::AskState() {
    channel.Send(PremiumOperation::State, "", "");
}

void ZARN_BaoCac::Buy(std::string_view good) {
    Order(PremiumOperation::Buy, good);
}

void ZARN_BaoCac::ClaimMonth() {
    Order(PremiumOperation::ClaimMonth, "");
}

void ZARN_BaoCac::DevGrant(std::string_view pack) {
    Order(PremiumOperation::Grant, pack);
}

// A press while the lock is held is dropped. Each order that passes gets a new request id, and the
// rebuild at the end shows the buttons as locked.
void ZARN_BaoCac::Order(PremiumOperation operation, std::string_view id) {
    if (lock.Take()) {
        ForgetOutcomes();
        channel.Send(operation, id, NewRequestId(kRequestIdDigits));
        Rebuild();
    }
}

// Does not take the shop's lock; the panel follows redeemBusy for this button instead.
void ZARN_BaoCac::Redeem() {
    ForgetOutcomes();
    ZarnClosedAlpha::Redeem(codeField.Text());
    Rebuild();
}

void ZARN_BaoCac::ForgetCode(std::string_view typed) {
    if (I && I->codeField.Text() == typed) {
        I->codeField.SetText("");
    }
}

void ZARN_BaoCac::Update() {
    // Both are asked before the test, so that a short-circuit cannot skip the second.
    const bool unlocked = lock.HasJustEnded();
    const bool verdictOverdue = ZarnClosedAlpha::redeemBusy.HasJustEnded();
    if (unlocked || verdictOverdue || isStale_) {
        Rebuild();
    }
}

void ZARN_BaoCac::OnAnswer(int /*operation*/, ZarnPremiumState answer) {
    if (answer.code != kNoBalance) {
        ShowPremiumBalance(answer.balance);
    } else if (channel.state) {
        // Must run before Keep, which replaces the state it copies from. If nothing has been kept
        // yet, the answer stays as it came.
        FillFrom(*channel.state, answer);
    }
    channel.Keep(std::move(answer));
    const ZarnPremiumState& state = *channel.state;
    // An answer that only brings the state leaves the last outcome on show.
    if (state.hasResult) {
        outcome = Outcome{state.ok, state.message, state.code};
        LogOutcome(state);
        if (!IsOpen()) {
            Toast(state.message);
        }
        if (state.ok) {
            Player::RushSync();
        }
    }
    if (I) {
        I->Rebuild();
    }
}

void ZARN_BaoCac::Rebuild() {
    // Nodes are not replaced under a pressed pointer. The flag makes Update try again each frame
    // until the release. A closed shop clears it, since Show builds anyway.
    isStale_ = IsOpen() && Input::IsPointerDown();
    if (isStale_ || !IsOpen()) {
        return;
    }
    const Handle<Node> canvas = panelCanvas->GetNode();
    // The order matters: the field is rescued from the old contents before they are cleared, then
    // placed on the new root, so it outlives every build.
    codeField.Rescue(canvas);
    KeptField::ClearAround(canvas);
    codeField.Place(PremiumPanel::Build(canvas, wantTopup, goods_), PremiumPanel::kCodeField);
}

void ZARN_BaoCac::TestSetCode(std::string_view code) {
    if (I) {
        I->codeField.SetText(code);
    }
}

void ZARN_BaoCac::TestRedeem() {
    if (I) {
        I->Redeem();
    }
}

}  // namespace Orvessa::Keepwright
