// The four generals whom a player can make the face of the army.
#pragma once

#include <string_view>
#include <vector>

#include "data/kinds.hpp"
#include "engine/math/color.hpp"

namespace Orvessa::Keepwright {

/// Where a general's story comes from.
enum class ZARN_Source { HISTORICAL, LEGENDARY, MYTHOLOGICAL };

struct ZARN_GeneralDef {
    std::string_view key;  ///< what is stored as the player's choice
    std::string_view name;
    std::string_view title;
    std::string_view era;
    ZARN_Source source = ZARN_Source::HISTORICAL;
    std::string_view sourceNote;  ///< how well the story is attested
    std::string_view role;
    std::string_view weapon;
    std::string_view bio;
    Color color;

    Data::UnitID unit{};  ///< the troop that stands for the general in battle
    Data::SpellID skill1{};
    Data::SpellID skill2{};
    Data::SpellID ultimate{};
    std::string_view basicAttackName;
    std::string_view skill1Name;
    std::string_view skill2Name;
    std::string_view ultimateName;
    std::string_view ultimateQuote;
    std::string_view ultimateQuoteNote;  ///< where that line comes from
};

/// The table and the choice work whatever `HISTORICAL_ENABLED` says.
class ZARN_Generals {
public:
    static constexpr const char* PREF = "ZARN_SELECTED_GENERAL";
    /// What presents a general checks this first. Nothing turns it on.
    static inline bool HISTORICAL_ENABLED = false;

    static const std::vector<ZARN_GeneralDef>& All();
    /// Null for an unknown key.
    static const ZARN_GeneralDef* Get(std::string_view key);

    /// The stored choice, or else the first.
    static const ZARN_GeneralDef& Selected();
    /// Stores the choice at once. An unknown key changes nothing.
    static void Select(std::string_view key);

    // By the number of a `ZARN_Source`; "?" and white for any other.
    static std::string_view SourceLabel(int source);
    static Color SourceColor(int source);
};

}  // namespace Orvessa::Keepwright
