// The English and Persian names of buildings, troops and spells.
#include <algorithm>

#include "services/language/language.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::BuildingID;
using Data::LanguageID;
using Data::SpellID;
using Data::UnitID;

// A row of the name tables, shared by all three kinds through the type of the id. It stores views
// of string literals, so a copy such as the one `ObstacleName` returns stays valid.
template <class Id>
struct Name {
    Id id;
    std::string_view english;
    // Rows that leave this out repeat the English name: "Dark Elixir Drill" is what a Persian
    // player gets as well. The default reads `english`, so that member has to stay above it.
    std::string_view persian = english;

    // Only two languages have text. For the rest the result is empty, which callers can tell from
    // a real name.
    std::string In(LanguageID language) const {
        if (language == LanguageID::english) {
            return std::string(english);
        }
        return std::string(language == LanguageID::persian ? persian : "");
    }
};

// The order of rows has no effect on the result, because `NameIn` compares ids. An id left out
// here gets an empty name in both languages, so a new building needs a row. Obstacles are the
// exception and are named by `ObstacleName`.
constexpr Name<BuildingID> kBuildings[] = {
    {BuildingID::townhall, "Town Hall", "قلعه"},
    {BuildingID::goldmine, "Gold Mine", "معدن طلا"},
    {BuildingID::goldstorage, "Gold Storage", "انبار طلا"},
    {BuildingID::elixirmine, "Elixir Collector", "اکسیر ساز"},
    {BuildingID::elixirstorage, "Elixir Storage", "منبع اکسیر"},
    {BuildingID::darkelixirmine, "Dark Elixir Drill"},
    {BuildingID::darkelixirstorage, "Dark Elixir Storage"},
    {BuildingID::buildershut, "Builders Hut", "ایستگاه ساخت"},
    {BuildingID::armycamp, "Army Camp", "کمپ نظامی"},
    {BuildingID::barracks, "Barracks", "سرباز خانه"},
    {BuildingID::darkbarracks, "Dark Barracks"},
    {BuildingID::wall, "Wall", "دیوار"},
    {BuildingID::cannon, "Cannon", "توپ"},
    {BuildingID::archertower, "Archer Tower", "برج کماندار"},
    {BuildingID::mortor, "Mortor", "خمپاره انداز"},
    {BuildingID::airdefense, "Air Defense", "ضد هوایی"},
    {BuildingID::wizardtower, "Lightning Tower", "برج جادوگر"},
    {BuildingID::hiddentesla, "Hidden Tesla"},
    {BuildingID::bombtower, "Bomb Tower"},
    {BuildingID::xbow, "X Bow"},
    {BuildingID::infernotower, "Inferno Tower", "برج جهنمی"},
    {BuildingID::decoration, "Decoration"},
    {BuildingID::boomb, "Bomb"},
    {BuildingID::springtrap, "Spring Trap"},
    {BuildingID::airbomb, "Air Bomb"},
    {BuildingID::giantbomb, "Giant Bomb"},
    {BuildingID::seekingairmine, "Seeking Air Mine"},
    {BuildingID::skeletontrap, "Skeleton Trap"},
    {BuildingID::clancastle, "Clan Center", "مرکز قبیله"},
    {BuildingID::spellfactory, "Spell Factory", "کارخانه جادو"},
    {BuildingID::darkspellfactory, "Dark Spell Factory"},
    {BuildingID::laboratory, "Laboratory", "آزمایشگاه"},
};

// The names shown need not resemble the ids: `UnitID::pekka` is "Knight" and `UnitID::barbarian`
// is "Soldier". Look a troop up by its id, not by its text.
constexpr Name<UnitID> kUnits[] = {
    {UnitID::barbarian, "Soldier", "سرباز"},
    {UnitID::archer, "Archer", "کماندار"},
    {UnitID::goblin, "Goblin", "گوبلین"},
    {UnitID::healer, "Healer", "درمانگر"},
    {UnitID::wallbreaker, "Wall Breaker", "دیوار شکن"},
    {UnitID::giant, "Giant", "غول"},
    {UnitID::miner, "Miner", "معدنچی"},
    {UnitID::balloon, "Balloon", "بالن"},
    {UnitID::wizard, "Wizard", "جادوگر"},
    {UnitID::dragon, "Dragon Archer", "کماندار اژدها"},
    {UnitID::pekka, "Knight", "شوالیه"},
    {UnitID::babydragon, "Terminaror", "ترمیناتور"},
    {UnitID::electrodragon, "Electro Dragon"},
    {UnitID::yeti, "Yeti"},
    {UnitID::dragonrider, "Dragon Rider"},
    {UnitID::electrotitan, "Electro Titan"},
    {UnitID::minion, "Minion"},
    {UnitID::hogrider, "Gog Rider"},
    {UnitID::valkyrie, "Valkyrie"},
    {UnitID::golem, "Golem"},
    {UnitID::witch, "Witch"},
    {UnitID::lavahound, "Lava Hound"},
    {UnitID::bowler, "Bowler"},
    {UnitID::icegolem, "Ice Golem"},
    {UnitID::headhunter, "Head Hunter"},
    {UnitID::skeleton, "Skeleton"},
    {UnitID::bat, "Bat"},
};

// `SpellID::bat` and `UnitID::bat` are different types, so each search stays within its own table
// even where the English names agree.
constexpr Name<SpellID> kSpells[] = {
    {SpellID::lightning, "Lightning", "صاعقه"},
    {SpellID::healing, "Healing", "شفا"},
    {SpellID::rage, "Rage", "خشم"},
    {SpellID::jump, "Jump", "پرش"},
    {SpellID::freeze, "Freeze", "انجماد"},
    {SpellID::invisibility, "Invisibility", "نامرعی"},
    {SpellID::recall, "Recall"},
    {SpellID::earthquake, "Earthquake", "زمین لرزه"},
    {SpellID::haste, "Haste", "عجله"},
    {SpellID::skeleton, "Skeleton", "اسلت"},
    {SpellID::bat, "Bat", "خفاش"},
};

// Levels 1 to 3 are trees, 4 and 5 rocks. Everything else, zero and negative levels included,
// falls to the general name, so the result is never an empty row.
Name<BuildingID> ObstacleName(int level) {
    if (level >= 1 && level <= 3) {
        return {BuildingID::obstacle, "Tree", "درخت"};
    }
    if (level == 4 || level == 5) {
        return {BuildingID::obstacle, "Rock", "سنگ"};
    }
    return {BuildingID::obstacle, "Obstacle", "مانع"};
}

// The id type picks the matching `Name<Id>`, so searching the troop table with a building id does
// not compile.
template <class Names, class Id>
std::string NameIn(LanguageID language, const Names& names, Id id) {
    // A linear search is enough for tables this short, and if an id stood in two rows the upper
    // one would count.
    const auto name = std::ranges::find(names, id, &Name<Id>::id);
    return name == std::end(names) ? "" : name->In(language);
}

}  // namespace

// The level is used only for obstacles. With the declared default of 1, an obstacle is called
// "Tree"; for a cannon the level changes nothing.
std::string Language::GetBuildingNameFor(LanguageID language, BuildingID id, int level) {
    return id == BuildingID::obstacle ? ObstacleName(level).In(language)
                                      : NameIn(language, kBuildings, id);
}

std::string Language::GetUnitNameFor(LanguageID language, UnitID id) {
    return NameIn(language, kUnits, id);
}

std::string Language::GetSpellNameFor(LanguageID language, SpellID id) {
    return NameIn(language, kSpells, id);
}

}  // namespace Orvessa::Keepwright
