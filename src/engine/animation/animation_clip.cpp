/*
 * Gets a file's animation clips by loading its model; without a model the list is empty.
 */
#include "engine/animation/animation_clip.hpp"

#include "engine/assets/resource_source.hpp"
#include "engine/render/assets/model.hpp"

namespace Orvessa {

std::vector<Ref<AnimationClip>> AnimationClip::AllFromFile(const ResourceFile& file) {
    const Ref<Model> model = file.source.Load<Model>(file.path);
    return model ? model->clips : std::vector<Ref<AnimationClip>>();
}

}  // namespace Orvessa
