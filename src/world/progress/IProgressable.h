#pragma once

#include "engine/object/Enumeration.h"

// The player completes places such as dungeons in runs; they are reset in between.
NAMED_ENUM(ProgressStatus, NotInProgress, InProgress, WaitForResetProgress)

namespace Game
{
// A part of such a place that has a status in each run.
class IProgressable
{
public:
    virtual ~IProgressable() = default;
    virtual enum ProgressStatus ProgressStatus() const = 0;
    virtual void SetProgressStatus(enum ProgressStatus status) = 0; // has no side effects
    virtual void ClearProgress() = 0;                               // removes the objects it put into the world
};
} // namespace Game
