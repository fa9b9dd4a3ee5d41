#pragma once

#include "engine/scene/component.hpp"

namespace Orvessa::Keepwright {

/// Covers the screen on a first run, until the player has picked a language.
class LanguageChooser : public Component {
private:
    void OnCreated() override;
    void Build();
};

}  // namespace Orvessa::Keepwright
