#pragma once

#include <set>
#include <string>
#include <vector>

#include "core/periodic.hpp"
#include "engine/ui/label.hpp"

namespace Orvessa::Keepwright {

/// Logs, once each, the labels whose text runs out of its box, and the pairs that cover each other.
class ZARN_UiOverlapAudit : public Component {
public:
    /// Makes the one audit, if it is asked for.
    static void Boot();

private:
    struct Box {
        Handle<Label> t;
        Rect r;  ///< its text on the screen
        std::string path;
    };

    void Update() override;
    std::vector<Box> CollectBoxes();
    void Compare(const Box& a, const Box& b);
    void Report(const std::string& key, const std::string& message);

    std::set<std::string> seen;  ///< the keys of what has been logged
    Periodic nextT{.seconds = 1};
};

}  // namespace Orvessa::Keepwright
