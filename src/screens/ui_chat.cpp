/*
 * Builds the chat panel, slides it in and out, and exchanges messages with the server while it is
 * open. `Open` starts the slide, and at its end `TakeClan` shows the clan's lines and asks for
 * news; from then on `Update` repeats `Sync` at a fixed period. `ChatSynced` appends what is new
 * and drops the oldest lines, and `Send` bars further writing until `ChatSendResponse`, a new
 * sign-in or a time limit ends the wait. `_active` gates all of this: it is true between the end
 * of the slide in and the call of `Close`.
 */
#include "screens/ui_chat.hpp"

#include "core/lookup.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "data/constants.hpp"
#include "data/player_text.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/layout_groups.hpp"
#include "screens/clan/clan_rules.hpp"
#include "screens/parts/prompts.hpp"
#include "services/audio/sound_manager.hpp"
#include "session/answers/clan.hpp"
#include "session/events.hpp"
#include "session/input_lock.hpp"
#include "session/requests.hpp"
#include "stage/stage.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
using namespace Template;
namespace {

using Data::ChatType;

constexpr float PANEL_WIDTH = 0.5f;         ///< of the screen's
constexpr float transitionDuration = 0.5f;  ///< seconds

// The numbers are the server's answer codes, so their order matters: 1 saved, 2 banned, 3 clan
// only.
enum SendResult { kSaved = 1, kBanned, kClanOnly };

constexpr CodeNotice kReportNotices[] = {
    {1,
     "Report submited successfully. This case will be checked by us and if any violation is "
     "observed, the intended user will be dealt with.",
     "گزارش شما ثبت شد. این مورد توسط کارشناس ما بررسی میشود و در صورت مشاهده تخلف، با کاربر مورد "
     "نظر برخورد میگردد."},
    {2, "Your number of reports in the last 24 hours has reached it's limit.",
     "تعداد گزارش های شما در 24 ساعت گذشته به حد مجاز رسیده است."},
};

constexpr Color kHeaderInk{0.32f, 0.18f, 0.06f, 1.0f};
constexpr Color kNoticeInk{0.3f, 0.22f, 0.14f, 1.0f};
constexpr Color kSheet = Color::Hex(0xC4A878);
constexpr Color kHeaderSheet = Color::Hex(0xD9BF8C);
constexpr float kMargin = 44;
constexpr float kInputHeight = 84;
constexpr float kSendWidth = 170;
constexpr float kLineGap = 8;

/// Paper on the wood of the panel, for the dark inks.
void AddSheet(Handle<Node> panel, std::string name, const Placement& placement, Color color) {
    const auto sheet = AddWidget<Image>(panel, std::move(name), placement, Art("Clan/chat_slip"),
                                        ImageType::Sliced);
    sheet->color = color;
    AddRelief(sheet, /*edge=*/0.35f);
}

Handle<ScrollView> AddLines(Handle<Node> panel, std::string name) {
    // The list ends 44 + 84 + 30 = 158 above the panel's bottom edge, which clears the input row,
    // whose top is at 128.
    const Placement area{.offsetMin = {kMargin, kMargin + kInputHeight + 30},
                         .offsetMax = {-kMargin, -112}};
    const Handle<ScrollView> list = AddList(panel, std::move(name), area, {.spacing = kLineGap});
    // Rows take the height their text needs. `KeepNewest` therefore measures each line that it
    // removes and can't reckon with a fixed height.
    list->content->GetNode()->Get<VerticalLayout>()->Edit().controlHeight = true;
    return list;
}

Handle<Label> AddNotice(Handle<Node> panel, std::string name, std::string_view text) {
    const Placement middle{.anchorMin = {0, 0.4f},
                           .anchorMax = {1, 0.7f},
                           .offsetMin = {30, 0},
                           .offsetMax = {-30, 0}};
    const auto notice =
        Kit::Text(panel, std::move(name), text, 28, kNoticeInk, TextAlign::Center, middle);
    notice->GetNode()->SetActive(false);
    return notice;
}

void AddTop(Handle<Node> panel, ChatWidgets& chat) {
    const Placement header{.anchorMin = Anchor::kTopLeft,
                           .anchorMax = Anchor::kTopRight,
                           .offsetMin = {20, -74},
                           .offsetMax = {-20, -10}};
    AddSheet(panel, "HeaderSheet",
             {.anchorMin = Anchor::kTop,
              .anchorMax = Anchor::kTop,
              .offsetMin = {-210, -74},
              .offsetMax = {210, -12}},
             kHeaderSheet);
    chat.zarnHeader = Kit::Text(panel, "~ZARN_ChatHeader", "BANG HỘI", 34, kHeaderInk,
                                TextAlign::Center, header, Kit::kBold);
    chat._buttonClan = AddButton(panel, "ButtonClan", Edges{44, 28, 264, 90}, "Bang Hội");
    chat._buttonGlobal = AddButton(panel, "ButtonGlobal", Edges{276, 28, 496, 90}, "Thế giới");
    // Both tabs stay wired to their channels in `OnCreated`, though they are hidden here.
    chat._buttonClan->GetNode()->SetActive(false);
    chat._buttonGlobal->GetNode()->SetActive(false);
    chat.cornerClose = Kit::Btn(
        panel, "~ZARN_ChatClose", "X", 30,
        Placement::At(Anchor::kTopRight, {8, -8}, Vec2(56), Anchor::kTopLeft), Kit::kPrimary);
}

void AddWriting(Handle<Node> panel, ChatWidgets& chat) {
    // The right edge lies 44 + 170 + 12 = 226 inside the panel: margin, send button and a gap of
    // 12 between the two.
    const Placement field{.anchorMax = Anchor::kBottomRight,
                          .offsetMin = Vec2(kMargin),
                          .offsetMax = {-kMargin - kSendWidth - 12, kMargin + kInputHeight}};
    chat._inputMessage =
        AddInput(panel, "MessageInput", field, "Nhắn cho huynh đệ ...", Data::longestChatMessage);
    chat._buttonSend = AddButton(panel, "ButtonSend",
                                 Placement::At(Anchor::kBottomRight, {-kMargin, kMargin},
                                               {kSendWidth, kInputHeight}, Anchor::kBottomRight),
                                 "Gửi", {.primary = true});
}

/// What is left of the list moves up by the height of the lines that go, so whoever reads it is
/// moved along.
void KeepNewest(Rows<UI_ChatItem>& lines, int most) {
    const Handle<LayoutRect> content = lines.list->content;
    while (lines.size() > most) {
        const Handle<UI_ChatItem> oldest = lines.at(0);
        if (oldest->IsActive()) {  // a blocked sender's takes no room
            const float height = oldest->GetNode()->Get<LayoutRect>()->Height() + kLineGap;
            content->SetAnchoredPosition(content->AnchoredPosition() - Vec2(0.0f, height));
        }
        lines.Remove(oldest);
    }
}

bool ReadsNewest(const ScrollView& list) {
    constexpr float kNearEnd = 0.05f;
    return list.Position(kVertical) < kNearEnd;
}

/// `root` covers the whole canvas.
ChatWidgets BuildChatWidgets(Handle<Node> root) {
    ChatWidgets chat;
    chat._elements = AddRect(root, "Shown");
    ZARN_NoTheme::Mark(chat._elements);
    chat._buttonClose =
        Kit::Clickable(Kit::Veil(chat._elements, "Background", kBlack.WithAlpha(0.6f)), {});
    const Placement leftEdge{.anchorMax = Anchor::kTopLeft, .pivot = Anchor::kBottomLeft};
    chat._panel = AddPlate(chat._elements, "Panel", leftEdge, Plate::Wood)->GetRect();
    AddSheet(chat._panel, "Sheet",
             {.offsetMin = {kMargin - 14, kMargin + kInputHeight + 14},
              .offsetMax = {14 - kMargin, -92}},
             kSheet);
    chat.clanChats.list = AddLines(chat._panel, "ClanLines");
    chat.globalChats.list = AddLines(chat._panel, "GlobalLines");
    chat.zarnNotice =
        AddNotice(chat._panel, "~ZARN_ChatNotice",
                  "Bạn chưa vào bang hội.\nHãy vào một bang hội để trò chuyện cùng huynh đệ.");
    chat.emptyNotice = AddNotice(
        chat._panel, "EmptyNotice",
        "Chưa ai trong bang nhắn gì.\nTin bạn viết ở đây, mọi người trong bang đều đọc được.");
    chat._globalLockText = AddNotice(chat._panel, "GlobalLock", "Kênh thế giới đang khoá.");
    AddWriting(chat._panel, chat);
    AddTop(chat._panel, chat);
    chat._elements->SetActive(false);
    return chat;
}

}  // namespace

void UI_Chat::Build(Handle<Node> canvas) {
    const Handle<Node> root = AddRect(canvas, "Chat");
    root->Add<UI_Chat>(BuildChatWidgets(root));
}

void UI_Chat::OnCreated() {
    instanse = this;
    _elements->Add<Stage::Page>([this] { Close(); }, Stage::Panel::Chat);
    _buttonSend->clicked.Connect(this, &UI_Chat::Send);
    _buttonClose->clicked.Connect(this, &UI_Chat::Close);
    cornerClose->clicked.Connect(this, &UI_Chat::Close);
    _buttonClan->clicked.Connect(this, &UI_Chat::Clan);
    _buttonGlobal->clicked.Connect(this, &UI_Chat::Global);
    _inputMessage->endsOnEscape = false;  // one press closes the panel, as with its other closers
    _inputMessage->submitted.Connect(this, [this](const std::string&) { Send(); });
    // The hook is looked up for each typed character, so it may be filled after the panel is
    // built. While it is empty, characters pass unchanged.
    _inputMessage->SetFilter([](char32_t typed) {
        return fixTypedCharacter.IsFilled() ? fixTypedCharacter(typed) : typed;
    });
    // The channel of the answer is not needed, as each message names its own and `ChatSynced`
    // sorts by that.
    Answers::chatSynced.Connect(this,
                                [this](const auto& messages, ChatType) { ChatSynced(messages); });
    Answers::chatSendResponse.Connect(this, &UI_Chat::ChatSendResponse);
    Answers::chatReportResult.Connect(this, &UI_Chat::ReportResult);
    // The answer went with the last connection. A match gets its next one in the same scene.
    SessionEvents::signedIn.Connect(this, [this] { sending = false; });
    // The player's clan can change while the panel is open. Comparing with the clan whose lines
    // are held avoids starting over on each sync.
    SessionEvents::synced.Connect(this, [this] {
        if (_active && linesClanID_ != MyAccount().clanID) {
            TakeClan();
        }
    });
}

void UI_Chat::Open() {
    // An answer older than `kLostAfter` is given up. `AllowWriting` refuses as long as `sending`
    // is set, so a lost answer would otherwise keep the input shut.
    sending = sending && Time::Unscaled() - sentAt_ < kLostAfter;
    if (unanswered_ && !sending) {  // the connection was lost over it
        _inputMessage->SetText(*unanswered_);
        unanswered_.reset();
    }
    // `Open` may come in the middle of the slide out. Clearing the flag and stopping that slide
    // below keeps its end from hiding the panel; the new slide goes on from the current `slidIn_`.
    _closing = false;
    type = ChatType::clan;
    ShowLines(std::nullopt);
    zarnNotice->GetNode()->SetActive(false);  // he may have joined a clan since
    _buttonClan->interactable = false;
    _buttonGlobal->interactable = false;
    _globalLockText->GetNode()->SetActive(false);
    _elements->SetActive(true);
    // Measured at each opening, and before the slide starts, because `SlideTo` derives the
    // position from this width.
    _panel->SetWidth(_panel->ParentRect()->Width() * PANEL_WIDTH);
    slide_.Stop();
    slide_ = Run(SlideIn());
}

void UI_Chat::Close() {
    // A second press during the slide out does nothing: it would click again and start the slide
    // anew. `SlideOut` lifts the flag when it is done.
    if (_closing) {
        return;
    }
    _closing = true;
    // From here `Update` stops asking and `ChatSynced` ignores answers that are still under way.
    _active = false;
    SoundManager::Click();
    ShowLines(std::nullopt);
    AllowWriting(false);
    slide_.Stop();
    slide_ = Run(SlideOut());
}

// The target must be 0 or 1. `Clamp01` makes those two values exact, which is what ends the loop;
// a value in between could be stepped over for ever. A full slide takes half a second, and one
// turned round at 0.6 needs 0.3 seconds back to 0. With a width of 800, 0.25 puts the panel at
// -600.
Steps UI_Chat::SlideTo(float target) {
    while (slidIn_ != target) {
        const float step = Time::Delta() / transitionDuration;
        slidIn_ = Clamp01(slidIn_ + (target > slidIn_ ? step : -step));
        _panel->SetAnchoredPosition({(slidIn_ - 1) * _panel->Width(), 0});
        co_await NextFrame();
    }
}

Steps UI_Chat::SlideIn() {
    co_await SlideTo(1);
    // Set before `TakeClan`, whose request would otherwise be answered into a panel that ignores
    // it.
    _active = true;
    TakeClan();
}

/// Shows the channel of the player's clan, or why there is none.
void UI_Chat::TakeClan() {
    const bool inClan = IsInClan(MyAccount());
    // Stores the present clan and compares the former one with it. Lines of another clan are
    // thrown away, and with the list empty `Sync` asks from id 0 again.
    if (std::exchange(linesClanID_, MyAccount().clanID) != MyAccount().clanID) {
        clanChats.Clear();
    }
    zarnNotice->GetNode()->SetActive(!inClan);
    AllowWriting(inClan);
    ShowLines(inClan ? std::optional(ChatType::clan) : std::nullopt);
    if (inClan) {
        // Starts at the newest line, and asks at once without waiting for the period to pass.
        clanChats.list->SetPosition(kVertical, 0);
        Sync();
        _inputMessage->Focus();
    }
}

Steps UI_Chat::SlideOut() {
    co_await SlideTo(0);
    _elements->SetActive(false);
    _closing = false;
}

void UI_Chat::Update() {
    if (!_active) {
        return;
    }
    // The timer stops at the period. If an answer is still awaited by then, the next request goes
    // out in the first frame after it has come, so this loop never has two under way.
    if (timer < Data::chatSyncPeriod) {
        timer += Time::Delta();
    } else if (!updating) {
        Sync();
    }
}

void UI_Chat::SwitchTo(ChatType channel) {
    SoundManager::Click();
    type = channel;
    ShowLines(channel);
    // The tab of the channel on show can't be pressed again.
    _buttonClan->interactable = channel != ChatType::clan;
    _buttonGlobal->interactable = channel != ChatType::global;
    _globalLockText->GetNode()->SetActive(IsLocked());
    _buttonSend->interactable = !IsLocked();
    Sync();
}

// Without a channel both lists are hidden, since an empty optional equals neither value. The
// notice about an empty clan channel goes too, until `ChatSynced` has an answer to judge by.
void UI_Chat::ShowLines(std::optional<ChatType> channel) {
    clanChats.list->GetNode()->SetActive(channel == ChatType::clan);
    globalChats.list->GetNode()->SetActive(channel == ChatType::global);
    emptyNotice->GetNode()->SetActive(false);
}

void UI_Chat::AllowWriting(bool allowed) {
    // A message under way outweighs `allowed`, so callers must clear `sending` before they allow
    // writing again.
    const bool mayWrite = allowed && !sending;
    _inputMessage->interactable = mayWrite;
    _inputMessage->Parts().placeholder->GetNode()->SetActive(mayWrite);
    _buttonSend->interactable = mayWrite && !IsLocked();
}

Rows<UI_ChatItem>& UI_Chat::LinesOf(ChatType channel) {
    return channel == ChatType::clan ? clanChats : globalChats;
}

// Sends the id of the last line held, which is the newest, or 0 when there is none. Lines of
// blocked senders are hidden but still held, so they count here as well.
void UI_Chat::Sync() {
    timer = 0;
    updating = true;
    const Rows<UI_ChatItem>& lines = LinesOf(type);
    Requests::GetChats(type, lines.empty() ? 0 : lines.at(lines.size() - 1)->id());
}

void UI_Chat::ChatSynced(const std::vector<Data::CharMessage>& messages) {
    // `updating` stays set when an answer is dropped here. That does not stall the next opening,
    // because `TakeClan` calls `Sync` directly.
    if (!_active) {
        return;
    }
    const Handle<ScrollView> shown = LinesOf(type).list;
    // Decided before lines are added, as they change how far the list is scrolled. A message of
    // the player's own brings the list to its end even if he was reading older ones.
    const bool hasSpoken = Includes(messages, MyAccount().id, &Data::CharMessage::accountID);
    const bool followsNewest = hasSpoken || ReadsNewest(*shown);
    for (const Data::CharMessage& message : messages) {
        // This relies on ids that rise within a channel. With 120 as the newest line held, an
        // answer with 119, 120 and 121 adds 121 alone.
        Rows<UI_ChatItem>& lines = LinesOf(message.type);
        // Closed and opened again, the panel asks anew before the first answer is there.
        const bool isShown = !lines.empty() && lines.at(lines.size() - 1)->id() >= message.id;
        if (!isShown) {
            lines.Add()->Inirialize(message);
        }
    }
    // Trimmed after adding, so that of a batch larger than the limit the newest lines remain.
    KeepNewest(clanChats, Data::clanChatArchiveMaxMessages);
    KeepNewest(globalChats, Data::globalChatArchiveMaxMessages);
    if (!messages.empty() && followsNewest) {
        shown->SetPosition(kVertical, 0);
    }
    // Judged after the answer is taken in, so the notice does not flash up while the first
    // messages are still on their way.
    emptyNotice->GetNode()->SetActive(type == ChatType::clan && clanChats.empty() &&
                                      IsInClan(MyAccount()));
    updating = false;
}

void UI_Chat::Send() {
    // The button and the input's own submit both end here, so a second call before the answer is
    // turned away.
    if (sending || !_active) {
        lastSendLog = "bo qua (dang gui / chat dong)";
        return;
    }
    // The server halves the apostrophes again.
    const std::string text = Strings::Replace(Strings::Trim(_inputMessage->Text()), "'", "''");
    if (text.empty()) {
        lastSendLog = "rong -> khong gui";
        Toast("Gõ lời nhắn trước.");
        return;
    }
    lastSendLog = fmt::format("gui {} ky tu, kenh {}", Unicode::Length(text), Data::ToString(type));
    SoundManager::Click();
    sending = true;
    sentAt_ = Time::Unscaled();
    // Kept as typed, not as sent: put back into the input by `Open`, the doubled apostrophes would
    // be doubled again.
    unanswered_ = _inputMessage->Text();
    AllowWriting(false);
    Requests::SendChat(Data::EncodeString(text), type);
}

void UI_Chat::ChatSendResponse(int result) {
    // Any answer settles the message, so `Open` won't restore it. The input is emptied only when
    // it was saved; after a refusal the text stays there to be changed.
    unanswered_.reset();
    if (result == kSaved) {
        _inputMessage->SetText("");
    } else if (result == kBanned) {
        ShowNotice("You are banned from sending message.",
                   "دسترسی شما برای ارسال پیام مسدود شده است.");
    } else if (result == kClanOnly) {
        Toast("Chỉ trò chuyện trong kênh bang hội.");
    }
    // Must precede `AllowWriting`, which reads it.
    sending = false;
    lastSendLog =
        fmt::format("server tra {} ({})", result, result == kSaved ? "da luu" : "KHONG luu");
    AllowWriting(true);
    if (!_active) {
        return;
    }
    // Fetches the player's own message without waiting for the period. If a request is already
    // under way, the timer in `Update` brings it later.
    if (!updating) {
        Sync();
    }
    _inputMessage->Focus();
}

void UI_Chat::ReportResult(int result) {
    ShowNotice(kReportNotices, result);
}

}  // namespace Orvessa::Keepwright
