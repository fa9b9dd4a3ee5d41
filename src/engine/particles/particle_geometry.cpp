/*
 * Works out what one camera draws of a system's particles, and the box they fill in the world. A
 * painter, built anew for each submission, gives a particle either a mesh placement or the corners
 * of a quad. A quad starts as a size, is capped by its share of the screen, gets two sides from
 * the form, and ends as corners with a texture cell. The bounds follow the same sizes without a
 * camera, so a change to a quad's reach has to be matched there.
 */
#include "engine/particles/particle_geometry.hpp"

#include "engine/math/rect.hpp"

namespace Orvessa {
namespace {

/// A quad's two sides, as vectors in the world.
struct Sides {
    Vec3 across;
    Vec3 up;
};

/// Holds what is the same for every particle that one camera sees of a system.
class ParticlePainter {
public:
    ParticlePainter(const CameraView& view, const ParticleEffect& effect,
                    const ParticlePlacement& placement)
        : view_(view),
          effect_(effect),
          placement_(placement),
          onPlane_(effect.space == ParticleSpace::Plane),
          facing_(onPlane_ ? Facing{} : Facing{view.right, view.up, view.forward}) {}

    void FillQuad(const Particle& particle, std::span<Vertex, 4> quad) const {
        const float share = particle.LifeShare();
        const Vec3 centre = ToWorld(particle.position, 1);
        Sides sides = SidesOf(particle, centre, Capped(SizeAt(particle, share), centre));
        // On a plane the sides were laid out in the plane's own axes. The matrix comes after any
        // turn, so an uneven node scale slants a turned quad as it would a picture.
        if (onPlane_) {
            sides = {ToWorld(sides.across, 0), ToWorld(sides.up, 0)};
        }
        const auto [across, up] = sides;
        const Color32 color = Color32::From(ColorAt(particle, share));
        const Rect cell = CellAt(particle, share);
        const Vec3 corner = centre - (across + up) * 0.5f;
        quad[0] = {corner, cell.Min(), color};
        quad[1] = {corner + up, {cell.x, cell.Top()}, color};
        quad[2] = {corner + up + across, cell.Max(), color};
        quad[3] = {corner + across, {cell.Right(), cell.y}, color};
    }

    MeshPlacement PlaceMesh(const Particle& particle) const {
        const float share = particle.LifeShare();
        const Vec2 size = SizeAt(particle, share);
        // A particle has no depth of its own, so a mesh takes its width along z as well.
        const Mat4 pose =
            PoseMatrix(particle.position, Euler(particle.rotation), {size.x, size.y, size.x});
        return {.matrix = placement_.toWorld ? *placement_.toWorld * pose : pose,
                .tint = ColorAt(particle, share)};
    }

private:
    /// What a quad that is not turned lies along, and looks away from.
    struct Facing {
        Vec3 right = kRight;
        Vec3 up = kUp;
        Vec3 forward = kForward;
    };

    /// `w` is 1 for a point and 0 for a direction.
    Vec3 ToWorld(Vec3 vector, float w) const {
        return placement_.toWorld ? Vec3(*placement_.toWorld * Vec4(vector, w)) : vector;
    }

    Vec2 SizeAt(const Particle& particle, float share) const {
        return particle.size * (effect_.overLife.size.At(share) * placement_.sizeScale);
    }

    Color ColorAt(const Particle& particle, float share) const {
        return particle.color * effect_.overLife.color.At(share) * placement_.tint;
    }

    Vec2 Capped(Vec2 size, Vec3 centre) const {
        const std::optional<float>& most = effect_.look.maxScreenShare;
        // The longer side is measured, and both shrink by one factor: a share of 0.5 under a cap
        // of 0.25 halves the size and keeps its ratio.
        const float share = most ? view_.ScreenShare(centre, std::max(size.x, size.y)) : 0;
        return most && share > *most ? size * (*most / share) : size;
    }

    Rect CellAt(const Particle& particle, float share) const {
        const ParticleSheet& sheet = effect_.sheet;
        if (sheet.columns < 1 || sheet.rows < 1 || sheet.columns * sheet.rows == 1) {
            return {0, 0, 1, 1};
        }
        const int cells = sheet.columns * sheet.rows;
        // With 8 cells, a first cell of 2 and one cycle, half a life reaches cell 6 and three
        // quarters reaches 8, which wraps to 0. Values below 0 are held there, as a negative
        // remainder would fall outside the sheet.
        const float reached = particle.firstCell + sheet.cycles * static_cast<float>(cells) * share;
        const int cell = std::max(ToInt(reached), 0) % cells;
        const Vec2 size = 1.0f / Vec2(sheet.columns, sheet.rows);
        // Rows count from the top while texture y grows upward, so the row is flipped: with 4
        // columns and 2 rows, cell 5 is column 1 of the lower row, at (0.25, 0).
        const Vec2 corner =
            Vec2(cell % sheet.columns, sheet.rows - 1 - cell / sheet.columns) * size;
        return {corner.x, corner.y, size.x, size.y};
    }

    Sides SidesOf(const Particle& particle, Vec3 centre, Vec2 size) const {
        switch (effect_.look.form) {
            case ParticleForm::Flat:
                // Only the turn about z is passed on, because tumbling would tip the quad out of
                // level.
                return Turned({kRight, kForward}, {0, 0, particle.rotation.z}, size);
            case ParticleForm::Stretched:
                return Stretched(particle, centre, size);
            default:
                return Turned({facing_.right, facing_.up}, particle.rotation, size);
        }
    }

    Sides Turned(const Sides& plane, Vec3 rotation, Vec2 size) const {
        if (rotation.x != 0 || rotation.y != 0) {
            // The columns are the quad's axes. With the rotation on the right, it turns the quad
            // about those axes and not the world's.
            const glm::mat3 axes = glm::mat3(plane.across, plane.up, facing_.forward) *
                                   glm::mat3_cast(Euler(rotation));
            return {axes[0] * size.x, axes[1] * size.y};
        }
        const float cosine = std::cos(rotation.z * kDegToRad);
        const float sine = std::sin(rotation.z * kDegToRad);
        return {(plane.across * cosine + plane.up * sine) * size.x,
                (plane.up * cosine - plane.across * sine) * size.y};
    }

    Sides Stretched(const Particle& particle, Vec3 centre, Vec2 size) const {
        const Vec3 own = particle.VelocityIn(effect_.motion);
        // On a plane this stays in the plane's axes, since FillQuad sends the sides through the
        // matrix later; here as well, it would count twice.
        const Vec3 velocity = onPlane_ ? own : ToWorld(own, 0);
        // Across points at the tail because a quad's left edge lies at minus across, and that edge
        // has to lead.
        const Vec3 tailward = -Normalized(velocity);
        const Vec3 toViewer = onPlane_ ? -facing_.forward : view_.TowardsViewer(centre);
        const Vec3 side = Normalized(Cross(tailward, toViewer));
        if (side == Vec3(0)) {
            // Still, or flying straight at the viewer: there is no direction to show.
            return {facing_.right * size.x, facing_.up * size.x};
        }
        const ParticleLook& look = effect_.look;
        const float length = size.y * look.lengthScale + Length(velocity) * look.velocityScale;
        return {tailward * length, side * size.x};
    }

    const CameraView& view_;
    const ParticleEffect& effect_;
    const ParticlePlacement& placement_;
    // Stays declared above facing_, whose initializer reads it: members are set up in order of
    // declaration.
    const bool onPlane_;
    const Facing facing_;
};

/// How far a particle of size 1 can reach from its centre, however it is turned.
float ReachOfForm(const ParticleLook& look) {
    if (look.form == ParticleForm::Mesh && look.mesh) {
        // A mesh turns about its own origin, so its reach is to the farthest corner of its box
        // from there: centre (1, 0, 0) with extents of 1 gives the length of (2, 1, 1), about
        // 2.45.
        const Bounds& bounds = look.mesh->LocalBounds();
        return Length(glm::abs(bounds.center) + bounds.extents);
    }
    return Length(Vec2(1, look.form == ParticleForm::Stretched ? look.lengthScale : 1)) / 2;
}

}  // namespace

Bounds BoundsOfParticles(std::span<const Particle> particles, const ParticleEffect& effect,
                         const ParticlePlacement& placement) {
    Vec3 min = particles.empty() ? Vec3(0) : particles.front().position;
    Vec3 max = min;
    Vec2 size(0);
    float speedSquared = 0;
    const bool stretched = effect.look.form == ParticleForm::Stretched;
    for (const Particle& particle : particles) {
        min = glm::min(min, particle.position);
        max = glm::max(max, particle.position);
        size = glm::max(size, particle.size);
        if (stretched) {
            speedSquared =
                std::max(speedSquared, LengthSquared(particle.VelocityIn(effect.motion)));
        }
    }
    // Joins the largest side, the curve's peak and the top speed, though no one particle need have
    // them all: the box may come out too wide, but no ages have to be looked at.
    const float largest =
        std::max(size.x, size.y) * effect.overLife.size.Peak() * placement.sizeScale;
    const float reach = largest * ReachOfForm(effect.look) +
                        std::sqrt(speedSquared) * std::abs(effect.look.velocityScale) / 2;
    // On a plane the quads are stretched too.
    const bool onPlane = effect.space == ParticleSpace::Plane;
    Bounds bounds = Bounds::Between(min, max);
    bounds.extents += onPlane ? reach : 0;
    bounds = bounds.Transformed(placement.toWorld.value_or(Mat4(1)));
    // Off a plane, sizeScale has already brought the reach to world units, so it is added after
    // the matrix and not scaled again.
    bounds.extents += onPlane ? 0 : reach;
    return bounds;
}

void SubmitParticles(DrawQueue& queue, std::span<const Particle> particles,
                     const ParticleEffect& effect, const ParticlePlacement& placement) {
    const ParticlePainter painter(queue.View(), effect, placement);
    if (effect.look.form == ParticleForm::Mesh) {
        for (const Particle& particle : particles) {
            queue.AddMesh(effect.look.mesh, painter.PlaceMesh(particle));
        }
        return;
    }
    const std::span<Vertex> vertices = queue.AddQuads({}, particles.size());
    for (std::size_t i = 0; i < particles.size(); ++i) {
        painter.FillQuad(particles[i], vertices.subspan(4 * i).first<4>());
    }
}

}  // namespace Orvessa
