#pragma once

#include "engine/object/Enumeration.h"

// Places such as dungeons are played through in runs, and reset in between.
NAMED_ENUM(ProgressStatus, NotInProgress, InProgress, WaitForResetProgress)

namespace Game
{
// Something of such a place that takes part in its runs.
class IProgressable
{
public:
    virtual ~IProgressable() = default;
    virtual enum ProgressStatus ProgressStatus() const = 0;
    virtual void SetProgressStatus(enum ProgressStatus status) = 0; // changes nothing else
    virtual void ClearProgress() = 0;                               // takes back what it put into the world
};
} // namespace Game
