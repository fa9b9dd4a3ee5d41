// How a large army lands and stands.
#include "battle/ui_search.hpp"
#include "combat/controls/picking.hpp"
#include "combat/unit_stack.hpp"
#include "session/player.hpp"
#include "sprites/skins/guard_skin.hpp"
#include "stage/battle_on_show.hpp"
#include "tests/support/battle/raid_test.hpp"
#include "tests/support/engine/widget_input.hpp"
#include "tests/support/sim/builders.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;
using Data::UnitID;

// A raid with thirty troops against a hall and two soldiers. The hall has index 0 and the soldiers
// 1 and 2, which the last test relies on.
class Crowd : public RaidTest {
protected:
    static constexpr int kTroops = 30;

    void SetUp() override {
        RaidTest::SetUp();
        SignIn();
        Player::instanse->timer = 1000;
        Player::instanse->data.units.clear();
        for (int i = 1; i <= kTroops; ++i) {
            Data::Unit& troop =
                Player::instanse->data.units.emplace_back(Samples::Bystander(UnitID::barbarian));
            // Ids run from 1 to 30; the crowd test splits the army into two kinds by odd and even.
            troop.databaseID = i;
            troop.ready = true;
        }
        Offer(Data::BattleType::normal);
        Raid().Display(
            {}, {Samples::House(Data::BuildingID::townhall, 30, 30), Soldier(34), Soldier(36)}, 7,
            Data::BattleType::normal);
        // The opponent's data is prepared after Display() returns, so the tests begin only once it
        // is there.
        Await([] { return Raid().session.HasOpponentBytes(); });
    }

    /// One of the garrison, too far away to take part.
    static Data::Building Soldier(int x) {
        Data::Building soldier = Samples::Master(x, 40);
        soldier.id = Data::BuildingID::guard;
        soldier.databaseID = x;
        soldier.zarnTag = Data::BuildingTag::kGarrisonMaster;
        soldier.zarnVisual = "TEMP_TROOP_DAO_01";
        return soldier;
    }

    // Begins the battle without a first landing. The confirmation must follow, as troops cannot go
    // on landing before it.
    static void Start() {
        Raid().ZarnEarlyStart();
        Answers::battleStarted.Raise({.confirmed = true});
    }

    // The live list itself and not a copy, so its size grows as troops land.
    static std::vector<Handle<BattleUnit>>& Figures() { return Raid().field.unitsOnGrid; }
};

TEST_F(Crowd, AHeldPressPutsOneTroopAfterAnotherWhereItIs) {
    Start();
    std::vector<Int2> landed;
    const Subscriber listener;
    // Notes the cell at the moment of landing, before the troop walks off. A position of 8.5 is
    // floored to cell 8.
    Stage::RaidEvents::unitSpawned.Connect(&listener, [&](Handle<Node> node) {
        const auto at = Raid().Sim()->_units.at(node->Get<BattleUnit>()->i).positionOnGrid();
        landed.emplace_back(FloorToInt(at.x), FloorToInt(at.y));
    });
    // The camera comes first, because the screen point of a cell depends on it.
    LookAt({8, 8}, 8);
    Raid().UnitSelected(UnitID::barbarian);
    PressMouse(ScreenOf({8, 8}));
    // The button stays down all the while, so a single press has to supply all three landings.
    ASSERT_TRUE(RunUntil([&] { return landed.size() >= 3; }));
    ReleaseMouse(ScreenOf({8, 8}));
    EXPECT_EQ(landed[0], Int2(8, 8));
    EXPECT_EQ(landed[2], Int2(8, 8));
}

TEST_F(Crowd, EachManOfACrowdStandsApartAndKeepsHisPlace) {
    Start();
    // Copied on purpose, so that changing the kind leaves the player's own list as it was. Id 1
    // comes first, so even places hold barbarians and odd places archers.
    for (Data::Unit troop : Player::instanse->data.units) {
        troop.id = troop.databaseID % 2 == 0 ? UnitID::archer : UnitID::barbarian;
        Raid().Sim()->AddUnit(troop, 5, 5, Raid().field.UnitCallbacks());
    }
    // One round of spreading and one frame. The crowd settles over many rounds, so this is called
    // in a loop.
    const auto spread = [] {
        ZARN_UnitStack::Apply(Stage::Units(), Stage::Buildings(), *Raid().Sim());
        RunFrames();
    };
    const auto offsets = [] {
        std::vector<Vec3> all;
        for (const Handle<BattleUnit>& figure : Figures()) {
            // Divided by the cell size, so the limits below are in cells.
            all.push_back(figure->positionOffset / Grid().cellSize);
        }
        return all;
    };
    FightUntil([] { return Figures().size() == kTroops; });
    // Puts everyone on the same point. Whatever separates them afterwards comes from the offsets
    // alone.
    for (Battle::Unit& unit : Raid().Sim()->_units) {
        unit.position = {7.5f, 7.5f};
    }
    for (int frame = 0; frame < 200; ++frame) {
        spread();
    }
    const std::vector<Vec3> settled = offsets();
    // Each pair is compared once. Nobody may stray three cells from his true place, and no two may
    // stand within 0.15 of a cell.
    for (int a = 0; a < kTroops; ++a) {
        EXPECT_LT(Length(settled[a]), 3);
        for (int b = 0; b < a; ++b) {
            EXPECT_GT(Distance(settled[a], settled[b]), 0.15f) << a << " and " << b;
        }
    }

    Vec3 middles[2]{};
    for (int man = 0; man < kTroops; ++man) {
        // Each kind has 15 men, so a weight of 2 / 30 for each adds up to the average place of the
        // kind.
        middles[man % 2] += settled[man] * (2.0f / kTroops);
    }
    EXPECT_GT(Distance(middles[0], middles[1]), 0.7f) << "each kind has a side of its own";

    // The march goes on, and one falls.
    Raid().Sim()->_units[3].health = 0;
    // Moves the whole army on by one cell together, so a man who keeps his place keeps his offset
    // too.
    for (Battle::Unit& unit : Raid().Sim()->_units) {
        unit.position = {8.5f, 7.5f};
    }
    FightFor(1);
    spread();
    int moved = 0;
    // Still read for all thirty, so the figure of the fallen man must remain in the list with its
    // place.
    const std::vector<Vec3> after = offsets();
    for (int man = 0; man < kTroops; ++man) {
        moved += Distance(settled[man], after[man]) > 0.001f ? 1 : 0;
    }
    EXPECT_LE(moved, 1) << "only the outermost comes in";
}

TEST_F(Crowd, DefendersStandApartOnceTheyHaveLeftTheirPostsAndAreClickedThere) {
    Start();
    std::vector<Battle::Building>& town = Raid().Sim()->_buildings;
    // Lets the soldiers settle for 60 frames, then returns how far apart their offsets are, in
    // cells. At their posts neither is shifted against the other, so the result is exactly 0.
    const auto apart = [&] {
        for (int frame = 0; frame < 60; ++frame) {
            ZARN_UnitStack::Apply(Stage::Units(), Stage::Buildings(), *Raid().Sim());
            RunFrames();
        }
        const auto offset = [](int index) {
            return Stage::BuildingNodeAt(index)->Get<ZARN_GuardSkin>()->positionOffset;
        };
        return Distance(offset(1), offset(2)) / Grid().cellSize;
    };
    EXPECT_EQ(apart(), 0);
    // Both now stand on one point away from their posts, which is when they have to make room for
    // each other.
    town[1].worldCenterPosition = town[2].worldCenterPosition = {30, 30};
    FightFor(1);
    EXPECT_GT(apart(), 0.4f);

    const auto man = Stage::BuildingNodeAt(1)->Get<ZARN_GuardSkin>();
    man->positionOffset = kRight * (2 * Grid().cellSize);  // as among many
    RunFor(1);
    // Clicks where the man is drawn, two cells from his true position. The pick has to follow the
    // picture and return his index, 1.
    const Vec2 seen(Camera::Main()->WorldToScreen(man->ds->GetNode()->Position()));
    EXPECT_EQ(Combat::ScreenPick(*Raid().Sim(), seen), 1);
}

}  // namespace
}  // namespace Orvessa::Testing
