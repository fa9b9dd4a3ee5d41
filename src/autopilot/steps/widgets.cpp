/*
 * Finds buttons, tells what lies over them, clicks them, and writes the images and labels of a
 * screen to the run's log. A hit test begins at the rectangle's centre: ClientPx gives it as a
 * whole pixel counted from the top left, and CentreOnScreen turns it back to the bottom-left
 * origin that ScreenRect uses. PbClick and KcClick log the answer of TopHit and then click the
 * button itself, covered or not. RealTap instead sends its events to whatever the hit test met.
 */
#include "autopilot/steps/widgets.hpp"

#include "core/format.hpp"
#include "core/strings.hpp"
#include "engine/platform/screen.hpp"
#include "engine/render/camera.hpp"
#include "engine/scene/registry.hpp"
#include "engine/ui/canvas.hpp"
#include "engine/ui/event_system.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"
#include "ui/skin/ui3.hpp"

namespace Orvessa::Keepwright {
namespace {

/// In pixels from the bottom left, also for a widget that stands in the world.
Rect ScreenRect(const LayoutRect& rect) {
    const Handle<Canvas> canvas = rect.GetNode()->GetInParents<Canvas>();
    const std::array<Vec3, 4> corners = rect.WorldCorners();
    // Corners on a world canvas go through the main camera to become pixels. Those of other
    // canvases are taken as pixels already, as are all corners while there is no main camera.
    // Corners 0 and 2 are used as opposite ones.
    if (canvas && canvas->Space() == CanvasSpace::World && Camera::Main()) {
        return Rect::Between(Camera::Main()->WorldToScreen(corners[0]),
                             Camera::Main()->WorldToScreen(corners[2]));
    }
    return Rect::Between(corners[0], corners[2]);
}

// Goes through ClientPx, so that the point tested is the very pixel that ClientPx reports. On a
// screen 1080 high, a centre at y 300.4 becomes 780 from the top, and 300 here.
Vec2 CentreOnScreen(const LayoutRect& rect) {
    const Int2 pixel = ClientPx(rect);
    return {pixel.x, Screen::Height() - pixel.y};
}

// Appends the alpha as two hexadecimal digits: 0.2 becomes 51, written "33". The clamp keeps it
// from needing a third digit.
std::string Rgba(Color color) {
    return fmt::format("{}{:02X}", color.ToHex(), RoundToInt(Clamp01(color.a) * 255));
}

void DumpImage(Autopilot& run, const Image& image) {
    constexpr float kLeastAlpha = 0.02f;
    // Indexed by the numeric value of `image.type`, so the order must follow that enum. A value
    // past the last name makes at() throw.
    constexpr std::array kTypeNames{"Simple", "Sliced", "Tiled", "Filled"};
    const Rect rect = ScreenRect(*image.GetRect());
    const Vec2 screen = Screen::Size();
    // Leaves out images that are all but transparent or lie wholly beyond one edge. One that is
    // partly on the screen, or just touches its edge, is still logged.
    if (image.color.a < kLeastAlpha || rect.Right() < 0 || rect.Top() < 0 || rect.x > screen.x ||
        rect.y > screen.y) {
        return;
    }
    // The logged y is that of the upper edge, counted from the top: on a screen 1080 high, a
    // rectangle at y 100 with height 50 is logged at 930.
    run.L("IMG {} | sprite={} | type={} | col={} | rect={},{} {}x{}{}", image.GetNode()->Path(),
          image.sprite ? image.sprite->Name() : "-",
          kTypeNames.at(static_cast<std::size_t>(image.type)), Rgba(image.color),
          RoundToInt(rect.x), RoundToInt(screen.y - rect.Top()), RoundToInt(rect.width),
          RoundToInt(rect.height), image.GetNode()->Get<Button>() ? " | BUTTON" : "");
}

void DumpLabel(Autopilot& run, const Label& label) {
    if (!label.Text().empty()) {
        // Line breaks are written as "\n", so that each label keeps to one line of the log.
        run.L("TXT {} | '{}' | font={} | size={} | col={}", label.GetNode()->Path(),
              Strings::Replace(label.Text(), "\n", "\\n"),
              label.GetFont() ? label.GetFont()->Name() : "-", RoundToInt(label.FontSize()),
              Rgba(label.color));
    }
}

}  // namespace

std::string Describe(const Rect& rect, std::string_view pattern) {
    return fmt::format("(x:{}, y:{}, width:{}, height:{})", Format::Number(rect.x, pattern),
                       Format::Number(rect.y, pattern), Format::Number(rect.width, pattern),
                       Format::Number(rect.height, pattern));
}

std::string UsPath(Handle<Node> node) {
    constexpr int kAncestors = 4;
    std::string path = node->Name();
    // Puts each parent's name in front and stops early at the root: "Icon" below "Button" below a
    // root "Panel" gives "Panel/Button/Icon".
    for (int i = 0; i < kAncestors && node->Parent(); ++i) {
        node = node->Parent();
        path = node->Name() + "/" + path;
    }
    return path;
}

// Flips y, since ScreenRect counts upwards from the bottom, and rounds only after the flip.
Int2 ClientPx(const LayoutRect& rect) {
    const Vec2 centre = ScreenRect(rect).Center();
    return {RoundToInt(centre.x), RoundToInt(Screen::Size().y - centre.y)};
}

Hit TopHit(const LayoutRect& rect) {
    const Handle<Node> hit = EventSystem::TopHit(CentreOnScreen(rect));
    if (!hit) {
        return {.text = "khong trung gi"};
    }
    // The root canvas and its sorting order show in the log which layer the hit belongs to. A node
    // that was hit is expected to lie below a canvas.
    const Handle<Canvas> canvas = hit->GetInParents<Canvas>()->Root();
    return {.text = fmt::format("{} (canvas {} #{})", UsPath(hit), canvas->GetNode()->Name(),
                                canvas->sortingOrder),
            .ok = hit->IsInside(rect.GetNode())};
}

std::string RealTap(Handle<Button> button) {
    const Vec2 point = CentreOnScreen(*button->GetRect());
    const Handle<Node> hit = EventSystem::TopHit(point);
    if (!hit) {
        return "KHONG TRUNG GI";
    }
    // The hit may be a part of the button, such as its label, so the node that takes the click is
    // looked up from the hit and then compared with the button's own.
    const Handle<Node> handler = FindHandler<ClickHandler>(hit);
    // Written before the events go out, because a handler may change or destroy the nodes that are
    // named here.
    const std::string text = fmt::format(
        "trung '{}' -> xu ly boi '{}'{}", hit->Name(), handler ? handler->Name() : "(khong)",
        handler == button->GetNode() ? " (DUNG NUT)" : " (NUT KHAC!)");
    // Press, release and click share one point, so the tap never looks like a drag.
    const PointerEvent event{.position = point, .pressPosition = point, .hit = hit};
    SendEventUpward(hit, &PressHandler::OnPointerDown, event);
    SendEventUpward(hit, &PressHandler::OnPointerUp, event);
    SendEvent(handler, &ClickHandler::OnClick, event);
    return text;
}

// Goes straight to the button with a default event, so a handler learns no position and no hit
// node from it.
void PointerClick(Handle<Button> button) {
    SendEvent(button, &ClickHandler::OnClick, PointerEvent{});
}

Handle<Button> Shown(std::string_view key, Handle<Button> button) {
    // The proxy is asked for only while that art set is on. Without one for the key, the screen's
    // own button is returned, even if that is empty.
    const Handle<Button> proxy =
        ZARN_Ui3::On() ? ZARN_Ui3::Proxy(std::string(key)) : Handle<Button>();
    return proxy ? proxy : button;
}

bool IsOnOffer(Handle<Button> button) {
    return button && button->IsActive();
}

Handle<Button> FindButton(std::string_view name) {
    for (const Handle<Button>& button : FindAll<Button>()) {
        if (button->GetNode()->Name() == name) {
            return button;
        }
    }
    return {};
}

std::string LblOf(Handle<Button> button) {
    // Hidden labels count too. An empty handle gives "-", just as a button without a label does.
    const auto label = button ? button->GetNode()->GetInTree<Label>(Inactive::Include) : nullptr;
    return label ? label->Text() : "-";
}

// A missing button fails the run here, whereas KcClick only logs it.
Steps PbClick(Autopilot& run, Handle<Button> button, std::string name, bool four) {
    if (!button) {
        run.Fail("NO BUTTON {}", name);
        co_return;
    }
    // Measured before the click, which may move or close what is being tested.
    const Hit hit = TopHit(*button->GetRect());
    run.L("  bam {}: raycast tai tam nut -> {}{} | tuong tac={}", name, hit.text,
          hit.ok ? " (dung nut)" : " (BI CHE!)", Format::Bool(button->interactable));
    // Nothing is awaited between the clicks, so the button gets all four before a later frame can
    // react to the first.
    for (int clicks = four ? 4 : 1; clicks > 0; --clicks) {
        PointerClick(button);
    }
    co_await RealSeconds(0.4f);
}

Handle<Button> FindBtn(std::string_view root, std::string_view name) {
    const Handle<Node> node = Node::FindActive(root);
    // Without an active root the loop runs over an empty list, and the result is an empty handle.
    for (const Handle<Node>& each : node ? node->Tree() : std::vector<Handle<Node>>()) {
        const Handle<Button> button = each->Get<Button>();
        if (button && each->Name() == name) {
            return button;
        }
    }
    return {};
}

std::string AllText(std::string_view root) {
    const Handle<Node> node = Node::FindActive(root);
    std::string all;
    if (node) {
        // Takes in inactive labels, so a text found here need not be visible.
        for (const Handle<Label>& label : node->GetAllInTree<Label>(Inactive::Include)) {
            all += label->Text() + " | ";
        }
    }
    return all;
}

Steps KcClick(Autopilot& run, Handle<Button> button, std::string name) {
    if (!button) {
        run.L("  bam {}: KHONG THAY NUT", name);
        // Ends at once, without the wait that follows a click.
        co_return;
    }
    const Hit hit = TopHit(*button->GetRect());
    run.L("  bam {}: raycast -> {}{} | tuong tac={}", name, hit.text,
          hit.ok ? " (dung nut)" : " (BI CHE!)", Format::Bool(button->interactable));
    PointerClick(button);
    co_await Autopilot::Settle(0.3f);
}

// Images come first and labels after them, so the log does not show the order of drawing.
// DumpImage drops faint and off-screen images; labels are dropped only when their text is empty.
void DumpUi(Autopilot& run, std::string_view label) {
    run.L("===== UI {} =====", label);
    for (const Handle<Image>& image : FindAll<Image>()) {
        if (image->IsActive()) {
            DumpImage(run, *image);
        }
    }
    for (const Handle<Label>& text : FindAll<Label>()) {
        if (text->IsActive()) {
            DumpLabel(run, *text);
        }
    }
}

}  // namespace Orvessa::Keepwright
