// Dresses a troop as the general: an aura, a nameplate, and the general's figure for its own.
#pragma once

#include "engine/math/color.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

class ZARN_HeroMark : public Component {
public:
    void Setup(Color color, std::string_view generalName);

private:
    void LateUpdate() override;

    void HideOwnSprites() const;
    void AddAura(Color color);
    void AddNameplate(Color color, std::string_view generalName);
    void AddFigure() const;

    Handle<Node> aura_;
    Handle<Node> plate_;
    float age_ = 0;
};

}  // namespace Orvessa::Keepwright
