#pragma once

#include "engine/scene/GameEvent.h"
#include "persistence/DataBase.h"

namespace Game
{
// A way that is blocked until the player blows it open. A planted bomb goes off after some time, even if the game is
// closed meanwhile. Then the way stays open.
class BombDestroyEnter : public Component
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        bool IsOpen = false;
        std::int64_t DetonateTimeTicks = 0; // UTC
        bool BombPlanted = false;
        void SetIsOpen(bool isOpen);
        void SetDetonateTimeTicks(std::int64_t ticks);
        void SetBombPlanted(bool isPlanted);
        void Describe(Fields& fields) override;
    };

    bool IsOpen() const { return _data->IsOpen; }
    bool BombPlanted() const { return _data->BombPlanted; }
    std::int64_t DetonateTimeTicks() const { return _data->DetonateTimeTicks; }
    float DetonateTimeout() const { return _detonateTimeout; } // seconds
    float GetRemainingBombTime() const;                        // seconds; below 0 after the explosion

    void PlantBomb();
    void ShowGhostBomb(); // shows where the bomb would be
    void HideGhostBomb() { SetActiveGhostBomb(false); }
    void SetActiveDoor(bool isActive) { _doorObject->SetActive(isActive); }
    void SetActiveGhostBomb(bool isActive) { _ghostBombObject->SetActive(isActive); }
    void SetActiveBombPlanted(bool isActive) { _bombPlantedObject->SetActive(isActive); }

    const Ref<GameObject>& DoorObject() const { return _doorObject; }
    const Ref<GameObject>& GhostBombObject() const { return _ghostBombObject; }
    const Ref<GameObject>& BombPlantedObject() const { return _bombPlantedObject; }

    Event<> OnBombDetonate;

    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;

private:
    void OnUpdate();
    void Detonate();

    std::shared_ptr<Data> _data = Share<Data>();
    Ref<GameObject> _doorObject;
    Ref<GameObject> _ghostBombObject;
    Ref<GameObject> _bombPlantedObject;
    float _detonateTimeout = 0;
    Ref<GameEvent> _gameEventBombDetonate; // may be none
    SceneEvent _sceneEventBombDetonate;
};
} // namespace Game
