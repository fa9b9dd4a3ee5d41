/*
 * Measures how a hero's hands, weapons and bones sit, and puts the numbers into one line of text.
 * `DevProbe` joins a piece for each hand, one for each enabled weapon mesh, and a tail with the
 * root scale, the scaled bones and the idle clip. Offsets and bone scales are divided by a world
 * scale, so that heroes of different sizes can be compared.
 */
#include "heroes/preview/preview_probe.hpp"

#include <fmt/format.h>

#include "core/format.hpp"
#include "heroes/look/model_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

using Format::Number;

std::string Triple(const Vec3& value, std::string_view pattern) {
    return fmt::format("{},{},{}", Number(value.x, pattern), Number(value.y, pattern),
                       Number(value.z, pattern));
}

// The side goes in front of each bone's name: "Right" looks for "RightHand", "RightHandMiddle1"
// and "RightForeArm". Without the hand, that side is left out.
std::string HandReport(const PreviewRoom& room, const std::string& side, std::string_view grip) {
    const Handle<Node> hand = room.model->FindDeep(side + "Hand");
    if (!hand) {
        return "";
    }
    const Handle<Node> finger = room.model->FindDeep(side + "HandMiddle1");
    const Handle<Node> forearm = room.model->FindDeep(side + "ForeArm");
    const Vec3 wrist = hand->Position();
    // -1 means that the finger or the forearm is missing. A straight wrist gives 0, as both
    // directions run towards the fingers.
    const float bend =
        finger && forearm ? Angle(wrist - forearm->Position(), finger->Position() - wrist) : -1;
    const Vec3 palm = PalmOf(room.model, *hand);
    const Vec3 seen = room.cam->WorldToViewport(palm);
    std::string report = fmt::format("{}Palm={},{} wrist={}deg ", side, Number(seen.x, "0.000"),
                                     Number(seen.y, "0.000"), Number(bend, "0"));
    if (const Handle<Node> weapon = room.model->FindDeep(grip)) {
        // Dropping the part along the weapon's up leaves the distance to the grip's line, so a
        // hand may slide along the grip without changing it.
        const float gap = Length(ProjectOnPlane(palm - weapon->Position(), weapon->Up()));
        report += fmt::format("{}GripAxisToPalm={} ", side,
                              Number(gap / std::max(room.model->WorldScale().y, 0.01f), "0.000"));
    }
    return report;
}

std::string WeaponReport(const MeshRenderer& weapon, float rigScale) {
    const Handle<Node> node = weapon.GetNode();
    const Bounds& bounds = weapon.mesh->LocalBounds();
    const float angle =
        Angle(TransformVector(node->LocalMatrix(), LongAxis(bounds).towardsTip), kUp);
    const Vec3 aside = ProjectOnPlane(TransformPoint(node->LocalMatrix(), bounds.center), kUp);
    const float off = Length(aside) * node->Parent()->WorldScale().x / rigScale;
    // The axis counts the same either way up: 170 degrees is reported as 10.
    return fmt::format("{} axisVsBoneY={}deg offAxis={} ", node->Name(),
                       Number(std::min(angle, 180 - angle), "0.0"), Number(off, "0.0000"));
}

std::string ScaledBonesReport(Handle<Node> model, float rigScale) {
    // Past this length no more names are added, but the count goes on, so it can exceed the names
    // listed.
    constexpr std::size_t kLongestList = 199;
    int count = 0;
    std::string list;
    for (const Handle<Node>& bone : model->Tree()) {
        const Vec3 scale = bone->WorldScale() / rigScale;
        // Two percent is tolerated: 1.01 passes, 1.03 is listed.
        const bool scaled = glm::any(glm::greaterThan(glm::abs(scale - 1.0f), Vec3(0.02f)));
        if (!scaled || bone == model || bone->Get<Renderer>()) {
            continue;
        }
        ++count;
        if (list.size() <= kLongestList) {
            list += fmt::format("{}({}) ", bone->Name(), Triple(scale, "0.00"));
        }
    }
    return fmt::format("boneScaleBad={} {}", count, list);
}

}  // namespace

std::string DevProbe(const PreviewRoom& room) {
    const Handle<Node> armature = room.model->FindDeep("Armature");
    // Later code divides by this, so it is kept above zero.
    const float rigScale = std::max((armature ? armature : room.model)->WorldScale().x, 1e-6f);
    std::string report =
        HandReport(room, "Right", kSectWeapon) + HandReport(room, "Left", "WEAPON_LEFT");
    for (const Handle<MeshRenderer>& weapon : RigidMeshesOf(room.model, kSectWeapon)) {
        if (weapon->Enabled() && weapon->mesh) {
            report += WeaponReport(*weapon, rigScale);
        }
    }
    const Ref<AnimationClip>& idle = room.motion.Clips().idleClip;
    return fmt::format("{}rootScale={} {} clip={}", report,
                       Triple(room.model->LocalScale(), "0.000"),
                       ScaledBonesReport(room.model, rigScale), idle ? idle->Name() : "-");
}

Vec3 PalmOf(Handle<Node> model, const Node& hand) {
    const Handle<Node> finger = model->FindDeep(hand.Name() + "Middle1");
    return finger ? Lerp(hand.Position(), finger->Position(), 0.55f) : hand.Position();
}

}  // namespace Orvessa::Keepwright
