/*
 * Builds the texts, plates, buttons, lists and bars of the hero's panels on top of `Kit`, so that
 * they share one finish. The helpers stack: cards and rows are panels, a panel is a box with
 * relief, and headings and single lines go through `AddText`. Pages are drawn anew rather than
 * updated, and `Redraw`, `KeepScroll` and `Dismiss` deal with what a rebuild would disturb. Two
 * helpers read `ZARN_SliceClient` at the moment of drawing, so what they show stays as it is until
 * the next drawing.
 */
#include "screens/hero/panel_parts.hpp"

#include "core/numbers.hpp"
#include "engine/input/input.hpp"
#include "session/slice_client.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {

using namespace HeroParts;

namespace HeroParts {
namespace {

// The least share of its size that a text or a button's label shrinks to: a size of 30 goes down
// to 18 and no further.
constexpr float kSmallestShare = 0.6f;
constexpr Color kTrack{0.15f, 0.12f, 0.10f, 0.9f};

// The same rectangle as its own children see it, counted from its top left corner: {460, 300,
// 1460, 780} becomes {0, 0, 1000, 480}.
Edges Inside(const Edges& edges) {
    return {0, 0, edges.Width(), edges.Height()};
}

void AddFrets(Handle<Node> card) {
    constexpr float kSide = 40;
    for (const Vec2 corner : {Vec2(0, 1), Vec2(1, 1), Vec2(0, 0), Vec2(1, 0)}) {
        const Handle<Image> fret =
            Kit::Raw(card, "Fret", ZARN_Art::S("zarn_corner"),
                     Placement::At(corner, Vec2(0.0f), Vec2(kSide), Anchor::kTopLeft));
        fret->color = kWhite.WithAlpha(0.55f);
        // One picture serves all four corners, mirrored by a scale of 1 or −1 on each axis. At the
        // top left, corner (0, 1), both are 1 and it stands as drawn; at the bottom right, (1, 0),
        // both are −1.
        fret->GetNode()->SetLocalScale({1 - 2 * corner.x, 2 * corner.y - 1, 1});
    }
}

}  // namespace

// Waits until the pointer is up, because drawing replaces the page's widgets, and a button
// replaced between press and release could not finish its click. The steps run on the page itself,
// and without a page nothing is drawn.
void Redraw(Handle<Canvas> page, const std::function<void()>& draw) {
    if (page) {
        page->Run([draw]() -> Steps {
            co_await Until([] { return !Input::IsPointerDown(); });
            draw();
        });
    }
}

Handle<Label> AddText(Handle<Node> parent, std::string name, std::string_view text,
                      const Edges& edges, const TextLook& look) {
    const Handle<Label> label = Kit::Txt(parent, std::move(name), text, look.size, look.color,
                                         look.align, edges, look.bold);
    label->SetAutoSize(kSmallestShare * look.size, look.size);
    return label;
}

Handle<Label> AddLine(Handle<Node> parent, std::string name, std::string_view text,
                      const Edges& edges, const TextLook& look) {
    const Handle<Label> label = AddText(parent, std::move(name), text, edges, look);
    // With wrapping off, shrinking is all that is left to make a long text fit.
    label->SetWrap(false);
    return label;
}

Handle<Label> AddHeading(Handle<Node> parent, std::string name, std::string_view text,
                         const Edges& edges, float size, TextAlign align) {
    return AddText(parent, std::move(name), text, edges,
                   {.size = size, .color = Kit::GOLD, .align = align, .bold = true});
}

namespace {

/// Enough for a screen of 32:9.
constexpr float kBesidePage = 960;

}  // namespace

// Runs from −960 to 2880, twice the page's width of 1920. Children of the bar therefore count from
// 960 left of the page, which is why titles and icons go on the page instead.
void AddTitleBar(Handle<Node> page, Color color) {
    AddPanel(page, "TitleBar", {-kBesidePage, 0, 1920 + kBesidePage, 96}, color);
}

void AddEdgedTitleBar(Handle<Node> page) {
    AddTitleBar(page, {0.086f, 0.07f, 0.086f, 1.0f});
    // Lies from 94 to 97 while the bar ends at 96, so the two overlap and no gap can show between
    // them.
    AddBox(page, "TitleEdge", {-kBesidePage, 94, 1920 + kBesidePage, 97}, Kit::GOLD_D);
}

void AddPageTitle(Handle<Node> page, std::string_view text, float size, const PageIcon& icon) {
    constexpr Color kTitle{0.96f, 0.88f, 0.7f, 1};
    if (icon.sprite) {
        // 84 by 84, which leaves 6 free above and below in a bar of 96. The title stays centred on
        // the whole page, whether or not there is an icon.
        Kit::Pic(page, icon.name, icon.sprite, {icon.left, 6, icon.left + 84, 90});
    }
    Kit::Txt(page, "Title", text, size, kTitle, TextAlign::Center, {0, 20, 1920, 80}, Kit::kBold);
}

Handle<Image> AddBox(Handle<Node> parent, std::string name, const Edges& edges, Color color) {
    return Kit::Box(parent, std::move(name), "zarn_white", edges, color);
}

Handle<Image> AddPanel(Handle<Node> parent, std::string name, const Edges& edges, Color color) {
    constexpr float kLarge = 250;
    const Handle<Image> panel = AddBox(parent, std::move(name), edges, color);
    // Panels lower than 250 take half the relief: a title bar of 96 gets 0.5, a card of 480 the
    // full 1.
    AddRelief(panel, edges.Height() < kLarge ? 0.5f : 1);
    return panel;
}

Handle<Image> AddRow(Handle<Node> parent, std::string name, const Edges& edges, Color color) {
    const Handle<Image> row = AddPanel(parent, std::move(name), edges, color);
    AddFrame(row, "Rim", "", Inside(edges), 1.5f, Kit::GOLD_D.WithAlpha(0.35f));
    return row;
}

Handle<Image> AddCard(Handle<Node> parent, std::string name, const Edges& edges, Color color) {
    const Handle<Image> card = AddPanel(parent, std::move(name), edges, color);
    AddFrame(card, "Rim", "", Inside(edges), 2, Kit::GOLD_D);
    AddFrets(card);
    return card;
}

void AddFrame(Handle<Node> parent, const std::string& prefix, const std::string& suffix,
              const Edges& edges, float thickness, Color color) {
    // The lines lie within the edges, so a frame never makes its rectangle larger. For {0, 0, 100,
    // 50} and a thickness of 2 they are {0, 0, 100, 2}, {0, 48, 100, 50}, {0, 0, 2, 50} and {98,
    // 0, 100, 50}.
    const auto [l, t, r, b] = edges;
    const Edges lines[] = {{l, t, r, t + thickness},
                           {l, b - thickness, r, b},
                           {l, t, l + thickness, b},
                           {r - thickness, t, r, b}};
    int number = 0;
    for (const Edges& line : lines) {
        // The numbers follow the order of the table: top, bottom, left, right. Code that finds a
        // line by its name depends on it; the prefix "Rim" without a suffix gives "Rim1_" for the
        // top.
        AddBox(parent, fmt::format("{}{}_{}", prefix, ++number, suffix), line, color);
    }
}

Handle<Image> AddIcon(Handle<Node> parent, std::string name, Ref<Sprite> sprite, const Edges& edges,
                      Color tint) {
    if (!sprite) {
        return {};
    }
    const Handle<Image> icon = Kit::Pic(parent, std::move(name), std::move(sprite), edges);
    icon->color = tint;
    ZARN_NoTheme::Mark(icon);
    return icon;
}

Handle<Button> AddButton(Handle<Node> parent, std::string name, std::string_view label,
                         const Edges& edges, const ButtonLook& look, Action onClick) {
    const Handle<Button> button = Kit::Button4(parent, std::move(name), label, look.size, edges,
                                               look.primary, std::move(onClick));
    button->interactable = look.enabled;
    button->repeats = look.repeats;
    if (!look.whyNot.empty()) {
        // The reason is copied into the handler, since `look` may be a temporary that is gone long
        // before the press.
        button->refused.Connect([why = look.whyNot] { Toast(why); });
    }
    // The label is reached by its node's name, and a button without such a node simply goes
    // without the shrinking and the dim ink.
    if (const auto text = button->GetNode()->Find<Label>("Label")) {
        text->SetAutoSize(kSmallestShare * look.size, look.size);
        if (!look.enabled) {
            text->color = Palette::DIM;
        }
    }
    return button;
}

Handle<Button> AddOrderButton(Handle<Node> parent, std::string name, std::string_view label,
                              const Edges& edges, ButtonLook look, Action order) {
    // The lock is read once, while drawing. The button comes back only when the page is drawn
    // again after the answer. The reason is cleared so that a press during the wait does not give
    // an explanation meant for another case.
    if (ZARN_SliceClient::lock.IsOn()) {
        label = "…";
        look.enabled = false;
        look.whyNot.clear();
    }
    return AddButton(parent, std::move(name), label, edges, look, std::move(order));
}

Handle<Button> MakeCell(Handle<Image> box, Action onClick) {
    ZARN_NoTheme::Mark(box);
    return Kit::Clickable(box, std::move(onClick));
}

void AddBar(Handle<Node> parent, std::string trackName, std::string fillName, const Edges& edges,
            float share, Color fill) {
    // Track and fill are siblings, so the fill has to be added second to lie on top. Its width is
    // rounded to whole units: 0.333 of 200 gives 67. The share is not held to its range here;
    // `Share` gives one that is.
    AddRow(parent, std::move(trackName), edges, kTrack);
    AddBox(parent, std::move(fillName),
           Edges::Sized(edges.l, edges.t, Round(share * edges.Width()), edges.Height()), fill);
}

float Share(int part, int whole) {
    // 3 of 4 gives 0.75, and 7 of 5 is held at 1. Testing the whole first keeps a zero out of the
    // division.
    return whole < 1 ? 0 : Clamp(static_cast<float>(part) / static_cast<float>(whole), 0.0f, 1.0f);
}

Handle<ScrollView> AddList(Handle<Node> parent, const std::string& name, const Edges& edges,
                           float contentHeight) {
    const Handle<ScrollView> list = AddScrollView(parent, name + "View", edges, kVertical);
    ZARN_NoTheme::Mark(list);
    list->content->GetNode()->SetName(name + "Content");
    // The caller works out the height of its rows beforehand, as nothing here measures them.
    list->content->SetHeight(contentHeight);
    return list;
}

Handle<ScrollBar> AddScrollBar(Handle<Node> parent, std::string name, const Edges& edges) {
    constexpr Color kTrack{0.12f, 0.10f, 0.09f, 0.95f};
    const Handle<Image> track = AddBox(parent, std::move(name), edges, kTrack);
    // The bar sits on the track, so the track has to take the pointer for presses beside the
    // handle.
    track->catchesPointer = true;
    ZARN_NoTheme::Mark(track);
    const Handle<Node> area = AddRect(track, "Area", Placement::Inset(4, 4));
    const Handle<Image> handle = Kit::Panel(area, "Handle", "zarn_white", {}, Kit::GOLD);
    const Handle<ScrollBar> bar = track->GetNode()->Add<ScrollBar>();
    bar->handle = handle->GetRect();
    bar->target = handle;
    // A bar of 26 by 800 is vertical; a square one counts as horizontal.
    bar->axis = edges.Height() > edges.Width() ? kVertical : kHorizontal;
    return bar;
}

void KeepScroll(Handle<ScrollView> old, Handle<ScrollView> fresh) {
    if (old) {
        // Copies the offset, not a share of the length, so the same rows stay in view when the
        // list has grown at its end. The old list must still exist at this point; on a first build
        // there is none, and the new one stays at its start.
        fresh->content->SetAnchoredPosition(old->content->AnchoredPosition());
    }
}

void Dismiss(Handle<Node>& canvas) {
    // The caller's handle is emptied before anything else, so code that runs during the teardown
    // already finds no popup, and a second call does nothing. Disconnecting comes before hiding,
    // which keeps the old listeners from hearing of it.
    if (const Handle<Node> old = std::exchange(canvas, {})) {
        old->DisconnectAll();
        old->SetActive(false);
        old->Destroy();
    }
}

void AddWait(Handle<Node> root) {
    AddText(root, "Wait", "Đang tải…", {0, 480, 1920, 540},
            {.size = 30, .align = TextAlign::Center});
}

// The caller gets a share in the state, so what it draws from stays alive even if the client takes
// a new one meanwhile. On null it must stop drawing, because the waiting text is already on its
// root.
std::shared_ptr<const ZarnState> HeroStateOrWait(Handle<Node> root) {
    if (ZARN_SliceClient::state && ZARN_SliceClient::state->sectChosen) {
        return ZARN_SliceClient::state;
    }
    AddWait(root);
    return nullptr;
}

}  // namespace HeroParts

namespace {

void ScrollTo(ScrollView& strip, float position) {
    // Positions run from 0 at the left end to 1 at the right. Callers pass values beyond both
    // ends, and here they are stopped.
    strip.SetPosition(kHorizontal, Clamp(position, 0.0f, 1.0f));
}

}  // namespace

Handle<Node> ZARN_CardStrip::Make(Handle<Node> parent, const std::string& name, const Edges& view,
                                  const Measures& measures) {
    const Handle<ScrollView> strip = AddScrollView(parent, name + "View", view, kHorizontal);
    strip->movement = ScrollMovement::Elastic;
    strip->elasticity = 0.08f;
    strip->decelerationRate = 0.12f;
    strip->wheelStep = 60;
    strip->content->GetNode()->SetName(name + "Content");
    strip->content->SetWidth(std::max(view.Width(), measures.contentW));

    const float span = measures.contentW - view.Width();
    // The span is how far the content can travel. A row that is at most 1 too wide counts as
    // fitting, which also keeps the divisions by the span below away from zero.
    if (span > 1) {
        const auto [l, t, r, b] = view;
        // Turns a share of the span into a button's action: a step of 300 in a span of 2000 moves
        // by 0.15. The strip's handle is captured by value, as the action runs long after this
        // call.
        const auto scrollBy = [strip](float share) {
            return [=] { ScrollTo(*strip, strip->Position(kHorizontal) + share); };
        };
        const ButtonLook look{.size = 34, .primary = false, .repeats = true};
        strip->SetBar(AddScrollBar(parent, name + "Bar", {l + 90, b + 14, r - 90, b + 40}));
        AddButton(parent, name + "Prev", "<", {l, b + 2, l + 80, b + 52}, look,
                  scrollBy(-measures.step / span));
        AddButton(parent, name + "Next", ">", {r - 80, b + 2, r, b + 52}, look,
                  scrollBy(measures.step / span));
        ScrollTo(*strip, (measures.focusX - view.Width() / 2) / span);
    }
    // Comes after the focus, so that the place of the strip before wins over it; on a first build
    // the old handle is empty and the focus stands. The exchange also leaves the new strip with
    // the caller for the next build. The place is a share of the span, so with a different number
    // of cards it may fall on another card.
    if (measures.drawnBefore != nullptr) {
        if (const Handle<ScrollView> old = std::exchange(*measures.drawnBefore, strip)) {
            ScrollTo(*strip, old->Position(kHorizontal));
        }
    }
    return strip->content;
}

}  // namespace Orvessa::Keepwright
