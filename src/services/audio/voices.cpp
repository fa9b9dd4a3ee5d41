/*
 * Holds the playing rules of sound events and the voices they compete for. LimitOf and GainOf only
 * report what the tables say about an event; nothing here enforces it. CountOf gives the number to
 * hold against a limit, and Find picks the voice, without stopping it or marking it as taken. A
 * voice counts as taken through its end time and its source, so whoever plays on it has to set
 * both, along with the event and the priority.
 */
#include "services/audio/voices.hpp"

#include <algorithm>
#include <unordered_map>
#include <vector>

#include "engine/scene/node.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {
namespace {

struct LimitGroup {
    EventLimit limit;
    std::vector<std::string_view> events;
};

// Events are grouped by equal limits, so a changed limit applies to the whole group; to tune one
// event alone, move its name to another group. The "@" belongs to the name: "@sfx_hit_light" is
// found only when it is asked for with the mark.
const LimitGroup kLimitGroups[] = {
    {{.voices = 1, .interval = 0.1f}, {"sl_foot"}},
    {{.voices = 1, .interval = 0.12f}, {"arrow_ground"}},
    {{.voices = 1, .interval = 0.15f}, {"dm_whistle"}},
    {{.voices = 1, .interval = 0.2f}, {"dt_nd_fire"}},
    {{.voices = 1, .interval = 0.25f},
     {"mat_flesh_hit", "arrow_whiz", "kim_reflect", "elem_kim", "elem_moc", "elem_thuy", "elem_hoa",
      "elem_tho"}},
    {{.voices = 1, .interval = 0.3f},
     {"arrow_flight", "dm_poison", "dt_nd_hit", "nd_toad_leap", "nd_toad_land", "mg_fire_burst",
      "mg_hammer_slam", "mg_token_throw", "mg_chain_throw", "dm_trap_spikes"}},
    {{.voices = 1, .interval = 0.4f},
     {"sg_gate_hit", "dt_nd_charge", "cl_charge", "mg_dragon_bite", "mg_ground_split",
      "mg_snake_bite", "tn_lava_crack", "cb_staff_barrage", "tv_hammer_slam", "nm_sword_phantom",
      "dm_needle_rain"}},
    {{.voices = 1, .interval = 0.45f}, {"bow_draw", "mg_snake_hiss"}},
    {{.voices = 1, .interval = 0.5f},
     {"dt_lb_start", "nd_toad_summon", "nd_toad_croak", "ty_wave_crash", "ty_snow_vanish",
      "ty_blade_ring", "dt_wind_step", "mg_fire_spread", "cl_ninth_thunder", "sl_thattinh",
      "sl_tuybattien", "sl_thientruc", "cb_acau", "tv_dragon_charge", "nm_jade_spring",
      "dm_net_cast", "dm_soul_nail", "nd_toxic_erupt", "nd_ghost_wind"}},
    {{.voices = 1, .interval = 0.6f},
     {"cb_dragon_fly", "ty_fairy_on", "vd_taiji_on", "dt_lm_summon", "dt_lm_boom",
      "mg_token_summon", "mg_ult_boom", "sl_alahan_on", "sl_makha", "tv_bell_armor", "nm_holy_heal",
      "nd_curse"}},
    {{.voices = 1, .interval = 0.8f}, {"nd_poison_hiss", "sl_lion_roar", "sl_hanglong"}},
    {{.voices = 1, .interval = 1.5f}, {"sl_temple"}},
    {{.voices = 1, .interval = 2}, {"wl_birds_flutter"}},
    {{.voices = 1, .interval = 2.5f}, {"hero_hurt"}},
    {{.voices = 1, .interval = 4}, {"wl_boar_grunt"}},
    {{.voices = 2, .interval = 0.05f}, {"dm_flick", "dm_contact"}},
    {{.voices = 2, .interval = 0.07f}, {"@sfx_swing_light", "@sfx_hit_light"}},
    {{.voices = 2, .interval = 0.08f},
     {"arrow_wood", "arrow_body", "arrow_armor", "arrow_stone", "nm_palm_release",
      "nm_palm_contact"}},
    {{.voices = 2, .interval = 0.1f},
     {"bow_release", "ty_sword_fly", "ty_saber_slash", "dm_trap_arm"}},
    {{.voices = 2, .interval = 0.12f},
     {"mat_wood_crack", "mat_stone_hit", "mat_metal_clang", "ty_ice_shatter", "ty_ice_slash",
      "dt_finger"}},
    {{.voices = 2, .interval = 0.15f},
     {"dt_lb_dodge", "ty_boulder_fall", "ty_ice_erupt", "vd_sword_impact", "cl_wind_blade",
      "mg_holyfire_burst", "tv_hammer_hit", "nd_saber_wave"}},
    {{.voices = 2, .interval = 0.2f},
     {"cl_thunder", "sl_phuma_smash", "cb_duyenmon", "dm_sleeve_arrow", "nd_poison_palm",
      "dm_blade_spin"}},
    {{.voices = 2, .interval = 0.22f}, {"sl_bell_boong"}},
    {{.voices = 2, .interval = 0.25f}, {"cl_thunder_ground"}},
    {{.voices = 2, .interval = 0.3f}, {"dm_trap_chain"}},
    {{.voices = 2, .interval = 0.5f}, {"cb_dragon_roar", "cb_burn_loop"}},
    {{.voices = 3, .interval = 0.08f},
     {"cb_fire_explode", "vd_sword_fall", "mg_fire_rain", "cb_staff_hit", "sl_staff_hit"}},
    {{.voices = 3, .interval = 0.1f}, {"vd_sword_hit"}},
};

// Factors for single events; one that is not listed plays at 1. The keys are views of literals,
// which live as long as the program.
const std::unordered_map<std::string_view, float> evtGain = {
    {"sk24_release", 0.55f},     {"sk24_charge", 0.7f},       {"sk24_commit", 1},
    {"sk24_impact_body", 0.85f}, {"sk24_impact_wood", 0.85f}, {"arrow_flight", 0.8f},
    {"bow_draw", 0.8f},          {"arrow_ground", 0.8f},      {"kim_reflect", 0.9f},
    {"arrow_armor", 0.8f},
};

std::unordered_map<std::string_view, EventLimit> IndexLimits() {
    std::unordered_map<std::string_view, EventLimit> limits;
    for (const LimitGroup& group : kLimitGroups) {
        for (const std::string_view event : group.events) {
            // Assignment overwrites, so a name listed in two groups would take the limit of the
            // later one.
            limits[event] = group.limit;
        }
    }
    return limits;
}

}  // namespace

std::string_view NameOf(ZarnPrio priority) {
    constexpr std::array kNames{"Ambience",    "Distant",          "Nearby",      "ImportantImpact",
                                "DangerEnemy", "PlayerHitConfirm", "PlayerAction"};
    // The names stand in the order of the enum, since its value is the index: Nearby is 2 and
    // gives the third. A value beyond the last name makes at() throw.
    return kNames.at(static_cast<std::size_t>(priority));
}

EventLimit LimitOf(std::string_view event) {
    // Built on the first call and kept, so the groups are flattened once and later calls cost one
    // hash look-up.
    static const auto lim = IndexLimits();
    const auto listed = lim.find(event);
    return listed == lim.end() ? EventLimit() : listed->second;
}

float GainOf(std::string_view event) {
    const auto listed = evtGain.find(event);
    return listed == evtGain.end() ? 1 : listed->second;
}

bool VoicePool::Voice::IsBusy() const {
    // Both tests are needed: a source that was stopped early frees its voice before the end time,
    // and a voice past its end is free even if its source still reports playing.
    return Time::Now() < end && source->IsPlaying();
}

void VoicePool::OnCreated() {
    for (Voice& voice : voices) {
        voice.source = GetNode()->Add<AudioSource>();
    }
}

int VoicePool::CountOf(std::string_view event) const {
    // A voice keeps its event name after it has ended, so the name alone would count old sounds
    // too.
    return static_cast<int>(std::ranges::count_if(
        voices, [&](const Voice& voice) { return voice.event == event && voice.IsBusy(); }));
}

VoicePool::Voice* VoicePool::Find(ZarnPrio priority) {
    if (const auto free = std::ranges::find(voices, false, &Voice::IsBusy); free != voices.end()) {
        return &*free;
    }
    // Pairs compare the priority first and the end only on a tie. With busy voices of Nearby
    // ending at 4, Nearby ending at 3 and Distant ending at 9, the Distant one is picked.
    const auto least = std::ranges::min_element(
        voices, {}, [](const Voice& voice) { return std::pair(voice.priority, voice.end); });
    // Strictly below: an equal priority does not take a voice, so a Nearby sound gets null when
    // the least busy voice is Nearby too.
    return least->priority < priority ? &*least : nullptr;
}

void VoicePool::StopAll() {
    for (Voice& voice : voices) {
        voice.source->Stop();
        // An end in the past makes the voice free for Find at once, whatever the source reports.
        voice.end = -1;
    }
}

}  // namespace Orvessa::Keepwright
