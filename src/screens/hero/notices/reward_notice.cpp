/*
 * Queues messages about battle results and shows them one at a time on a canvas of its own. `Push`
 * builds the persistent component on first use and only stores the message; `Update` takes the
 * front of the queue once no card is showing and no room is open, unless that room is automated.
 * The closing button merely deactivates the canvas, and that is what lets a later frame bring on
 * the next message.
 */
#include "screens/hero/notices/reward_notice.hpp"

#include "core/strings.hpp"
#include "engine/scene/registry.hpp"
#include "screens/hero/parts/panel_parts.hpp"
#include "session/events.hpp"
#include "stage/canvas_order.hpp"
#include "stage/room.hpp"
#include "ui/palette.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace HeroParts;

constexpr Color kCard{0.09f, 0.065f, 0.05f, 0.97f};

constexpr std::string_view kPaid = " · NHẬN ";

/// The reward starts a line in yellow, which ends before the note on its delivery.
std::string Highlighted(std::string_view message) {
    const std::string begun = Strings::Replace(message, kPaid, "\n<color=#FFD45A>NHẬN ");
    return Strings::Replace(begun, " (đã gửi", "</color> (đã gửi");
}

}  // namespace

void ZARN_RewardNotice::Push(std::string message) {
    if (!I) {
        I = CreatePersistent<ZARN_RewardNotice>("~ZARN_RewardNotice");
        // Connected once, when the component is created. Messages left over at the end of a
        // session would otherwise appear in the next one.
        SessionEvents::ended.Connect(I.Get(), &ZARN_RewardNotice::Forget);
    }
    I->q.push_back(std::move(message));
}

void ZARN_RewardNotice::Forget() {
    q.clear();
    if (cv) {
        cv->SetActive(false);
    }
}

void ZARN_RewardNotice::Update() {
    const bool showing = cv && cv->ActiveSelf();
    if (showing || q.empty() || (Stage::room.isOpen && !Stage::room.isAutomated)) {
        return;
    }
    Show(q.front());
    q.pop_front();
}

void ZARN_RewardNotice::Show(std::string_view message) {
    if (!cv) {
        cv = Kit::MakeCanvas("~ZARN_RewardCanvas", CanvasOrder::kRewardNotice);
        cv->SetParent(GetNode());
    }
    cv->SetActive(true);
    // The canvas is kept between messages, so the card of the message before has to go first.
    cv->DestroyChildren();
    Kit::Veil(cv, "Dim", kBlack.WithAlpha(0.6f));
    const Handle<Node> root = AddRect(cv, "Root");
    ZARN_NoTheme::Mark(root);
    AddCard(root, "Bg", {460, 300, 1460, 780}, kCard);
    // The paid mark in the text also picks the heading: with it the card speaks of a reward,
    // without it of a plain result.
    AddHeading(root, "Title",
               message.find(kPaid) != message.npos ? "PHẦN THƯỞNG TRẬN ĐẤU" : "KẾT QUẢ TRẬN ĐẤU",
               {480, 320, 1440, 390}, 44, TextAlign::Center);
    AddText(root, "Msg", Highlighted(message), {500, 400, 1420, 670},
            {.size = 28, .color = kPageInk, .align = TextAlign::Top})
        ->SetAutoSize(18, 28);
    AddButton(root, "Ok", "ĐÓNG", {810, 690, 1110, 760}, {.size = 28},
              [this] { cv->SetActive(false); });
}

}  // namespace Orvessa::Keepwright
