// The stool and the bowl of someone who eats.
#pragma once

#include "home/villagers/outfit.hpp"

namespace Orvessa::Keepwright {

/// They are there for as long as this is.
class MealProps {
public:
    MealProps(Handle<Node> model, const CivBones& bones, float height);
    ~MealProps();
    MealProps(const MealProps&) = delete;
    MealProps& operator=(const MealProps&) = delete;

private:
    Handle<Node> stool_;
    Handle<Node> bowl_;
};

}  // namespace Orvessa::Keepwright
