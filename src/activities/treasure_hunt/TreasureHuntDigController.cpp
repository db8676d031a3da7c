/*
 * Runs the digging part of a treasure hunt. BeginDig picks a random place and hole, or
 * RestorePlace takes up the saved ones, and Begin hands them to the model and starts Process.
 * Process watches the player's distance and switches between a marker that leads to the place and,
 * close to it, the dig points or a hint that a shovel is needed. Look highlights the aimed point,
 * and Dig handles each hole until the right one ends the hunt. _mode records which signs are due,
 * so they change only when the player crosses the border.
 */
#include "activities/HeldTool.h"
#include "activities/ShownView.h"
#include "activities/treasure_hunt/TreasureHuntModel.h"
#include "activities/treasure_hunt/TreasureHuntPlace.h"
#include "control/combat/FPManager.h"
#include "control/player/PlayerMovementModel.h"
#include "core/controllers/ProcessController.h"
#include "core/ids/ViewConfigID.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "ui/messages/ResourceMessageViews.h"
#include "vitals/death/PlayerDeathModel.h"
#include "world/markers/TokensModel.h"

namespace Game::Views
{
class TreasureHuntShovelIndicatorView : public ViewBase
{
};
REGISTER_TYPE(TreasureHuntShovelIndicatorView)
} // namespace Game::Views

namespace Game::Controllers
{
using namespace Models;

// Leads the player to the place on the map, and decides which hole holds the treasure. For scenes with such places.
class TreasureHuntDigController : public Core::Controllers::ProcessController
{
public:
    void Enable() override
    {
        using Self = TreasureHuntDigController;
        Listen(_treasureHuntModel->OnBeginDigMode, &Self::BeginDig);
        Listen(_treasureHuntModel->OnShowDigPlace, &Self::ShowPlaces);
        Listen(_treasureHuntModel->OnDiggingTimeOut, &Self::HideMode);
        Listen(_treasureHuntModel->OnTryDigPlace, &Self::Dig);
        Listen(_manager->onChangeEquipedItem, &Self::OnEquip);
        Listen(_manager->onPreEquipeWeapon, &Self::OnPreEquip);
        Listen(_player->RaycastData.OnChange, &Self::Look);
        Listen(_playerDeathModel->OnRevival, &Self::OnRevived);
        Listen(_playerDeathModel->OnRevivalPrelim, &Self::OnRevived);
        // RestorePlace can ask the model to start dig mode again, so BeginDig has to be listening
        // by now.
        if (IsDigging())
            RestorePlace();
        else
            HideMode();
        // The bottle button reads this flag: in a scene without places it is dimmed and can't be
        // opened.
        _treasureHuntModel->SetActive(PlacesCount() > 0);
    }
    void Disable() override
    {
        // Does not go through HideMode, which would set the place and hole to -1. The model keeps
        // them, so a later Enable can restore the hunt.
        SetProcessing(false);
        for (int i = 0; i < PlacesCount(); ++i)
            _placesProvider->Item(i)->Hide();
        HideSigns();
        _treasureHuntModel->SetActive(false);
    }

private:
    enum class DigMode
    {
        // Neither side is known yet, so the next Process counts as a change and sets up the signs,
        // wherever the player stands.
        notInited,
        outside,
        inside,
    };

    bool IsDigging() const { return _treasureHuntModel->State() == TreasureHuntState::digging; }
    // A scene may have no provider at all, which counts as no places.
    int PlacesCount() const { return _placesProvider ? _placesProvider->Count() : 0; }
    // Null when no place is chosen (-1) or the saved index is beyond the places of this scene.
    Ref<TreasureHuntPlace> CurrentPlace() const
    {
        const int index = _treasureHuntModel->CurrentPlace();
        return index >= 0 && index < PlacesCount() ? _placesProvider->Item(index) : nullptr;
    }

    void BeginDig()
    {
        if (PlacesCount() == 0)
            return;
        Random& random = Application::Current().GetRandom();
        // Both picks are used as indices, so Range must leave out its upper bound: with 4 places
        // it has to give 0 to 3.
        const int place = random.Range(0, PlacesCount());
        const int hole = random.Range(0, static_cast<int>(_placesProvider->Item(place)->DigPoints().size()));
        Begin(place, hole);
    }

    void RestorePlace()
    {
        if (PlacesCount() == 0)
            return;
        const Ref<TreasureHuntPlace> place = CurrentPlace();
        const int hole = _treasureHuntModel->CurrentHole();
        // The saved indices are checked against this scene before use, because Dig later indexes
        // the dig points with the hole unchecked.
        if (!place || hole < 0 || hole >= static_cast<int>(place->DigPoints().size()))
            return _treasureHuntModel->StartDigMode(); // the saved place is missing in this version of the island
        Begin(_treasureHuntModel->CurrentPlace(), hole);
    }

    void Begin(int place, int hole)
    {
        // Forgets the side the player was on, which belonged to the earlier place.
        _mode = DigMode::notInited;
        _treasureHuntModel->SetDiggingPlaces(place, hole);
        SetProcessing(true);
    }

    // At most one place is shown; an index of -1 hides them all.
    void ShowPlaces(int index)
    {
        for (int i = 0; i < PlacesCount(); ++i)
            if (i == index)
                _placesProvider->Item(i)->Show(_treasureHuntModel);
            else
                _placesProvider->Item(i)->Hide();
    }

    void HideMode()
    {
        // A scene without places leaves the model's choice untouched.
        if (PlacesCount() > 0)
            _treasureHuntModel->SetDiggingPlaces(-1, -1);
        SetProcessing(false);
        HideSigns();
    }

    void HideSigns()
    {
        _tokensModel->HideToken(kToken);
        _mode = DigMode::notInited;
        _shovelHint.Hide(*_viewsSystem);
    }

    void Process() override
    {
        constexpr float reach = 15; // metres
        const Ref<TreasureHuntPlace> place = CurrentPlace();
        if (!place)
            return;
        const Vector3& position = place->GetTransform().Position();
        // Compares squares, which saves a root: 9 and 12 metres off along two axes give 81 + 144 =
        // 225, which is 15 squared and still inside. Height counts too.
        const bool isInside = Math::SqrMagnitude(_player->GetTransform().Position() - position) <= reach * reach;
        const DigMode mode = isInside ? DigMode::inside : DigMode::outside;
        // Stores the new side and stops if it is the old one, so the signs below are not set again
        // at each call.
        if (std::exchange(_mode, mode) == mode)
            return;
        if (isInside)
            _tokensModel->HideToken(kToken);
        else
            ShowMarker();
        UpdateNearZone(IsShovelInHand());
    }

    void ShowMarker()
    {
        constexpr int looks = 6; // the marker with the red cross
        // Called on entering the outside and again on revival, so a marker that is still there
        // must not be added twice.
        if (const Ref<TreasureHuntPlace> place = CurrentPlace(); place && !_tokensModel->Find(kToken))
            _tokensModel->ShowToken(kToken, looks, place->GetTransform().Position());
    }

    bool IsShovelInHand() const
    {
        // The shovel counts only while the player moves on the ground and a hunt is in its digging
        // state.
        return _playerMovementModel->MovementID() == PlayerMovementID::Ground && IsDigging() &&
               HoldsUsableTool(*_hotBarModel, PlayerWeaponID::tool_shovel);
    }

    // Near the place, a player with a shovel in hand sees where to dig; others see that they need a shovel.
    void UpdateNearZone(bool hasShovel)
    {
        const bool isInside = _mode == DigMode::inside;
        // The first flag says that the player is near, the second that they can dig there. The
        // second is never true without the first.
        _treasureHuntModel->EntedNearZone(isInside, isInside && hasShovel);
        if (isInside && !hasShovel)
            ShowShovelHint();
        else
            _shovelHint.Hide(*_viewsSystem);
    }

    // The hint is placed inside the last of the open resource message views. If none is open, no
    // hint is shown.
    void ShowShovelHint()
    {
        const auto& views = _viewsSystem->ActiveViews();
        const auto messages = views.find(ViewConfigID::ResourceMessages);
        if (messages == views.end() || messages->second.empty())
            return;
        if (auto* const view = dynamic_cast<Views::ResourceMessagesView*>(messages->second.back().Get()))
            _shovelHint.Show(*_viewsSystem, view->ContainerContent());
    }

    // Goes by the item the manager now holds, so the dig points and the hint follow a change of
    // tool without the player crossing the border.
    void OnEquip(const Ref<GameObject>&)
    {
        const Ref<SavableItem>& item = _manager->ItemCurrent();
        if (IsDigging())
            UpdateNearZone(WeaponController::GetPlayerWeaponID(item) == PlayerWeaponID::tool_shovel);
    }
    void OnPreEquip(PlayerWeaponID id)
    {
        // Emptying the hands is handled before the change is made; other tools are left to
        // OnEquip.
        if (id == PlayerWeaponID::None && IsDigging())
            UpdateNearZone(false);
    }

    void Look()
    {
        const Ref<TreasureHuntPlace> place = IsDigging() ? CurrentPlace() : nullptr;
        if (!place || _mode != DigMode::inside)
            return;
        const Ref<Sundrift::RaycastData> look = _player->RaycastData.Value();
        const Ref<IWeaponInteractor> weapon = _player->GetGameObject().GetComponentInChildren<IWeaponInteractor>();
        // The order matters: the hit is read only once there is a look with an object, and the
        // weapon only after that.
        const bool isInReach = look && look->HitObject() && weapon->MeleeWeaponEquiped() &&
                               look->HitInfo().distance <= weapon->HitZoneLength();
        const Ref<TreasureHuntDiggingPlace> target =
            isInReach ? look->HitObject()->GetComponent<TreasureHuntDiggingPlace>() : nullptr;
        for (const Ref<TreasureHuntDiggingPlace>& point : place->DigPoints())
            point->SetAimed(point == target);
    }

    void Dig(int hole)
    {
        // A hole that was already dug is ignored, so it can't yield the treasure twice.
        if (!IsDigging() || _treasureHuntModel->IsHoleUsed(hole))
            return;
        if (!IsAnyHoleUsed())
            _treasureHuntModel->OnStartDigging();
        // Comes after the check above, so that this hole is not yet counted among the used ones.
        _treasureHuntModel->SetPlaceDigged(hole);
        // Shows the current place again now that the model has the new hole.
        ShowPlaces(_treasureHuntModel->CurrentPlace());
        // With the treasure in hole 2, digging hole 0 ends here and the hunt goes on; digging hole
        // 2 goes on to FindTreasure.
        if (hole != _treasureHuntModel->CurrentHole())
            return;
        CurrentPlace()->DigPoints()[static_cast<std::size_t>(hole)]->ShowTreasure();
        FindTreasure();
    }

    bool IsAnyHoleUsed() const
    {
        for (int i = 0; i < PlacesCount(); ++i)
            if (_treasureHuntModel->IsHoleUsed(i))
                return true;
        return false;
    }

    void FindTreasure()
    {
        // One reading of the clock serves the reward, the end of digging and the new wait, so they
        // agree on the moment.
        const DateTime now = _treasureHuntModel->Now();
        _treasureHuntModel->ReciveTreasure(now);
        _treasureHuntModel->DiggingTimeOut(now);
        _treasureHuntModel->CreateWaitAlarm(_treasureHuntModel->GetEndOfWaitDate(now) - now);
    }

    // Dying does not change _mode, so if the player is still on the same side, Process sees no
    // change and would not bring the signs back. In notInited there is nothing to restore, as
    // Process will set them up.
    void OnRevived()
    {
        if (_mode == DigMode::outside)
            ShowMarker();
        else if (_mode == DigMode::inside && !IsShovelInHand())
            ShowShovelHint();
    }

    static constexpr const char* kToken = "treasurePlace";
    Injected<TreasureHuntModel> _treasureHuntModel;
    Injected<TreasureHuntPlacesProvider, Again> _placesProvider;
    Injected<Sundrift::PlayerEventHandler> _player;
    Injected<Sundrift::FPManager> _manager;
    Injected<PlayerDeathModel> _playerDeathModel;
    Injected<PlayerMovementModel> _playerMovementModel;
    Injected<HotBarModel> _hotBarModel;
    Injected<TokensModel> _tokensModel;
    Injected<Views::ViewsSystem> _viewsSystem;
    Views::ShownView _shovelHint{ViewConfigID::TreasureShovel};
    DigMode _mode = DigMode::notInited;
};
REGISTER_TYPE(TreasureHuntDigController)
} // namespace Game::Controllers
