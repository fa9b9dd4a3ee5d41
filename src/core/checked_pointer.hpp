#pragma once

#include <memory>
#include <stdexcept>
#include <utility>

namespace Orvessa {

/// A shared pointer to what may go by itself, as `CheckedOptional` is for a value.
template <class Value>
class CheckedPointer : public std::shared_ptr<Value> {
public:
    using std::shared_ptr<Value>::shared_ptr;
    CheckedPointer(std::shared_ptr<Value> pointer) : std::shared_ptr<Value>(std::move(pointer)) {}

    Value* operator->() const { return &**this; }
    Value& operator*() const {
        if (!*this) {
            throw std::logic_error("an empty pointer was read");
        }
        return *this->get();
    }
};

}  // namespace Orvessa
