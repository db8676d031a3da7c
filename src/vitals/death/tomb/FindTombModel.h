/*
 * Holds the progress of a one-time event as two flags, which give three states: not started, in
 * progress and ended.
 */
#pragma once

#include "persistence/InitableModel.h"

namespace Game::Models
{
// The first search for a tomb, which is an event in the game.
class FindTombModel : public Core::Storage::InitableModel
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        bool HasStarted = false;
        bool HasEnded = false;
        void Describe(Fields& fields) override;
    };

    bool HasStarted() const { return _data->HasStarted; }
    bool HasEnded() const { return _data->HasEnded; }
    // HasStarted stays true after EndEvent, so it can't tell a running event from a finished one
    // by itself.
    bool IsEventInProgress() const { return HasStarted() && !HasEnded(); }
    void StartEvent();
    void EndEvent();
    Event<> OnEventStarted;
    Event<> OnEventEnded;

    void Describe(Fields& fields) override { fields("_data", _data); }

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }
    std::shared_ptr<Data> _data = Share<Data>();
};
} // namespace Game::Models
