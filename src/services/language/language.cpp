/*
 * Names buildings, troops and spells in the town's current language, which one shared component
 * holds. `Initialize` finds or makes that component and sets its language from the stored
 * preference. A building or troop that the `Data` lookups already name takes that name at once;
 * the others, and spells, go through `InCurrentLanguage` to tables searched by id. For Vietnamese
 * and English, the English name found there then serves as the key into `LocalizationVI`, and for
 * English the result goes through `ZARN_I18N::T` last.
 */
#include "services/language/language.hpp"

#include <algorithm>
#include <limits>

#include "data/building_limits.hpp"
#include "data/troop_tables.hpp"
#include "engine/platform/preferences.hpp"
#include "engine/scene/registry.hpp"
#include "services/language/i18n.hpp"
#include "services/language/localization_vi.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::BuildingID;
using Data::LanguageID;
using Data::SpellID;
using Data::UnitID;

/// A preference that is missing or no number is replaced by the default.
LanguageID StoredLanguage() {
    // The lowest int serves as the fallback because no language has that number. Getting it back
    // therefore means that the preference gave none.
    constexpr int kUnreadable = std::numeric_limits<int>::min();
    if (Preferences::GetInt(Language::kPreference, kUnreadable) == kUnreadable) {
        Preferences::SetInt(Language::kPreference, static_cast<int>(Language::defaultLanguage));
    }
    // After the write above this reads back Vietnamese. Any other stored number is cast without a
    // range check.
    return static_cast<LanguageID>(Preferences::GetInt(Language::kPreference));
}

/// Vietnamese has no table of names: they are the English ones, translated. English players read
/// that Vietnamese translated back, and so meet one name for a thing in the whole game. Preferences
/// of older versions may say English here while all else is shown in Vietnamese.
template <class NameFor>
std::string InCurrentLanguage(NameFor nameFor) {
    const LanguageID current = Language::instanse()->language;
    // These languages need no translation step: Persian has its own column, and one without a
    // column, such as Russian, gets an empty name.
    if (current != LanguageID::vietnamese && current != LanguageID::english) {
        return nameFor(current);
    }
    const std::string english = nameFor(LanguageID::english);
    // "Town Hall" becomes "Nhà Chính" here, while a name without a translation stays English.
    const std::string name = LocalizationVI::Get(english).value_or(english);
    return current == LanguageID::english ? ZARN_I18N::T(name) : name;
}

// One table row. The views point at string literals, so rows can be constexpr and copied freely.
template <class Id>
struct Name {
    Id id;
    std::string_view english;
    // A row with two values shows its English name to Persian players too. `english` must be
    // declared first, since this default reads it.
    std::string_view persian = english;

    std::string In(LanguageID language) const {
        if (language == LanguageID::english) {
            return std::string(english);
        }
        return std::string(language == LanguageID::persian ? persian : "");
    }
};

// Rows are found by id, so their order is free. The English text is also the key into the
// Vietnamese tables: changing "Mortor" here alone would cut it off from its entry there.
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
    {BuildingID::boomb, "Boomb"},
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

// "Skeleton" and "Bat" are troops as well. The Vietnamese lookup sees only the English text, so
// spell and troop share one translation.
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

// Obstacles have no row in `kBuildings` because their name depends on the level: 2 gives "Tree", 5
// gives "Rock", and 0 or 6 gives "Obstacle".
Name<BuildingID> ObstacleName(int level) {
    if (level >= 1 && level <= 3) {
        return {BuildingID::obstacle, "Tree", "درخت"};
    }
    if (level == 4 || level == 5) {
        return {BuildingID::obstacle, "Rock", "سنگ"};
    }
    return {BuildingID::obstacle, "Obstacle", "مانع"};
}

// Searches from the front, so the first row of an id would win. An id without a row gives an empty
// name, not an error.
template <class Names, class Id>
std::string NameIn(LanguageID language, const Names& names, Id id) {
    const auto name = std::ranges::find(names, id, &Name<Id>::id);
    return name == std::end(names) ? "" : name->In(language);
}

}  // namespace

Handle<Language> Language::instanse() {
    Initialize();
    return instance_;
}

// Cheap to repeat: once the handle is set, it returns at once and leaves the language alone, so a
// choice made by `SetLanguage` survives later calls.
void Language::Initialize() {
    if (instance_) {
        return;
    }
    // Searching before creating keeps a component that is already in the scene from getting a
    // second one beside it.
    instance_ = FindFirst<Language>();
    if (!instance_) {
        instance_ = Node::Create("Language")->Add<Language>();
    }
    instance_->language = StoredLanguage();
}

void Language::SwitchDisplayLanguage() {
    if (instanse()->language == LanguageID::english) {
        // The town's English names would stay. Its Vietnamese ones are translated as all else is.
        Preferences::SetInt(kPreference, static_cast<int>(defaultLanguage));
        // Both writes are needed. The preference alone would not reach the existing component, and
        // `SetLanguage` alone would be lost when the next one is made.
        instanse()->SetLanguage(defaultLanguage);
    }
    // Runs for every town language, so a Persian town stays Persian while this setting flips.
    ZARN_I18N::Set(ZARN_I18N::EN() ? "vi" : "en");
}

// The first component claims the handle. A later one removes its whole node, with whatever else is
// on it.
void Language::OnCreated() {
    if (instance_) {
        GetNode()->Destroy();
    } else {
        instance_ = this;
    }
}

std::string Language::GetLanguageName(LanguageID id) {
    // The order must match `LanguageID`, whose number is the index. A new language needs its name
    // at the same position.
    constexpr std::array kNames{"English",  "فارسی",    "Русский", "العربية",   "Española",
                                "Français", "Italiana", "Deutsch", "Tiếng Việt"};
    const int index = static_cast<int>(id);
    // A number outside the list, which an unchecked preference can hold, shows as "English".
    return kNames[InRange(index, kNames) ? index : 0];
}

std::string Language::GetBuildingName(Data::BuildingID id, int level) {
    // A name found here is returned whatever the current language or level.
    if (const std::string_view name = Data::ZarnBuildingName(id); !name.empty()) {
        return std::string(name);
    }
    return InCurrentLanguage([=](LanguageID in) { return GetBuildingNameFor(in, id, level); });
}

std::string Language::GetUnitName(Data::UnitID id) {
    // A troop with a definition shows its `nameVI` in every language; only the others reach the
    // tables.
    if (const auto* troop = Data::ZarnTroopDef(id)) {
        return std::string(troop->nameVI);
    }
    return InCurrentLanguage([=](LanguageID in) { return GetUnitNameFor(in, id); });
}

std::string Language::GetSpellName(Data::SpellID id) {
    return InCurrentLanguage([=](LanguageID in) { return GetSpellNameFor(in, id); });
}

// For Vietnamese this gives an empty string, as the tables have no such column. That is why
// `InCurrentLanguage` asks for the English name instead.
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
