/*
 * Puts portraits and captions on the cards of the deploy bar, then measures the cards as they
 * stand on the screen and scales the bar to fit. The decorating functions work on single cards,
 * BarFit on the grid that holds them. A fit restores the built placement, may change to two rows,
 * scales, and moves the grid back so that its lower left corner stays put. Captions count towards
 * the height, so they should be there before the fit. The final rectangle goes to
 * Stage::deployBar.
 */
#include "battle/screen/bar_look.hpp"

#include "combat/view/hud_view.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/layout.hpp"
#include "engine/ui/layout_groups.hpp"
#include "figures/troops/troop_library.hpp"
#include "launch/option.hpp"
#include "screens/hero/hero_art.hpp"
#include "session/hero_injury.hpp"
#include "session/slice_client.hpp"
#include "sprites/skins/hero_slot.hpp"
#include "sprites/temp_art.hpp"
#include "stage/raid.hpp"

namespace Orvessa::Keepwright {

namespace BarDecoration {
namespace {

constexpr Color kFrameGold{0.95f, 0.72f, 0.25f, 0.9f};
constexpr Color kFrameInk{0.2f, 0.1f, 0.02f, 1};

/// A strip above a card's top edge.
struct Caption {
    const char* name = "";
    Color color = Kit::GOLD;
    float size = 0;
    float leastSize = 0;
    float height = 0;
    float overhang = 0;  ///< at each side

    // Spans the card's width plus the overhang: the hero's strip is 24 high and 12 wider than the
    // card.
    Placement Strip() const {
        return {.anchorMin = Anchor::kTopLeft,
                .offsetMin = {-overhang, 0},
                .offsetMax = {overhang, height}};
    }
};

constexpr Caption kHeroCaption{.name = "~ZARN_HeroLbl",
                               .color = kFrameInk,
                               .size = 15,
                               .leastSize = 10,
                               .height = 24,
                               .overhang = 6};
// DecorateBar also looks for this name, to tell which cards are done.
constexpr Caption kTroopCaption{.name = "~ZARN_TroopLbl", .size = 14, .leastSize = 8, .height = 22};

Handle<Label> AddCaption(Handle<Node> slot, std::string_view text, const Caption& caption) {
    const Handle<Label> label = Kit::Text(slot, caption.name, text, caption.size, caption.color,
                                          TextAlign::Center, caption.Strip(), Kit::kBold);
    // One line only: a long name shrinks towards leastSize instead of wrapping.
    label->SetWrap(false);
    label->SetAutoSize(caption.leastSize, caption.size);
    return label;
}

/// The portrait, or else the visual's first frame. A frame without pixels would only blank the
/// card.
void SetSlotIcon(UI_BattleUnit& slot, Ref<Sprite> portrait, std::string_view visual) {
    if (!portrait) {
        const Ref<FrameSet> standing = ZARN_TempArt::Load(visual, SpriteAction::kStand);
        // Without a usable frame the card keeps the icon that Initialize gave it.
        if (!standing || standing->frames.empty() || ZARN_TempArt::IsDriver(standing)) {
            return;
        }
        portrait = standing->frames.front();
    }
    slot._icon->sprite = portrait;
    slot._icon->keepAspect = true;
}

}  // namespace

// Call it once for a card: unlike DecorateBar, it does not look for the caption of an earlier
// call.
void DecorateHeroSlot(Handle<UI_BattleUnit> slot) {
    const auto& hero = ZARN_SliceClient::battleHero;
    const auto& state = ZARN_SliceClient::state;
    SetSlotIcon(*slot, state ? HeroArt::SectPicture(state->sectId, "BUST") : nullptr,
                hero ? hero->zarnVisual : "");
    // Reaches 6 past the button at the sides and below, and 26 above the card, which leaves 2 over
    // the caption's 24.
    const Handle<Image> frame =
        Kit::Panel(slot, "~ZARN_HeroFrame", "zarn_white",
                   {.offsetMin = {-6, DeployItem::kGap - 6}, .offsetMax = {6, 26}}, kFrameGold);
    AddRelief(frame, /*edge=*/0.5f);
    // Behind the button and the caption, whose dark ink is read against the gold.
    frame->GetNode()->SetAsFirstSibling();
    AddCaption(slot, "NHÂN VẬT", kHeroCaption);
    slot->GetNode()->Add<ZARN_HeroSlot>();
    ZARN_HeroInjuryUI::DecorateSlot(slot->_buttonSelect);
}

// May run again after cards were added, since a card with a caption is skipped.
void DecorateBar(const std::vector<Handle<UI_BattleUnit>>& slots) {
    for (const Handle<UI_BattleUnit>& slot : slots) {
        const std::string* visual = ZARN_TempArt::TROOP_VISUAL.Find(slot->id);
        if (!visual || slot->GetNode()->Find(kTroopCaption.name)) {
            continue;
        }
        // Without a kind there is no portrait, and SetSlotIcon turns to the visual's first frame.
        const std::string* kind = TroopLibrary::On() ? TroopLibrary::KIND.Find(slot->id) : nullptr;
        SetSlotIcon(*slot, kind ? HeroArt::RosterArt3D("TROOP", *kind + "_FULL") : nullptr,
                    *visual);
        // Gold alone is lost against grass and thatch.
        AddCaption(slot, ZARN_TempArt::TroopName(slot->id), kTroopCaption)->SetOutline(0.25f);
    }
}

}  // namespace BarDecoration

namespace {

/// Many cards stand in two rows.
constexpr OnUnlessZero MayUseTwoRows{"-zarnbar2row"};

void Move(Handle<Node> node, Vec2 pixels) {
    node->SetPosition(node->Position() + Vec3(pixels, 0));
}

}  // namespace

// Reads the placement and the row options before a fit can change them. The grid must already have
// its HorizontalLayout, which DeployBar adds in its constructor.
BarFit::BarFit(Handle<LayoutRect> grid)
    : grid_(grid),
      home_(grid->GetPlacement()),
      rowOptions_(grid->GetNode()->Get<HorizontalLayout>()->GetOptions()) {}

Steps BarFit::FitBarLater() {
    // The grid node outlives a battle's cards, and may still hold the two rows of the last one.
    OneRow();
    FitBar();  // before anybody sees the cards lie over the buttons
    co_await NextFrame();
    co_await NextFrame();
    FitBar();
    co_await Seconds(0.5f);
    FitBar();
}

void BarFit::FitBar() {
    const Handle<Node> grid = grid_;
    // Ext needs at least one active card.
    if (!grid->ActiveInHierarchy() || grid_->ActiveChildren().empty()) {
        return;
    }
    Restore();
    // The corner to keep, measured at scale 1 in the built place. A change of rows and a change of
    // scale can both shift it, hence a Move after each.
    const Vec2 anchor = Ext().Min();
    TwoRows();
    Move(grid, anchor - Ext().Min());
    const float rightBefore = Ext().Right();
    // On a screen 1920 wide the share gives 1123 pixels; the HUD's bars decide where they begin
    // further left.
    const float limit =
        std::min(kRightLimit * static_cast<float>(Screen::Width()), Combat::HudView::LeftOfBars());
    const float scale = FitScale(limit);
    grid->SetLocalScale(scale);
    Move(grid, anchor - Ext().Min());
    Publish();
    Log::Info("[ZARN] hang o quan co x{} ({} o, mep phai {} -> {} px / gioi han {})",
              Format::Number(scale, "0.00"), grid->ChildCount(), Format::Number(rightBefore, "0"),
              Format::Number(Ext().Right(), "0"), Format::Number(limit, "0"));
}

void BarFit::OneRow() {
    const Handle<Node> grid = grid_;
    if (const auto rows = grid->Get<GridLayout>()) {
        rows->DestroyNow();
        grid->Add<HorizontalLayout>(rowOptions_);
    }
}

void BarFit::Restore() {
    grid_->GetNode()->SetLocalScale(1);
    grid_->Place(home_);
    // The caller measures the cards right after this, so the layout cannot wait for the next
    // frame.
    Layout::RebuildNow();
}

void BarFit::TwoRows() {
    constexpr int kCardsForTwoRows = 9;
    const Handle<Node> grid = grid_;
    const std::vector<LayoutRect*> cards = grid_->ActiveChildren();
    // A GridLayout found here comes from an earlier fit of the same battle, and stays until
    // OneRow.
    if (grid->Get<GridLayout>() || Count(cards) < kCardsForTwoRows || !MayUseTwoRows()) {
        return;
    }
    // Taken before the row layout goes, as the size for each cell of the grid.
    const Vec2 cell = cards.front()->Size();
    grid->Get<HorizontalLayout>()->DestroyNow();
    grid->Add<GridLayout>(GridOptions{
        .cellSize = cell, .spacing = {4, 6}, .alignment = Anchor::kBottomLeft, .rows = 2});
    Layout::RebuildNow();
    Log::Info("[ZARN] hang o quan -> 2 hang: {} o, o {}x{}", cards.size(),
              Format::Number(cell.x, "0"), Format::Number(cell.y, "0"));
}

// The smaller of two scales. With a limit of 1123, cards from x 28 and 1400 wide, width allows
// 1095 / 1400 = 0.78. On a screen 1080 high, height allows 291.6 / 400 = 0.73 for cards 400 high,
// so 0.73 wins; at 600 high it would be 0.49, which is raised to 0.6.
float BarFit::FitScale(float limit) const {
    constexpr float kLeastScale = 0.5f;
    constexpr float kMostScale = 1.3f;
    constexpr float kLeastScaleForHeight = 0.6f;
    const Rect cards = Ext();
    const float byWidth =
        std::clamp((limit - cards.x) / std::max(cards.width, 1.0f), kLeastScale, kMostScale);
    const float height = std::max(Top(Inactive::Skip) - cards.y, 1.0f);
    const float byHeight = BAR_MAX_H * static_cast<float>(Screen::Height()) / height;
    return std::min(byWidth, std::max(byHeight, kLeastScaleForHeight));
}

void BarFit::Publish() const {
    const Rect cards = Ext();
    // Hidden labels count here but not in FitScale, so the published top also leaves room for
    // them.
    Stage::deployBar = {.BarTop = Top(Inactive::Include),
                        .BarL = cards.x,
                        .BarR = cards.Right(),
                        .BarSet = Time::FrameCount()};
}

// Only active cards count, and there must be one, for the box starts from the first.
Rect BarFit::Ext() const {
    const std::vector<LayoutRect*> cards = grid_->ActiveChildren();
    Rect box = cards.front()->WorldRect();
    for (const LayoutRect* card : cards) {
        box = box.Union(card->WorldRect());
    }
    return box;
}

float BarFit::Top(Inactive labels) const {
    float top = Ext().Top();
    for (const Handle<Label>& label : grid_->GetNode()->GetAllInTree<Label>(labels)) {
        top = std::max(top, label->GetRect()->WorldRect().Top());
    }
    return top;
}

}  // namespace Orvessa::Keepwright
