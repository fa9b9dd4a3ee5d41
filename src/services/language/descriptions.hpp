// What the info panel says about each building, troop and spell.
#pragma once

#include <string_view>
#include <vector>

#include "data/kinds.hpp"
#include "services/language/localization_vi.hpp"

namespace Orvessa::Keepwright::Descriptions {

// In English, to be passed through `LocalizationVI::Line`; those of the added buildings are
// Vietnamese already, which it leaves alone. Empty for a kind without one.
std::string_view Of(Data::BuildingID id);
std::string_view Of(Data::UnitID id);
std::string_view Of(Data::SpellID id);

// Shown as they are. Empty for a kind without one.
std::string_view InPersian(Data::BuildingID id);
std::string_view InPersian(Data::UnitID id);
std::string_view InPersian(Data::SpellID id);

/// Each description with its Vietnamese.
std::vector<LocalizationVI::Entry> All();

}  // namespace Orvessa::Keepwright::Descriptions
