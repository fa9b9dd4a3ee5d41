/*
 * Turns the name of a sound set into clips. Of answers from sets_ and goes through LoadSet on a
 * miss: a marked name loads one clip, a plain name its numbered variants, and ZARN_SFX3/ is tried
 * only when ZARN_SFX2/ has no variant 01.
 */
#include "services/audio/sound_sets.hpp"

#include <fmt/format.h>

#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kMostVariants = 8;
constexpr char kSingleClipMark = '@';

SoundSets::Clips LoadVariants(const std::string& stem) {
    SoundSets::Clips clips;
    for (int index = 1; index <= kMostVariants; ++index) {
        Ref<AudioClip> clip = ZARN_Res::Load<AudioClip>(fmt::format("{}_{:02}", stem, index));
        if (!clip) {
            break;
        }
        clips.push_back(std::move(clip));
    }
    return clips;
}

SoundSets::Clips LoadSet(const std::string& name) {
    if (name.starts_with(kSingleClipMark)) {
        const Ref<AudioClip> clip = ZARN_Res::Load<AudioClip>("ZARN_SFX/" + name.substr(1));
        return clip ? SoundSets::Clips{clip} : SoundSets::Clips{};
    }
    const SoundSets::Clips clips = LoadVariants("ZARN_SFX2/" + name);
    return clips.empty() ? LoadVariants("ZARN_SFX3/" + name) : clips;
}

}  // namespace

const SoundSets::Clips& SoundSets::Of(const std::string& name) {
    const auto known = sets_.find(name);
    // The right side of the assignment runs first, so a name is stored only after LoadSet has
    // returned. Map entries do not move, so references given out earlier stay valid.
    return known != sets_.end() ? known->second : sets_[name] = LoadSet(name);
}

std::string SoundSets::TracePath(std::string_view name, const AudioClip& clip) {
    return (name.starts_with(kSingleClipMark) ? "ZARN_SFX/" : "ZARN_SFX2/") + clip.Name();
}

}  // namespace Orvessa::Keepwright
