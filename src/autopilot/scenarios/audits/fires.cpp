// A burning town, and how it sounds.
#include <string>

#include "autopilot/driver/autopilot.hpp"
#include "autopilot/driver/driver.hpp"
#include "autopilot/scenarios/audits/phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/raid.hpp"
#include "autopilot/steps/tally.hpp"
#include "autopilot/steps/widgets.hpp"
#include "battle/screen/ui_battle.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "engine/scene/registry.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/fire/building_burn.hpp"
#include "world3d/weather_look.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

/// From the start of the phase to an opponent's town. Without one the run ends as failed.
Steps ScoutTown(Autopilot& run) {
    // Home comes first because the search is opened from there, and the pause lets the screen
    // settle.
    co_await run.Require(Autopilot::Home, 40, "ve thanh");
    co_await Seconds(3);
    co_await OpenSearch();
    co_await SearchOpponent(run);
    if (!OpponentLoaded()) {
        run.Abort("KHONG CO doi thu");  // the checks would pass on an empty scene
    }
}

using Burn = ZARN_BuildingBurn;
using Town = std::vector<Handle<Node>>;

// Shares of a building's health.
constexpr float kSmallFire = 0.9f;
// The cases name these shares as levels in their logs: 0.9 is "muc 1" and 0.2 is "muc 3".
constexpr float kMediumFire = 0.5f;
constexpr float kLargeFire = 0.2f;
constexpr float kBurntDown = 0;

// OtherThanFirst(3) may have to step on to index 4, which needs five buildings.
constexpr int kLeastTown = 5;
// Volumes below this count as silence, so a fade need not reach exactly zero.
constexpr float kSilence = 0.005f;

std::string Volume(float volume) {
    return Format::Number(volume, "0.000");
}

/// The voices and the bed together.
float Heard() {
    return FireAudio::LoudestVol + FireAudio::BedVol;
}

// Kept apart from Heard: this is the total over the voices that ManyFires limits, while Heard
// takes the loudest one and the bed.
float FaSum() {
    return FireAudio::SumVol;
}

// The health is set before the flag, so the fire starts at the wanted size. The entry in TestHp
// stays until End clears the map.
void SetOnFire(Handle<Node> building, float health) {
    Burn::TestHp[building] = health;
    Burn::Of(building).lit = true;
}

// Puts the fire out through Douse, the game's own path, instead of clearing the flag, so that the
// fading of the sound can be tested.
void PutOut(Handle<Node> building) {
    Burn::Douse(building, ZARN_W3DCity::TestCenter(building), ZARN_W3DCity::TestSpan(building));
}

/// What the fires know of the weather. Nothing falls, and the light stays as it is.
void PretendWeather(WeatherKind kind) {
    // Sets just these three fields. The caller must put worldWeather back itself, as Rain does
    // from its saved copy.
    worldWeather.Active = true;
    worldWeather.Now = kind;
    worldWeather.Raining = kind == WeatherKind::RAIN;
}

/// The one nearest to the middle of the view; the first when none is in it.
Handle<Node> MostCentral(const Town& town) {
    // The view runs from 0 to 1, so this limit reaches far beyond its edges: a building at (3,
    // 0.5) has distance 2.5 and can still win when no nearer one exists.
    constexpr float kFarthest = 9;
    const Handle<Camera> camera = ZARN_World3D::Cam3();
    // The town must not be empty, since its first building is the answer when no other is chosen.
    Handle<Node> best = town.front();
    float least = kFarthest;
    // Without a camera the loop runs over an empty town, so the null handle is never used and the
    // first building is returned.
    for (const Handle<Node>& building : camera ? town : Town()) {
        const Vec3 seen = camera->WorldToViewport(ZARN_W3DCity::TestCenter(building));
        const float distance = Length(Vec2(seen) - 0.5f);
        // A point behind the camera can project near the middle too, hence the test of z. Of (0.5,
        // 0.7) and (0.1, 0.5) the former wins, with 0.2 against 0.4.
        if (seen.z > 0 && distance < least) {
            best = building;
            least = distance;
        }
    }
    return best;
}

/// The cases, in the order in which they follow from each other.
class FireTrial {
public:
    // Clears the counters that End reports and turns spreading off, so that SmallFire can demand
    // exactly one voice. Rain is replaced by clear weather, because it would put the fires out.
    // These are shared statics, and End resets TestHp and NoSpread.
    FireTrial(Autopilot& run, Town town) : run_(run), town_(std::move(town)) {
        FireAudio::Phantom = 0;
        FireAudio::MaxVoices = 0;
        Burn::NoSpread = true;
        if (worldWeather.Raining) {
            PretendWeather(WeatherKind::CLEAR);
        }
    }

    // Must run before anything is lit: it shows that the silence measured by later cases can be
    // reached in this scene.
    Steps NoFire() {
        co_await Seconds(3);
        co_await Case("F0_NO_FIRE", "F0_none",
                      FireAudio::Audible == 0 && FireAudio::BedVol < kSilence,
                      fmt::format("0 nha chay -> giong {}, nen {}", FireAudio::Audible,
                                  Volume(FireAudio::BedVol)));
    }

    // Lights the first building through IgniteNear, the way a real flame would, and not by setting
    // its flag. It also chooses first_ and stores smallVolume_, so the cases after it depend on
    // it.
    Steps SmallFire() {
        constexpr float kReach = 0.3f;
        first_ = MostCentral(town_);
        Burn::TestHp[first_] = kSmallFire;
        const bool caught = ZARN_W3DCity::IgniteNear(ZARN_W3DCity::TestCenter(first_), kReach);
        // Whether it caught goes to the log only. A failed ignition still shows in the verdict,
        // which demands one voice and a visible flame.
        run_.L("FIRE_C: dot bang duong ben lua that (IgniteNear) -> {}",
               caught && Burn::Of(first_).lit ? "BEN" : "KHONG BEN");
        co_await Seconds(4);
        smallVolume_ = FireAudio::LoudestVol;
        const int flames = Burn::VisibleFires(first_);
        // The volume is bounded on both sides: a small fire must be heard, but must leave room for
        // LargeFire to be clearly louder.
        co_await Case(
            "F1_SMALL", "F1_small",
            flames >= 1 && FireAudio::Audible == 1 && smallVolume_ > 0.03f && smallVolume_ < 0.16f,
            fmt::format("1 nha muc 1: giong {}, am luong {}, lua thay {} dam", FireAudio::Audible,
                        Volume(smallVolume_), flames));
    }

    // Lowers the health of the fire that already burns, so the comparison is with the same
    // building. If F1 gave 0.10, this one must exceed 0.14 and show at least three flames.
    Steps LargeFire() {
        Burn::TestHp[first_] = kLargeFire;
        co_await Seconds(4);
        const float volume = FireAudio::LoudestVol;
        const int flames = Burn::VisibleFires(first_);
        co_await Case("F2_LARGE", "F2_large", volume > smallVolume_ + 0.04f && flames > 2,
                      fmt::format("cung nha muc 3: am luong {} (F1 {}), lua thay {} dam",
                                  Volume(volume), Volume(smallVolume_), flames));
    }

    // Tests upper limits only: however many houses burn, the voices, the bed and the sum must stay
    // bounded.
    Steps ManyFires() {
        const int lit = LightOthers();
        float maxSum = 0;
        float maxBed = 0;
        int maxVoices = 0;
        // Samples for 6 s, as 24 times 0.25 s, and keeps the peak of each value by itself. The
        // peaks may come from different samples; a single reading could miss them.
        for (int sample = 0; sample < 24; ++sample) {
            co_await Seconds(0.25f);
            maxSum = std::max(maxSum, FaSum());
            maxBed = std::max(maxBed, FireAudio::BedVol);
            maxVoices = std::max(maxVoices, FireAudio::Audible);
        }
        // The last number in the text is for comparison and is not tested: seven lit houses give 7
        // * 0.26 = 1.82.
        co_await Case(
            "F3_MULTI", "F3_multi",
            maxVoices <= FireAudio::VOICES && maxBed <= 0.09f && maxSum <= 0.6f,
            fmt::format("{} nha muc 3: giong toi da {} (<=3), nen toi da {}, tong {} (cach cu ~{})",
                        lit, maxVoices, Volume(maxBed), Format::Number(maxSum, "0.00"),
                        Format::Number(lit * 0.26f, "0.00")));
    }

    // Puts out the others first and waits, so the volume read as before belongs to the first
    // building alone and its fade can be followed.
    Steps Doused() {
        for (const Handle<Node>& building : town_) {
            if (building != first_) {
                PutOut(building);
            }
        }
        co_await Seconds(5);
        const float before = FireAudio::LoudestVol;
        PutOut(first_);
        co_await Seconds(0.3f);
        // At 0.3 s the sound must be lower than before yet still above 0.02, which tells a fade
        // from a cut. Silence is demanded only 4 s later.
        const float fading = FireAudio::LoudestVol;
        co_await Seconds(4);
        const float after = Heard();
        co_await Case("F4_DOUSE", "F4_doused",
                      before > 0.05f && fading > 0.02f && fading < before && after < kSilence,
                      fmt::format("dap lua: truoc {} -> sau 0,3 s {} (lang dan, khong cat) -> sau "
                                  "4,3 s {}",
                                  Volume(before), Volume(fading), Volume(after)));
    }

    Steps Rain() {
        // Takes index 1 or 2, whereas Collapse takes 3 or 4, so the two cases never share a
        // building.
        const Handle<Node> building = OtherThanFirst(1);
        SetOnFire(building, kMediumFire);
        co_await Seconds(3);
        const float before = FireAudio::LoudestVol;
        PretendWeather(WeatherKind::RAIN);
        const float rained = co_await SecondsUntilOut(building);
        co_await Seconds(4);
        const float after = Heard();
        // Put back before the verdict, once the last volume has been read, so the pretended rain
        // does not reach the next case.
        worldWeather = weather_;
        // An endless fire gives -1 for rained and so fails here. This case goes to the tally
        // directly and takes no picture.
        checks_.FaRes("FIRE_F5_RAIN", before > 0.03f && rained > 0 && after < kSilence,
                      fmt::format("mua: tieng truoc {}, lua tat sau {} s mua, tieng sau 4 s {} "
                                  "(mua chi bat bang logic thoi tiet trong test)",
                                  Volume(before), Format::Number(rained, "0.0"), Volume(after)));
    }

    Steps Collapse() {
        const Handle<Node> building = OtherThanFirst(3);
        SetOnFire(building, kLargeFire);
        co_await Seconds(3);
        const float blazing = FireAudio::LoudestVol;
        // The health drops to zero while the building burns, which stands for its collapse. The
        // sound must be lower after 2 s and gone after 9 s.
        Burn::TestHp[building] = kBurntDown;
        co_await Seconds(2);
        const float ash = FireAudio::LoudestVol;
        co_await Seconds(7);
        const float after = Heard();
        co_await Case("F6_COLLAPSE", "F6_ash", blazing > 0.05f && blazing > ash && after < kSilence,
                      fmt::format("sup: chay lon {} -> than tro 2 s {} -> 9 s {}", Volume(blazing),
                                  Volume(ash), Volume(after)));
    }

    // Needed after the other cases: the phantom count covers the whole trial since the
    // constructor, and the test health and the ban on spreading must not outlast it. The score
    // comes last, when the verdicts are in.
    Steps End() {
        checks_.FaRes(
            "FIRE_PHANTOM", FireAudio::Phantom == 0,
            fmt::format("khung co tieng lua to ma khong co lua thay: {} | giong toi da ca "
                        "phase {}",
                        FireAudio::Phantom, FireAudio::MaxVoices));
        Burn::TestHp.clear();
        Burn::NoSpread = false;
        co_await PbEndAndClose(run_, "fire");
        checks_.Score("FIRE_RESULT");
    }

private:
    // The caller works out the verdict and the text before this starts, so the time that the
    // picture takes cannot change them.
    Steps Case(std::string_view id, std::string_view shot, bool passed, std::string seen) {
        checks_.FaRes(fmt::format("FIRE_{}", id), passed, seen);
        co_await run_.Shot(fmt::format("FIRE_{}", shot));
    }

    /// Gives how many burn then, with the first.
    int LightOthers() {
        // The first building counts towards the limit, so at most six others are lit: a town of 5
        // gives 5, a town of 10 gives 7.
        constexpr int kMost = 7;
        int lit = 1;
        for (const Handle<Node>& building : town_) {
            if (building != first_ && lit < kMost) {
                SetOnFire(building, kLargeFire);
                ++lit;
            }
        }
        return lit;
    }

    // Steps to the next index when the wanted one is the first building, so the town must hold at
    // least index + 2 buildings.
    Handle<Node> OtherThanFirst(int index) const {
        return town_.at(index) == first_ ? town_.at(index + 1) : town_.at(index);
    }

    /// -1 when it burns on for too long.
    static StepsOf<float> SecondsUntilOut(Handle<Node> building) {
        constexpr float kPause = 0.5f;
        constexpr float kLongest = 20;
        // Polls every half second, 40 times at most, which makes 20 s.
        for (float waited = 0; waited < kLongest; waited += kPause) {
            co_await Seconds(kPause);
            if (!Burn::Of(building).lit) {
                co_return waited;
            }
        }
        co_return -1;
    }

    Autopilot& run_;
    Tally checks_{run_};
    // Copied before the constructor's body runs, so it holds the real weather even when that body
    // pretends a clear sky.
    const WeatherLook weather_ = worldWeather;
    const Town town_;
    Handle<Node> first_;  ///< burns alone, and in the middle of the view
    float smallVolume_ = 0;
};

/// What burns and smokes in the scene.
struct FireCensus {
    /// Nothing burns that was set on fire, and nothing sounds so.
    bool IsQuiet() const { return lit == 0 && houseFires == 0 && voices == 0; }
    std::string Text() const;

    int lit = 0;         ///< buildings that the battle has set on fire
    int houseFires = 0;  ///< their flames
    int torchFires = 0;
    int sparks = 0;
    int smokes = 0;
    int voices = 0;  ///< fires that are heard
};

bool BelongsToTorch(Handle<Node> node) {
    // A flame usually hangs below the torch's own node, so the ancestors are searched as well as
    // the node itself.
    while (node && !node->Name().starts_with("~ZARN_Torch")) {
        node = node->Parent();
    }
    return bool(node);
}

bool IsFlame(const ParticleSystem& particles) {
    const Ref<Material> material = particles.GetMaterial();
    return material && material->Name().starts_with("FIRESIM_BURN");
}

void CountIn(FireCensus& census, const ParticleSystem& particles) {
    const std::string& name = particles.GetNode()->Name();
    if (IsFlame(particles)) {
        // The parentheses choose which counter is raised; both branches name a field of the
        // census, so the increment lands there.
        ++(BelongsToTorch(particles.GetNode()) ? census.torchFires : census.houseFires);
    } else if (Strings::Contains(name, "ember")) {
        ++census.sparks;
    } else if (Strings::Contains(Unicode::ToLower(name), "smoke") ||
               Strings::Contains(name, "~LIFE_")) {
        ++census.smokes;
    }
}

// A snapshot of one moment. Flames that die between two calls are not seen, which is why
// WatchMinute samples repeatedly.
FireCensus FiCount() {
    FireCensus census{.lit = ZARN_BuildingBurn::LitCount(), .voices = FireAudio::Audible};
    for (const Handle<ParticleSystem>& particles : FindAll<ParticleSystem>()) {
        if (particles->IsActive() && particles->IsPlaying() && particles->ParticleCount() > 0) {
            CountIn(census, *particles);
        }
    }
    return census;
}

// Prints the weather of the moment of the call beside the counts, since rain affects what burns.
std::string FireCensus::Text() const {
    return fmt::format(
        "nha chay (trang thai) {} | lua dot nha {} | lua duoc dem {} | tia lua lo ren {} | khoi "
        "sinh hoat {} | giong tieng lua {} | thoi tiet {}",
        lit, houseFires, torchFires, sparks, smokes, voices, Data::ToString(worldWeather.Now));
}

/// Leaves a burning town for the next one, which must not have caught its fire.
Steps CheckNextTown(Autopilot& run, Tally& checks) {
    const Handle<UI_Battle> battle = UI_Battle::instanse;
    const Handle<Button> next = Shown("next", battle->ZarnNextButton());
    // The button must also be on offer, or the click could not lead to another town.
    if (!OpponentLoaded() || !IsOnOffer(next)) {
        run.L("FIRE_IDLE_F: khong co nut KE TIEP (bo qua)");
        co_return;
    }
    if (const auto burnables = ZARN_W3DCity::TestBurnables(); !burnables.empty()) {
        ZARN_BuildingBurn::Of(burnables.front()).lit = true;
    }
    // Remembered before the click; afterwards the session may already hold the next opponent.
    const std::int64_t left = battle->session.target;
    co_await PbClick(run, next, "ke_tiep");
    // Waits for a new target and for its buildings, as an unfinished scene would pass the check.
    // On a timeout the check is still made.
    co_await run.Wait(
        [=] {
            return OpponentLoaded() && battle->session.target != left &&
                   !ZARN_W3DCity::TestBurnables().empty();
        },
        20, "can cu moi", /*fatal=*/false);
    co_await Seconds(4);
    checks.FaRes("FIRE_IDLE_F", ZARN_BuildingBurn::LitCount() == 0,
                 "sang can cu khac -> " + FiCount().Text());
    co_await run.Shot("FIRE_IDLE_F");
}

/// A minute in which nothing may burn.
struct QuietMinute {
    std::string_view id;
    std::string_view during;   ///< in the line of each sample
    std::string_view what;     ///< in the line of the verdict
    std::string_view samples;  ///< after the number of bad ones
};
constexpr QuietMinute kScouting{"A", "", "khong danh 60 s", " lan co lua that"};
constexpr QuietMinute kIdleBattle{"A2", " (tran, khong tha quan)", "tran khong tha quan 60 s", ""};

// The minute comes by value, and its views point at literals, so it holds across the waits.
Steps WatchMinute(Autopilot& run, Tally& checks, QuietMinute minute) {
    constexpr int kFirst = 5;
    constexpr int kPause = 15;
    int bad = 0;
    for (int sample = 0; sample < 4; ++sample) {
        co_await Seconds(sample == 0 ? kFirst : kPause);
        const FireCensus census = FiCount();
        run.L("FIRE_IDLE {} t={}s{}: {}", minute.id, kFirst + sample * kPause, minute.during,
              census.Text());
        // Counts samples, not fires: a sample with three burning houses adds 1.
        bad += census.IsQuiet() ? 0 : 1;
        co_await run.Shot(fmt::format("FIRE_IDLE_{}_{}", minute.id, sample));
    }
    run.L("FIRE_IDLE_{}: {} -> {}{}", minute.id, minute.what, checks.Count(bad == 0),
          bad == 0 ? "" : fmt::format(" ({}{})", bad, minute.samples));
}

}  // namespace

Steps RunFireAudio(Autopilot& run) {
    co_await ScoutTown(run);
    // The wait may time out without ending the run; the size is then tested below, where a small
    // town gets its own failure message and the battle is closed.
    co_await run.Wait([] { return Count(ZARN_W3DCity::TestBurnables()) >= kLeastTown; }, 15,
                      "thanh 3D co >= 5 nha go", /*fatal=*/false);
    const Town town = ZARN_W3DCity::TestBurnables();
    run.L("FIRE bat dau | nha go {} | mua={} | burn={}", town.size(),
          Format::Bool(worldWeather.Raining), Format::Bool(Burn::On()));
    if (Count(town) < kLeastTown) {
        run.Fail("FIRE_SETUP: thieu nha go ({}) => FAIL", town.size());
        co_await PbEndAndClose(run, "fire");
        co_return;
    }
    // The trial gets its own copy of the town, so its indexes stay fixed. The calls must keep this
    // order, since each case starts from the fires, volumes and weather that the one before it
    // left.
    FireTrial trial(run, town);
    co_await trial.NoFire();
    co_await trial.SmallFire();
    co_await trial.LargeFire();
    co_await trial.ManyFires();
    co_await trial.Doused();
    co_await trial.Rain();
    co_await trial.Collapse();
    co_await trial.End();
}

Steps RunFireIdle(Autopilot& run) {
    Tally checks(run);
    {
        const SlowedClock slowed(1);  // or a stall could use up the countdown, and the next button
        co_await ScoutTown(run);
        co_await Seconds(3);
        // Comes before the first minute, so that minute also watches the town reached after the
        // planted fire.
        co_await CheckNextTown(run, checks);
    }
    co_await WatchMinute(run, checks, kScouting);
    // If no battle starts, the second minute is skipped, but the closing and the score still
    // follow.
    if (co_await PbStart(run)) {
        co_await WatchMinute(run, checks, kIdleBattle);
    }
    co_await PbEndAndClose(run, "fire_idle");
    checks.Score("FIRE_IDLE_RESULT");
}

}  // namespace Orvessa::Keepwright
