/*
 * Leads the player from a place in the world to the shelter's window or its upgrade table.
 * Entering the trigger hands the shelter to SheltersModel, and Update then shows or hides the buy
 * cursor. A click on that cursor, the Interact key and a nearby press end in OpenWindow. Leaving
 * the trigger, buying and disabling go through Leave, which takes back the cursor and its
 * listeners. The upgrade table has its own cursor controller, which calls ShelterUpgradeModel
 * instead.
 */
#include "base/shelter/SheltersModel.h"
#include "base/shelter/ShelterUpgradeModel.h"
#include "control/cursors/CursorViews.h"
#include "control/cursors/TargetCursorController.h"
#include "control/input/PlayerInput.h"
#include "control/input/PressDispatcher.h"
#include "core/ids/PlayerActions.h"
#include "core/ids/ViewConfigID.h"
#include "core/InputModel.h"
#include "core/ModelsSystem.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "ui/views/state/ViewsStateModel.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/health/PlayerHealthModel.h"

// The ways in which the player opens the window of a shelter.
namespace Game
{
namespace Views
{
// The cursor beside a shelter that can be bought.
class ShelterCursorBuyView : public ViewBase, public IPointerClickHandler, public Glidepad::ILetsFingersOut
{
public:
    Event<> OnDownPoint;
    // The view only passes the click on. ShelterDefaultViewController adds its listener when it
    // shows the cursor and removes it before hiding it.
    void OnPointerClick(PointerData&) override { OnDownPoint(); }
};
REGISTER_TYPE(ShelterCursorBuyView)

// The cursor on the table at which a shelter is upgraded.
class ShelterCursorUpgradeView : public CursorViewExtended
{
};
REGISTER_TYPE(ShelterCursorUpgradeView)

class ShelterCursorUpgradeViewController : public UseCursorController<ShelterCursorUpgradeView>
{
    void Use() override { _shelterUpgradeModel->InteractWithShelterUpgradeTable(); }

    Injected<Models::ShelterUpgradeModel> _shelterUpgradeModel;
};
REGISTER_TYPE(ShelterCursorUpgradeViewController)
} // namespace Views

// Offers the shelter while the player stands in its trigger, until it is bought. A door, a chest or another thing that
// the player looks at has its own cursor, and then the key is for that thing.
class ShelterDefaultViewController : public Component
{
public:
    void OnEnable() override
    {
        const auto provider = Core::Model<Models::ShelterModelsProvider>();
        _shelter = (*provider)[_shelterModelID];
        Listen(_shelter->OnBuy, &ShelterDefaultViewController::Leave);
        const auto presses = Core::Model<Models::PressDispatcher>();
        presses->IsNearbyMeant.Add(this, &ShelterDefaultViewController::IsMeant, this);
        Listen(presses->OnUseNearby, &ShelterDefaultViewController::OnPress);
    }
    // Without this the key's listener would stay in InputModel after the component is disabled.
    void OnDisable() override { Leave(); }
    void OnTriggerEnter(Collider& other) override
    {
        if (!IsPlayer(other))
            return;
        // The window works on the shelter that SheltersModel holds, so it is set before the cursor
        // can appear.
        Core::Model<Models::SheltersModel>()->SetShelter(_shelter);
        _isPlayerHere = true;
    }
    void Update() override
    {
        // This is asked at each update, as the key can be taken or freed while the player stays in
        // the trigger. Both calls return early if the cursor is already as it should be.
        if (_isPlayerHere)
            IsOffered() ? ShowCursor() : HideCursor();
    }
    void OnTriggerExit(Collider& other) override
    {
        if (IsPlayer(other))
            Leave();
    }
    void Describe(Fields& fields) override { fields("_shelterModelID", _shelterModelID); }

private:
    static bool IsPlayer(const Collider& collider)
    {
        return bool(collider.GetComponent<Sundrift::PlayerEventHandler>());
    }
    static Ref<Sundrift::PlayerEventHandler> Player() { return Core::Model<Sundrift::PlayerEventHandler>(); }
    static bool IsOffered() { return Player()->IsUseKeyFree && !Core::Model<Models::PlayerHealthModel>()->IsDead(); }
    // A press opens the window, too, if the player stands still, faces the shelter, and looks at nothing nearer.
    bool IsMeant()
    {
        const Transform& place = Player()->GetTransform();
        // Both directions lose their height, so only the turn to the side counts. A shelter 4
        // ahead and 3 to the side is at about 37 degrees and passes; one 3 ahead and 4 to the side
        // is at about 53 and doesn't.
        const Vector3 way = (GetTransform().Parent()->Position() - place.Position()) * Vector3(1, 0, 1);
        return ShelterCursorView && !Player()->RaycastData.Value() &&
               PlayerInput::Instance()->MoveInput() == Vector2(0, 0) &&
               Math::Angle(place.Forward() * Vector3(1, 0, 1), way) < largestAngle;
    }
    void OnPress()
    {
        // The conditions are tested again at the press itself, whatever answer IsMeant gave
        // before.
        if (IsMeant())
            OpenWindow();
    }
    void OnKey()
    {
        // The offer may have ended since the last update removed or kept the cursor, so the key
        // asks again.
        if (IsOffered())
            OpenWindow();
    }
    void OpenWindow()
    {
        const Ref<Views::ViewsSystem> views = Views::ViewsSystem::Instance();
        if (Core::Model<Models::ViewsStateModel>()->WindowOrPopupOpened())
            return;
        if (!views->IsShow(ViewConfigID::ShelterPopup))
            views->Show(ViewConfigID::ShelterPopup);
    }
    void ShowCursor()
    {
        // A set ShelterCursorView also means that both listeners are attached. Without this return
        // they would be added again at the next update.
        if (ShelterCursorView)
            return;
        ShelterCursorView =
            Views::ViewsSystem::Instance()->Show<Views::ShelterCursorBuyView>(ViewConfigID::ShelterCursorBuy);
        ShelterCursorView->OnDownPoint.Add(this, &ShelterDefaultViewController::OpenWindow);
        Core::Model<Models::InputModel>()->OnInput.AddListener(
            PlayerActions::Interact, this, &ShelterDefaultViewController::OnKey);
    }
    void HideCursor()
    {
        // The field is emptied first, so a second call, such as OnDisable after a purchase, finds
        // nothing to remove.
        const auto view = std::exchange(ShelterCursorView, nullptr);
        if (!view)
            return;
        view->OnDownPoint.Remove(this, &ShelterDefaultViewController::OpenWindow);
        Core::Model<Models::InputModel>()->OnInput.RemoveListener(
            PlayerActions::Interact, this, &ShelterDefaultViewController::OnKey);
        Views::ViewsSystem::Instance()->Hide(view);
    }
    void Leave()
    {
        _isPlayerHere = false;
        HideCursor();
    }

    static constexpr float largestAngle = 50; // degrees

    ShelterModelID _shelterModelID = ShelterModelID::Ship;
    Ref<Models::ShelterModel> _shelter;
    bool _isPlayerHere = false;
    Ref<Views::ShelterCursorBuyView> ShelterCursorView;
};
REGISTER_TYPE(ShelterDefaultViewController)
} // namespace Game
