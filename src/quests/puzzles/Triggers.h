#pragma once

#include "engine/scene/GameObject.h"
#include "engine/scene/SceneEvent.h"

// Puzzles consist of triggers, which are on or off, and mechanisms, which work when all their triggers are in the right
// state.
namespace Game::Puzzles
{
class TriggerBase : public Component
{
public:
    bool IsActive() const { return isActive; }
    virtual void UseTrigger(); // switches to the other state
    Event<> OnIsActiveChanged; // raised at each use

    void OnEnable() override { UpdateTriggerView(); }
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

protected:
    virtual void UpdateTriggerView() = 0;
    void SetIsActive(bool value); // a trigger that works once ignores all later calls

private:
    bool isActive = false;
    bool useOnce = false;
    bool isUsed = false;
    SceneEvent OnUse;
};
} // namespace Game::Puzzles
