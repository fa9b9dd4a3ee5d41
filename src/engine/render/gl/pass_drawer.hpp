// Hands one recorded pass to the driver.
#pragma once

#include "engine/render/assets/shader_source.hpp"
#include "engine/render/gl/mesh_buffers.hpp"
#include "engine/render/gl/program.hpp"

namespace Orvessa::Gl {

/// A draw's blending, depth, stencil and culling, with every property looked up.
struct PipelineState {
    void Apply() const;
    bool operator==(const PipelineState&) const = default;

    // The numbers of the enumerations in shader_source.hpp. One out of range counts as the last.
    int sourceBlend = 0;
    int destinationBlend = 0;
    int depthTest = 0;
    int cull = 0;
    int stencilTest = 0;
    int stencilPass = 0;

    int stencilReference = 0;
    int depthBias = 0;
    bool depthWrite = false;
    bool colorWrite = false;
    bool mirrored = false;
};

/// Draws into the bound target, and leaves the scissor test off.
class PassDrawer {
public:
    PassDrawer(const RenderPass& pass, StreamBuffers& streams, PixelRect targetArea)
        : pass_(pass), streams_(streams), targetArea_(targetArea) {}

    void Draw();

private:
    void DrawWithPass(const DrawCall& draw, int shaderPass);
    void Clip(const PixelRect& area);
    void UseProgram(const Program& program, int layer);
    void SetView(const EngineUniforms& uniforms) const;
    void SetLights(const EngineUniforms& uniforms, int layer) const;
    void SetUniform(const Uniform& uniform, const DrawCall& draw) const;
    void SetState(const RenderState& state, const DrawCall& draw);
    void DrawGeometry(const DrawCall& draw) const;
    /// Looks in the renderer's overrides, then the material, then the globals.
    const Property* Find(PropertyId id, const DrawCall& draw) const;
    Texture& TextureFor(PropertyId id, const DrawCall& draw) const;

    const RenderPass& pass_;
    StreamBuffers& streams_;
    PixelRect targetArea_;

    // What the driver was last told.
    const Program* program_ = nullptr;
    int litLayer_ = 0;
    std::optional<PipelineState> state_;
    std::optional<PixelRect> clip_;
};

}  // namespace Orvessa::Gl
