/*
 * Fells the trees of the town and plants stored ones again. The hook for a selected tree and the
 * button in the settings row open a card, whose buttons send orders through ChopTree and
 * PlantTree. Answers arrive in OnTrees, which keeps them in `trees`, takes a felled tree off the
 * grid and refreshes card and row. Build discards the canvas and makes a new one for each step,
 * while `mode`, `treeId`, `plantItem` and `cell` carry the choice across. InstallTrees connects
 * the answers and ZarnTreeUI::Install the town's hooks, so both have to run first.
 */
#include "features/shop/trees.hpp"

#include "base/home/ui_main.hpp"
#include "base/hooks.hpp"
#include "base/ui_building_options.hpp"
#include "combat/view/widgets.hpp"
#include "data/constants.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "features/page_parts.hpp"
#include "features/shop/closed_alpha.hpp"
#include "screens/ui_settings.hpp"
#include "session/order_once.hpp"
#include "session/player.hpp"
#include "stage/canvas_order.hpp"
#include "stage/stage.hpp"
#include "ui/escape_key.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace ZarnClosedAlpha {
namespace {

// Set only when SendOnce has taken the order, and read only after an agreed felling. A refusal
// leaves the id here until the next order overwrites it.
OfAccount<std::int64_t> lastChop;  ///< the building whose felling waits for its answer

void RemoveFelledTree() {
    if (!lastChop || !UI_Main::instanse || !UI_Main::instanse->_grid) {
        return;
    }
    std::erase_if(UI_Main::instanse->_grid->buildings, [](const Handle<Building>& building) {
        // An empty handle in the list counts as not felled and stays where it is.
        const bool felled = building && building->databaseID == *lastChop;
        if (felled) {
            // The node is destroyed while the list still holds the handle that leads to it.
            building->GetNode()->Destroy();
        }
        return felled;
    });
    // The predicate above reads lastChop for each building, so it may be cleared only after the
    // whole pass.
    lastChop.reset();
}

void OnTrees(int operation, ZarnTreeState answer) {
    answer.message = WithoutTick(answer.message);
    // `answer` is moved away here, so everything below reads the kept state instead.
    trees.Keep(std::move(answer));
    const ZarnTreeState& state = *trees.state;
    // An answer without a result only brings new data: it frees no lock, shows no toast and asks
    // for no sync.
    if (state.hasResult) {
        ZARN_SliceClient::lock.Answered({RequestsID::TREE});
        Log::Info("[ZARN_TREE] op {} -> {} | {} | kho {}", operation, state.ok ? "OK" : "TU CHOI",
                  state.message, state.items.size());
        Toast(state.message);
        // A refused felling leaves the building standing and shows just the message.
        if (state.ok && operation == static_cast<int>(TreeOperation::Chop)) {
            RemoveFelledTree();
        }
        if (state.ok) {
            Player::RushSync();
        }
    }
    ZarnTreeUI::Refresh();
}

}  // namespace

void AskTrees() {
    // The zero id is spelled with 64 bits, like the ids that the two orders below pass in the same
    // place.
    trees.Send(TreeOperation::State, std::int64_t{0}, 0, 0);
}

void ChopTree(std::int64_t building) {
    // If SendOnce declines, lastChop must keep the building of the earlier order, whose answer may
    // still come.
    if (SendOnce(RequestsID::TREE, TreeOperation::Chop, building, 0, 0)) {
        lastChop = building;
    }
}

void PlantTree(std::int64_t storedTree, Int2 cell) {
    // The cell is the corner with the lowest x and y: a tree at (4, 7) covers x 4 to 5 and y 7 to
    // 8.
    SendOnce(RequestsID::TREE, TreeOperation::Plant, storedTree, cell.x, cell.y);
}

void InstallTrees() {
    trees.Listen(OnTrees);
}

}  // namespace ZarnClosedAlpha

namespace {

using enum TextAlign;

constexpr Color INK{0.93f, 0.88f, 0.78f, 1};
constexpr Color DIM{0.72f, 0.66f, 0.56f, 1};
constexpr Color kCard{0.1f, 0.075f, 0.055f, 0.94f};
constexpr Color kTaken{1, 0.55f, 0.5f, 1};
// Both buttons are 210 wide with 40 between them, which puts the middle of the pair at x = 960,
// that of the card from 660 to 1260.
constexpr Edges kAction{730, 858, 940, 904};
constexpr Edges kCancel{980, 858, 1190, 904};
// Without a partner the button itself is centred: 855 and 1065 lie equally far from 960.
constexpr Edges kOnlyCancel{855, 858, 1065, 904};

/// The options of a selected tree stand in the middle of the bottom, and the events to their right.
constexpr Vec2 kBesideOptions{-406, -27};

constexpr int kTreeCells = 2;  ///< a side of its footprint
/// Before the server has said.
constexpr int kUsualReward = 5;

const std::vector<ZarnLandscapeItem>& StoredTrees() {
    // Lives as long as the program, because the function returns a reference even when no answer
    // has come yet.
    static const std::vector<ZarnLandscapeItem> kNone;
    const auto& state = ZarnClosedAlpha::trees.state;
    return state ? state->items : kNone;
}

void AddTitle(Handle<Node> root, std::string_view text, float size) {
    Kit::Txt(root, "T", text, size, Kit::GOLD, Center, {660, 746, 1260, 788}, Kit::kBold);
}

void AddCancel(Handle<Node> root, const Edges& place) {
    Kit::Button4(root, "Cancel", "HỦY", 24, place, Kit::kNormal, ZarnTreeUI::Close);
}

/// The card lies over most screens, so it is hidden while one is open. Escape puts it away.
class CardKeeper : public Component {
    void LateUpdate() override {
        // Hiding leaves `mode` alone, so the card comes back as it was when the covering screen
        // closes.
        GetNode()->Get<Canvas>()->SetEnabled(!Stage::IsHomeCovered());
        // Close discards the canvas that carries this component, so nothing may follow it here.
        if (EscapeKey::IsFree() || ZarnTreeUI::IsOvertaken()) {
            ZarnTreeUI::Close();
        }
    }
};

}  // namespace

void ZarnTreeUI::Install() {
    BaseHooks::showTreeCard.Fill(ShowFor);
    BaseHooks::hideTreeCard.Fill(HideSelect);
    BaseHooks::claimsGroundTap.Fill(TakeTap);
    // The card and its ring belong to the home view, so leaving that view also ends a planting
    // that was not confirmed.
    Stage::viewChanged.Connect([](Stage::View view, bool shown) {
        if (view == Stage::View::Home && !shown) {
            Close();
        }
    });
}

void ZarnTreeUI::ShowFor(Handle<Building> tree) {
    // An id of 0 is turned away, since the order to chop names the tree by this id alone.
    if (tree && tree->databaseID != 0) {
        mode = Mode::Selected;
        treeId = tree->databaseID;
        Build();
    }
}

void ZarnTreeUI::HideSelect() {
    if (mode == Mode::Selected) {
        Close();
    }
}

void ZarnTreeUI::StartPlant() {
    if (StoredTrees().empty()) {
        Toast("Kho cảnh quan trống — chặt cây trong căn cứ để cất vào kho.");
        return;
    }
    if (UI_Settings::instanse) {
        UI_Settings::instanse->Close();
    }
    // IsOvertaken is true while a building is selected, so a selection left over would make
    // CardKeeper close the new card in its next LateUpdate.
    if (Building::selectedInstanse) {
        Building::selectedInstanse->Deselected();
    }
    plantItem = StoredTrees().front().id;
    mode = Mode::ChoosingCell;
    Build();
}

bool ZarnTreeUI::IsOvertaken() {
    // The card of a selected tree is exempt, because there the tree itself is the selected
    // building.
    return IsPlanting() && (Building::selectedInstanse || Building::buildInstanse);
}

void ZarnTreeUI::Close() {
    mode = Mode::Closed;
    FullPage::Discard(cv);
    // The ring is a node of its own outside the canvas, so discarding the canvas does not remove
    // it.
    if (ring) {
        ring->Destroy();
    }
    ring = {};
}

void ZarnTreeUI::Refresh() {
    // With the last stored tree gone there is nothing left to plant. The card of a selected tree
    // does not depend on the store and stays.
    if (IsPlanting() && StoredTrees().empty()) {
        Close();
    }
    ZarnTreeSettingsRow::Refresh();
}

void ZarnTreeUI::TestPlant(Int2 where) {
    if (!StoredTrees().empty()) {
        ZarnClosedAlpha::PlantTree(StoredTrees().front().id, where);
    }
}

bool ZarnTreeUI::TakeTap(Int2 tapped) {
    // False hands the tap back to the town. While planting, even a tap outside the grid returns
    // true, so that it selects nothing.
    if (!IsPlanting()) {
        return false;
    }
    // The last corner from which the whole footprint still fits: on a grid of 40 cells it would be
    // 38, covering 38 and 39.
    constexpr int kLast = Data::gridSize - kTreeCells;
    if (tapped.x < 0 || tapped.y < 0 || tapped.x > kLast || tapped.y > kLast) {
        Toast("Chỗ này ở ngoài căn cứ — chạm ô khác.");
        return true;
    }
    cell = tapped;
    mode = Mode::ConfirmingCell;
    Build();
    return true;
}

void ZarnTreeUI::Build() {
    // Close resets the mode, so the one to be shown is saved before and put back after.
    const Mode shown = mode;
    Close();
    mode = shown;
    cv = Kit::MakeCanvas("~ZARN_TreeCv", CanvasOrder::kTreeCard);
    ZARN_NoTheme::Mark(cv);
    cv->GetNode()->Add<CardKeeper>();
    const Vec2 shift = mode == Mode::Selected ? kBesideOptions : Vec2(0);
    const Handle<Node> root = AddRect(cv, "Root", Centered(kReferenceSize, shift))->GetNode();
    Kit::Box(root, "Card", "zarn_white", {660, 736, 1260, 914}, kCard)->catchesPointer = true;
    Kit::Box(root, "Edge", "zarn_white", {660, 736, 1260, 741}, Kit::GOLD_D);
    if (mode == Mode::Selected) {
        BuildSelected(root);
    } else {
        BuildPlanting(root);
    }
}

void ZarnTreeUI::BuildSelected(Handle<Node> root) {
    const auto& state = ZarnClosedAlpha::trees.state;
    AddTitle(root, "CÂY RỪNG", 30);
    Kit::Txt(root, "N", "Giữ lại để trang trí hoặc chặt để dọn đất.", 20, INK, Center,
             {670, 790, 1250, 822});
    Kit::Txt(root, "N2",
             fmt::format("Cây gốc: chặt lần đầu +{} Kim. Cây cất vào kho, trồng lại được.",
                         state ? state->rewardKim : kUsualReward),
             16, DIM, Center, {670, 822, 1250, 848});
    Kit::Button4(root, "Chop", "CHẶT", 26, kAction, Kit::kPrimary, Chop);
    AddCancel(root, kCancel);
}

void ZarnTreeUI::BuildPlanting(Handle<Node> root) {
    constexpr Edges kNote{670, 796, 1250, 836};
    // No cell has been tapped yet, so there is neither a ring nor a button to plant, and Cancel
    // stands alone.
    if (mode != Mode::ConfirmingCell) {
        AddTitle(root, "TRỒNG CÂY CẢNH", 30);
        Kit::Txt(root, "N", "Chạm vào một ô trống trong căn cứ (cây chiếm 2×2 ô).", 20, INK, Center,
                 kNote);
        AddCancel(root, kOnlyCancel);
        return;
    }
    const bool isFree =
        UI_Main::instanse && UI_Main::instanse->_grid &&
        UI_Main::instanse->_grid->CanPlaceBuilding(cell.x, cell.y, kTreeCells, kTreeCells);
    MarkCell(isFree);
    AddTitle(root, fmt::format("TRỒNG CÂY TẠI Ô ({}, {})?", cell.x, cell.y), 28);
    Kit::Txt(root, "N",
             isFree ? "Chạm ô khác để đổi chỗ." : "Ô này đã có công trình hoặc cây — chạm ô khác.",
             20, isFree ? INK : kTaken, Center, kNote);
    // On a taken cell the button stays visible but dead. A tap on another cell builds the card
    // anew and checks again.
    Kit::Button4(root, "Plant", "TRỒNG", 26, kAction, Kit::kPrimary, Plant)->interactable = isFree;
    AddCancel(root, kCancel);
}

void ZarnTreeUI::MarkCell(bool isFree) {
    constexpr float kWidth = 2.2f;
    constexpr Color kFree{0.45f, 1, 0.55f, 0.9f};
    constexpr int kOverBuildings = 28000;
    ring = Node::Create("~ZARN_TreeRing");
    ring->SetPosition(
        UI_Main::instanse->_grid->GetCenterPosition(cell.x, cell.y, kTreeCells, kTreeCells));
    // Half as high as wide, 2.2 by 1.1, so that the circle looks as if it lay flat on the ground.
    ring->SetLocalScale({kWidth, kWidth / 2, 1});
    const auto picture = ring->Add<SpriteRenderer>(Combat::SoftRing());
    picture->color = isFree ? kFree : kTaken;
    picture->sortingOrder = kOverBuildings;
}

void ZarnTreeUI::Chop() {
    ZarnClosedAlpha::ChopTree(treeId);
    // With the mode already Closed, a HideSelect that the deselection may cause finds nothing to
    // do. The tree stays in the town until OnTrees hears that the felling was agreed.
    Close();
    if (Building::selectedInstanse) {
        Building::selectedInstanse->Deselected();
    }
    if (UI_BuildingOptions::instanse) {
        UI_BuildingOptions::instanse->SetStatus(false);
    }
}

void ZarnTreeUI::Plant() {
    ZarnClosedAlpha::PlantTree(plantItem, cell);
    Close();
}

namespace ZarnTreeSettingsRow {
namespace {

constexpr const char* kName = "~ZARN_TreeRow";
constexpr Color kInk{0.27f, 0.17f, 0.08f, 1};
constexpr float kRise = 1.47f;  ///< in heights of the button below

Handle<Label> label;

/// As far above the button as its own anchoring asks for.
void PlaceAbove(LayoutRect& row, const LayoutRect& button) {
    // Takes over the whole placement first, so that only the shift upwards remains to be done.
    row.Place(button.GetPlacement());
    const Vec2 span = button.AnchorMax() - button.AnchorMin();
    // Anchors that span an area give the height as a fraction of the parent: from 0.2 to 0.3 the
    // span is 0.1, the shift 0.147, and the row reaches from 0.347 to 0.447.
    if (LengthSquared(span) > 1e-10f) {
        const Vec2 up{0, kRise * span.y};
        row.SetAnchors(button.AnchorMin() + up, button.AnchorMax() + up);
    } else {
        // Anchors that meet in a point have no span to measure by, so the shift comes from the
        // real height: 88.2 for a button 60 high.
        row.SetAnchoredPosition(button.AnchoredPosition() + Vec2(0, kRise * button.Height()));
    }
}

}  // namespace

void Ensure(Handle<LayoutRect> musicButton) {
    if (!musicButton) {
        return;
    }
    // Asked at each call, even when the row exists, so that the count is renewed whenever the
    // settings call this.
    ZarnClosedAlpha::AskTrees();
    const Handle<LayoutRect> parent = musicButton->ParentRect();
    if (parent && !parent->GetNode()->Find(kName)) {
        const Handle<LayoutRect> row = AddRect(parent->GetNode(), kName);
        ZARN_NoTheme::Mark(row->GetNode());
        PlaceAbove(*row, *musicButton);
        label = Kit::Text(row->GetNode(), "Label", "Cây cảnh: …", 24, kInk, TextAlign::Left,
                          Fractions({0, 0}, {0.56f, 1}), Kit::kBold);
        label->SetAutoSize(12, 24);
        Kit::Btn(row->GetNode(), "Plant", "TRỒNG", 22, Fractions({0.58f, 0.08f}, {1, 0.92f}),
                 Kit::kPrimary, ZarnTreeUI::StartPlant);
    }
    // Shows what is known by now, 0 before the first answer. The reply to AskTrees renews it later
    // through OnTrees.
    Refresh();
}

void Refresh() {
    // Answers also arrive when the row has never been built, and then there is no label to write
    // to.
    if (label) {
        const auto& state = ZarnClosedAlpha::trees.state;
        label->SetText(fmt::format("Cây cảnh: {}", state ? state->items.size() : 0));
    }
}

}  // namespace ZarnTreeSettingsRow
}  // namespace Orvessa::Keepwright
