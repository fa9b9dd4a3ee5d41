/*
 * Films the hero from each pose view, standing, walking and attacking, as a launch option selects.
 * The attack is filmed in one of three ways: frame by frame with tables for measuring, in slow
 * motion as the figure's own picture, or as a plain series of pictures. In the first way a trial
 * object gives the orders before each frame and also sets how many frames are filmed. The blade,
 * crescent and combo logs are shared by the whole program, so they are cleared around each film to
 * keep the views apart.
 */
#include "autopilot/driver/autopilot.hpp"
#include "autopilot/recording/filmed_table.hpp"
#include "autopilot/scenarios/looks/hero_stage.hpp"
#include "autopilot/scenarios/looks/phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/hero_orders.hpp"
#include "combat/controls/picking.hpp"
#include "core/files.hpp"
#include "core/parse.hpp"
#include "core/strings.hpp"
#include "engine/platform/screen.hpp"
#include "engine/render/camera.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/action_clock.hpp"
#include "heroes/attack/attack_chain.hpp"
#include "heroes/attack/combo_phrases.hpp"
#include "heroes/blade/trace_log.hpp"
#include "heroes/crescent/charged_crescent.hpp"
#include "heroes/crescent/crescent_log.hpp"
#include "heroes/crescent/heal_seal.hpp"
#include "heroes/figure/char_3d.hpp"
#include "heroes/look/figure_reports.hpp"
#include "heroes/look/hero_look.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

using Format::Number;

/// What the hero is told to do while it is filmed on a fixed step.
class SwingTrial {
public:
    /// The first order comes after so many frames.
    static constexpr int kLead = 12;

    virtual ~SwingTrial() = default;

    /// Before each frame.
    virtual void Order(ZARN_Char3D& hero, int frame) = 0;
    /// When all is filmed.
    virtual void SaveLogs(const FilmedTable& /*film*/) {}

    int frames = 0;  ///< to be filmed; an order may bring the end nearer
};

/// The charged crescent, with an answer as if from the server.
constexpr OnWhenOne TriesCrescent{"-zarnsk24lab"};

/// The heal seal.
constexpr OnWhenOne TriesHeal{"-zarnsk26lab"};

/// Presses of the attack button, as seconds parted by commas.
constexpr TextOption PressTimes{"-zarncombolab"};

// Orders and lengths are counted in film frames at 30 a second, so 0.8 seconds make 24. A film on
// another step would shift them all.
int FramesIn(float seconds) {
    constexpr float kFramesASecond = 30;
    return RoundToInt(seconds * kFramesASecond);
}

class OneAttack : public SwingTrial {
public:
    explicit OneAttack(float attackSeconds) {
        constexpr float kAfter = 0.8f;
        // An attack of 1 second gives 12 + 54 = 66 frames: the lead, the blow and 0.8 seconds in
        // which it settles.
        frames = kLead + FramesIn(attackSeconds + kAfter);
    }

    void Order(ZARN_Char3D& hero, int frame) override {
        if (frame == kLead) {
            hero.Layers().chain->TriggerAttackPreview();
        }
    }
};

class CrescentCast : public SwingTrial {
public:
    /// The answer comes after `answer` seconds; a refusal is negative.
    CrescentCast(float answer, Vec2 direction)
        : refuses_(answer < 0),
          answerAt_(kLead + FramesIn(std::abs(answer))),
          direction_(Normalized(Vec3(direction, 0))) {
        // The sign only tells a refusal; its size is the delay. With -0.4 the refusal comes at
        // frame 12 + 12 = 24, and 12 + 94 = 106 frames are filmed.
        constexpr float kAfterAnswer = 2.725f;
        frames = kLead + FramesIn(std::abs(answer) + kAfterAnswer);
        // Drops rows that earlier casts left in the shared log, so the saved table starts with
        // this one.
        CrescentStats::Sk24Log.Clear();
    }

    void Order(ZARN_Char3D& hero, int frame) override {
        ChargedCrescent& crescent = *hero.Layers().crescent;
        if (frame == kLead) {
            crescent.Sk24Predict(direction_);
        }
        // Tested apart from the prediction, not instead of it: a delay that rounds to 0 frames
        // puts both on frame 12, and the prediction still has to come first.
        if (frame != answerAt_) {
            return;
        }
        if (refuses_) {
            crescent.Sk24Reject();
        } else {
            // The flight starts where the hero stands when the answer comes, not where it stood at
            // the prediction.
            const Vec3 origin = hero.Rig().Position();
            crescent.Sk24Accept(origin, origin + direction_ * Reach());
        }
    }

    void SaveLogs(const FilmedTable& film) override {
        constexpr std::string_view kColumns =
            "F,t,frame,tip_speed,edge_to_vel_deg,blade_neck_gap_m,hand_head_m,w\n";
        // The log holds rows only, so the column names are put in front when it is saved.
        film.Save("sk24.csv", std::string(kColumns) + CrescentStats::Sk24Log.Text());
        CrescentStats::Sk24Log.Clear();
    }

private:
    static float Reach() {
        constexpr float kCells = 5;
        // The difference of two converted points, so that an offset in the conversion cancels out.
        // The length is measured along the first battle axis and then used for whatever direction
        // the crescent flies in.
        return Distance(Combat::BattleToWorld({kCells, 0}), Combat::BattleToWorld({0, 0}));
    }

    const bool refuses_;
    const int answerAt_;  ///< frame
    const Vec3 direction_;
};

class HealCast : public SwingTrial {
public:
    // 12 frames of lead and 40 from the order on.
    HealCast() { frames = 52; }

    void Order(ZARN_Char3D& hero, int frame) override {
        if (frame == kLead) {
            hero.Layers().heal->Sk26Play();
        }
    }
};

class Presses : public SwingTrial {
public:
    // Needs at least one time, in rising order, because the last entry is taken as the last press.
    // With a last press at 1.0 the film has at most 12 + 126 = 138 frames.
    explicit Presses(std::vector<float> times) : times_(std::move(times)) {
        constexpr float kAfter = 3.2f;
        frames = kLead + FramesIn(times_.back() + kAfter);
        CbLog.Clear();
    }

    void Order(ZARN_Char3D& hero, int frame) override {
        // A loop, because several presses can fall on one frame: 1.0 and 1.01 both become frame
        // 42. A time smaller than the one before it is not skipped but pressed together with that
        // one.
        while (next_ < times_.size() && frame >= FrameOf(times_[next_])) {
            hero.Layers().requests->LabRequest();
            // Written with the film's frame number, so that a press can be matched with its
            // picture.
            CbLog.AppendLine(fmt::format("#PRESS,{},{}", frame, Number(times_[next_])));
            ++next_;
        }
        // A pause between two presses must not end the film, so the end is considered only after
        // the last press.
        if (next_ == times_.size()) {
            EndSoonAfter(frame, hero.Layers().requests->LabBusy());
        }
    }

    void SaveLogs(const FilmedTable& film) override {
        film.Save("combo.csv", CbLog.Text());
        CbLog.Clear();
    }

private:
    static int FrameOf(float time) { return kLead + FramesIn(time); }

    // Cuts the film short once the combo has come to rest. After a last press at 1.0, frame 42,
    // the first frame that can end it is 63, which gives 63 + 12 = 75 frames. The minimum keeps
    // the earliest end found, so later calls cannot lengthen the film again.
    void EndSoonAfter(int frame, bool isBusy) {
        constexpr int kFewest = 20;  // in which a swing has begun for sure
        constexpr int kStill = 12;
        if (!isBusy && frame > FrameOf(times_.back()) + kFewest) {
            frames = std::min(frames, frame + kStill);
        }
    }

    const std::vector<float> times_;
    std::size_t next_ = 0;
};

std::vector<float> ReadPressTimes(Autopilot& run) {
    std::vector<float> times;
    for (const std::string& word : Strings::Split(PressTimes(), ',')) {
        const std::optional<float> time = Parse::Float(word);
        // Infinity and NaN are refused too, since neither can be turned into a frame number. The
        // line after this block reads the value without a test, so it relies on `Abort` not coming
        // back.
        if (!time || !std::isfinite(*time)) {
            run.Abort("SAI: {} phai la cac so, khong phai '{}'", PressTimes.word, PressTimes());
        }
        times.push_back(*time);
    }
    return times;
}

/// One attack, unless a launch option asks for the charged crescent, for the heal seal or for
/// presses at given times. The crescent flies in that direction of the screen.
std::unique_ptr<SwingTrial> ChooseTrial(Autopilot& run, const ZARN_Char3D& hero, Vec2 direction) {
    // The order sets the precedence when several options are given: crescent, heal, presses, and
    // otherwise one attack. The crescent also needs its own hero switch; without that its option
    // is passed over.
    if (HeroSwitches::SK24() && TriesCrescent()) {
        return std::make_unique<CrescentCast>(run.NumberOption("-zarnsk24ack", 0.25f), direction);
    }
    if (TriesHeal()) {
        return std::make_unique<HealCast>();
    }
    if (!PressTimes().empty()) {
        return std::make_unique<Presses>(ReadPressTimes(run));
    }
    return std::make_unique<OneAttack>(hero.Rig().layers.chain->AttackLen());
}

/// Game time slows down while it lives.
class SlowMotion {
public:
    // `before_` is initialised before this body runs, so it holds the scale from before the
    // change.
    explicit SlowMotion(float scale) { Time::SetScale(scale); }
    // Runs when the coroutine that owns the object is destroyed, so the old scale comes back even
    // if filming stops halfway.
    ~SlowMotion() { Time::SetScale(before_); }
    SlowMotion(const SlowMotion&) = delete;
    SlowMotion& operator=(const SlowMotion&) = delete;

private:
    const float before_ = Time::Scale();
};

/// What it takes to measure the pictures in metres.
void SaveScale(const FilmedTable& film, const HeroRig& hero) {
    // Without a main camera there is no scale to tell, and the file is left out.
    if (const Handle<Camera> main = Camera::Main()) {
        film.Save("screen.txt", fmt::format("screen_h {} ortho {} M {}\n", Screen::Height(),
                                            Number(main->orthographicSize), Number(hero.M)));
    }
}

/// On a fixed step, what `ChooseTrial` has the hero do, in the folder "core_<view>".
Steps FilmCoreAttack(Autopilot& run, StageView view) {
    SliceCsv.Clear();
    const auto trial = ChooseTrial(run, *NeedFigureOnStage(run), view.direction);
    FilmedTable film(run, fmt::format("core_{}", view.name), /*columns=*/"", {});
    // `frames` is read again in each round, because an order may have lowered it in the round
    // before.
    while (film.Count() < trial->frames) {
        // The order is given before the frame is finished and the row is read after, so row and
        // picture with the same number already show its effect. The hero is looked up again after
        // the wait instead of being kept across it.
        trial->Order(*NeedFigureOnStage(run), film.Count());
        co_await EndOfFrame();
        const Handle<ZARN_Char3D> hero = NeedFigureOnStage(run);
        film.Add(fmt::format("{},{}", Number(hero->Rig().CoreT(), "0.000"),
                             hero->Layers().combo->ComboStateName()));
    }
    film.End("coret.csv");
    film.Save("slice.csv", fmt::format("{}\n{}", kSliceCsvHeader, SliceCsv.Text()));
    SliceCsv.Clear();
    trial->SaveLogs(film);
    SaveScale(film, NeedFigureOnStage(run)->Rig());
}

/// In slow motion, the figure's own picture, without the battle, in "rt_atk_<view>".
Steps FilmFigureAlone(Autopilot& run, StageView view) {
    constexpr int kMostFrames = 400;
    const float seconds = run.NumberOption("-zarnnatatks", 1.75f);
    FrameSeries pictures(run.PathFor(fmt::format("rt_atk_{}", view.name)),
                         {.prefix = "r", .ending = ".png"});
    std::string rows;
    const SlowMotion slow(0.2f);
    // Ends at whichever limit comes first. Each round writes a picture, so the cap bounds the
    // files when frames are short.
    for (float filmed = 0; pictures.Count() < kMostFrames && filmed < seconds;) {
        co_await EndOfFrame();
        filmed += Time::Delta();
        // Taken before `pictures` is handed on, so the row carries the number that this picture
        // gets.
        const int frame = pictures.Count();
        const std::string hand = DumpRT(NeedFigureOnStage(run)->Rig(), pictures);
        // An empty text is how a picture that could not be written shows itself; the run stops
        // rather than leave a gap between pictures and rows.
        if (hand.empty()) {
            run.Abort("SAI: khong ghi duoc {}", pictures.Folder().string());
        }
        rows += fmt::format("{},{},{}\n", frame, Number(filmed, "0.000"), hand);
    }
    run.Save(pictures.Folder() / "hand.csv", rows);
}

/// What is filmed from each side: the idle pose (i), the walk (w) and the attack (a).
constexpr TextOption Parts{"-zarnnatparts", "iwa"};

constexpr float kTurnSeconds = 0.8f;

Steps FilmIdle(Autopilot& run, StageView view) {
    FaceOnScreen(ZARN_Char3D::Hero(), view.direction);
    co_await Seconds(kTurnSeconds);
    co_await GifFrames(run, fmt::format("nat_idle_{}", view.name), 24, 0.066f);
}

/// There and back.
Steps FilmWalk(Autopilot& run, StageView view) {
    // The idle film and the attack film fix the facing on the screen; it has to be let go, or the
    // hero would not turn the way it walks.
    ReleaseFacing(ZARN_Char3D::Hero());
    SteerOnScreen(view.direction);
    co_await Seconds(0.6f);
    co_await GifFrames(run, fmt::format("nat_walk_{}", view.name), 36, 0.033f);
    run.L("DI {} | {}", view.name, Probe::HeroStr());
    // The way out takes 0.6 seconds and 36 pictures at 0.033, about 1.79 in all. Walking back for
    // 1.8 brings the hero close to where it began, so the views do not drift across the stage.
    SteerOnScreen(-view.direction);
    co_await Seconds(1.8f);
    Steer({0, 0});
    co_await Seconds(0.6f);
}

Steps FilmUncutAttack(Autopilot& run, StageView view) {
    constexpr float kEvery = 0.033f;
    // The same option as for the figure alone, with another default. 1.65 seconds at 0.033 make 50
    // pictures.
    const float seconds = run.NumberOption("-zarnnatatks", 1.65f);
    co_await GifFrames(run, fmt::format("nat_atk_{}", view.name), RoundToInt(seconds / kEvery),
                       kEvery);
}

Steps FilmAttack(Autopilot& run, StageView view) {
    FaceOnScreen(ZARN_Char3D::Hero(), view.direction);
    co_await Seconds(kTurnSeconds);
    // Filming the figure alone takes precedence, even when a core sequence is set.
    const bool filmsFigureAlone = HeroSwitches::RTMUL() > 1;
    if (!filmsFigureAlone && !HeroSwitches::CORESEQ().empty()) {
        co_await FilmCoreAttack(run, view);
    } else {
        // Triggered here only for these two films. `FilmCoreAttack` leaves the order to its trial,
        // which waits for the lead frames; a blow started here would run into it.
        NeedFigureOnStage(run)->Layers().chain->TriggerAttackPreview();
        co_await (filmsFigureAlone ? FilmFigureAlone(run, view) : FilmUncutAttack(run, view));
    }
    co_await Seconds(kTurnSeconds);
}

}  // namespace

Steps Vr3DNative(Autopilot& run) {
    co_await EnterStage(run, {.rest = 1.5f});
    const HeroLook& look = *NeedFigureOnStage(run, "KHONG CO 3D")->Layers().look;
    run.L("NATIVE info {} | mat {}", look.Info, look.MatInfo);
    // Only the presence of a letter counts: "wi" still films the idle pose before the walk, a
    // repeated letter films nothing twice, and an unknown one is ignored.
    const auto films = [parts = Parts()](char part) { return std::ranges::count(parts, part) > 0; };
    for (const StageView& view : kPoseViews) {
        if (films('i')) {
            co_await FilmIdle(run, view);
        }
        if (films('w')) {
            co_await FilmWalk(run, view);
        }
        if (films('a')) {
            co_await FilmAttack(run, view);
        }
    }
    // The last attack leaves the facing fixed, so it is let go before the battle ends.
    ReleaseFacing(ZARN_Char3D::Hero());
    co_await EndBattle(run, "native");
}

}  // namespace Orvessa::Keepwright
