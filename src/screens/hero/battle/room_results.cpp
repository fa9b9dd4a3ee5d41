/*
 * Shows messages about rewards, and the picture of a win, a draw or a loss in a room. Push queues
 * a message, Update shows the front one when the town is there and no battle is on, and Close
 * drops it so that the next can follow. The banner is posed from the time since its Show, and goes
 * away once the room is closed. Each of the two makes its own object at first use, so neither
 * needs a boot call.
 */
#include "screens/hero/battle/room_results.hpp"

#include <cmath>

#include "core/strings.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "screens/hero/hero_art.hpp"
#include "screens/hero/panel_parts.hpp"
#include "services/audio/sfx.hpp"
#include "session/events.hpp"
#include "stage/canvas_order.hpp"
#include "stage/room.hpp"
#include "ui/palette.hpp"

namespace Orvessa::Keepwright {
using namespace HeroParts;
namespace {

constexpr Color kCard{0.09f, 0.065f, 0.05f, 0.97f};

/// The reward starts a line in yellow, which ends before the note on its delivery or its loss.
std::string Highlighted(std::string_view message) {
    // From "A · NHẬN 50 (đã gửi)" come "A", a new line, "NHẬN 50" in yellow, and the note in the
    // usual ink.
    std::string text = Strings::Replace(message, " · NHẬN ", "\n<color=#FFD45A>NHẬN ");
    for (const std::string note : {" (đã gửi", " (kho đầy"}) {
        text = Strings::Replace(text, note, "</color>" + note);
    }
    return text;
}

}  // namespace

void ZARN_RewardNotice::Push(std::string message) {
    if (!I) {
        I = CreatePersistent<ZARN_RewardNotice>("~ZARN_RewardNotice");
    }
    I->q.push_back(std::move(message));
}

void ZARN_RewardNotice::OnCreated() {
    // The end of a session keeps the queue, so a message that was open shows again after the next
    // sync. A change of account drops them all.
    SessionEvents::ended.Connect(this, [this] {
        Hide();
        awaitsTown_ = true;
    });
    SessionEvents::accountChanged.Connect(this, [this] {
        q.clear();
        Hide();
    });
    SessionEvents::synced.Connect(this, [this] { awaitsTown_ = false; });
}

void ZARN_RewardNotice::Update() {
    // The canvas is made by the first Show, so it may still be null. The open message stays at the
    // front of the queue, and this test keeps it from being built again at every update.
    const bool showing = cv && cv->ActiveSelf();
    if (!showing && !q.empty() && !awaitsTown_ && !Stage::IsFighting() &&
        !Stage::IsShowing(Stage::View::Battle)) {
        Show(q.front());
    }
}

void ZARN_RewardNotice::Hide() {
    if (cv) {
        cv->SetActive(false);
    }
}

// Needs a message in the queue. It is popped before the card hides, or Update would bring the same
// one back.
void ZARN_RewardNotice::Close() {
    q.pop_front();
    Hide();
}

// The view is of the queue's front string, which Close destroys. It is therefore used only during
// this call, and `close` does not capture it.
void ZARN_RewardNotice::Show(std::string_view message) {
    const auto close = [this] { Close(); };
    if (!cv) {
        cv = Kit::MakePage("~ZARN_RewardCanvas", CanvasOrder::kRewardNotice, close,
                           Stage::Panel::Notice);
        cv->SetParent(GetNode());
    }
    cv->SetActive(true);
    cv->DestroyChildren();
    Kit::Veil(cv, "Dim", kBlack.WithAlpha(0.6f));
    const Handle<Node> root = AddRect(cv, "Root", Centered(kReferenceSize));
    ZARN_NoTheme::Mark(root);
    AddCard(root, "Bg", {460, 300, 1460, 780}, kCard);
    AddHeading(root, "Title", "PHẦN THƯỞNG TRẬN ĐẤU", {480, 320, 1440, 390}, 44, TextAlign::Center);
    AddText(root, "Msg", Highlighted(message), {500, 400, 1420, 670},
            {.size = 28, .color = kPageInk, .align = TextAlign::Top})
        ->SetAutoSize(18, 28);
    AddButton(root, "Ok", "ĐÓNG", {810, 690, 1110, 760}, {.size = 28}, close);
}

// ---- The picture of the result

namespace {

constexpr float kHeight = 520;
constexpr float kFadeSeconds = 0.15f;
constexpr float kGrowSeconds = 0.25f;
constexpr float kSettleSeconds = 0.2f;
constexpr float kOvershoot = 1.15f;

const char* PictureOf(int result) {
    if (result == 0) {
        return "result_draw";
    }
    return result > 0 ? "result_win" : "result_lose";
}

// Grows from 0.2 to 1.15 in a quarter of a second, settles towards 1 by 0.45 seconds, then
// breathes by 1.5 percent. Halfway through the growth, at 0.125 seconds, it is 0.675.
float ScaleAt(float seconds) {
    if (seconds < kGrowSeconds) {
        return std::lerp(0.2f, kOvershoot, seconds / kGrowSeconds);
    }
    if (seconds < kGrowSeconds + kSettleSeconds) {
        return std::lerp(kOvershoot, 1.0f, (seconds - kGrowSeconds) / kSettleSeconds);
    }
    return 1 + 0.015f * std::sin(2.2f * seconds);
}

}  // namespace

void ZARN_ResultBanner::OnCreated() {
    img = AddWidget<RawImage>(GetNode(), "Banner", Centered(Vec2(kHeight), {0, 150}));
    // Taps go through the picture to what lies under it.
    img->catchesPointer = false;
    GetNode()->KeepAcrossScenes();
    GetNode()->SetActive(false);
}

void ZARN_ResultBanner::Show(int result) {
    if (!I) {
        I = Kit::MakeCanvas("~ZARN_ResultBanner", CanvasOrder::kResultBanner)
                ->GetNode()
                ->Add<ZARN_ResultBanner>();
    }
    const Ref<Sprite> picture = HeroArt::Picture("ZARN_BF/", PictureOf(result));
    // Repeating the result on show neither restarts the animation nor plays the sound again.
    // Without a picture, whatever was there stays.
    if (I->shown == result || !picture) {
        return;
    }
    const Vec2 size(picture->texture->Width(), picture->texture->Height());
    I->img->texture = picture->texture;
    // The height is fixed and the width follows the picture: 1024 by 512 becomes 1040 by 520.
    I->img->GetRect()->SetSize(size * (kHeight / size.y));
    I->shown = result;
    I->t0 = Time::Unscaled();
    I->GetNode()->SetActive(true);
    // Posed at once, so that its first frame is already small and clear instead of keeping the
    // last pose.
    I->Pose();
    ZARN_Sfx::Ui(result > 0 ? "eco_gift" : "ui_notify", 0.9f, 1);
}

void ZARN_ResultBanner::Hide() {
    if (I) {
        I->GetNode()->SetActive(false);
        // Forgetting the result lets the next room show the same one again.
        I->shown.reset();
    }
}

void ZARN_ResultBanner::Update() {
    if (Stage::room.isOpen) {
        Pose();
    } else {
        Hide();
    }
}

void ZARN_ResultBanner::Pose() {
    const float seconds = Time::Unscaled() - t0;
    // The fade ends at 0.15 seconds, while the picture is still growing.
    img->GetNode()->SetLocalScale({Vec2(ScaleAt(seconds)), 1});
    img->color = kWhite.WithAlpha(Clamp01(seconds / kFadeSeconds));
}

}  // namespace Orvessa::Keepwright
