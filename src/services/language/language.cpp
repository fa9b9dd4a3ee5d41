#include "services/language/language.hpp"

#include <limits>

#include "data/building_names.hpp"
#include "data/troop_tables.hpp"
#include "engine/platform/preferences.hpp"
#include "engine/scene/registry.hpp"
#include "services/language/localization_vi.hpp"
#include "services/translation/i18n.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::LanguageID;

/// A preference that is missing or no number is replaced by the default.
LanguageID StoredLanguage() {
    constexpr int kUnreadable = std::numeric_limits<int>::min();
    if (Preferences::GetInt(Language::kPreference, kUnreadable) == kUnreadable) {
        Preferences::SetInt(Language::kPreference, static_cast<int>(Language::defaultLanguage));
    }
    return static_cast<LanguageID>(Preferences::GetInt(Language::kPreference));
}

/// Vietnamese has no table of names: they are the English ones, translated.
template <class NameFor>
std::string InCurrentLanguage(NameFor nameFor) {
    const LanguageID current = Language::instanse()->language;
    if (current != LanguageID::vietnamese) {
        return nameFor(current);
    }
    const std::string english = nameFor(LanguageID::english);
    return LocalizationVI::Get(english).value_or(english);
}

}  // namespace

Handle<Language> Language::instanse() {
    Initialize();
    return instance_;
}

void Language::Initialize() {
    if (instance_) {
        return;
    }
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
        instanse()->SetLanguage(defaultLanguage);
    }
    ZARN_I18N::Set(ZARN_I18N::EN() ? "vi" : "en");
}

void Language::OnCreated() {
    if (instance_) {
        GetNode()->Destroy();
    } else {
        instance_ = this;
    }
}

std::string Language::GetLanguageName(LanguageID id) {
    constexpr std::array kNames{"English",  "فارسی",    "Русский", "العربية",   "Española",
                                "Français", "Italiana", "Deutsch", "Tiếng Việt"};
    const int index = static_cast<int>(id);
    return kNames[InRange(index, kNames) ? index : 0];
}

std::string Language::GetBuildingName(Data::BuildingID id, int level) {
    if (const std::string_view name = Data::ZarnBuildingName(id); !name.empty()) {
        return std::string(name);
    }
    return InCurrentLanguage([=](LanguageID in) { return GetBuildingNameFor(in, id, level); });
}

std::string Language::GetUnitName(Data::UnitID id) {
    if (const auto* troop = Data::ZarnTroopDef(id)) {
        return std::string(troop->nameVI);
    }
    return InCurrentLanguage([=](LanguageID in) { return GetUnitNameFor(in, id); });
}

std::string Language::GetSpellName(Data::SpellID id) {
    return InCurrentLanguage([=](LanguageID in) { return GetSpellNameFor(in, id); });
}

}  // namespace Orvessa::Keepwright
