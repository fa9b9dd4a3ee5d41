// The card that shows what the player lacks for the next town hall.
#pragma once

#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"

namespace Orvessa::Keepwright {

/// A tap on it selects the town hall.
class ZARN_NextGoal : public Component {
public:
    static void Boot();

private:
    void Update() override;
    void Refresh();
    void Build();
    void Hide();
    Steps SelectTownHall();

    Handle<Node> cv;  ///< its canvas, made when first needed
    Handle<Image> fill;
    Handle<Label> txt;
    float next = 0;  ///< unscaled time of the next refresh
    float pulse = 0;
    bool ready = false;  ///< nothing forbids the upgrade
};

}  // namespace Orvessa::Keepwright
