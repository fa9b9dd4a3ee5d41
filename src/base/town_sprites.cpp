/*
 * Makes a node with a picture on it, places it in its parent and stretches it to the wanted size.
 */
#include "base/town_sprites.hpp"

#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {

Handle<SpriteRenderer> AddPicture(Handle<Node> parent, std::string name,
                                  const PictureOptions& options) {
    const Handle<Node> node = Node::Create(std::move(name), parent);
    const auto picture = node->Add<SpriteRenderer>(ZARN_Res::Load<Sprite>(options.path));
    picture->sortingOrder = options.order;
    picture->color = options.color;
    node->SetLocalPosition({options.at, 0.0f});
    // The scale is wanted over own size: 8 units from a sprite 4 wide give 2. Without a sprite
    // there is nothing to divide by.
    if (options.size && picture->sprite) {
        node->SetLocalScale({*options.size / picture->sprite->Size(), 1.0f});
    }
    return picture;
}

}  // namespace Orvessa::Keepwright
