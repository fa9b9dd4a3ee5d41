// What every panel over the town has in common.
#pragma once

#include "engine/ui/controls.hpp"
#include "stage/stage.hpp"

namespace Orvessa::Keepwright {

/// A screen that is built hidden with the scene, and keeps its flag on the stage true to the facts.
class StagedPanel : public Component {
public:
    bool isActive() const { return _active; }

    Handle<Node> _elements;
    Handle<Button> _closeButton;

protected:
    explicit StagedPanel(Stage::Panel panel) : panel_(panel) {}

    void Show(bool shown) {
        _active = shown;
        _elements->SetActive(shown);
        Stage::SetOpen(panel_, shown);
    }

    /// Over every other screen of its canvas.
    void ShowInFront() {
        GetNode()->SetAsLastSibling();
        Show(true);
    }

private:
    void OnDestroyed() override { Stage::SetOpen(panel_, false); }

    Stage::Panel panel_;
    bool _active = false;
};

}  // namespace Orvessa::Keepwright
