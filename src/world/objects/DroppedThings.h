#pragma once

#include "world/objects/WorldObjectModel.h"

class Rigidbody;

// Components that bring dropped things to rest and remove them.
namespace Game
{
// Removes a world object after some time of play. The remaining time is saved.
class DestroyItemTimeDelay : public Component, public IData
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        float WaitingTime = 0; // seconds left
        bool ComponentRemoved = false;
        void Describe(Fields& fields) override;
    };

    float WaitingTime() const { return _data->WaitingTime; }
    void SetWaitingTime(float seconds);
    float DestroyTime() const { return _destroyTime; } // the whole time, in seconds
    bool ComponentRemoved() const { return _data->ComponentRemoved; }
    void SetComponentRemoved(bool isRemoved) { _data->ComponentRemoved = isRemoved; }
    // Keeps the object for good, by removing this component.
    void RemoveComponentAndSaveIt();

    Game::Uniques Uniques() const override { return {_data}; }
    void UUIDInitialize() override;
    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    void OnUpdate();
    void RemoveComponent();

    std::shared_ptr<Data> _data = Share<Data>();
    Ref<WorldObjectModel> _worldObjectModel;
    float _destroyTime = 0;
};

// Lets a dropped thing fall for a while, and then switches its physics off.
class DisablePhysicsAfterTime : public Component
{
public:
    float DisableDelay() const { return _disableDelay; } // seconds
    const Ref<::Rigidbody>& Rigidbody() const { return _rigidbody; }

    void OnEnable() override;
    void OnDisable() override { StopAllRoutines(); }
    void Describe(Fields& fields) override;

private:
    void Begin();
    Routine Disable();

    float _disableDelay = 0;
    Ref<::Rigidbody> _rigidbody;
};
} // namespace Game
