/*
 * Builds the chat panel's tree of nodes and returns the handles through which it is driven. The
 * backing sheet comes first, then the lines, notices, writing row and top are laid over it. Tabs,
 * notices and finally the whole tree are switched off, so the caller has to show what applies.
 */
#include "screens/chat/chat_layout.hpp"

#include "engine/ui/layout_groups.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace Template;

constexpr Color kHeaderInk{0.32f, 0.18f, 0.06f, 1.0f};
constexpr Color kNoticeInk{0.3f, 0.22f, 0.14f, 1.0f};
constexpr Color kSheet = Color::Hex(0xE8D5AC, 0.85f);
constexpr float kMargin = 44;
constexpr float kInputHeight = 84;
constexpr float kSendWidth = 170;

Handle<ScrollView> AddLines(Handle<Node> panel, std::string name) {
    // The lower offset is 44 + 84 + 14 = 142, which ends the list 14 above the input. The upper 96
    // clears the header, which ends at 74.
    const Placement area{.offsetMin = {kMargin, kMargin + kInputHeight + 14},
                         .offsetMax = {-kMargin, -96}};
    const Handle<ScrollView> list = AddList(panel, std::move(name), area, {.spacing = 8});
    list->content->GetNode()->Get<VerticalLayout>()->Edit().controlHeight = true;
    return list;
}

Handle<Label> AddNotice(Handle<Node> panel, std::string name, std::string_view text) {
    // The band from 40% to 70% of the panel's height. Every notice gets this same band, so two
    // shown at once would overlap.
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
    chat.zarnHeader = Kit::Text(panel, "~ZARN_ChatHeader", "BANG HỘI", 34, kHeaderInk,
                                TextAlign::Center, header, Kit::kBold);
    // The tabs reach from 28 to 90 below the top and the header from 10 to 74, so showing both
    // would put one over the other.
    chat._buttonClan = AddButton(panel, "ButtonClan", Edges{44, 28, 264, 90}, "Bang Hội");
    chat._buttonGlobal = AddButton(panel, "ButtonGlobal", Edges{276, 28, 496, 90}, "Thế giới");
    chat._buttonClan->GetNode()->SetActive(false);
    chat._buttonGlobal->GetNode()->SetActive(false);
    // Anchored at the panel's right edge but pivoted on its own left, so the button stands outside
    // the panel, 8 beyond the edge.
    chat.cornerClose = Kit::Btn(
        panel, "~ZARN_ChatClose", "X", 30,
        Placement::At(Anchor::kTopRight, {8, -8}, Vec2(56), Anchor::kTopLeft), Kit::kPrimary);
}

void AddWriting(Handle<Node> panel, ChatWidgets& chat) {
    // The right offset is 44 + 170 + 12 = 226, room for the send button, the margin and a gap of
    // 12.
    const Placement field{.anchorMax = Anchor::kBottomRight,
                          .offsetMin = Vec2(kMargin),
                          .offsetMax = {-kMargin - kSendWidth - 12, kMargin + kInputHeight}};
    chat._inputMessage = AddInput(panel, "MessageInput", field, "Nhắn cho huynh đệ ...");
    chat._buttonSend = AddButton(panel, "ButtonSend",
                                 Placement::At(Anchor::kBottomRight, {-kMargin, kMargin},
                                               {kSendWidth, kInputHeight}, Anchor::kBottomRight),
                                 "Gửi", {.primary = true});
}

}  // namespace

ChatWidgets BuildChatWidgets(Handle<Node> root) {
    ChatWidgets chat;
    chat._elements = AddRect(root, "Shown");
    ZARN_NoTheme::Mark(chat._elements);
    // The handler is empty here, so a tap on the veil does nothing until something is connected to
    // the button.
    chat._buttonClose =
        Kit::Clickable(Kit::Veil(chat._elements, "Background", kBlack.WithAlpha(0.6f)), {});
    // Both anchors lie on the left edge, so the panel has no width until one is set. The left
    // pivot makes it grow to the right.
    const Placement leftEdge{.anchorMax = Anchor::kTopLeft, .pivot = Anchor::kBottomLeft};
    chat._panel = AddPlate(chat._elements, "Panel", leftEdge, Plate::Paper)->GetRect();
    // The plate is too dark for the header and the notice.
    const auto sheet = AddWidget<Image>(chat._panel, "Sheet", Placement::Inset(14, 14),
                                        Art("Clan/chat_slip"), ImageType::Sliced);
    sheet->color = kSheet;
    // Both lists fill the same area, so only one should be active at a time.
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

}  // namespace Orvessa::Keepwright
