#include "core/ids/AudioID.h"
#include "core/ModelsSystem.h"
#include "engine/scene/SceneEvent.h"
#include "engine/time/Time.h"
#include "items/world/CoinObject.h"
#include "persistence/StorageModel.h"
#include "quests/map/Quest.h"
#include "story/quests/notifications/QuestNotificationsModel.h"
#include "story/quests/QuestsModel.h"
#include "ui/audio/AudioSystem.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/messages/SpesialMessagesModel.h"

// Items of the story that the player finds. The game only shows them in messages; they don't go into the bag.
namespace Game::QuestSystem::Map::Extra
{
using Data::QuestItemData;

namespace
{
Ref<QuestItemData> ItemOfActiveQuest()
{
    return Core::Model<Models::QuestsModel>()->QuestItemData();
}

void Announce(const Ref<QuestItemData>& item)
{
    if (!item)
        return;
    Core::Model<Models::SpesialMessagesModel>()->RecivedItem(Share<RecivedItemMessageData>(
        item->ItemIcon(), Core::Model<Models::LocalizationModel>()->GetString(item->LocalizationKeyID()), ""));
}
} // namespace

// Shows the card of the active quest's item, or of another item.
class QuestItem : public Component
{
public:
    void ReciveQuestItem() { Announce(_useCustomeData ? _customeData : ItemOfActiveQuest()); }
    void Describe(Fields& fields) override
    {
        fields("_useCustomeData", _useCustomeData);
        fields("_customeData", _customeData);
    }
    static void Methods(MethodList& list)
    {
        Component::Methods(list);
        list("ReciveQuestItem", &QuestItem::ReciveQuestItem);
    }

private:
    bool _useCustomeData = false;
    Ref<QuestItemData> _customeData;
};
REGISTER_TYPE(QuestItem)

// Makes its object float and turn above the ground, as coins do.
class QuestItemObjectAnimation : public Component
{
public:
    void OnEnable() override { _animator.Initialize(GetTransform().Position()); }
    void Update() override { _animator.Update(Time::SmoothDeltaTime()); }
    void Describe(Fields& fields) override { fields("_animator", _animator); }

private:
    CoinBodyAnimator _animator;
};
REGISTER_TYPE(QuestItemObjectAnimation)

// A number of pieces that the player has to find. The quest's line on the HUD counts them. Found pieces are remembered
// until the stage is left.
class QuestItemsGroup : public Component
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        std::vector<bool> _items; // whether each piece was found
        void Reset(std::size_t count)
        {
            WriteData([&] { _items.assign(count, false); });
        }
        void SetValue(std::size_t index)
        {
            WriteData([&] { _items[index] = true; });
        }
        void Describe(Fields& fields) override
        {
            DataBase::Describe(fields);
            fields("_items", _items);
        }
    };

    int QuestItemsCount() const { return static_cast<int>(_questItemViews.size()); }
    int GetRecivedItemsCount() const { return static_cast<int>(std::ranges::count(_data->_items, true)); }
    bool IsRecivedAllItems() const { return GetRecivedItemsCount() >= QuestItemsCount(); }

    void ReciveQuestItem(Ref<GameObject> view)
    {
        const auto found = std::ranges::find(_questItemViews, view);
        if (found == _questItemViews.end())
            return;
        _data->SetValue(static_cast<std::size_t>(found - _questItemViews.begin()));
        AudioSystem::Instance()->PlayOnce(RecivedQuestItemSoundID);
        UpdateViews();
        CheckRecivedAllItems();
    }

    void OnEnable() override
    {
        Core::Storage::LoadRecord(_data);
        _data->_items.resize(_questItemViews.size()); // the save may be older than one of the pieces
        UpdateViews();
        CheckRecivedAllItems();
    }
    void OnDisable() override
    {
        const auto notifications = Core::Model<Models::QuestNotificationsModel>();
        if (!notifications) // there is none when the game closes
            return;
        if (IsStageLeft(*this))
        {
            _data->Reset(_questItemViews.size());
            notifications->SetDefaultState();
        }
        Core::Model<Core::Storage::StorageModel>()->Release(*_data);
    }
    void Describe(Fields& fields) override
    {
        fields("_data", _data);
        fields("_questItemViews", _questItemViews);
        fields("_recivedAllItems", _recivedAllItems);
    }
    static void Methods(MethodList& list)
    {
        Component::Methods(list);
        list("ReciveQuestItem", &QuestItemsGroup::ReciveQuestItem);
    }

private:
    static constexpr AudioID RecivedQuestItemSoundID = AudioID::Blueprint;

    void UpdateViews()
    {
        for (std::size_t i = 0; i < _questItemViews.size(); ++i)
            _questItemViews[i]->SetActive(!_data->_items[i]);
    }
    void CheckRecivedAllItems()
    {
        const auto line = Core::Model<Models::QuestNotificationsModel>();
        if (!IsRecivedAllItems())
            return line->SetTargetItemsCount(GetRecivedItemsCount(), QuestItemsCount());
        line->SetDefaultState();
        Announce(ItemOfActiveQuest());
        _recivedAllItems();
    }

    std::shared_ptr<Data> _data = Share<Data>();
    std::vector<Ref<GameObject>> _questItemViews;
    SceneEvent _recivedAllItems;
};
REGISTER_TYPE(QuestItemsGroup)
REGISTER_TYPE_AS("QuestItemsGroup.Data", QuestItemsGroup::Data)
} // namespace Game::QuestSystem::Map::Extra
