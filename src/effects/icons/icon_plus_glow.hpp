// The halo of an item that is upgraded to +7 to +11.
#pragma once

#include "effects/icons/cell_parts.hpp"

namespace Orvessa::Keepwright {

class ZARN_IconPlusGlow : public Component {
public:
    /// Tier 1 is a halo, 2 adds a frame, and 3 running specks.
    void Build(int tier, Color color);

private:
    void Update() override;

    int tier_ = 1;
    Color color_;
    CellParts::Phase phase_;
    Handle<Image> halo_;
    CellParts::Images edges_;
    CellParts::Images comets_;
};

}  // namespace Orvessa::Keepwright
