/*
 * Dresses the cards of the deploy bar with a portrait, a backing and a name. The hero's card takes
 * its data from the session's client, while troop cards are looked up by kind in the art tables.
 * Both paths share the same icon and caption helpers. Troop cards can be passed in repeatedly,
 * because finished ones are recognised by their caption.
 */
#include "battle/presentation/bar_decoration.hpp"

#include "figures/troops/troop_library.hpp"
#include "screens/hero/battle/hero_injury.hpp"
#include "screens/hero/hero_art.hpp"
#include "session/slice_client.hpp"
#include "sprites/skins/hero_slot.hpp"
#include "sprites/temp_art.hpp"

namespace Orvessa::Keepwright::BarDecoration {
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

    // The strip is as high as the caption and sticks out by the overhang on both sides, so an
    // overhang of 6 makes it 12 wider than the card.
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
// This name is also the mark by which DecorateBar knows a finished card, so both uses must stay
// the same.
constexpr Caption kTroopCaption{.name = "~ZARN_TroopLbl", .size = 14, .leastSize = 8, .height = 22};

void AddCaption(Handle<Node> slot, std::string_view text, const Caption& caption) {
    const Handle<Label> label = Kit::Text(slot, caption.name, text, caption.size, caption.color,
                                          TextAlign::Center, caption.Strip(), Kit::kBold);
    // The name stays on one line and shrinks to fit, for troops from 14 down to 8 at the least.
    label->SetWrap(false);
    label->SetAutoSize(caption.leastSize, caption.size);
}

/// The portrait, or else the visual's first frame. A frame without pixels would only blank the
/// card.
void SetSlotIcon(UI_BattleUnit& slot, Ref<Sprite> portrait, std::string_view visual) {
    if (!portrait) {
        const Ref<FrameSet> standing = ZARN_TempArt::Load(visual, SpriteAction::kStand);
        // Leaves the card's present icon in place when the visual has no usable frame.
        if (!standing || standing->frames.empty() || ZARN_TempArt::IsDriver(standing)) {
            return;
        }
        portrait = standing->frames.front();
    }
    slot._icon->sprite = portrait;
    slot._icon->keepAspect = true;
}

}  // namespace

void DecorateHeroSlot(Handle<UI_BattleUnit> slot) {
    const auto& hero = ZARN_SliceClient::battleHero;
    const auto& state = ZARN_SliceClient::state;
    // Without a session state there is no sect to picture, and the hero's visual is tried instead.
    SetSlotIcon(*slot, state ? HeroArt::SectPicture(state->sectId, "BUST") : nullptr,
                hero ? hero->zarnVisual : "");
    // The upper edge lies at 26, so the frame reaches 2 beyond the caption's height of 24.
    const Handle<Node> frame =
        Kit::Panel(slot, "~ZARN_HeroFrame", "zarn_white",
                   {.offsetMin = {-6, DeployItem::kGap - 6}, .offsetMax = {6, 26}}, kFrameGold);
    // Moved to the front of the children so that it is drawn behind the icon and the caption.
    frame->SetAsFirstSibling();
    AddCaption(slot, "NHÂN VẬT", kHeroCaption);
    slot->GetNode()->Add<ZARN_HeroSlot>();
    ZARN_HeroInjuryUI::DecorateSlot(slot);
}

void DecorateBar(const std::vector<Handle<UI_BattleUnit>>& slots) {
    for (const Handle<UI_BattleUnit>& slot : slots) {
        const std::string* visual = ZARN_TempArt::TROOP_VISUAL.Find(slot->id);
        // A second panel and label would pile up on the card if this were left out.
        if (!visual || slot->GetNode()->Find(kTroopCaption.name)) {
            continue;
        }
        // The roster portrait is asked for only while the troop library is on; otherwise the
        // visual's first frame serves.
        const std::string* kind = TroopLibrary::On() ? TroopLibrary::KIND.Find(slot->id) : nullptr;
        SetSlotIcon(*slot, kind ? HeroArt::RosterArt3D("TROOP", *kind + "_FULL") : nullptr,
                    *visual);
        // Gold alone is lost against grass and thatch.
        Kit::Panel(slot, "~ZARN_TroopPlate", "zarn_white", kTroopCaption.Strip(), Kit::WOOD);
        // Added after the plate, so that the text is drawn over it.
        AddCaption(slot, ZARN_TempArt::TroopName(slot->id), kTroopCaption);
    }
}

}  // namespace Orvessa::Keepwright::BarDecoration
