// One skill of the spear sect, from its clip's first frame until its light has gone.
#pragma once

#include <memory>

#include "heroes/figure/char_3d.hpp"
#include "skills/spear/items.hpp"
#include "skills/spear/target.hpp"

namespace Orvessa::Keepwright::SpearSect {

struct SkillRow;

/// By `Cast::lod`, as the log has them.
inline constexpr std::string_view LOD_NAME[] = {"TV_VFX_FULL", "TV_VFX_MEDIUM", "TV_VFX_LOW"};

/// What plays, on whom, and towards what.
struct Cast {
    const SkillRow* skill = nullptr;
    Handle<ZARN_Char3D> h{};
    Tgt tgt{};
    int lod = 0;  ///< 0 in full, 1 with less, 2 with the least
    /// Where a copy for measurements plays, away from the hero; zero for the skill itself.
    Vec3 off{0};
};

/// All points are in the 3D world. `tip` and `dir` hold only while `tipOk`.
class Inst {
public:
    explicit Inst(const Cast& cast) : cast_(cast) {}
    Inst(const Inst&) = delete;
    virtual ~Inst() = default;

    /// An event of its clip.
    virtual void OnEvent(std::string_view event) = 0;
    virtual void Tick(float /*seconds*/) {}
    virtual void EmitInst(LightBrush& brush) = 0;
    /// It goes on when its hero begins another clip.
    virtual bool OutlastsClip() const { return false; }
    /// Where it strikes, if that is away from the hero and must be kept in view.
    virtual std::optional<Vec3> FarEnd() const { return std::nullopt; }

    const Cast& GetCast() const { return cast_; }
    bool IsReal() const { return cast_.off == Vec3(0); }
    Vec3 HeroFeet() const;
    /// Finds the spear; false when it is not to be seen.
    bool UpdateTip();

    float t = 0;  ///< its age

protected:
    bool full() const { return cast_.lod == 0; }
    bool med() const { return cast_.lod < 2; }

    // Both leave the copies out.
    void Audio(const std::string& event, float volume) const;
    void Glow(float strength) const;

    /// Light gathers at the tip for so long.
    void Charge(float seconds);
    /// How far that has come, 0..1; nothing when no light gathers.
    std::optional<float> Charged() const;
    void EmitCharge(LightBrush& brush, float charged, float size) const;

    const Cast cast_;
    Vec3 tip{0};
    Vec3 dir = kForward;
    bool tipOk = false;
    float chargeT0 = -1;
    float chargeT1 = -1;
};

// ---- The four skills

std::unique_ptr<Inst> MakeHoiPhong(const Cast& cast);
std::unique_ptr<Inst> MakeDoanHon(const Cast& cast);
std::unique_ptr<Inst> MakeBonLoi(const Cast& cast);
std::unique_ptr<Inst> MakeChienY(const Cast& cast);

/// A skill that the spear sect's renderer draws.
struct SkillRow {
    std::string_view name;
    std::string_view code;  ///< for "-zarntvvfxonly"
    std::string_view skillId;
    std::string_view clip;   ///< a part of its clip's name
    std::string_view event;  ///< a part of the names of that clip's events
    float life = 0;          ///< seconds
    bool strikes = true;
    std::unique_ptr<Inst> (*make)(const Cast&) = nullptr;
};

inline constexpr SkillRow kSkills[] = {
    {"HP", "hp", "SKILL_TV_38", "SK_TV_38", "HOIPHONG", 2.2f, true, MakeHoiPhong},
    {"DH", "dh", "SKILL_TV_41", "SK_TV_41", "DOANHON", 1.9f, true, MakeDoanHon},
    {"BL", "bl", "SKILL_TV_823", "SK_TV_823", "BONLOI", 1.9f, true, MakeBonLoi},
    {"CY", "cy", "SKILL_TV_46", "SK_TV_46", "CHIENY", 9, false, MakeChienY},
};

}  // namespace Orvessa::Keepwright::SpearSect
