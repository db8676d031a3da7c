#pragma once

#include "engine/scene/Component.h"
#include "persistence/InitableModel.h"

// Models with which the tutorial introduces the building mode.
namespace Game::Models
{
// Reports that the player has reached the place for the first house.
class OpenConstructionTutorialModel : public Component
{
public:
    void PlayerEnterConstructionZone() { OnPlayerEnterConstructionZone(); }
    Event<> OnPlayerEnterConstructionZone;
};

// The cells of the building hot bar that the lessons point at.
class ConstructionTutorialModel : public Component
{
public:
    int ControlStep = 1; // of the lesson about doors, the only one with several steps
    void NextStep();
    Event<> OnNextStep;
    bool CanShowSteps() const { return ControlStep < ControlStepsCount; }
    bool IsControlStepsOver() const { return ControlStep >= ControlStepsCount + 1; }

    int ControlStepsCount = 0;
    int SellectedCellStepDoor = 1;
    int SellectedOptionCellStepDoor = 1;
    int SellectedCellStepFoundation = 0;
    int SellectedCellStepWalls = 0;
    int SellectedCellStepRoof = 0;
    void Describe(Fields& fields) override;
};

// Remembers whether the player has been introduced to building. A reset of the game keeps it.
class ConstructionInfoModel : public Core::Storage::InitableModel
{
public:
    class Data : public Core::Storage::DataBase, public Core::Storage::IImmortal
    {
    public:
        bool isConstructionInfoShown = false;
        void Describe(Fields& fields) override;
    };
    void Describe(Fields& fields) override { fields("_data", _data); }

protected:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }

private:
    std::shared_ptr<Data> _data = Share<Data>();
};
} // namespace Game::Models

namespace Game
{
// The place for the first house. It reports once that the player is there, and again after each step of the tutorial,
// each journey and each revival.
class ConstructionTutorialPlayerTrigger : public Component
{
public:
    void OnEnable() override;
    void OnTriggerEnter(Collider& other) override;
    void Describe(Fields& fields) override { fields("triggerCollider", triggerCollider); }

protected:
    virtual void Tell();
    Ref<Collider> triggerCollider;

private:
    void Rearm();
};
} // namespace Game
