/*
 * Loads, edits and saves heroes, and keeps their bag, purse and skills in order. `EditHero` is the
 * way to a lasting change: it registers the hero as open, runs the change, lets waiting items in,
 * saves, and then announces changed belongings. While a hero is open, nested edits work on the
 * same object and `LoadHero` copies it, so neither misses unsaved changes. New items that find no
 * room go to `waiting` and enter the bag as space appears.
 */
#include "server/hero/hero.hpp"

#include <algorithm>
#include <stdexcept>

#include <fmt/format.h>

#include "core/lookup.hpp"
#include "core/numbers.hpp"
#include "server/hero/luck.hpp"
#include "server/hero/training.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr int kBestRoll = 15;
constexpr int kBiggestStack = 9999;

/// The heroes that are being edited.
struct OpenHeroes {
    // Borrowed pointers, each valid only as long as its `Opening`.
    std::map<AccountId, Hero*> byAccount;
};

Hero* FindOpen(Realm& realm, AccountId account) {
    const auto& open = realm.State<OpenHeroes>().byAccount;
    return ValueOr(open, account, nullptr);
}

/// Keeps a hero among the open ones while it lives.
class Opening {
public:
    explicit Opening(Hero& hero) : hero_(hero) { Open()[hero_.account] = &hero_; }
    Opening(const Opening&) = delete;
    // Runs on an exception too, so no pointer to a dead hero is left behind.
    ~Opening() { Open().erase(hero_.account); }

private:
    std::map<AccountId, Hero*>& Open() { return hero_.realm.State<OpenHeroes>().byAccount; }

    Hero& hero_;
};

std::int64_t NewItemId(Realm& realm) {
    // AUTOINCREMENT never hands out an id twice, even after its row is deleted, so the table can
    // be emptied at once.
    const std::int64_t id = realm.db.Insert("INSERT INTO item_ids DEFAULT VALUES");
    realm.db.Run("DELETE FROM item_ids");
    return id;
}

/// The pile that a new item would join; null without one.
template <class AnyHero>
auto PileFor(AnyHero& hero, const OwnedItem& item) {
    const bool stacks = hero.KindOf(item).Stacks();
    return FindWhere(hero.items, [&](const OwnedItem& other) {
        // A pile takes an item whole or not at all: 10 more do not fit on 9990, as that would pass
        // 9999.
        return stacks && other.key == item.key && other.stack <= kBiggestStack - item.stack;
    });
}

/// In the order in which they came.
void AdmitWaitingItems(Hero& hero) {
    std::erase_if(hero.waiting, [&](const OwnedItem& item) {
        // Tried before the bag's room, because joining a pile takes no space even in a full bag.
        if (OwnedItem* pile = PileFor(hero, item)) {
            pile->stack += item.stack;
            return true;
        }
        if (hero.IsBagFull()) {
            // The item keeps its place, while later ones may still join a pile.
            return false;
        }
        hero.items.push_back(item);
        return true;
    });
}

}  // namespace

const Sect& Hero::OwnSect() const {
    return SectOfRoute(realm, routeId);
}

const Route& Hero::OwnRoute() const {
    return *FindById(OwnSect().routes, routeId);
}

int Hero::HallLevel() const {
    return LoadTown(realm, account).HallLevel();
}

int Hero::LevelOf(const Skill& skill) const {
    const KnownSkill* known = FindById(skills, skill.id);
    return known == nullptr ? 0 : known->level;
}

// Null also for a skill learned on another route, although its level is still kept.
const Skill* Hero::LearnedSkill(std::string_view skillId) const {
    const Skill* skill = FindSkill(realm, skillId);
    const bool isLearned = skill != nullptr && skill->IsTaughtOn(routeId) && LevelOf(*skill) > 0;
    return isLearned ? skill : nullptr;
}

void Hero::SetLevel(const Skill& skill, int skillLevel) {
    // Removes and appends, so a skill whose level is set moves to the end of the list.
    std::erase_if(skills, [&](const KnownSkill& known) { return known.id == skill.id; });
    skills.push_back({.id = skill.id, .level = skillLevel});
}

OwnedItem* Hero::FindItem(std::int64_t id) {
    return FindById(items, id);
}

const OwnedItem* Hero::FindByKey(std::string_view key) const {
    return FindIn(items, key, &OwnedItem::key);
}

const OwnedItem* Hero::WornIn(std::string_view slot) const {
    return FindWhere(items, [&](const OwnedItem& item) {
        // `worn` is tested first, so the slot is looked up only for pieces in use.
        return item.worn && KindOf(item).family->slot == slot;
    });
}

// Counts piles, not pieces, and leaves out what is worn.
int Hero::BagUsed() const {
    return static_cast<int>(std::ranges::count(items, false, &OwnedItem::worn));
}

bool Hero::IsBagFull() const {
    return BagUsed() >= HeroRulesOf(realm).bagSize;
}

bool Hero::HasRoomFor(const OwnedItem& item) const {
    // Waiting items have a prior claim on the space. With 50 places, 48 used and 2 waiting, a new
    // pile does not fit.
    return PileFor(*this, item) != nullptr ||
           BagUsed() + Count(waiting) < HeroRulesOf(realm).bagSize;
}

// Only creates the item; it belongs to no one until it is put somewhere. The roll is drawn only
// for gear whose tier has affixes.
OwnedItem Hero::Make(std::string_view key) const {
    const ItemKind& kind = ItemKindOf(realm, key);
    OwnedItem item{.id = NewItemId(realm), .key = kind.key};
    if (kind.IsGear() && kind.tier->affixes > 0) {
        item.roll = LuckOf(realm).Range(0, kBestRoll + 1);
    }
    return item;
}

Receipt Hero::Put(const OwnedItem& item) {
    Receipt receipt{item};
    if (OwnedItem* pile = PileFor(*this, item)) {
        pile->stack += item.stack;
        // The item vanishes into the pile, so the receipt must name the pile's id.
        receipt.id = pile->id;
        return receipt;
    }
    // Queued behind older arrivals, which are admitted first.
    waiting.push_back(item);
    AdmitWaitingItems(*this);
    receipt.waits = FindById(waiting, item.id) != nullptr;
    return receipt;
}

Receipt Hero::Give(std::string_view key) {
    const OwnedItem item = Make(key);
    // Raised before `Put`, so listeners see the item as made, under its own id, even if it then
    // joins a pile.
    realm.State<HeroEvents>().itemFound.Raise(realm, account, item);
    return Put(item);
}

void Hero::Earn(int amount) {
    // Computed in 64 bits. If the purse held at most 1000, a hero with 950 who earned 80 would
    // keep 50, and 30 would be announced as left over.
    const std::int64_t room = std::max<std::int64_t>(0, kFullestPurse - silver);
    const int fits = static_cast<int>(std::min<std::int64_t>(amount, room));
    silver += fits;
    const HeroEvents& events = realm.State<HeroEvents>();
    events.silverEarned.Raise(realm, account, fits);
    if (fits < amount) {
        events.silverLeftOver.Raise(realm, account, amount - fits);
    }
}

void Hero::Remove(std::int64_t id) {
    std::erase_if(items, [id](const OwnedItem& item) { return item.id == id; });
}

OwnedItem Hero::TakeOne(std::int64_t id) {
    OwnedItem* pile = FindItem(id);
    if (pile == nullptr) {
        throw std::out_of_range(fmt::format("the bag lacks the item {}", id));
    }
    OwnedItem one = *pile;
    if (pile->stack > 1) {
        --pile->stack;
        // The piece split off needs an id of its own, as the rest of the pile keeps the old one.
        // The last piece of a pile keeps its id.
        one.id = NewItemId(realm);
        one.stack = 1;
    } else {
        Remove(id);
    }
    return one;
}

void Hero::Spend(std::int64_t id) {
    // Takes the whole pile. Copied first, because listeners get the item after it has been
    // removed. `id` must name an item the hero owns.
    const OwnedItem item = *FindItem(id);
    Remove(id);
    realm.State<HeroEvents>().itemSpent.Raise(realm, account, item);
}

void Hero::SpendOne(std::int64_t id) {
    realm.State<HeroEvents>().itemSpent.Raise(realm, account, TakeOne(id));
}

int Hero::CountOf(std::string_view key) const {
    int count = 0;
    for (const OwnedItem& item : items) {
        count += item.key == key && !item.worn ? item.stack : 0;
    }
    return count;
}

void Hero::UseUp(std::string_view key, int count) {
    // Checked up front, so a refusal leaves the items as they were.
    if (count < 0 || CountOf(key) < count) {
        throw std::out_of_range(fmt::format("there are not {} of {}", count, key));
    }
    for (OwnedItem& item : items) {
        // Empties piles in order until the count is met: for 4 out of piles of 3 and 5, it takes 3
        // and then 1, and the emptied pile is removed below.
        const int used = item.key == key && !item.worn ? std::min(item.stack, count) : 0;
        item.stack -= used;
        count -= used;
    }
    std::erase_if(items, [](const OwnedItem& item) { return item.stack == 0; });
}

Hero LoadHero(Realm& realm, AccountId account) {
    // A copy, so changes made to it do not reach the open hero.
    if (const Hero* open = FindOpen(realm, account)) {
        return *open;
    }
    const auto row = realm.db.FirstRow("SELECT record FROM heroes WHERE account = ?", account);
    return {row ? Data::FromJson<HeroRecord>(row->Text("record"))
                : HeroRecord{.loadout = EmptyLoadout()},
            realm, account};
}

// Reads one field of the saved record without loading the rest. It does not see the changes of an
// edit in progress.
int HeroLevelOf(Realm& realm, AccountId account) {
    const auto row = realm.db.FirstRow(
        "SELECT json_extract(record, '$.level') AS level FROM heroes WHERE account = ?", account);
    return row ? std::max(row->Int("level"), 1) : 1;
}

void EditHero(Realm& realm, AccountId account, const std::function<void(Hero&)>& change) {
    // The outermost edit saves for all the nested ones.
    if (Hero* open = FindOpen(realm, account)) {
        change(*open);
        return;
    }
    Hero hero = LoadHero(realm, account);
    // Copies just the record part, to compare with after the change.
    const auto before = static_cast<const HeroRecord&>(hero);
    {
        // The block closes the hero before the save and the event, so listeners that edit him
        // start afresh from the saved record. If `change` throws, nothing is written.
        const Opening opening(hero);
        change(hero);
        AdmitWaitingItems(hero);
    }
    realm.db.Run("INSERT OR REPLACE INTO heroes VALUES (?, ?)", account,
                 Data::ToJson<HeroRecord>(hero));
    if (hero.items != before.items || hero.waiting != before.waiting ||
        hero.silver != before.silver) {
        realm.State<HeroEvents>().belongingsChanged.Raise(realm, account);
    }
}

bool SpendSilver(Realm& realm, AccountId account, int price) {
    bool paid = false;
    EditHero(realm, account, [&](Hero& hero) {
        // A negative price is refused, as it would add silver. A price of zero counts as paid.
        paid = price >= 0 && hero.silver >= price;
        hero.silver -= paid ? price : 0;
    });
    if (paid) {
        realm.State<HeroEvents>().silverSpent.Raise(realm, account, price);
    }
    return paid;
}

void AddHeroSchema(Realm& realm) {
    // The hero is one JSON text, so a new field needs no new column. `EditHero` inserts by
    // position and relies on the order of these two.
    realm.schema.Add("heroes", {R"(
        CREATE TABLE IF NOT EXISTS heroes (
            account INTEGER PRIMARY KEY REFERENCES accounts ON DELETE CASCADE,
            record TEXT NOT NULL);
        CREATE TABLE IF NOT EXISTS item_ids (id INTEGER PRIMARY KEY AUTOINCREMENT))"});
}

}  // namespace Orvessa::Keepwright::Server
