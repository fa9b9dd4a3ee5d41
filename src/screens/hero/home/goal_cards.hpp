// The cards of the home screen that tell the player what to do next.
#pragma once

#include "engine/scene/node.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"

namespace Orvessa::Keepwright {

/// What the player lacks for the next town hall. A tap on it selects what has to rise.
class ZARN_NextGoal : public Component {
public:
    static void Boot();

private:
    void Update() override;
    void Refresh();
    /// How much of the price is there. Nothing hides the bar: the card asks for something else.
    void ShowSaved(std::optional<float> share);
    void Build();
    void Hide();
    Steps SelectWanted();

    Handle<Node> cv;  ///< its canvas, made when first needed
    Handle<Image> track;
    Handle<Image> fill;
    Handle<Label> txt;
    float next = 0;    ///< unscaled time of the next refresh
    Int2 purse{0, 0};  ///< gold and provisions at the last one
    float pulse = 0;
    bool ready = false;                      ///< nothing forbids the upgrade
    std::optional<Data::BuildingID> wanted;  ///< which has to be upgraded first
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
