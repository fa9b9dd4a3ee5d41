// What people wear and hold by their trade.
#pragma once

#include <string>

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// The bones that things hang from; any may be missing.
struct CivBones {
    static CivBones Of(Handle<Node> model);

    Handle<Node> head{};
    Handle<Node> spine{};  ///< between the shoulders
    Handle<Node> waist{};
    Handle<Node> handL{};
    Handle<Node> handR{};
    Handle<Node> grip{};  ///< where the right hand holds a tool: along its y, the edge toward z
};

/// Gives a farmer the leaf hat, a smith the apron, and whoever works a tool, which it returns.
/// `metre` is the length of a metre for a person of 1.7 m.
Handle<Node> Dress(const std::string& kind, Handle<Node> model, const CivBones& bones, float metre);

}  // namespace Orvessa::Keepwright
