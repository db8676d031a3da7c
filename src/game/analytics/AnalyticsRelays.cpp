/*
 * Decides when two analytics facts are worth announcing: where the player is, and whether a boost
 * was active when the tutorial pickaxe was crafted. The controllers watch game state and call
 * their model, which merely raises an event for its listeners, so these two never touch the
 * analytics service. The loading component differs: it has no model between and sends its event
 * straight to the service.
 */
#include "game/analytics/AnalyticsRelays.h"

#include "control/scenes/PlayerScenesModel.h"
#include "core/controllers/IController.h"
#include "core/Order.h"
#include "core/update/UpdateModels.h"
#include "crafting/craft/CraftModel.h"
#include "engine/device/Analytics.h"
#include "engine/device/Services.h"
#include "engine/log/Log.h"
#include "engine/object/Injected.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "persistence/space/EnoughSpaceModel.h"
#include "services/analytics/AnalyticsModel.h"
#include "story/tutorial/TutorialModel.h"

namespace Game
{
namespace Models
{
REGISTER_TYPE(AnalyticsPlayerLocationModel, Order::Model)
REGISTER_TYPE(TutorialCraftBoostAnaliticsModel, Order::Model)
} // namespace Models

namespace Controllers
{
class AnalyticsPlayerLocationController : public Core::Controllers::Controller
{
public:
    void Enable() override { Listen(_gameUpdateModel->OnUpdate, &AnalyticsPlayerLocationController::OnUpdate); }

private:
    void OnUpdate()
    {
        // While a scene loads, the timer is left untouched, so an overdue report goes out on the
        // first update after loading. The comparison is strict: with an interval of 180, exactly
        // 180 seconds is still too early.
        if (_playerScenesModel->SceneLoading() || Time::Now() - lastSendEventTime <= _model->SendEventIntervalTime())
            return;
        lastSendEventTime = Time::Now();
        _model->SendEvent(_playerLocationModel->GetLocation().locationId);
    }

    // Starts at 0, so the first report also waits until Time::Now() exceeds the interval.
    double lastSendEventTime = 0;
    Injected<Models::AnalyticsPlayerLocationModel> _model;
    Injected<Models::PlayerLocationModel> _playerLocationModel;
    Injected<Models::GameUpdateModel> _gameUpdateModel;
    Injected<Models::PlayerScenesModel> _playerScenesModel;
};
REGISTER_TYPE(AnalyticsPlayerLocationController)

// Watches the tutorial step in which the player crafts the pickaxe.
class TutorialCraftBoostAnaliticsController : public Core::Controllers::Controller
{
public:
    void Enable() override { UpdateStep(); }

private:
    static constexpr int CraftTutorialStep = 5;
    static constexpr const char* TargetItemName = "tool_pickaxe_stone";

    void UpdateStep()
    {
        // Runs again on each step, so the old listeners are dropped first; otherwise they would
        // pile up and one craft would be reported several times. This also removes the craft
        // listener once step 5 is over.
        StopListening();
        Listen(_tutorialModel->OnNextStep, &TutorialCraftBoostAnaliticsController::UpdateStep);
        if (_tutorialModel->Step() == CraftTutorialStep)
            Listen(_craftModel->OnCraftedItem, &TutorialCraftBoostAnaliticsController::OnCrafted);
    }
    void OnCrafted(int itemId)
    {
        const Ref<const ItemData> target = _itemsDB->TryGetItem(TargetItemName);
        // Other items can be crafted during the step, so the id is compared with that of the
        // pickaxe. If the database lacks the item, nothing is reported.
        if (!target || target->Id != itemId)
            return;
        // Read inside the crafting event, since the boost state is only known for the present
        // moment.
        const bool craftBoostUsed = _craftModel->IsBoostNow();
        _model->SetItemCrafted(craftBoostUsed);
        Log::Info(std::string("craftBoostUsed: ") + (craftBoostUsed ? "True" : "False"));
    }

    Injected<Models::TutorialCraftBoostAnaliticsModel> _model;
    Injected<Models::TutorialModel> _tutorialModel;
    Injected<Models::CraftModel> _craftModel;
    Injected<Models::ItemsDB> _itemsDB;
};
REGISTER_TYPE(TutorialCraftBoostAnaliticsController)

// Reports a device without room for saves before the game starts, even if a developer has switched reports off.
class LoadingAnalyticsController : public Component
{
public:
    void OnEnable() override
    {
        Listen(enoughSpaceModel->OnShowNotEnoughSpaceCriticalView, &LoadingAnalyticsController::OnShowPopup);
    }
    void Describe(Fields& fields) override { fields("enoughSpaceModel", enoughSpaceModel); }

private:
    void OnShowPopup()
    {
        Services::Current().analyticsB->Custom(
            Models::AnalyticsModel::GetEventName(AnalyticEventID::NotEnoughStorageSpaceCritical));
    }
    Ref<Models::EnoughSpaceModel> enoughSpaceModel;
};
REGISTER_TYPE(LoadingAnalyticsController)
} // namespace Controllers
} // namespace Game
