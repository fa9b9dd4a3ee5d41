#pragma once

#include <array>
#include <span>
#include <string>
#include <string_view>

#include "engine/render/light.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

/// The one way that 3D figures are lit: a key, a fill and a rim light, and a soft ambient.
class ZARN_Look {
public:
    static constexpr int CHAR_LAYER = 25;  ///< figures in the 3D world and in rooms

    // The colour, the intensity and the angles of each light. The weather starts from the key's.
    static constexpr Color KEY_C{1, 0.93f, 0.82f};
    static constexpr Color FILL_C{0.7f, 0.74f, 0.84f};
    static constexpr Color RIM_C{1, 0.86f, 0.62f};
    static constexpr NumberOption KEY_I{"-zarnlookkey", 1.05f};
    static constexpr NumberOption FILL_I{"-zarnlookfill", 0.3f};
    static constexpr NumberOption RIM_I{"-zarnlookrim", 0.4f};
    static constexpr Vec3 KEY_R{48, -40, 0};
    static constexpr Vec3 FILL_R{20, 150, 0};
    static constexpr Vec3 RIM_R{28, 205, 0};

    static constexpr Color AMB_SKY{0.52f, 0.58f, 0.66f};
    static constexpr Color AMB_EQ{0.44f, 0.45f, 0.40f};
    static constexpr Color AMB_GR{0.24f, 0.21f, 0.16f};

    /// Adds the children `prefix` + "Key", "Fill" and "Rim", which light only those layers.
    static std::array<Handle<Light>, 3> Rig(Handle<Node> parent, LayerMask layers,
                                            const std::string& prefix);
    /// Takes a layer away from every other light that there is now.
    static void Exclusive(int layer, std::span<const Handle<Light>> kept);
    /// Sets the ambient light of the whole scene.
    static void Ambient();

    /// The recipe, for the log.
    static std::string Line();
};

}  // namespace Orvessa::Keepwright
