// What flies and what threatens in a battle: the towers' bolts, and the warning of a general's
// slam.
#pragma once

#include "realtime/battlefield/match.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

class MpBfShots : public MpLayer {
public:
    using MpLayer::MpLayer;

private:
    struct Bolt {
        Handle<Node> go;
        Vec3 from{0.0f};
        Vec3 to{0.0f};
        float t = 0.0f;  ///< seconds since it began
    };
    /// A ring on the ground, which fills until the blow falls.
    struct Telegraph {
        Handle<Node> ring;
        Handle<Node> fill;
        float radius = 0.0f;
        float t = 0.0f;
    };

    void Start() override;
    void Draw(float dt) override;

    void BfBolt(const BfB& tower, Vec3 to);
    void BfTelegraph(Vec3 at, float radius);
    void Move(Bolt& bolt, float dt) const;
    static void Fill(Telegraph& telegraph, float dt);

    std::vector<Bolt> bolts;
    std::vector<Telegraph> teles;
};

}  // namespace Orvessa::Keepwright
