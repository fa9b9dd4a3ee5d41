/*
 * Covers the screen with black, a picture or a battle title, and a caption, all faded by one
 * opacity, coverA. Want sets it to 1 or lowers it, Hold may raise it again in the same frame, and
 * Draw paints the result and reports it through Stage::isCurtainDown. Two camera signals empty the
 * main camera's layer mask while the cover is fully opaque and put it back after the render.
 */
#include "world3d/scene/loading_cover.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/platform/screen.hpp"
#include "engine/render/camera.hpp"
#include "engine/scene/time.hpp"
#include "engine/text/overlay.hpp"
#include "services/language/i18n.hpp"
#include "services/resources/res.hpp"
#include "stage/page.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kFadeSeconds = 0.35f;
constexpr float kLeastOpacity = 0.001f;
constexpr int kDepth = -10000;
constexpr const char* kPicture = "ZARN_World3D/ZARN_LOADING_TEMP_AI_ART";

constexpr Color kBattlePanel{0.1f, 0.07f, 0.05f, 0.92f};
constexpr Color kTitleColor{0.96f, 0.84f, 0.55f};
constexpr Color kCaptionColor{1, 0.93f, 0.78f};
constexpr Color kCaptionShadow{0, 0, 0, 0.6f};
constexpr float kCaptionLift = 0.06f;  ///< of the screen's height
constexpr float kShadowOffset = 2;

Rect WholeScreen() {
    return Rect::Between({0, 0}, Screen::Size());
}

/// A size of text: a part of the screen's height, but no less than `least`.
OverlayStyle TextStyle(int least, int partsOfHeight, TextAlign align) {
    // The division is in whole numbers: a height of 1080 in 14 parts gives 77, and below 420 a
    // least size of 30 wins. Without the font, bold is used instead.
    const Ref<Font> font = ZARN_UIKit::GuiFont();
    return {.font = font,
            .size = static_cast<float>(std::max(least, Screen::Height() / partsOfHeight)),
            .bold = !font,
            .align = align};
}

Color Faded(Color color, float opacity) {
    return color.WithAlpha(color.a * opacity);
}

}  // namespace

LoadingCover::LoadingCover() {
    Camera::preCull.Connect(this, [this](Camera& camera) {
        if (coverA >= 1 && camera.isMain) {
            hiddenLayers_ = std::exchange(camera.layers, LayerMask{0});
        }
    });
    Camera::postRender.Connect(this, [this](Camera& camera) {
        // Asks for the saved mask and not for coverA, so that a mask taken away is given back
        // whatever the opacity is by now.
        if (hiddenLayers_ && camera.isMain) {
            camera.layers = *std::exchange(hiddenLayers_, std::nullopt);
        }
    });
}

LoadingCover::~LoadingCover() {
    // Draw can no longer clear the flag.
    Stage::isCurtainDown = false;
}

std::string_view LoadingCover::Caption() const {
    constexpr std::array kCaptions{"Đang vào trận", "Đang tải", "Đang vào thành", "Đang vào ải"};
    return kCaptions.at(static_cast<std::size_t>(reason_));
}

void LoadingCover::Want(std::optional<Reason> reason) {
    const float now = Time::Unscaled();
    const float age = now - coverSince.value_or(now);
    // Keeps the first moment while one reason follows another, so that a new reason does not
    // restart the 20 seconds; only a call without one does. reason_ is kept even then, for the
    // picture and caption of the fade.
    coverSince = reason ? std::optional(now - age) : std::nullopt;
    reason_ = reason.value_or(reason_);

    const bool shown = reason && age < kLongestSeconds;
    if (shown != std::exchange(coverShown, shown)) {
        Log::Info("[W3D] man che {} {}", Caption(),
                  shown ? "BAT" : fmt::format("TAT sau {} s", Format::Number(age, "0.0")));
    }
    // A frame of 0.07 s takes off 0.07 / 0.35 = 0.2.
    coverA = shown ? 1 : MoveTowards(coverA, 0, Time::UnscaledDelta() / kFadeSeconds);
}

void LoadingCover::Hold(std::optional<Reason> pending) {
    if (!pending) {
        needSince.reset();
        return;
    }
    // This clock is separate from that of Want and starts with the first pending call. Once 20
    // seconds are over, coverA is left alone and the fade in Want can go on.
    needSince = needSince.value_or(Time::Unscaled());
    if (Time::Unscaled() - *needSince < kLongestSeconds) {
        coverA = 1;
        reason_ = *pending;
    }
}

void LoadingCover::Draw() {
    Stage::isCurtainDown = coverA > kLeastOpacity;
    if (Stage::isCurtainDown) {
        DrawBackdrop();
        DrawCaption();
    }
}

void LoadingCover::DrawBackdrop() {
    const Overlay overlay(kDepth);
    const Rect screen = WholeScreen();
    overlay.Fill(screen, Faded(kBlack, coverA));

    if (reason_ == Reason::Battle) {
        overlay.Fill(screen, Faded(kBattlePanel, coverA));
        OverlayStyle title = TextStyle(/*least=*/30, /*partsOfHeight=*/14, TextAlign::Center);
        title.color = Faded(kTitleColor, coverA);
        overlay.Label(screen, ZARN_I18N::T("XUẤT CHIẾN"), title);
        return;
    }

    // If the load fails, it is tried again at the next draw, and the black fill stands alone until
    // then.
    if (!coverTex) {
        coverTex = ZARN_Res::Load<Texture>(kPicture);
    }
    if (coverTex) {
        const Vec2 picture(coverTex->Width(), coverTex->Height());
        // The larger factor fills the screen and lets the rest hang over: a picture of 1000 x 1000
        // on 1920 x 1080 grows by 1.92, so 420 are cut off at the top and at the bottom.
        const Vec2 half =
            picture * std::max(screen.width / picture.x, screen.height / picture.y) / 2.0f;
        overlay.Picture(Rect::Between(screen.Center() - half, screen.Center() + half), coverTex,
                        Faded(kWhite, coverA));
    }
}

void LoadingCover::DrawCaption() const {
    // One to three dots, changing twice a second: at 10.6 s it is 21 % 3 + 1 = 1.
    const int dots = ToInt(2 * Time::Unscaled()) % 3 + 1;
    const std::string text = ZARN_I18N::T(Caption()) + std::string(dots, '.');
    OverlayStyle style = TextStyle(/*least=*/18, /*partsOfHeight=*/36, TextAlign::Bottom);

    const auto write = [&](float offset, Color color) {
        Rect area = WholeScreen();
        area.x += offset;
        area.y += offset - kCaptionLift * area.height;
        style.color = Faded(color, coverA);
        Overlay(kDepth).Label(area, text, style);
    };
    // The shadow goes first, so that the caption lies over it.
    write(kShadowOffset, kCaptionShadow);
    write(0, kCaptionColor);
}

}  // namespace Orvessa::Keepwright
