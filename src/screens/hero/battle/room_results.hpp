// What a battle in a real-time room ends with: the big picture of a win, a draw or a loss, and the
// rewards.
#pragma once

#include <deque>
#include <optional>
#include <string>

#include "engine/scene/node.hpp"
#include "engine/ui/image.hpp"

namespace Orvessa::Keepwright {

/// Tells the rewards of rooms. Shows its messages one at a time, and none over a running room. What
/// the player has not read when his session ends, he finds in the next one.
class ZARN_RewardNotice : public Component {
public:
    static inline Handle<ZARN_RewardNotice> I;

    static void Push(std::string message);

private:
    void OnCreated() override;
    void Update() override;
    void Show(std::string_view message);
    void Hide();
    /// The player has read the message on show.
    void Close();

    Handle<Node> cv;            ///< its canvas, active while a message shows
    std::deque<std::string> q;  ///< the messages that nobody has read, that on show first
    bool awaitsTown_ = false;   ///< since the last session has ended
};

/// The big picture of the result. It pops in and breathes until it is hidden, or the room client is
/// gone.
class ZARN_ResultBanner : public Component {
public:
    static inline Handle<ZARN_ResultBanner> I;

    /// Above 0 a win, 0 a draw, below 0 a loss. It may be called in every frame.
    static void Show(int result);
    static void Hide();

private:
    void OnCreated() override;
    void Update() override;
    void Pose();

    Handle<RawImage> img;
    std::optional<int> shown;  ///< the result on show
    float t0 = 0;              ///< unscaled time at which it appeared
};

}  // namespace Orvessa::Keepwright
