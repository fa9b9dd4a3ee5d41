/*
 * Carries an item from a bag tile to the forge by pointer, and draws the squares that receive it.
 * A press clears the tile's `dragged` mark, a drag sets it and shows a ghost, and a click counts
 * as a tap only while the mark is clear. Taps and drops both end in `Put`, a tap with -1 and a
 * drop with the number of the slot.
 */
#include "features/forge/forge_slots.hpp"

#include "features/forge/forge_icons.hpp"
#include "features/parts/full_page.hpp"
#include "screens/hero/hero_words.hpp"
#include "screens/hero/panel_parts.hpp"

namespace Orvessa::Keepwright {

void ZARN_Forge::Drag::OnPointerDown(const PointerEvent& /*event*/) {
    dragged = false;
}

void ZARN_Forge::Drag::OnBeginDrag(const PointerEvent& event) {
    constexpr Vec2 kGhostSize{110, 110};
    dragged = true;
    const Handle<Image> icon = GetNode()->Find<Image>("Ic");
    ghost = Kit::Raw(cv, "Ghost", (icon ? icon : GetNode()->Get<Image>())->sprite,
                     Centered(kGhostSize));
    // Puts the ghost under the pointer at once; otherwise it would wait at its starting place for
    // the next move.
    OnDrag(event);
}

void ZARN_Forge::Drag::OnDrag(const PointerEvent& event) {
    if (ghost) {
        ghost->GetNode()->SetPosition(Vec3(event.position, 0));
    }
}

void ZARN_Forge::Drag::OnEndDrag(const PointerEvent& /*event*/) {
    if (ghost) {
        ghost->GetNode()->Destroy();
    }
}

void ZARN_Forge::Drag::OnClick(const PointerEvent& /*event*/) {
    if (!dragged) {
        Put(itemId, -1);
    }
}

void ZARN_Forge::Slot::OnDrop(const PointerEvent& event) {
    // What is dropped may be nothing or no bag tile; both give an empty handle and the drop is
    // ignored.
    if (const Handle<Drag> tile = event.dragged ? event.dragged->Get<Drag>() : Handle<Drag>()) {
        Put(tile->itemId, index);
    }
}

namespace ForgeViews {
namespace {

constexpr Color SLOT{0.12f, 0.09f, 0.06f, 0.92f};
constexpr float kEdge = 4;

}  // namespace

Handle<Image> SlotBox(Handle<Node> root, const SlotLook& look) {
    const Edges place = Edges::Sized(look.left, look.top, look.side, look.side);
    const float end = look.side - 6;
    // A box 4 larger on each side, added before the slot so that a rim shows around it: a side of
    // 180 gets an edge of 188.
    HeroParts::AddBox(root, look.name + "E", place.Inset(-kEdge, -kEdge), look.edge);
    const Handle<Image> box = HeroParts::AddBox(root, look.name, place, SLOT);
    box->catchesPointer = true;
    box->GetNode()->Add<ZARN_Forge::Slot>(look.index);
    if (look.icon) {
        Kit::Pic(box, "Ic", look.icon, {6, 6, end, end});
    }
    if (!look.label.empty()) {
        const float size = look.side > 120 ? 26 : 22;
        const Handle<Label> label =
            Kit::Txt(box, "L", look.label, size, kWhite,
                     look.icon ? TextAlign::BottomRight : TextAlign::Center,
                     {4, look.icon ? look.side - 36 : 0, end, look.side - 2}, Kit::kBold);
        label->SetOutline(0.25f, kBlack);
    }
    return box;
}

void AddItemSlot(Handle<Node> root, float top) {
    const ZarnItem* item = ZARN_Forge::staging.Selected();
    SlotLook look{.name = "SEq", .index = kItemSlot, .left = 910, .top = top, .side = 180};
    if (item == nullptr) {
        look.label = "Kéo trang bị\nvào đây";
        SlotBox(root, look);
        return;
    }
    look.icon = ForgeIcons::IconOf(*item);
    look.label = item->plus > 0 ? fmt::format("+{}", item->plus) : "";
    look.edge = Items::RarityColor(item->rarity);
    // Only a filled slot gets a tap, as there is nothing to take out of an empty one.
    Kit::Clickable(SlotBox(root, look), [] { ZARN_Forge::Change(&ForgeStaging::TakeOutItem); });
}

}  // namespace ForgeViews
}  // namespace Orvessa::Keepwright
