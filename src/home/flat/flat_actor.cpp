/*
 * Puts an animated sprite figure under a host node at a given place; its callers move or hide the
 * figure through that host, not through the driver.
 */
#include "home/flat/flat_actor.hpp"

namespace Orvessa::Keepwright {

Handle<ZARN_DirSprite> AddFlatActor(Handle<Node> root, const FlatActor& actor) {
    const Handle<Node> host = Node::Create(actor.name, root);
    host->SetPosition(actor.place);
    const Handle<ZARN_DirSprite> driver = ZARN_DirSprite::Attach(host, actor.visual, actor.scale);
    if (!driver) {
        host->DestroyNow();
        return {};
    }
    driver->fps = actor.fps;
    driver->FaceScreen(actor.facing);
    driver->SetLoop(actor.action);
    return driver;
}

}  // namespace Orvessa::Keepwright
