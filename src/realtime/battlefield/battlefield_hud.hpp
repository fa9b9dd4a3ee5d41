// How the battle goes: points, time, halls, the own record, the task, and the calls.
#pragma once

#include "core/periodic.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"
#include "realtime/battlefield/match.hpp"
#include "realtime/battlefield/news.hpp"
#include "realtime/battlefield/objective.hpp"
#include "realtime/hud/match_end.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

/// How the two halls stand.
class BfHallBars {
public:
    void Build(Handle<Node> safe);
    void Refresh(const BfMatch& match, int ownTeam) const;

private:
    struct Bar {
        Handle<Image> fill;
        Handle<Label> name;
    };
    static Bar AddBar(Handle<Node> safe, const std::string& name, float left, Color color);

    Bar own_;
    Bar foe_;
};

class MpBattlefieldHud : public MpLayer {
public:
    using MpLayer::MpLayer;

    /// Calls something out to the whole screen.
    void BfCall(const BfNews& news);
    /// What the player does best now.
    std::optional<BfGoal> Goal() const;

private:
    void RefreshHud() override;

    void BfBuildHud();
    void CallToTask(const BfState& state);
    void WriteLines(const BfState& state) const;
    void WriteTask(const BfState& state) const;
    void BfObjArrow(const BfGoal& goal) const;
    void WarnOfSiege(const BfMatch& match);
    void ShowFateOf(const BfState& state);
    void ShowCall() const;

    BfHallBars halls_;
    Handle<Label> bfKdaT;
    Handle<Label> bfCallT;
    BfCallBanner calls_;
    int hallHp_ = 0;  ///< of the own hall, in the last frame
    Periodic siegeCall_{.seconds = 10};
    MpMatchEnd end_;
    bool hasCalledToTask_ = false;
};

}  // namespace Orvessa::Keepwright
