/*
 * Keeps the player's friend list as the server last sent it, and shows it on a page where friends
 * are added, invited and removed. Requests leave through `Send` and change nothing in the list;
 * the answer reaches `OnPacket`, which replaces the whole list, marks an open page as stale and
 * raises `Changed`. The page then redraws itself from that list in its own `Update`. A single
 * `panel` handle tells whether the page is open, so opening and closing must go through `Open` and
 * `Close`. A button on the home screen leads here.
 */
#include "features/friends.hpp"

#include "base/home/ui_main.hpp"
#include "core/log.hpp"
#include "core/numbers.hpp"
#include "core/strings.hpp"
#include "engine/input/input.hpp"
#include "engine/text/rich_text.hpp"
#include "engine/ui/input_field.hpp"
#include "engine/ui/scroll_view.hpp"
#include "features/page_parts.hpp"
#include "launch/option.hpp"
#include "net/sender.hpp"
#include "screens/hero/panel_parts.hpp"
#include "services/language/i18n_runner.hpp"
#include "session/input_lock.hpp"
#include "stage/canvas_order.hpp"
#include "ui/kit.hpp"
#include "ui/template_parts.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
using namespace HeroParts;
using namespace Template;
namespace {

/// The screen of `ZARN_Friends`, on a canvas of its own.
class FriendsPanel : public Component {
public:
    static Handle<FriendsPanel> Make();

    /// Shows the list as it is now. A name that is being typed stays, with the focus.
    void Build();
    /// Builds it as soon as nothing is pressed.
    void BuildSoon() { stale_ = true; }
    /// Befriends whom the player has typed, and is ready for the next name.
    void Submit();

    // Read while the rows are built: when empty, no row gets an invite button. `Open` therefore
    // sets it before it calls `Build`.
    ZARN_Friends::InviteAction onInvite;  ///< may be empty

private:
    using Friend = ZARN_Friends::Friend;

    void OnCreated() override;
    void Update() override;
    void BuildHeader();
    void BuildList();
    void Row(Handle<Node> content, int index, const Friend& shown);
    void Invite(const Friend& chosen) const;

    Handle<Node> root_;
    // The border and the field are made once in `OnCreated` and outlive every `Build`, unlike the
    // rest under `root_`. That is how a half-typed name survives a new list.
    Handle<Image> nameBorder;
    Handle<InputField> nameField;
    // The list of the last build that had friends, kept so that the next one can take over its
    // scroll position.
    Handle<ScrollView> list_;
    bool stale_ = false;
};

constexpr Color BG{0.04f, 0.035f, 0.04f, 0.96f};
constexpr Color ON{0.55f, 0.93f, 0.48f, 1.0f};
constexpr Color kTitle{0.96f, 0.88f, 0.7f, 1.0f};
constexpr Color kFull{1.0f, 0.6f, 0.45f, 1.0f};
constexpr Color kSeparator{0.4f, 0.32f, 0.2f, 0.55f};

constexpr Edges kNameField{60, 166, 760, 234};
constexpr Edges kListArea{60, 272, 1860, 1060};
constexpr float RowH = 76;
constexpr float RowGap = 8;

std::string Numbered(std::string_view name, int index) {
    return fmt::format("{}{}", name, index);
}

// The page is given `ZARN_Friends::Close` itself, so that closing it from there also clears
// `panel`.
Handle<FriendsPanel> FriendsPanel::Make() {
    return Kit::MakePage("~ZARN_FriendsPanel", CanvasOrder::kFeature, ZARN_Friends::Close)
        ->GetNode()
        ->Add<FriendsPanel>();
}

void FriendsPanel::OnCreated() {
    ZARN_NoTheme::Mark(GetNode());
    Kit::Veil(GetNode(), "BG", BG);
    root_ = AddRect(GetNode(), "R", Centered(kReferenceSize));
    nameBorder = Kit::Box(root_, "~KeepBorder", "zarn_white", kNameField.Inset(-3, -3));
    nameField = KeptField::Make(
        root_,
        {.name = "~KeepName", .placeholder = "Tên nhân vật", .limit = 16, .margin = {12, 6}});
    nameField->GetRect()->Place(kNameField);
    // The submitted text is ignored, because `Submit` reads the field itself. The field and the
    // "KẾT BẠN" button thus take the same path.
    nameField->submitted.Connect(this, [this](const std::string&) { Submit(); });
}

void FriendsPanel::Update() {
    nameBorder->color = nameField->IsFocused() ? Kit::GOLD : Kit::GOLD_D;
    // Waits until the pointer is up, since `Build` replaces the buttons and would take one away in
    // the middle of a press. The flag stays set until then, and several packets in between cost
    // one build.
    if (stale_ && !Input::IsPointerDown()) {
        Build();
    }
}

// Clears the page around the kept field and draws it anew. The border and the field are older than
// the new nodes, so they are moved to the end of the siblings, the border first so that the field
// comes after it.
void FriendsPanel::Build() {
    stale_ = false;
    KeptField::ClearAround(root_);
    BuildHeader();
    BuildList();
    nameBorder->GetNode()->SetAsLastSibling();
    nameField->GetNode()->SetAsLastSibling();
}

void FriendsPanel::BuildHeader() {
    AddEdgedTitleBar(root_);
    AddText(root_, "Title", "HẢO HỮU", {0, 20, 1920, 80},
            {.size = 42, .color = kTitle, .align = TextAlign::Center, .bold = true});
    AddButton(root_, "Close", "ĐÓNG", {1700, 18, 1890, 80}, {.primary = false},
              ZARN_Friends::Close);
    AddText(root_, "Hint",
            fmt::format("Kết bạn hai chiều — bạn bè thấy nhau trong danh sách. Tối đa {}.",
                        ZARN_Friends::MAX),
            {60, 106, 1860, 146}, {.color = Palette::DIM});
    AddButton(root_, "Add", "KẾT BẠN", {780, 166, 1050, 234}, {}, [this] { Submit(); });

    // Before the first answer there is no list, and the count shows as 0. Reaching `MAX` changes
    // only the colour here; the add button stays.
    const int count = ZARN_Friends::List ? Count(*ZARN_Friends::List) : 0;
    AddText(root_, "Count", fmt::format("ĐANG CÓ {}/{}", count, ZARN_Friends::MAX),
            {1300, 166, 1860, 234},
            {.color = count < ZARN_Friends::MAX ? Palette::DIM : kFull, .align = TextAlign::Right});
}

void FriendsPanel::BuildList() {
    // No list yet and an empty list share the same layout but not the same text: the first says
    // that it is loading, the second that there are no friends.
    if (!ZARN_Friends::List || ZARN_Friends::List->empty()) {
        AddRow(root_, "EmptyBg", kListArea, kBlack.WithAlpha(0.32f));
        AddText(root_, "Empty",
                ZARN_Friends::List ? "Chưa có hảo hữu — nhập tên nhân vật để kết bạn."
                                   : "Đang tải danh sách…",
                {60, 626, 1860, 706},
                {.size = 26, .color = Palette::DIM, .align = TextAlign::Center});
        return;
    }
    const std::vector<Friend>& friends = *ZARN_Friends::List;
    AddBox(root_, "ListBack", kListArea, kBlack.WithAlpha(0.12f));
    // Each row takes 76 plus a gap of 8, and one more gap is added at the end: three friends need
    // 3 × 84 + 8 = 260.
    const auto height = static_cast<float>(friends.size()) * (RowH + RowGap) + RowGap;
    const Handle<ScrollView> list = AddList(root_, "List", kListArea, height);
    list->decelerationRate = 0.1f;
    list->wheelStep = 45;
    // The exchange stores the new list for the next build and hands over the one before it, so the
    // player's place survives a redraw. On the first build the old handle is empty.
    KeepScroll(std::exchange(list_, list), list);
    for (int i = 0; i < Count(friends); ++i) {
        Row(list->content, i, friends[i]);
    }
}

void FriendsPanel::Row(Handle<Node> content, int index, const Friend& shown) {
    const Edges row = Edges::Sized(0, RowGap / 2, kListArea.Width(), RowH).Row(index, RowGap);
    // Gives left and right as they are, but top and bottom as distances inward from the row's
    // edges. The first row spans 4 to 80, so `part(24, 760, 8, 8)` spans 12 to 72.
    const auto part = [&](float left, float right, float top, float bottom) {
        return Edges{left, row.t + top, right, row.b - bottom};
    };
    AddBox(content, Numbered("Row", index), row, kWhite.WithAlpha(index % 2 == 0 ? 0.07f : 0.035f));
    AddBox(content, Numbered("Sep", index), {row.l, row.b, row.r, row.b + 1}, kSeparator);
    // A name is the player's own text, so it passes through `Literal` and is marked
    // `Untranslated`, unlike the labels around it. An empty name shows as "?".
    AddLine(content, Numbered("Name", index), shown.name.empty() ? "?" : Literal(shown.name),
            part(24, 760, 8, 8), {.size = 30, .bold = true})
        ->GetNode()
        ->Add<Untranslated>();
    AddText(content, Numbered("St", index), shown.online ? "● Đang chơi" : "Vắng",
            part(780, 1100, 20, 12), {.color = shown.online ? ON : Palette::DIM});
    if (onInvite) {
        // `shown` is captured as a copy. It refers into `List`, which the next packet replaces,
        // and the button may still be on the page then.
        AddButton(content, Numbered("Inv", index), "MỜI", part(1330, 1530, 12, 12), {.size = 22},
                  [this, shown] { Invite(shown); });
    }
    AddButton(content, Numbered("Del", index), "XOÁ", part(1560, 1760, 12, 12),
              {.size = 22, .primary = false}, [id = shown.id] { ZARN_Friends::Remove(id); });
}

// The callback comes from whoever opened the page. A standard exception from it is logged and ends
// here, so a failed invitation leaves the page working.
void FriendsPanel::Invite(const Friend& chosen) const {
    try {
        onInvite(chosen.id, chosen.name);
    } catch (const std::exception& error) {
        Log::Warning("[ZARN_FRIENDS] onInvite lỗi: {}", error.what());
    }
}

// The field is cleared as soon as the request is sent, without waiting for the answer. A blank
// entry is left as typed, and `Add` shows the hint for it.
void FriendsPanel::Submit() {
    const std::string name = nameField->Text();
    ZARN_Friends::Add(name);  // tells when there is none
    if (!Strings::Trim(name).empty()) {
        nameField->SetText("");
        nameField->Focus();
    }
}

Handle<FriendsPanel> panel;
// Shared by all rows, so that one removal at a time is under way.
InputLock removal{/*afterAnswer=*/0.6f};

// The order of reads is the packet's format: a count, then an id, a name and an online flag for
// each friend. A count of zero or less gives an empty list.
std::vector<ZARN_Friends::Friend> ReadFriends(Packet& packet) {
    std::vector<ZARN_Friends::Friend> friends;
    for (int left = packet.ReadInt(); left > 0; --left) {
        ZARN_Friends::Friend& added = friends.emplace_back();
        added.id = packet.ReadLong();
        added.name = packet.ReadString();
        added.online = packet.ReadInt() != 0;
    }
    return friends;
}

}  // namespace

// All operations share one request shape with both a text and an id. `Add` fills the text and
// leaves the id at its default; `Remove` sends an empty text.
void ZARN_Friends::Send(FriendsOperation operation, std::string_view text, std::int64_t id) {
    SendRequest(ID, operation, std::string(text), id);
}

void ZARN_Friends::Add(std::string_view name) {
    const std::string_view trimmed = Strings::Trim(name);
    if (trimmed.empty()) {
        Toast("Gõ tên nhân vật muốn kết bạn.");
    } else {
        Send(FriendsOperation::Add, trimmed);
    }
}

// When the lock is not free, the player is told only if an answer is still due. In the short hold
// after an answer, a tap is dropped in silence.
void ZARN_Friends::Remove(std::int64_t id) {
    if (removal.Take()) {
        Send(FriendsOperation::Remove, "", id);
    } else if (removal.AwaitsAnswer()) {
        Toast("Máy chủ chưa trả lời.");
    }
}

// Any packet of this feature frees the removal lock, whichever operation it reports. The
// operation, the message and the friends must be read in this order. `Changed` is raised last, and
// also with no page open, so listeners find the new list in place.
void ZARN_Friends::OnPacket(Packet& packet) {
    removal.Answered();
    const int operation = packet.ReadInt();
    const std::string message = packet.ReadString();
    List = ReadFriends(packet);
    Log::Info("[ZARN_FRIENDS] op {} | {} bạn{}", operation, Count(*List),
              message.empty() ? "" : " | " + message);
    if (!message.empty()) {
        Toast(Untagged(message));
    }
    if (panel) {
        panel->BuildSoon();
    }
    Changed.Raise();
}

// Draws at once with the list already held, then asks for a fresh one. If the page is open it is
// reused, and the new `onInvite` replaces the old one even when empty.
void ZARN_Friends::Open(InviteAction onInvite) {
    if (!panel) {
        panel = FriendsPanel::Make();
    }
    panel->onInvite = std::move(onInvite);
    panel->Build();
    Request();
}

// Clearing the handle makes `IsOpen` false and lets the next `Open` make a new page. A second call
// does nothing.
void ZARN_Friends::Close() {
    if (panel) {
        panel->GetNode()->SetActive(false);
        panel->GetNode()->Destroy();
        panel = nullptr;
    }
}

bool ZARN_Friends::IsOpen() {
    return static_cast<bool>(panel);
}

// ---- The button on the home screen

namespace {

/// The home screen has a button for the friends.
constexpr OnUnlessZero OffersFriends{"-zarnfriends"};

// The button is as bronze as the other medals there.
constexpr Color kBronze{0.88f, 0.76f, 0.54f, 0.95f};
constexpr float kIconScale = 0.8f;

}  // namespace

// Needs the home screen with its chat and battle report buttons in place, as it uses them without
// a check. The new button starts with the chat button's own placement and is then moved 1.1 of its
// width to the right: at a width of 100 it moves 110, which leaves a gap of 10.
void BuildFriendsButton() {
    if (!OffersFriends()) {
        return;
    }
    constexpr float kStep = 1.1f;  // in widths of the chat's button
    const Handle<LayoutRect> chat = UI_Main::instanse->_chatButton->GetRect();
    const Handle<Button> button =
        AddIconButton(chat->GetNode()->Parent(), "Button_Friends", chat->GetPlacement(),
                      Art("Icons/chat"), [] { ZARN_Friends::Open(); });
    ZARN_NoTheme::Mark(button);
    const Handle<Image> icon = button->GetNode()->Find<Image>("Icon");
    icon->color = kBronze;
    icon->GetNode()->SetLocalScale(kIconScale);
    const Handle<LayoutRect> place = button->GetRect();
    place->SetAnchoredPosition(chat->AnchoredPosition() + Vec2(kStep * chat->Width(), 0));

    const Placement below{
        .anchorMax = Anchor::kBottomRight, .offsetMin = {-15, -20}, .offsetMax = {15, 4}};
    AddLabel(button, "~ZARN_FriendsLabel", below, "HẢO HỮU",
             {.size = 17, .color = Kit::GOLD, .outlined = true});
    // The battle report button is looked up only for the log line; the position rests on the chat
    // button alone.
    const Handle<LayoutRect> reports = UI_Main::instanse->_battleReportsButton->GetRect();
    Log::Info("[FRIENDS] nut HAO HUU o nha: {} (Bao Cao {}, Chat {})",
              Format::Vector(place->AnchoredPosition()),
              Format::Vector(reports->AnchoredPosition()),
              Format::Vector(chat->AnchoredPosition()));
}

}  // namespace Orvessa::Keepwright
