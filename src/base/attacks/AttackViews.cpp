/*
 * Fills the on-screen panels of an attack and the icon that counts down to one. A shared base
 * controller refreshes a panel on every game update: it finds the defended building, writes the
 * enemies and the time, and slides the panel down when something else stands above it. The two
 * controllers derived from it supply only what differs, namely whose health is shown, how enemies
 * are counted and what may stand above. Health is redrawn by its own change event and not by the
 * update.
 */
#include "base/attacks/AttackViews.h"

#include "base/attacks/SkeletonSpawnManager.h"
#include "base/attacks/TimeDelayCard.h"
#include "base/attacks/VillageAttackModel.h"
#include "base/village/HouseBuilding.h"
#include "base/village/VillageBuildingModel.h"
#include "core/ids/ViewConfigID.h"
#include "core/IHealth.h"
#include "core/update/UpdateModels.h"
#include "creatures/states/Targets.h"
#include "engine/animation/Animator.h"
#include "engine/text/Format.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "ui/messages/NotificationContainerViewModel.h"
#include "ui/views/ViewControllerBase.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/status/PlayerStatusModels.h"
#include "world/time/GameTimeModel.h"

namespace Game::Views
{
using namespace Models;

REGISTER_TYPE(ObjectiveAttackProcessView)
REGISTER_TYPE(AttackWarningPopupView)

void ObjectiveAttackProcessView::SetShelterHPText(std::string_view text)
{
    _shelterHPText->SetText(text);
}
void ObjectiveAttackProcessView::SetTimeText(std::string_view text)
{
    _timeText->SetText(text);
}
void ObjectiveAttackProcessView::SetZombiesAliveText(std::string_view text)
{
    _zombiesAliveText->SetText(text);
}
void ObjectiveAttackProcessView::SetFillAmount(float amount)
{
    _fillImage->SetFillAmount(amount);
}
void ObjectiveAttackProcessView::SetSliderValue(float value)
{
    // The slider is optional; the labels, the image and the animator are used without a check and
    // must be assigned.
    if (_slider)
        _slider->SetValue(value);
}
void ObjectiveAttackProcessView::PlayMoveFirst()
{
    // The names passed to SetTrigger must match the triggers in the animator's own setup.
    _animator->SetTrigger("MoveFirst");
}
void ObjectiveAttackProcessView::PlayMoveSecond()
{
    _animator->SetTrigger("MoveSecond");
}
void ObjectiveAttackProcessView::PlayMoveThird()
{
    _animator->SetTrigger("MoveThird");
}
void ObjectiveAttackProcessView::PlayStay()
{
    _animator->SetTrigger("Stay");
}
void ObjectiveAttackProcessView::PlayShow()
{
    _animator->SetTrigger("Show");
}
void ObjectiveAttackProcessView::PlayHide()
{
    _animator->SetTrigger("Hide");
}
void ObjectiveAttackProcessView::Describe(Fields& fields)
{
    fields("_shelterHPText", _shelterHPText);
    fields("_timeText", _timeText);
    fields("_zombiesAliveText", _zombiesAliveText);
    fields("_slider", _slider);
    fields("_fillImage", _fillImage);
    fields("_animator", _animator);
}

namespace
{
// Hours and minutes until seven in the morning. The minutes run from 60 to 1.
std::string TimeUntilMorning(const GameTimeModel& clock)
{
    // The hours leave out the one that has begun, which the minutes cover. At 22:15 the result is
    // 30 - 22 = 8 and 60 - 15 = 45, so "08:45"; at 05:20 it is 6 - 5 = 1 and 40, so "01:40". On
    // the full hour the minutes read 60: 03:00 gives "03:60", which is four hours.
    const int hour = static_cast<int>(clock.EnviroHours());
    return Text::Format("{0:00}:{1:00}", (hour < 7 ? 6 : 30) - hour, 60 - static_cast<int>(clock.EnviroMinutes()));
}

class AttackPanelController : public ViewControllerBase<ObjectiveAttackProcessView>
{
protected:
    virtual Ref<IHealth> Defended() const = 0; // or none
    virtual std::string Enemies() const = 0;
    virtual std::size_t Above() const
    {
        return _notifications->IsHasCurrent();
    } // how many others stand above this panel

    void Show() override
    {
        View()->PlayShow();
        Listen(_gameUpdateModel->OnUpdate, &AttackPanelController::Refresh);
        // Forgets the building of an earlier showing, so that Refresh looks it up again and
        // listens to its health.
        HealthCurrent = nullptr;
        // The panel appears at its usual place, which is position 0. Refresh then moves it only if
        // something already stands above.
        _above = 0;
        // Puts "0 / 0" and an empty bar on the panel first, in case Refresh finds no building yet.
        ShowHealth();
        Refresh();
    }
    void Hide() override { View()->PlayHide(); }

private:
    void ShowHealth()
    {
        // Health below zero is shown as zero, and a missing building counts as zero of zero.
        const float health = HealthCurrent ? std::max(HealthCurrent->Health(), 0.0f) : 0;
        const float max = HealthCurrent ? HealthCurrent->HealthMax() : 0;
        // The check avoids a division by zero when there is no building or its maximum is 0.
        const float share = max > 0 ? health / max : 0;
        View()->SetFillAmount(share);
        View()->SetSliderValue(share);
        // Rounded up, so a building that still stands never reads 0. With 37.2 of 150, the text is
        // "38 / 150" and the bar is filled to 0.248.
        View()->SetShelterHPText(Text::Format("{0} / {1}", std::ceil(health), max));
    }
    void Refresh()
    {
        // Looks for the building on each update until one is found, then leaves the search alone
        // while the reference holds.
        if (!HealthCurrent) // the defended building may have been made anew
        {
            HealthCurrent = Defended();
            if (HealthCurrent)
            {
                Listen(HealthCurrent->OnChangeHealth, &AttackPanelController::ShowHealth);
                ShowHealth();
            }
        }
        View()->SetZombiesAliveText(Enemies());
        View()->SetTimeText(TimeUntilMorning(*_gameTimeModel));
        using V = ObjectiveAttackProcessView;
        // Indexed by the number of things above the panel, so Above must return 0, 1 or 2; an
        // override that can return more needs another entry here.
        static constexpr std::array moves{&V::PlayMoveFirst, &V::PlayMoveSecond, &V::PlayMoveThird};
        // The trigger is set only when the number changes, not on every update. If a notification
        // appears over a panel that already has one above it, the number goes from 1 to 2 and
        // PlayMoveThird runs once.
        if (const std::size_t above = Above(); std::exchange(_above, above) != above)
            (*View().*moves[above])();
    }

    Ref<IHealth> HealthCurrent;
    std::size_t _above = 0;
    Injected<GameUpdateModel> _gameUpdateModel;
    Injected<GameTimeModel> _gameTimeModel;
    Injected<NotificationContainerViewModel> _notifications;
};
} // namespace

// The panel for the attack that comes with an upgrade of the town hall.
class ShelterAttackModeViewController : public AttackPanelController
{
protected:
    Ref<IHealth> Defended() const override
    {
        // There may be no town hall at the moment; returning none makes Refresh ask again on the
        // next update.
        const Ref<HouseBuilding>& townhall = _villageBuildingModel->Townhall();
        return townhall ? townhall->GetGameObject().GetComponentInChildren<IHealth>() : nullptr;
    }
    std::string Enemies() const override
    {
        return Text::Format("{0} / {1}", _villageAttackModel->EnemiesLeft, _villageAttackModel->EnemiesTotal);
    }
    // The ship may be attacked in the same night.
    std::size_t Above() const override
    {
        // Only this panel gives way to the other. The other does not count this one, so the two
        // never push each other down.
        return AttackPanelController::Above() + _viewsSystem->IsShow(ViewConfigID::ObjectiveAttackProcess);
    }

private:
    Injected<ViewsSystem> _viewsSystem;
    Injected<VillageBuildingModel> _villageBuildingModel;
    Injected<VillageAttackModel> _villageAttackModel;
};
REGISTER_TYPE(ShelterAttackModeViewController)

// The panel for an attack by night.
class ObjectiveAttackProcessViewController : public AttackPanelController
{
protected:
    Ref<IHealth> Defended() const override
    {
        const Ref<Target>& shelter = _targetsModel->Shelter();
        return shelter ? shelter->GetGameObject().GetComponentInParent<IHealth>() : nullptr;
    }
    std::string Enemies() const override
    {
        const int total = _skeletonSpawnManager->TotalSessionEnemies();
        // Capped so that the number left can't fall below zero: with 7 killed of a total of 5, the
        // panel shows "0 / 5".
        const int killed = std::min(_skeletonSpawnManager->KilledEnemiesPerSession(), total);
        return Text::Format("{0} / {1}", total - killed, total);
    }

private:
    Injected<TargetsModel> _targetsModel;
    Injected<SkeletonSpawnManager, Again> _skeletonSpawnManager;
};
REGISTER_TYPE(ObjectiveAttackProcessViewController)

// An icon in the row of the player's status, with the time left until the attack.
class AttackDelayStatusView : public ViewBase
{
public:
    void SetTimeText(std::string_view text) { _timeText->SetText(text); }
    void Describe(Fields& fields) override { fields("_timeText", _timeText); }

private:
    Ref<Label> _timeText;
};
REGISTER_TYPE(AttackDelayStatusView)

class AttackDelayStatusViewController : public ViewControllerBase<AttackDelayStatusView>
{
protected:
    void Show() override
    {
        Listen(_gameUpdateModel->OnUpdate, &AttackDelayStatusViewController::Refresh);
        // Fills in the time at once, so the icon doesn't show an old text until the next update.
        Refresh();
    }

private:
    // The target time is read afresh on each update, so a postponed attack shows without any
    // further call.
    void Refresh() { View()->SetTimeText(TimeUntil(_attackDelayModel->TargetTime, *_gameTimeModel)); }

    Injected<GameUpdateModel> _gameUpdateModel;
    Injected<GameTimeModel> _gameTimeModel;
    Injected<AttackDelayStatusViewModel> _attackDelayModel;
};
REGISTER_TYPE(AttackDelayStatusViewController)
} // namespace Game::Views
