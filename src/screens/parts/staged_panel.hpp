// What the pages over the town have in common.
#pragma once

#include "engine/ui/controls.hpp"

namespace Orvessa::Keepwright {

/// A page that is built hidden with the scene.
class StagedPanel : public Component {
public:
    bool isActive() const { return _active; }

    Handle<Node> _elements;
    Handle<Button> _closeButton;

protected:
    void Show(bool shown) {
        _active = shown;
        _elements->SetActive(shown);
    }

    /// Over every other screen of its canvas.
    void ShowInFront() {
        GetNode()->SetAsLastSibling();
        Show(true);
    }

private:
    bool _active = false;
};

}  // namespace Orvessa::Keepwright
