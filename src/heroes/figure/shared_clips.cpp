/*
 * Finds a shared clip by the end of its name and rejects it if none of its tracks names a node of
 * the hero's model.
 */
#include "heroes/figure/shared_clips.hpp"

#include "heroes/figure/hero_models.hpp"

namespace Orvessa::Keepwright {

bool SharedClips::Fits(const AnimationClip& clip, std::string_view code) {
    const Ref<Model> model = HeroModels::Load(code);
    for (int node = 0; model && node < Count(model->nodes); ++node) {
        // One shared path is enough, and it must match in full. A model that didn't load fits
        // nothing.
        if (std::ranges::count(clip.tracks, model->PathOf(node), &BoneTrack::path) > 0) {
            return true;
        }
    }
    return false;
}

Clip SharedClips::Ending(std::string_view path, std::string_view suffix, std::string_view code) {
    const Clip clip = HeroClips::FirstEnding(path, suffix);
    // Only the first match is tried; a later one that would fit is not looked for.
    return clip && Fits(*clip, code) ? clip : nullptr;
}

}  // namespace Orvessa::Keepwright
