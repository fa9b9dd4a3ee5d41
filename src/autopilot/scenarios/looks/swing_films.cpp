/*
 * Films one swing of the hero frame by frame and leaves tables beside the pictures. In one film a
 * trial gives its order before each frame, a row is added at the end of that frame, and the loop
 * stops at the frame count the trial holds; the trial then saves its own logs. The other film
 * slows the game and dumps the figure's own picture until enough time or enough pictures have gone
 * by. The slice log is shared state, so it is emptied on both sides of its film.
 */
#include "autopilot/scenarios/looks/swing_films.hpp"

#include "autopilot/scenarios/looks/hero_stage.hpp"
#include "autopilot/scenarios/looks/swing_trial.hpp"
#include "core/files.hpp"
#include "engine/platform/screen.hpp"
#include "engine/render/camera.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/combo/combo_phrases.hpp"
#include "heroes/blade/trace_log.hpp"
#include "heroes/look/figure_reports.hpp"

namespace Orvessa::Keepwright {
namespace {

using Format::Number;

/// Game time slows down while it lives.
class SlowMotion {
public:
    explicit SlowMotion(float scale) { Time::SetScale(scale); }
    ~SlowMotion() { Time::SetScale(before_); }
    SlowMotion(const SlowMotion&) = delete;
    SlowMotion& operator=(const SlowMotion&) = delete;

private:
    // Initialised before the constructor's body runs, so it holds the scale from before the
    // slowdown.
    const float before_ = Time::Scale();
};

/// What it takes to measure the pictures in metres.
void SaveScale(const FilmedTable& film, const HeroRig& hero) {
    if (const Handle<Camera> main = Camera::Main()) {
        film.Save("screen.txt", fmt::format("screen_h {} ortho {} M {}\n", Screen::Height(),
                                            Number(main->orthographicSize), Number(hero.M)));
    }
}

}  // namespace

Steps FilmCoreAttack(Autopilot& run, HeroView view) {
    SliceCsv.Clear();
    const auto trial = ChooseTrial(run, *NeedFigureOnStage(run), view.direction);
    FilmedTable film(run, fmt::format("core_{}", view.name), /*columns=*/"", {});
    // The limit is read again on each pass, because an order may lower it during the film.
    while (film.Count() < trial->frames) {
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

Steps FilmFigureAlone(Autopilot& run, HeroView view) {
    constexpr int kMostFrames = 400;
    const float seconds = run.NumberOption("-zarnnatatks", 1.75f);
    FrameSeries pictures(run.PathFor(fmt::format("rt_atk_{}", view.name)),
                         {.prefix = "r", .ending = ".png"});
    std::string rows;
    // As a local of the coroutine it puts the old scale back however the film ends, also when an
    // exception leaves it.
    const SlowMotion slow(0.2f);
    for (float filmed = 0; pictures.Count() < kMostFrames && filmed < seconds;) {
        co_await EndOfFrame();
        filmed += Time::Delta();
        // Read before DumpRT is handed the series, so the row carries the count from before this
        // picture.
        const int frame = pictures.Count();
        const std::string hand = DumpRT(NeedFigureOnStage(run)->Rig(), pictures);
        if (hand.empty()) {
            run.Abort("SAI: khong ghi duoc {}", pictures.Folder().string());
        }
        rows += fmt::format("{},{},{}\n", frame, Number(filmed, "0.000"), hand);
    }
    run.Save(pictures.Folder() / "hand.csv", rows);
}

}  // namespace Orvessa::Keepwright
