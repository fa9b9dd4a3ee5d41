/*
 * Makes a depth texture and its framebuffer on first use, then directs drawing into them and
 * leaves the texture bound where shaders read it.
 */
#include "engine/render/gl/shadow_map.hpp"

#include <epoxy/gl.h>

namespace Orvessa::Gl {

void ShadowMap::BindAsTarget() {
    // The unit is chosen before `Allocate`, which binds its new texture to whichever unit is
    // active and would otherwise displace a material's texture.
    glActiveTexture(GL_TEXTURE0 + kTextureUnit);
    if (!framebuffer_) {
        Allocate();
    }
    glBindTexture(GL_TEXTURE_2D, depth_.Name());
    glActiveTexture(GL_TEXTURE0);  // so that nothing else is bound in its place
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_.Name());
}

void ShadowMap::Allocate() {
    glBindTexture(GL_TEXTURE_2D, depth_.Create(Kind::Texture));
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_DEPTH_COMPONENT16, side_, side_);
    // Shader lookups now yield the outcome of a depth comparison instead of the depth.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);

    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_.Create(Kind::Framebuffer));
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, depth_.Name(), 0);
}

}  // namespace Orvessa::Gl
