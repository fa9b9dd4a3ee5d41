#include "realtime/marks/objective_arrow.hpp"

#include "combat/view/widgets.hpp"
#include "engine/platform/screen.hpp"
#include "engine/render/painting.hpp"
#include "engine/scene/time.hpp"
#include "realtime/mp_lab.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kSide = 64;

/// A triangle that points up, with a dark rim.
Color ArrowColor(Vec2 point) {
    constexpr float kHalf = kSide / 2.0f;
    constexpr float kRim = 4.0f;      // pixels
    constexpr float kWidest = 20.0f;  // half the width, at the bottom
    constexpr int kBlankRows = 5;
    constexpr Color kDark = Color::Hex(0x46280A);
    constexpr Color kGold = Color::Hex(0xFFD65A);
    const float row = (point.y + 1) * kHalf - 0.5f;
    const float halfWidth = (kSide - 1 - row) / (kSide - 1) * kWidest;
    const float aside = std::abs(point.x) * kHalf;
    const float cover = row < kBlankRows - 0.5f ? 0.0f : Clamp01(halfWidth - aside + 0.5f);
    return (aside > halfWidth - kRim ? kDark : kGold).WithAlpha(cover);
}

/// The part of the screen in which the arrow may stand.
struct Frame {
    Vec2 min{0.0f};
    Vec2 max{0.0f};

    /// `bottom` is in pixels of a screen that is 720 high.
    static Frame Above(float bottom) {
        const Vec2 screen(Screen::Width(), Screen::Height());
        const float scale = screen.y / 720.0f;
        return {.min = Vec2(70, bottom) * scale, .max = screen - Vec2(70, 120) * scale};
    }
    bool Holds(Vec2 point) const {
        return glm::all(glm::greaterThan(point, min)) && glm::all(glm::lessThan(point, max));
    }
    /// Where the way from its middle through a point leaves it.
    Vec2 EdgeToward(Vec2 way) const {
        const Vec2 half = (max - min) / 2.0f;
        const Vec2 scale = half / glm::max(glm::abs(way), Vec2(0.001f));
        return (min + max) / 2.0f + way * std::min(scale.x, scale.y);
    }
};

}  // namespace

void MpObjectiveArrow::ObjArrowPrep() {
    if (objArrow) {
        return;
    }
    static const Ref<Sprite> arrow =
        std::make_shared<Sprite>(PaintColor({kSide, kSide}, ArrowColor));
    objArrowImg = Combat::Img(lab.scene.hud, "objArrow", {.sprite = arrow, .size = Vec2(46)});
    objArrow = objArrowImg->GetRect();
    objArrowT =
        Kit::Text(lab.scene.hud, "objArrowLbl", "", 18, {1, 0.88f, 0.45f}, TextAlign::Center,
                  Placement::At(Anchor::kCenter, {}, {220, 26}), Kit::kBold);
    objArrowT->SetOutline(0.25f, kBlack.WithAlpha(230.0f / 255));
}

void MpObjectiveArrow::Prepare() {
    if (objArrow) {
        objArrow->GetNode()->SetActive(false);
        objArrowT->GetNode()->SetActive(false);
    }
}

void MpObjectiveArrow::ObjArrowAt(Vec3 target, std::string_view word) {
    constexpr float kUp = 2.6f;        // metres
    constexpr float kLowestView = 60;  // of a screen that is 720 high
    ObjArrowPrep();
    objArrow->GetNode()->SetActive(true);
    const Vec3 screen = lab.scene.ScreenOf(target, kUp);
    if (screen.z >= 0.0f && Frame::Above(kLowestView).Holds(Vec2(screen))) {
        StandOver(screen);
    } else {
        StandAtEdge(screen, word);
    }
}

void MpObjectiveArrow::StandOver(Vec3 screen) {
    const float bob = 18 + 8 * std::sin(6 * Time::Unscaled());
    objArrow->SetAnchoredPosition(lab.scene.OnHud(screen + Vec3(0, bob, 0)));
    objArrow->GetNode()->SetLocalRotation(Euler(0, 0, 180));
    objArrowImg->color = kWhite.WithAlpha(0.9f);
}

void MpObjectiveArrow::StandAtEdge(Vec3 screen, std::string_view word) {
    constexpr float kAboveControls = 250;  // of a screen that is 720 high
    const Vec2 size(Screen::Width(), Screen::Height());
    const Vec2 point = screen.z < 0.0f ? size - Vec2(screen) : Vec2(screen);
    const Frame frame = Frame::Above(kAboveControls);
    Vec2 way = point - (frame.min + frame.max) / 2.0f;
    way = Length(way) < 1.0f ? Vec2(0, 1) : way;

    const Vec2 place = lab.scene.OnHud(Vec3(frame.EdgeToward(way), 0));
    objArrow->SetAnchoredPosition(place);
    objArrow->GetNode()->SetLocalRotation(Euler(0, 0, std::atan2(way.y, way.x) * kRadToDeg - 90));
    objArrowImg->color = kWhite.WithAlpha(0.75f + 0.25f * std::sin(5 * Time::Unscaled()));
    objArrowT->GetNode()->SetActive(true);
    objArrowT->GetRect()->SetAnchoredPosition(place - Vec2(0, 40));
    Combat::Say(objArrowT, word);
}

}  // namespace Orvessa::Keepwright
