#include "launch/profile_overlay.hpp"

#include <algorithm>

#include "engine/platform/screen.hpp"
#include "engine/scene/node.hpp"
#include "launch/profile.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kLinesOnScreen = 60;
constexpr int kSmallestFont = 12;

}  // namespace

void ZARN_ProfileOverlay::Show() {
    const Handle<Node> node = Node::Create("~ZARN_ProfileOverlay");
    node->KeepAcrossScenes();
    node->Add<ZARN_ProfileOverlay>();
}

void ZARN_ProfileOverlay::LateUpdate() {
    if (fontSize_ == 0) {
        fontSize_ = std::max(kSmallestFont, Screen::Height() / kLinesOnScreen);
    }
}

}  // namespace Orvessa::Keepwright
