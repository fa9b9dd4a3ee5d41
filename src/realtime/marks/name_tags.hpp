// The health bar and the name over each hero of a room, with what he has just said.
#pragma once

#include <map>

#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

/// Whether a point of the screen is where the HUD is always full.
bool LabelOverHud(Vec3 screen);

class MpNameTags : public MpLayer {
public:
    using MpLayer::MpLayer;

private:
    struct Tag {
        Handle<Node> go;
        Handle<LayoutRect> bar;
        Handle<Image> barFill;
        Handle<Label> tag;
    };

    void Appeared(Ent& entity) override;
    void Left(Ent& entity) override;
    void Draw(float dt) override;

    void UpdateBar(const Ent& entity, const Tag& tag) const;
    bool Shows(const Ent& entity, Vec3 screen) const;
    std::string PlainText(const Ent& entity) const;
    std::string WorldText(const Ent& entity) const;

    std::map<int, Tag> tags_;  ///< by entity
};

}  // namespace Orvessa::Keepwright
