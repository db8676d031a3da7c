#pragma once

#include "persistence/InitableModel.h"

class GameEvent;

namespace Game::Models
{
// The dock at which the ship lies: whether it is built, and whether the player is asked to build it now.
class ConstructionDockModel : public Core::Storage::InitableModel
{
public:
    class Data : public Core::Storage::DataBase, public Core::Storage::IImmortal
    {
    public:
        bool DockBuilded = false;
        void Describe(Fields& fields) override;
    };

    bool DockBuilded() const { return _data->DockBuilded; }
    void SetDockBuilded(bool isBuilt);
    void BuildDock();
    Event<> OnDockBuilded;

    bool NeedBuildDock() const { return _needBuildDock; }
    void SetNeedBuildDock(bool isNeeded); // raises its event each time
    Event<bool> NeedBuildDocChanged;

    void Describe(Fields& fields) override;

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }

    std::shared_ptr<Data> _data = Share<Data>();
    Ref<GameEvent> _gameEventDockBuilded;
    bool _needBuildDock = false;
};
} // namespace Game::Models
