// A developer's captions for scenes that show off the numbers.
#pragma once

#include <string>
#include <vector>

#include "engine/math/vectors.hpp"
#include "engine/scene/component.hpp"

namespace Orvessa::Keepwright {

/// While one exists, it draws the title bar and labels the points.
class ZARN_DfCaption : public Component {
public:
    struct Item {
        Vec3 at;
        std::string text;
    };

    static inline std::vector<Item> Items;
    static inline std::string Title;  ///< empty: no bar

private:
    void LateUpdate() override;
};

}  // namespace Orvessa::Keepwright
