// A player's hero and belongings, while a rule looks at them or changes them, and the numbers of
// growth.
#pragma once

#include <functional>

#include <fmt/format.h>

#include "data/hero_skill.hpp"
#include "data/kinds.hpp"
#include "server/hero/items.hpp"
#include "server/hero/skills.hpp"
#include "server/town/goods.hpp"

namespace Orvessa::Keepwright::Server {

// ---- The numbers of growth

/// What the next level of the sect asks for.
struct SectStep {
    int hall = 1;
    int heroLevel = 1;
    Goods cost;
};
RECORD(SectStep, hall, heroLevel, cost);

/// What the next level of a skill asks for.
struct SkillStep {
    int voHoc = 0;  ///< martial-study points
    Goods cost;
    std::vector<std::string> items;  ///< keys; one of each is used up
};
RECORD(SkillStep, voHoc, cost, items);

/// server/tables/hero.json.
struct HeroRules {
    float health = 0.0f;
    float attack = 0.0f;
    float healthPerLevel = 0.0f;
    float attackPerLevel = 0.0f;
    float healthPerSectLevel = 0.0f;
    float attackPerSectLevel = 0.0f;
    float moveSpeed = 0.0f;
    float innerForce = 0.0f;  ///< what skills spend
    float innerForceRegen = 0.0f;

    int firstLevelXp = 0;
    int xpPerLevel = 0;
    int voHocPerLevel = 0;
    int raidXpPerStar = 0;
    std::vector<Drop> raidDrops;         ///< of a raid that was won
    std::vector<SectStep> sectLevels;    ///< from level 2
    std::vector<SkillStep> skillLevels;  ///< from level 2
    float skillGrowth = 0.0f;            ///< the share that each level adds to a skill's effect
    float cooldownCut = 0.0f;            ///< and the share that it takes off the cooldown

    int manualGold = 0;
    int manualGoldPerLevel = 0;  ///< by the hero level at which the skill would come by itself
    /// Times the gold of the same step of `skillLevels`, for a manual takes no points.
    float manualOverStep = 0.0f;
    int manualSilver = 0;
    int bagSize = 0;
    std::vector<int> carryByHall;  ///< housing, from level 0
    int guildSilver = 0;
    int newbieKills = 0;

    int XpToPass(int level) const { return firstLevelXp + xpPerLevel * (level - 1); }
    int TopSectLevel() const { return static_cast<int>(sectLevels.size()) + 1; }
    int TopSkillLevel() const { return static_cast<int>(skillLevels.size()) + 1; }
};
RECORD(HeroRules, health, attack, healthPerLevel, attackPerLevel, healthPerSectLevel,
       attackPerSectLevel, moveSpeed, innerForce, innerForceRegen, firstLevelXp, xpPerLevel,
       voHocPerLevel, raidXpPerStar, raidDrops, sectLevels, skillLevels, skillGrowth, cooldownCut,
       manualGold, manualGoldPerLevel, manualOverStep, manualSilver, bagSize, carryByHall,
       guildSilver, newbieKills);

inline const HeroRules& HeroRulesOf(Realm& realm) {
    return realm.tables.Get<HeroRules>("hero");
}

/// No purse holds more of a currency; its screens count with 32 bits.
inline constexpr std::int64_t kFullestPurse = 2'000'000'000;

struct OwnedItem {
    std::int64_t id = 0;  ///< unique over all players
    std::string key;
    int roll = 0;  ///< the percentage by which luck has bettered this piece of gear
    bool worn = false;
    int plus = 0;                  ///< how often the forge has enhanced it
    std::vector<AffixLine> lines;  ///< empty until the forge changes one: see `LinesOf`
    int stack = 1;                 ///< how many this is, of a kind that stacks
    int luck = 0;                  ///< what failures have added to its next enhancement, in percent
    int goldPaid = 0;              ///< at the scripture library, for a manual

    /// Worth more than its kind: nobody sells it unasked.
    bool IsForged() const { return plus > 0 || !lines.empty(); }
    bool operator==(const OwnedItem&) const = default;
};
RECORD(OwnedItem, id, key, roll, worn, plus, lines, stack, luck, goldPaid);

/// An item as it was given, under the id where it now lies. `NoteOnWaiting` words it.
struct Receipt : OwnedItem {
    bool waits = false;  ///< for room in the bag
};

/// What an item is called wherever players read of it: "Tinh Thiết 1 ×3" is a pile, and
/// "Nón Sắt +3" has been enhanced.
inline std::string ItemName(Realm& realm, const OwnedItem& item) {
    const std::string& name = ItemKindOf(realm, item.key).name;
    if (item.plus > 0) {
        return fmt::format("{} +{}", name, item.plus);
    }
    return item.stack > 1 ? fmt::format("{} ×{}", name, item.stack) : name;
}

struct KnownSkill {
    std::string id;
    int level = 1;
};
RECORD(KnownSkill, id, level);

/// The player's wishes for one kind of troop. The camps may hold fewer.
struct TroopOrders {
    Data::UnitID id = Data::UnitID::barbarian;
    int garrison = 0;
    std::optional<int> formation;  ///< none takes all that are not in the garrison
};
RECORD(TroopOrders, id, garrison, formation);

/// How the hero left the last battle. A share of 0 is a knock-out.
struct Wound {
    DateTime time;
    float healthShare = 1.0f;
};
RECORD(Wound, time, healthShare);

/// What is stored of a hero.
struct HeroRecord {
    std::string routeId;  ///< empty until a sect is chosen
    int sectLevel = 1;
    int level = 1;
    int xp = 0;     ///< within the level
    int voHoc = 0;  ///< martial-study points
    int silver = 0;
    std::vector<KnownSkill> skills;  ///< also those of a route that was left
    ZarnLoadoutView loadout;
    std::vector<OwnedItem> items;    ///< worn, or in the bag
    std::vector<OwnedItem> waiting;  ///< rewards for which the bag has no room yet
    std::optional<Wound> wound;
    std::vector<TroopOrders> orders;
    std::vector<int> strongholdWins;  ///< from stronghold 1
    bool shopOpen = false;
    bool newbieTaskDone = false;
    bool isDrilled = false;  ///< strikes the first skill without casting it, too; only by a seed
    std::string news;        ///< what the next state that answers no request tells
    /// How matches and fights ended without the player, the latest last: see `KeepForReturn`.
    std::vector<std::string> missed;
    /// What the last battle came to, until the next one begins: its result may have got lost.
    std::string lastBattle;
};
RECORD(HeroRecord, routeId, sectLevel, level, xp, voHoc, silver, skills, loadout, items, waiting,
       wound, orders, strongholdWins, shopOpen, newbieTaskDone, isDrilled, news, missed,
       lastBattle);

struct Hero : HeroRecord {
    Realm& realm;
    AccountId account = 0;

    bool HasSect() const { return !routeId.empty(); }
    // These two throw before a sect is chosen.
    const Sect& OwnSect() const;
    const Route& OwnRoute() const;
    int HallLevel() const;

    /// 0 for a skill that is not learned.
    int LevelOf(const Skill& skill) const;
    /// Null unless the hero has learned it, and its route still teaches it.
    const Skill* LearnedSkill(std::string_view skillId) const;
    void SetLevel(const Skill& skill, int skillLevel);

    const ItemKind& KindOf(const OwnedItem& item) const { return ItemKindOf(realm, item.key); }
    // Null when there is none. Good until an item is added or removed.
    OwnedItem* FindItem(std::int64_t id);
    const OwnedItem* FindByKey(std::string_view key) const;
    const OwnedItem* WornIn(std::string_view slot) const;

    int BagUsed() const;
    bool IsBagFull() const;
    /// Whether it would lie in the bag at once.
    bool HasRoomFor(const OwnedItem& item) const;
    /// A new item, which is nowhere yet.
    OwnedItem Make(std::string_view key) const;
    /// Into the bag. With a full one it waits, and comes in once there is room. A kind that stacks
    /// joins its like.
    Receipt Put(const OwnedItem& item);
    /// A new item that play brings, put there.
    Receipt Give(std::string_view key);
    /// Silver that play brings. What the purse cannot hold is for `HeroEvents::silverLeftOver`.
    void Earn(int amount);
    // Takes an item, or one out of a pile as an item of its own. It may go on elsewhere.
    void Remove(std::int64_t id);
    OwnedItem TakeOne(std::int64_t id);
    // Ends it, for it was sold to the game, thrown away or used.
    void Spend(std::int64_t id);
    void SpendOne(std::int64_t id);

    /// How many items of a kind there are, without worn ones.
    int CountOf(std::string_view key) const;
    /// Uses up that many of a kind. Throws when there are fewer.
    void UseUp(std::string_view key, int count);
};

/// Found at `realm.State<HeroEvents>()`.
struct HeroEvents {
    /// The items or the silver of a player are other than before, and stored.
    Listeners<Realm&, AccountId> belongingsChanged;
    /// Play has brought these in. What deals bring is the ledger's own to note.
    Listeners<Realm&, AccountId, const OwnedItem&> itemFound;
    Listeners<Realm&, AccountId, int> silverEarned;
    Listeners<Realm&, AccountId, int> silverLeftOver;
    /// Gone for good: an item sold to the game, used or thrown away, and silver paid to the game.
    Listeners<Realm&, AccountId, const OwnedItem&> itemSpent;
    Listeners<Realm&, AccountId, int> silverSpent;
};

/// A copy. An account that has never played has a hero without a sect.
Hero LoadHero(Realm& realm, AccountId account);
/// The player's level, as others see it.
int HeroLevelOf(Realm& realm, AccountId account);

/// Lets `change` work on the hero, and stores it. An edit inside an edit of the same hero gets the
/// same object.
void EditHero(Realm& realm, AccountId account, const std::function<void(Hero&)>& change);

/// Pays all of the price, or nothing.
[[nodiscard]] bool SpendSilver(Realm& realm, AccountId account, int price);

void AddHeroSchema(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
