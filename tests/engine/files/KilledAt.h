#pragma once

#include <functional>

enum class DiskChange
{
    Any,  // also writing into a file
    Name, // creating, deleting or renaming a file or folder
};

// Runs the action in another process, which is killed just before its nth change of this kind after it called
// `watch`. Returns false if the process ended before that.
bool KilledAt(int n, DiskChange kind, const std::function<void(const std::function<void()>& watch)>& action);
