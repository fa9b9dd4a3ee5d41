// What is seen of the squads' fight: arrows, sparks, numbers and bars. It never changes the
// outcome.
#pragma once

#include <deque>
#include <map>
#include <vector>

#include "core/random.hpp"
#include "devtools/war_prototype/kharu_kit.hpp"
#include "devtools/war_prototype/squad_figures.hpp"

namespace Orvessa::Keepwright {

/// All places are on the field.
class FightEffects {
public:
    explicit FightEffects(const KharuScene& scene) : scene_(scene) {}

    /// Now and then, one man of each squad that fights near the camera strikes.
    void Strike(std::deque<SquadFigures>& squads, float seconds);
    void Tick(float seconds);
    void ShowBars(const std::deque<SquadFigures>& squads, const Squad* selected);

private:
    struct Blow {
        int damage = 0;
        bool critical = false;
        bool onOurs = false;  ///< it hits the player's side
    };
    struct Shot {
        Handle<Node> arrow;
        Vec3 from{0};
        Vec3 to{0};
        float share = 0;  ///< of the way
        Blow blow;

        float Length() const;
        Vec3 At(float share) const;
    };
    struct Spark {
        Handle<Renderer> shown;
        float age = 0;
    };
    struct Pop {
        Handle<Label> text;
        Vec3 at{0};
        float age = 0;
    };

    /// Hidden nodes that wait to be used again.
    using Idle = std::vector<Handle<Node>>;
    static Handle<Node> Take(Idle& idle);
    static void PutBack(Idle& idle, Handle<Node> node);

    void FxFight(SquadFigures& squad, const SquadFigures& foe);
    void Fire(Vec3 from, Vec3 to, const Blow& blow);
    void Land(Vec3 at, float sparkSize, const Blow& blow);
    void SparkAt(Vec3 at, float size);
    void PopAt(Vec3 at, const Blow& blow);

    const KharuScene& scene_;
    Random random_{9};
    std::vector<Shot> shots_;
    std::vector<Spark> sparks_;
    std::vector<Pop> pops_;
    Idle arrowPool_;
    Idle sparkPool_;
    Idle popPool_;
    std::map<const Squad*, ShareBar> bars_;
};

}  // namespace Orvessa::Keepwright
