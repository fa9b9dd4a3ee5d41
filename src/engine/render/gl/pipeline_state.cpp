/*
 * Sends one full set of blending, depth, culling and stencil settings to OpenGL. Apply turns
 * numbers into GL constants through the tables, and switches a feature on only where its settings
 * have an effect. It does not look at what was set before, so a caller that wants to spare calls
 * compares states first, with the type's equality.
 */
#include "engine/render/gl/pipeline_state.hpp"

#include <epoxy/gl.h>

#include "core/numbers.hpp"

namespace Orvessa::Gl {
namespace {

// Each table is in the order of its enumeration.
constexpr GLenum kBlendFactors[] = {GL_ZERO,
                                    GL_ONE,
                                    GL_DST_COLOR,
                                    GL_SRC_COLOR,
                                    GL_ONE_MINUS_DST_COLOR,
                                    GL_SRC_ALPHA,
                                    GL_ONE_MINUS_SRC_COLOR,
                                    GL_DST_ALPHA,
                                    GL_ONE_MINUS_DST_ALPHA,
                                    GL_SRC_ALPHA_SATURATE,
                                    GL_ONE_MINUS_SRC_ALPHA};
constexpr GLenum kComparisons[] = {GL_ALWAYS,  GL_NEVER,    GL_LESS,   GL_EQUAL, GL_LEQUAL,
                                   GL_GREATER, GL_NOTEQUAL, GL_GEQUAL, GL_ALWAYS};
constexpr GLenum kCulledFaces[] = {GL_BACK, GL_FRONT, GL_BACK};
constexpr GLenum kStencilActions[] = {GL_KEEP, GL_ZERO, GL_REPLACE, GL_INCR, GL_DECR, GL_INVERT};

// A negative index also gives the last entry, so the order of a table's end matters.
GLenum Pick(std::span<const GLenum> table, int index) {
    return InRange(index, table) ? table[index] : table.back();
}

void Switch(GLenum capability, bool on) {
    if (on) {
        glEnable(capability);
    } else {
        glDisable(capability);
    }
}

}  // namespace

void PipelineState::Apply() const {
    const GLenum source = Pick(kBlendFactors, sourceBlend);
    const GLenum destination = Pick(kBlendFactors, destinationBlend);
    // With source alpha blending over one minus source alpha, a pixel of alpha 0.5 on an empty
    // target stores 0.5, where multiplying alpha by itself would store 0.25.
    Switch(GL_BLEND, source != GL_ONE || destination != GL_ZERO);
    // Alpha is not multiplied by itself, so that a render texture keeps its true coverage.
    glBlendFuncSeparate(source, destination, source == GL_SRC_ALPHA ? GL_ONE : source, destination);
    glColorMask(colorWrite, colorWrite, colorWrite, colorWrite);

    const GLenum depthComparison = Pick(kComparisons, depthTest);
    // A depth write needs the test on, even if every pixel passes.
    Switch(GL_DEPTH_TEST, depthComparison != GL_ALWAYS || depthWrite);
    glDepthFunc(depthComparison);
    glDepthMask(depthWrite);
    Switch(GL_POLYGON_OFFSET_FILL, depthBias != 0);
    glPolygonOffset(static_cast<float>(depthBias), static_cast<float>(depthBias));

    Switch(GL_CULL_FACE, cull != static_cast<int>(CullMode::Off));
    glCullFace(Pick(kCulledFaces, cull));
    glFrontFace(mirrored ? GL_CCW : GL_CW);

    Switch(GL_STENCIL_TEST, stencilTest != static_cast<int>(Comparison::Off));
    glStencilFunc(Pick(kComparisons, stencilTest), stencilReference, 0xff);
    // Only a pixel that passes both the stencil and the depth test changes the stencil.
    glStencilOp(GL_KEEP, GL_KEEP, Pick(kStencilActions, stencilPass));
}

}  // namespace Orvessa::Gl
