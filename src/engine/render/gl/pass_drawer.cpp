/*
 * Turns one recorded pass into OpenGL calls. Draw sets the viewport, clears, uploads the streams
 * and walks the draws in order; for each shader pass of a draw it picks a program, sets uniforms
 * and pipeline state, and then issues the geometry. The last program, lit layer, state and clip
 * area are remembered between draws, so that repeated settings are not sent again. That works only
 * while nothing else changes these settings during Draw.
 */
#include "engine/render/gl/pass_drawer.hpp"

#include <epoxy/gl.h>

#include "core/numbers.hpp"
#include "engine/render/gl/device.hpp"
#include "engine/scene/time.hpp"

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

/// Software fills pixels on other threads, but only from the first flush on. With one after so many
/// draws, they work while this thread prepares the next draws.
constexpr int kDrawsToFlush = 16;

// A negative location means that the program does not read the uniform. The test for empty also
// guards front(), which needs an element.
void SetVectors(int location, std::span<const Vec4> vectors) {
    if (location >= 0 && !vectors.empty()) {
        glUniform4fv(location, Count(vectors), &vectors.front().x);
    }
}

/// What the property does not give is zero, not what another material left there.
void SetArray(const Uniform& uniform, const Property* property) {
    const bool matrix = uniform.type == GL_FLOAT_MAT4;
    // Static so that its memory is reused from call to call, which ties this function to one
    // thread.
    static std::vector<Vec4> padded;
    padded.clear();
    if (property) {
        padded = property->array;
    }
    // OpenGL reads `count` whole elements from the pointer, so the length has to fit. A uniform of
    // 2 matrices takes 8 vectors: an array of 3 gets 5 zeros, and one of 10 loses its last 2.
    padded.resize(uniform.count * (matrix ? 4 : 1), Vec4(0));
    if (matrix) {
        glUniformMatrix4fv(uniform.location, uniform.count, GL_FALSE, &padded.front().x);
    } else {
        SetVectors(uniform.location, padded);
    }
}

// With an index buffer bound, OpenGL takes this pointer as an offset in bytes: index 6 becomes 24.
const void* IndexOffset(std::uint32_t first) {
    return reinterpret_cast<const void*>(first * sizeof(std::uint32_t));
}

}  // namespace

void PipelineState::Apply() const {
    const GLenum source = Pick(kBlendFactors, sourceBlend);
    const GLenum destination = Pick(kBlendFactors, destinationBlend);
    // One and zero leave the source color as it is, so blending can be off.
    Switch(GL_BLEND, source != GL_ONE || destination != GL_ZERO);
    // Alpha is not multiplied by itself, so that a render texture keeps its true coverage.
    glBlendFuncSeparate(source, destination, source == GL_SRC_ALPHA ? GL_ONE : source, destination);
    glColorMask(colorWrite, colorWrite, colorWrite, colorWrite);

    const GLenum depthComparison = Pick(kComparisons, depthTest);
    // OpenGL writes no depth while the depth test is off, so a draw that always passes but writes
    // depth still needs it on.
    Switch(GL_DEPTH_TEST, depthComparison != GL_ALWAYS || depthWrite);
    glDepthFunc(depthComparison);
    glDepthMask(depthWrite);
    Switch(GL_POLYGON_OFFSET_FILL, depthBias != 0);
    glPolygonOffset(static_cast<float>(depthBias), static_cast<float>(depthBias));

    Switch(GL_CULL_FACE, cull != static_cast<int>(CullMode::Off));
    glCullFace(Pick(kCulledFaces, cull));
    // Clockwise triangles are the front ones, unless mirroring has turned their winding around.
    glFrontFace(mirrored ? GL_CCW : GL_CW);

    Switch(GL_STENCIL_TEST, stencilTest != static_cast<int>(Comparison::Off));
    glStencilFunc(Pick(kComparisons, stencilTest), stencilReference, 0xff);
    glStencilOp(GL_KEEP, GL_KEEP, Pick(kStencilActions, stencilPass));
}

void PassDrawer::Draw() {
    const PixelRect& viewport = pass_.viewport;
    glViewport(viewport.x, viewport.y, viewport.width, viewport.height);
    // A clear obeys the scissor area but not the viewport, so the clip is set before it.
    Clip(viewport);
    Clear(pass_.clearColor, pass_.clearDepth);
    // Draws take their indices and instances from these buffers, so they are filled before the
    // loop.
    streams_.Upload(pass_);
    int waiting = 0;
    for (const DrawCall& draw : pass_.draws) {
        // The first flush comes before the 17th draw. Draw calls are counted, not their shader
        // passes.
        if (DeviceFacts().software && ++waiting > kDrawsToFlush) {
            Flush();
            waiting = 0;
        }
        // A draw without a clip of its own goes back to the viewport, as the draw before it may
        // have narrowed the area.
        Clip(draw.clip.value_or(viewport));
        if (draw.shaderPass != DrawCall::kAll) {
            DrawWithPass(draw, draw.shaderPass);
            continue;
        }
        for (int pass = 0; pass < draw.material->GetShader()->PassCount(); ++pass) {
            DrawWithPass(draw, pass);
        }
    }
    Clip(targetArea_);
}

void PassDrawer::DrawWithPass(const DrawCall& draw, int shaderPass) {
    Shader& shader = *draw.material->GetShader();
    // The keyword is added per draw, because whether shadows fall depends on the draw's layer and
    // not on its material.
    const std::uint32_t shadowed =
        pass_.lighting.IsShadowed(draw.layer) ? shader.KeywordBit("SHADOWED") : 0;
    const Program* program = shader.ProgramFor({.pass = shaderPass,
                                                .keywords = draw.material->KeywordBits() | shadowed,
                                                .skinned = draw.bones.count > 0});
    // Without a program for this variant the shader pass is skipped, before any state has changed.
    if (!program) {
        return;
    }
    // Has to come before the uniforms, since glUniform calls write to the program in use.
    UseProgram(*program, draw.layer);
    for (const Uniform& uniform : program->Uniforms()) {
        SetUniform(uniform, draw);
    }
    if (draw.bones.count > 0) {
        streams_.UseBones(std::span(pass_.bones).subspan(draw.bones.first, draw.bones.count));
        // The bones of all instances lie in one range, so 60 bones for 3 instances make 20 each.
        // The count of elements divides here, so a draw with bones needs at least one.
        glUniform1i(program->Engine().bonesEach,
                    static_cast<GLint>(draw.bones.count / draw.elements.count));
    }
    SetState(shader.Source().passes[shaderPass].state, draw);
    DrawGeometry(draw);
}

void PassDrawer::Clip(const PixelRect& area) {
    // clip_ starts empty and so differs from any area, which means the first call always reaches
    // the driver.
    if (std::exchange(clip_, area) == area) {
        return;
    }
    if (area == targetArea_) {
        glDisable(GL_SCISSOR_TEST);
    } else {
        glEnable(GL_SCISSOR_TEST);
        glScissor(area.x, area.y, area.width, area.height);
    }
}

// Uniform values belong to a program, so a new one needs the view and the lights again. Draws that
// alternate between two programs send both each time, which makes the order of draws matter for
// speed.
void PassDrawer::UseProgram(const Program& program, int layer) {
    const bool changed = std::exchange(program_, &program) != &program;
    if (changed) {
        program.Use();
        SetView(program.Engine());
    }
    // The exchange stands on the left so that litLayer_ is updated even when the program changed
    // too; the other way round, `||` would skip it.
    if (std::exchange(litLayer_, layer) != layer || changed) {
        SetLights(program.Engine(), layer);
    }
}

void PassDrawer::SetView(const EngineUniforms& uniforms) const {
    const CameraView& view = pass_.view;
    const Mat4 viewProjection = view.projection * view.relativeView;
    // OpenGL ignores a location of -1, so what the program does not read needs no test here.
    glUniformMatrix4fv(uniforms.viewProjection, 1, GL_FALSE, &viewProjection[0].x);
    glUniformMatrix4fv(uniforms.view, 1, GL_FALSE, &view.relativeView[0].x);
    glUniform4f(uniforms.origin, view.origin.x, view.origin.y, view.origin.z, view.perspective);
    glUniform4f(uniforms.frame, static_cast<float>(pass_.viewport.width),
                static_cast<float>(pass_.viewport.height), Time::Now(), Time::Unscaled());
    SetVectors(uniforms.viewAxes,
               std::array{Vec4(view.right, 0), Vec4(view.up, 0), Vec4(view.forward, 0)});
    SetVectors(uniforms.ambient, pass_.lighting.AmbientColors());
}

void PassDrawer::SetLights(const EngineUniforms& uniforms, int layer) const {
    // Spares gathering the layer's lights for a program that reads none of these three.
    if (uniforms.lightCounts < 0 && uniforms.lightDirections < 0 && uniforms.lightColors < 0) {
        return;
    }
    const LightSlots directional = pass_.lighting.Directional(layer);
    const LightSlots points = pass_.lighting.Points(layer);
    glUniform2i(uniforms.lightCounts, directional.used, points.used);
    SetVectors(uniforms.lightDirections, directional.places);
    SetVectors(uniforms.lightColors, directional.colors);
    SetVectors(uniforms.pointPlaces, points.places);
    SetVectors(uniforms.pointColors, points.colors);
    // The three shadow uniforms are sent together, and the matrix alone decides whether the
    // program wants them.
    if (uniforms.toShadowMap >= 0) {
        const ShadowLookup& shadow = pass_.lighting.Shadow();
        glUniformMatrix4fv(uniforms.toShadowMap, 1, GL_FALSE, &shadow.toMap[0].x);
        glUniform4fv(uniforms.shadowLosses, 1, &directional.shadowLosses.x);
        glUniform2f(uniforms.shadowFilter, shadow.spread, shadow.lift);
    }
}

const Property* PassDrawer::Find(PropertyId id, const DrawCall& draw) const {
    if (draw.overrides != DrawCall::kNone) {
        if (const Property* overridden = pass_.overrides[draw.overrides].Find(id)) {
            return overridden;
        }
    }
    const Property* own = draw.material->Find(id);
    // Null if nobody gives the property. SetUniform then sends zero, and SetState takes the fixed
    // value of the shader pass.
    return own ? own : pass_.globals.Find(id);
}

Texture& PassDrawer::TextureFor(PropertyId id, const DrawCall& draw) const {
    // The draw's own texture comes before even the overrides, but only for the main texture.
    if (draw.texture && id == kMainTexture) {
        return *draw.texture;
    }
    const Properties& defaults = draw.material->GetShader()->Source().defaults;
    // Find stops at the first property with this id, whether or not it holds a texture. An
    // override with a null texture thus hides the material's texture, and the shader's default is
    // next in line.
    for (const Property* property : {Find(id, draw), defaults.Find(id)}) {
        if (property && property->texture) {
            return *property->texture;
        }
    }
    return *Texture::White();
}

void PassDrawer::SetUniform(const Uniform& uniform, const DrawCall& draw) const {
    if (uniform.type == GL_SAMPLER_2D) {
        // Bind acts on the active unit, so the unit is chosen first. FindUniforms has already told
        // the sampler this number.
        glActiveTexture(GL_TEXTURE0 + uniform.textureUnit);
        TextureFor(uniform.id, draw).Bind();
        return;
    }
    // The id is that of the texture, so the bias follows whichever texture TextureFor picks for
    // the sampler.
    if (uniform.isMipBias) {
        glUniform1f(uniform.location, TextureFor(uniform.id, draw).sampling.mipBias);
        return;
    }
    const Property* property = Find(uniform.id, draw);
    const Vec4 value = property ? property->vector : Vec4(0);
    // A vec4 counts as an array also when the property holds one, so a uniform declared with a
    // single element still gets the array's first entry instead of `vector`.
    const bool isArray = uniform.count > 1 || (property && !property->array.empty());
    if (uniform.type == GL_FLOAT_MAT4 || (uniform.type == GL_FLOAT_VEC4 && isArray)) {
        SetArray(uniform, property);
    } else if (uniform.type == GL_FLOAT) {
        glUniform1f(uniform.location, value.x);
    } else if (uniform.type == GL_FLOAT_VEC2) {
        glUniform2fv(uniform.location, 1, &value.x);
    } else if (uniform.type == GL_FLOAT_VEC3) {
        glUniform3fv(uniform.location, 1, &value.x);
    } else if (uniform.type == GL_FLOAT_VEC4) {
        glUniform4fv(uniform.location, 1, &value.x);
    } else {
        // Properties hold floats only, so what remains, such as int and bool, gets the rounded
        // first component.
        glUniform1i(uniform.location, RoundToInt(value.x));
    }
}

void PassDrawer::SetState(const RenderState& state, const DrawCall& draw) {
    const auto read = [&](const StateValue& value) {
        const Property* property = value.property ? Find(*value.property, draw) : nullptr;
        return property ? RoundToInt(property->vector.x) : value.fixed;
    };
    // A flat pass overrules depth and culling, but blending, stencil and color writes stay as the
    // draw wants them. Two reversals cancel out: a mirrored draw in a pass that inverts culling
    // has the usual winding.
    const PipelineState wanted{
        .sourceBlend = read(state.sourceBlend),
        .destinationBlend = read(state.destinationBlend),
        .depthTest = pass_.flat ? static_cast<int>(Comparison::Off) : read(state.depthTest),
        .cull = pass_.flat ? static_cast<int>(CullMode::Off) : read(state.cull),
        .stencilTest = read(state.stencilTest),
        .stencilPass = read(state.stencilPass),
        .stencilReference = read(state.stencilReference),
        .depthBias = read(state.depthBias),
        .depthWrite = !pass_.flat && read(state.depthWrite) != 0,
        .colorWrite = read(state.colorWrite) != 0,
        .mirrored = draw.mirrored != pass_.invertCulling,
    };
    // state_ is empty before the first draw, so that one always applies its state in full.
    if (std::exchange(state_, wanted) != wanted) {
        wanted.Apply();
    }
}

void PassDrawer::DrawGeometry(const DrawCall& draw) const {
    const auto count = static_cast<GLsizei>(draw.elements.count);
    if (!draw.mesh) {
        // Without a mesh, `elements` is a range of indices in the stream; with one, it is a range
        // of instances.
        streams_.Bind();
        glDrawElements(GL_TRIANGLES, count, GL_UNSIGNED_INT, IndexOffset(draw.elements.first));
        return;
    }
    const SubMesh part = draw.MeshIndices();
    // The mesh must be bound before the calls below, as MergeBound and UseInstances act on the
    // bound one.
    if (part.indexCount > 0 && draw.mesh->Bind()) {
        const bool lines = draw.mesh->Data().topology == Topology::Lines;
        if (program_->ReadsOnlyPlaces()) {
            MeshBuffers::MergeBound(draw.mesh->Data());
        }
        streams_.UseInstances(draw.elements.first);
        glDrawElementsInstanced(lines ? GL_LINES : GL_TRIANGLES,
                                static_cast<GLsizei>(part.indexCount), GL_UNSIGNED_INT,
                                IndexOffset(part.firstIndex), count);
    }
}

}  // namespace Orvessa::Gl
