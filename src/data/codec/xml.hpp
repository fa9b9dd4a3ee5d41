// The XML codec over shapes. Game code calls it through `data/serialize.hpp`.
#pragma once

#include <string>
#include <string_view>

#include "data/codec/shape.hpp"

namespace Orvessa::Keepwright::Data {

/// The name of a root element or list item of this shape: "Player", "long", "ArrayOfLong".
std::string XmlElementName(const Shape& shape);

std::string WriteXml(const Shape& shape, const void* value);

/// `value` must be newly constructed, and is to be thrown away after a `RecordError`.
void ReadXml(const Shape& shape, std::string_view text, void* value);

}  // namespace Orvessa::Keepwright::Data
