/*
 * Pops up the picture of a match's result and lets it pulse until the room closes or `Hide` is
 * called. The first `Show` makes the one instance, which is then reused. `Show` notes the time,
 * and `Pose` works out scale and opacity from the seconds since then, so no animation state needs
 * to be carried from frame to frame.
 */
#include "screens/hero/results/result_banner.hpp"

#include <cmath>

#include "engine/scene/time.hpp"
#include "screens/hero/parts/hero_art.hpp"
#include "services/audio/sfx.hpp"
#include "stage/canvas_order.hpp"
#include "stage/room.hpp"

namespace Orvessa::Keepwright {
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

// Grows from 0.2 to 1.15 in the first 0.25 seconds, settles at 1 by 0.45, then swings between
// 0.985 and 1.015. Halfway through the growth, at 0.125 seconds, it is 0.675.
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
    // A repeated result leaves the running animation and the sound alone. With a missing picture
    // `shown` stays as it was, so a later call tries again.
    if (I->shown == result || !picture) {
        return;
    }
    const Vec2 size(picture->texture->Width(), picture->texture->Height());
    I->img->texture = picture->texture;
    // The height is always 520 and the width keeps the picture's proportions: 1000 by 500 becomes
    // 1040 by 520.
    I->img->GetRect()->SetSize(size * (kHeight / size.y));
    I->shown = result;
    I->t0 = Time::Unscaled();
    I->GetNode()->SetActive(true);
    // Posed at once, or the banner could appear for a frame with the scale and opacity of its last
    // showing.
    I->Pose();
    ZARN_Sfx::Ui(result > 0 ? "eco_gift" : "ui_notify", 0.9f, 1);
}

void ZARN_ResultBanner::Hide() {
    if (I) {
        I->GetNode()->SetActive(false);
        // Without this the same result in the next match would count as already on show.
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
    img->GetNode()->SetLocalScale({Vec2(ScaleAt(seconds)), 1});
    img->color = kWhite.WithAlpha(Clamp01(seconds / kFadeSeconds));
}

}  // namespace Orvessa::Keepwright
