// The rewards of battles in real-time rooms.
#pragma once

#include <deque>
#include <string>

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// Shows its messages one at a time, and none over a running room.
class ZARN_RewardNotice : public Component {
public:
    static inline Handle<ZARN_RewardNotice> I;

    static void Push(std::string message);
    void Show(std::string_view message);

private:
    void Update() override;
    void Forget();

    Handle<Node> cv;            ///< its canvas, active while a message shows
    std::deque<std::string> q;  ///< the messages that wait
};

}  // namespace Orvessa::Keepwright
