/*
 * Shows the cursor for stations and for objects that can be switched, and turns the player's input
 * into actions on them. WithSwitch adds the on and off display to a cursor view, and
 * StationCursorController joins such a view to the StationModel that it finds on the target. Using
 * a station opens its window, while the alternative action switches it; the model's change event
 * then updates the view and plays the sound. The aliases further down bind this one controller to
 * the window and sounds of each kind of station. Toggle objects have a simpler controller, where
 * use itself does the switching.
 */
#include "control/cursors/CursorViews.h"
#include "control/cursors/TargetCursorController.h"
#include "core/ids/AudioID.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/ViewConfigID.h"
#include "crafting/stations/StationModel.h"
#include "ui/audio/AudioSystem.h"
#include "ui/messages/SpesialMessagesModel.h"
#include "ui/views/ViewsSystem.h"
#include "world/interactables/IToggleInteractable.h"

REGISTER_TYPE(IToggleInteractable)

namespace Game::Views
{
// Adds a button that shows whether the station is working, and switches it.
template <class V>
class WithSwitch : public V
{
public:
    // Exactly one of the two objects is active after this call.
    void SetIsWorking(bool isWorking)
    {
        _on->SetActive(isWorking);
        _off->SetActive(!isWorking);
    }
    void SetHasSwitch(bool hasSwitch) { _switch->SetActive(hasSwitch); }
    // The wrapped view's fields come first; without that call they would be missing from the list.
    void Describe(Fields& fields) override
    {
        V::Describe(fields);
        fields("_switch", _switch);
        fields("_on", _on);
        fields("_off", _off);
    }
    // This hides the static Methods of V, so its entries have to be added here by an explicit
    // call.
    static void Methods(MethodList& list)
    {
        V::Methods(list);
        list("Interact", &CursorViewBase::Interact);
        list("InteractAlternative", &CursorViewBase::InteractAlternative);
    }

private:
    Ref<GameObject> _switch; // the button with all its parts
    Ref<GameObject> _on;
    Ref<GameObject> _off;
};

// A tap opens the window of the station that the player looks at.
template <class V, ViewConfigID Window, AudioID On, AudioID Off>
class StationCursorController : public UseCursorController<V>
{
protected:
    // The station must be found before the lines below use it, and the target is expected to have
    // one. The events only report later changes, so the present state is put into the view by
    // hand, without a sound.
    void Show() override
    {
        UseCursorController<V>::Show();
        _station = this->template Find<StationModel>();
        this->Listen(this->View()->OnInteractAlternative, &StationCursorController::Switch);
        this->Listen(_station->OnChangeWorking(), &StationCursorController::OnChangeWorking);
        this->View()->SetIsWorking(_station->IsWorking());
        ShowSwitch();
    }
    // Checked on each update because CanWork has no event of its own: its answer may change while
    // the station's working state stays the same.
    void OnUpdate() override
    {
        ShowSwitch();
        UseCursorController<V>::OnUpdate();
    }

private:
    // A working station keeps its switch even if it couldn't be started again, so that the player
    // can still turn it off.
    void ShowSwitch() { this->View()->SetHasSwitch(_station->IsWorking() || _station->CanWork()); }
    void Use() override { _viewsSystem->Show(Window); }
    void Switch() // the key does what the button offers
    {
        // The same condition as in ShowSwitch, because the action can also arrive while the button
        // is hidden; the player then gets the reason instead. View and sound aren't touched here,
        // as they follow from OnChangeWorking.
        if (_station->IsWorking() || _station->CanWork())
            _station->SetWorking(!_station->IsWorking());
        else
            _messagesModel->Refuse("campfire", LocalizationKeyID::Why_NoFuel, LocalizationKeyID::Why_NoFuel_Help);
    }
    // Runs for a change from whatever source, not just for the player's own switching.
    void OnChangeWorking()
    {
        this->View()->SetIsWorking(_station->IsWorking());
        _audioSystem->PlayOnce(_station->IsWorking() ? On : Off);
    }

    Injected<AudioSystem> _audioSystem;
    Injected<Models::SpesialMessagesModel> _messagesModel;
    Injected<ViewsSystem> _viewsSystem;
    Ref<StationModel> _station;
};

// These views are empty classes and not aliases, because aliases of the same template would be one
// type, and campfire, furnace and loom could not be registered apart.
class CampFireCursorView : public WithSwitch<CursorViewExtended>
{
};
class CampFireHealthCursorView : public WithSwitch<HealthCursorView>
{
};
class FurnaceCursorView : public WithSwitch<CursorViewExtended>
{
};
class FurnaceHealthCursorView : public WithSwitch<HealthCursorView>
{
};
class LoomCursorView : public WithSwitch<CursorViewExtended>
{
};
class LoomHealthCursorView : public WithSwitch<HealthCursorView>
{
};
REGISTER_TYPE(CampFireCursorView)
REGISTER_TYPE(CampFireHealthCursorView)
REGISTER_TYPE(FurnaceCursorView)
REGISTER_TYPE(FurnaceHealthCursorView)
REGISTER_TYPE(LoomCursorView)
REGISTER_TYPE(LoomHealthCursorView)

namespace
{
// Leaves only the view open, so the plain cursor and the one with health share window and sounds.
template <class V>
using OfCampFire = StationCursorController<V, ViewConfigID::CampFire, AudioID::TurnOnFire, AudioID::TurnOffFire>;
template <class V>
using OfFurnace = StationCursorController<V, ViewConfigID::Furnace, AudioID::TurnOnFire, AudioID::TurnOffFire>;
template <class V>
using OfLoom = StationCursorController<V, ViewConfigID::Loom, AudioID::TurnOnLoom, AudioID::TurnOffLoom>;

using CampFireCursorViewController = OfCampFire<CampFireCursorView>;
using CampFireHealthCursorViewController = WithHealth<OfCampFire<CampFireHealthCursorView>>;
using FurnaceCursorViewController = OfFurnace<FurnaceCursorView>;
using FurnaceHealthCursorViewController = WithHealth<OfFurnace<FurnaceHealthCursorView>>;
using LoomCursorViewController = OfLoom<LoomCursorView>;
using LoomHealthCursorViewController = WithHealth<OfLoom<LoomHealthCursorView>>;
// The aliases give each combination of template arguments a simple name to register.
REGISTER_TYPE(CampFireCursorViewController)
REGISTER_TYPE(CampFireHealthCursorViewController)
REGISTER_TYPE(FurnaceCursorViewController)
REGISTER_TYPE(FurnaceHealthCursorViewController)
REGISTER_TYPE(LoomCursorViewController)
REGISTER_TYPE(LoomHealthCursorViewController)
} // namespace

// The cursor of objects that can only be switched.
class ToggleInteractableCursorView : public WithSwitch<CursorViewExtended>
{
};
REGISTER_TYPE(ToggleInteractableCursorView)

class ToggleInteractableCursorViewController : public UseCursorController<ToggleInteractableCursorView>
{
    // Without a target the view keeps its state.
    void Show() override
    {
        UseCursorController::Show();
        if (const auto target = Find<IToggleInteractable>())
            View()->SetIsWorking(target->On());
    }
    // The target is looked up again at each use, and nothing happens if it is gone.
    void Use() override
    {
        const auto target = Find<IToggleInteractable>();
        if (!target)
            return;
        target->Interact();
        _audioSystem->PlayOnce(AudioID::TurnOnFire);
        // Asks the object for its state after the interaction instead of assuming that it flipped.
        View()->SetIsWorking(target->On());
    }

    Injected<AudioSystem> _audioSystem;
};
REGISTER_TYPE(ToggleInteractableCursorViewController)
} // namespace Game::Views
