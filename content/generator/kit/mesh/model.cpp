#include "content/generator/kit/mesh/model.hpp"

#include "core/numbers.hpp"

namespace Orvessa::Keepwright::Content::Models {

int Model::Add(ModelNode node) {
    nodes.push_back(std::move(node));
    return Count(nodes) - 1;
}

glm::mat4 Model::ToModel(int node) const {
    const std::optional<int> parent = nodes[node].parent;
    return (parent ? ToModel(*parent) : glm::mat4(1)) * nodes[node].placement.Matrix();
}

}  // namespace Orvessa::Keepwright::Content::Models
