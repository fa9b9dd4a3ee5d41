/*
 * Draws arrows that lead the player to a place in the room. While the place is in view the arrow
 * hovers over it and points down; otherwise it stands at the edge of the free part of the screen
 * and points the way. Each call to point projects the place, chooses between the two, measures the
 * text and pushes it back into view. Keeping clear of other boxes builds on that outcome, so it
 * has to come after. Image and label are made on first use.
 */
#include "realtime/effects/arrows.hpp"

#include <algorithm>

#include "combat/view/widgets.hpp"
#include "engine/math/directions.hpp"
#include "engine/platform/screen.hpp"
#include "engine/render/assets/painting.hpp"
#include "engine/scene/time.hpp"
#include "realtime/hud/room_hud.hpp"
#include "realtime/hud/team_chat.hpp"
#include "realtime/mp_lab.hpp"
#include "services/language/i18n.hpp"
#include "stage/room.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kSide = 64;
constexpr float kSize = 46;  ///< on the HUD

/// A white triangle that points up, with a dark rim.
Color ArrowColor(Vec2 point) {
    constexpr float kHalf = kSide / 2.0f;
    constexpr float kRim = 4.0f;      // pixels
    constexpr float kWidest = 30.0f;  // half the width, at the bottom
    constexpr int kBlankRows = 5;
    constexpr Color kDark = Color::Hex(0x46301E);
    const float row = (point.y + 1) * kHalf - 0.5f;
    // The half width falls from 30 pixels in row 0 to 0 in row 63; row 21 has 20. There the rim
    // begins 16 pixels from the middle.
    const float halfWidth = (kSide - 1 - row) / (kSide - 1) * kWidest;
    const float aside = std::abs(point.x) * kHalf;
    // The added half pixel softens the slanted sides: a point right on the side is half covered.
    const float cover = row < kBlankRows - 0.5f ? 0.0f : Clamp01(halfWidth - aside + 0.5f);
    return (aside > halfWidth - kRim ? kDark : kWhite).WithAlpha(cover);
}

/// Pixels of a screen that is 720 high in those of this one.
float Scale() {
    return Screen::Size().y / 720.0f;
}

/// The part of the screen in which an arrow may stand.
struct Frame {
    Vec2 min{0.0f};
    Vec2 max{0.0f};

    /// What is kept free at its edges is in pixels of a screen that is 720 high.
    static Frame Inside(float left, float right, float bottom, float top) {
        return {.min = Vec2(left, bottom) * Scale(),
                .max = Screen::Size() - Vec2(right, top) * Scale()};
    }
    // A point on the edge itself is outside.
    bool Holds(Vec2 point) const {
        return glm::all(glm::greaterThan(point, min)) && glm::all(glm::lessThan(point, max));
    }
    /// Where the way from its middle through a point leaves it.
    Vec2 EdgeToward(Vec2 way) const {
        const Vec2 half = (max - min) / 2.0f;
        // The side that is met first decides. With half a frame of 600 by 300, a way of (300, 300)
        // gives scales of 2 and 1, so it ends at the top edge. The lower bound keeps an upright or
        // level way from dividing by zero.
        const Vec2 scale = half / glm::max(glm::abs(way), Vec2(0.001f));
        return (min + max) / 2.0f + way * std::min(scale.x, scale.y);
    }
};

}  // namespace

float WarPanels() {
    constexpr float kCommands = 350;  // left of the screen's middle, where their column ends
    constexpr float kChat = 0.21f;    // of the screen's width
    const float width = Screen::Size().x / Scale();
    // At 1280 by 720 the column asks for 290 and the chat for 268.8, so 290 is kept free; at 960
    // by 720 it is 130 against 201.6, and the chat decides.
    return std::max(width / 2 - kCommands, kChat * width);
}

void MpPointerArrow::Build(const MpHud& hud) {
    // Painted once and shared by all arrows.
    static const Ref<Sprite> arrow =
        std::make_shared<Sprite>(PaintColor({kSide, kSide}, ArrowColor));
    image_ = Combat::Img(hud.safe, style_.name, {.sprite = arrow, .size = Vec2(kSize)});
    label_ = Kit::Text(hud.safe, style_.name + "Lbl", "", 18, kWhite, TextAlign::Center,
                       Placement::At(Anchor::kCenter, {}, {320, 26}), Kit::kBold);
    label_->SetWrap(false);
    label_->SetOutline(0.25f, kBlack.WithAlpha(230.0f / 255));
    // Over names, but behind buttons and open panels.
    for (const Handle<Node> part : {image_->GetNode(), label_->GetNode()}) {
        part->SetSiblingIndex(hud.controls->GetNode()->SiblingIndex());
    }
}

void MpPointerArrow::Hide() {
    // Before the first `PointAt` there is nothing to hide. The label is made together with the
    // image, so one check does for both.
    if (image_) {
        image_->GetNode()->SetActive(false);
        label_->GetNode()->SetActive(false);
    }
}

void MpPointerArrow::PointAt(const ZARN_MpLab& lab, const Aim& aim) {
    constexpr float kLowestView = 60;  // a place below this is not in view
    const MpHud& hud = *lab.Find<MpHud>();
    if (!image_) {
        Build(hud);
    }
    const Vec3 screen = lab.scene.ScreenOf(aim.at, aim.up);
    const float left = aim.left + style_.side;
    const bool isInView =
        screen.z >= 0.0f &&
        Frame::Inside(left, style_.side, kLowestView, style_.top).Holds(Vec2(screen));
    image_->GetNode()->SetActive(true);
    // The colour is set before the arrow is placed, since both ways of standing then replace its
    // alpha.
    image_->color = aim.arrow;
    label_->GetNode()->SetActive(!isInView || style_.alwaysNamed);
    label_->color = aim.textColor;
    label_->SetText(aim.text);
    if (isInView) {
        StandOver(screen);
    } else {
        StandAtEdge(screen, left);
    }
    isAtEdge_ = !isInView;
    // Half the text's size, measured only after the text is set; zero marks a hidden label, which
    // `Box` then leaves out.
    textSize_ = label_->GetNode()->ActiveSelf() ? label_->TextBounds().Size() / 2.0f : Vec2(0.0f);
    KeepTextInView(hud.safe->ToLocal(Vec2(aim.left * Scale(), 0)).x);
}

void MpPointerArrow::KeepTextInView(float left) const {
    constexpr float kMargin = 12;
    LayoutRect& text = *label_->GetRect();
    const float least = left + textSize_.x + kMargin;
    const float most = text.ParentRect()->Width() / 2 - textSize_.x - kMargin;
    const Vec2 place = text.AnchoredPosition();
    // The left limit is applied last, so a text too wide for the space keeps its beginning in
    // view. In a parent 1280 wide, a text 200 wide has its middle at 528 at most.
    text.SetAnchoredPosition({std::max(std::min(place.x, most), least), place.y});
}

Rect MpPointerArrow::TextBox() const {
    const Vec2 place = label_->GetRect()->AnchoredPosition();
    return Rect::Between(place - textSize_, place + textSize_);
}

Rect MpPointerArrow::Box() const {
    if (!image_ || !image_->GetNode()->ActiveSelf()) {
        return {};
    }
    const Vec2 place = image_->GetRect()->AnchoredPosition();
    const Rect arrow = Rect::Between(place - kSize / 2, place + kSize / 2);
    return textSize_ != Vec2(0.0f) ? arrow.Union(TextBox()) : arrow;
}

void MpPointerArrow::KeepClearOf(std::initializer_list<Rect> boxes) {
    if (Box().IsEmpty()) {
        return;
    }
    const auto rise = [&] {
        const Rect own = isAtEdge_ ? Box() : TextBox();
        for (const Rect& box : boxes) {
            if (own.Overlaps(box)) {
                // At the edge arrow and text move down together; in view the text alone moves up,
                // so the arrow still marks its place. With a box that begins at 100 and an own top
                // of 130, the move is -31.
                return isAtEdge_ ? box.y - own.Top() - 1 : box.Top() - own.y + 1;
            }
        }
        return 0.0f;
    };
    // All boxes are asked again after each move, as it may lead into the next one. This ends
    // because the direction stays the same; boxes that pushed opposite ways could keep it going
    // forever.
    for (float up = rise(); up != 0; up = rise()) {
        LayoutRect& text = *label_->GetRect();
        text.SetAnchoredPosition(text.AnchoredPosition() + Vec2(0, up));
        if (isAtEdge_) {
            LayoutRect& arrow = *image_->GetRect();
            arrow.SetAnchoredPosition(arrow.AnchoredPosition() + Vec2(0, up));
        }
    }
}

void MpPointerArrow::StandOver(Vec3 screen) {
    const float bob = style_.over + style_.swing * std::sin(6 * Time::Unscaled() + style_.phase);
    const Vec2 place = image_->GetRect()->ParentRect()->ToLocal(Vec2(screen) + Vec2(0, bob));
    image_->GetRect()->SetAnchoredPosition(place);
    // The sprite points up, so half a turn makes it point down at the place.
    image_->GetNode()->SetLocalRotation(Euler(0, 0, 180));
    image_->color = image_->color.WithAlpha(0.9f);
    label_->GetRect()->SetAnchoredPosition(place + Vec2(0, 40));
}

void MpPointerArrow::StandAtEdge(Vec3 screen, float left) {
    // Behind the camera the projection comes out mirrored, so the point is turned about the
    // screen's middle: at 1280 by 720, (200, 100) becomes (1080, 620).
    const Vec2 point = screen.z < 0.0f ? Screen::Size() - Vec2(screen) : Vec2(screen);
    const Frame frame = Frame::Inside(left, style_.side, style_.lowestEdge, style_.top);
    Vec2 way = point - (frame.min + frame.max) / 2.0f;
    // A point at the frame's very middle has no direction; up is taken instead.
    way = Length(way) < 1.0f ? Vec2(0, 1) : way;

    const Vec2 place = image_->GetRect()->ParentRect()->ToLocal(frame.EdgeToward(way));
    image_->GetRect()->SetAnchoredPosition(place);
    // The painted triangle already points up, so a way of 90 degrees needs no turn.
    image_->GetNode()->SetLocalRotation(Euler(0, 0, DegreesOf(way) - 90));
    image_->color = image_->color.WithAlpha(0.75f + 0.25f * std::sin(5 * Time::Unscaled()));
    label_->GetRect()->SetAnchoredPosition(place - Vec2(0, 40));
}

void MpObjectiveArrow::ObjArrowAt(Vec3 target, std::string_view word) {
    arrow_.PointAt(
        lab,
        {.at = target, .text = ZARN_I18N::T(word), .left = Stage::room.isWar ? WarPanels() : 0.0f});
    // `PointAt` places the arrow anew each time, so this has to be repeated after every call.
    arrow_.KeepClearOf({lab.Find<MpTeamChat>()->ButtonBox()});
}

}  // namespace Orvessa::Keepwright
