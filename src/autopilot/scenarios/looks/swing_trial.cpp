/*
 * Turns launch options into one scripted trial that the filming loop drives by frame number. A
 * trial sets its length when it is built, gives its first order no sooner than frame kLead, and
 * may write a log once the film is over. The crescent and the presses share global logs with the
 * combat code, so they empty them when built and again after saving. Times given in seconds are
 * turned into frames at 30 a second.
 */
#include "autopilot/scenarios/looks/swing_trial.hpp"

#include "combat/controls/battle_coordinates.hpp"
#include "core/parse.hpp"
#include "core/strings.hpp"
#include "heroes/attack/attack_requests.hpp"
#include "heroes/attack/combo/combo_options.hpp"
#include "heroes/attack/sect/attack_chain.hpp"
#include "heroes/crescent/charged_crescent.hpp"
#include "heroes/crescent/crescent_log.hpp"
#include "heroes/crescent/heal_seal.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The charged crescent, with an answer as if from the server.
constexpr OnWhenOne TriesCrescent{"-zarnsk24lab"};

/// The heal seal.
constexpr OnWhenOne TriesHeal{"-zarnsk26lab"};

/// Presses of the attack button, as seconds parted by commas.
constexpr TextOption PressTimes{"-zarncombolab"};

int FramesIn(float seconds) {
    constexpr float kFramesASecond = 30;
    return RoundToInt(seconds * kFramesASecond);
}

class OneAttack : public SwingTrial {
public:
    explicit OneAttack(float attackSeconds) {
        constexpr float kAfter = 0.8f;
        // For an attack of 1.2 seconds this is 12 + (1.2 + 0.8) * 30 = 72 frames.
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
        // The sign only chooses the kind of answer; the time is the absolute value. Both 0.25 and
        // -0.25 give 12 + 2.975 * 30, rounded to 101 frames, but the second one refuses.
        constexpr float kAfterAnswer = 2.725f;
        frames = kLead + FramesIn(std::abs(answer) + kAfterAnswer);
        CrescentStats::Sk24Log.Clear();
    }

    void Order(ZARN_Char3D& hero, int frame) override {
        ChargedCrescent& crescent = *hero.Layers().crescent;
        // Not an else-branch of the answer: with an answer time of 0 both fall on frame 12, and
        // the prediction has to come first.
        if (frame == kLead) {
            crescent.Sk24Predict(direction_);
        }
        if (frame != answerAt_) {
            return;
        }
        if (refuses_) {
            crescent.Sk24Reject();
        } else {
            // Taken at the frame of the answer, so the flight starts from where the hero is then,
            // not from where it was at the prediction.
            const Vec3 origin = hero.Rig().Position();
            crescent.Sk24Accept(origin, origin + direction_ * Reach());
        }
    }

    void SaveLogs(const FilmedTable& film) override {
        constexpr std::string_view kColumns =
            "F,t,frame,tip_speed,edge_to_vel_deg,blade_neck_gap_m,hand_head_m,w\n";
        film.Save("sk24.csv", std::string(kColumns) + CrescentStats::Sk24Log.Text());
        CrescentStats::Sk24Log.Clear();
    }

private:
    static float Reach() {
        constexpr float kCells = 5;
        // The difference of two converted points leaves only the length of five cells, whatever
        // offset the conversion adds.
        return Distance(Combat::BattleToWorld({kCells, 0}), Combat::BattleToWorld({0, 0}));
    }

    const bool refuses_;
    const int answerAt_;  ///< frame
    const Vec3 direction_;
};

class HealCast : public SwingTrial {
public:
    // The lead is part of this, so 40 frames are left from the order on.
    HealCast() { frames = 52; }

    void Order(ZARN_Char3D& hero, int frame) override {
        if (frame == kLead) {
            hero.Layers().heal->Sk26Play();
        }
    }
};

class Presses : public SwingTrial {
public:
    explicit Presses(std::vector<float> times) : times_(std::move(times)) {
        constexpr float kAfter = 3.2f;
        // Needs at least one time, and takes the last one listed as the latest. For "0,0.5" the
        // presses come at frames 12 and 27, and the film has at most 12 + 3.7 * 30 = 123 frames.
        frames = kLead + FramesIn(times_.back() + kAfter);
        CbLog.Clear();
    }

    void Order(ZARN_Char3D& hero, int frame) override {
        // A loop, so that times which round to the same frame are all pressed in it. Presses keep
        // the order of the list: an early time listed behind a later one waits for it.
        while (next_ < times_.size() && frame >= FrameOf(times_[next_])) {
            hero.Layers().requests->LabRequest();
            CbLog.AppendLine(fmt::format("#PRESS,{},{}", frame, Format::Number(times_[next_])));
            ++next_;
        }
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

    void EndSoonAfter(int frame, bool isBusy) {
        constexpr int kFewest = 20;  // in which a swing has begun for sure
        constexpr int kStill = 12;
        // Not being busy means nothing right after a press, as the swing may not have begun. With
        // the last press at frame 27, the first frame that counts is 48.
        if (!isBusy && frame > FrameOf(times_.back()) + kFewest) {
            // The minimum keeps the end set by the first idle frame, since later ones would push
            // it back: idle at 48 ends the film at 60, and idle at 49 leaves it there.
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
        // Infinity and NaN are turned down too, as they could not be rounded to a frame. The line
        // after this block relies on Abort not returning.
        if (!time || !std::isfinite(*time)) {
            run.Abort("SAI: {} phai la cac so, khong phai '{}'", PressTimes.word, PressTimes());
        }
        times.push_back(*time);
    }
    return times;
}

}  // namespace

std::unique_ptr<SwingTrial> ChooseTrial(Autopilot& run, const ZARN_Char3D& hero, Vec2 direction) {
    // The first match wins: crescent, heal, presses, then the plain attack. With the SK24 switch
    // off, the crescent's option is passed over and the later ones still get their turn.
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

}  // namespace Orvessa::Keepwright
