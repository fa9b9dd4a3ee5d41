/*
 * Draws developers' aids over the battle: captions pinned to world points, and a board of sample
 * damage numbers that repeats. The captions are read afresh from static fields in each LateUpdate,
 * so changing those fields is enough to change the picture. The board is a single shared
 * component: Ensure creates it or gives it another hero, and its Update waits for a timer before
 * it lays out a round level with the hero.
 */
#include "effects/numbers/showcase.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "effects/hooks.hpp"
#include "effects/numbers/float_text.hpp"
#include "engine/math/color.hpp"
#include "engine/platform/screen.hpp"
#include "engine/render/camera.hpp"
#include "engine/scene/time.hpp"
#include "engine/text/overlay.hpp"
#include "launch/device.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

// The text size follows the screen height but has a floor: for 36 lines and a least size of 16, a
// height of 1080 gives 30, while 360 gives 10 and is raised to 16.
OverlayStyle StyleOf(int linesOnScreen, int leastSize) {
    const int size = std::max(Screen::Height() / linesOnScreen, leastSize);
    return {.size = static_cast<float>(size), .bold = true};
}

void DrawTitle(const std::string& title) {
    const Vec2 screen = Screen::Size();
    OverlayStyle style = StyleOf(36, 16);
    style.color = {1, 0.92f, 0.6f};
    Overlay().Fill({10, screen.y - 46, 0.62f * screen.x, 36}, kBlack.WithAlpha(0.65f));
    Overlay().Label({18, screen.y - 42, screen.x, 40}, "DEV · " + title, style);
}

void DrawLabel(Vec2 screenPoint, const std::string& text) {
    // Screen points count y from the bottom and the overlay from the top, hence the flip. Half the
    // width of 180 is taken off x to centre the box on the point.
    const Rect box{screenPoint.x - 90, Screen::Height() - screenPoint.y, 180, 30};
    OverlayStyle style = StyleOf(52, 13);
    style.align = TextAlign::Top;
    OverlayStyle shadow = style;
    shadow.color = kBlack.WithAlpha(0.7f);
    // The shadow is drawn first so that the text lies on top of it.
    Overlay().Label({box.x + 1, box.y + 1, box.width, box.height}, text, shadow);
    Overlay().Label(box, text, style);
}

/// A board over the hero with what the elements do.
constexpr OnWhenOne ShowsBoard{"-zarnelemboard"};

using Kind = ZARN_FloatText::Kind;

constexpr float kColumnWidth = 2.6f;
// Indexed by element number. Elements start at 1, so place 0 is only a filler.
constexpr std::array<std::string_view, 6> NAME{"", "KIM", "MỘC", "THỦY", "HỎA", "THỔ"};

void ShowPair(Vec3 at, int element, bool advantage) {
    ZARN_FloatText::Num({.at = at + kUp * 0.4f, .text = "-58"});
    ZARN_FloatText::Num({.kind = Kind::Element,
                         .at = at + kRight * 0.55f,
                         .text = advantage ? "+9" : "−7",
                         .rel = ZARN_FloatText::E_NORMAL,
                         .element = element,
                         .advantage = advantage});
}

std::string ColorText(int element, bool advantage) {
    return Format::Rgba(ZARN_FloatText::ElemColor(element, advantage));
}

}  // namespace

void ZARN_DfCaption::LateUpdate() {
    const Handle<Camera> camera = Camera::Main();
    if (!camera) {
        return;
    }
    if (!Title.empty()) {
        DrawTitle(Title);
    }
    for (const Item& item : Items) {
        // A point behind the camera has a negative depth but would still project to some place on
        // the screen, so it gets no label.
        if (const Vec3 seen = camera->WorldToScreen(item.at); seen.z >= 0) {
            DrawLabel(seen, item.text);
        }
    }
}

void ZARN_ElemBoard::Ensure(Handle<Node> hero) {
    if (!hero || !ShowsBoard() || !ZARN_Device::TestMode()) {
        return;
    }
    if (!inst) {
        inst = Node::Create("~ZARN_ElemBoard")->Add<ZARN_ElemBoard>();
    }
    inst->hero_ = hero;
}

void ZARN_ElemBoard::Update() {
    const Handle<Camera> camera = Camera::Main();
    // The timer is asked last, so it is not consulted while the hero or the camera is missing.
    if (!hero_ || !camera || !round_.IsDue(Time::Now())) {
        return;
    }
    ++rounds_;
    const float distance = std::abs(camera->GetNode()->Position().z - hero_->Position().z);
    ShowRound(camera->ViewportToWorld({0.5f, 0.42f, distance}));
}

void ZARN_ElemBoard::ShowRound(Vec3 centre) const {
    for (int element = 1; element < Count(NAME); ++element) {
        // Subtracting 3.5 centres six columns: elements 1 to 5 stand at -6.5, -3.9, -1.3, 1.3 and
        // 3.9, and the sixth place, 6.5, is left for the reference numbers.
        const Vec3 column = centre + kRight * ((element - 3.5f) * kColumnWidth);
        ShowPair(column + kUp * 2.4f, element, /*advantage=*/true);
        ShowPair(column, element, /*advantage=*/false);
        // Update counts the round before showing it, so the first is 1 and the colours are logged
        // once per board.
        if (rounds_ == 1) {
            Log::Info("[ZARN_ELEMBOARD] {} adv={} dis={}", NAME[element], ColorText(element, true),
                      ColorText(element, false));
        }
    }
    const Vec3 reference = centre + kRight * 6.5f;
    ZARN_FloatText::Num({.at = reference + kUp * 2.6f, .text = "-58"});
    ZARN_FloatText::Num({.kind = Kind::Skill, .at = reference + kUp * 1.3f, .text = "-124"});
    ZARN_FloatText::Num({.kind = Kind::Heal, .at = reference, .text = "+30"});
    EffectHooks::captureShots(
        {.name = "ELEM_BOARD", .at = centre, .count = 8, .every = 3, .maxPer = 4});
}

}  // namespace Orvessa::Keepwright
