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
// What the player is eating, drinking or taking at the moment. Until that is over there is no other.
class PlayerConsumeModel : public Component
{
    Core::UniqueAction<Ref<ItemsContainer>> _onStartConsume, _onUpdateConsume, _onEndConsume;

public:
    bool IsInProgress() const { return _remainingTime > 0; }
    bool IsCanConsume() const { return _remainingTime == 0; }
    float RemainingTime() const { return _remainingTime; } // seconds
    float StartTime() const { return _startTime; }
    float RemainingTimeNormalized() const { return _remainingTime / _startTime; } // from 1 down to 0

    // Where the item is, or was: its last one may have left the cell already.
    bool IsConsumed(const ItemsContainer& container, int cellId) const;
    const Ref<ItemsContainer>& Container() const { return _container; }
    int CellId() const { return _cellId; }
    const std::shared_ptr<SavableItem>& Item() const { return _item; } // a copy; none when idle

    // A time of 0 or less and an empty cell throw.
    void StartConsume(float timeConsume, Ref<ItemsContainer> container, int cellId);
    void ConsumeProcess(float deltaTime);
    void EndConsume();

    Event<> OnStartConsumeProcess;
    Event<> OnEndConsumeProcess;
    // Each for the listeners of one container.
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
