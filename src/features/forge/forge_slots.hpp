// The forge's places to drop things on, and the tiles that are dropped there.
#pragma once

#include "engine/ui/pointer_handlers.hpp"
#include "features/forge/forge.hpp"

namespace Orvessa::Keepwright {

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

}  // namespace ForgeViews
}  // namespace Orvessa::Keepwright
