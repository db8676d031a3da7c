#pragma once

#include "engine/scene/SceneEvent.h"
#include "persistence/DataBase.h"
#include "story/quests/events/QuestsLifecycleModel.h"
#include "world/interactables/ClosedThing.h"

namespace Game::QuestSystem::Map::Extra::Environment
{
// Something that works once, and only after a certain quest event. The cursor shows it as if it needed one item.
class QuestDependantInteractable : public ClosedThing
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        bool used = false;
        void Describe(Fields& fields) override;
    };

    bool EventOccured() const;
    bool Avaliable() const override { return !_data->used; }
    bool CanUse() const override { return Avaliable() && EventOccured(); }
    void Use() override;

    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;

private:
    std::shared_ptr<Data> _data = Share<Data>();
    Models::QuestsLifecycleModel::QuestEvent _questEvent{};
    SceneEvent _onUse;
};
} // namespace Game::QuestSystem::Map::Extra::Environment
