#pragma once

#include "control/look/RaycastData.h"
#include "engine/scene/SceneEvent.h"
#include "persistence/DataBase.h"
#include "story/quests/events/QuestsLifecycleModel.h"

namespace Game::QuestSystem::Map::Extra::Environment
{
// Something that works once, and only after a certain quest event. The cursor shows it as if it needed one item.
class QuestDependantInteractable : public InteractableObject
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        bool used = false;
        void Describe(Fields& fields) override;
    };

    bool EventOccured() const;
    bool Avaliable() const { return !_data->used; }
    bool CanUse() const { return Avaliable() && EventOccured(); }
    void Use();
    const std::string& GetItemIcon() const { return _itemIcon; }

    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;

private:
    std::shared_ptr<Data> _data = Share<Data>();
    Models::QuestsLifecycleModel::QuestEvent _questEvent{};
    SceneEvent _onUse;
    std::string _itemIcon;
};
} // namespace Game::QuestSystem::Map::Extra::Environment
