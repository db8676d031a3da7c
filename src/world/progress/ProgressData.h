/*
 * Holds a progress status as a saved record, in which SetProgressStatus makes its change through
 * WriteData.
 */
#pragma once

#include "persistence/DataBase.h"
#include "world/progress/IProgressable.h"

namespace Game
{
// The saved status of an IProgressable.
class ProgressData : public Core::Storage::DataBase
{
public:
    // The member hides the type of the same name, so the type has to be written with enum.
    enum ProgressStatus ProgressStatus = ProgressStatus::NotInProgress;
    void SetProgressStatus(enum ProgressStatus status)
    {
        WriteData([&] { ProgressStatus = status; });
    }
    void Describe(Fields& fields) override
    {
        DataBase::Describe(fields);
        fields("ProgressStatus", ProgressStatus);
    }
};
} // namespace Game
