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
    int TargetItemsCount() const { return _targetItemsCount; }
    int HaveItemsCount() const { return _haveItemsCount; }
    State NotificationType() const;

    // News replace the current task for a while, and don't show its count of items.
    void Show(const std::string& message, const std::string& icon, bool isNews = false);
    void ChangeMessage(const std::string& message); // of what is shown
    void SetTargetEnemyHealth(const Ref<IHealth>& health);
    void RemoveTargetEnemyHealth();
    void SetTargetItemsCount(int have, int target);
    void SetDefaultState() { _notificationType = State::Default; }
    void Hide();

    Event<> OnShow;
    Event<> OnChange; // of the message
    Event<> OnSetTargetEnemyHealth;
    Event<> OnSetTargetItemsCount;
    Event<> OnClearTargetEnemyHealth; // raised before it is cleared
    Event<> OnHide;

    void Describe(Fields& fields) override { fields("_data", _data); }

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }

    std::shared_ptr<Data> _data = Share<Data>();
    std::string _message, _icon;
    Ref<IHealth> _targetEnemyHealth;
    bool _isShown = false, _isNews = false;
    int _targetItemsCount = 0, _haveItemsCount = 0;
    State _notificationType = State::Default;
};
} // namespace Game::Models
