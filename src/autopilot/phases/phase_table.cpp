/*
 * Turns the name of a phase into the row that says which routine plays it and who gives the
 * verdict. `FindPhase` walks the table from the top, splits the names of each row into words and
 * lets `Matches` compare them with the phase. `Dispatch` looks the row up once, before it signs
 * in, and uses it again after the login. The order of the rows is part of the behaviour, so a new
 * row has to be placed with regard to the prefixes around it.
 */
#include "autopilot/phases/phase_table.hpp"

#include <algorithm>

#include "autopilot/combat/combat_phases.hpp"
#include "autopilot/phases/phases.hpp"
#include "autopilot/scenarios/scenarios.hpp"
#include "core/strings.hpp"

namespace Orvessa::Keepwright {
namespace {

// Stands in a row that has names but no routine. Such a row still takes part in the search: it is
// found like any other, and hides later rows that would match the same phase.
constexpr std::nullptr_t kNotBuilt = nullptr;

/// An earlier row shadows a later one.
constexpr PhaseRow kPhases[] = {
    {"mp_duel", kNotBuilt},
    {"ca_*", kNotBuilt},
    {"gl_*", kNotBuilt},
    {"safe_audit", kNotBuilt},
    {"lang_toggle", LangToggle},
    {"hud_overlap", HudOverlap},
    {"measure", Measure},
    {"fire_audio", kNotBuilt},
    {"fire_idle", kNotBuilt},
    {"rc_test", RunReconnect},
    {"ct_home", kNotBuilt},
    {"alpha_ui", kNotBuilt},
    {"troop_snap", kNotBuilt},
    {"bird_facing", kNotBuilt},
    {"hud_dump", kNotBuilt},
    {"audio_settings", kNotBuilt},
    {"ui_*", kNotBuilt},
    {"h3_*", kNotBuilt},
    {"pu_flow", kNotBuilt},
    {"df_flow", kNotBuilt},
    {"look_flow", kNotBuilt},
    {"qa_sect", kNotBuilt},
    {"bench_nm96", kNotBuilt},
    {"hb_*", kNotBuilt},
    {"ch_chat", kNotBuilt},
    {"pb_flows", RunPreBattle},
    {"ui3_shots", kNotBuilt},
    {"life_shots", kNotBuilt},
    {"bld_open", kNotBuilt},
    {"cd_strip", kNotBuilt},
    {"ttt_floors", kNotBuilt},
    {"xfer", kNotBuilt},
    {"ttt_play", kNotBuilt},
    {"lootchest", kNotBuilt},
    {"revenge", RunRevenge},
    {"away", RunAway},
    {"life_check", kNotBuilt},
    {"pan_edge", kNotBuilt},
    {"wall_walk", kNotBuilt},
    {"ani_close", kNotBuilt},
    {"gc_rate", kNotBuilt},
    {"grip_shots", kNotBuilt},
    {"newbie", kNotBuilt},
    {"bf_touch", kNotBuilt},
    {"rank_shots", kNotBuilt},
    {"train_siege", RunTrainSiege},
    {"forge_tay", kNotBuilt},
    {"ttt_forge", kNotBuilt},
    {"kc_gold", kNotBuilt, Verdict::ByPhase},
    {"kc_shots", kNotBuilt},
    {"sp_* sw_* hr_shot", kNotBuilt},
    {"vs_*", kNotBuilt},
    {"td_*", RunTechDebt},
    {"inv_*", kNotBuilt},
    {"co_* pa_* mc_*", RunCombat},
    {"ro_*", kNotBuilt},
    {"e3_wpn", kNotBuilt, Verdict::ByPhase},
    {"market* trade_* rao_* aspect", kNotBuilt},
    {"efk_bake", kNotBuilt, Verdict::ByPhase},
    {"efk_ncbake", kNotBuilt, Verdict::ByPhase},
    {"ns_screens", kNotBuilt, Verdict::ByPhase},
    {"home_compact", kNotBuilt, Verdict::ByPhase},
    {"equip12 equip12_check", kNotBuilt, Verdict::ByPhase},
    {"guild_v1", kNotBuilt, Verdict::ByPhase},
    {"guideshots", kNotBuilt, Verdict::ByPhase},
    {"guildrename", kNotBuilt, Verdict::ByPhase},
    {"rotategate", kNotBuilt, Verdict::ByPhase},
    {"troopguide", kNotBuilt, Verdict::ByPhase},
    {"wallrubble", kNotBuilt, Verdict::ByPhase},
    {"trainopen", kNotBuilt, Verdict::ByPhase},
    {"heroinj", kNotBuilt, Verdict::ByPhase},
    {"kharu", kNotBuilt},
    {"kv_world", kNotBuilt},
    {"kv_blast", kNotBuilt},
    {"ad_home", kNotBuilt},
    {"ad_kv", kNotBuilt},
    {"ad_bf", kNotBuilt},
    {"castint", kNotBuilt, Verdict::ByPhase},
    {"clickfx", kNotBuilt, Verdict::ByPhase},
    {"upgpanel", kNotBuilt, Verdict::ByPhase},
    {"gwar_attack", kNotBuilt, Verdict::ByPhase},
    {"gwar_map20", kNotBuilt, Verdict::ByPhase},
    {"gwar_pick20", kNotBuilt, Verdict::ByPhase},
    {"zoomlabels", kNotBuilt, Verdict::ByPhase},
    {"homewalk", kNotBuilt, Verdict::ByPhase},
    {"gwar_last", kNotBuilt, Verdict::ByPhase},
    {"gwar_tapket", kNotBuilt, Verdict::ByPhase},
    {"gboss", kNotBuilt, Verdict::ByPhase},
    {"gearstats", GearStatsV1, Verdict::ByPhase},
    {"ns_screens2", kNotBuilt, Verdict::ByPhase},
    {"e4_sets", kNotBuilt, Verdict::ByPhase},
    {"e4_set", kNotBuilt, Verdict::ByPhase},
    {"sp3_cs", kNotBuilt},
    {"rp3d", kNotBuilt},
    {"sel3d", kNotBuilt},
    {"e2_persist", kNotBuilt, Verdict::ByPhase},
    {"e2_xctx", kNotBuilt, Verdict::ByPhase},
    {"e25_cs", kNotBuilt, Verdict::ByPhase},
    {"e2_* e25_*", kNotBuilt, Verdict::ByPhase},
    {"vr_*", kNotBuilt},
    {"nm_*", kNotBuilt},
    {"lc_*", RunLoadoutCtl},
    {"sg_* ns_train troop_lab pv2 pv2_vis", RunSiege},
    {"bp_*", kNotBuilt},
    {"gv_*", kNotBuilt},
    {"g_*", kNotBuilt},
    {"s3_*", kNotBuilt},
    {"c_*", kNotBuilt},
    {"create", CreateHero},
    {"homewalls", MoveHomeWall},
    {"battle1", FirstBattle},
    {"progress", RaiseSectAndSkill},
    {"battle2", SecondBattle},
    {"hero_stats", ViewHeroStats},
    {"bikip_view", ViewManuals},
    {"verify", VerifyRestart},
};

// A star counts only as the last character, and is cut off before the comparison: "td_*" fits
// "td_" and "td_walls", but not "td". "market*" has no underscore, so it fits the bare "market" as
// well. A name without a star has to equal the whole phase, in the same case. A lone "*" would
// leave an empty prefix and so fit every phase.
bool Matches(std::string_view name, std::string_view phase) {
    return name.ends_with('*') ? phase.starts_with(name.substr(0, name.size() - 1)) : phase == name;
}

}  // namespace

// The search ends at the first fit, so an exact name belongs above a prefix that covers it.
// "e2_persist" is found in its own row, since that stands before "e2_* e25_*"; below it, the row
// would never be reached.
const PhaseRow* FindPhase(std::string_view phase) {
    const auto matches = [phase](std::string_view name) { return Matches(name, phase); };
    for (const PhaseRow& row : kPhases) {
        // One fitting name is enough: "hr_shot" is the third word of "sp_* sw_* hr_shot" and gives
        // that row. Which word fitted is not passed on, so a routine that serves several names has
        // to look at the driver's `phase` to tell them apart.
        if (std::ranges::any_of(Strings::Words(row.names), matches)) {
            // Points into the constant table, so it stays valid as long as the program runs, and
            // the caller frees nothing.
            return &row;
        }
    }
    // An empty phase ends here too, as no name in the table is a lone star. Callers have to test
    // for null before they read the row.
    return nullptr;
}

}  // namespace Orvessa::Keepwright
