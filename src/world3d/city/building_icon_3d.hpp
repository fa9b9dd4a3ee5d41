// Pictures of buildings that show the same model as the 3D town does.
#pragma once

#include "data/kinds.hpp"
#include "engine/render/assets/sprite.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

class ZARN_BuildingIcon3D {
public:
    static constexpr int PX = 256;
    static constexpr int LAYER = 31;

    /// Buildings' icons are pictures of their models.
    static constexpr OnUnlessZero On{"-zarnicon3d"};
    /// Painted, or else rendered, once for each kind and stage. Null for a kind without a model.
    static Ref<Sprite> Icon(Data::BuildingID kind, int level);

private:
    /// The picture of that stage, or of the nearest below it.
    static Ref<Sprite> Painted(const std::string& stage);
    static Ref<Sprite> Render(Data::BuildingID kind, int level, const std::string& stage);
};

}  // namespace Orvessa::Keepwright
