/*
 * Delivers messages to listeners by their C++ type. The first listener for a type creates its
 * channel, and SendMessage looks the channel up by the same key and raises its event. A message
 * without a channel is dropped, and nothing is stored for later listeners.
 */
#pragma once

#include "engine/object/Event.h"
#include "engine/object/Injected.h"
#include "engine/scene/Component.h"

namespace Game
{
class ItemData;

// Messages to the player about belongings. Each kind only reaches the listeners of that kind.
struct MessageInventoryGatheredData
{
    int CountItems;
    Ref<const Game::ItemData> ItemData;
};
// Adds no data, but is a type of its own and so has its own channel. The type at the call decides:
// sent through a reference to the base, it reaches the base's listeners.
struct MessageInventoryGatheredBonusData : MessageInventoryGatheredData
{
};
struct MessageInventoryCraftedData : MessageInventoryGatheredData
{
};
struct MessageInventoryDroppedData : MessageInventoryGatheredData
{
};
struct MessageInventoryAttentionData // the player hasn't enough of this item
{
    Ref<const Game::ItemData> ItemData;
};
struct MessageAppendCoinData
{
    int CountCoins;
};
struct MessageAppendBlueprintData
{
    int CountBlueprints;
};
} // namespace Game

namespace Game::Models
{
// Features report here what happened to the player's belongings, and the HUD shows it:
//     _actionsLogModel->SendMessage(MessageAppendCoinData{5});
class ActionsLogModel : public Component
{
public:
    // type_identity_t leaves Class to be deduced from the listener alone, so the owner may be a
    // pointer to a class derived from it.
    template <class Message, class Class>
    void AddListener(std::type_identity_t<Class>* owner, void (Class::*listener)(const Message&))
    {
        // The address of TypeKey<Message> differs for each type, which makes it a key without
        // names or RTTI.
        std::unique_ptr<Channel>& channel = _channels[&TypeKey<Message>];
        if (!channel)
            channel = std::make_unique<ChannelOf<Message>>();
        // The cast holds because a key is only ever paired with the ChannelOf of its own message
        // type.
        static_cast<ChannelOf<Message>&>(*channel).event.Add(owner, listener);
    }
    template <class Message, class Class>
    void RemoveListener(std::type_identity_t<Class>* owner, void (Class::*listener)(const Message&))
    {
        if (auto* const channel = Find<Message>())
            channel->event.Remove(owner, listener);
    }
    template <class Message>
    void SendMessage(const Message& message) const
    {
        if (const auto* const channel = Find<Message>())
            channel->event(message);
    }

private:
    struct Channel
    {
        // Channels are deleted through a pointer to this base, which needs a virtual destructor to
        // destroy the event too.
        virtual ~Channel() = default;
    };
    template <class Message>
    struct ChannelOf : Channel
    {
        Event<const Message&> event;
    };
    template <class Message>
    ChannelOf<Message>* Find() const
    {
        const auto found = _channels.find(&TypeKey<Message>);
        return found == _channels.end() ? nullptr : static_cast<ChannelOf<Message>*>(found->second.get());
    }

    std::unordered_map<TypeId, std::unique_ptr<Channel>> _channels;
};
} // namespace Game::Models
