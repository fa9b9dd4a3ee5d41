// The cards of the home screen that tell the player what to do next.
#pragma once

#include "engine/scene/node.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"

namespace Orvessa::Keepwright {

/// What the player lacks for the next town hall. A tap on it selects the town hall.
class ZARN_NextGoal : public Component {
public:
    static void Boot();

private:
    void OnCreated() override;
    void Update() override;
    void Refresh();
    void Build();
    void Hide();
    void SelectTownHall();

    Handle<Node> cv;  ///< its canvas, made when first needed
    Handle<Image> fill;
    Handle<Label> txt;
    float next = 0;  ///< unscaled time of the next refresh
    float pulse = 0;
    bool ready = false;  ///< nothing forbids the upgrade
};

/// Sends a new hero to the tower's first floor. It shows at home until the server reports the quest
/// done.
class ZARN_NewbieQuest : public Component {
public:
    static void Boot();

private:
    void OnCreated() override;
    void Update() override;
    void Build(int kills);

    Handle<Node> cv;  ///< its canvas, made when first needed
    float pulse = 0;  ///< seconds shown
};

}  // namespace Orvessa::Keepwright
