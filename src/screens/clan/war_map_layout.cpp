/*
 * Builds the whole war map screen and holds the behaviour of its scrolling lands. BuildWarMap
 * calls the Add functions in turn, and each stores the handles of its widgets in one WarMapWidgets
 * that is returned to the caller. WarLands keeps two scroll views side by side: Slide moves the
 * views sideways through Pan, while each view's content keeps its own scroll height. Texts, button
 * actions and the choice of visible panels are left to the user of the returned handles.
 */
#include "screens/clan/war_map_layout.hpp"

#include "data/constants.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/layout_groups.hpp"
#include "engine/ui/widget_effects.hpp"
#include "screens/parts/lists.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {
using namespace Template;
namespace {

constexpr float kMapHeight = 4 * kReferenceSize.y;
constexpr float kSlideSeconds = 1;

/// From the middle of the map's top edge. The towns stand along a road that swings to and fro;
/// the map's picture has that road.
Vec2 PositionOf(int warPos) {
    // Towns 0 to 3 stand left, middle, right and middle, then the pattern repeats. Town 6 takes
    // entry 2 and stands at x 420 and y -330 - 186 * 6 = -1446.
    constexpr std::array kSwing{-420.0f, 0.0f, 420.0f, 0.0f};
    constexpr float kFirst = 330;
    constexpr float kStep = 186;
    return {kSwing[warPos % kSwing.size()], -kFirst - kStep * static_cast<float>(warPos)};
}

ClanHeading AddHeading(Handle<Node> parent, const Edges& badge, const Edges& name,
                       TextAlign align) {
    return {.badge = ClanBadge::Add(parent, badge),
            .name = AddName(parent, name, {.size = 38, .align = align})};
}

void AddHeader(Handle<Node> panel, WarMapWidgets& map) {
    const Handle<Node> bar = AddPlate(panel, "Header", Edges{160, 12, 1760, 166}, Plate::Wood);
    // Home comes first, as the array is indexed by Side. The bar is 1600 wide and the second
    // heading mirrors the first: a badge from 36 to 146 becomes one from 1454 to 1564.
    map.headings = {
        AddHeading(bar, {36, 22, 146, 132}, {160, 30, 590, 124}, TextAlign::Left),
        AddHeading(bar, {1454, 22, 1564, 132}, {1010, 30, 1440, 124}, TextAlign::Right)};
    const Handle<Node> clock = AddRect(bar, "Clock", Edges{610, 20, 990, 134});
    // The caption of 38 and the timer of 68 take 106 of the clock's 114 units of height, so there
    // is little room to enlarge either.
    clock->Add<VerticalLayout>(
        LinearOptions{.alignment = Anchor::kCenter, .controlWidth = true, .expandWidth = true});
    map._warTimerText =
        AddLabel(clock, "Caption", Item(38), "", {.size = 26, .color = Palette::DIM});
    map._warTimer = AddLabel(clock, "Timer", Item(68), "", {.size = 52, .color = Kit::GOLD});
}

void AddSelection(Handle<Node> parent, WarMapWidgets& map) {
    const Handle<Node> card =
        AddPlate(parent, "Selection", Edges{620, 864, 1300, 1068}, Plate::Wood);
    map._warMapSelectPanel = card;
    map._warSelectedName = AddName(card, Edges{40, 22, 640, 86}, {.size = 38, .color = Kit::GOLD});
    const Handle<Node> row = AddRect(card, "Actions", Edges{40, 94, 640, 174});
    row->Add<HorizontalLayout>(LinearOptions{.spacing = 20, .alignment = Anchor::kCenter});
    // Two buttons of 280 and the spacing of 20 need 580 of the row's 600 units. A third button
    // wouldn't fit.
    const Placement button = Centered({280, 80});
    map._warSelectedScout = AddButton(row, "ButtonScout", button, "Do thám");
    map._warSelectedAttack = AddButton(row, "ButtonAttack", button, "Tấn công", {.primary = true});
}

void AddControls(Handle<Node> panel, WarMapWidgets& map) {
    // The layout button and the results button share this corner, so only one of them should be
    // visible at a time.
    constexpr Edges kCorner{1560, 968, 1896, 1056};
    const Handle<Node> controls = map._mapNormalPanel = AddRect(panel, "Controls");
    map._warMapEnemy = AddButton(controls, "ButtonEnemy", Edges{1656, 496, 1896, 584}, "Phe địch ▶",
                                 {.primary = true});
    map._warMapHome = AddButton(controls, "ButtonHome", Edges{24, 496, 264, 584}, "◀ Phe ta");
    map._warEditLayout = AddButton(controls, "ButtonLayout", kCorner, "Bày trận thủ");
    map._viewReportButton = AddButton(controls, "ButtonResults", kCorner, "Xem kết quả");
    // The selection card is a child of the controls, so hiding _mapNormalPanel hides the card with
    // it.
    AddSelection(controls, map);
}

void AddReport(Handle<Node> panel, WarMapWidgets& map) {
    map._mapReportPanel = AddRect(panel, "Report");
    AddDim(map._mapReportPanel, 0.55f);
    const Handle<Node> card =
        AddPlate(map._mapReportPanel, "Card", Centered({1240, 640}, {0, -40}), Plate::Wood);
    map._reportTitle =
        AddLabel(card, "Outcome", Edges{100, 40, 1140, 150}, "", {.size = 76, .outlined = true});
    // Same order as the headings in the bar, home on the left, so both arrays can be filled with
    // the same index.
    map.reportHeadings = {
        AddHeading(card, {150, 160, 390, 400}, {50, 406, 490, 476}, TextAlign::Center),
        AddHeading(card, {850, 160, 1090, 400}, {750, 406, 1190, 476}, TextAlign::Center)};
    AddIcon(card, "Star", Edges{570, 186, 670, 286}, Art("ZARN/zarn_star_on"));
    map._reportStars =
        AddLabel(card, "Stars", Edges{420, 290, 820, 390}, "", {.size = 72, .color = Kit::GOLD});
    map._confirmButton =
        AddButton(card, "ButtonConfirm", Edges{440, 504, 800, 594}, "Xác nhận", {.primary = true});
}

}  // namespace

void WarLands::OnCreated() {
    GetNode()->Add<RectClip>();
    BuildSide(kHome);
    BuildSide(kEnemy);
}

void WarLands::BuildSide(Side side) {
    constexpr Color kHostileTint{1.0f, 0.8f, 0.72f, 1.0f};
    const float facing = side == kHome ? 1.0f : -1.0f;
    maps[side] = AddScrollView(GetNode(), side == kHome ? "Home" : "Enemy", {}, kVertical);
    const Handle<LayoutRect> content = maps[side]->content;
    // The content is four screens high while the view shows one, which gives the side its scroll
    // range.
    content->SetHeight(kMapHeight);

    const auto land = Template::AddIcon(content, "Land", {}, Template::Art("Clan/war_land"));
    land->keepAspect = false;
    land->color = side == kHome ? kWhite : kHostileTint;
    land->GetNode()->SetLocalScale({facing, 1.0f, 1.0f});
    // The last count is taken as the largest war, so the counts must be in ascending order or some
    // members would have no place.
    for (int warPos = 0; warPos < Data::clanWarAvailableCounts.back(); ++warPos) {
        // Negating x for the enemy follows the flipped picture: town 0 stands at -420 at home and
        // at 420 on the enemy's side.
        const Vec2 position = PositionOf(warPos) * Vec2(facing, 1);
        places_[side].push_back(
            AddRect(content, "Place", Placement::At(Anchor::kTop, position, Vec2(0.0f))));
    }
}

Handle<Node> WarLands::PlaceOf(Side side, int warPos) const {
    // An index out of range gives an empty handle, so a caller must test the result before using
    // it.
    return InRange(warPos, places_[side]) ? places_[side][warPos] : Handle<Node>();
}

void WarLands::Reset() {
    for (const std::vector<Handle<Node>>& side : places_) {
        for (const Handle<Node>& place : side) {
            place->DestroyChildren();
        }
    }
    slide_.Stop();
    Pan(0);
    // Only the home side is scrolled back; the enemy side takes over the home side's height when
    // it next slides in.
    maps[kHome]->content->SetAnchoredPosition(Vec2(0.0f));
}

void WarLands::SlideTo(Side side) {
    // Two slides at once would both move the views. A slide that is stopped early never raises
    // arrived.
    slide_.Stop();
    slide_ = Run(Slide(side));
}

// Expects the other side to be in view: the movement always starts from there, so sliding to the
// side already shown would first jump away from it.
Steps WarLands::Slide(Side side) {
    const Handle<LayoutRect> left = maps[side == kHome ? kEnemy : kHome]->content;
    for (float done = 0; done < 1;) {
        maps[side]->content->SetAnchoredPosition(left->AnchoredPosition());
        // Measured in time and not in frames. At 0.25 seconds a frame the steps are 0.25, 0.5,
        // 0.75 and 1, and a very long frame is cut to 1, so the views can't overshoot.
        done = Clamp01(done + Time::Delta() / kSlideSeconds);
        Pan(side == kEnemy ? done : 1 - done);
        co_await NextFrame();
    }
    // Raised one frame after the views have reached their final place.
    arrived.Raise(side);
}

// The views always stay one screen width apart. At a share of 0.25, home stands a quarter of the
// width to the left and the enemy three quarters to the right.
void WarLands::Pan(float share) {
    maps[kHome]->GetRect()->SetAnchoredPosition({-share * kReferenceSize.x, 0});
    maps[kEnemy]->GetRect()->SetAnchoredPosition({(1 - share) * kReferenceSize.x, 0});
}

void ClanHeading::Show(const Data::Clan& clan) const {
    badge.Show(clan);
    name->SetText(Written(clan.name));
}

WarMapWidgets BuildWarMap(Handle<Node> panel) {
    WarMapWidgets map;
    ZARN_NoTheme::Mark(AddBackdrop(panel));
    map.lands = AddWidget<WarLands>(panel, "Lands");
    AddHeader(panel, map);
    map._warMapBack = AddButton(panel, "ButtonBack", Edges{24, 968, 324, 1056}, "Quay lại");
    AddControls(panel, map);
    AddReport(panel, map);
    return map;
}

}  // namespace Orvessa::Keepwright
