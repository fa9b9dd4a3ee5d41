// A raid with everyone in it, in both views. It leaves pictures named "show_<view>_<moment>".
#include <gmock/gmock.h>

#include "battle/presentation/shots.hpp"
#include "battle/presentation/slice_battle.hpp"
#include "battle/ui_scout.hpp"
#include "effects/numbers/damage_feedback.hpp"
#include "engine/scene/registry.hpp"
#include "figures/troops/npc_3d.hpp"
#include "heroes/attack/sect_contact.hpp"
#include "heroes/figure/char_3d.hpp"
#include "server/army/troops.hpp"
#include "session/slice_client.hpp"
#include "sprites/temp_art.hpp"
#include "stage/battle_on_show.hpp"
#include "tests/support/battle/presented_raid_test.hpp"
#include "tests/support/core/log_capture.hpp"
#include "tests/support/services/untranslated.hpp"
#include "tests/support/sim/raid.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;
using Data::UnitID;

// One way to look at the raid. The name goes into the pictures and the test's name, and empty
// options mean the 3D view.
struct View {
    std::string name;
    std::string sect;
    std::vector<std::string> options{};
};

// GoogleTest finds this by its signature and prints the name where it would otherwise print the
// bytes.
void PrintTo(const View& view, std::ostream* out) {
    *out << view.name;
}

class RaidLooks : public PresentedRaidTest, public testing::WithParamInterface<View> {
protected:
    // Adds one of each special troop on the server and waits for the client to learn of them, then
    // does the same for the hero. It has to come before the search, so that all of them are in the
    // bar.
    void Muster() {
        const std::int64_t account = Player::instanse->data.id;
        server->Do([&](Server::Realm& realm) {
            using enum UnitID;
            for (const UnitID kind : {siegecatapult, siegeballista, ysu, thuatsi}) {
                Server::GiveTroops(realm, account, kind, 1);
            }
        });
        AwaitSync();
        ZARN_SliceClient::ChooseSect(GetParam().sect);
        Await([] { return ZARN_SliceClient::PvpHero().has_value(); });
    }

    // Besides the picture, each moment is checked for texts without a translation.
    static void Look(std::string_view moment) {
        Photograph(fmt::format("show_{}_{}", GetParam().name, moment));
        EXPECT_THAT(UntranslatedTexts(), testing::IsEmpty()) << moment;
    }

    /// It has a 3D body, or a sprite with pixels.
    static bool CanBeSeen(Handle<Node> node) {
        const Handle<ZARN_DirSprite> driver = node->GetInTree<ZARN_DirSprite>();
        return node->GetInTree<ZARN_Npc3D>() || node->GetInTree<ZARN_Char3D>() ||
               (driver && !ZARN_TempArt::IsDriver(ZARN_TempArt::Load(driver->visual, "st01")));
    }

    // The last shot may be a ballista's, so the owner is checked. Past 0.4 of its way the boulder
    // is well in the air.
    static void AwaitBoulder() {
        FightUntil([] {
            const Handle<ZARN_SiegeShot> shot = ZARN_SiegeShot::last;
            return shot && shot->owner == UnitID::siegecatapult &&
                   shot->SimElapsed() > 0.4f * shot->travel;
        });
    }
};

// Fights the raid once for real and once from its report, with the same checks on what was left
// behind. The master's skill is awaited before the surrender, so that the raid contains it.
TEST_P(RaidLooks, EveryoneIsSeenInTheRaidAndItsReplay) {
    const LogCapture log;
    Start start = Midgame();
    start.options = GetParam().options;
    SignInToRaid(/*opponents=*/1, /*hallLevel=*/4, start);
    Muster();
    Search();
    LookAt({22, 22}, 5);
    RunFor(1);
    // The view without options is the 3D one; the flat one turns the 3D world off.
    EXPECT_EQ(ZARN_World3D::Shown(), GetParam().options.empty());
    ASSERT_TRUE(ZARN_SliceBattle::masterSkin);
    Look("preparation");

    for (const Handle<UI_BattleUnit>& card : Raid().bar.units) {
        // Two cards share a row: places 0 and 1 land at 14, places 2 and 3 at 15.
        const Int2 landing{9, 14 + card->GetNode()->SiblingIndex() / 2};
        LookAt(landing, 5);
        Deploy(card, landing, card->count());
    }
    ASSERT_FALSE(Raid().bar.HaveUnitLeftToPlace());
    FightFor(10);
    EXPECT_TRUE(Stage::HeroNode());
    for (const Handle<Node> unit : Raid().field.unitsOnGrid) {
        EXPECT_TRUE(CanBeSeen(unit)) << unit->Name();
    }
    for (const Handle<ZARN_GuardSkin>& guard : FindAll<ZARN_GuardSkin>()) {
        EXPECT_TRUE(CanBeSeen(guard)) << guard->visual;
    }
    LookAt({15, 19}, 4.5f);
    AwaitBoulder();
    Look("siege");
    LookAt({21, 21}, 4.5f);
    // Guarded by the assertion above: without a master there would be no skill to wait for.
    FightUntil([] { return ZARN_SliceBattle::tally.masterSkills > 0; });
    FightFor(3);
    Look("master");
    Raid().Surrender();
    PlayOut();
    GoHomeBy("ButtonOk");

    Press("Button_Reports");
    OpenLatestReplay();
    RunFor(1);
    Press("PanelReport/ButtonPlay");
    LookAt({15, 19}, 4.5f);
    AwaitBoulder();
    Look("replay");
    UI_Scout::instanse->Back();
    RunFrames();
    // Inactive shots count as well, so leaving the replay must remove them and not just hide them.
    EXPECT_TRUE(FindAll<ZARN_SiegeShot>(Inactive::Include).empty());
    EXPECT_TRUE(FindAll<ZARN_Npc3D>().empty());
    EXPECT_THAT(log.Errors(), testing::IsEmpty());
}

using RaidEnd = PresentedRaidTest;

// The count is taken after the fight is over, so that only the tick reported here can raise it.
// The wait of 1.5 seconds covers its delay.
TEST_F(RaidEnd, TheLastNumbersStillShow) {
    SignInToRaid();
    Search();
    Deploy(UnitID::barbarian, {10, 14}, 3);
    FightFor(5);
    Raid().Surrender();
    PlayOut();
    const int shown = ZARN_DamageFeedback::CntDot;
    ZARN_DamageFeedback::OnDotTick(0, 30, /*kind=*/0);  // of the last step; it shows a second later
    RunFor(1.5f);
    EXPECT_EQ(ZARN_DamageFeedback::CntDot, shown + 1);
}

// Feeds the client a report made by hand and plays it. The raider in it differs from the viewer by
// sect or by route, so the log tells whose hero was built.
class RaidReplay : public PresentedRaidTest {
protected:
    /// Plays a raid of 20 steps, in which a hero came alone. The viewer is on the first route of
    /// SECT_03.
    void Watch(const std::string& sect = "SECT_06", const std::string& route = "SECT_06_R1") {
        SignIn(Midgame());
        ZARN_SliceClient::ChooseSect("SECT_03");
        Await([] { return ZARN_SliceClient::PvpHero().has_value(); });
        // A copy, so that the viewer's own hero keeps his sect and route.
        Data::Unit raider = *ZARN_SliceClient::PvpHero();
        raider.zarnSect = sect;
        raider.zarnRoute = route;
        Data::BattleReport report = Samples::Raid(1);
        report.totalFrames = 20;
        report.frames = {
            {.frame = 1, .units = {{.id = raider.databaseID, .x = 10, .y = 14, .unit = raider}}}};
        // Handed over as an answer from the server, so the client opens the report by its usual
        // way.
        Receive(RequestsID::BATTLEREPORT, 1, report, Data::Player{.name = "x"});
        Press("PanelReport/ButtonPlay");
        LookAt({12, 16}, 4.0f);
    }
};

TEST_F(RaidReplay, ShowsTheRaiderAsHeWasAndNotTheViewer) {
    const LogCapture log;
    Watch();
    FightFor(10);
    Photograph("show_replay_raider");
    // SECT_06 is the raider's; the viewer's SECT_03 here would mean that the wrong hero was taken.
    EXPECT_TRUE(log.Has("REMOTE hero 3D sect=SECT_06"));
}

// Raider and viewer share a sect, so only the route can tell them apart.
TEST_F(RaidReplay, ShowsTheRouteOnWhichTheHeroFoughtThen) {
    const LogCapture log;
    Watch("SECT_03", "SECT_03_R2");
    FightFor(10);
    EXPECT_TRUE(log.Has("REMOTE hero 3D sect=SECT_03 code=TVC"));
}

TEST_F(RaidReplay, TheLastNumbersStillShow) {
    Watch();
    FightFor(20);
    bool shown = false;
    // The number has to be accepted for holding first. It must then come up by itself, as the wait
    // for a contact would never end.
    ASSERT_TRUE(SectNumbers::SectDeferNum([&] { shown = true; }));  // no blow will follow
    RunFor(1.5f);
    EXPECT_TRUE(shown);
}

// The view's name becomes part of the test's name, so it may hold only letters, digits and
// underscores, and no two views may share one.
INSTANTIATE_TEST_SUITE_P(Views, RaidLooks,
                         testing::Values(View{.name = "3d", .sect = "SECT_03"},
                                         View{.name = "flat",
                                              .sect = "SECT_01",
                                              .options = {"-zarnprofile", "LEGACY_2D", "-zarnqodev",
                                                          "1"}}),
                         [](const auto& view) { return view.param.name; });

}  // namespace
}  // namespace Orvessa::Testing
