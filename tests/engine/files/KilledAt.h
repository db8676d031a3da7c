#pragma once

#include <functional>

enum class DiskChange
{
    Any,  // also writing into a file
    Name, // creating, deleting or renaming a file or folder
};

// Runs the action in another process, and calls `before` with 1, 2 ... before each change of this kind that it makes
// after it called `watch`. The process is killed when that returns false; false if it ended by itself.
bool KilledWhen(
    const std::function<bool(int)>& before, DiskChange kind,
    const std::function<void(const std::function<void()>& watch)>& action);
// The same, killed just before its nth change.
bool KilledAt(int n, DiskChange kind, const std::function<void(const std::function<void()>& watch)>& action);
