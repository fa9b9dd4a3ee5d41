#pragma once

#include <concepts>
#include <optional>
#include <utility>

namespace Orvessa {

/// An optional for what may go by itself, such as an answer or a state of the server's. To read it
/// when it is empty ends the callback that does so, and not the game.
template <class Value>
class CheckedOptional : public std::optional<Value> {
public:
    using std::optional<Value>::optional;
    CheckedOptional(std::optional<Value> value) : std::optional<Value>(std::move(value)) {}

    CheckedOptional& operator=(std::nullopt_t) {
        this->reset();
        return *this;
    }
    template <class Other = Value>
        requires std::assignable_from<std::optional<Value>&, Other>
    CheckedOptional& operator=(Other&& other) {
        std::optional<Value>::operator=(std::forward<Other>(other));
        return *this;
    }

    // `value()` throws where the operators of `std::optional` would abort.
    const Value* operator->() const { return &this->value(); }
    Value* operator->() { return &this->value(); }
    const Value& operator*() const& { return this->value(); }
    Value& operator*() & { return this->value(); }
    Value&& operator*() && { return std::move(this->value()); }
};

}  // namespace Orvessa
