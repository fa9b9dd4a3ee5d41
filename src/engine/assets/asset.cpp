#include "engine/assets/asset.hpp"

#include <map>

namespace Orvessa {
namespace {

/// Never destroyed: assets held by statics end after it would have.
std::map<InstanceId, Asset*>& Register() {
    static auto& assets = *new std::map<InstanceId, Asset*>;
    return assets;
}

}  // namespace

Asset::Asset(std::string name) : name_(std::move(name)) {
    Register().emplace(id_, this);
}

Asset::~Asset() {
    Register().erase(id_);
}

std::vector<Ref<Asset>> Asset::Living() {
    std::vector<Ref<Asset>> living;
    for (const auto& [id, asset] : Register()) {
        if (Ref<Asset> share = asset->weak_from_this().lock()) {
            living.push_back(std::move(share));
        }
    }
    return living;
}

}  // namespace Orvessa
