/*
 * Turns records into JSON text and back by walking a `Shape`, so no record type needs code of its
 * own. Writing builds an ordered JSON tree through `JsonOf`, which calls itself by way of
 * `ObjectOf` and `ArrayOf`, and then dumps it. Reading parses the whole text first and then lets
 * `JsonReader` descend the tree and the shape together, storing into the caller's memory. Scalars
 * without a JSON type of their own, and each scalar on reading, pass through the value text codec.
 */
#include "data/json.hpp"

#include <fmt/format.h>
#include <nlohmann/json.hpp>

#include "data/codec/shape.hpp"
#include "data/codec/value_text.hpp"

namespace Orvessa::Keepwright::Data {
namespace {

using Kind = Shape::Kind;
constexpr int kPrettyIndent = 4;

nlohmann::ordered_json JsonOf(const Shape& shape, const void* value);

nlohmann::ordered_json ObjectOf(const Shape& shape, const void* record) {
    auto object = nlohmann::ordered_json::object();
    for (const Field& field : shape.fields) {
        // Only an empty optional yields null here. An empty list is still written, as `[]`.
        if (auto member = JsonOf(field.shape(), field.In(record)); !member.is_null()) {
            object[std::string(field.name)] = std::move(member);
        }
    }
    return object;
}

nlohmann::ordered_json ArrayOf(const ContainerAccess& access, const void* list) {
    auto array = nlohmann::ordered_json::array();
    for (std::size_t index = 0; index < access.count(list); ++index) {
        // Nulls stay in a list, since dropping one would shift the items after it.
        array.push_back(JsonOf(access.item(), access.at(list, index)));
    }
    return array;
}

// `value` must point to an object of exactly the type that `shape` describes, because the casts
// below check nothing.
nlohmann::ordered_json JsonOf(const Shape& shape, const void* value) {
    switch (shape.kind) {
        case Kind::Record:
            return ObjectOf(shape, value);
        case Kind::List:
            return ArrayOf(shape.container, value);
        case Kind::Optional:
            if (shape.container.count(value) == 0) {
                return nullptr;
            }
            return JsonOf(shape.container.item(), shape.container.at(value, 0));
        case Kind::Bool:
            return *static_cast<const bool*>(value);
        case Kind::Int:
            return *static_cast<const int*>(value);
        case Kind::Long:
            return *static_cast<const std::int64_t*>(value);
        case Kind::Float:
        case Kind::Double:
            // By way of its shortest text, or 0.1f would be written as 0.10000000149011612.
            return ReadNumber<double>(WriteValueText(shape, value));
        default:
            return WriteValueText(shape, value);
    }
}

// Any number passes for any numeric kind; whether it fits is left to `ReadValueText`. Optionals
// must be unwrapped before this call, or they would be taken for strings.
bool HasTypeFor(const nlohmann::json& json, Kind kind) {
    switch (kind) {
        case Kind::Record:
            return json.is_object();
        case Kind::List:
            return json.is_array();
        case Kind::Bool:
            return json.is_boolean();
        case Kind::Int:
        case Kind::Long:
        case Kind::Float:
        case Kind::Double:
            return json.is_number();
        default:
            return json.is_string();
    }
}

/// The shortest text of a scalar, so that 3.0 fits an integer field and 3.5 does not.
std::string TextOf(const nlohmann::json& json) {
    if (json.is_number_float()) {
        return fmt::format("{}", json.get<double>());
    }
    // `dump` would put quotes and escapes around a string.
    return json.is_string() ? json.get<std::string>() : json.dump();
}

class JsonReader {
public:
    void Read(const nlohmann::json& json, const Shape& shape, void* value, int depth) {
        if (depth > kMaxNestingDepth) {
            throw RecordError("nested too deeply");
        }
        // Comes before the null check, so that a null empties the optional instead of leaving it
        // as it was. The depth stays the same, as an optional adds no level to the JSON.
        if (shape.kind == Kind::Optional) {
            items_.Assign(
                shape, value, json.is_null() ? 0 : 1,
                [&](const Shape& itemShape, void* item) { Read(json, itemShape, item, depth); });
        } else if (json.is_null() && depth > 0) {
            // At depth 0 a null is not skipped but fails below as a wrong type.
            return;
        } else if (!HasTypeFor(json, shape.kind)) {
            throw RecordError(fmt::format("unexpected {}", json.type_name()));
        } else if (shape.kind == Kind::Record) {
            ReadFields(json, shape, value, depth);
        } else if (shape.kind == Kind::List) {
            // The iterator moves on once per call, so this relies on items being filled in order.
            auto next = json.begin();
            items_.Assign(shape, value, json.size(), [&](const Shape& itemShape, void* item) {
                Read(*next++, itemShape, item, depth + 1);
            });
        } else {
            ReadValueText(shape, TextOf(json), value);
        }
    }

private:
    void ReadFields(const nlohmann::json& object, const Shape& shape, void* record, int depth) {
        for (const Field& field : shape.fields) {
            const auto member = object.find(field.name);
            if (member == object.end()) {
                continue;
            }
            try {
                Read(*member, field.shape(), field.In(record), depth + 1);
            } catch (const RecordError& error) {
                // Each level puts its field name in front, giving a path such as "posts: price:
                // unexpected string". List items add no index.
                throw RecordError(fmt::format("{}: {}", field.name, error.what()));
            }
        }
    }

    ItemReader items_;
};

}  // namespace

std::string WriteJson(const Shape& shape, const void* value, JsonLayout layout) {
    // An indent of -1 makes `dump` write everything on one line.
    const int indent = layout == JsonLayout::Pretty ? kPrettyIndent : -1;
    return JsonOf(shape, value)
        .dump(indent, ' ', /*ensure_ascii=*/false, nlohmann::json::error_handler_t::replace);
}

// A syntax error leaves `value` untouched, but a later failure can leave it partly filled.
void ReadJson(const Shape& shape, std::string_view text, void* value) {
    try {
        JsonReader().Read(nlohmann::json::parse(text), shape, value, 0);
    } catch (const nlohmann::json::exception& error) {
        throw RecordError(error.what());
    }
}

}  // namespace Orvessa::Keepwright::Data
