// The panel that ends a battle, with the game's own words, the seal of the player's sect and the
// game's look.
#pragma once

#include <cstdint>
#include <set>
#include <string>
#include <string_view>

#include "engine/scene/node.hpp"
#include "engine/ui/image.hpp"
#include "stage/raid.hpp"

namespace Orvessa::Keepwright {

/// Writes the panel's words.
class ZARN_ResultScreen {
public:
    /// Any of the result's labels may be missing.
    static void Apply(const Stage::RaidResult& result);
    /// "+12", "0", "−7".
    static std::string Signed(int value);

private:
    static void ShowSummary(const Stage::RaidResult& result);

    static inline Handle<Label> summary;  ///< of stars and destruction, under the last title
};

/// The seal of the player's sect, stamped behind a victory. Fades its node's image in, and keeps it
/// turning and breathing.
class ZARN_ResultSeal : public Component {
public:
    /// How many have been stamped since the start.
    static inline int Shown = 0;

    /// The texture of the player's seal; empty while seals are off or there is no sect.
    static std::string OwnPath();

    struct Look {
        float size = 560;
        float alphaMul = 1;
    };
    /// Behind the title of an end panel, which may have none. A defeat hides an earlier seal.
    static void Apply(Handle<Node> endPanel, Handle<LayoutRect> title, bool victory,
                      const Look& look);
    /// On the loot card.
    static void Card(Handle<Node> card, bool victory);
    /// Starts the fade of a picture that was made elsewhere.
    static void Init(Handle<Node> picture, float alphaMul = 1);

private:
    void Update() override;
    void Pose();

    Handle<Image> im;
    float t = 0;   ///< unscaled seconds since it was stamped
    float am = 1;  ///< multiplies its alpha
};

/// Gives the panel its plates and stars. Now and then it styles, once each, the images under a name
/// that holds "end" or "result".
class ZARN_Result : public Component {
public:
    static inline Handle<ZARN_Result> _i;

    static void Boot();
    /// Whether one of `depth` names, from the node's own upward, holds the lower-case word.
    static bool Chain(Handle<Node> node, std::string_view word, int depth);

    void Sweep();

private:
    void Update() override;
    /// True the first time that a widget is found on a result panel.
    bool Claim(const Component& widget);

    std::set<InstanceId> done;
    float timer = 0;
};

}  // namespace Orvessa::Keepwright
