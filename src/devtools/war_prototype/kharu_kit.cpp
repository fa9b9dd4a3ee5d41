/*
 * Makes the small pieces that the prototype's screen and field are marked with. On the screen, Btn
 * and ShareBar are put together from Img panels, and PlaceOnScreen ties a widget to a projected
 * point. In the world, Flag and Disc are built from simple meshes, placed relative to their
 * parent. Their materials come from TeamMat and Timber, which make them once and share them, so a
 * change to one shows on everything that uses it.
 */
#include "devtools/war_prototype/kharu_kit.hpp"

#include "engine/platform/screen.hpp"
#include "engine/render/assets/primitives.hpp"
#include "ui/kit.hpp"
#include "world3d/city/kit_library.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {

Handle<Image> Img(Handle<Node> parent, std::string name, Color color, const Placement& placement) {
    return Kit::Panel(parent, std::move(name), "", placement, color);
}

Handle<Label> Txt(Handle<Node> parent, std::string_view text, float size) {
    constexpr Color kCream{1, 0.95f, 0.85f};
    const auto label = AddWidget<Label>(
        parent, "T", {}, text, TextFormat{.size = size, .align = TextAlign::Center}, kCream);
    label->SetFont(ZARN_UIKit::Font());
    // Lets a press on the words reach the button beneath them.
    label->catchesPointer = false;
    return label;
}

Handle<Button> Btn(Handle<Node> parent, std::string_view label, Vec2 position, Vec2 anchor,
                   Color color, std::function<void()> action) {
    constexpr Vec2 kSize{180, 64};
    constexpr Color kEdge{0.9f, 0.75f, 0.4f, 0.9f};
    const auto face = Img(parent, "BTN_" + std::string(label), color,
                          Placement::At(anchor, position, kSize, anchor));
    // Img lets pointers through, so the face has to be told to catch them or the button would get
    // no clicks.
    face->catchesPointer = true;
    Img(face, "EDGE", kEdge,
        {.anchorMax = Anchor::kBottomRight, .offsetMax = {0, 3}, .pivot = Anchor::kBottom});
    const auto button = face->GetNode()->Add<Button>();
    button->clicked.Connect(std::move(action));
    // Long labels shrink as far as 14 to fit the button's fixed size.
    Txt(face, label, 26)->SetAutoSize(14, 26);
    return button;
}

ShareBar ShareBar::Add(Handle<Node> parent, std::string name, Color frame, Color fill,
                       const Placement& placement) {
    ShareBar bar{.frame = Img(parent, std::move(name), frame, placement), .fill = {}};
    bar.fill = Img(bar.frame, "F", fill, Placement::Inset(1, 1));
    return bar;
}

void ShareBar::Show(float share) const {
    // The share becomes the right anchor, so the fill follows the frame's width without knowing
    // it: 0.25 covers a quarter. Clamping keeps it inside the frame.
    fill->GetRect()->SetAnchors(Anchor::kBottomLeft, {Clamp01(share), 1});
}

void ShareBar::Show(float share, Color color) const {
    fill->color = color;
    Show(share);
}

bool PlaceOnScreen(Handle<Node> widget, Vec3 screenPoint, Vec2 margin) {
    const Vec2 size = Screen::Size();
    const Vec2 at(screenPoint.x, screenPoint.y);
    // A point behind the camera can still project into the picture, hence the test of z. With a
    // picture of 1920 by 1080 and a margin of {100, 65}, x may run from -100 to 2020.
    const bool shown = screenPoint.z > 0 && glm::all(glm::greaterThan(at, -margin)) &&
                       glm::all(glm::lessThan(at, size + margin));
    widget->SetActive(shown);
    if (shown) {
        widget->SetPosition({at.x, at.y, 0});
    }
    return shown;
}

// The rows stand in the order of Banner, whose value is the index. A new banner needs its row at
// the same position.
const Ref<Material>& TeamMat(Banner banner) {
    static const Ref<Material> materials[] = {
        WorldMaterial("KV_TEAM_0", "", {0.2f, 0.45f, 1}),
        WorldMaterial("KV_TEAM_1", "", {0.95f, 0.22f, 0.15f}),
        WorldMaterial("KV_GOLD", "", {1, 0.8f, 0.2f}),
    };
    return materials[static_cast<int>(banner)];
}

const Ref<Material>& Timber() {
    static const Ref<Material> timber = KitLibrary::KitMaterial("W_PALISADE");
    return timber;
}

Handle<Node> Box(Handle<Node> parent, Vec3 place, Vec3 size, const Ref<Material>& material) {
    const Handle<Node> box = AddWorldMesh("BOX", parent, Primitives::Cube(), material);
    box->SetLocalPosition(place);
    box->SetLocalScale(size);
    return box;
}

Handle<Node> Flag(Handle<Node> parent, Vec3 place, float height, Banner banner) {
    const Handle<Node> flag = AddWorldNode("FLAG", parent);
    flag->SetLocalPosition(place);
    const Handle<Node> pole = AddWorldMesh("POLE", flag, Primitives::Cylinder(), Timber());
    // The pole's middle is at half its height, so that it stands on `place` instead of being sunk
    // halfway.
    pole->SetLocalPosition({0, height / 2, 0});
    pole->SetLocalScale({0.14f, height / 2, 0.14f});
    // On a flag 7 high the cloth is 2.1 by 1.4. It starts at the pole and hangs between 5.32 and
    // 6.72.
    Box(flag, Vec3(0.15f, 0.86f, 0) * height, {0.3f * height, 0.2f * height, 0.04f},
        TeamMat(banner));
    return flag;
}

Handle<Node> Disc(Handle<Node> parent, std::string name, float width) {
    const Handle<Node> disc =
        AddWorldMesh(std::move(name), parent, Primitives::Cylinder(), TeamMat(Banner::Own));
    // Left at the parent's origin; the caller moves it.
    disc->SetLocalScale({width, 0.03f, width});
    return disc;
}

}  // namespace Orvessa::Keepwright
