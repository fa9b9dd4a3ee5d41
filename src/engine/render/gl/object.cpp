/*
 * Makes and frees OpenGL objects of six kinds behind one owner. Create notes the kind and the
 * device generation beside the name, and Release picks the delete call that matches that kind. The
 * bool test, which Release asks first, compares the noted generation with the current one, so a
 * name from a device that is gone counts as empty and is not deleted.
 */
#include "engine/render/gl/object.hpp"

#include <epoxy/gl.h>

#include "engine/render/gl/device.hpp"

namespace Orvessa::Gl {

unsigned Object::Create(Kind kind) {
    // Comes first, since deleting the old object needs the old kind_.
    Release();
    kind_ = kind;
    deviceGeneration_ = DeviceGeneration();
    switch (kind) {
        case Kind::Texture:
            glGenTextures(1, &name_);
            break;
        case Kind::Buffer:
            glGenBuffers(1, &name_);
            break;
        case Kind::VertexArray:
            glGenVertexArrays(1, &name_);
            break;
        case Kind::Framebuffer:
            glGenFramebuffers(1, &name_);
            break;
        case Kind::Renderbuffer:
            glGenRenderbuffers(1, &name_);
            break;
        case Kind::Program:
            name_ = glCreateProgram();
            break;
    }
    return name_;
}

void Object::Release() {
    if (!*this) {
        return;
    }
    switch (kind_) {
        case Kind::Texture:
            glDeleteTextures(1, &name_);
            break;
        case Kind::Buffer:
            glDeleteBuffers(1, &name_);
            break;
        case Kind::VertexArray:
            glDeleteVertexArrays(1, &name_);
            break;
        case Kind::Framebuffer:
            glDeleteFramebuffers(1, &name_);
            break;
        case Kind::Renderbuffer:
            glDeleteRenderbuffers(1, &name_);
            break;
        case Kind::Program:
            glDeleteProgram(name_);
            break;
    }
    name_ = 0;
}

// After a change of device name_ keeps its old number, so ask this before using Name().
Object::operator bool() const {
    return name_ != 0 && deviceGeneration_ == DeviceGeneration();
}

}  // namespace Orvessa::Gl
