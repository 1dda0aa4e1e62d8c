#pragma once

namespace framework {

/// Sets a flag and clears it on every way out of the scope, also when the coroutine that holds it is destroyed.
class ScopedFlag {
public:
    explicit ScopedFlag(bool& flag) : _flag(flag) { _flag = true; }
    ~ScopedFlag() { _flag = false; }
    ScopedFlag(const ScopedFlag&) = delete;
    ScopedFlag& operator=(const ScopedFlag&) = delete;

private:
    bool& _flag;
};

}  // namespace framework
