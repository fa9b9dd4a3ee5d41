// Talking to one's own team in a room: ready phrases, and short texts.
#pragma once

#include "engine/ui/input_field.hpp"
#include "engine/ui/label.hpp"
#include "net/wire/rooms/requests.hpp"
#include "realtime/chat/chat_feed.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

/// Rooms in the town's 3D scene have it.
class MpTeamChat : public MpLayer {
public:
    using MpLayer::MpLayer;

    /// The ready phrases, by the index that travels.
    static constexpr std::array<std::string_view, 6> QUICK = {
        "Cướp rương!", "Chặn người mang!", "Rút về!", "Cứu tôi!", "Theo tôi!", "Giữ kho!"};

    /// Shows it at once. Whoever speaks again too soon is not heard.
    void SendChat(const RoomChat& chat);
    void OnTeamChat(const RoomHeard& heard);

    float barUp = 230.0f;  ///< of its buttons, above the middle of the screen

private:
    void RefreshHud() override;
    MpButton ButtonAt(Vec2 point) override;
    bool TakesPress(const MpPointer& pointer) override;

    void BuildChat();
    void AddPhrases();
    void AddField();
    void OpenBar(bool open);
    void Submit();
    void ChatterForTrials();
    static std::string TextOf(const RoomChat& chat);

    MpChatFeed chatFeed{{}};
    Handle<Label> chatT;
    Handle<LayoutRect> chatBar;
    Handle<InputField> chatField;
    float chatNext = 0.0f;  ///< the unscaled time from which he is heard again
};

}  // namespace Orvessa::Keepwright
