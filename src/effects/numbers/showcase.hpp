// What developers show the numbers off with: captions, and a board of every element.
#pragma once

#include <string>
#include <vector>

#include "core/periodic.hpp"
#include "engine/math/vectors.hpp"
#include "engine/scene/component.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// Captions: while one exists, it draws the title bar and labels the points.
class ZARN_DfCaption : public Component {
public:
    struct Item {
        Vec3 at;
        std::string text;
    };

    static inline std::vector<Item> Items;
    static inline std::string Title;  ///< empty: no bar

private:
    void LateUpdate() override;
};

/// A board that shows the numbers of every element side by side.
class ZARN_ElemBoard : public Component {
public:
    /// Only in test mode, and if it is asked for.
    static void Ensure(Handle<Node> hero);

private:
    static inline Handle<ZARN_ElemBoard> inst;

    void Update() override;
    void ShowRound(Vec3 centre) const;

    Handle<Node> hero_;
    Periodic round_{.seconds = 2.2f, .next = 2.5f};
    int rounds_ = 0;
};

}  // namespace Orvessa::Keepwright
