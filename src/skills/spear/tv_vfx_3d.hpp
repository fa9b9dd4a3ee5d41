// The 3D effects of the spear sect's four great skills. See docs/skills.md.
#pragma once

#include "engine/render/camera.hpp"
#include "launch/option.hpp"
#include "skills/quads/quad_batch.hpp"
#include "skills/spear/inst.hpp"

namespace Orvessa::Keepwright {

/// Follows the clips of every spearman and the events in them. It is made when the first skill
/// starts, and draws all that light in two batches.
class ZARN_TvVfx3D : public Component {
public:
    static constexpr OnWhenOne Flag{"-zarntvvfx3d"};
    /// The sect's renderer is wanted, and the 3D world is shown.
    static bool On();

    /// Whether the renderer draws that skill.
    static bool Handles(std::string_view skillId);
    /// A skill of the player's has just begun, so it has been drawn.
    static bool HandlesSlot();
    /// A skill that strikes, and no copy of one, plays on that hero.
    static bool PlaysBlow(Handle<ZARN_Char3D> hero);

    // ---- What the heroes tell of

    /// A skill's clip, with its name and its target in the 2D view.
    static void Begin(Handle<ZARN_Char3D> hero, std::string_view clip, Vec3 target);
    static void OnEvent(Handle<ZARN_Char3D> hero, std::string_view event);
    /// Any clip of an attack or skill starts.
    static void ClipStart(Handle<ZARN_Char3D> hero);

    static ZARN_TvVfx3D& Ensure();

    static inline std::string curSkillKey;  ///< the clip of the last skill that began

private:
    static inline Handle<ZARN_TvVfx3D> _i;
    static inline float lastPlayerBegin = -9;

    void OnCreated() override;
    void Update() override;
    void Clear();
    void Play(const SpearSect::SkillRow& skill, Handle<ZARN_Char3D> hero,
              const SpearSect::Tgt& tgt);
    void CutThose(const std::function<bool(const SpearSect::Inst&)>& ends);
    void PreCull(const Camera& camera);
    void EnsureBatches();
    Skills::QuadView LookNow() const;

    std::vector<std::unique_ptr<SpearSect::Inst>> insts;
    Handle<Skills::QuadBatch> add;
    Handle<Skills::QuadBatch> alp;
};

}  // namespace Orvessa::Keepwright
