// What the battle's screens make of towns and lists that are given by hand.
#include <gmock/gmock.h>

#include "battle/ui_battle_reports.hpp"
#include "battle/ui_scout.hpp"
#include "battle/ui_search.hpp"
#include "data/player_text.hpp"
#include "engine/text/rich_text.hpp"
#include "session/hero_injury.hpp"
#include "session/player.hpp"
#include "session/slice_client.hpp"
#include "stage/room.hpp"
#include "tests/support/battle/raid_test.hpp"
#include "tests/support/sim/builders.hpp"
#include "ui/dialogs/message_box.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;
using Data::BattleType;
using Data::BuildingID;
using Data::UnitID;

// Markup and an accented letter in one name. The labels are compared with Literal() of it, so a
// player's name has to appear as typed and must not restyle the text around it.
constexpr const char* kTaggedName = "<size=300>Bá</size>";

// Puts up the raid screen with a small fixed town. The tests first arrange the army in
// Player::instanse and the hero or the guild war in their own globals, then call Display(),
// because the screen decides from that state whether a battle may open.
class BattleScreen : public RaidTest {
protected:
    void SetUp() override {
        RaidTest::SetUp();
        SignIn();
        Player::instanse->timer = 1000;
        // Three of one kind, so they share the first card of the bar, which starts at "x3".
        Player::instanse->data.units = {Troop(1), Troop(2), Troop(3)};
    }

    // The id is what tells troops of one kind apart; the tap test later looks up number 3 by it.
    static Data::Unit Troop(std::int64_t id) {
        Data::Unit troop = Samples::Troop(UnitID::barbarian);
        troop.databaseID = id;
        troop.ready = true;
        return troop;
    }

    /// A hall at (10, 10), or (30, 31) in a war; a wall that a war leaves out; a hut off the grid.
    static std::vector<Data::Building> Town() {
        // The order matters: tests reach the wall as index 1, both in this list and in the
        // simulation's buildings.
        std::vector town{Samples::House(BuildingID::townhall, 10, 10), Samples::Wall(8, 8, 1000),
                         Samples::House(BuildingID::buildershut, -1, 5)};
        for (int i = 0; i < Count(town); ++i) {
            town[i].databaseID = 101 + i;
            // Only the hall gets a war column. All three share row 31, so a negative warX has to
            // be enough by itself to leave a building out of a war.
            town[i].warX = i == 0 ? 30 : -1;
            town[i].warY = 31;
        }
        return town;
    }

    // Returns whether the screen accepted the battle. The 7 is the opponent's id, which the war
    // test reads back from the sent bytes.
    bool Display(BattleType type = BattleType::normal,
                 const std::vector<Data::Building>& town = Town()) {
        Offer(type);
        const bool shown = Raid().Display({.name = Data::EncodeString(kTaggedName)}, town, 7, type);
        // The opponent's bytes are not ready as soon as Display() returns, so an accepted battle
        // waits for them. A refused one ends the wait at once, since there is nothing to wait for.
        Await([&] { return !shown || Raid().session.HasOpponentBytes(); });
        return shown;
    }

    // Plays the server's consent to the start. Until it is raised, a battle that has its first
    // troop takes no second one.
    static void Confirm() { Answers::battleStarted.Raise({.confirmed = true}); }
};

TEST_F(BattleScreen, AWarUsesTheWarLayoutAndSendsIt) {
    ASSERT_TRUE(Display());
    // The hall and the wall; the hut is dropped because its x is -1.
    EXPECT_EQ(Raid().Sim()->_buildings.size(), 2u);
    EXPECT_EQ(CellOf(First(BuildingID::townhall)), Int2(10, 10));
    EXPECT_EQ(Raid()._playerNameText->Text(), Literal(kTaggedName));
    EXPECT_TRUE(Showing("ButtonNext"));

    // Shown over the raid that is already open, so the old town must be cleared away and not added
    // to.
    ASSERT_TRUE(Display(BattleType::war));
    EXPECT_EQ(Grid().buildings.size(), 1u);
    EXPECT_EQ(CellOf(First(BuildingID::townhall)), Int2(30, 31));
    EXPECT_FALSE(Showing("ButtonNext"));
    // The bytes are compressed after they are serialized, so they are unpacked in the opposite
    // order.
    const auto sent =
        Data::Desrialize<Data::OpponentData>(Data::Decompress(Raid().session.opponentBytes));
    EXPECT_EQ(sent.id, 7);
    // The war column, not the 10 of the normal layout: the opponent is sent as he is fought.
    EXPECT_EQ(sent.buildings.value().at(0).x, 30);
}

TEST_F(BattleScreen, SpellsAloneAreNoArmyButAHeroIs) {
    Player::instanse->data.units.clear();
    // A ready spell with no troop beside it. Display() must refuse and leave the screen closed.
    Player::instanse->data.spells = {{.ready = true}};
    EXPECT_FALSE(Display());
    EXPECT_TRUE(ShowsText("Bạn chưa có quân để xuất chiến."));
    EXPECT_FALSE(Raid().isActive());

    ZARN_SliceClient::battleHero = Samples::Hero({});
    // The hero makes an army for a quest but not for a war, so the same state gives two answers.
    EXPECT_FALSE(Display(BattleType::war));
    EXPECT_TRUE(Display(BattleType::quest));
    // There is no barbarian card in this army, so nothing becomes selected and the tap on the
    // ground can only ask for the hero.
    Raid().UnitSelected(UnitID::barbarian);
    Raid().PlaceUnit(0, 0);
    EXPECT_TRUE(ShowsText("Chọn nhân vật ở góc dưới")) << "there is nobody else";

    ZARN_SliceClient::state = std::make_shared<ZarnState>(ZarnState{.heroKoSec = 300});
    EXPECT_FALSE(Display(BattleType::quest)) << "he recovers";
    // The injury state from above still holds; this flag alone turns the refusal into consent.
    Stage::guildWar.attacking = true;
    EXPECT_TRUE(Display(BattleType::quest)) << "but always fights for his clan";
}

TEST_F(BattleScreen, TapsBecomeDeploymentsOnlyOnFreeGroundOfABattleThatRuns) {
    Display();
    const Handle<UI_BattleUnit> card = Raid().bar.units.at(0);
    EXPECT_EQ(card->_haveText->Text(), "x3");
    card->Select();
    // Selecting the chosen card again must leave it chosen and not switch it off.
    card->Select();
    EXPECT_TRUE(card->_selectEffects->ActiveSelf());
    // This cell belongs to the hall at (10, 10), and the next tap lies three columns outside the
    // grid. Neither may use up a troop or end the preparation.
    Raid().PlaceUnit(11, 11);
    Raid().PlaceUnit(-3, 0);
    EXPECT_TRUE(ShowsText("Chỗ này quá xa"));
    EXPECT_TRUE(Raid().ZarnPreBattle());

    // Column -2 is still accepted where -3 was too far. The tap after it comes before the server's
    // consent and is ignored, so the card falls from 3 to 2 and not to 1.
    Raid().PlaceUnit(-2, 46);
    Raid().PlaceUnit(1, 1);
    EXPECT_EQ(card->_haveText->Text(), "2");
    Confirm();
    // These two taps use up the last two troops, and an empty card gives up its selection, hence
    // the -1.
    Raid().PlaceUnit(2, 2);
    Raid().PlaceUnit(3, 3);
    EXPECT_EQ(Raid().bar.selectedUnit, -1);
    // Replaces whatever message is still on show, so the text checked below has to come from the
    // Select() that follows.
    Toast("");
    card->Select();
    EXPECT_FALSE(Raid().bar.Selected());
    EXPECT_TRUE(ShowsText("Loại quân này đã thả hết."));

    FightFor(3);
    EXPECT_EQ(Raid().field.unitsOnGrid.size(), 3u);
    // The third troop landed in cell (3, 3), whose middle is 3.5. The tolerance of one cell leaves
    // room for the steps it takes during the fight.
    EXPECT_NEAR(Raid().Sim()->_units.at(Raid().field.FindUnit(3)->i).positionOnGrid().x, 3.5f, 1);
}

TEST_F(BattleScreen, OnlyACastWaitsForTheServerAndARefusedHeroIsSpent) {
    ZARN_SliceClient::battleHero = Samples::Hero({Samples::Skill(0)});
    // Refuses whatever hero is put down. He must then be missing from the simulation, yet his card
    // still drops to 0.
    Stage::RaidHooks::refusesHero.Fill([](Data::Unit&) { return true; });
    Display(BattleType::quest);
    Raid().UnitSelected(UnitID::chuongmon);
    Raid().PlaceUnit(0, 0);
    Confirm();

    std::size_t sent = 0;
    std::size_t applied = 0;
    const Subscriber listener;
    // Both counts are taken inside the handler, at the moment of sending, because later frames may
    // change the simulation's list. The batch holds two commands, but just the steering one has
    // been applied by then; the cast is still waiting.
    Stage::RaidEvents::commandsSent.Connect(&listener, [&](int, const auto& commands) {
        sent = commands.size();
        applied = Raid().Sim()->zarnCmds.size();
    });
    // The results are running numbers: the first command gets 1 and the next gets 2.
    EXPECT_EQ(Stage::RaidHooks::sendCommand({.type = Data::ZarnCmdType::kCast}), 1);
    EXPECT_EQ(Stage::RaidHooks::sendCommand({.type = Data::ZarnCmdType::kSteer}), 2);
    FightFor(3);
    EXPECT_EQ(sent, 2u);
    EXPECT_EQ(applied, 1u);
    EXPECT_TRUE(Raid().Sim()->_units.empty());
    EXPECT_EQ(Raid().bar.units.at(0)->count(), 0);
}

TEST_F(BattleScreen, APressOnTheGroundNamesTheKeysOfAimedSkillsAlone) {
    using namespace Data::ZarnTarget;
    // Keys count from 1 by place in the list. In the second case the SELF skill at place 2 is not
    // aimed, so keys 1 and 3 are named; in the first case no skill is aimed and the text only
    // speaks of walking there.
    const struct {
        std::vector<int> modes;
        std::string_view ending;
    } cases[] = {{{AUTO_TARGET, SELF}, "đi tới đó."}, {{CIRCLE, SELF, LINE}, "thả): 1, 3."}};
    for (const auto& c : cases) {
        std::vector<Data::ZarnHeroSlot> skills;
        // Makes one skill slot for each mode and keeps the order, on which the key numbers depend.
        std::ranges::transform(c.modes, std::back_inserter(skills), Samples::Skill);
        ZARN_SliceClient::battleHero = Samples::Hero(skills);
        Display(BattleType::quest);
        Raid().UnitSelected(UnitID::chuongmon);
        Raid().PlaceUnit(0, 0);
        Confirm();
        FightFor(3);
        RunFor(2.1f);  // until then it says that the card is spent
        // The hero is already on the field, so this tap has no one to put down and brings up the
        // hint instead.
        Raid().PlaceUnit(1, 1);
        EXPECT_THAT(ToastLine::instance->toastText->Text(), testing::EndsWith(c.ending));
    }
}

TEST_F(BattleScreen, NothingWaitsForAHeroWhoRecovers) {
    ZARN_SliceClient::battleHero = Samples::Hero({});
    ZARN_SliceClient::state = std::make_shared<ZarnState>(ZarnState{.heroKoSec = 300});
    // Accepted because of the three troops; the injured hero adds nothing to the army.
    ASSERT_TRUE(Display(BattleType::quest));
    Raid().PlaceUnit(0, 0);
    EXPECT_TRUE(ShowsText("Chọn lính ở góc dưới")) << "he cannot be put down";

    Raid().UnitSelected(UnitID::barbarian);
    Raid().PlaceUnit(0, 0);
    ZARN_HeroInjuryUI::battleStart = -1;
    Confirm();
    // With the tap before the start, this lands all three troops. Nobody is then left on the bar
    // but the hero, and he must not keep the battle open.
    Raid().PlaceUnit(1, 1);
    Raid().PlaceUnit(2, 2);
    FightFor(3);
    EXPECT_FALSE(Raid().Sim()->end);
    // Kills the army directly in the simulation. The end is noticed in the frames that follow, so
    // the check has to come after FightFor().
    for (Sim::Unit& troop : Raid().Sim()->_units) {
        troop.health = 0;
    }
    FightFor(3);
    EXPECT_TRUE(Raid().Sim()->end);
    // The value is static and would otherwise carry over into later tests.
    ZARN_HeroInjuryUI::battleStart = 0;
}

TEST_F(BattleScreen, AWallShowsItsBarOnlyForAWhileAfterAHit) {
    Display();
    // Looks the building up again on each call, so it reports the state of the current frame.
    const auto shows = [](BuildingID kind) {
        return First(kind)->healthBar->GetNode()->ActiveSelf();
    };
    RunFrames();
    EXPECT_TRUE(shows(BuildingID::townhall));
    EXPECT_FALSE(shows(BuildingID::wall));
    // Index 1 is the wall with 1000 health, so 250 fills a quarter of its bar. The bar appears
    // because the health fell, without any blow being simulated.
    Raid().Sim()->_buildings.at(1).health = 250;
    RunFor(3.8f);
    EXPECT_TRUE(shows(BuildingID::wall));
    EXPECT_FLOAT_EQ(First(BuildingID::wall)->healthBar->bar->fillAmount, 0.25f);
    // The bar is still there after 3.8 seconds and gone by 4.2, so the time it stays lies between
    // the two.
    RunFor(0.4f);
    EXPECT_FALSE(shows(BuildingID::wall));
}

TEST_F(BattleScreen, AGuildBaseThatIsOnlyViewedNeverStarts) {
    Stage::guildWar = {.attacking = true, .viewOnly = true};
    Display();
    Raid().UnitSelected(UnitID::barbarian);
    Raid().PlaceUnit(0, 0);
    // Runs past the end of the preparation, the moment at which a battle could otherwise begin by
    // itself. The tap above must not have begun it either.
    RunFor(Data::battlePrepDuration + 1);
    EXPECT_TRUE(Raid().ZarnPreBattle());
    EXPECT_FALSE(Showing("ButtonNext") || Showing("~ZARN_StartBattle"));
    EXPECT_EQ(Raid().loot.zarnLootGold->Text(), "Bang Chiến: XEM căn cứ · phá 0%");
    Raid().Close();
    EXPECT_FALSE(Stage::guildWar.attacking || Stage::guildWar.viewOnly)
        << "the next stronghold is no guild's";
}

TEST_F(BattleScreen, TheSectLineNamesOnlyWhatHasAName) {
    // The sect line shows "Nga Mi" from this name: the tags are removed and the part from the dot
    // onwards is dropped. Element 3 supplies the coloured ending.
    ZARN_SliceClient::state = std::make_shared<ZarnState>(ZarnState{
        .sects = {{.id = "SECT_02", .displayName = "<b>Nga Mi</b> · Kiếm", .element = 3}}});
    // A tag that opens and never closes, 100,001 characters long. It must come through whole, and
    // stripping tags must cope with the length.
    const std::string endless = "<" + std::string(100'000, 'x');
    const struct {
        std::string sect;
        BattleType type;
        std::string line;
    } cases[] = {
        {"SECT_02", BattleType::normal, "Chưởng Môn: Nga Mi  ·  <color=#8CC7FF>Hệ Thủy</color>"},
        {"SECT_02", BattleType::quest, ""},
        {"Sơn Tặc", BattleType::normal, "Chưởng Môn: Sơn Tặc"},
        {endless, BattleType::normal, "Chưởng Môn: " + endless},
        {"SECT_99", BattleType::normal, ""}};
    for (const auto& c : cases) {
        std::vector<Data::Building> town = Town();
        // Set on the wall, so the sect is found even when the hall does not carry it.
        town[1].zarnSect = c.sect;
        Display(c.type, town);
        // A hidden line counts as an empty text, and its label is read only when the line is
        // showing.
        EXPECT_EQ(Showing("~ZARN_OppSect") ? TextOf("~ZARN_OppSect/Txt") : "", c.line);
    }
}

TEST_F(BattleScreen, ASearchIsOfferedWhileTheGoldReachesItsPrice) {
    // The limit is inclusive: 10 gold pays a price of 10, and 9 does not.
    for (const int gold : {10, 9}) {
        Player::instanse->gold = gold;
        UI_Search::instanse->SetStatus(true);
        EXPECT_EQ(UI_Search::instanse->_costText->Text(), "10 Vàng");
        EXPECT_EQ(UI_Search::instanse->_findButton->interactable, gold == 10);
    }
    // The loop above ends with 9 gold. Without this the button could stay off for want of gold,
    // whatever the answer says.
    Player::instanse->gold = 10;
    for (const int status : {2, UI_Search::kIgnored}) {
        UI_Search::instanse->_findButton->interactable = false;  // as while a search runs
        Receive(RequestsID::BATTLEFIND, std::int64_t{0}, status, 0);
        EXPECT_TRUE(UI_Search::instanse->_findButton->interactable) << status;
    }
}

TEST_F(BattleScreen, ReportRowsTellWinsAndOfferRevengeForTwoDays) {
    const Data::Player& player = Player::instanse->data;
    const std::int64_t me = player.id;
    const std::int64_t other = me + 1;
    // The attacker wins with at least one star and the defender with none. Revenge is for the
    // defender, even after a win, and ends at exactly 48 hours; 47.98 hours is 72 seconds short of
    // that. A report in which both sides are the player counts as a defence but offers no revenge.
    const struct {
        std::int64_t attacker, defender;
        int stars;
        double hoursAgo;
        bool won, revenge;
    } cases[] = {{me, other, 1, 1, true, false},
                 {me, other, 0, 1, false, false},
                 {other, me, 0, 47.98, true, true},
                 {other, me, 1, 48, false, false},
                 {me, me, 0, 1, true, false}};
    for (const auto& c : cases) {
        Answers::reportsListed.Raise({{.attacker = c.attacker,
                                       .defender = c.defender,
                                       .username = Data::EncodeString(kTaggedName),
                                       .time = player.nowTime.AddSeconds(-3600 * c.hoursAgo),
                                       .stars = c.stars}});
        // Each list replaces the one before, so a single row remains on every pass.
        ASSERT_EQ(UI_BattleReports::instanse->items.size(), 1u);
        const UI_BattleReportsItem& row = *UI_BattleReports::instanse->items[0];
        EXPECT_EQ(row._backgroundVictory->ActiveSelf(), c.won) << &c - cases;
        // The button's handle is empty when no revenge is offered; the number printed on failure
        // is the place of the case in the table.
        EXPECT_EQ(bool(row._revengeBtn), c.revenge) << &c - cases;
        EXPECT_EQ(row._nameText->Text(), Literal(kTaggedName));
    }
}

TEST_F(BattleScreen, ARaidTakesThePlaceOfAllThatIsOnShowButNotOfAMatch) {
    // Plays the server's answer to a scouting request and reports whether the scout screen came up
    // for it.
    const auto scout = [] {
        Receive(RequestsID::SCOUT, 1, BattleType::normal, Data::Player{.buildings = Town()});
        return UI_Scout::instanse->isActive();
    };
    Stage::room.isOpen = true;
    Stage::guildWar.attacking = true;
    // The scout has to fail for Display() to be tried at all, so this line checks both refusals in
    // turn. The refused raid also gives up the guild attack.
    EXPECT_FALSE(scout() || Display());
    EXPECT_FALSE(Stage::guildWar.attacking);
    EXPECT_TRUE(Stage::IsShowing(Stage::View::Home));
    Stage::room = {};

    UI_BattleReports::instanse->Open();
    EXPECT_TRUE(scout());
    EXPECT_FALSE(UI_BattleReports::instanse->isActive());
    UI_BattleReports::instanse->Open();
    // Opens over both the scout and the reports and must close the two of them.
    ASSERT_TRUE(Display());
    EXPECT_FALSE(UI_Scout::instanse->isActive() || UI_BattleReports::instanse->isActive());
    // A raid is not pushed aside by a scout's late answer, though another raid may replace it
    // below.
    EXPECT_FALSE(scout());
    EXPECT_EQ(Grid().buildings.size(), 2u) << "the raid's town still stands";
    ASSERT_TRUE(Display(BattleType::war));
    EXPECT_EQ(Grid().buildings.size(), 1u);
    GoHomeBy("InfoPanel/ButtonClose");
}

TEST_F(BattleScreen, AScoutedWarLayoutShowsOnlyWhatIsPlacedOnIt) {
    Receive(RequestsID::SCOUT, 1, BattleType::war,
            Data::Player{.name = Data::EncodeString(kTaggedName), .buildings = Town()});
    // Only the hall has a war column; the wall and the hut have -1 and stay away.
    ASSERT_EQ(Grid().buildings.size(), 1u);
    EXPECT_EQ(CellOf(Grid().buildings[0]), Int2(30, 31));
    LookAt({30, 31});
    Photograph("raid_scout");
    GoHomeBy("ButtonBack");
}

}  // namespace
}  // namespace Orvessa::Testing
