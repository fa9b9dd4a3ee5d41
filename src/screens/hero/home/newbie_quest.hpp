// The card that sends a new hero to the tower's first floor.
#pragma once

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// It shows at home until the server reports the quest done.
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
