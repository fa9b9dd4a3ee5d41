/*
 * Shows the team chat in a foldable panel during a war and sends what the player types or picks.
 * The first RefreshHud of a war sets up MpTeamChat and builds the widgets; later ones just renew
 * the feed's text. Two flags, kvChatMin and kvChatQuickOn, hold what is open, and KvChatRefresh
 * turns them into visible nodes, so code that changes a flag has to call it.
 */
#include "realtime/war/hud/war_chat.hpp"

#include "engine/scene/time.hpp"
#include "realtime/hud/room_hud.hpp"
#include "realtime/hud/team_chat.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/war/war.hpp"
#include "services/language/i18n_runner.hpp"
#include "stage/page.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr MpChatFeed::Rules kRules{.seconds = 60, .most = 6};

constexpr Placement Share(Vec2 min, Vec2 max) {
    return {.anchorMin = min, .anchorMax = max};
}

}  // namespace

void MpWarChat::RefreshHud() {
    if (!lab.Find<MpWar>()->kv) {
        return;
    }
    MpTeamChat& chat = *lab.Find<MpTeamChat>();
    if (!kvChatPanel) {
        // This runs once, with the building of the panel: a new feed on each refresh would drop
        // the lines gathered so far.
        chat.modeShowsChat = true;
        chat.ChatQuick = KV_QUICK;
        chat.chatFeed = MpChatFeed(kRules);
        BuildKvChat();
    }
    kvChatFeed->SetText(chat.chatFeed.TextAt(Time::Unscaled()));
}

void MpWarChat::BuildKvChat() {
    constexpr Color kBack{0.05f, 0.04f, 0.03f, 0.55f};
    kvChatPanel =
        AddRect(lab.Find<MpHud>()->controls, "kvChat", Share({0.012f, 0.385f}, {0.2f, 0.69f}));
    const auto body = AddWidget<Image>(kvChatPanel, "body", {}, kBack);
    AddBandEdges(body);
    kvChatBody = body->GetNode();
    Kit::Text(kvChatBody, "kvChatH", "CHAT ĐỘI", 18, {1, 0.85f, 0.45f}, TextAlign::Left,
              {.anchorMin = {0, 0.87f}, .anchorMax = {0.7f, 1}, .offsetMin = {10, 0}});
    kvChatFeed = Kit::Text(kvChatBody, "kvChatFeed", "", 19, kWhite, TextAlign::BottomLeft,
                           {.anchorMin = {0, 0.27f},
                            .anchorMax = {1, 0.87f},
                            .offsetMin = {10, 0},
                            .offsetMax = {-8, 0}});
    kvChatFeed->SetOverflow(TextOverflow::Truncate);
    kvChatFeed->GetNode()->Add<Untranslated>();  // it holds what players wrote
    // Both calls need parents made above: the input hangs on kvChatBody, the phrases on
    // kvChatPanel.
    AddInput();
    AddPhrases();
    // The button hangs on the panel, not on the body, or folding would hide the way to unfold.
    const auto fold = Kit::Btn(kvChatPanel, "kvChatMin", "−", 18, Share({0.84f, 0.88f}, {0.99f, 1}),
                               Kit::kNormal, [this] {
                                   kvChatMin = !kvChatMin;
                                   KvChatRefresh();
                               });
    foldLabel_ = fold->GetNode()->GetInTree<Label>();
    foldLabel_->SetWrap(false);
    foldLabel_->SetAutoSize(10, 18);
    // Comes last, since it uses the body, the phrase list and foldLabel_ without testing them.
    KvChatRefresh();
}

void MpWarChat::AddInput() {
    // The field and the button share this; it reads kvChatField when it runs, so it may be made
    // before the field is.
    const auto send = [this] { lab.Find<MpTeamChat>()->SendTyped(*kvChatField); };
    kvChatField = AddChatField(kvChatBody,
                               {.name = "kvChatInput",
                                .hint = "Nhắn đồng đội…",
                                .placement = Share({0.02f, 0.03f}, {0.55f, 0.25f}),
                                .size = 18,
                                .hintSize = 17,
                                .margin = {8, 2},
                                .color = {0.02f, 0.02f, 0.02f, 0.85f}},
                               send);
    Kit::Btn(kvChatBody, "kvChatQ", "NHANH", 15, Share({0.56f, 0.03f}, {0.78f, 0.25f}),
             Kit::kNormal, [this] { OpenQuick(!kvChatQuickOn); });
    Kit::Btn(kvChatBody, "kvChatSend", "GỬI", 16, Share({0.79f, 0.03f}, {0.98f, 0.25f}),
             Kit::kPrimary, send);
}

void MpWarChat::AddPhrases() {
    constexpr Color kBack{0.05f, 0.04f, 0.03f, 0.8f};
    constexpr Vec2 kFirst{0.02f, 0.69f};
    constexpr Vec2 kGap{0.49f, -0.33f};
    constexpr Vec2 kSize{0.47f, 0.29f};
    const auto list =
        AddWidget<Image>(kvChatPanel, "quick", Share({1.02f, 0.03f}, {1.95f, 0.87f}), kBack);
    AddBandEdges(list);
    kvChatQuick = list->GetNode();
    kvChatQuick->Add<Stage::Page>([this] { OpenQuick(false); }, Stage::Panel::Aside);
    for (int i = 0; i < Count(KV_QUICK); ++i) {
        // Two columns and three rows, filled from the top: phrase 3 has column 1 and row 1, so its
        // corner is (0.51, 0.36).
        const Vec2 corner = kFirst + kGap * Vec2(i % 2, i / 2);
        Kit::Btn(
            kvChatQuick, fmt::format("q{}", i), KV_QUICK[i], 16, Share(corner, corner + kSize),
            Kit::kNormal, [this, i] {
                // Just the index is sent, so the order of KV_QUICK carries meaning. The list stays
                // open if the sending fails.
                if (lab.Find<MpTeamChat>()->SendChat({.kind = MpCodes::CHAT_PHRASE, .phrase = i})) {
                    OpenQuick(false);
                }
            });
    }
}

void MpWarChat::OpenQuick(bool open) {
    kvChatQuickOn = open;
    if (open) {
        kvChatPanel->GetNode()
            ->SetAsLastSibling();  // the phrases lie beside the panel, where others open
    }
    KvChatRefresh();
}

void MpWarChat::KvChatRefresh() const {
    if (kvChatPanel) {
        kvChatBody->SetActive(!kvChatMin);
        // kvChatQuickOn outlives folding, so an open list comes back with the panel.
        kvChatQuick->SetActive(!kvChatMin && kvChatQuickOn);
        foldLabel_->SetText(kvChatMin ? "CHAT" : "−");
    }
}

}  // namespace Orvessa::Keepwright
