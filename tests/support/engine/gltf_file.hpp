// Binary glTF files that a test puts together itself.
#pragma once

#include <string>
#include <vector>

#include <nlohmann/json.hpp>

#include "engine/math/color.hpp"

namespace Orvessa::Testing {

/// Its bytes are views of one buffer, and its numbers are accessors of a view each.
class GltfFile {
public:
    explicit GltfFile(std::string_view json) : json(nlohmann::json::parse(json)) {}

    void AddView(std::string_view bytes);
    template <class Number>
    void Add(const std::vector<Number>& numbers, const char* type, int count) {
        json["accessors"].push_back({{"bufferView", json["bufferViews"].size()},
                                     {"componentType", std::is_same_v<Number, float> ? 5126 : 5123},
                                     {"type", type},
                                     {"count", count}});
        AddView({reinterpret_cast<const char*>(numbers.data()), numbers.size() * sizeof(Number)});
    }

    std::string Bytes() const;

    nlohmann::json json;

private:
    std::string buffer_;
};

/// The joints of a body with all its fingers.
inline constexpr int kFullJoints = 65;
inline constexpr Color kPlainColor{0.5f, 0.25f, 0.125f};

/// A figure as any program may write it: a block of 1 by 2 by 3 on 65 joints, in three levels of
/// detail. `kPlainColor` is that of its material, and its file says no more than it must. In the
/// clips "IDLE" and "WALK" of one second each, "Joint64" sways to the side.
std::string PlainFigure();

}  // namespace Orvessa::Testing
