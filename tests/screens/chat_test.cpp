/*
 * Plays the chat panel against a server on which a second player talks too. A test signs in, lets
 * JoinWithFriend put both players into one clan, and opens the panel afterwards. What the friend
 * says reaches the panel's list through the server, while the last test hands its records to
 * ChatSynced directly. The panel is one shared instance, so its text, channel and pending message
 * carry over between steps.
 */
#include "data/player_text.hpp"
#include "net/client.hpp"
#include "screens/ui_chat.hpp"
#include "session/events.hpp"
#include "session/input_lock.hpp"
#include "tests/support/engine/widget_input.hpp"
#include "tests/support/screens/clan_screens_test.hpp"
#include "tests/support/server/clansman.hpp"

namespace Orvessa::Keepwright {
namespace {

class ChatPanel : public Testing::ClanScreensTest {
protected:
    static UI_Chat& Chat() { return *UI_Chat::instanse; }

    static void OpenChat() {
        Press("Button_Chat");
        PlayUntil([] { return Chat().isActive() && !Chat().updating; });
    }

    // Needs a signed-in player, because his account id goes into the clan. The friend's name
    // begins with a size tag, so a test can see whether tags are shown as letters.
    void JoinWithFriend() {
        friend_.emplace(*server, "<size=900>Lan");
        clan_ =
            ArrangeClan(*server, Testing::ClanForm("Sát Thát"), {friend_->Account(), Account().id});
        AwaitSync();
    }

    // Works after JoinWithFriend; before that there is neither a friend to speak nor a clan id.
    void FriendSays(std::string_view text) {
        friend_->Ask(RequestsID::SENDCHAT, Data::EncodeString(text), Data::ChatType::clan, clan_);
    }

    std::optional<Testing::Clansman> friend_;
    std::int64_t clan_ = 0;
};

TEST_F(ChatPanel, CarriesVietnameseBothWaysAndShowsTagsAsLetters) {
    SignIn();
    OpenChat();
    EXPECT_TRUE(Showing("~ZARN_ChatNotice") && !Chat()._inputMessage->interactable);
    PhotographBoth("chat_no_clan");
    Input::InjectKeyStroke(Key::Escape);
    RunFor(0.6f);
    EXPECT_FALSE(Chat().isShown() || Stage::IsOpen(Stage::Panel::Chat));

    JoinWithFriend();
    OpenChat();
    EXPECT_TRUE(Showing("EmptyNotice"));
    PhotographBoth("chat_empty");
    Type("  Chiến thắng, it's ok ");
    Input::InjectKeyStroke(Key::Enter);
    PlayUntil([] { return Chat().clanChats.size() == 1; });
    EXPECT_FALSE(Showing("EmptyNotice"));
    EXPECT_FALSE(Chat().clanChats.at(0)->_buttonOptions->IsActive()) << "nobody reports himself";
    EXPECT_EQ(Chat()._inputMessage->Text(), "");
    EXPECT_TRUE(Chat()._inputMessage->IsFocused());
    // The friend asks the server himself, so this checks what was stored, not what the panel
    // shows. The spaces typed around the text are gone; accents and apostrophe are intact.
    Packet heard = friend_->Ask(RequestsID::GETCHATS, Data::ChatType::clan, std::int64_t{0});
    EXPECT_EQ(Data::DecodeString(ReadRecord<std::vector<Data::CharMessage>>(heard).at(0).message),
              "Chiến thắng, it's ok");

    FriendSays(
        "<size=900>Tối nay giờ Tuất cả bang họp ở đình làng, nhớ mang theo quân và lương thảo.");
    PlayUntil([] { return Chat().clanChats.size() == 2; });
    const UI_ChatItem& line = *Chat().clanChats.at(1);
    EXPECT_EQ(Read(line._nameText), "<size=900>Lan");
    EXPECT_TRUE(Read(line._messageText).starts_with("<size=900>Tối nay"));
    Press("ButtonOptions");
    PhotographBoth("chat");
    ZARN_I18N::Set("en");
    RunFrames(2);
    EXPECT_EQ(Read(Chat().clanChats.at(0)->_messageText), "Chiến thắng, it's ok");

    Press("Choices/ButtonReport");
    EXPECT_TRUE(ShowsText("Report & block"));
    Answer();
    EXPECT_FALSE(line.IsActive());
    Await([] { return MessageBox::isActive(); });
    FriendSays("Còn đó không?");
    // A blocked sender's line still enters the list and counts towards its size; just its item is
    // hidden.
    PlayUntil([] { return Chat().clanChats.size() == 3; });
    EXPECT_FALSE(Chat().clanChats.at(2)->IsActive()) << "the sender stays blocked";
}

TEST_F(ChatPanel, SendsOneMessageAtATimeAndKeepsARefusedOne) {
    SignIn();
    JoinWithFriend();
    OpenChat();
    const auto send = [](const char* text) {
        Chat()._inputMessage->SetText(text);
        Chat().Send();
        return UI_Chat::lastSendLog;
    };
    EXPECT_EQ(send("  "), "rong -> khong gui");
    Chat().Global();
    EXPECT_EQ(send(" it's ok "), "gui 8 ky tu, kenh global");
    // The message before it is still unanswered, so this one is not sent. It stays in the input,
    // and the refusal that follows must not overwrite it.
    EXPECT_EQ(send("again"), "bo qua (dang gui / chat dong)");
    Await([] { return !Chat().sending; });
    EXPECT_EQ(UI_Chat::lastSendLog, "server tra 3 (KHONG luu)");
    EXPECT_EQ(Chat()._inputMessage->Text(), "again");
    EXPECT_FALSE(Chat()._buttonSend->interactable) << "that channel is locked";

    Chat().Clan();
    send("it's lost");
    Chat().Close();
    Chat().Open();
    EXPECT_TRUE(Chat().sending) << "a look elsewhere forgets nothing";

    SessionEvents::signedIn.Raise();  // as in a match that has lost its connection
    Chat()._inputMessage->SetText("");
    Chat().Open();
    EXPECT_EQ(Chat()._inputMessage->Text(), "it's lost");
    RunFor(0.6f);

    // No answer can come over a cut connection. Once kLostAfter has passed, the lost message must
    // no longer hold the button.
    Client::instance()->Disconnect(/*callEvent=*/false);
    send("never heard");
    RunFor(kLostAfter);
    Chat().Close();
    Chat().Open();
    RunFor(0.6f);
    EXPECT_TRUE(Chat()._buttonSend->interactable);
}

TEST_F(ChatPanel, KeepsTheNewestThirtyLinesOfThePresentClan) {
    SignIn();
    JoinWithFriend();
    OpenChat();
    // One message more than the list keeps, with ids 1 to 31. The last has a time that is no date,
    // and its line shows the account's present time instead.
    std::vector<Data::CharMessage> messages(31);
    for (int i = 0; i < Count(messages); ++i) {
        messages[i].id = i + 1;
        messages[i].type = Data::ChatType::clan;
        messages[i].name = Data::EncodeString("Yết Kiêu");
        messages[i].message = Data::EncodeString(fmt::format("Tin thứ {}", i + 1));
        messages[i].time = i < 30 ? "2026-03-09 07:05:00" : "yesterday";
    }
    // Two polls can be answered with the same line.
    Chat().ChatSynced({messages.front()});
    Chat().ChatSynced({messages.front()});
    EXPECT_EQ(Chat().clanChats.size(), 1);
    // Id 1 is already listed, so 30 lines join it; the oldest is dropped and ids 2 to 31 remain.
    Chat().ChatSynced(messages);
    EXPECT_EQ(Chat().clanChats.size(), 30);
    EXPECT_EQ(Chat().clanChats.at(0)->id(), 2);
    EXPECT_EQ(Chat().clanChats.at(0)->_timeText->Text(), "07:05 09/03");
    EXPECT_EQ(Chat().clanChats.at(29)->_timeText->Text(), Account().nowTime.Format("HH:mm dd/MM"));
    PhotographBoth("chat_full");

    const auto hear = [&](std::int64_t speaker) {
        Data::CharMessage next = messages.back();
        // The id must be new, or the line would be taken for a repeat. The first call yields 32.
        next.id = Chat().clanChats.at(29)->id() + 1;
        next.accountID = speaker;
        Chat().ChatSynced({next});
        RunFrames(2);
    };
    const Handle<ScrollView> list = Chat().clanChats.list;
    // The list is full, so each new line also removes the oldest one above the reader, and the row
    // he reads must hold its place all the same. Position 0 is the end of the list: his own line
    // takes him there, and later lines keep him there.
    list->SetPosition(kVertical, 0.5f);
    RunFrames(2);
    const Handle<Node> read = Chat().clanChats.at(15)->GetNode();
    const Vec2 place = Testing::CenterOf(read);
    hear(/*speaker=*/0);
    EXPECT_LT(Distance(Testing::CenterOf(read), place), 1) << "whoever reads older lines reads on";
    hear(Account().id);
    EXPECT_EQ(list->Position(kVertical), 0);
    hear(/*speaker=*/0);
    EXPECT_EQ(list->Position(kVertical), 0);

    Press("~ZARN_ChatClose");
    RunFor(0.6f);
    friend_->Ask(RequestsID::KICKMEMBER, Account().id);
    AwaitSync();
    OpenChat();
    EXPECT_TRUE(Chat().clanChats.empty());
}

}  // namespace
}  // namespace Orvessa::Keepwright
