/*
 * Plays the clan window as leader, applicant and plain member, with some checks of the pure
 * functions behind it. Most tests sign in, open the window and press its buttons, then wait until
 * the server's answer has changed the panel. Clansman acts as another player on the same server,
 * so a change can also come from outside while a panel is open. Records that the server would
 * hardly send are raised on the answer events or passed to Receive. The window and the message box
 * are shared, so a box left open shows up in the next check.
 */
#include "session/answers/clan.hpp"

#include "data/constants.hpp"
#include "data/player_text.hpp"
#include "net/client.hpp"
#include "screens/clan/clan_badge.hpp"
#include "screens/clan/clan_rules.hpp"
#include "screens/ui_chat.hpp"
#include "screens/ui_players_ranking.hpp"
#include "server/hero/hero.hpp"
#include "session/events.hpp"
#include "session/requests.hpp"
#include "session/slice_client.hpp"
#include "tests/support/net/slow_relay.hpp"
#include "tests/support/screens/clan_screens_test.hpp"
#include "tests/support/server/clansman.hpp"

namespace Orvessa::Keepwright {
namespace {

using Testing::CenterOf;
using Testing::Clansman;
using Testing::Click;

class ClanScreen : public Testing::ClanScreensTest {
protected:
    static ClanFormPanel& Form() { return *Screen()._createPanel; }
    static ClanProfile& Profile() { return *Screen()._profilePanel; }

    // Gives an empty handle when the member has no row, which is how the tests wait for a kick to
    // show. They look a row up again after a change instead of keeping the old handle.
    static Handle<UI_ClanMember> RowOf(std::int64_t memberID) {
        for (const Handle<UI_ClanMember>& row : Profile().clanMembers) {
            if (row->id() == memberID) {
                return row;
            }
        }
        return {};
    }

    // Sets the silver on the server and waits until the client has the same amount before it opens
    // the form. Without that wait the form could still judge the player by his former silver.
    void OpenFormWith(int silver) {
        server->Do([=, account = Account().id](Server::Realm& realm) {
            EditHero(realm, account, [=](Server::Hero& hero) { hero.silver = silver; });
        });
        ZARN_SliceClient::RequestState();
        Await([=] { return ZARN_SliceClient::state->silver == silver; });
        Screen().Open();
        AwaitShowing("ButtonCreate");
        Press("ButtonCreate");
    }
};

TEST(MemberActions, FollowBothRanks) {
    constexpr MemberActions kNone{.shown = true};
    constexpr MemberActions kAll{.shown = true, .kick = true, .promote = true, .demote = true};
    constexpr MemberActions kNoDemotion{.shown = true, .kick = true, .promote = true};
    // Ranks do not sort by their number: 1 stands highest, then 2, then 3, and 0 lowest. Rank 1
    // may act on 2, and 2 on 3 or 0, but not on an equal or a superior. Rank 3 may act on nobody,
    // and a member of rank 0 cannot be demoted any further.
    const struct {
        int own, theirs;
        MemberActions expected;
    } cases[] = {{1, 2, kAll},  {1, 0, kNoDemotion}, {2, 3, kAll},  {2, 0, kNoDemotion},
                 {2, 2, kNone}, {2, 1, kNone},       {3, 0, kNone}, {0, 3, kNone}};
    Data::Player player;
    player.id = 1;
    player.clanID = 7;
    for (const auto& c : cases) {
        player.clanRank = c.own;
        EXPECT_EQ(ActionsOn({.id = 2, .rank = c.theirs, .clanID = 7, .warID = -1}, player),
                  c.expected)
            << c.own << " on " << c.theirs;
    }
    player.clanRank = 1;
    // A warID of 0 already counts as being at war and forbids the kick; the cases above use -1 for
    // a member outside a war.
    EXPECT_FALSE(ActionsOn({.id = 2, .clanID = 7, .warID = 0}, player).kick) << "at war";
    EXPECT_FALSE(ActionsOn({.id = 2, .clanID = 8}, player).shown) << "a stranger";
    EXPECT_FALSE(ActionsOn({.id = 1, .clanID = 7}, player).shown) << "oneself";
}

TEST_F(ClanScreen, FoundsAClanThenAcceptsPromotesAndKicksAnotherPlayer) {
    SignIn({.seeds = {"midgame"}, .login = "hero_99"});
    // One silver below the price of 500. The confirm button looks disabled, yet a press on it must
    // still say why.
    OpenFormWith(499);
    EXPECT_FALSE(Form()._createConfirm->interactable);
    Press("Create/ButtonConfirm");
    EXPECT_TRUE(ShowsText("Không đủ Bạc để lập bang."));
    Answer();
    Press("Create/ButtonCancel");
    AwaitShowing("Clans/Empty");
    PhotographBoth("clan_list_empty");

    OpenFormWith(500);
    // Both choices stand at their first value, so one step back wraps round to the last: 5.500
    // trophies and hall 15.
    for (const char* button : {"MinTrophies/ButtonPrev", "MinHall/ButtonPrev"}) {
        Press(button);
    }
    EXPECT_EQ(TextOf("MinTrophies/Text") + " " + TextOf("MinHall/Text"), "5.500 15");
    // The first two presses wrap forward to the start again. Pattern goes back from the first to
    // the last, kPatterns - 1. The two steps on JoinType leave a clan that takes requests, which
    // the application further down depends on.
    for (const char* button : {"MinTrophies/ButtonNext", "MinHall/ButtonNext", "Pattern/ButtonPrev",
                               "JoinType/ButtonPrev", "JoinType/ButtonPrev"}) {
        Press(button);
    }
    Press("ButtonBackgroundColor");
    // This colour is confirmed and becomes the background, FF0000. The second picker is closed
    // without confirming, so the pattern colour stays 000000 despite the press on the shades.
    Testing::Drag(Testing::CenterOf(Showing("Shades")), Vec2(1279, 719));
    PhotographBoth("clan_color");
    Press("ColorPicker/Elements/Panel/Body/ButtonConfirm");
    Press("ButtonPatternColor");
    Press("Shades");
    Press("ColorPicker/Elements/Panel/ButtonClose");

    Press("NameInput");
    // Without its spaces the name has 2 characters, one too few. The longer name below is stored
    // trimmed as well.
    Type(" Hổ ");
    Press("Create/ButtonConfirm");
    EXPECT_TRUE(ShowsText("Tên bang hội không được ngắn hơn 3 ký tự."));
    Answer();
    Form().nameInput->SetText(" Hổ Trướng ");
    PhotographBoth("clan_form");
    Press("Create/ButtonConfirm");
    // Stands for a second press before the server has answered. It must not found another clan or
    // bring up an error, which the check for an open message box proves after the clan has
    // arrived.
    Form().CreateConfirm();
    Await([] { return !Screen().isActive(); });
    EXPECT_TRUE(ShowsText("Đã lập bang với giá 500 Bạc."));
    PhotographBoth("clan_founded");
    PlayUntil([] { return Account().clanID > 0; });
    EXPECT_FALSE(MessageBox::isActive()) << "a second press was refused";

    Clansman other(*server, "<size=900>Lan");
    const Data::Clan clan = other.Open(Account().clanID).value();
    EXPECT_EQ(Data::DecodeString(clan.name), "Hổ Trướng");
    EXPECT_EQ(clan.pattern, ClanBadge::kPatterns - 1);
    EXPECT_EQ(clan.patternColor + clan.backgroundColor, "000000FF0000");
    EXPECT_EQ(other.Status(RequestsID::JOINCLAN, clan.id), 8);

    OpenOwnClan();
    Press("ButtonRequests");
    AwaitShowing("ButtonAccept");
    EXPECT_EQ(Read(Screen()._profileRequestsPanel->requestItems.at(0)->_name), "<size=900>Lan");
    Press("ButtonAccept");
    AwaitShowing("Requests/Panel/Body/Empty");
    PhotographBoth("clan_requests_empty");
    Press("Requests/Panel/ButtonClose");
    AwaitShowing("Profile");

    EXPECT_EQ(Read(RowOf(other.Account())->_nameText), "<size=900>Lan");
    ZARN_I18N::Set("en");
    Click(RowOf(other.Account())->_PromoteButton);
    // The question is matched in two pieces, on either side of the tag in the middle of the name.
    EXPECT_TRUE(ShowsText("Are you sure that you want to promote <") &&
                ShowsText("Lan in the clan?"));
    ZARN_I18N::Set("vi");
    Answer();
    Await([&] { return RowOf(other.Account())->_rankText->Text() == "Trưởng Lão"; });
    RunFrames();
    // Button 1 declines and button 0 confirms. The Sync at the start of the second pass therefore
    // proves that the declined kick left the member in the clan.
    for (const int button : {1, 0}) {
        EXPECT_EQ(other.Sync().clanID, clan.id);
        Click(RowOf(other.Account())->_kickButton);
        Answer(button);
    }
    Await([&] { return !RowOf(other.Account()); });
    EXPECT_LT(other.Sync().clanID, 1);
    Press("ButtonLeave");
    EXPECT_TRUE(ShowsText("Rời bang hội? Bang không còn ai nên sẽ giải tán."));
}

TEST_F(ClanScreen, AsksToJoinAndIsAcceptedPromotedAndKicked) {
    SignIn();
    Clansman leader(*server, "Trần Quốc Tuấn");
    // This join type turns a press on Join into an application, which the leader has to accept
    // before the player belongs to the clan.
    ArrangeClan(*server, Testing::ClanForm("Sát Thát", Data::ClanJoinType::TakingJoinRequests),
                {leader.Account()});
    Screen().Open();
    AwaitShowing("UI_ClanItem");
    Press("UI_ClanItem");
    AwaitShowing("ButtonJoin");
    EXPECT_FALSE(Showing("ButtonLeave") || Showing("ButtonKick"));
    PhotographBoth("clan_foreign");
    Press("ButtonJoin");
    Await([] { return ShowsText("Đã gửi đơn xin gia nhập."); });
    Answer();

    // The request id is fetched now because the leader's later JOINRESPONSE has to name it.
    const std::vector<Data::JoinRequest> requests = leader.Applicants();
    Screen().Close();
    UI_Chat& chat = *UI_Chat::instanse;
    chat.Open();
    PlayUntil([&] { return chat.zarnNotice->GetNode()->ActiveSelf(); });
    // The leader accepts while the chat is open, so the panel has to drop its notice and unlock
    // the input without being opened again.
    EXPECT_EQ(leader.Status(RequestsID::JOINRESPONSE, requests.at(0).id, true), 1);
    PlayUntil([&] { return chat._inputMessage->interactable; });
    EXPECT_FALSE(chat.zarnNotice->GetNode()->ActiveSelf()) << "it still says that he has no clan";
    chat.Close();
    OpenOwnClan();
    Click(RowOf(leader.Account())->_demoteButton);
    EXPECT_TRUE(ShowsText("Chỉ Bang Chủ và Phó Bang Chủ được đuổi người hoặc đổi chức."));
    Press("ButtonEdit");
    EXPECT_FALSE(Form()._createConfirm->interactable);
    // Calls the handler past the disabled button, to see that the refusal is also told when a
    // request does go out.
    Form().CreateConfirm();
    Await([] { return ShowsText("Bạn không có quyền sửa thông tin bang."); });
    Answer();

    // A name half typed must outlive both the news of the promotion and the sync after it;
    // refilling the form from the new state would wipe it.
    Form().nameInput->SetText("Nửa chừng");
    leader.Send(RequestsID::PROMOTEMEMBER, Account().id);
    Await([] { return MessageBox::isActive(); });
    EXPECT_TRUE(ShowsText("Trần Quốc Tuấn đã thăng chức bạn trong bang."));
    Answer();
    AwaitSync();
    EXPECT_EQ(Form().nameInput->Text(), "Nửa chừng");
    Press("Create/ButtonCancel");
    PlayUntil([] {
        const auto own = RowOf(Account().id);
        // The row can be missing while the profile is being filled, so it is tested before its
        // text is read.
        return own && own->_rankText->Text() == "Trưởng Lão";
    });
    leader.Send(RequestsID::KICKMEMBER, Account().id);
    Await([] { return !Screen().isActive(); });
    EXPECT_FALSE(MessageBox::isActive()) << "a letter tells him";
}

TEST_F(ClanScreen, EditsAnswersTwoRequestsAtOnceAndLeaves) {
    SignIn({.seeds = {"midgame", "clanwar"}, .login = "hero_99"});
    OpenOwnClan();
    EXPECT_EQ(Profile().clanMembers.at(0)->id(), Account().id) << "the leader comes first";
    PhotographBoth("clan_profile");
    Press("ButtonEdit");
    Form().nameInput->SetText("Tên Mới");
    Press("Create/ButtonConfirm");
    AwaitShowing("Profile");
    EXPECT_FALSE(MessageBox::isActive());
    EXPECT_EQ(Read(Profile().nameText), "Tên Mới");

    Press("ButtonRequests");
    AwaitShowing("ButtonAccept");
    PhotographBoth("clan_requests");
    JoinRequestsPanel& requests = *Screen()._profileRequestsPanel;
    const Handle<UI_ClanJoinRequest> unknown = requests.requestItems.at(0);
    // An id that matches no request makes the server refuse this verdict, while the rejection of
    // the second row succeeds. Both are sent without waiting in between, so each answer has to
    // find its own row: the second disappears, and the first stays and can be pressed again.
    unknown->_data.id = 999;
    unknown->_acceptButton->clicked.Raise();
    requests.requestItems.at(1)->_rejectButton->clicked.Raise();
    Await([&] { return requests.requestItems.size() == 1; });
    EXPECT_EQ(requests.requestItems.at(0), unknown) << "the refusal belongs to the first verdict";
    EXPECT_TRUE(unknown->_acceptButton->interactable);
    Press("Requests/Panel/ButtonClose");

    AwaitShowing("Profile");
    Press("ButtonLeave");
    EXPECT_TRUE(ShowsText("Rời bang hội? Chức Bang Chủ sẽ được trao cho người khác."));
    Answer();
    Await([] { return !Screen().isActive(); });
    EXPECT_TRUE(ToastLine::instance->IsShowing("Bạn đã rời bang."));
    AwaitSync();
    EXPECT_LT(Account().clanID, 1);
}

TEST_F(ClanScreen, ASecondPressOnASlowLinePromotesNobodyFurtherAndLeavesOnce) {
    Testing::SlowRelay relay([this] { return server->Port(); });
    SignIn({.seeds = {"midgame", "clanwar"}, .login = "hero_99", .relayPort = relay.Port()});
    OpenOwnClan();
    const auto rankOf = [](std::int64_t member) { return RowOf(member)->_data.rank; };
    const std::int64_t member = Profile().clanMembers.at(1)->id();
    // Brings the member down to the lowest rank, one step at a time. Each request carries the rank
    // last seen, so the profile is synced and reopened before the next one.
    while (rankOf(member) != static_cast<int>(Data::ClanRank::member)) {
        Requests::DemoteMember(member, rankOf(member));
        AwaitSync();
        OpenOwnClan();
    }

    constexpr double kUntilAllIsPressed = 60;  // seconds
    relay.SetDelay(kUntilAllIsPressed);
    // The first confirmation sends the promotion, and its answer is held back by the relay. The
    // second finds it still pending and gets a notice instead of another request.
    for (int press = 0; press < 2; ++press) {
        Click(RowOf(member)->_PromoteButton);
        Answer();
    }
    EXPECT_TRUE(ShowsText("Máy chủ chưa trả lời."));
    // This question is asked while the row still shows the old rank and is answered after the
    // promotion has arrived. Confirming it must not lift the member from elder to the next rank,
    // so the player is told to look again.
    Click(RowOf(member)->_PromoteButton);
    relay.SetDelay(0);
    PlayUntil([&] { return rankOf(member) == static_cast<int>(Data::ClanRank::elder); });
    Answer();
    PlayUntil([] { return ShowsText("Bang đã thay đổi, hãy xem lại."); });
    AwaitShowing("Profile");
    EXPECT_EQ(rankOf(member), static_cast<int>(Data::ClanRank::elder));

    relay.SetDelay(kUntilAllIsPressed);
    Press("ButtonLeave");
    Answer();
    // The second question is still open when the answer to the first departure arrives. It has to
    // vanish with the window, because by then there is no clan left to leave.
    Press("ButtonLeave");
    relay.SetDelay(0);
    PlayUntil([] { return !Screen().isActive(); });
    EXPECT_FALSE(MessageBox::isActive()) << "he would read that he cannot leave";
}

TEST_F(ClanScreen, WhoeverIsPromotedStaysInView) {
    SignIn({.seeds = {"midgame", "clanwar"}, .login = "hero_99"});
    OpenOwnClan();
    const auto& rows = Profile().clanMembers;
    const std::int64_t member = rows.at(rows.size() - 1)->id();
    const auto isInView = [&] {
        return rows.list->Viewport()->ContainsScreenPoint(CenterOf(RowOf(member)->GetNode()));
    };
    ASSERT_FALSE(isInView());
    // Position 0 is the end of the list, where the last member stands. A promotion may move his
    // row, so the list has to follow him rather than keep its old position.
    rows.list->SetPosition(kVertical, 0);
    ASSERT_TRUE(isInView());
    const int rank = RowOf(member)->_data.rank;
    Click(RowOf(member)->_PromoteButton);
    Answer();
    PlayUntil([=] { return RowOf(member)->_data.rank != rank; });
    RunFrames(2);
    EXPECT_TRUE(isInView()) << "where he can be promoted again";
}

TEST_F(ClanScreen, AVerdictWhoseAnswerWasLostCanBeGivenAgain) {
    SignIn({.seeds = {"midgame", "clanwar"}, .login = "hero_99"});
    OpenOwnClan();
    Press("ButtonRequests");
    AwaitShowing("ButtonAccept");
    const Handle<UI_ClanJoinRequest> row = Screen()._profileRequestsPanel->requestItems.at(0);
    // The connection is cut before the verdict, so no answer will ever release the row. Signing in
    // again has to do it.
    Client::instance()->Disconnect(/*callEvent=*/false);
    row->_acceptButton->clicked.Raise();
    EXPECT_FALSE(row->_acceptButton->interactable);
    SessionEvents::signedIn.Raise();
    EXPECT_TRUE(row->_acceptButton->interactable);
}

TEST_F(ClanScreen, OrdersMembersAndSurvivesAStrangeRecord) {
    SignIn();
    // Neither the pattern nor the colour is usable, and the badge falls back to pattern_0. Filling
    // the member list to its maximum is what disables the join button.
    Data::Clan clan{.id = 5, .pattern = 99, .patternColor = "no colour"};
    clan.members.resize(Data::clanMaxMembers);
    clan.members[0] = {.id = 1, .townHallLevel = 5};
    clan.members[1] = {.id = 2, .rank = 77, .townHallLevel = 9};
    clan.members[2] = {.id = 3, .townHallLevel = 9};
    Answers::clanOpened.Raise({.clan = clan, .warMembers = {}});
    const auto& rows = Profile().clanMembers;
    // Hall level 9 puts ids 3 and 2 before id 1 with level 5. The unknown rank 77 does not raise
    // its holder to the top.
    EXPECT_THAT((std::array{rows.at(0)->id(), rows.at(1)->id(), rows.at(2)->id()}),
                testing::ElementsAre(3, 2, 1));
    EXPECT_EQ(Profile().badge._icon->sprite->Name(), "pattern_0");
    EXPECT_FALSE(Profile()._profileJoin->interactable) << "it is full";
}

TEST_F(ClanScreen, AnOpenClansTermsShowWhichOfThemThePlayerMisses) {
    SignIn();
    EXPECT_EQ(JoinTermsText({.minTownhallLevel = 1}),
              "Ai cũng vào được\nUy Danh tối thiểu 0\nCấp Nhà Chính tối thiểu 1");
    // The player has fewer than 5500 trophies, so that term alone is coloured; the terms he meets
    // stay plain.
    EXPECT_THAT(JoinTermsText({.minTrophies = 5500, .minTownhallLevel = 1}),
                testing::MatchesRegex("Ai cũng vào được\n<color=.*>Uy Danh tối thiểu 5500</color>\n"
                                      "Cấp Nhà Chính tối thiểu 1"));
}

TEST_F(ClanScreen, EveryRefusalIsToldInBothLanguages) {
    SignIn();
    using enum RequestsID;
    for (const RequestsID id : {JOINCLAN, LEAVECLAN, EDITCLAN, CREATECLAN}) {
        // Replies are fed in without a server, so codes that are hard to provoke are covered too.
        // The first text of the active layout must have a Vietnamese version, and nothing on
        // screen may be left untranslated.
        for (int code = 2; code <= 10; ++code) {
            Receive(id, code);
            const auto text =
                MessageBox::instance->Layouts().at(MessageBox::activeLayout()).texts[0];
            EXPECT_TRUE(ZARN_I18N::HasVi(text->Text())) << text->Text();
            EXPECT_THAT(Testing::UntranslatedTexts(), testing::IsEmpty());
            MessageBox::Close();
        }
    }
}

TEST_F(ClanScreen, PagesThroughTheClansAndTheRanking) {
    SignIn({.seeds = {"clans"}});
    // The order is first, previous, next, last. On page 1 of 2 the forward pair is enabled, on
    // page 2 the backward pair.
    const auto enabled = [](const Pager& pager) {
        return std::array{pager._firstButton->interactable, pager._prevButton->interactable,
                          pager._nextButton->interactable, pager._lastButton->interactable};
    };
    Screen().Open();
    AwaitShowing("UI_ClanItem");
    const ClanList& list = *Screen()._listPanel;
    EXPECT_EQ(enabled(*list.pager), (std::array{false, false, true, true}));
    PhotographBoth("clan_list");
    Press("Clans/Pager/ButtonNext");
    Await([] { return TextOf("Pager/Page") == "2/2"; });
    EXPECT_EQ(list.clanItems.size(), 1);
    EXPECT_EQ(enabled(*list.pager), (std::array{true, true, false, false}));
    Press("Clan/Elements/Panel/ButtonClose");

    UI_PlayersRanking& ranking = *UI_PlayersRanking::instanse;
    Press("Button_Ranking");
    AwaitShowing("UI_PlayerRank");
    // The ranking need not open at its top, so the test goes to the first page before it looks for
    // rank 1.
    Press("Pager/ButtonFirst");
    Await([&] { return ranking.items.at(0)->_clan.rank == 1; });
    PhotographBoth("ranking");
    // A page without players disables all four buttons, although page 2 of 3 would otherwise allow
    // both directions.
    ranking.OpenResponse({.page = 2, .pagesCount = 3, .players = {}});
    EXPECT_EQ(enabled(*ranking.pager), (std::array<bool, 4>{}));
    EXPECT_EQ(TextOf("Pager/Page"), "2/3");
    PhotographBoth("ranking_empty");
}

}  // namespace
}  // namespace Orvessa::Keepwright
