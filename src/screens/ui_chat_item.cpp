/*
 * Shows one chat message as a strip with the writer's name, the time, the text and a folded row of
 * choices. `OnCreated` lays out empty widgets, then `Inirialize` fills them and hides the line if
 * its writer is blocked. Confirming a report also blocks the writer: the id goes into a list in
 * the device's preferences, and the lines of that writer already on show are hidden. That list is
 * kept per account and consulted again for each new line.
 */
#include "screens/ui_chat_item.hpp"

#include <cstdint>

#include "core/lookup.hpp"
#include "core/parse.hpp"
#include "core/strings.hpp"
#include "data/codec/date_time_text.hpp"
#include "engine/platform/preferences.hpp"
#include "engine/scene/registry.hpp"
#include "engine/ui/layout_groups.hpp"
#include "engine/ui/layout_sizes.hpp"
#include "screens/parts/lists.hpp"
#include "screens/parts/prompts.hpp"
#include "services/audio/sound_manager.hpp"
#include "services/language/i18n_runner.hpp"
#include "session/player.hpp"
#include "session/requests.hpp"

namespace Orvessa::Keepwright {
using namespace Template;
namespace {

constexpr Color kNameInk = Color::Hex(0x8A2A1E);
constexpr Color kMessageInk = Color::Hex(0x2A1C10);
constexpr Color kTimeInk = Color::Hex(0x6F5A40);

Handle<Node> AddStrip(Handle<Node> line, std::string name, float height) {
    const Handle<Node> strip = AddRect(line, std::move(name));
    // The line's vertical layout controls the heights of its children, so a strip states the
    // height it wants here.
    strip->Add<LayoutElement>(ElementOptions{.preferredHeight = height});
    return strip;
}

// `gap` is measured from the parent's right edge to the right edge of the item. In the header the
// options take 0 to 72 and the time 88 to 268, and the name stops at 270.
Placement FromRight(float gap, Vec2 size) {
    return Placement::At(Anchor::kRight, {-gap, 0}, size, Anchor::kRight);
}

Question ReportQuestion() {
    if (Language::IsPersian()) {
        return {.text = "گزارش سوء استفاده یا فحاشی؟", .yes = "بله", .no = "خیر"};
    }
    return {.text =
                "Tố cáo tin này và chặn người chơi này? Bạn sẽ không thấy tin của họ nữa trong "
                "khung chat.",
            .yes = "Tố cáo & chặn",
            .no = "Huỷ"};
}

/// The players whose chat lines this player does not want to see. There is one list for each
/// account, in the preferences of this device; the server knows nothing of it.
namespace ZarnChatBlock {

std::int64_t OwnAccount() {
    return Player::instanse ? Player::instanse->data.id : 0;
}

// Ids of 0 and below stand for nobody and are refused along with the player's own.
bool IsAnotherPlayer(std::int64_t accountID) {
    return accountID > 0 && accountID != OwnAccount();
}

std::string PreferenceKey() {
    return fmt::format("zarn_chat_block_{}", OwnAccount());
}

/// Parsed once for each change.
const std::vector<std::int64_t>& BlockedIds() {
    static std::string parsed;
    static std::vector<std::int64_t> ids;
    const std::string stored = Preferences::GetString(PreferenceKey());
    if (std::exchange(parsed, stored) != stored) {
        ids.clear();
        for (const std::string& word : Strings::Words(stored, ",")) {
            ids.push_back(Parse::Int64(word).value_or(0));
        }
    }
    return ids;
}

bool IsBlocked(std::int64_t accountID) {
    return IsAnotherPlayer(accountID) && Includes(BlockedIds(), accountID);
}

/// For good. It also hides the sender's lines that are on show. Nobody blocks themselves.
void Block(std::int64_t accountID) {
    // Blocking twice would otherwise write the same id into the list again.
    if (!IsAnotherPlayer(accountID) || IsBlocked(accountID)) {
        return;
    }
    const std::string others = Preferences::GetString(PreferenceKey());
    // Appends with a comma except to an empty list: "17" and then 25 gives "17,25".
    Preferences::SetString(PreferenceKey(),
                           fmt::format("{}{}{}", others, others.empty() ? "" : ",", accountID));
    Preferences::Save();
    // Inactive lines are included because those in a hidden list must vanish as well; they would
    // otherwise appear once that list is shown.
    for (const Handle<UI_ChatItem>& line : FindAll<UI_ChatItem>(Inactive::Include)) {
        if (line->SenderId() == accountID) {
            line->GetNode()->SetActive(false);
        }
    }
}

}  // namespace ZarnChatBlock
}  // namespace

// Creates the widgets that `Inirialize` writes to, so it has to have run by then.
void UI_ChatItem::OnCreated() {
    const Handle<Node> line = GetNode();
    ZARN_NoTheme::Mark(line);
    _background = line->Add<Image>(Art("Clan/chat_slip"), ImageType::Sliced);
    line->Add<VerticalLayout>(
        LinearOptions{.spacing = 2,
                      .padding = {.left = 24, .right = 16, .top = 12, .bottom = 18},
                      .controlWidth = true,
                      .controlHeight = true,
                      .expandWidth = true});
    BuildHeader();
    _messageText = Kit::Text(line, "Message", "", 30, kMessageInk, TextAlign::TopLeft, {});
    _messageText->GetNode()->Add<Untranslated>();
    BuildOptions();
}

void UI_ChatItem::BuildHeader() {
    const Handle<Node> header = AddStrip(GetNode(), "Header", 48);
    _nameText = AddName(header, {.offsetMax = {-270, 0}},
                        {.size = 28, .align = TextAlign::Left, .color = kNameInk});
    _nameText->SetBold(true);
    _timeText =
        Kit::Text(header, "Time", "", 24, kTimeInk, TextAlign::Right, FromRight(88, {180, 48}));
    _buttonOptions = AddButton(header, "ButtonOptions", FromRight(0, {72, 48}), "•••",
                               {.size = 24, .onClick = [this] { OptionsClicked(); }});
}

void UI_ChatItem::BuildOptions() {
    constexpr Vec2 kButton{200, 62};
    _options = AddStrip(GetNode(), "Choices", 72);
    // Set 212 from the right, which leaves 12 between it and the cancel button, 200 wide at the
    // edge.
    _buttonReport =
        AddButton(_options, "ButtonReport", FromRight(kButton.x + 12, kButton), "Tố cáo",
                  {.primary = true, .size = 26, .onClick = [this] { ReportClicked(); }});
    _buttonCancel = AddButton(_options, "ButtonCancel", FromRight(0, kButton), "Huỷ",
                              {.size = 26, .onClick = [this] { CancelClicked(); }});
    _options->SetActive(false);
}

// Needs a signed-in player, whose id decides the colour and whether there are options.
void UI_ChatItem::Inirialize(const Data::CharMessage& message) {
    const Data::Player& player = Player::instanse->data;
    const bool isOwn = message.accountID == player.id;
    _data = message;
    _background->color = isOwn ? _yourColor : _othersColor;
    // All that they offer is to report the writer and to hide what he writes.
    _buttonOptions->GetNode()->SetActive(!isOwn);
    _nameText->SetText(Written(message.name));
    _messageText->SetText(Written(message.message));
    // The XML form has a "T" between date and time where the message has a blank. If the text
    // can't be read, the player's current time stands in.
    const auto sent = Data::ParseXmlDateTime(Strings::Replace(message.time, " ", "T"));
    _timeText->SetText(sent.value_or(player.nowTime).ToLocal().Format("HH:mm dd/MM"));
    // A blocked line is hidden, not left out, so its id still marks how far the chat has been
    // fetched.
    GetNode()->SetActive(!ZarnChatBlock::IsBlocked(message.accountID));
}

void UI_ChatItem::UpdareColor() {
    const Data::Player& player = Player::instanse->data;
    // Clan 0 means none, so two players without a clan are not allies. The own colour comes before
    // the ally's.
    const bool ally = _data.clanID > 0 && _data.clanID == player.clanID;
    const Color theirs = ally ? _allyColor : _othersColor;
    _background->color = _data.accountID == player.id ? _yourColor : theirs;
}

void UI_ChatItem::ShowOptions(bool shown) {
    SoundManager::Click();
    _options->SetActive(shown);
}

void UI_ChatItem::ReportClicked() {
    SoundManager::Click();
    // New messages may push this line out while the box is open.
    AskFirst(ReportQuestion(), [line = Handle<UI_ChatItem>(this), message = _data] {
        // The report and the block work on the copied message and so succeed even if the line has
        // gone meanwhile. Only folding the choices needs the line itself, hence the check of the
        // handle.
        Requests::ReportChat(message.id);
        ZarnChatBlock::Block(message.accountID);
        if (line) {
            line->CancelClicked();
        }
    });
}

}  // namespace Orvessa::Keepwright
