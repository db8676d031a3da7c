#pragma once

#include <utility>

// Sets a flag for its own lifetime, also when an exception ends it:
//     const Flag saving(_isSaving);
class Flag
{
public:
    explicit Flag(bool& flag) : _flag(flag), _before(std::exchange(flag, true)) {}
    ~Flag() { _flag = _before; }
    Flag(const Flag&) = delete;
    Flag& operator=(const Flag&) = delete;

private:
    bool& _flag;
    const bool _before;
};
