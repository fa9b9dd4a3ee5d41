// What stands over heads in a room: names, health bars, and what heroes have just said.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"
#include "launch/option.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

/// Whether a point of the screen is where the HUD is always full.
bool LabelOverHud(Vec3 screen);

/// The health bar and the name over each hero, with what he has just said.
class MpNameTags : public MpLayer {
public:
    using MpLayer::MpLayer;

    /// The foe whose bar or name lies under a point of the screen; 0 is none.
    int FoeUnder(Vec2 screen) const;

private:
    struct Tag {
        Handle<Node> go;
        Handle<LayoutRect> bar;
        Handle<Image> barFill;
        Handle<Label> tag;

        bool Covers(Vec2 screen) const;
    };

    void Appeared(Ent& entity) override;
    void Left(Ent& entity) override;
    void Draw(float dt) override;

    void UpdateBar(const Ent& entity, const Tag& tag) const;
    bool Shows(const Ent& entity, Vec3 screen) const;
    std::string PlainText(const Ent& entity) const;
    std::string WorldText(const Ent& entity) const;

    std::map<int, Tag> tags_;  ///< by entity
};

/// Labels that are lent, frame by frame, to whatever has to be named on the screen.
class MpTagPool {
public:
    /// They are `name` and a number, and behind the controls.
    struct Style {
        std::string name;
        Vec2 box{0.0f};
        float size = 20;
        float outline = 0.3f;
    };
    explicit MpTagPool(Style style) : style_(std::move(style)) {}

    /// Before the first tag of a frame.
    void Begin() { used_ = 0; }
    /// A tag at that point of the screen. It may hold what a player has written.
    Handle<Label> Next(Handle<LayoutRect> safe, Vec3 screen);
    int Used() const { return used_; }
    /// After the last one.
    void HideRest();

private:
    Style style_;
    std::vector<Handle<Label>> tags_;
    int used_ = 0;  ///< in this frame
};

/// Small health bars over whatever in a room is no hero: monsters, soldiers, buildings. Its owner
/// asks for a bar anew in each frame. The widgets are lent to whoever asks next.
class MpOverheadBars : public MpLayer {
public:
    using MpLayer::MpLayer;

    static constexpr OnUnlessZero AreOn{"-zarnbarsall"};

    enum class Rank { Common, Elite, Boss };
    struct Bar {
        int code = MpTargetCode::kNone;  ///< of its owner
        Vec3 at{0.0f};                   ///< the ground under it
        float up = 0.0f;                 ///< metres above that
        float health = 1.0f;
        bool ally = false;
        Rank rank = Rank::Common;
    };
    void OBarAt(const Bar& bar);
    /// The code of the foe whose bar lies under a point of the screen; 0 is none.
    int FoeUnder(Vec2 screen) const;

private:
    struct Widget {
        int foe = MpTargetCode::kNone;
        Handle<LayoutRect> root;
        Handle<Image> edge;
        Handle<Image> fill;
    };

    /// Comes after every layer that asks for bars.
    void Draw(float dt) override;
    Widget& NextWidget();

    Handle<LayoutRect> holder_;  ///< behind all else on the HUD, such as what arrows say
    std::vector<Widget> obars_;
    int used_ = 0;  ///< in this frame
};

}  // namespace Orvessa::Keepwright
