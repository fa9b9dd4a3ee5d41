// Talking to one's own team in a room: ready phrases, and short texts.
#pragma once

#include <deque>
#include <span>
#include <string>
#include <string_view>

#include "engine/ui/input_field.hpp"
#include "engine/ui/label.hpp"
#include "net/wire/rooms/requests.hpp"
#include "realtime/layer.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

/// The last lines of a team's chat, each for a while.
class MpChatFeed {
public:
    struct Rules {
        float seconds = 7.0f;  ///< that a line stays
        int most = 5;          ///< lines at once
    };
    explicit MpChatFeed(const Rules& rules) : rules_(rules) {}

    /// An empty message adds nothing. Times are in seconds of any clock.
    void AddChat(std::string_view who, std::string_view message, float now);
    /// Forgets what is over, and gives the rest as a rich text, the newest line last.
    std::string TextAt(float now);

private:
    struct Line {
        float until = 0.0f;
        std::string text;
    };

    Rules rules_;
    std::deque<Line> lines_;
};

/// The box in which a player writes to the own team.
struct ChatFieldLook {
    std::string name;
    std::string_view hint;  ///< while it is empty
    Placement placement;
    float size = 20;
    float hintSize = 20;
    Vec2 margin{10, 4};
    Color color{0.05f, 0.04f, 0.03f, 0.92f};
};

/// `submit` is called by Enter.
Handle<InputField> AddChatField(Handle<Node> parent, const ChatFieldLook& look, Action submit);

/// The chat itself. Rooms in the town's 3D scene have it. A mode may show it in a panel of its own.
class MpTeamChat : public MpLayer {
public:
    using MpLayer::MpLayer;

    /// The ready phrases, by the index that travels.
    static constexpr std::array<std::string_view, 6> QUICK = {
        "Cướp rương!", "Chặn người mang!", "Rút về!", "Cứu tôi!", "Theo tôi!", "Giữ kho!"};

    /// Shows it at once. False where nobody hears it: too soon after the last line, or while the
    /// link is down.
    bool SendChat(const RoomChat& chat);
    /// Sends what a field holds, and empties it. False where it has to wait.
    bool SendTyped(InputField& field);
    void OnTeamChat(const RoomHeard& heard);
    /// Of the button that opens it, on the HUD; empty where there is none.
    Rect ButtonBox() const;

    /// The phrases of the room; both ends have the same.
    std::span<const std::string_view> ChatQuick = QUICK;
    MpChatFeed chatFeed{{}};
    bool modeShowsChat = false;  ///< the panel is the mode's

    float barUp = 230.0f;  ///< of its buttons, above the middle of the screen

private:
    void RefreshHud() override;
    bool TakesPress(const MpPointer& pointer) override;

    void BuildChat();
    void AddPhrases();
    void AddInput();
    void OpenBar(bool open);
    void Submit();
    void ChatterForTrials();
    std::string TextOf(const RoomChat& chat) const;

    Handle<Label> chatT;
    Handle<LayoutRect> chatBar;
    Handle<Button> toggle_;
    Handle<InputField> chatField;
    float chatNext = 0.0f;  ///< the unscaled time from which he is heard again
};

}  // namespace Orvessa::Keepwright
