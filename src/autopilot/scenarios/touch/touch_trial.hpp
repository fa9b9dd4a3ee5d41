// What the cases of the touch controls share: the fingers, the verdicts, and what one case leaves
// for the next.
#pragma once

#include "autopilot/steps/fingers.hpp"
#include "autopilot/steps/hud.hpp"
#include "autopilot/steps/presentation_film.hpp"

namespace Orvessa::Keepwright {

/// Two thumbs on the controls, and a finger on the battle itself.
enum TouchFinger : int { kLeftThumb = 11, kRightThumb = 21, kWorldFinger = 31 };

/// It outlives the cases that are given it.
class TouchTrial {
public:
    TouchTrial(Autopilot& driver, const Data::Unit& hero);

    /// Logs a case's verdict, and counts it.
    template <class... Args>
    void McRes(std::string_view name, bool ok, fmt::format_string<Args...> detail, Args&&... args) {
        ++mcRun;
        mcPass += ok ? 1 : 0;
        run.L("MC_{}: {} => {}", name, fmt::vformat(detail, fmt::make_format_args(args...)),
              ok ? "PASS" : "FAIL");
    }

    bool HasCrescent() const { return crescentSlot >= 0; }

    Autopilot& run;
    PresentationFilm film;
    const int crescentSlot;             ///< -1 without the skill,
    const Data::ZarnHeroSlot crescent;  ///< which is this
    const int filledSlots;

    const Stick stick{kLeftThumb};
    const Finger thumb{kRightThumb};

    int chosenBuilding = -1;  ///< by the case of the target button
    int mcRun = 0;
    int mcPass = 0;
};

/// Pixels from the button at which the thumb rests while it aims.
inline constexpr float kAimPixels = 110;

/// How the thumb aims the charged crescent.
struct CrescentAim {
    Vec2 button{0};
    Vec2 direction{0};  ///< on the screen, where the skill strikes the most
    int bestN = 0;      ///< buildings there

    static CrescentAim Best(const TouchTrial& trial);
    Vec2 PointAt(float pixels = kAimPixels) const { return button + direction * pixels; }
};

/// In every frame of so many game seconds, unless the battle ends before. `act` is told how many
/// have passed.
Steps EachFrame(float seconds, std::function<void(float elapsed)> act);

/// Waits for the condition, no longer than that and not beyond the battle's end. Gives the seconds
/// since `began`, or -1 when it did not come about.
StepsOf<float> SecondsUntil(Autopilot::Condition condition, float longest, float began);

/// "0.35".
std::string Hundredths(float value);

/// The screen direction in which the hero sees that direction of the battle; zero for none.
Vec2 BattleDirToScreen(Vec2 direction);
/// Well inside the screen, and under none of the HUD's controls.
bool OnScreenFree(Vec2 point);

/// The building that the player has sent the hero to; -1 for none.
int HeroIntent();
/// The hero is rooted or stunned.
bool HeroIsHeld();
bool HeroIsMoving();
/// The player's joystick has given it a direction.
bool HeroIsSteered();

/// What the touch controls have noted down in this battle.
const Combat::TouchRecord& TouchCounts();
/// How often a lost move had to be sent again.
int MoveResyncs();

// What the simulation has counted; 0 without one.

/// Targets that the hero has chosen by itself.
int AutoTargets();
/// Steps that the ground has stopped.
int BlockedSteps();
/// Commands that it has refused, and why.
int RejSum();
std::string RejStr();

/// A screen direction in which the hero can run.
struct FreeWay {
    Vec2 direction{0};
    float travel = 0;  ///< cells, in the last try
    int turns = 0;     ///< by a right angle each, until it ran
};

/// With the thumb on the stick: pushes it for `seconds`, and turns it until the hero runs. After a
/// full circle the first direction has to do.
StepsOf<FreeWay> FindFreeWay(const TouchTrial& trial, Vec2 direction, float seconds);

/// Further than a hero that is stopped at once.
constexpr bool HasRun(float travel) {
    return travel > 0.3f;
}

}  // namespace Orvessa::Keepwright
