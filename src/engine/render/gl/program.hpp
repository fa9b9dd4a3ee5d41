// One variant of one shader pass, compiled.
#pragma once

#include "engine/render/assets/shader.hpp"
#include "engine/render/gl/object.hpp"

namespace Orvessa::Gl {

/// Where shaders find the shadow map: the last texture unit that every device offers. Those of
/// materials count up from 0.
inline constexpr int kShadowMapUnit = 15;

/// A uniform that takes its value from a property.
struct Uniform {
    PropertyId id;
    int location = -1;
    unsigned type = 0;
    int count = 1;
    int textureUnit = 0;
    bool isMipBias = false;  ///< of the texture `id`
};

/// The locations of the uniforms that the engine fills; -1 where the program uses none.
struct EngineUniforms {
    int viewProjection = -1;
    int view = -1;
    int origin = -1;
    int viewAxes = -1;
    int frame = -1;
    int ambient = -1;
    int lightCounts = -1;
    int lightDirections = -1;
    int lightColors = -1;
    int pointPlaces = -1;
    int pointColors = -1;
    int bonesEach = -1;
    int toShadowMap = -1;
    int shadowLosses = -1;
    int shadowFilter = -1;
};

class Program {
public:
    /// Null after an error, which is logged with its file and line.
    static std::unique_ptr<Program> Compile(const ShaderSource& source,
                                            const ShaderVariant& variant);

    bool IsLost() const { return !program_; }
    void Use() const;
    const std::vector<Uniform>& Uniforms() const { return uniforms_; }
    const EngineUniforms& Engine() const { return engine_; }
    /// Of a mesh's vertices it wants to know no more than where they are.
    bool ReadsOnlyPlaces() const { return readsOnlyPlaces_; }

private:
    void FindUniforms();
    void FindAttributes();

    Object program_;
    std::vector<Uniform> uniforms_;
    EngineUniforms engine_;
    bool readsOnlyPlaces_ = false;
};

}  // namespace Orvessa::Gl
