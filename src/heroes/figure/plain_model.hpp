// A light model of a hero, dressed and brought to life size, for those who move it themselves.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/animation/animation_clip.hpp"
#include "engine/render/mesh_renderer.hpp"

namespace Orvessa::Keepwright {

struct PlainModel {
    struct Choice {
        std::string path;       ///< of the model
        std::string sectCode;   ///< whose weapon it holds; empty for none
        bool isCoarse = false;  ///< the mesh for those who are seen from afar
    };
    /// Puts it below `parent`. Where there is no such model, a capsule stands in its place, and has
    /// no skins.
    static PlainModel Load(Handle<Node> parent, const Choice& choice);

    Handle<Node> node;
    std::vector<Handle<SkinnedMeshRenderer>> bodyR;   ///< its skins
    Ref<Material> body;                               ///< of its own, to be tinted
    std::map<std::string, Ref<AnimationClip>> clips;  ///< by their names in upper case
    float height = 0;                                 ///< of the file's model, in its own units
    float strideM = 1.35f;                            ///< metres that a cycle of its walk covers
};

}  // namespace Orvessa::Keepwright
