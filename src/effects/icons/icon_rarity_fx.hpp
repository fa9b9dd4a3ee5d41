// The frame that shows an item's rarity.
#pragma once

#include <string_view>

#include "effects/icons/cell_parts.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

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

}  // namespace Orvessa::Keepwright
