// The optional `<name>.sprite.json` beside a picture.
#pragma once

#include "engine/render/assets/sprite.hpp"

namespace Orvessa {

struct PictureSidecar {
    /// The defaults when there is no such file. Throws when it is damaged.
    static PictureSidecar Of(const ResourceFile& picture);

    bool exists = false;
    Sampling sampling;
    SpriteOptions sprite;
};

}  // namespace Orvessa
