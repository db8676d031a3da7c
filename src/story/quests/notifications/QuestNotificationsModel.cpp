/*
 * Keeps what the HUD line shows and raises events for whoever draws it. The message, the target's
 * health and the count of items are set separately, and NotificationType works out on request
 * which extra applies. Only AreLastWordsRead is part of the described data.
 */
#include "story/quests/notifications/QuestNotificationsModel.h"

#include "core/IHealth.h"
#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(QuestNotificationsModel, Order::Model)
REGISTER_TYPE_AS("QuestNotificationsModel.Data", QuestNotificationsModel::Data)

void QuestNotificationsModel::Data::Describe(Fields& fields)
{
    Core::Storage::DataBase::Describe(fields);
    fields("AreLastWordsRead", AreLastWordsRead);
}

void QuestNotificationsModel::SetLastWordsRead()
{
    _data->AreLastWordsRead = true;
    _data->ChangeData();
}

QuestNotificationsModel::State QuestNotificationsModel::NotificationType() const
{
    // A missing or dead target counts as over, though the stored type stays TargetHealth until
    // another call changes it.
    const bool isOver =
        _notificationType == State::TargetHealth && (!_targetEnemyHealth || _targetEnemyHealth->IsDead());
    // The stored type isn't touched, so a count hidden by news is reported again after the next
    // Show that isn't news.
    return isOver || (_isNews && _notificationType == State::ItemsCount) ? State::Default : _notificationType;
}

void QuestNotificationsModel::Show(const std::string& message, const std::string& icon, bool isNews)
{
    _message = message;
    _icon = icon;
    _isNews = isNews;
    _isShown = true;
    OnShow();
    // The local copy is needed, because RemoveTargetEnemyHealth empties the member before it is
    // set again.
    if (const Ref<IHealth> health = _targetEnemyHealth; health && !health->IsDead())
    {
        RemoveTargetEnemyHealth(); // so that the view listens again
        SetTargetEnemyHealth(health);
    }
}

void QuestNotificationsModel::ChangeMessage(const std::string& message)
{
    // The exchange stores the new text and returns the old one, so an equal text raises nothing
    // and handlers already read the new one.
    if (std::exchange(_message, message) != message)
        OnChange();
}

void QuestNotificationsModel::SetTargetEnemyHealth(const Ref<IHealth>& health)
{
    _targetEnemyHealth = health;
    _notificationType = State::TargetHealth;
    OnSetTargetEnemyHealth();
}

void QuestNotificationsModel::RemoveTargetEnemyHealth()
{
    _notificationType = State::Default;
    // Handlers can still read the health here, but NotificationType already gives Default.
    OnClearTargetEnemyHealth();
    _targetEnemyHealth = nullptr;
}

void QuestNotificationsModel::SetTargetItemsCount(int have, int target)
{
    _haveItemsCount = have;
    _targetItemsCount = target;
    _notificationType = State::ItemsCount;
    OnSetTargetItemsCount();
}

void QuestNotificationsModel::Hide()
{
    _isShown = false;
    OnHide();
}
} // namespace Game::Models
