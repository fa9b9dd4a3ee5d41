// Items: their pictures, their words, and what a quick sale takes.
#include "heroes/figure/hero_models.hpp"
#include "screens/hero/gear/gear_screen.hpp"
#include "screens/hero/gear/item_icons.hpp"
#include "screens/hero/hero_words.hpp"
#include "tests/support/launch/launch_options.hpp"
#include "tests/support/screens/hero_screens_test.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;
using namespace Items;
using testing::HasSubstr;
using ItemPictures = HeroScreensTest;

// No icon gives an empty name, which the test below relies on.
std::string NameOf(const Ref<Sprite>& icon) {
    return icon ? icon->Name() : "";
}

TEST_F(ItemPictures, EveryItemOfTheServerHasItsOwn) {
    Enter({"sect"});
    std::vector<std::string> keys;
    // The keys come from the server's own tables, so a family, tier or supply added there is
    // checked without a change here.
    server->Do([&](Server::Realm& realm) {
        const auto& tables = Server::ItemTablesOf(realm);
        for (const auto& family : tables.families) {
            for (const auto& tier : tables.tiers) {
                keys.push_back("ITEM_" + family.id + "_" + tier.id);
            }
        }
        for (const auto& supply : tables.supplies) {
            keys.push_back(supply.key);
        }
    });
    for (const ZarnSectDef& sect : State().sects) {
        for (const std::string& skill : sect.skills) {
            // The name of a manual is that of its skill with the first part replaced:
            // SKILL_SL_DAO_21 gives MANUAL_SL_DAO_21. A skill needs an underscore, or substr
            // throws.
            keys.push_back("MANUAL" + skill.substr(skill.find('_')));
        }
    }
    // The set starts with the empty name, so a key without a picture fails just like one that
    // shares its picture with another.
    std::set<std::string> pictures{""};
    for (const std::string& key : keys) {
        EXPECT_TRUE(pictures.insert(NameOf(NewItemIcon(key))).second) << key;
    }
    // Guards against empty tables, with which the loop above would pass without checking anything.
    EXPECT_GT(keys.size(), 250u);
}

TEST_F(ItemPictures, AMissingOneIsBorrowedFromFamilyBranchOrSlot) {
    LaunchWith({});
    HeroModels::DevSectOverride = "TV";
    // The rows go from near to far: a picture of the same family, then one for the branch if the
    // slot holds weapons, then one for the slot. A key marked @TV does not borrow from its family,
    // and with no slot given it ends at the general picture. Keys and slots that contain path
    // characters end there too.
    const struct {
        const char *key, *slot, *picture, *source;
    } cases[] = {
        {"ITEM_TINH_THIET_3", "", "tinhthiet_03", "NEW"},
        {"ITEM_DAO_NEW", "vukhi", "ITEM_DAO_STARTER", "NEW"},
        {"ITEM_DAO_NEW@TV", "", "_SLOT_any", "SLOT"},
        {"ITEM_WHIP_T1", "vukhi", "_BRANCH_TV_LOW", "SLOT"},
        {"ITEM_WHIP_T1", "ao", "_SLOT_ao", "SLOT"},
        {"MANUAL_NEW", "", "_SLOT_bikip", "SLOT"},
        {"ITEM_DAO_/../ITEM_DAO_T1", "x/../_SLOT_ao", "_SLOT_any", "SLOT"},
    };
    for (const auto& c : cases) {
        const ZarnItem item{.key = c.key, .slot = c.slot};
        // Picture and source come from two separate functions, which must agree on each row.
        EXPECT_EQ(NameOf(ItemIcon(item)), c.picture) << c.key;
        EXPECT_EQ(IconSourceOf(item), c.source) << c.key;
    }

    ZarnItem sabre{.key = "ITEM_DAO_T1", .slot = "vukhi", .weaponType = "dao", .compatible = false};
    // The item does not fit the hero, so the worn slot shows the weapon of his own branch with a
    // note. With the sect set to ND the same sabre shows its own picture.
    EXPECT_EQ(NameOf(SlotWeaponIcon(sabre).icon), "_BRANCH_TV_LOW");
    EXPECT_THAT(SlotWeaponIcon(sabre).note, HasSubstr("KHÔNG hợp phái"));
    EXPECT_EQ(SlotWeaponSource(sabre), "BRANCH@TV");
    HeroModels::DevSectOverride = "ND";
    EXPECT_EQ(SlotWeaponSource(sabre), "ITEM");
    // The override is shared, so it is dropped before the next launch and the tests that follow.
    HeroModels::Forget();

    LaunchWith({"-zarnlegacyitemicons", "1"});
    EXPECT_FALSE(ItemIcon(sabre));
    EXPECT_EQ(IconSourceOf(sabre), "LEGACY");
}

TEST(ItemWords, AComparisonShowsOnlyWhatDiffers) {
    // Affixes are compared by number, not just by name: the worn item has one b and the new one
    // two, so one b counts as gained along with c, while a is lost.
    const ZarnItem worn{.name = "Cũ", .affixText = {"a", "b"}, .statAttack = 10, .statHealth = 7};
    const ZarnItem item{.affixText = {"b", "b", "c"}, .statAttack = 7, .statHealth = 7};
    EXPECT_THAT(Items::Comparison(worn, item),
                testing::EndsWith("Công   10 → 7   <color=#FF7070>▼ -3</color>\n"
                                  "Máu    7 → 7   <color=#9A9080>=</color>\n"
                                  "<color=#7CE07C>+ b, c</color>\n<color=#FF7070>− a</color>"));
}

TEST(ItemWords, AComparisonTellsWhatTheForgeGivesTheHero) {
    // One forge level is worth 2% here. The new item has none, so the bonus is listed as lost, and
    // comparing an item with itself leaves it out.
    const ZarnItem worn{.slot = "vukhi", .statAttack = 10, .plus = 1};
    const ZarnItem item{.slot = "vukhi", .statAttack = 10};
    constexpr const char* kLost = "<color=#FF7070>− công TƯỚNG +2%</color>";
    EXPECT_THAT(Items::Comparison(worn, item), testing::EndsWith(kLost));
    EXPECT_THAT(Items::StatChanges(worn, item, " · "), testing::EndsWith(kLost));
    EXPECT_THAT(Items::Comparison(worn, worn), testing::Not(HasSubstr("TƯỚNG")));
    EXPECT_THAT(Items::ExtraLines(worn), testing::ElementsAre("công TƯỚNG +2%"));
}

TEST(ItemWords, AnItemDoesNotFitBeforeItsSlotOpens) {
    const auto fitsAt = [](int hall) {
        ZarnState state{.townHallLevel = hall};
        state.slots = {{.id = "mat", .unlockTH = 6}};
        // Fits reads the hall's level and the slot's opening level from the shared state. There is
        // no fixture here to clear it, so the test resets it at the end.
        ZARN_SliceClient::state = std::make_shared<const ZarnState>(state);
        return Items::Fits({.slot = "mat"});
    };
    EXPECT_FALSE(fitsAt(5));
    EXPECT_TRUE(fitsAt(6));
    ZARN_SliceClient::state.reset();
}

TEST(ItemWords, TellWhoCanUseIt) {
    // An F in the key makes clothing a woman's, and the helmet without it is a man's. A ring suits
    // everyone, a manual names its sect through slotName, and a material has no users to name.
    const std::pair<ZarnItem, const char*> cases[] = {
        {{.slot = "vukhi", .weaponType = "kiem"}, "nhánh dùng Kiếm"},
        {{.key = "ITEM_F_ARMOR_BLUE", .slot = "ao"}, "nhân vật nữ"},
        {{.key = "ITEM_HELM_T1", .slot = "non"}, "nhân vật nam"},
        {{.slot = "nhan"}, "mọi phái"},
        {{.slotName = "Nga Mi", .kind = "manual"}, "Nga Mi"},
        {{.kind = "material"}, ""},
    };
    for (const auto& [item, users] : cases) {
        EXPECT_EQ(Items::Users(item), users);
    }
}

TEST(QuickSale, TakesOnlyLooseWhiteAndBlueItemsThatSell) {
    // Each of these five has one thing that keeps it out of the sale. At 1000 apiece, one taken by
    // mistake would stand out in the total.
    std::vector<ZarnItem> items = {
        {.slot = "vukhi", .equipped = true, .sellPrice = 1000, .sellable = true},
        {.slot = "vukhi", .sellPrice = 1000},
        {.slot = "vukhi", .sellPrice = 1000, .sellable = true, .plus = 1},
        {.slot = "vukhi", .sellPrice = 1000, .sellable = true, .washed = true},
        {.kind = "manual", .sellPrice = 1000, .sellable = true}};
    // Prices double from 1 to 32, so a total tells exactly which rarities were taken. White takes
    // the item without a rarity and the one marked trang, 1 + 2 = 3, and blue takes xanh at 4.
    int price = 1;
    for (const char* rarity : {"", "trang", "xanh", "tim", "vang", "cam"}) {
        items.push_back({.slot = "vukhi", .rarity = rarity, .sellPrice = price, .sellable = true});
        price *= 2;
    }
    const QuickSale cases[] = {{true, false, 2, 3}, {false, true, 1, 4}, {false, false, 0, 0}};
    for (const QuickSale& expected : cases) {
        QuickSale sale = expected;
        sale.Tally(items);
        EXPECT_EQ(std::pair(sale.count, sale.total), std::pair(expected.count, expected.total));
    }
    QuickSale ofTheUnarmed;
    // With nothing worn, the one loose weapon is kept back, and the tally says so.
    ofTheUnarmed.Tally({{.slot = "vukhi", .sellable = true}});
    EXPECT_TRUE(ofTheUnarmed.count == 0 && ofTheUnarmed.keepsWeapon);

    // This comes last because it changes what later tallies spare. Three of the items at 1000 now
    // join the 1 and the 2, which makes 3003, and two of them are counted as forged.
    OrderLock::NoteState(/*namesOrder=*/false);  // a server of another make spares nothing
    QuickSale all{.white = true};
    all.Tally(items);
    EXPECT_EQ(std::tuple(all.count, all.total, all.forged), std::tuple(5, 3003, 2));
}

}  // namespace
}  // namespace Orvessa::Testing
