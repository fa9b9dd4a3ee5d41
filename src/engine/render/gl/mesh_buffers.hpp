// Vertices and indices in device memory.
#pragma once

#include "engine/render/gl/object.hpp"
#include "engine/render/record/render_pass.hpp"

namespace Orvessa::Gl {

/// The buffers of one mesh.
class MeshBuffers {
public:
    MeshBuffers();

    bool IsLost() const { return !whole_.vertexArray; }
    void Bind();
    /// The buffers must be bound.
    void Upload(const MeshData& mesh);

    /// For a draw that reads nothing but where vertices are: those of the mesh that is bound which
    /// differ only in the rest, as at the edges of a box, are one from now on.
    static void MergeBound(const MeshData& mesh);

private:
    struct Buffers {
        void Create();

        Object vertexArray;
        Object vertices;
        Object indices;
    };

    static inline MeshBuffers* bound = nullptr;  ///< the last

    Buffers whole_;
    Buffers merged_;  ///< made when a draw first wants it
    int uploads_ = 0;
};

/// The vertices, indices and instances of the pass that is being drawn.
class StreamBuffers {
public:
    /// Also sets what attributes read where a draw has no array for them.
    void Upload(const RenderPass& pass);
    /// For draws without a mesh.
    void Bind() const;
    /// Points the bound mesh at the instances from `first` on.
    void UseInstances(std::uint32_t first) const;
    /// Fills the block that skinned shaders read.
    void UseBones(std::span<const MatrixRows> bones) const;

private:
    void Create();

    Object vertexArray_;
    Object vertices_;
    Object indices_;
    Object instances_;
    Object bones_;
};

}  // namespace Orvessa::Gl
