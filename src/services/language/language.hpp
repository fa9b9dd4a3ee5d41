// The language of the town's own screens, and the names of buildings, troops and spells in it.
#pragma once

#include <string>

#include "data/kinds.hpp"
#include "engine/scene/component.hpp"

namespace Orvessa::Keepwright {

namespace Data {
/// The number is what the preference stores.
ENUMERATION(LanguageID, english, persian, russian, arabic, spanish, french, italian, german,
            vietnamese);
}  // namespace Data

/// Made on first use in each scene, from the preference. Put none into a scene yourself: it would
/// stay Persian. A player who reads English may have `vietnamese` here: `ZARN_I18N` translates
/// what is on screen.
class Language : public Component {
public:
    using LanguageID = Data::LanguageID;

    struct Translation {
        LanguageID language = LanguageID::english;
        std::string text;
    };

    static constexpr LanguageID defaultLanguage = LanguageID::vietnamese;
    static constexpr const char* kPreference = "language";

    /// Never empty.
    static Handle<Language> instanse();
    static void Initialize();
    /// The screens have texts of their own for Persian.
    static bool IsPersian() { return instanse()->language == LanguageID::persian; }

    bool IsRTL() const { return language == LanguageID::persian || language == LanguageID::arabic; }
    /// For this run only.
    void SetLanguage(LanguageID id) { language = id; }
    /// Shows the whole game in English instead of Vietnamese, or the other way round.
    static void SwitchDisplayLanguage();

    /// What its speakers call it.
    static std::string GetLanguageName(LanguageID id);

    // In the current language; empty when it has no name for the kind.
    static std::string GetBuildingName(Data::BuildingID id, int level = 1);
    static std::string GetUnitName(Data::UnitID id);
    static std::string GetSpellName(Data::SpellID id);

    // From the tables, which only English and Persian have. The level matters for obstacles.
    static std::string GetBuildingNameFor(LanguageID language, Data::BuildingID id, int level = 1);
    static std::string GetUnitNameFor(LanguageID language, Data::UnitID id);
    static std::string GetSpellNameFor(LanguageID language, Data::SpellID id);

    LanguageID language = LanguageID::persian;

private:
    void OnCreated() override;

    static inline Handle<Language> instance_;
};

}  // namespace Orvessa::Keepwright
