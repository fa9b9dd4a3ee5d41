// What the training, brewing and research screens share: their frame, the queue, and the card that
// stands for one kind of troop or spell.
#pragma once

#include "base/home/price.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {

/// A backdrop with a title and a close button, over the whole screen.
struct ArmyFrame {
    Handle<Node> root;
    Handle<Node> elements;
    Handle<Button> close;
};
/// Born hidden.
ArmyFrame AddArmyFrame(Handle<Node> canvas, std::string name, std::string_view title,
                       Stage::Panel panel);

struct CardGridOptions {
    int cards = 0;
    int rows = 2;
    float aspect = 0.9f;  ///< a card's width over its height
    float top = 0.56f;    ///< the share of the screen's height, from below, that the grid takes
};
/// Gives the parent of the cards. They are centred, or scroll sideways when they do not fit.
Handle<Node> AddCardGrid(Handle<Node> elements, const CardGridOptions& options);

/// The row of what is being made, with the housing line below it.
struct QueueStrip {
    Handle<LayoutRect> grid;  ///< the parent of the tiles; it scales about its left end
    Handle<Label> housingText;
    float tileSide = 1;

    template <class Tile>
    Handle<Tile> AddTile(std::string name) const {
        const Handle<Node> node = AddRect(grid, std::move(name), Centered(Vec2(tileSide)));
        return node->Add<Tile>();
    }
};
QueueStrip AddQueueStrip(Handle<Node> elements);

/// One thing in a queue: a portrait, a progress bar and a cancel button.
class QueueTile : public Component {
public:
    /// A tap on the cancel button.
    virtual void Remove() = 0;

    Handle<Image> _icon;
    Handle<Image> _bar;
    Handle<Button> _buttonRemove;

protected:
    void OnCreated() override;
};

inline constexpr Color kShortOfResources{1, 0, 0, 1};

/// From the top: a title, a portrait between a corner note and the info button, a line, and a cost.
class ArmyCard : public Component {
public:
    /// A tap on the card.
    virtual void Clicked() = 0;
    /// A tap on its info button.
    virtual void Info() = 0;

    Handle<Button> _button;
    Handle<Button> _buttonInfo;
    Handle<Image> _icon;
    Handle<Label> _titleText;
    Handle<Image> _resourceIcon;
    Handle<Label> _resourceText;

protected:
    /// The plate, the title, the portrait and the info button.
    void AddFace();
    /// Gives the well behind the cost.
    Handle<Image> AddCost(Handle<Node> parent);
    static Handle<Label> AddCornerNote(Handle<Node> parent, std::string name);
    static Handle<Label> AddLine(Handle<Node> parent, std::string name, std::string_view text = "");
    /// For a line. `ShowLineIcon` moves the line beside it, or back to the middle of the card.
    static Handle<Image> AddLineIcon(Handle<Node> parent, std::string name, const char* icon);
    static void ShowLineIcon(Handle<Image> icon, Handle<Label> line, bool shown);
    /// A text in the place of the cost.
    static Handle<Label> AddFootnote(Handle<Node> parent, std::string name, std::string_view text);
    static Handle<Label> AddCountdown(Handle<Node> parent, std::string name);

    /// Without a portrait, the card keeps the one that it has.
    void ShowKind(std::string_view title, const Ref<Sprite>& portrait);
    /// In red when the player has too little of the currency shown.
    ShownCost ShowCost(const Price& price);
    /// "12.000+5.000v": a price in both goods, for beside the icon of provisions.
    static std::string BothGoods(std::string_view provisions, std::string_view gold);
};

/// A card of something that is made and then kept in housing.
class StockCard : public ArmyCard {
public:
    int haveCount() const { return count; }
    /// What the ready ones of its kind take up.
    int housing() const { return _housingUnit * count; }

    Handle<Label> _countText;
    Handle<Label> _housingText;

protected:
    void OnCreated() override;

    /// Counts the ready ones among the player's units or spells.
    template <class Records, class Kind>
    void CountReady(const Records& records, Kind kind) {
        count = static_cast<int>(std::ranges::count_if(
            records, [kind](const auto& record) { return record.id == kind && record.ready; }));
        _countText->SetText("x" + std::to_string(count));
    }

    Handle<Image> housingIcon_;
    Handle<Image> costWell_;
    int _housingUnit = 1;

private:
    int count = 0;
};

}  // namespace Orvessa::Keepwright
