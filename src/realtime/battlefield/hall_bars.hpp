// The health of both sides' halls, at the top of the screen.
#pragma once

#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"
#include "realtime/battlefield/match.hpp"

namespace Orvessa::Keepwright {

class BfHallBars {
public:
    void Build(Handle<Node> safe);
    void Refresh(const BfMatch& match, int ownTeam) const;

private:
    struct Bar {
        Handle<Image> fill;
        Handle<Label> name;
    };
    static Bar AddBar(Handle<Node> safe, const std::string& name, float left, Color color);

    Bar own_;
    Bar foe_;
};

}  // namespace Orvessa::Keepwright
