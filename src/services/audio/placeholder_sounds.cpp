// The sound sets that stand for the hero figure's placeholder names.
#include "services/audio/audio_mix.hpp"

namespace Orvessa::Keepwright {
namespace {

using Table = std::map<std::string_view, std::string>;

const Table kSlashSets = {
    {"TEMP_PROC_cloth", "sl_cloth"},
    {"TEMP_PROC_edge_whoosh", "sl_edge"},
    {"TEMP_PROC_dadao_whoosh_low", "sl_swing_light"},
    {"TEMP_PROC_dadao_whoosh_low_heavy", "sl_swing_heavy"},
    {"TEMP_PROC_impact_wood", "sl_impact_wood"},
    {"TEMP_PROC_impact_low_body", "sl_impact_body"},
    {"TEMP_PROC_foot_plant", "sl_foot"},
    {"TEMP_PROC_effort_light", ""},
    {"TEMP_PROC_effort_heavy", ""},
};

// Shares some names with the table above but gives them other sets: TEMP_PROC_cloth is sl_cloth
// there and sk24_charge here, so the two cannot be merged.
const Table kCrescentSets = {
    {"TEMP_PROC_cloth", "sk24_charge"},
    {"TEMP_PROC_dadao_whoosh_low_heavy", "sk24_commit"},
    {"TEMP_PROC_energy_release", "sk24_release"},
    {"TEMP_PROC_impact_general", "sk24_impact_body"},
    {"TEMP_PROC_impact_building", "sk24_impact_wood"},
};

// Matches the whole name and copies the set out; a name without a row gives nullopt, not the name
// itself.
std::optional<std::string> Find(const Table& table, std::string_view name) {
    const auto row = table.find(name);
    return row == table.end() ? std::nullopt : std::optional(row->second);
}

}  // namespace

std::optional<std::string> ZARN_AudioMix::Remap(std::string_view old) {
    return Find(kSlashSets, old);
}

// Looks in the crescent table alone: TEMP_PROC_foot_plant, which only the slash table has, gives
// nullopt here.
std::optional<std::string> ZARN_AudioMix::RemapSk24(std::string_view old) {
    return Find(kCrescentSets, old);
}

}  // namespace Orvessa::Keepwright
