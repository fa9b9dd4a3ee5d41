// Owns one OpenGL object.
#pragma once

namespace Orvessa::Gl {

enum class Kind { Texture, Buffer, VertexArray, Framebuffer, Renderbuffer, Program };

/// Empty until created. One that outlives its device is empty again, and frees nothing.
class Object {
public:
    Object() = default;
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    ~Object() { Release(); }

    /// Replaces what it held with a new object, and gives that one's name.
    unsigned Create(Kind kind);
    void Release();

    explicit operator bool() const;
    unsigned Name() const { return name_; }

private:
    unsigned name_ = 0;
    Kind kind_ = Kind::Texture;
    int deviceGeneration_ = 0;
};

}  // namespace Orvessa::Gl
