/*
 * Puts the hero's rules to the test by sending a client's requests to a test server and reading
 * the states that come back, from joining a sect through skills, gear, bag and health to garrison
 * and daily quests. All tests but the one about joining share a fixture with one server and one
 * player. They set the scene directly in hero or town, act by request, and compare. Refused
 * actions go through one helper that also proves that nothing has changed, so many refusals can
 * follow each other in one test without a reset between them.
 */
#include <gmock/gmock.h>

#include "data/elements.hpp"
#include "data/hero_state.hpp"
#include "server/army/troops.hpp"
#include "server/frame/wording.hpp"
#include "server/hero/bag.hpp"
#include "server/hero/daily.hpp"
#include "server/hero/growth.hpp"
#include "server/hero/health.hpp"
#include "server/hero/rewards.hpp"
#include "server/hero/seeds.hpp"
#include "server/hero/training.hpp"
#include "server/town/storage.hpp"
#include "tests/support/server/books.hpp"
#include "tests/support/server/hero_player.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Data::BuildingID;
using Testing::HeroPlayer;
using Testing::ItemIn;
using Testing::SkillIn;
using Testing::TestServer;
using Ids = std::vector<std::string>;

// Skills of the route SECT_01_R1. The first four fill the active slots in this order once the hero
// has grown far enough; the last one belongs into a passive slot.
constexpr const char* kFirst = "SKILL_SL_DAO_21";
constexpr const char* kLine = "SKILL_SL_DAO_24";
constexpr const char* kAimed = "SKILL_SL_DAO_1241";
constexpr const char* kHeal = "SKILL_SL_DAO_26";
constexpr const char* kPassive = "SKILL_SL_DAO_22";

// Each test gets a fresh server and a player who has already joined SECT_01, with its first route
// and a worn starter sabre.
class HeroRulesTest : public testing::Test {
protected:
    /// The action is answered with a reason, and changes neither hero nor town.
    template <class... Fields>
    void ExpectRefusal(std::string_view reason, RequestsID id, const Fields&... fields) {
        // Taken right before the action. The comparison covers the whole state, so a hero whose
        // wounds are still healing could differ without any fault of the action.
        const ZarnState before = player.State();
        const Goods stock = player.Stock();
        ZarnState after = player.Act(id, fields...);
        EXPECT_NE(after.message.find(reason), std::string::npos) << after.message;
        // An answered request differs from a plain question in its message and its count of
        // answers. Both are evened out, so that whatever else differs was changed by the action.
        after.message.clear();
        after.answers = before.answers;
        EXPECT_TRUE(Data::ToJson(after) == Data::ToJson(before)) << reason;
        EXPECT_EQ(player.Stock(), stock) << reason;
    }

    // The last fields matter to the quick sale alone and stay empty here; tests of the quick sale
    // send the request themselves.
    ZarnState Bag(BagOperation operation, std::int64_t item = 0, bool confirmed = false) {
        return player.Act(RequestsID::INV, operation, item, confirmed, false, false, 0, 0);
    }

    // Sent without the player's confirmation, so it also catches refusals that a confirmation
    // would lift, such as the sale of a yellow item.
    void ExpectBagRefusal(BagOperation operation, std::int64_t item) {
        ExpectRefusal("INV_REJECT ", RequestsID::INV, operation, item, false, false, false, 0, 0);
    }

    // Puts the building straight into the town, without a build request. The place is the same for
    // each kind, as these tests do not look at the map.
    void Build(BuildingID kind, int level) {
        player.Arrange([&](Town& town) { town.Add(kind, level, {0, 0}); });
    }

    // The town grows first and the hero after it, since his level is capped by the hall.
    void GrowAll(int hallLevel) {
        player.Grow(hallLevel);
        server.Do([&](Realm& realm) { GrowHero(realm, player.Account(), "SECT_01_R1"); });
    }

    TestServer server;
    HeroPlayer player{server};
};

TEST(HeroSects, ANewPlayerJoinsOnceAndGetsARouteAWeaponAndASkill) {
    TestServer server;
    // The empty sect leaves the player without a hero, as a new account is.
    HeroPlayer player(server, "");
    const ZarnState fresh = player.State();
    EXPECT_EQ(fresh.sects.size(), 12u);
    EXPECT_FALSE(fresh.hero);
    // In turn: no choice, a sect that does not exist, a sect with another one's route, and a
    // change of route before there is any sect.
    for (const char* choice : {"", "SECT_13", "SECT_02|SECT_01_R1", "ROUTE:SECT_02_R2"}) {
        const ZarnState refused = player.Act(RequestsID::SECTCHOOSE, choice);
        EXPECT_FALSE(refused.sectChosen || refused.message.empty()) << choice;
    }
    EXPECT_NE(player.Act(RequestsID::SECTUP).message, "SECTUP_OK");

    const ZarnState joined = player.Act(RequestsID::SECTCHOOSE, "SECT_02|SECT_02_R2");
    EXPECT_EQ(joined.heroVisual, "VYPF:a0:h0:w7");
    EXPECT_TRUE(ItemIn(joined, "ITEM_KIEM_STARTER").equipped);
    EXPECT_EQ(joined.hero->zarnSlots.at(0).skillId, "SKILL_NM_103");
    EXPECT_GE(joined.heroStats.size(), 12u);
    // A second choice of sect is no error that changes anything: he keeps the route he took first.
    EXPECT_EQ(player.Act(RequestsID::SECTCHOOSE, "SECT_01").routeId, "SECT_02_R2");
    // A message is told once; the next plain question no longer carries it.
    EXPECT_EQ(player.State().message, "");
}

TEST_F(HeroRulesTest, ChangingRouteCostsAnElixirAndKeepsWhatWasLearned) {
    ExpectRefusal("Tẩy Tủy", RequestsID::SECTCHOOSE, "ROUTE:SECT_01_R2");
    player.Give(kRouteChangeKey);
    // Now the elixir is there, but the route belongs to another sect. The refusal must not use the
    // elixir up, or the change below would fail.
    ExpectRefusal("Không có", RequestsID::SECTCHOOSE, "ROUTE:SECT_02_R2");
    player.ArrangeHero([](Hero& hero) {
        // Marks that can be recognised later: the level has to survive two changes of route, and
        // the switch has to stay with the slot.
        hero.SetLevel(*FindSkill(hero.realm, kFirst), 4);
        hero.loadout.activeAuto[0] = false;
    });

    const ZarnState staff = player.Act(RequestsID::SECTCHOOSE, "ROUTE:SECT_01_R2");
    EXPECT_EQ(staff.loadout->active, (Ids{"SKILL_SL_CON_29", "", "", ""}));
    EXPECT_FALSE(staff.loadout->activeAuto[0]) << "as he had switched it";
    EXPECT_TRUE(ItemIn(staff, "ITEM_CON_STARTER").equipped);
    EXPECT_FALSE(ItemIn(staff, "ITEM_DAO_STARTER").equipped);
    // What the old route taught is kept, but counts as not learned while he follows another.
    ExpectRefusal("chưa học", RequestsID::LOADOUT, "ACTIVE", 1, 1, -1, kFirst);
    // The first change used the elixir up, so the way back needs a new one.
    ExpectRefusal("Tẩy Tủy", RequestsID::SECTCHOOSE, "ROUTE:SECT_01_R1");

    player.Give(kRouteChangeKey);
    const ZarnState back = player.Act(RequestsID::SECTCHOOSE, "ROUTE:SECT_01_R1");
    EXPECT_EQ(back.hero->zarnSlots.at(0).level, 4);
}

TEST_F(HeroRulesTest, LevelsBringSkillsUpToTheHallsCapAndTheSectCostsGoods) {
    // Far more experience than the levels need, so that the hall's cap is what stops him at 5. By
    // then two active skills have opened, and the other two slots are still empty.
    player.ArrangeHero([](Hero& hero) { GainXp(hero, 100'000); });
    const ZarnState capped = player.State();
    EXPECT_EQ(capped.heroLevel, 5);
    EXPECT_EQ(capped.loadout->active, (Ids{kFirst, kLine, "", ""}));

    const Goods stock = player.Stock();
    const ZarnState raised = player.Act(RequestsID::SECTUP);
    EXPECT_EQ(raised.message, "SECTUP_OK");
    EXPECT_GT(raised.hero->health, capped.hero->health);
    // The price comes from the state before the raise, which showed what this step would cost.
    EXPECT_EQ(stock - player.Stock(),
              (Goods{.gold = capped.sectUpGold, .elixir = capped.sectUpElixir}));
    EXPECT_FALSE(raised.canSectUp);
    ExpectRefusal("Nhà Chính cấp 2", RequestsID::SECTUP);
}

TEST_F(HeroRulesTest, TheLoadoutRefusesWhatDoesNotBelongAndReachesTheBattleUnit) {
    GrowAll(3);
    ASSERT_EQ(player.State().loadout->active, (Ids{kFirst, kLine, kAimed, kHeal}));
    EXPECT_EQ(player.State().loadout->activeAuto, (std::vector{true, false, true, true}))
        << "a raid keeps the charged crescent for the player";
    // The operation is a bare number here, so that 5, which is no operation, can be sent as well.
    // The cases cover a skill in the wrong kind of slot, one that already sits in another slot,
    // unknown or unlearned skills, missing slots, and automatic casting for a skill that the
    // player has to aim himself.
    const struct {
        const char* reason;
        const char* kind;
        int operation, slot, second;
        const char* skill;
    } cases[] = {{"loại ô", "ACTIVE", 1, 0, -1, kPassive},
                 {"loại ô", "AURA", 1, 0, -1, kFirst},
                 {"ô khác", "ACTIVE", 1, 1, -1, kFirst},
                 {"chưa học", "ACTIVE", 1, 1, -1, "SKILL_KHONG_CO"},
                 {"chưa học", "ACTIVE", 1, 1, -1, "SKILL_SL_DAO_820"},
                 {"Không có ô", "ACTIVE", 1, 9, -1, kFirst},
                 {"Không có ô", "ACTIVE", 3, 0, -1, ""},
                 {"Không có ô", "PASSIVE", 4, 0, 0, ""},
                 {"Không có ô", "POCKET", 2, 0, -1, ""},
                 {"tự ngắm", "ACTIVE", 4, 1, 1, ""},
                 {"không hợp lệ", "ACTIVE", 5, 0, -1, ""}};
    // Since a refusal changes nothing, each case meets the same loadout and their order does not
    // matter.
    for (const auto& c : cases) {
        ExpectRefusal(c.reason, RequestsID::LOADOUT, c.kind, c.operation, c.slot, c.second,
                      c.skill);
    }

    // Switches automatic casting off in slot 0 and then swaps slots 0 and 3. The switch has to
    // travel with its skill: slot 3 now holds the first skill, still off, and slot 0 the healing
    // one, still on.
    player.Act(RequestsID::LOADOUT, "ACTIVE", LoadoutOperation::AutoCast, 0, 0, "");
    const ZarnState swapped =
        player.Act(RequestsID::LOADOUT, "ACTIVE", LoadoutOperation::Swap, 0, 3, "");
    EXPECT_EQ(swapped.hero->zarnSlots.at(3).skillId, kFirst);
    EXPECT_FALSE(swapped.hero->zarnSlots.at(3).autoCast);
    EXPECT_TRUE(swapped.hero->zarnSlots.at(0).autoCast);

    const ZarnState unarmed = player.Act(RequestsID::UNEQUIP, "vukhi");
    EXPECT_EQ(unarmed.heroBaseAttack, swapped.heroBaseAttack) << "gear is no part of it";
    // The passive skill is cleared while the weapon is already off, so the drop in base attack can
    // come from the skill alone.
    const ZarnState bare =
        player.Act(RequestsID::LOADOUT, "PASSIVE", LoadoutOperation::Clear, 0, -1, "");
    EXPECT_GT(swapped.heroBaseAttack, bare.heroBaseAttack) << "what skills add is his own";
    // One state with a weapon and one without: in both, the unit that goes to battle must be the
    // sum of the parts shown to the player.
    for (const ZarnState& state : {swapped, bare}) {
        EXPECT_EQ(state.hero->damage, state.heroBaseAttack + state.heroWeaponAttack);
        EXPECT_EQ(state.hero->health, state.heroBaseHealth + state.heroArmorHealth);
        EXPECT_THAT(
            state.nextLevelDesc,
            testing::AllOf(
                testing::HasSubstr(fmt::format("Máu gốc: {} → ", Written(state.heroBaseHealth))),
                testing::HasSubstr(fmt::format("Công gốc: {} → ", state.heroBaseAttack))));
    }
}

TEST_F(HeroRulesTest, AManualTellsWhenItsSkillComesByItselfOnlyWhileThatIsNews) {
    // Gives him the manual and returns the description he would read in his bag.
    const auto textOf = [this](std::string_view key) {
        player.Give(key);
        return Testing::ItemIn(player.State(), key).desc;
    };
    // The skill opens at hero level 3, which he has not reached. The next two manuals drop that
    // sentence: one skill is known already, and the other will never come by itself.
    EXPECT_TRUE(textOf("MANUAL_SL_DAO_24").starts_with("Tự mở ở cấp nhân vật 3. Sát thương"));
    EXPECT_TRUE(textOf("MANUAL_SL_DAO_21").starts_with("Sát thương")) << "learned";
    EXPECT_TRUE(textOf("MANUAL_NM_96").starts_with("Sát thương")) << "of another sect";
}

TEST_F(HeroRulesTest, ABoughtManualTrainsOneLevelBeyondTheLibrary) {
    constexpr std::string_view kManual = "MANUAL_SL_DAO_22";
    // Sets every skill of the route to the given level and returns the gold the shop then asks.
    // Some calls below drop the price and use it just to set the level.
    const auto priceAt = [&](int level) {
        player.ArrangeHero([=](Hero& hero) {
            for (const Skill* skill : SkillsOfRoute(hero.realm, hero.routeId)) {
                hero.SetLevel(*skill, level);
            }
        });
        const std::vector<ZarnShopView> shop = player.State().shop;
        return std::ranges::find(shop, kManual, [](const auto& entry) { return entry.item->key; })
            ->costGold;
    };
    Build(BuildingID::tangkinh, 3);
    EXPECT_GT(priceAt(4), 3500) << "more than the same step costs with points";
    // A library of level 3 takes a skill to 4. The step from 4 to 5 therefore asks for level 4,
    // and the step from 7 to 8 for level 7.
    ExpectRefusal("Cần Tàng Kinh Các cấp 4", RequestsID::MANUALBUY, kManual);
    priceAt(7);
    ExpectRefusal("Cần Tàng Kinh Các cấp 7", RequestsID::MANUALBUY, kManual);
    // No library helps here: manuals stop at 9, and the tenth level has its own way.
    priceAt(9);
    ExpectRefusal("chỉ luyện được tới cấp 9", RequestsID::MANUALBUY, kManual);
    player.Arrange([](Town& town) { town.stock.gold = 3000; });
    // From level 3 to 4 the library is high enough, so the next obstacle comes to light, the
    // missing voduong. Once that stands at 3, the same purchase goes through with the 3000 gold
    // set above.
    EXPECT_GT(priceAt(3), 1500);
    ExpectRefusal("Cần Võ Đường cấp 3", RequestsID::MANUALBUY, kManual);
    Build(BuildingID::voduong, 3);
    EXPECT_TRUE(player.Act(RequestsID::MANUALBUY, kManual).message.starts_with("BUY_OK"));
}

TEST_F(HeroRulesTest, ManualsTeachEarlyAndTheMartialHallCapsEverySkill) {
    ExpectRefusal("Tàng Kinh Các", RequestsID::MANUALBUY, "MANUAL_SL_DAO_22");
    Build(BuildingID::tangkinh, 1);
    ExpectRefusal("không bán", RequestsID::MANUALBUY, "MANUAL_NM_96");
    ExpectRefusal("Chợ", RequestsID::LEARN, player.Give("MANUAL_NM_96"));
    // He knows this skill already, so the manual would raise it, and that takes a voduong. A skill
    // he has yet to learn needs none, as the manual bought below shows.
    ExpectRefusal("Võ Đường", RequestsID::LEARN, player.Give("MANUAL_SL_DAO_21"));
    ExpectRefusal("Không có", RequestsID::LEARN, player.Give(kPotionKey));

    const ZarnState bought = player.Act(RequestsID::MANUALBUY, "MANUAL_SL_DAO_22");
    // A newcomer's 2000 gold less the price. This manual is the shop's last entry, and buying it
    // without learning leaves the price as it was.
    EXPECT_EQ(player.Stock().gold, 2000 - bought.shop.back().costGold);
    const std::int64_t manual = ItemIn(bought, "MANUAL_SL_DAO_22").id;
    EXPECT_EQ(player.Act(RequestsID::LEARN, manual).loadout->passive.at(0), kPassive);
    // Learning has used the manual up, so its id leads nowhere any more.
    ExpectRefusal("Không có", RequestsID::LEARN, manual);

    // The obstacles show one after the other: first the missing building, then the missing points,
    // and for a skill he does not have, that it was never learned.
    ExpectRefusal("Võ Đường", RequestsID::SKILLUP, kFirst);
    Build(BuildingID::voduong, 1);
    ExpectRefusal("Võ Học", RequestsID::SKILLUP, kFirst);
    ExpectRefusal("chưa học", RequestsID::SKILLUP, kLine);
    // This step costs 2 of the 3 points, which leaves 1.
    player.ArrangeHero([](Hero& hero) { hero.voHoc = 3; });
    const ZarnState trained = player.Act(RequestsID::SKILLUP, kFirst);
    EXPECT_EQ(trained.message, "SKILLUP_OK");
    EXPECT_EQ(trained.voHoc, 1);
    EXPECT_GT(trained.hero->zarnSlots.at(0).mult, bought.hero->zarnSlots.at(0).mult);
}

TEST_F(HeroRulesTest, AManualSparesTheNextLevelsPointsButNotItsGold) {
    constexpr std::string_view kManual = "MANUAL_SL_DAO_21";
    // The gold for the step from level 8 to 9, and also the stock each study begins with, so that
    // gold is never short in it.
    constexpr int kEighthStep = 45000;
    GrowAll(8);
    // Learns from a fresh manual at the given skill level, with the given gold already paid for it
    // in the shop, and returns what learning itself has cost.
    const auto study = [&](int level, int goldPaid) {
        const std::int64_t manual = player.Give(std::string(kManual));
        player.ArrangeHero([=](Hero& hero) {
            hero.SetLevel(*FindSkill(hero.realm, kFirst), level);
            hero.FindItem(manual)->goldPaid = goldPaid;
        });
        player.Arrange([](Town& town) { town.stock.gold = kEighthStep; });
        EXPECT_EQ(SkillIn(player.Act(RequestsID::LEARN, manual), kFirst).level, level + 1);
        return kEighthStep - player.Stock().gold;
    };
    // What was paid in the shop is taken off the step's price. At level 8 a found manual costs the
    // full 45000, one bought for 300 costs 44700, and one bought for 67500 costs nothing, but
    // gives nothing back either.
    EXPECT_EQ(study(1, 0), 200);
    EXPECT_EQ(study(8, 0), kEighthStep);
    EXPECT_EQ(study(8, 300), kEighthStep - 300) << "bought when the skill was low";
    EXPECT_EQ(study(8, 67500), 0);

    player.ArrangeHero([](Hero& hero) { hero.SetLevel(*FindSkill(hero.realm, kFirst), 8); });
    // One gold short of the price: the refusal has to name both the step and its cost.
    player.Arrange([](Town& town) { town.stock.gold = kEighthStep - 1; });
    ExpectRefusal("Luyện lên cấp 9 · 45.000 Vàng. Không đủ Vàng.", RequestsID::LEARN,
                  player.Give(std::string(kManual)));
}

TEST_F(HeroRulesTest, TheTenthSkillLevelUsesUpItsMaterials) {
    GrowAll(9);
    player.ArrangeHero([](Hero& hero) {
        hero.SetLevel(*FindSkill(hero.realm, kFirst), 9);
        // Points in plenty, so that the two materials are all that can be lacking.
        hero.voHoc = 500;
    });
    ExpectRefusal("cao hơn", RequestsID::LEARN, player.Give("MANUAL_SL_DAO_21"));
    player.Give("ITEM_CHAN_TRUYEN");
    // One material of the two is not enough, and the refusal names the one still missing.
    ExpectRefusal("Ngộ Đạo", RequestsID::SKILLUP, kFirst);
    player.Give("ITEM_NGO_DAO");
    const ZarnState state = player.Act(RequestsID::SKILLUP, kFirst);
    EXPECT_EQ(SkillIn(state, kFirst).level, 10);
    // What remains is the manual that was refused above. Both materials are gone, and the worn
    // weapon does not count as bag space.
    EXPECT_EQ(state.bagUsed, 1);
    ExpectRefusal("tối đa", RequestsID::SKILLUP, kFirst);
}

TEST_F(HeroRulesTest, GearIsWornOnlyWhereItFitsAndShowsOnTheHero) {
    HeroPlayer other(server);
    const std::int64_t armour = player.Give("ITEM_ARMOR_T1");
    // The helm lies in another player's bag, so its id must mean nothing for this one.
    ExpectRefusal("Không có", RequestsID::EQUIP, other.Give("ITEM_HELM_T1"), "non");
    ExpectRefusal("ô đó", RequestsID::EQUIP, armour, "non");
    // An empty slot name leaves the choice of slot to the server, but a potion has none that it
    // could choose.
    ExpectRefusal("ô đó", RequestsID::EQUIP, player.Give(kPotionKey), "");
    ExpectRefusal("không hợp", RequestsID::EQUIP, player.Give("ITEM_F_ARMOR_T1"), "ao");
    ExpectRefusal("không hợp", RequestsID::EQUIP, player.Give("ITEM_KIEM_T1"), "vukhi");
    ExpectRefusal("môn phái cấp 2", RequestsID::EQUIP, player.Give("ITEM_DAO_T2"), "");
    ExpectRefusal("Nhà Chính cấp 3", RequestsID::EQUIP, player.Give("ITEM_RING_T1"), "");
    // Nothing is worn there yet, so there is nothing to take off.
    ExpectRefusal("trống", RequestsID::UNEQUIP, "ao");

    player.Act(RequestsID::EQUIP, armour, "ao");
    const ZarnState dressed = player.Act(RequestsID::EQUIP, player.Give("ITEM_DAO_T1"), "");
    EXPECT_EQ(dressed.heroVisual, "VYP:a11:h0:w8");
    EXPECT_FALSE(ItemIn(dressed, "ITEM_DAO_STARTER").equipped);
    // Gear adds its value to the base as it stands, with no further factor. The same holds for the
    // weapon's attack below.
    EXPECT_EQ(dressed.hero->health,
              dressed.heroBaseHealth + ItemIn(dressed, "ITEM_ARMOR_T1").health);
    EXPECT_EQ(dressed.hero->damage, dressed.heroBaseAttack + ItemIn(dressed, "ITEM_DAO_T1").attack);

    const ZarnState unarmed = player.Act(RequestsID::UNEQUIP, "vukhi");
    // With no weapon in hand the skill stays learned but cannot be used, and the unit sent to
    // battle has an empty slot in its place.
    EXPECT_FALSE(SkillIn(unarmed, kFirst).usableNow);
    EXPECT_EQ(unarmed.hero->zarnSlots.at(0).skillId, "");
    EXPECT_EQ(player.Act(RequestsID::UNEQUIP, "vukhi").message, unarmed.message)
        << "a double press hides no warning";
}

TEST_F(HeroRulesTest, ThePieceTakenOffLiesWhereTheOneNowWornLay) {
    // The keys of what is not worn, in the order the client gets them.
    const auto bag = [](const ZarnState& state) {
        std::vector<std::string> keys;
        for (const ZarnItem& item : state.items) {
            if (!item.equipped) {
                keys.push_back(item.key);
            }
        }
        return keys;
    };
    player.Give("ITEM_HELM_T1");
    // Lies between two other pieces on purpose: a starter sabre put at the end of the bag would
    // then show up as a wrong order.
    const std::int64_t sabre = player.Give("ITEM_DAO_T1");
    player.Give("ITEM_ARMOR_T1");
    const std::vector<std::string> before = bag(player.State());
    std::vector<std::string> after = before;
    std::ranges::replace(after, "ITEM_DAO_T1", "ITEM_DAO_STARTER");
    const ZarnState armed = player.Act(RequestsID::EQUIP, sabre, "vukhi");
    EXPECT_EQ(bag(armed), after);
    // Changing back has to restore the first order exactly, so the swap must work the same in both
    // directions.
    EXPECT_EQ(bag(player.Act(RequestsID::EQUIP, ItemIn(armed, "ITEM_DAO_STARTER").id, "vukhi")),
              before);
}

TEST_F(HeroRulesTest, OnlyTheFinestGearStrikesAndShieldsWithAnElement) {
    GrowAll(5);
    // One grade below yellow, and still without an element.
    const ZarnState plain = player.Act(RequestsID::EQUIP, player.Give("ITEM_DAO_PURPLE"), "");
    EXPECT_EQ(plain.hero->zarnWeaponElem, 0);

    player.Act(RequestsID::EQUIP, player.Give("ITEM_DAO_YELLOW"), "");
    const ZarnState fine = player.Act(RequestsID::EQUIP, player.Give("ITEM_ARMOR_YELLOW"), "ao");
    EXPECT_EQ(fine.hero->zarnWeaponElem, fine.hero->zarnElement);
    EXPECT_GT(fine.hero->zarnWeaponFx, 0);
    // The armour resists the element that overcomes his own: for a hero of metal that is fire, as
    // the text on the armour says below.
    EXPECT_EQ(Data::ZarnElementRelation(fine.hero->zarnResistElem, fine.hero->zarnElement), 1);
    EXPECT_GT(fine.hero->zarnResistPct, 0);
    EXPECT_EQ(ItemIn(fine, "ITEM_DAO_YELLOW").affixText.back(),
              "Hệ phụ Kim (đòn nặng hơn), theo hệ người mang");
    EXPECT_TRUE(ItemIn(fine, "ITEM_DAO_YELLOW").affix.ends_with(";ELEM:1"));
    EXPECT_EQ(ItemIn(fine, "ITEM_ARMOR_YELLOW").affixText.back(),
              "Hệ phụ kháng Hỏa, theo hệ người mang");
}

TEST_F(HeroRulesTest, NothingIsSoldTwiceUnaskedOrBeyondWhatThePlayerAgreedTo) {
    const std::int64_t gold = player.Give("ITEM_DAO_YELLOW");
    // Refused because he wears it. It is not his last weapon, as the yellow one lies in the bag.
    ExpectBagRefusal(BagOperation::Sell, ItemIn(player.State(), "ITEM_DAO_STARTER").id);
    ExpectBagRefusal(BagOperation::Sell, player.Give(kRouteChangeKey));
    // The yellow weapon can be sold, but not without a confirmation. Using it is refused for
    // another reason: it is gear.
    ExpectBagRefusal(BagOperation::Sell, gold);
    ExpectBagRefusal(BagOperation::Discard, gold);
    ExpectBagRefusal(BagOperation::Use, gold);
    EXPECT_EQ(Bag(BagOperation::Sell, gold, true).silver, 600);
    // The same sale sent twice: the item is gone after the first, so the silver stays at 600.
    EXPECT_EQ(Bag(BagOperation::Sell, gold, true).silver, 600);

    for (const char* key : {"ITEM_HELM_T1", "ITEM_KIEM_T1", "ITEM_DAO_BLUE", "ITEM_DAO_PURPLE"}) {
        player.Give(key);
    }
    const std::int64_t washed = player.Give("ITEM_HELM_T1");
    // The extra line sets this helm apart from the plain one, and the quick sale has to keep it.
    player.ArrangeHero([&](Hero& hero) { hero.FindItem(washed)->lines = {{"CHIMANG", 3}}; });
    EXPECT_TRUE(Bag(BagOperation::OpenShop).shopOpen);
    // A named 64-bit zero: a bare 0 passed to the template would become an int and not an item id.
    const std::int64_t none = 0;
    // The player agreed to 1 item for 10 silver, but by now 2 would go for 20. A sale greater than
    // what he saw is refused, while the smaller one that follows is carried out.
    ExpectRefusal("thay đổi", RequestsID::INV, BagOperation::QuickSell, none, true, true, false, 1,
                  10);
    // The client of another make counts the washed one, too.
    const ZarnState sold =
        player.Act(RequestsID::INV, BagOperation::QuickSell, none, true, true, false, 3, 30);
    EXPECT_EQ(sold.message, "QSELL_OK Đã bán 2 món: +20 Bạc");
    EXPECT_EQ(sold.silver, 620);
    // The route elixir, the blue and the purple sabre and the washed helm are left.
    EXPECT_EQ(sold.bagUsed, 4);
    ExpectRefusal("giữ lại", RequestsID::INV, BagOperation::QuickSell, none, true, true, false, 1,
                  10);
}

TEST_F(HeroRulesTest, TheJournalTellsWhereSoldThrownAwayAndUsedThingsWent) {
    const std::int64_t chest = player.Give("ITEM_RUONG_CAM");
    const std::int64_t potion = player.Give(kPotionKey);
    const std::int64_t helm = player.Give("ITEM_HELM_T1");
    const std::int64_t ring = player.Give("ITEM_RING_T1");
    player.Give("ITEM_ARMOR_T1");
    // The wound makes the potion usable, and the silver is there to be spent at the end.
    player.ArrangeHero([](Hero& hero) {
        Injure(hero, 0.3f);
        hero.silver = 1000;
    });
    // Optional because the books need the realm, which is at hand only inside Do. They are opened
    // after the gifts, so that just the actions below have to be accounted for.
    std::optional<Testing::Books> books;
    server.Do([&](Realm& realm) { books.emplace(realm); });

    Bag(BagOperation::Sell, helm);
    Bag(BagOperation::Discard, ring, true);
    Bag(BagOperation::Use, potion);
    Bag(BagOperation::Use, chest);
    Bag(BagOperation::OpenShop);
    const ZarnState sold = player.Act(RequestsID::INV, BagOperation::QuickSell, std::int64_t{0},
                                      true, true, false, 1, 10);
    EXPECT_TRUE(sold.message.starts_with("QSELL_OK ")) << sold.message;
    server.Do([&](Realm& realm) {
        EXPECT_TRUE(SpendSilver(realm, player.Account(), 30));
        // After selling, throwing away, using and spending, what is found has to agree with what
        // the journal leads one to expect.
        EXPECT_EQ(books->Found(), books->Expected());
    });
}

TEST_F(HeroRulesTest, TheLastWeaponIsNeitherSoldNorThrownAway) {
    // Taken off first, or the refusal would be about a worn piece and not about the last weapon.
    player.Act(RequestsID::UNEQUIP, "vukhi");
    const std::int64_t last = ItemIn(player.State(), "ITEM_DAO_STARTER").id;
    // Both are sent with a confirmation: this is a rule that no confirmation lifts.
    for (const BagOperation operation : {BagOperation::Sell, BagOperation::Discard}) {
        EXPECT_EQ(Bag(operation, last, true).message,
                  "INV_REJECT Đây là vũ khí cuối cùng của tướng.");
    }
    // A second weapon in the bag is enough to let the first one go.
    player.Give("ITEM_DAO_BLUE");
    EXPECT_TRUE(Bag(BagOperation::Discard, last, true).message.starts_with("DISCARD_OK "));
}

TEST_F(HeroRulesTest, RewardsWaitForRoomInAFullBag) {
    const std::int64_t chest = player.Give("ITEM_RUONG_CAM");
    player.ArrangeHero([](Hero& hero) {
        while (!hero.IsBagFull()) {
            hero.Give("ITEM_HELM_T1");
        }
        // The three counts together earn a single sword. It meets a full bag, and so it waits.
        CountNewbieKills(hero, 19);
        CountNewbieKills(hero, 20);
        CountNewbieKills(hero, 25);
    });
    EXPECT_EQ(player.State().message,
              "Nhận được: Đao Lam Ngọc. Túi đầy, còn chờ chỗ: Đao Lam Ngọc.");
    // A piece taken off would need a place in the bag, and there is none.
    ExpectRefusal("đầy", RequestsID::UNEQUIP, "vukhi");
    // Opening the chest frees its place. The sword has waited longer and moves in, and what was in
    // the chest now waits in its stead: still one pending.
    const ZarnState opened = Bag(BagOperation::Use, chest);
    EXPECT_EQ(opened.items.back().key, "ITEM_DAO_BLUE");
    EXPECT_EQ(opened.bagPending, 1);
    EXPECT_THAT(opened.message, testing::HasSubstr("Túi đầy, còn chờ chỗ: "))
        << "the blue one came first";

    // The next free place goes to the chest's piece, and nothing is left waiting.
    const ZarnState roomy = Bag(BagOperation::Discard, ItemIn(opened, "ITEM_HELM_T1").id, true);
    EXPECT_EQ(roomy.bagPending, 0);
    EXPECT_EQ(roomy.items.back().rarity, "cam");
    EXPECT_TRUE(roomy.items.back().compatible);
}

TEST_F(HeroRulesTest, OneOfAPileIsUsedAtATime) {
    Build(BuildingID::tangkinh, 1);
    Build(BuildingID::voduong, 1);
    const std::string manual = "MANUAL_SL_DAO_22";
    std::map<std::string, std::int64_t> piles;
    for (const std::string& key : {std::string(kPotionKey), std::string("ITEM_RUONG_CAM"),
                                   std::string(kRouteChangeKey), manual}) {
        piles[key] = player.Give(key);
        // Makes a pile of three, so that using up the whole pile at once would be noticed.
        player.ArrangeHero([&](Hero& hero) { hero.FindItem(piles[key])->stack = 3; });
    }
    // A hero in full health would be refused the potion.
    player.ArrangeHero([](Hero& hero) { Injure(hero, 0.3f); });
    Bag(BagOperation::Use, piles[std::string(kPotionKey)]);
    Bag(BagOperation::Use, piles["ITEM_RUONG_CAM"]);
    player.Act(RequestsID::LEARN, piles[manual]);
    player.Act(RequestsID::SECTCHOOSE, "ROUTE:SECT_01_R2");
    player.ArrangeHero([&](Hero& hero) {
        // Four different ways to use something up, and in each of them the pile keeps its id and
        // loses one.
        for (const auto& [key, id] : piles) {
            EXPECT_EQ(hero.FindItem(id)->stack, 2) << key;
        }
    });
}

TEST_F(HeroRulesTest, SilverThatAFullPurseCannotHoldWaits) {
    player.ArrangeHero([](Hero& hero) {
        // Of the 30 earned, 10 fit into the purse. The other 20 are not lost but written down as
        // waiting for him.
        hero.silver = kFullestPurse - 10;
        hero.Earn(30);
        EXPECT_EQ(hero.silver, kFullestPurse);
    });
    server.Do([&](Realm& realm) {
        const auto held = realm.db.FirstRow("SELECT amount FROM holds WHERE waits AND owner = ?",
                                            player.Account());
        EXPECT_EQ(held.value().Int("amount"), 20);
    });
}

TEST_F(HeroRulesTest, WoundsHealWithTimeOrAPotion) {
    const std::int64_t potion = player.Give(kPotionKey);
    // He is unhurt, so the potion is refused and kept for later.
    ExpectBagRefusal(BagOperation::Use, potion);
    player.ArrangeHero([](Hero& hero) { Injure(hero, 0.3f); });
    server.SkipSeconds(60);
    // From 0.3 to 0.5 in 60 seconds, which makes 300 seconds for the whole bar.
    EXPECT_NEAR(player.State().heroHpPct, 0.5, 0.03);
    EXPECT_EQ(Bag(BagOperation::Use, potion).heroHpPct, 1.0f);

    // The tower's top floor is far too much for a newcomer.
    player.Ask(RequestsID::TOWER, TowerOperation::StartIdling, 10);
    server.SkipSeconds(61);
    // Older news with a line break in it, which must not get mixed into what he is told about the
    // tower.
    player.ArrangeHero([](Hero& hero) { hero.news = "an older town's\ntwo lines"; });
    // The tower is caught up with when the player asks for his town, and the state with the news
    // comes along.
    player.Sync();
    Packet told = player.Receive(RequestsID::STATE);
    EXPECT_EQ(ReadRecord<ZarnState>(told).message,
              "Tướng bị hạ gục trong tháp, phải DƯỠNG THƯƠNG.");
    EXPECT_EQ(player.State().message, "");
    server.SkipSeconds(200);
    const ZarnState out = player.State();
    EXPECT_EQ(out.heroHpPct, 0.0f);
    // Of the 300 seconds on the ground about 200 have passed. He stays at zero all that time and
    // is back in full health at the end, not bit by bit as with a wound.
    EXPECT_NEAR(out.heroKoSec, 100, 10);
    server.SkipSeconds(101);
    EXPECT_EQ(player.State().heroHpPct, 1.0f);
}

TEST_F(HeroRulesTest, ThePostCapsTheGarrisonAndTheFormationTakesOnlyTheRest) {
    server.Do([&](Realm& realm) { GiveTroops(realm, player.Account(), Data::UnitID::archer, 8); });
    // Without the building nobody can be posted at all.
    ExpectRefusal("Đồn Thủ", RequestsID::GARRISON, "archer", 2);
    Build(BuildingID::donthu, 1);
    player.Act(RequestsID::GARRISON, "archer", 4);
    EXPECT_EQ(player.Act(RequestsID::GARRISON, "barbarian", 2).garrisonUnitIds.size(), 6u);
    // Four archers and two barbarians fill the post, so a seventh soldier finds no room.
    ExpectRefusal("Sức chứa", RequestsID::GARRISON, "barbarian", 3);
    ExpectRefusal("đủ lính", RequestsID::GARRISON, "archer", -1);
    // Four of the eight archers stand at the post, which leaves four for the formation.
    ExpectRefusal("đủ lính", RequestsID::FORMATION, "archer", 5);
    ExpectRefusal("đủ lính", RequestsID::FORMATION, "dragon", 0);

    const ZarnState state = player.Act(RequestsID::FORMATION, "archer", 3);
    EXPECT_TRUE(state.formationSet);
    // No limit was set for the barbarians, so all ten who are not at the post take part, next to
    // three archers.
    EXPECT_EQ(state.army.at(0).formation, 10);
    EXPECT_EQ(state.army.at(1).formation, 3);
    EXPECT_EQ(state.army.at(1).role, "tầm xa — bắn từ sau tuyến đao binh");
    // Four is every archer who is free, and so it is kept as no limit: the two who join now raise
    // the number to 6 by themselves.
    player.Act(RequestsID::FORMATION, "archer", 4);
    server.Do([&](Realm& realm) { GiveTroops(realm, player.Account(), Data::UnitID::archer, 2); });
    EXPECT_EQ(player.State().army.at(1).formation, 6) << "all of them, as before";
    // As the screen has it: out of the formation first, and then to the post.
    player.Act(RequestsID::GARRISON, "archer", 3);
    // With 10 archers and 3 at the post, 6 is a real limit, as 7 are free. The fourth one at the
    // post makes it the same as all again, and 2 more recruits bring it to 12 - 4 = 8.
    player.Act(RequestsID::FORMATION, "archer", 6);
    player.Act(RequestsID::GARRISON, "archer", 4);
    server.Do([&](Realm& realm) { GiveTroops(realm, player.Account(), Data::UnitID::archer, 2); });
    EXPECT_EQ(player.State().army.at(1).formation, 8) << "also those who were trained since";

    player.Act(RequestsID::GARRISON, "archer", 0);
    player.Act(RequestsID::FORMATION, "archer", 3);
    // All archers fall while a limit of three still applies to them. The ten barbarians asked for
    // afterwards are all who are free, so no limit should be left.
    server.Do([&](Realm& realm) {
        for (const Data::Unit& unit : TroopsOf(realm, player.Account())) {
            if (unit.id == Data::UnitID::archer) {
                TakeTroop(realm, player.Account(), unit.databaseID);
            }
        }
    });
    EXPECT_FALSE(player.Act(RequestsID::FORMATION, "barbarian", 10).formationSet)
        << "the limit on the fallen archers is gone, too";
}

TEST_F(HeroRulesTest, ADailyQuestAdvancesFromPlayPaysOnceAndStartsAgainNextDay) {
    EXPECT_FALSE(player.Claim("COLLECT").ok);
    // An unknown quest gets the same plain refusal as one with no progress.
    EXPECT_FALSE(player.Claim("nothing").ok);
    for (int round = 0; round < 3; ++round) {
        // Emptied each round, so that what the mine has made in these ten seconds always finds
        // room.
        player.Arrange([](Town& town) { town.stock = {}; });
        server.SkipSeconds(10);
        player.Ask(RequestsID::COLLECT, player.First(BuildingID::goldmine).databaseID);
    }
    EXPECT_EQ(player.NextDaily().progress.at(0), 3) << "unasked";
    EXPECT_TRUE(player.Claim("COLLECT").ok);
    const ZarnDailyState again = player.Claim("COLLECT");
    EXPECT_TRUE(again.hasResult && !again.ok && again.claimed.at(0));
    // The reward of 60 silver has come once, in spite of the second claim.
    EXPECT_EQ(player.State().silver, 60);

    player.ArrangeHero([](Hero& hero) {
        while (!hero.IsBagFull()) {
            hero.Give("ITEM_HELM_T1");
        }
        // Counts the deed without a battle, so that the full bag is the one thing between him and
        // the reward.
        CountDeed(hero.realm, hero.account, Deed::STRONGHOLD);
    });
    player.NextDaily();
    EXPECT_THAT(player.Claim("STRONGHOLD").message, testing::HasSubstr("Túi đầy"));

    // A full day later the quests start afresh: progress and claims are both cleared, although
    // nobody asked for it.
    server.SkipSeconds(24 * 3600);
    const ZarnDailyState next = player.Daily();
    EXPECT_NE(next.day, again.day);
    EXPECT_EQ(next.progress.at(0), 0);
    EXPECT_FALSE(next.claimed.at(0));
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server
