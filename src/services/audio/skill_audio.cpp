/*
 * Maps an effect profile and a moment to layers of sound and sends them to the mixer with a volume
 * and priority that depend on who acts. Fire looks up the profile and plays the layers of that
 * moment through PlayLayer, which may also duck the music. OfHero and Elemental skip the table:
 * one adapts a given sound to the room, the other picks a set by element number.
 */
#include "services/audio/skill_audio.hpp"

#include <algorithm>

#include "launch/option.hpp"
#include "services/audio/audio_mix.hpp"
#include "services/audio/music.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/room.hpp"

namespace Orvessa::Keepwright {
namespace {

using enum ZARN_SkillAudio::Ev;

/// The sounds of skills.
constexpr OnUnlessZero SkillsSound{"-zarnskillaudio"};

constexpr float kOthersVolume = 0.7f;
constexpr float kSignatureDuckSeconds = 0.6f;
constexpr float kHeroElementVolume = 0.42f;
constexpr float kOthersElementVolume = 0.28f;

// One sound of a profile, played `delay` seconds after its moment. Layers may share a moment:
// VFX_DM_DOCTHICH_01 has two on Release, the second 0.07 s later and fainter.
struct Layer {
    ZARN_SkillAudio::Ev moment;
    const char* set;
    float gain;
    float delay = 0;
    bool signature = false;  ///< the skill's own moment, for which the music makes room
};

// clang-format off
const std::map<std::string_view, std::vector<Layer>> MAP = {
    {"VFX_NM_BASIC_01", {
        {.moment = Release, .set = "nm_palm_release", .gain = 0.55f, .signature = true},
        {.moment = TargetContact, .set = "nm_palm_contact", .gain = 0.5f}}},
    {"VFX_NM_PHIEUTUYET_01", {
        {.moment = Release, .set = "nm96_launch", .gain = 0.75f, .signature = true},
        {.moment = TargetContact, .set = "nm96_contact", .gain = 0.75f, .signature = true}}},
    {"VFX_NM_TUHANG_01", {
        {.moment = Prepare, .set = "nm_heal", .gain = 0.65f, .delay = 0.05f, .signature = true}}},
    {"VFX_AOE_TUTUONG_01", {
        {.moment = TargetContact, .set = "nm99_grow", .gain = 0.7f, .signature = true},
        {.moment = TargetContact, .set = "nm99_break", .gain = 0.7f, .delay = 0.6f,
         .signature = true}}},
    {"VFX_NM_PHONGSUONG_01", {
        {.moment = TargetContact, .set = "nm103_rush", .gain = 0.8f, .delay = 0.05f,
         .signature = true},
        {.moment = TargetContact, .set = "nm103_impact", .gain = 0.85f, .delay = 0.42f,
         .signature = true}}},
    {"VFX_NM_PHATQUANG_01", {
        {.moment = Prepare, .set = "nm_lotus_on", .gain = 0.6f, .delay = 0.05f,
         .signature = true}}},
    {"VFX_DM_BASIC_01", {
        {.moment = Release, .set = "dm_flick", .gain = 0.55f, .signature = true},
        {.moment = TargetContact, .set = "dm_contact", .gain = 0.5f}}},
    {"VFX_DM_TIEULY_01", {
        {.moment = Release, .set = "dm_flick", .gain = 0.75f, .signature = true},
        {.moment = TargetContact, .set = "dm_contact", .gain = 0.7f},
        {.moment = TargetContact, .set = "dm_poison", .gain = 0.35f, .delay = 0.08f}}},
    {"VFX_DM_DOCTHICH_01", {
        {.moment = Release, .set = "dm_flick", .gain = 0.6f},
        {.moment = Release, .set = "dm_flick", .gain = 0.45f, .delay = 0.07f},
        {.moment = TargetContact, .set = "dm_poison", .gain = 0.6f, .signature = true},
        {.moment = TargetContact, .set = "dm_contact", .gain = 0.45f, .delay = 0.02f}}},
};
// clang-format on

/// Metal, wood, water, fire and earth, from 1.
constexpr const char* ELEM[] = {"", "elem_kim", "elem_moc", "elem_thuy", "elem_hoa", "elem_tho"};

// Anyone but the player's hero gets a lower priority and 70 % of the gain, so 0.5 becomes 0.35,
// and leaves the music alone.
void PlayLayer(const Layer& layer, Vec3 at, bool byHero) {
    const bool contact = layer.moment == TargetContact || layer.moment == WorldContact;
    if (!byHero) {
        ZARN_AudioMix::Event(layer.set, at, contact ? ZarnPrio::ImportantImpact : ZarnPrio::Nearby,
                             layer.gain * kOthersVolume, layer.delay);
        return;
    }
    ZARN_AudioMix::Event(layer.set, at,
                         contact ? ZarnPrio::PlayerHitConfirm : ZarnPrio::PlayerAction, layer.gain,
                         layer.delay);
    // Signature layers on TargetContact do not duck: for VFX_NM_PHIEUTUYET_01 the launch does and
    // the contact does not. The call is made at once, without waiting for the layer's delay.
    if (layer.signature && layer.moment != TargetContact) {
        ZARN_Music::Duck(kSignatureDuckSeconds);
    }
}

}  // namespace

bool ZARN_SkillAudio::On() {
    return ZARN_AudioMix::On() && SkillsSound();
}

bool ZARN_SkillAudio::Has(std::string_view profile) {
    return MAP.contains(profile);
}

bool ZARN_SkillAudio::IsHero(Handle<Node> caster) {
    // The first test keeps a null caster from matching when there is no hero node either.
    return caster && caster == Stage::HeroNode();
}

bool ZARN_SkillAudio::Fire(std::string_view profile, Ev moment, Vec3 at, Handle<Node> caster) {
    // Has must come first, because at() throws for an unknown profile.
    if (!On() || !Has(profile)) {
        return false;
    }
    for (const Layer& layer : MAP.at(profile)) {
        if (layer.moment == moment) {
            PlayLayer(layer, at, IsHero(caster));
        }
    }
    // Counts calls for known profiles, not sounds. A moment without a layer, such as Travel for
    // VFX_NM_BASIC_01, plays nothing and still returns true, so the caller adds no sound of its
    // own.
    ++Fired;
    return true;
}

void ZARN_SkillAudio::OfHero(Handle<HeroFigure> hero, const std::string& event,
                             const Sound& sound) {
    const Stage::RoomState& room = Stage::room;
    // Outside a room, any hero counts as the player's own; inside one, a null hero does not.
    const bool isOwn = !room.inWorld || (hero && hero == room.ownFigure);
    // In a war the own hero keeps full volume but loses its raised priority and its screen flag,
    // as the view may not be on it.
    const bool isFollowed = isOwn && !room.isWar;
    // Whatever matters more is heard from anywhere.
    const ZarnPrio priority =
        isFollowed ? sound.priority : std::min(sound.priority, ZarnPrio::ImportantImpact);
    // Priorities already below ImportantImpact pass the cap unchanged. The factor of 0.7 depends
    // on ownership alone, not on whether the view follows the hero.
    ZARN_AudioMix::Event(event, sound.at, priority, sound.volume * (isOwn ? 1 : kOthersVolume),
                         sound.delay, sound.screen && isFollowed);
}

void ZARN_SkillAudio::Elemental(int element, int relation, Vec3 at, bool heroAttack) {
    // Index 0 of ELEM is a filler that lets elements count from 1, so it is refused along with
    // numbers past the end.
    if (!On() || element < 1 || !InRange(element, ELEM) || relation <= 0) {
        return;
    }
    // The size of `relation` has no effect on the volume; being above 0 is enough.
    ZARN_AudioMix::Event(ELEM[element], at,
                         heroAttack ? ZarnPrio::PlayerHitConfirm : ZarnPrio::Nearby,
                         heroAttack ? kHeroElementVolume : kOthersElementVolume);
    ++ElemFired;
}

}  // namespace Orvessa::Keepwright
