#pragma once

#include "engine/scene/GameObject.h"
#include "engine/scene/SceneEvent.h"

// Puzzles are put together from triggers, which are on or off, and mechanisms, which work when all their triggers are
// as they should be.
namespace Game::Puzzles
{
class TriggerBase : public Component
{
public:
    bool IsActive() const { return isActive; }
    virtual void UseTrigger(); // the other way round
    Event<> OnIsActiveChanged; // at each use

    void OnEnable() override { UpdateTriggerView(); }
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

protected:
    virtual void UpdateTriggerView() = 0;
    void SetIsActive(bool value); // nothing after the first time, if it works once

private:
    bool isActive = false;
    bool useOnce = false;
    bool isUsed = false;
    SceneEvent OnUse;
};
} // namespace Game::Puzzles
