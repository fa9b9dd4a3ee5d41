/*
 * Turns one cast into an effect with many targets. Both skills gather the foes round the caster,
 * convert their places into those of the view and hand the list to the effect, then log the cast
 * and perhaps film it. The rain takes foes on all sides, while the fan keeps those ahead and fills
 * up with free flights. A result of false comes before any log or film, so the caller can still
 * show the skill otherwise.
 */
#include "realtime/figures/staged_skills.hpp"

#include "core/log.hpp"
#include "core/random.hpp"
#include "engine/render/graphics.hpp"
#include "engine/scene/time.hpp"
#include "launch/device.hpp"
#include "launch/test_run.hpp"
#include "realtime/figures/foes.hpp"
#include "realtime/mp_lab.hpp"
#include "services/quality/web_env.hpp"
#include "skills/vo_dang/sword_rain.hpp"
#include "skills/voz_eved/dragon/dragons.hpp"

namespace Orvessa::Keepwright::MpStaged {
namespace {

using Skills::FanTarget;

/// The sword rain falls on many, and the dragons come as a fan.
constexpr OnUnlessZero RainOn{"-zarnvkrain"};
constexpr OnUnlessZero Cb18On{"-zarncb18"};
/// How many dragons the fan has; 0 leaves it to the platform.
constexpr IntegerOption FanSize{"-zarncb18n"};

/// In test mode, the first castings are filmed.
constexpr OnWhenOne FilmsSkills{"-zarnvkshot"};

constexpr float kRainRadius = 7.0f;  // metres
constexpr std::size_t kMostSwords = 24;

constexpr float kFanRadius = 9.0f;
constexpr float kFanDegrees = 140.0f;     // in which a dragon goes for a foe
constexpr float kSpreadDegrees = 124.0f;  // over which those without a foe fly

// The tag is taken by value because the coroutine outlives the call that starts it, and a view of
// the caller's text would dangle. Without an output folder it ends at once.
Steps SkillShotCo(std::string tag) {
    constexpr int kPictures = 40;
    constexpr float kGap = 0.08f;  // seconds
    const std::string folder = TestRun::OutputFolder();
    for (int i = 0; i < kPictures && !folder.empty(); ++i) {
        co_await Seconds(kGap);
        co_await EndOfFrame();
        Graphics::CaptureScreen().Save(fmt::format("{}/{}_{:02}.png", folder, tag, i));
    }
}

void Film(ZARN_MpLab& lab, std::string_view tag, int targets) {
    constexpr int kFilms = 2;
    constexpr int kLeastTargets = 3;
    // Both skills share this count, so two films are made in all, and the number keeps their file
    // names apart.
    static int vkShots = 0;
    if (ZARN_Device::TestMode() && FilmsSkills() && vkShots < kFilms && targets >= kLeastTargets) {
        lab.Run(SkillShotCo(fmt::format("{}{}", tag, ++vkShots)));
    }
}

FanTarget InView(const ZARN_MpLab& lab, const MpTarget& foe) {
    return {.to2 = lab.scene.P2(foe.at), .follow = foe.host};
}

/// Toward the nearest foe, or where the caster walks.
Vec3 AxisOf(const Ent& caster, const std::vector<MpTarget>& near) {
    constexpr float kStands = 0.01f;  // metres
    const Vec3 toFoe = near.empty() ? Vec3(0.0f) : Normalized(near.front().at - caster.vis);
    // With no direction to a foe, the way the caster walks decides, and kForward when he stands.
    // The front of the list counts as nearest, so it must come sorted by distance.
    return toFoe != Vec3(0.0f) ? toFoe : MpFoes::WalksToward(caster, kStands).value_or(kForward);
}

bool IsAhead(const MpTarget& foe, Vec3 from, Vec3 axis) {
    constexpr float kTouching = 0.8f;
    const Vec3 way = foe.at - from;
    // So close by, a foe counts as ahead at any angle; farther off, 70 degrees to either side are
    // allowed.
    return Length(way) <= kTouching || Angle(way, axis) <= kFanDegrees / 2;
}

/// The i-th of the dragons without a foe. Neighbours in time are far apart.
Vec3 FreeFlight(int i, int count, Vec3 axis) {
    constexpr int kStride = 7;
    // With 18 dragons, i = 1 gives 7/17 and a turn of about -11 degrees, and i = 2 gives 14/17 and
    // about +40. A single dragon flies straight along the axis, which also avoids a division by
    // zero.
    const float share =
        count < 2 ? 0.5f : static_cast<float>(kStride * i % count) / static_cast<float>(count - 1);
    const float turn = (Clamp01(share) - 0.5f) * kSpreadDegrees;
    return Euler(0, turn, 0) * axis * Random::Shared().Range(6.5f, 8.5f);
}

int DragonCount() {
    const int usual = ZARN_WebEnv::IOS() ? 8 : 18;
    return FanSize() > 0 ? FanSize() : usual;
}

}  // namespace

bool VkRain(ZARN_MpLab& lab, const Ent& caster) {
    if (!RainOn()) {
        return false;
    }
    std::vector<MpTarget> foes = MpFoes::Within(MpFoes::Foes(lab, caster), caster.vis, kRainRadius);
    // The minimum matters: resize with the bare limit would pad a shorter list with empty targets.
    foes.resize(std::min(foes.size(), kMostSwords));
    std::vector<FanTarget> targets;
    for (const MpTarget& foe : foes) {
        targets.push_back(InView(lab, foe));
    }
    if (!Skills::VdVanKiemRain(caster.c3, targets, kRainRadius * lab.scene.U())) {
        return false;
    }
    Log::Info("[VK] Van Kiem Quy Tong kiem vu: dich trong 7 m {}", Count(foes));
    Film(lab, "vk", Count(foes));
    return true;
}

bool CbDragonFan(ZARN_MpLab& lab, const Ent& caster) {
    if (!Cb18On()) {
        return false;
    }
    std::vector<MpTarget> foes = MpFoes::Within(MpFoes::Foes(lab, caster), caster.vis, kFanRadius);
    // The axis is taken before the list is thinned, since the nearest foe of all sets it, even one
    // behind the caster.
    const Vec3 axis = AxisOf(caster, foes);
    std::erase_if(foes, [&](const MpTarget& foe) { return !IsAhead(foe, caster.vis, axis); });

    const int count = DragonCount();
    std::vector<FanTarget> fan;
    for (int i = 0; i < count; ++i) {
        // Each foe gets one dragon at most. With 5 foes and 18 dragons, 0 to 4 go for foes and 5
        // to 17 fly free; foes beyond the count get none.
        fan.push_back(i < Count(foes) ? InView(lab, foes[i])
                                      : FanTarget{.to2 = lab.scene.P2(caster.vis +
                                                                      FreeFlight(i, count, axis))});
    }
    Skills::CbDragonFan(caster.c3, fan);
    Log::Info("[CB18] Hang Long Thap Bat: {} rong 3D | quai trong quat {}", count, Count(foes));
    Film(lab, "cb", Count(foes));
    return true;
}

}  // namespace Orvessa::Keepwright::MpStaged
