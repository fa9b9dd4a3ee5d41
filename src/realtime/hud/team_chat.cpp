/*
 * Keeps a team's chat on the HUD: a feed of short-lived lines, and a bar with ready phrases and a
 * text field. Both kinds of input end in SendChat, which sends a line and, if that succeeds, adds
 * it to the feed; what others say arrives through OnTeamChat. RefreshHud builds the bar when it is
 * first needed and then redraws the feed from TextAt. The chat takes its times from the unscaled
 * clock, because the feed compares them with each other.
 */
#include "realtime/hud/team_chat.hpp"

#include "combat/view/widgets.hpp"
#include "core/numbers.hpp"
#include "core/random.hpp"
#include "core/strings.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/time.hpp"
#include "engine/text/rich_text.hpp"
#include "engine/ui/widget_effects.hpp"
#include "launch/device.hpp"
#include "realtime/entities/entity.hpp"
#include "realtime/hud/room_hud.hpp"
#include "realtime/mp_lab.hpp"
#include "services/language/i18n.hpp"
#include "services/language/i18n_runner.hpp"
#include "stage/page.hpp"

namespace Orvessa::Keepwright {
void MpChatFeed::AddChat(std::string_view who, std::string_view message, float now) {
    if (message.empty()) {
        return;
    }
    lines_.push_back(
        {.until = now + rules_.seconds,
         .text = "<color=#8FD3FF>" + Literal(who) + ":</color> " + Literal(message) + "\n"});
    // The oldest line stands in front. With the default of five, a sixth line pushes out the first
    // at once, even if its time is not over.
    while (Count(lines_) > rules_.most) {
        lines_.pop_front();
    }
}

std::string MpChatFeed::TextAt(float now) {
    std::string text;
    // A line added at 10 with the default of 7 seconds is still given at 17 and gone after that.
    std::erase_if(lines_, [now](const Line& line) { return line.until < now; });
    for (const Line& line : lines_) {
        text += line.text;
    }
    return text;
}

Handle<InputField> AddChatField(Handle<Node> parent, const ChatFieldLook& look, Action submit) {
    constexpr int kLongestText = 60;
    const auto box = AddWidget<Image>(parent, look.name, look.placement, look.color);
    AddRelief(box, /*edge=*/0.4f);
    box->GetNode()->Add<Outline>(Kit::GOLD_D, Vec2(1, -1));
    const Handle<LayoutRect> area =
        AddRect(box, "Area", Placement::Inset(look.margin.x, look.margin.y));
    const TextFormat format{.size = look.size, .align = TextAlign::Left};
    const auto hint = AddWidget<Label>(area, "ph", {}, look.hint,
                                       TextFormat{.size = look.hintSize, .align = TextAlign::Left},
                                       Color{0.7f, 0.65f, 0.55f});
    const auto field = box->GetNode()->Add<InputField>();
    field->Attach({.viewport = area,
                   .text = AddWidget<Label>(area, "tx", {}, "", format),
                   .placeholder = hint});
    field->SetCharacterLimit(kLongestText);
    // The signal hands over the text, but submit takes none: whoever passes it in has to read the
    // field himself.
    field->submitted.Connect(field.Get(),
                             [submit = std::move(submit)](const std::string&) { submit(); });
    return field;
}

// ---- Speaking and hearing

std::string MpTeamChat::TextOf(const RoomChat& chat) const {
    // The index may come from another player's message, so it is checked against the phrases
    // before it is used. Anything that fails the test falls back to chat.text.
    const bool isPhrase = chat.kind == MpCodes::CHAT_PHRASE && InRange(chat.phrase, ChatQuick);
    return isPhrase ? ZARN_I18N::T(ChatQuick[chat.phrase]) : chat.text;
}

bool MpTeamChat::SendChat(const RoomChat& chat) {
    constexpr float kPause = 0.8f;  // seconds
    const float now = Time::Unscaled();
    // Say comes last because it does the sending, after the pause and TellsOfSilence have let the
    // line through. On false neither chatNext nor the feed changes, so the caller may try the same
    // line again.
    if (now < chatNext || lab.link.TellsOfSilence() || !lab.link.Say(RequestsID::TCHAT, chat)) {
        return false;
    }
    // After a line at 10.0 the next one can go out from 10.8.
    chatNext = now + kPause;
    chatFeed.AddChat(ZARN_I18N::T("Bạn"), TextOf(chat), now);
    return true;
}

void MpTeamChat::OnTeamChat(const RoomHeard& heard) {
    constexpr float kBubbleSeconds = 3.0f;
    if (heard.sender == lab.link.myEnt) {
        return;  // it was shown when it was sent
    }
    const float now = Time::Unscaled();
    const std::string text = TextOf(heard.chat);
    Ent* speaker = lab.entities.Find(heard.sender);
    // Without an entity there is no name to show and nothing to carry the bubble, so only the feed
    // gets the line.
    if (speaker == nullptr) {
        chatFeed.AddChat(ZARN_I18N::T("Đồng đội"), text, now);
        return;
    }
    chatFeed.AddChat(
        speaker->name.empty() ? ZARN_I18N::T(SectViName(speaker->sect)) : speaker->name, text, now);
    speaker->bubble = text;
    speaker->bubbleT = now + kBubbleSeconds;
}

// ---- The bar

void MpTeamChat::BuildChat() {
    const Handle<LayoutRect> safe = lab.Find<MpHud>()->safe;
    chatT = Kit::Text(safe, "chatFeed", "", 22, kWhite, TextAlign::BottomLeft,
                      {.anchorMin = Anchor::kLeft,
                       .anchorMax = Anchor::kLeft,
                       .offsetMin = {24, -90},
                       .offsetMax = {620, 50}});
    chatT->SetOutline(0.2f, kBlack.WithAlpha(220.0f / 255));
    chatT->GetNode()->Add<Untranslated>();  // it holds what players wrote

    chatBar = AddRect(safe, "chatBar", Placement::At(Anchor::kLeft, {}, {700, 60}, Anchor::kLeft));
    toggle_ = Kit::Btn(chatBar, "chatToggle", "NÓI", 20,
                       Placement::At(Anchor::kLeft, {}, {90, 60}, Anchor::kLeft), Kit::kPrimary,
                       [this] { OpenBar(!chatField->GetNode()->ActiveSelf()); });
    AddPhrases();
    AddInput();
    // Has to follow AddPhrases and AddInput: OpenBar reaches only the children that exist by then,
    // and it reads toggle_.
    OpenBar(false);
}

void MpTeamChat::AddPhrases() {
    constexpr int kColumns = 3;
    constexpr Vec2 kFirst{100, 0};
    constexpr Vec2 kGap{200, -70};
    constexpr Vec2 kSize{190, 60};
    // Three to a row: i = 4 is column 1 of row 1 and lands at {300, -70}. Six phrases fill the
    // rows at 0 and -70, above the text field at -140. The buttons are made once, so a mode with
    // its own ChatQuick has to set it before the bar is built.
    for (int i = 0; i < Count(ChatQuick); ++i) {
        const Vec2 place = kFirst + kGap * Vec2(i % kColumns, i / kColumns);
        Kit::Btn(chatBar, fmt::format("q{}", i), ChatQuick[i], 17,
                 Placement::At(Anchor::kLeft, place, kSize, Anchor::kLeft), Kit::kNormal,
                 [this, i] {
                     // A phrase that did not go out leaves the bar open for another try.
                     if (SendChat({.kind = MpCodes::CHAT_PHRASE, .phrase = i})) {
                         OpenBar(false);
                     }
                 });
    }
}

void MpTeamChat::AddInput() {
    constexpr float kRow = -140;
    chatField = AddChatField(
        chatBar,
        {.name = "chatInput",
         .hint = "Gõ cho đồng đội…",
         .placement = Placement::At(Anchor::kLeft, {100, kRow}, {490, 60}, Anchor::kLeft),
         .size = 22},
        [this] { Submit(); });
    Kit::Btn(chatBar, "send", "GỬI", 18,
             Placement::At(Anchor::kLeft, {600, kRow}, {90, 60}, Anchor::kLeft), Kit::kPrimary,
             [this] { Submit(); });
    chatField->GetNode()->Add<Stage::Page>([this] { OpenBar(false); }, Stage::Panel::Aside);
}

void MpTeamChat::Submit() {
    if (SendTyped(*chatField)) {
        OpenBar(false);
    }
}

/// What nobody would hear waits in the field.
bool MpTeamChat::SendTyped(InputField& field) {
    const std::string text(Strings::Trim(field.Text()));
    // Blank text skips SendChat and counts as done, so Submit simply closes the bar.
    const bool isDone = text.empty() || SendChat({.kind = MpCodes::CHAT_TEXT, .text = text});
    if (isDone) {
        field.SetText("");
    }
    return isDone;
}

void MpTeamChat::OpenBar(bool open) {
    for (const Handle<Node>& child : chatBar->GetNode()->Children()) {
        // The toggle stays in both states; without it a closed bar could not be opened again.
        child->SetActive(open || child == toggle_->GetNode());
    }
}

Rect MpTeamChat::ButtonBox() const {
    // The toggle is null until RefreshHud has built the bar, so this test has to come before its
    // box is read.
    const bool isShown = toggle_ && toggle_->IsActive();
    return isShown ? toggle_->GetRect()->RectIn(lab.Find<MpHud>()->safe->GetNode()) : Rect();
}

/// Whoever misses a phrase of the open bar does not walk off.
bool MpTeamChat::TakesPress(const MpPointer& pointer) {
    constexpr float kFreeShare = 0.4f;  // of the screen, from its bottom
    // The field's own active flag serves as the state of the bar, since OpenBar switches it
    // together with the phrases. On a screen 1000 high, an open bar takes presses above 400.
    const bool isOpen = chatField && chatField->GetNode()->ActiveSelf();
    return isOpen && pointer.position.y > kFreeShare * static_cast<float>(Screen::Height());
}

void MpTeamChat::RefreshHud() {
    // Tested before the bar is built, so none is made where a mode shows the chat in its own
    // panel.
    if (!ZARN_MpLab::World || !lab.link.joined || modeShowsChat) {
        return;
    }
    if (!chatBar) {
        BuildChat();
    }
    chatBar->GetNode()->SetActive(!lab.fightsMonsters);  // where the player is alone
    // Read each frame, so a mode can change barUp at any time and the bar follows.
    chatBar->SetAnchoredPosition({24, barUp});
    chatT->SetText(chatFeed.TextAt(Time::Unscaled()));
    ChatterForTrials();
}

void MpTeamChat::ChatterForTrials() {
    constexpr int kFrames = 900;
    constexpr int kAt = 450;
    // True at the frames 450, 1350, 2250 and so on, and only where a bot plays in test mode.
    if (ZARN_Device::TestMode() && ZARN_MpLab::Bot && Time::FrameCount() % kFrames == kAt) {
        SendChat({.kind = MpCodes::CHAT_PHRASE, .phrase = Random::Shared().Range(0, Count(QUICK))});
    }
}

}  // namespace Orvessa::Keepwright
