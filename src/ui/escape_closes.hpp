#pragma once

#include "engine/scene/component.hpp"

namespace Orvessa::Keepwright {

/// The Escape key, and a phone's back key, press the close button of the screen on top.
class EscapeCloses : public Component {
public:
    static void Boot();

    void Update() override;
};

}  // namespace Orvessa::Keepwright
