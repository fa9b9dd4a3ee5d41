// Short texts that rise over the scene of a room and fade.
#pragma once

#include <string>
#include <vector>

#include "engine/ui/label.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

struct MpPop {
    std::string text;
    Vec3 at{0.0f};  ///< the ground under it
    Color color = kWhite;
    float size = 30;
    TextOutline outline{.width = 0.2f, .color = kBlack.WithAlpha(220.0f / 255)};
    bool mustBeRead = false;  ///< longer, and always on the screen, below the plate with the score
};

/// Shows such texts. The labels are used again and again. Where too many show, the oldest gives
/// way.
class MpPops : public MpLayer {
public:
    using MpLayer::MpLayer;

    void Show(const MpPop& pop);
    /// Shows a text over a hero.
    void Pop(const Ent& entity, std::string text, Color color);

private:
    struct Rising {
        Handle<Label> tx;
        Vec3 at{0.0f};
        float life = 0.0f;  ///< seconds
        bool mustBeRead = false;
        float t = 0.0f;  ///< seconds since it began
    };

    void Draw(float dt) override;
    /// The nearest place on the canvas where a text can be read, with so much room above it.
    Vec2 InView(Vec2 place, float above) const;
    Handle<Label> PopGet();
    void PopFree(Handle<Label> label);

    std::vector<Rising> pops_;  ///< the oldest first
    std::vector<Handle<Label>> popFree_;
};

/// Damage, dodges and statuses as texts over the heroes of a room.
class MpFightTexts : public MpLayer {
public:
    using MpLayer::MpLayer;

    /// The word for an `MpCodes::Status` over somebody who stands there; some name an amount.
    void Say(int status, Vec3 at, int amount = 0) const;

private:
    void Happened(const RoomEvent& event, int serverMs) override;
    void StPop(const RoomEvent& event, const Ent& victim) const;
};

}  // namespace Orvessa::Keepwright
