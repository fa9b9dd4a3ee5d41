// The measures of a model that its clips cannot tell, such as its stride.
#pragma once

#include <optional>
#include <string>

namespace Orvessa::Keepwright {

/// In units of the model, from the text beside it, such as "run=1.2;walk=0.8". Empty when that
/// names no such measure, or none above 0.
std::optional<float> MeasureIn(std::string_view path, std::string_view name);

}  // namespace Orvessa::Keepwright
