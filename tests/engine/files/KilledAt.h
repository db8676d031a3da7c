#pragma once

#include <functional>

enum class DiskChange
{
    Any,  // also what is written into a file
    Name, // a file or folder comes, goes, or takes the place of another
};

// Runs the action in a process of its own, which is killed just before its nth change of this kind after it called
// `watch`. False if it ended before that.
bool KilledAt(int n, DiskChange kind, const std::function<void(const std::function<void()>& watch)>& action);
