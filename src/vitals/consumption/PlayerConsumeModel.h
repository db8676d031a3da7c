#pragma once

#include "core/events/UniqueAction.h"
#include "engine/scene/Component.h"

namespace Game
{
class CellModel;
class ItemsContainer;
class SavableItem;
} // namespace Game

namespace Game::Models
{
// The item that the player is eating, drinking or taking at the moment. Until that is over, they can't begin another.
class PlayerConsumeModel : public Component
{
    Core::UniqueAction<Ref<ItemsContainer>> _onStartConsume, _onUpdateConsume, _onEndConsume;

public:
    bool IsInProgress() const { return _remainingTime > 0; }
    bool IsCanConsume() const { return _remainingTime == 0; }
    float RemainingTime() const { return _remainingTime; } // seconds
    float StartTime() const { return _startTime; }
    float RemainingTimeNormalized() const { return _remainingTime / _startTime; } // from 1 down to 0

    // Whether this cell holds the item, or held it: the last one may have left the cell already.
    bool IsConsumed(const ItemsContainer& container, int cellId) const;
    const Ref<ItemsContainer>& Container() const { return _container; }
    int CellId() const { return _cellId; }
    const std::shared_ptr<SavableItem>& Item() const { return _item; } // a copy; none while idle

    // Throws if the time is 0 or less, or the cell is empty.
    void StartConsume(float timeConsume, Ref<ItemsContainer> container, int cellId);
    void ConsumeProcess(float deltaTime);
    void EndConsume();

    Event<> OnStartConsumeProcess;
    Event<> OnEndConsumeProcess;
    // Sent to the listeners of that container only.
    Core::IUniqueEvent<Ref<ItemsContainer>>& OnStartConsume = _onStartConsume;
    Core::IUniqueEvent<Ref<ItemsContainer>>& OnUpdateConsume = _onUpdateConsume;
    Core::IUniqueEvent<Ref<ItemsContainer>>& OnEndConsume = _onEndConsume;

private:
    float _remainingTime = 0;
    float _startTime = 0;
    Ref<ItemsContainer> _container;
    int _cellId = -1;
    std::shared_ptr<SavableItem> _item;
};
} // namespace Game::Models
