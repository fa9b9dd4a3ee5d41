// Filters a model's textures more finely while it is seen close up. They are shared with every
// other user, so they are put back afterwards.
#pragma once

#include <map>

#include "engine/render/texture.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// They are sharp for as long as it lives.
class TextureSharpener {
public:
    explicit TextureSharpener(Handle<Node> model);
    ~TextureSharpener();
    TextureSharpener(const TextureSharpener&) = delete;
    TextureSharpener& operator=(const TextureSharpener&) = delete;

private:
    void Sharpen(const Ref<Texture>& texture);

    std::map<Ref<Texture>, Sampling> before_;
};

}  // namespace Orvessa::Keepwright
