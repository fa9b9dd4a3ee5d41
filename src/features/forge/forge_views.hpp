// What the forge's screen is made of. It holds nothing: all of it is drawn from `ZARN_Forge`.
#pragma once

#include "data/hero_item.hpp"
#include "engine/render/assets/sprite.hpp"
#include "engine/ui/pointer_handlers.hpp"
#include "features/forge/forge.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

/// The pictures of the forge and of what goes into it. Null where there is none.
namespace ForgeIcons {

/// The charm.
Ref<Sprite> HoPhuIcon();
/// The furnace.
Ref<Sprite> LoIcon();
/// A forge stone of level 1 to 10.
Ref<Sprite> StoneIcon(int level);
/// A wash stone of tier 1 to 5.
Ref<Sprite> TayIcon(int tier);

/// The picture of anything that the forge's bag holds.
Ref<Sprite> IconOf(const ZarnItem& item);

}  // namespace ForgeIcons

/// A tile of the bag. It is dragged as a ghost of its picture, or tapped.
class ZARN_Forge::Drag : public Component,
                         public PressHandler,
                         public DragHandler,
                         public ClickHandler {
public:
    explicit Drag(std::int64_t item) : itemId(item) {}

    const std::int64_t itemId;

private:
    void OnPointerDown(const PointerEvent& event) override;
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    void OnClick(const PointerEvent& event) override;

    bool dragged = false;  ///< the press in hand has dragged, and so is no tap
};

/// A place that takes tiles. It gives its number to `Put`.
class ZARN_Forge::Slot : public Component, public DropHandler {
public:
    explicit Slot(int number) : index(number) {}

    void OnDrop(const PointerEvent& event) override;

private:
    int index;
};

namespace ForgeViews {

void BuildScreen(Handle<Node> canvas);

// The work area and card of each mode.
void BuildEnhance(Handle<Node> root);
void BuildMerge(Handle<Node> root);
void BuildTay(Handle<Node> root);

// ---- The places to drop things on

/// The numbers of the slots that are not one of the six for stones.
enum SlotNumber { kItemSlot = -1, kCharmSlot = 9, kMergeInput = 20, kMergeOutput, kWashSlot = 30 };

struct SlotLook {
    std::string name;
    int index = 0;
    float left = 0;
    float top = 0;
    float side = 0;
    Ref<Sprite> icon{};
    std::string label{};
    Color edge = Kit::GOLD_D;
};
/// A square that takes tiles. Make it `Clickable` for what a tap does.
Handle<Image> SlotBox(Handle<Node> root, const SlotLook& look);

/// The slot of the item in the forge. A tap takes it out.
void AddItemSlot(Handle<Node> root, float top);

// ---- The card at the right: what an order costs, and how likely it goes well

/// The empty card.
void AddCard(Handle<Node> root);
/// What to do while nothing is in the forge.
void AddHelp(Handle<Node> root, std::string_view text);
/// The heading of an item.
void AddItemName(Handle<Node> root, const ZarnItem& item);

/// A line or more of text on the card, from its top left.
Handle<Label> AddLine(Handle<Node> root, std::string name, std::string_view text, float size,
                      Color color, const Edges& edges);
/// A centred line or more.
void AddCentred(Handle<Node> root, std::string name, std::string_view text, float size, Color color,
                const Edges& edges);
/// A large rate in percent, and what it is the rate of.
struct BigRate {
    const char* name = "";
    int percent = 0;
    Color color;
    float top = 0;
    std::string meaning;
};
void AddRate(Handle<Node> root, const BigRate& rate);

/// The button that gives the order. It shows "…" while an order waits for its answer.
void AddMainButton(Handle<Node> root, const char* label, float size, bool ready, Action order);

}  // namespace ForgeViews
}  // namespace Orvessa::Keepwright
