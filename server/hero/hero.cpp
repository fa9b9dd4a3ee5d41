#include "server/hero/hero.hpp"

#include <algorithm>

#include "core/numbers.hpp"
#include "data/find_row.hpp"
#include "server/hero/loadout.hpp"
#include "server/hero/luck.hpp"
#include "server/hero/rules.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr int kBestRoll = 15;

/// The heroes that are being edited.
struct OpenHeroes {
    std::map<AccountId, Hero*> byAccount;
};

Hero* FindOpen(Realm& realm, AccountId account) {
    const auto& open = realm.State<OpenHeroes>().byAccount;
    const auto found = open.find(account);
    return found == open.end() ? nullptr : found->second;
}

/// Keeps a hero among the open ones while it lives.
class Opening {
public:
    explicit Opening(Hero& hero) : hero_(hero) { Open()[hero_.account] = &hero_; }
    Opening(const Opening&) = delete;
    ~Opening() { Open().erase(hero_.account); }

private:
    std::map<AccountId, Hero*>& Open() { return hero_.realm.State<OpenHeroes>().byAccount; }

    Hero& hero_;
};

std::int64_t NewItemId(Realm& realm) {
    const std::int64_t id = realm.db.Insert("INSERT INTO item_ids DEFAULT VALUES");
    realm.db.Run("DELETE FROM item_ids");
    return id;
}

void AdmitWaitingItems(Hero& hero) {
    while (!hero.waiting.empty() && !hero.IsBagFull()) {
        hero.items.push_back(hero.waiting.front());
        hero.waiting.erase(hero.waiting.begin());
    }
}

}  // namespace

const Sect& Hero::OwnSect() const {
    return SectOfRoute(realm, routeId);
}

const Route& Hero::OwnRoute() const {
    return *Data::FindRow(OwnSect().routes, routeId);
}

int Hero::HallLevel() const {
    return LoadTown(realm, account).HallLevel();
}

int Hero::LevelOf(const Skill& skill) const {
    const KnownSkill* known = Data::FindRow(skills, skill.id);
    return known == nullptr ? 0 : known->level;
}

void Hero::SetLevel(const Skill& skill, int skillLevel) {
    std::erase_if(skills, [&](const KnownSkill& known) { return known.id == skill.id; });
    skills.push_back({.id = skill.id, .level = skillLevel});
}

OwnedItem* Hero::FindItem(std::int64_t id) {
    const auto found = std::ranges::find(items, id, &OwnedItem::id);
    return found == items.end() ? nullptr : &*found;
}

const OwnedItem* Hero::FindByKey(std::string_view key) const {
    const auto found = std::ranges::find(items, key, &OwnedItem::key);
    return found == items.end() ? nullptr : &*found;
}

const OwnedItem* Hero::WornIn(std::string_view slot) const {
    const auto found = std::ranges::find_if(items, [&](const OwnedItem& item) {
        return item.worn && KindOf(item).family->slot == slot;
    });
    return found == items.end() ? nullptr : &*found;
}

int Hero::BagUsed() const {
    return static_cast<int>(std::ranges::count(items, false, &OwnedItem::worn));
}

bool Hero::IsBagFull() const {
    return BagUsed() >= HeroRulesOf(realm).bagSize;
}

OwnedItem Hero::Make(std::string_view key) const {
    const ItemKind& kind = ItemKindOf(realm, key);
    OwnedItem item{.id = NewItemId(realm), .key = kind.key};
    if (kind.IsGear() && kind.tier->affixes > 0) {
        item.roll = LuckOf(realm).Range(0, kBestRoll + 1);
    }
    return item;
}

OwnedItem Hero::Give(std::string_view key) {
    OwnedItem item = Make(key);
    waiting.push_back(item);
    AdmitWaitingItems(*this);
    return item;
}

void Hero::Remove(std::int64_t id) {
    std::erase_if(items, [id](const OwnedItem& item) { return item.id == id; });
}

Hero LoadHero(Realm& realm, AccountId account) {
    if (const Hero* open = FindOpen(realm, account)) {
        return *open;
    }
    const auto row = realm.db.FirstRow("SELECT record FROM heroes WHERE account = ?", account);
    return {row ? Data::FromJson<HeroRecord>(row->Text("record"))
                : HeroRecord{.loadout = EmptyLoadout()},
            realm, account};
}

void EditHero(Realm& realm, AccountId account, const std::function<void(Hero&)>& change) {
    if (Hero* open = FindOpen(realm, account)) {
        change(*open);
        return;
    }
    Hero hero = LoadHero(realm, account);
    const Opening opening(hero);
    change(hero);
    AdmitWaitingItems(hero);
    realm.db.Run("INSERT OR REPLACE INTO heroes VALUES (?, ?)", account,
                 Data::ToJson<HeroRecord>(hero));
}

bool SpendSilver(Realm& realm, AccountId account, int price) {
    bool paid = false;
    EditHero(realm, account, [&](Hero& hero) {
        paid = price >= 0 && hero.silver >= price;
        hero.silver -= paid ? price : 0;
    });
    return paid;
}

void AddHeroSchema(Realm& realm) {
    realm.schema.Add("heroes", {R"(
        CREATE TABLE IF NOT EXISTS heroes (
            account INTEGER PRIMARY KEY REFERENCES accounts ON DELETE CASCADE,
            record TEXT NOT NULL);
        CREATE TABLE IF NOT EXISTS item_ids (id INTEGER PRIMARY KEY AUTOINCREMENT))"});
}

}  // namespace Orvessa::Keepwright::Server
