// What the client tells a player of the battlefield: the task, the news, the HUD's texts.
#include <gmock/gmock.h>

#include "realtime/battlefield/fire.hpp"
#include "realtime/battlefield/news.hpp"
#include "realtime/battlefield/objective.hpp"
#include "realtime/battlefield/texts.hpp"
#include "tests/support/engine/seen.hpp"
#include "tests/support/launch/launch_options.hpp"

namespace Orvessa::Keepwright {
namespace {

using testing::HasSubstr;
using testing::Not;
using Testing::Seen;

// Keys of the structures in match.bfB. Events name a structure by 30000 plus its key.
constexpr int kFoeTower = 1;
constexpr int kFoeGate = 2;
constexpr int kFoeHall = 3;
constexpr int kOwnGate = 4;
constexpr int kOwnHall = 5;

/// The own hero, of team 0, stands at (50, 50).
class BattlefieldAdvice : public testing::Test {
protected:
    // All places lie on the line z = 50, so distances are differences in x: own hall 20, own gate
    // 40, hero 50, foe's tower 90, gate 140 and hall 160. Of the structures only the foe's tower
    // can be attacked at first.
    BattlefieldAdvice() {
        Testing::LaunchWith({"-zarnlang", "vi"});
        match.map.camps[0] = {.bfKho = {10, 50}, .bfDepot = {20, 50}};
        match.bfB = {{kFoeTower, Structure(BfCodes::BB_OUTER, 1, {90, 50})},
                     {kFoeGate, Structure(BfCodes::BB_GATE, 1, {140, 50})},
                     {kFoeHall, Structure(BfCodes::BB_HALL, 1, {160, 50})},
                     {kOwnGate, Structure(BfCodes::BB_GATE, 0, {40, 50})},
                     {kOwnHall, Structure(BfCodes::BB_HALL, 0, {20, 50})}};
        match.bfB.at(kFoeTower).attackable = true;
        match.state.bfPhase = BfCodes::FIGHTING;
        match.state.bfLeft = 300;
        own.ent = 1;
        // Holds markup on purpose, to show that a name cannot format the text around it.
        own.name = "<b>An";
        foe.ent = 2;
        foe.team = 1;
        foe.name = "Địch A";
    }

    static BfB Structure(BfCodes::Structure kind, std::uint8_t team, MpPoint place) {
        BfB structure;
        structure.kind = kind;
        structure.team = team;
        // Lane 1 is the middle one, which the texts call GIỮA.
        structure.lane = 1;
        structure.place = place;
        return structure;
    }
    void AddNpc(BfCodes::Npc kind, float x) {
        // The kind serves as the key too, so a second soldier of the same kind would replace the
        // first.
        match.bfN[kind] = {.id = kind, .kind = kind, .team = 1, .vis = {x, 0, 50}};
    }
    std::string Task() const {
        // The same two steps throughout: the match and the seeker give an objective, or none, and
        // the phase and the objective give the text.
        return BfObjectiveText(match.state.bfPhase, BfObjective(match, seeker));
    }
    std::string NewsOf(const BfEvent& event) {
        // Only entities 1 and 2 can be found. The tests use 9 for somebody the client does not
        // know. No news comes back as an empty text.
        const BfListener listener{.ent = 1, .team = 0, .isWar = isWar, .find = [this](int ent) {
                                      return ent == 1 ? &own : ent == 2 ? &foe : nullptr;
                                  }};
        const std::optional<BfNews> news = BfNewsOf(event, match, listener);
        return news ? news->text : "";
    }

    BfMatch match;
    BfSeeker seeker{.place = {50, 50}};
    Ent own;
    Ent foe;
    bool isWar = false;
};

TEST_F(BattlefieldAdvice, TowersShootAtHeroesOnlyWhileNoSoldierIsNear) {
    constexpr MpPoint kBeforeTower{85, 50};
    // The place is 5 from the tower and threatened, while 80 is 10 away and out of its reach.
    EXPECT_TRUE(BfFire(match, 0).Threatens(kBeforeTower));
    EXPECT_FALSE(BfFire(match, 1).Threatens(kBeforeTower));
    EXPECT_FALSE(BfFire(match, 0).Threatens({80, 50}));
    EXPECT_FALSE(BfFire(match, 0).Threatens({140, 50})) << "a gate does not shoot";
    // Both ends are about 10.8 from the tower, but the middle of the way, (84, 50), is only 6 from
    // it. Checking the ends alone would miss that.
    EXPECT_TRUE(BfFire(match, 0).Threatens({84, 41}, {84, 59})) << "the way between";

    AddNpc(BfCodes::BK_MELEE, 86);
    EXPECT_TRUE(BfFire(match, 0).Threatens(kBeforeTower)) << "its own soldier";
    // The same soldier changes sides, so that he now stands with the hero. One is not enough to
    // draw the fire, but two are.
    match.bfN.begin()->second.team = 0;
    EXPECT_TRUE(BfFire(match, 0).Threatens(kBeforeTower)) << "a single one soon falls";
    BfN& mate = match.bfN[1000];
    mate = match.bfN.begin()->second;
    EXPECT_FALSE(BfFire(match, 0).Threatens(kBeforeTower));
    // Reaches asks for the range alone and ignores soldiers, while Threatens counts them. A dead
    // tower does neither.
    EXPECT_TRUE(BfFire(match, 0).Reaches(kBeforeTower));
    match.bfB.at(kFoeTower).dead = true;
    EXPECT_FALSE(BfFire(match, 0).Reaches(kBeforeTower));
}

TEST_F(BattlefieldAdvice, NamesTheWeightiestTaskFirst) {
    // From here on each change adds to the state and takes little back, so a new text shows that
    // the new task outweighs those still open: tower, general, hall, wagon, sack on the ground,
    // sack in hand, end of the match.
    EXPECT_EQ(Task(), "ĐI CÙNG LÍNH — THÁP GIỮA");
    // The general is no task while the foe's gate stands.
    AddNpc(BfCodes::BK_GEN, 150);
    EXPECT_EQ(Task(), "ĐI CÙNG LÍNH — THÁP GIỮA");
    match.bfB.at(kOwnGate).dead = true;  // the wrong side's
    EXPECT_EQ(Task(), "ĐI CÙNG LÍNH — THÁP GIỮA");
    match.bfB.at(kFoeGate).dead = true;
    EXPECT_EQ(Task(), "CỔNG ĐÃ VỠ — HẠ ĐẠI TƯỚNG ĐỂ MỞ NHÀ CHÍNH");
    // The hall's time has come, but the task goes by its attackable flag, which is still off.
    match.state.bfHallOpen = {5, 5};
    EXPECT_EQ(Task(), "CỔNG ĐÃ VỠ — HẠ ĐẠI TƯỚNG ĐỂ MỞ NHÀ CHÍNH") << "it cannot be attacked";
    match.bfB.at(kFoeHall).attackable = true;
    EXPECT_EQ(Task(), "NHÀ CHÍNH ĐỊCH ĐANG MỞ — PHÁ NGAY!");
    AddNpc(BfCodes::BK_CART, 60);
    EXPECT_EQ(Task(), "ĐI CÙNG LÍNH — PHÁ XE LƯƠNG");
    // The sack lies 24.9 from the hero. While somebody carries it, there is nothing to pick up and
    // the wagon stays the task.
    match.bfSacks = {{.x = ToBfUnits(74.9f), .z = ToBfUnits(50), .carrier = 2}};
    EXPECT_EQ(Task(), "ĐI CÙNG LÍNH — PHÁ XE LƯƠNG");
    match.bfSacks[0].carrier = BfSack::kNobody;
    EXPECT_EQ(Task(), "ĐI CÙNG LÍNH — NHẶT BAO LƯƠNG");
    seeker.carries = true;
    EXPECT_EQ(Task(), "MANG BAO LƯƠNG VỀ TRẠM / KHO NHÀ");
    // From x = 50 the depot at 20 is nearer than the store at 10.
    EXPECT_EQ(BfObjective(match, seeker)->at, Vec3(20, 0, 50));
    match.state.bfPhase = BfCodes::OVER;
    EXPECT_EQ(Task(), "HẾT TRẬN");
    EXPECT_EQ(BfObjectiveText(BfCodes::FIGHTING, std::nullopt), "GIỮ ĐƯỜNG CÙNG LÍNH NHÀ");
}

TEST_F(BattlefieldAdvice, SendsHimToTheNearestStructureThatIsOpen) {
    match.bfB.at(kFoeHall).attackable = true;
    // The tower is 30 away and the hall 40. Ten further on it is the other way round.
    seeker.place = {120, 50};
    EXPECT_EQ(Task(), "ĐI CÙNG LÍNH — THÁP GIỮA");
    seeker.place = {130, 50};
    EXPECT_EQ(Task(), "ĐI CÙNG LÍNH — NHÀ CHÍNH");
    // The hall keeps its attackable flag, so death has to be checked as well.
    match.bfB.at(kFoeHall).dead = true;
    EXPECT_EQ(Task(), "ĐI CÙNG LÍNH — THÁP GIỮA");
}

TEST_F(BattlefieldAdvice, CallsOutWhatConcernsThePlayer) {
    const struct {
        BfEvent event;
        std::string_view text;
    } cases[] = {
        {{.type = BfCodes::BE_BDOWN, .b = 30000 + kOwnGate, .value = 50}, "TA MẤT CỔNG GIỮA  +50"},
        {{.type = BfCodes::BE_BDOWN, .b = 30000 + kFoeHall}, "ĐÃ PHÁ NHÀ CHÍNH"},
        {{.type = BfCodes::BE_BDOWN, .b = 30099}, ""},
        {{.type = BfCodes::BE_CARTHIT, .a = 1}, ""},
        {{.type = BfCodes::BE_CARTOK, .a = 1}, "XE LƯƠNG ĐỊCH ĐÃ TỚI TRẠM"},
        {{.type = BfCodes::BE_SACKOK, .a = 1, .value = 5}, "GIAO BAO LƯƠNG  +5"},
        {{.type = BfCodes::BE_SACKOK, .a = 9, .value = 20}, "ĐỊCH GIAO BAO LƯƠNG  +20"},
        {{.type = BfCodes::BE_KILL, .a = 1, .b = 2}, "HẠ Địch A"},
        {{.type = BfCodes::BE_KILL, .a = 9, .b = 1}, "BỊ QUÂN ĐỊCH HẠ"},
        {{.type = BfCodes::BE_KILL, .a = 2, .b = 9}, ""},
        {{.type = BfCodes::BE_STREAK, .a = 9, .value = 10},
         "? ĐÃ LIÊN TRẢM 10 NGƯỜI!\n<size=70%>ĐỘC BÁ VÕ LÂM</size>"},
        {{.type = BfCodes::BE_STREAK, .a = 9, .value = 4},
         "? ĐÃ LIÊN TRẢM 4 NGƯỜI!\n<size=70%>TAM LIÊN TRẢM</size>"},
        {{.type = BfCodes::BE_STREAKEND, .a = 2, .b = 9, .value = 4},
         "Địch A CHẶN ĐỨNG ?\n<size=70%>đang liên trảm 4 người</size>"},
        {{.type = BfCodes::BE_HALLOPEN}, ""},
        {{.type = 200}, ""},
    };
    for (const auto& [event, text] : cases) {
        EXPECT_EQ(Seen(NewsOf(event)), text) << int{event.type};
    }
    // What players have written is no markup.
    const std::string blood = NewsOf({.type = BfCodes::BE_FIRSTBLOOD, .a = 1, .b = 2});
    EXPECT_EQ(Seen(blood), "GIỌT MÁU ĐẦU TIÊN: " + Seen(BfName(own)) + " HẠ Địch A");
    // Seen on both sides would hide a change in the raw text, so the tag is looked for there too.
    EXPECT_THAT(blood, Not(HasSubstr("<b>")));
    // In a war the wagon's value is announced as gold for the whole side.
    isWar = true;
    EXPECT_EQ(NewsOf({.type = BfCodes::BE_BDOWN, .b = 30000 + kFoeHall, .value = 100}),
              "ĐÃ PHÁ NHÀ CHÍNH  +100");
    EXPECT_EQ(NewsOf({.type = BfCodes::BE_CARTDOWN, .a = 1, .value = 300}),
              "CƯỚP ĐƯỢC XE LƯƠNG ĐỊCH — CẢ PHE +300 VÀNG");
}

TEST(BfCallBanner, GivesWayOnlyToWeightierCallsAndToTime) {
    BfCallBanner banner;
    EXPECT_EQ(banner.At(0), nullptr);
    EXPECT_TRUE(banner.BfCall({.text = "a", .prio = BfNews::STREAK}, 0));
    // The refused call is not kept for later: when the first one runs out, between 2.7 and 2.9
    // seconds, nothing takes its place.
    EXPECT_FALSE(banner.BfCall({.text = "b", .prio = BfNews::PERSONAL}, 1));
    EXPECT_EQ(banner.At(2.7f)->text, "a");
    EXPECT_EQ(banner.At(2.9f), nullptr);
    EXPECT_TRUE(banner.BfCall({.text = "b", .prio = BfNews::OBJECTIVE}, 3));
    // Equal weight is enough to replace a call, so the latest of two is shown.
    EXPECT_TRUE(banner.BfCall({.text = "c", .prio = BfNews::OBJECTIVE}, 3));
    EXPECT_EQ(banner.At(3)->text, "c");
}

TEST_F(BattlefieldAdvice, TellsWhatTheShopSells) {
    EXPECT_EQ(BfTexts::Clock({.bfPhase = BfCodes::FIGHTING, .bfLeft = 65}), "1:05");
    EXPECT_EQ(BfTexts::Clock({.bfPhase = BfCodes::PREPARING, .bfLeft = 65}), "CHUẨN BỊ 65");
    const struct {
        int held;
        bool inShop;
        std::string_view text;
    } bottles[] = {
        {0, true, "MUA 90"}, {3, true, "MUA 90 · x3"}, {3, false, "x3"}, {100, true, "x100"}};
    for (const auto& [held, inShop, text] : bottles) {
        EXPECT_EQ(BfTexts::Bottle(held, BfShop::kPotion, inShop), text);
    }
    EXPECT_EQ(BfTexts::Scroll({.bfScr = 1, .bfSpd = 31}, true), "THẦN HÀNH\n1 · 2");
    EXPECT_EQ(BfTexts::Scroll({.bfSpd = 31}, true), "MUA\n25");
    EXPECT_EQ(BfTexts::Shop({.bfPhase = BfCodes::FIGHTING, .bfMana = 1}, false), "");
    EXPECT_NE(BfTexts::Shop({.bfPhase = BfCodes::FIGHTING}, false), "");
}

TEST_F(BattlefieldAdvice, RanksTheOwnHeroOnTheGloryBoard) {
    BfGlory glory;
    EXPECT_EQ(glory.RankLine(1), "");
    // Six others with 90 points put the hero's -3 on rank 7 of 7. On equal points the one entered
    // first, entity 2, leads the board.
    for (std::uint8_t ent = 2; ent < 8; ++ent) {
        glory.bfGlory.push_back({.ent = ent, .points = 90, .title = 9});
    }
    glory.bfGlory.push_back({.ent = 1, .points = -3, .title = 4, .streak = 2});
    EXPECT_EQ(glory.RankLine(1), "BINH SĨ · -3 điểm · hạng 7/7 · chuỗi 2");
    const std::string board = glory.Board(1, [this](int ent) {
        return ent == 1 ? &own : ent == 2 ? &foe : nullptr;
    });
    EXPECT_EQ(std::ranges::count(board, '\n'), 7);
    EXPECT_THAT(board, HasSubstr("<color=#FFE680>7. BINH SĨ"));
    EXPECT_THAT(Seen(board), HasSubstr("1. BINH SĨ  Địch A  90 điểm  0/0/0\n"));
}

}  // namespace
}  // namespace Orvessa::Keepwright
