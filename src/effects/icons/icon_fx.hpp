// What an item's cell shows of its rarity and its upgrades.
#pragma once

#include <string_view>

#include "effects/icons/cell_parts.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

/// The frame that shows an item's rarity.
class ZARN_IconRarityFx : public Component {
public:
    static constexpr OnUnlessZero Enabled{"-zarniconfx"};
    /// Adds it as a child of the cell. Empty for a common item.
    static Handle<ZARN_IconRarityFx> Attach(Handle<Node> cell, std::string_view rarity);
    /// 1 to 4, and 0 for a common item.
    static int Level(std::string_view rarity);
    static Color ColorOf(std::string_view rarity);

private:
    void Build(int level);
    void Update() override;

    int level_ = 0;
    CellParts::Phase phase_;
    Handle<Image> glow_;
    CellParts::Images edges_;
    CellParts::Images comets_;
};

/// The burning cell of an item at +12 or more, and the way to every upgrade's decoration.
/// Decorations are siblings of the cell. The fire comes right after it, so an icon that is a later
/// sibling stands in front of the flames; its rim, like the glow, lies over all that is there.
class ZARN_IconPlusFire : public Component {
public:
    static constexpr int MIN_PLUS = 12;

    /// The upgrade that all gear shows, whatever it has.
    static constexpr IntegerOption ForcedPlus{"-zarnplusforce"};

    /// A glow from +7, and the fire from `MIN_PLUS`.
    static void Attach(Handle<Node> cell, int plus, std::string_view rarity);
    /// The fire alone.
    static Handle<ZARN_IconPlusFire> Attach(Handle<Node> cell, int plus);
    /// Empty when their sheet is missing.
    static const std::vector<Ref<Sprite>>& Frames();

private:
    struct Flame {
        Handle<Image> image;
        float x = 0;     ///< across the cell, 0..1
        float hMul = 0;  ///< its height, as a share of the cell's shorter side
        float off = 0;   ///< its first frame
        float spd = 0;   ///< frames a second
    };

    void Build();
    void Update() override;
    void OnDestroyed() override { Orvessa::Destroy(Handle<Node>(edgeTop_)); }
    void Smoulder(float time) const;
    void MoveFlames(float time, float side) const;
    void MoveEmbers(float time, Vec2 cell) const;

    CellParts::Phase phase_;
    Handle<Image> bg_;
    Handle<Image> glow_;
    Handle<Image> heat_;
    std::vector<Flame> flames_;
    CellParts::Images embers_;
    CellParts::Images edges_;
    Handle<Image> edgeTop_;
};

}  // namespace Orvessa::Keepwright
