#pragma once

namespace Orvessa {

/// Lets a diagnostic line be written only its first few times.
class LogQuota {
public:
    explicit constexpr LogQuota(int lines) : left_(lines) {}

    bool HasRoom() const { return left_ > 0; }
    bool Take() { return HasRoom() && left_-- > 0; }

private:
    int left_;
};

}  // namespace Orvessa
