/*
 * Exercises the chat window with input sent as real clicks and key presses, and logs what comes of
 * it. The controls are checked first, since the later steps use them without testing. The chat is
 * then opened, used to send messages by button, by Enter, empty and with four clicks, closed and
 * reopened, and finally the home bar's buttons are tried. A send is judged by the number of lines
 * in the list, counted before and after it. Most waits are not fatal, so one failed step still
 * leaves a log of the following ones.
 */
#include <algorithm>
#include <string>

#include "autopilot/scenarios/client/phases.hpp"
#include "autopilot/steps/answers.hpp"
#include "autopilot/steps/real_input.hpp"
#include "base/home/ui_main.hpp"
#include "core/numbers.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "engine/input/input.hpp"
#include "engine/platform/window.hpp"
#include "engine/text/characters.hpp"
#include "engine/ui/controls.hpp"
#include "engine/ui/scroll_view.hpp"
#include "features/chat_letters.hpp"
#include "screens/hero/slice_ui.hpp"
#include "screens/ui_chat.hpp"
#include "screens/ui_chat_item.hpp"
#include "session/player.hpp"

namespace Orvessa::Keepwright {
namespace {

// Hidden lines are included, so the count does not depend on which lines are shown at the moment.
std::vector<Handle<UI_ChatItem>> LinesOf(Handle<ScrollView> grid) {
    return grid->GetNode()->GetAllInTree<UI_ChatItem>(Inactive::Include);
}

std::vector<Handle<Label>> TextsOf(Handle<UI_ChatItem> line) {
    return line->GetNode()->GetAllInTree<Label>(Inactive::Include);
}

/// Without what `Literal` adds, which is not there to be seen.
std::u32string Visible(const Label& label) {
    std::u32string text = Unicode::Decode(label.Text());
    std::erase_if(text, IsInvisible);
    return text;
}

/// The characters beyond ASCII, as hexadecimal codes with a blank after each.
std::string Hex(std::string_view s) {
    // Decoding comes first, so there is one code per character and not per byte: "Xin chào" gives
    // "00E0 ".
    std::string codes;
    for (const char32_t character : Unicode::Decode(s)) {
        if (character >= 0x80) {
            codes += fmt::format("{:04X} ", static_cast<unsigned>(character));
        }
    }
    return codes;
}

/// How many lines the list holds, shown or not.
int ChatItems(Handle<ScrollView> grid) {
    // A missing list gives -1, which sets it apart from an empty one with 0.
    return grid ? Count(LinesOf(grid)) : -1;
}

/// All texts of the newest line.
std::string LastChatText(Handle<ScrollView> grid) {
    const auto lines = grid ? LinesOf(grid) : std::vector<Handle<UI_ChatItem>>();
    std::string texts;
    if (!lines.empty()) {
        for (const Handle<Label>& label : TextsOf(lines.back())) {
            texts += Unicode::Encode(Visible(*label)) + " | ";
        }
    }
    return texts;
}

/// Every line's longer texts, each with the count of characters that its font cannot draw.
std::string LastChatTexts(Handle<ScrollView> grid) {
    constexpr std::size_t kShortest = 6;
    std::string texts;
    for (const Handle<UI_ChatItem>& line : LinesOf(grid)) {
        for (const Handle<Label>& label : TextsOf(line)) {
            const std::u32string text = Visible(*label);
            // Skips labels inside buttons and texts under six visible characters, so that the
            // report is about messages and not about captions.
            if (text.size() < kShortest || label->GetNode()->GetInParents<Button>()) {
                continue;
            }
            // Blanks that may break a line are not counted, as they need no glyph. A text with two
            // characters missing from its font ends in " THIEU 2 chu".
            const auto lacking = std::ranges::count_if(text, [&](char32_t character) {
                return !IsBreakingSpace(character) && !label->GetFont()->CanDraw(character);
            });
            texts += fmt::format("[{}{}] ", Unicode::Encode(text),
                                 lacking > 0 ? fmt::format(" THIEU {} chu", lacking) : "");
        }
    }
    return texts;
}

using Format::Bool;

constexpr const char* kHomeBar = "~ZARN_SliceHome";

// Dereferences without a check, so it may be used only after NeedControls has found the window.
UI_Chat& Chat() {
    return *UI_Chat::instanse;
}

bool IsChatOpen() {
    return Chat().isActive();
}

// Not the opposite of IsChatOpen: opening is judged by isActive and closing by isShown. Waits for
// closing must use this one.
bool IsChatGone() {
    return !Chat().isShown();
}

bool HomeBarShown() {
    return static_cast<bool>(Node::FindActive(kHomeBar));
}

Handle<ScrollView> Lines() {
    return Chat().clanChats.list;
}

int ChatDbCount() {
    return ChatItems(Lines());
}

// Worked out anew for every click, so a control that has moved since the last one is still hit.
Int2 PixelOf(const Handle<Selectable>& control) {
    return ClientPx(*control->GetRect());
}

/// On a busy machine a frame can take seconds.
StepsOf<bool> Expect(Autopilot& run, Autopilot::Condition condition, std::string what) {
    constexpr float kPatience = 15;
    // A timeout does not end the phase. OpenChat uses the result to click again; the other callers
    // go on and let their log lines show the state.
    co_return co_await run.Wait(std::move(condition), kPatience, std::move(what), /*fatal=*/false);
}

// Ends the phase if the chat button, the window or one of its controls is missing. Later steps
// dereference these handles and depend on this check.
void NeedControls(Autopilot& run) {
    const bool home = static_cast<bool>(UI_Main::instanse);
    // The order matters: home is tested first, so the chat button is not reached through a missing
    // UI_Main.
    if (!home || !UI_Main::instanse->_chatButton || !UI_Chat::instanse) {
        run.Abort("FAIL: khong co nut Chat hoac khung Chat");
    }
    run.L("nut X rieng: {}", Bool(static_cast<bool>(Chat().cornerClose)));
    const std::pair<const char*, bool> controls[] = {
        {"nut GUI", static_cast<bool>(Chat()._buttonSend)},
        {"nut X", static_cast<bool>(Chat().cornerClose)},
        {"tab LIEN MINH", static_cast<bool>(Chat()._buttonClan)},
        {"tab THE GIOI", static_cast<bool>(Chat()._buttonGlobal)},
        {"o nhap", static_cast<bool>(Chat()._inputMessage)},
        {"khung tin", static_cast<bool>(Lines())},
    };
    for (const auto& [name, isThere] : controls) {
        if (!isThere) {
            run.Abort("FAIL: Chat thieu {}", name);
        }
    }
}

Steps ClickField(Autopilot& run) {
    // Clicks only without focus, so a field that kept its focus after the last message is typed
    // into directly.
    if (!Chat()._inputMessage->IsFocused()) {
        co_await RealClick(run, PixelOf(Chat()._inputMessage), "o_nhap");
    }
}

// Gives real clicks two chances, then calls the button's handler directly so that the rest of the
// phase can still run. The log says plainly when that was needed, as it means the real clicks had
// no effect. Only this last attempt is fatal.
Steps OpenChat(Autopilot& run) {
    const Handle<Button> button = UI_Main::instanse->_chatButton;
    co_await RealClick(run, PixelOf(button), "nut_chat");
    if (!co_await Expect(run, IsChatOpen, "chat mo bang click that")) {
        co_await RealClick(run, PixelOf(button), "nut_chat_lan_2");
        co_await Expect(run, IsChatOpen, "chat mo bang click that (lan 2)");
    }
    if (!IsChatOpen()) {
        run.L(
            "FALLBACK: click that khong mo duoc Chat -> goi onClick "
            "(ghi nhan: KHONG phai click that)");
        PointerClick(button);
        co_await run.Wait(IsChatOpen, 4, "chat mo (fallback)", /*fatal=*/true);
    }
    co_await Seconds(1.2f);
}

// Reports what lies on top at the control's place, so that a control covered by something else
// shows up in the log.
std::string HitOf(const Handle<Selectable>& control) {
    const Hit hit = TopHit(*control->GetRect());
    return fmt::format("{} dung={}", hit.text, Bool(hit.ok));
}

Steps DescribeChat(Autopilot& run) {
    const UI_Chat& chat = Chat();
    run.L("OPEN: thanh 5 nut hien={} | X hien={} | GUI hien={} tuong tac={}", Bool(HomeBarShown()),
          Bool(chat.cornerClose->IsActive()), Bool(chat._buttonSend->IsActive()),
          Bool(chat._buttonSend->interactable));
    run.L("RAYCAST GUI -> {}", HitOf(chat._buttonSend));
    run.L("RAYCAST O NHAP -> {}", HitOf(chat._inputMessage));
    run.L("RAYCAST X -> {}", HitOf(chat.cornerClose));
    run.L("RAYCAST THE GIOI -> {} | LIEN MINH -> {} tuong tac={} (clanID {})",
          HitOf(chat._buttonGlobal), HitOf(chat._buttonClan), Bool(chat._buttonClan->interactable),
          Player::instanse->data.clanID);
    run.L("CHAT o nhap: lineType=SingleLine gioi han={}", chat._inputMessage->CharacterLimit());
    co_await run.Shot("CHAT_OPEN");
}

/// The end of the lines that tell what a message has come to.
std::string Outcome(int linesBefore) {
    // With 10 lines before and 11 now, this reads "+1" and "10 -> 11".
    return fmt::format("{} | tin moi +{} | khung {} -> {} | cuoi: {}", UI_Chat::lastSendLog,
                       ChatDbCount() - linesBefore, linesBefore, ChatDbCount(),
                       LastChatText(Lines()));
}

Steps SendByButton(Autopilot& run) {
    // Taken before anything is sent; the wait for a new line and the outcome both compare with it.
    const int before = ChatDbCount();
    co_await RealClick(run, PixelOf(Chat()._inputMessage), "o_nhap");
    run.L("  focus o nhap={}", Bool(Chat()._inputMessage->IsFocused()));
    co_await RealText(run, "Xin chào");
    run.L("  o nhap = '{}'", Chat()._inputMessage->Text());
    co_await RealClick(run, PixelOf(Chat()._buttonSend), "nut_gui");
    // The prefix does not tell which message was answered. The wait for a new line is separate,
    // because an answer alone does not prove that the message reached the list.
    const auto isAnswered = [] { return UI_Chat::lastSendLog.starts_with("server tra"); };
    const auto isShown = [before] { return ChatDbCount() > before; };
    co_await Expect(run, isAnswered, "server tra loi tin 1");
    co_await Expect(run, isShown, "tin 1 hien trong khung (tu server)");
    run.L("A GUI: {} | o nhap sau='{}'", Outcome(before), Chat()._inputMessage->Text());
    co_await Seconds(1.5f);
}

/// Collects what the window reports as typed, until it is stopped.
Steps CollectTyped(std::shared_ptr<std::string> typed) {
    // Has no end of its own and must be stopped by the caller. It looks at the events once per
    // frame, and the shared pointer keeps the string alive for both sides.
    while (true) {
        for (const InputEvent& event : Input::Events()) {
            if (const auto* text = std::get_if<TextEvent>(&event)) {
                *typed += text->text;
            }
        }
        co_await NextFrame();
    }
}

/// Follows each letter from the window to the field.
Steps TypeWatched(Autopilot& run, std::string text) {
    const auto typed = std::make_shared<std::string>();
    // Starts before the typing, so that the first letters are not missed.
    RunningSteps collecting = run.Run(CollectTyped(typed));
    // An empty string, as opposed to no value, switches the recording on. The exchange below takes
    // the text out and switches it off again in one step.
    run.chatLegacy = "";
    co_await RealText(run, text);
    // Leaves time for the last letters to arrive before both recordings end.
    co_await Seconds(0.3f);
    const std::string legacy = std::exchange(run.chatLegacy, std::nullopt).value_or("");
    collecting.Stop();

    const std::string field = Chat()._inputMessage->Text();
    // The same text is logged at three stages. The first stage whose codes differ from what was
    // typed shows where a letter was lost or changed.
    run.L("  CHU: TextEvent='{}' U+{}", *typed, Hex(*typed));
    run.L("  CHU: legacy TypedText='{}' U+{}", legacy, Hex(legacy));
    run.L("  CHU: o nhap InputField='{}' U+{}", field, Hex(field));
    using Input = ZARN_UnicodeInput;
    // From the alias above onwards, Input means ZARN_UnicodeInput and no longer the class that
    // CollectTyped reads.
    run.L(
        "  CHU: moc Unicode thay {} chu / thay {} chu ngoai ASCII (WM_CHAR) | goi moc {} "
        "keydown {} WM_CHAR {} [{}]",
        Input::fixedCount, Input::seenCount, Input::hookCalls, Input::keyDowns, Input::chars,
        Input::lastChars);
}

// Sends a Vietnamese sentence with Enter while its letters are followed. The log also tells
// whether the chat stayed open and the field kept its focus.
Steps SendByEnter(Autopilot& run) {
    const int before = ChatDbCount();
    co_await ClickField(run);
    co_await TypeWatched(run, "Kiểm tra tiếng Việt: Thiếu Lâm xuất chiến!");
    co_await RealInput(run, "KEY ENTER");
    const auto isShown = [before] { return ChatDbCount() > before; };
    co_await Expect(run, isShown, "tin 2 hien trong khung (tu server)");
    run.L("B ENTER: {} | chat van mo={} | o nhap sau='{}' focus={}", Outcome(before),
          Bool(IsChatOpen()), Chat()._inputMessage->Text(),
          Bool(Chat()._inputMessage->IsFocused()));
    co_await Seconds(0.6f);
    co_await run.Shot("CHAT_SENT");
    co_await Seconds(1.5f);
}

Steps SendNothing(Autopilot& run) {
    const int before = ChatDbCount();
    // Set directly and not by keys, so the field is certain to be empty whatever the last step
    // left in it.
    Chat()._inputMessage->SetText("");
    co_await RealClick(run, PixelOf(Chat()._buttonSend), "nut_gui_rong");
    // Nothing is expected to appear, so there is no condition to wait for. A fixed pause gives a
    // wrongly sent message time to show up in the count.
    co_await Seconds(1.2f);
    run.L("C RONG: {} | tin moi +{}", UI_Chat::lastSendLog, ChatDbCount() - before);
    co_await Seconds(1.5f);
}

Steps SendWithFourClicks(Autopilot& run) {
    const int before = ChatDbCount();
    co_await ClickField(run);
    co_await RealText(run, "bam lien tuc");
    co_await RealClick(run, PixelOf(Chat()._buttonSend), "gui_x4", /*four=*/true);
    // The wait ends at the first new line. The pause after it lets any further copies arrive: one
    // accepted click gives +1, while four accepted clicks would give +4.
    co_await AwaitAnswer([before] { return ChatDbCount() > before; }, 10);
    co_await Seconds(2.5f);
    run.L("D LIEN TUC: tin moi +{} (mong doi 1) | {}", ChatDbCount() - before,
          UI_Chat::lastSendLog);
}

void DescribeChannels(Autopilot& run) {
    run.L("E KENH: tab the gioi hien={} | tab lien minh hien={} | kenh gui={} | clanID {}",
          Bool(Chat()._buttonGlobal->IsActive()), Bool(Chat()._buttonClan->IsActive()),
          Data::ToString(Chat().type), Player::instanse->data.clanID);
    // Comes after the sending steps, so the lines checked for missing glyphs include the
    // Vietnamese ones.
    run.L("E DA NGON NGU: {} | font du phong: {}", LastChatTexts(Lines()),
          Strings::Join(ZARN_ChatFonts::loaded, ","));
}

// Closes the chat with Escape, opens it again by a real click and closes it with the corner
// button. It ends with the chat meant to be closed, as the home bar's buttons are tried next.
Steps CloseAndReopen(Autopilot& run) {
    co_await RealInput(run, "KEY ESC");
    co_await Expect(run, IsChatGone, "ESC dong chat");
    co_await Seconds(0.5f);
    run.L("F ESC: chat hien={} | thanh 5 nut hien={} | game van chay=true", Bool(Chat().isShown()),
          Bool(HomeBarShown()));

    co_await RealClick(run, PixelOf(UI_Main::instanse->_chatButton), "nut_chat_lan2");
    co_await Expect(run, IsChatOpen, "mo lai chat");
    co_await Seconds(1);
    run.L("G MO LAI: chat={} | thanh 5 nut hien={} | GUI tuong tac={}", Bool(IsChatOpen()),
          Bool(HomeBarShown()), Bool(Chat()._buttonSend->interactable));

    co_await RealClick(run, PixelOf(Chat().cornerClose), "nut_X");
    co_await Expect(run, IsChatGone, "X dong chat");
    co_await Seconds(0.5f);
    run.L("H X: chat hien={} | thanh 5 nut hien={}", Bool(Chat().isShown()), Bool(HomeBarShown()));
}

Steps PressHomeBar(Autopilot& run, std::string name) {
    const Handle<Button> button = FindButton(name);
    if (!button) {
        // A missing button is logged and passed over, so the remaining names are still tried.
        run.L("I {}: KHONG THAY NUT", name);
        co_return;
    }
    const auto isPanelOpen = [] { return !ZARN_SliceUI::I->OpenPanelName().empty(); };
    co_await RealClick(run, PixelOf(button), name);
    co_await Expect(run, isPanelOpen, name + " mo bang");
    run.L("I {}: bang={}", name, ZARN_SliceUI::I->OpenPanelName());
    // The panel must be closed before the next button: isPanelOpen accepts any open panel, so one
    // left behind would end the next wait at once.
    ZARN_SliceUI::I->ClosePanel(/*restoreHome=*/true);
    co_await Seconds(1);
}

}  // namespace

Steps RunChat(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 15, "ve thanh");
    co_await Seconds(3);
    OfferRealInput(run);
    run.L("EventSystem module: {}", Window::Current()->IsHeadless() ? "-" : "Window");
    // Must precede the next line, which already goes through Chat().
    NeedControls(run);
    run.L("CLOSED: thanh 5 nut hien={} chat={}", Bool(HomeBarShown()), Bool(Chat().isShown()));
    co_await run.Shot("CHAT_CLOSED");

    co_await OpenChat(run);
    co_await DescribeChat(run);
    co_await SendByButton(run);
    co_await SendByEnter(run);
    co_await SendNothing(run);
    co_await SendWithFourClicks(run);
    DescribeChannels(run);
    co_await CloseAndReopen(run);
    for (const char* name : {"BtnSect", "BtnPve", "BtnGear", "BtnArmy", "BtnShop"}) {
        co_await PressHomeBar(run, name);
    }
}

}  // namespace Orvessa::Keepwright
