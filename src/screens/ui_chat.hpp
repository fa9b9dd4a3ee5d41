// The chat panel of the home screen.
#pragma once

#include "core/hook.hpp"
#include "screens/parts/lists.hpp"
#include "screens/ui_chat_item.hpp"
#include "session/events.hpp"

namespace Orvessa::Keepwright {

/// The widgets of the panel.
struct ChatWidgets {
    Handle<Node> _elements;
    Handle<LayoutRect> _panel;    ///< a strip of paper on the left edge; give it a width
    Handle<Button> _buttonClose;  ///< the veil beside the panel
    Handle<Button> cornerClose;
    Handle<Button> _buttonSend;
    Handle<Button> _buttonClan, _buttonGlobal;  ///< the channels' tabs, which are hidden
    Handle<InputField> _inputMessage;
    Rows<UI_ChatItem> clanChats, globalChats;  ///< oldest first
    Handle<Label> _globalLockText, zarnHeader, zarnNotice;
    Handle<Label> emptyNotice;  ///< while nobody of the clan has written anything
};

/// The panel slides in from the left, and asks for new messages while it is open. It has two
/// channels, but players see only the clan's. Its flag on the stage is `isShown`.
class UI_Chat : public Component, public ChatWidgets {
public:
    static inline Handle<UI_Chat> instanse;
    /// What became of the last attempt to send, for the autopilot.
    static inline std::string lastSendLog;
    /// Repairs a character that the platform garbled on its way to the input field.
    static inline Hook<char32_t(char32_t)> fixTypedCharacter{"screens.fixTypedCharacter"};

    static void Build(Handle<Node> canvas);

    explicit UI_Chat(ChatWidgets widgets) : ChatWidgets(std::move(widgets)) {}

    /// Open and usable: not while it slides.
    bool isActive() const { return _active; }
    bool isShown() const { return _elements->ActiveSelf(); }
    void Open();
    void Close();
    void Clan() { SwitchTo(Data::ChatType::clan); }
    void Global() { SwitchTo(Data::ChatType::global); }

    /// Asks for the messages after the newest one held.
    void Sync();
    void Send();
    void ChatSynced(const std::vector<Data::CharMessage>& messages);
    void ChatSendResponse(int result);
    void ReportResult(int result);

    bool _globalLock = true;  ///< nothing can be sent on the global channel
    Data::ChatType type = Data::ChatType::global;
    bool updating = false;  ///< the answer to `Sync` is awaited
    bool sending = false;   ///< the answer to `Send` is awaited

private:
    void OnCreated() override;
    void Update() override;

    Steps SlideTo(float target);
    Steps SlideIn();
    void TakeClan();
    Steps SlideOut();
    void SwitchTo(Data::ChatType channel);
    void ShowLines(std::optional<Data::ChatType> channel);
    void AllowWriting(bool allowed);
    bool IsLocked() const { return type == Data::ChatType::global && _globalLock; }
    Rows<UI_ChatItem>& LinesOf(Data::ChatType channel);

    /// What was sent last, as typed, until the server answers. After a lost connection it stands in
    /// the input again.
    static inline OfAccount<std::string> unanswered_;

    float sentAt_ = 0;  ///< in real seconds
    bool _active = false;
    bool _closing = false;
    float timer = 0;    ///< seconds since the last `Sync`
    float slidIn_ = 0;  ///< 0 closed, 1 open
    RunningSteps slide_;
    std::int64_t linesClanID_ = 0;  ///< the clan whose lines are held
};

}  // namespace Orvessa::Keepwright
