/*
 * Picks, once a frame, the 3D buildings that get a name tag and lays those tags over the screen.
 * Show gathers the places already taken and offers the live sites that qualify; Offer projects the
 * top of a building, estimates the size of its text and gives way to whatever lies there. An
 * accepted tag claims its area in rects, whose size is also the index of the next free widget in
 * tags. Widgets are made on demand and reused, and those beyond the count are hidden. Heights are
 * cached in tops, because measuring walks the building's whole tree of renderers.
 */
#include "world3d/zoom/name_tags.hpp"

#include <map>

#include "base/building/building.hpp"
#include "base/building/floating_widgets.hpp"
#include "core/unicode.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/canvas.hpp"
#include "engine/ui/layout_groups.hpp"
#include "engine/ui/layout_sizes.hpp"
#include "engine/ui/widget_effects.hpp"
#include "services/language/i18n.hpp"
#include "services/language/i18n_runner.hpp"
#include "stage/canvas_order.hpp"
#include "ui/layout/free_view.hpp"
#include "ui/layout/on_screen.hpp"
#include "ui/no_theme.hpp"
#include "world3d/city/w3d_city.hpp"

namespace Orvessa::Keepwright {
namespace {

/// By model.
const std::map<std::string_view, std::string_view> NAME = {
    {"W_HALL", "Nhà Chính"},
    {"W_GOLDMINE", "Mỏ Vàng"},
    {"W_FARM", "Ruộng"},
    {"W_GRANARY", "Kho Lương"},
    {"W_WAREHOUSE", "Kho Vàng"},
    {"W_FORGE", "Doanh Trại"},
    {"W_TRAIQUAN", "Trại Quân"},
    {"KIT_HOUSE", "Nhà Thợ"},
    {"W_ARCHER", "Trụ Tên"},
    {"W_NOLON", "Nỏ Lớn"},
    {"W_BANDA", "Máy Bắn Đá"},
    {"W_DONTHU", "Đồn Thủ"},
    {"W_VODUONG", "Võ Đường"},
    {"W_TANGKINH", "Tàng Kinh Các"},
    {"W_CHO", "Chợ"},
    {"W_BINHPHAP", "Binh Pháp Viện"},
};

constexpr Color kBattlePlate{0.3f, 0.05f, 0.04f, 0.3f};
constexpr Color kHomePlate{0.05f, 0.04f, 0.03f, 0.28f};
constexpr Color kTextColor{1, 0.96f, 0.86f};
constexpr Color kTextShadow{0, 0, 0, 0.85f};

// Units of the canvas.
constexpr Vec2 kReference{1920, 1080};
constexpr float kTextSize = 13;
constexpr float kTagHeight = 16;
// An estimate for text of kTextSize. If one changes, the other must follow, or the areas that
// Offer reserves no longer match the plates on the screen.
constexpr float kLetterWidth = 7;
constexpr float kSidePadding = 5;

constexpr Vec2 kBeyondScreen{100, 60};  ///< pixels
constexpr float kLift = 0.15f;          ///< metres

// The box starts from the first renderer that counts, not from an empty box, so the origin of the
// world cannot stretch it. Disabled renderers and particles are left out, since drifting particles
// would make the top wander. If none is left, the node's own position serves.
Vec3 MeasureTop(Handle<Node> building) {
    std::optional<Bounds> box;
    for (const Handle<Renderer>& renderer : building->GetAllInTree<Renderer>()) {
        if (renderer->Enabled() && !renderer.As<ParticleSystem>()) {
            box = box.value_or(renderer->WorldBounds());
            box->Encapsulate(renderer->WorldBounds());
        }
    }
    const Vec3 top = box ? box->center + kUp * box->extents.y : building->Position();
    return top + kUp * kLift;
}

/// The bubbles over full mines, which lie above the tags.
std::vector<Rect> PlacesOfBubbles() {
    std::vector<Rect> places;
    for (const Site& site : ZARN_W3DCity::LiveObjects()) {
        const Handle<UI_Button> bubble = site.bld ? site.bld->collectButton : Handle<UI_Button>();
        if (bubble && bubble->GetNode()->ActiveInHierarchy()) {
            places.push_back(UsScreenRect(*bubble->rect).value_or(Rect()));
        }
    }
    return places;
}

}  // namespace

int NameTags::Show(Handle<Node> parent, Handle<Camera> camera, bool inBattle) {
    parent_ = parent;
    rects.clear();
    bubbles_ = PlacesOfBubbles();
    // A building that changes its shape keeps its old height until this falls due. Unscaled time
    // lets that happen while the game's own time stands still.
    if (topsT.IsDue(Time::Unscaled())) {
        tops.clear();
    }
    if (camera) {
        for (const Site& site : ZARN_W3DCity::LiveObjects()) {
            // A site that is not Alive is named at home but not in battle. The test against NAME
            // also guards Offer, where at would throw for an unknown model.
            if (site.go->ActiveInHierarchy() && !site.decor && (site.Alive() || !inBattle) &&
                NAME.contains(site.asset)) {
                Offer(site, *camera, inBattle ? kBattlePlate : kHomePlate);
            }
        }
    }
    // This runs without a camera too: rects is then empty, and the tags of the last frame are all
    // hidden.
    for (int i = 0; i < Count(tags); ++i) {
        tags[i].plate->GetNode()->SetActive(i < Count(rects));
    }
    return Count(rects);
}

void NameTags::Offer(const Site& site, const Camera& camera, Color plateColor) {
    const Vec3 at = camera.WorldToScreen(TopOf(site.go));
    // A depth of zero or less is at or behind the camera, where a projected point means nothing.
    // The margin keeps a tag whose anchor is just off the screen while part of it still reaches
    // into view.
    if (at.z <= 0 || !Rect::Between(-kBeyondScreen, Screen::Size() + kBeyondScreen).Contains(at)) {
        return;
    }

    const bool isUnfinished = site.bld && site.bld->data().level < 1;
    const std::string name = ZARN_I18N::T(NAME.at(site.asset));
    const std::string text = isUnfinished ? name : fmt::format("{} {}", name, site.level);
    // The canvas scales with the height of the screen, so the estimate does too. Five letters on a
    // screen 1080 pixels high take 5 * 7 + 2 * 5 = 45 by 16 pixels; at 2160 both double.
    const float scale = Screen::Size().y / kReference.y;
    const auto letters = static_cast<float>(Unicode::Length(text));
    const float width = scale * (letters * kLetterWidth + 2 * kSidePadding);
    // The anchor is the middle of the bottom edge, as is the pivot that MakeTag gives the plate.
    const Rect area{at.x - width / 2, at.y, width, scale * kTagHeight};
    const auto overlaps = [&](const Rect& other) { return other.Overlaps(area); };
    // The areas in rects belong to sites offered earlier, which is why those win. Nothing has been
    // changed up to here, so a refused site leaves no gap among the tags in use.
    if (IsUnderWidget(area) || std::ranges::any_of(bubbles_, overlaps) ||
        std::ranges::any_of(rects, overlaps)) {
        return;
    }

    if (rects.size() == tags.size()) {
        tags.push_back(MakeTag());
    }
    // The index must be read before push_back raises the size, and the reference taken after tags
    // has grown, which may move its elements.
    const Tag& tag = tags[rects.size()];
    rects.push_back(area);
    tag.text->SetText(text);
    tag.plate->color = plateColor;
    tag.plate->GetNode()->SetPosition({at.x, at.y, 0});
}

Vec3 NameTags::TopOf(Handle<Node> building) {
    const auto known = tops.find(building);
    return known != tops.end() ? known->second : tops[building] = MeasureTop(building);
}

NameTags::Tag NameTags::MakeTag() {
    // The canvas is made with the first tag and then kept, so another parent passed to a later
    // Show does not move it.
    if (!canvas) {
        canvas = Node::Create("~ZARN_ZoomReadCanvas", parent_);
        canvas->Add<Canvas>(CanvasOrder::kNameTags)->catchesPointer = false;
        canvas->Add<CanvasScaler>(kReference, /*widthOrHeight=*/1.0f);
        canvas->Add<Untranslated>();
        ZARN_NoTheme::Mark(canvas);
    }

    const auto plate = AddWidget<Image>(canvas, "~ZoomTag");
    plate->GetRect()->SetPivot({0.5f, 0});
    // The plate takes its size from the padded label, so Offer only has to set the text.
    plate->GetNode()->Add<SizeFitter>(FitOptions{.width = true, .height = true});
    plate->GetNode()->Add<HorizontalLayout>(
        LinearOptions{.padding = {.left = kSidePadding, .right = kSidePadding, .bottom = 1},
                      .controlWidth = true,
                      .controlHeight = true});

    const TextFormat format{.size = kTextSize, .align = TextAlign::Center, .wrap = false};
    const auto text = AddWidget<Label>(plate, "t", {}, "", format, kTextColor);
    text->GetNode()->Add<Outline>(kTextShadow, Vec2(1, -1), OutlineStyle::Shadow);
    return {plate, text};
}

}  // namespace Orvessa::Keepwright
