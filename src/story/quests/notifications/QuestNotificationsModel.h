#pragma once

#include "engine/object/Event.h"
#include "persistence/InitableModel.h"

class IHealth;

namespace Game::Models
{
// The line on the HUD that tells the player what to do next. It can also show a target's health or a count of items.
class QuestNotificationsModel : public Core::Storage::InitableModel
{
public:
    NAMED_ENUM_IN_CLASS(State, Default, TargetHealth, ItemsCount)

    struct ItemsCount
    {
        int have = 0, target = 0;
        bool operator==(const ItemsCount&) const = default;
    };

    class Data : public Core::Storage::DataBase
    {
    public:
        bool AreLastWordsRead = false; // the story's, which ask for nothing
        void Describe(Fields& fields) override;
    };
    bool AreLastWordsRead() const { return _data->AreLastWordsRead; }
    void SetLastWordsRead();

    const std::string& Message() const { return _message; }
    const std::string& Icon() const { return _icon; }
    const Ref<IHealth>& TargetEnemyHealth() const { return _targetEnemyHealth; } // or none
    bool IsShown() const { return _isShown; }
    bool IsNews() const { return _isNews; }
    // Of several kinds of items these are the sums.
    int TargetItemsCount() const;
    int HaveItemsCount() const;
    const std::vector<ItemsCount>& ItemsCounts() const { return _itemsCounts; }
    State NotificationType() const { return _notificationType; } // of the task, also while there is news

    // News are told beside the task that was shown before.
    void Show(const std::string& message, const std::string& icon, bool isNews = false);
    void ChangeMessage(const std::string& message); // of what is shown
    void SetTargetEnemyHealth(const Ref<IHealth>& health);
    void RemoveTargetEnemyHealth();
    void SetTargetItemsCount(int have, int target) { SetTargetItemsCounts({{have, target}}); }
    void SetTargetItemsCounts(std::vector<ItemsCount> counts); // in the order in which the task names the items
    void SetDefaultState();
    void Hide();
    void HideNews(); // and leaves the task in sight

    // Whether the player has had time to read the present task. What isn't urgent waits until then.
    bool IsTaskRead() const { return _isTaskRead; }
    void SetTaskRead(bool isRead) { _isTaskRead = isRead; }

    Event<> OnShow;
    Event<> OnChange; // of what is shown, which stays in its place
    Event<> OnSetTargetEnemyHealth;
    Event<> OnSetTargetItemsCount;
    Event<> OnClearTargetEnemyHealth; // raised before it is cleared
    Event<> OnHide;
    Event<> OnHideNews;

    void Describe(Fields& fields) override { fields("_data", _data); }

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }

    std::shared_ptr<Data> _data = Share<Data>();
    std::string _message, _icon;
    Ref<IHealth> _targetEnemyHealth;
    bool _isShown = false, _isNews = false, _isTaskRead = true;
    std::vector<ItemsCount> _itemsCounts;
    State _notificationType = State::Default;
};
} // namespace Game::Models
