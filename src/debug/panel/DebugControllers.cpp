/*
 * Connects the debug button, the debug panel and the god mode sign to the models that hold their
 * state. A press raises OnSwitchVisible, the button's controller flips the flag in
 * DebugTimeInteractViewModel, and that model's change event makes DebugInteractController update
 * the panel. God mode takes a similar path from DebugTimeModel to GodModeViewController. Views and
 * controllers never call each other across these paths, they meet in the models.
 */
#include "core/EditorGameSettings.h"
#include "core/ids/ViewConfigID.h"
#include "core/Order.h"
#include "debug/panel/DebugTimeModel.h"
#include "debug/panel/DebugTimeView.h"
#include "engine/object/Injected.h"
#include "engine/scene/Template.h"
#include "ui/views/ViewControllerBase.h"
#include "ui/views/ViewEnableController.h"
#include "vitals/health/AliveHudController.h"

namespace Game
{
using Models::DebugTimeInteractViewModel;
using Models::DebugTimeModel;

namespace Models
{
REGISTER_TYPE(DebugTimeModel, Order::Model)
REGISTER_TYPE(DebugTimeInteractViewModel, Order::Model)
} // namespace Models

namespace Views
{
// Shows that the player can't be harmed.
class GodModeView : public ViewBase
{
};
REGISTER_TYPE(GodModeView)

// The button that opens the panel. It has room for one more developers' tool.
class DebugTimeInteractView : public ViewBase
{
public:
    Event<> OnSwitchVisible;
    void SwitchProjectView()
    {
        projectViewEnabled = !projectViewEnabled;
        Refresh();
    }
    void Start() override
    {
        // The two raises cancel out: a closed panel is opened by the first and closed again by the
        // second, so the flag ends as it began while its change event has fired twice.
        if (EditorGameSettings::Instance()->GodModeOnStart())
        {
            OnSwitchVisible();
            OnSwitchVisible();
        }
        // projectViewEnabled is a described field and can be true from the start, so the view is
        // brought in line with it here.
        Refresh();
    }
    void Describe(Fields& fields) override { fields("projectViewEnabled", projectViewEnabled); }
    static void Methods(MethodList& list)
    {
        ViewBase::Methods(list);
        list("SwitchVisible", &DebugTimeInteractView::OnSwitchVisible);
        list("SwitchProjectView", &DebugTimeInteractView::SwitchProjectView);
    }

private:
    void Refresh()
    {
        if (projectViewEnabled)
            instance =
                Instantiate(EditorGameSettings::Instance()->settings.DebugAssets()->ProjectView(), GetTransform());
        else if (instance)
            Destroy(std::exchange(instance, nullptr));
    }

    bool projectViewEnabled = false;
    Ref<GameObject> instance;
};
REGISTER_TYPE(DebugTimeInteractView)

class DebugTimeInteractViewController : public ViewControllerBase<DebugTimeInteractView>
{
protected:
    void Show() override { Listen(View()->OnSwitchVisible, &DebugTimeInteractViewController::OnSwitchVisible); }

private:
    void OnSwitchVisible()
    {
        if (_viewModel->IsCanVisibleDebug())
            _viewModel->HideDebug();
        else
            _viewModel->ShowDebug();
    }
    Injected<DebugTimeInteractViewModel> _viewModel;
};
REGISTER_TYPE(DebugTimeInteractViewController)
} // namespace Views

namespace Controllers
{
class DebugTimeButtonController
    : public AliveHudController<Views::DebugTimeInteractView, ViewConfigID::DebugTimeInteract>
{
};
REGISTER_TYPE(DebugTimeButtonController)

class DebugInteractController : public ViewEnableController<Views::DebugTimeView>
{
public:
    void Enable() override
    {
        Listen(_viewModel->OnChangeIsCanVisibleDebug, &DebugInteractController::UpdateViewVisible);
        // The event fires only on a change, so a flag that was set before this controller was
        // enabled has to be applied by hand.
        UpdateViewVisible();
    }
    void Disable() override { Hide(); }

protected:
    // The method has the same name as its return type, which hides the type inside the class. The
    // word enum is needed to name the type here.
    enum ViewConfigID ViewConfigID() const override { return ViewConfigID::DebugTime; }
    bool IsCanShow() const override { return _viewModel->IsCanVisibleDebug(); }

private:
    Injected<DebugTimeInteractViewModel> _viewModel;
};
REGISTER_TYPE(DebugInteractController)

class GodModeViewController : public Core::Controllers::Controller
{
public:
    void Enable() override { Listen(_debugTimeModel->OnChangeIsGodMode, &GodModeViewController::OnChange); }

private:
    void OnChange()
    {
        // _view is both the handle and the record that the sign is showing. Checking it along with
        // the flag prevents a second Show() or a Hide() without a view.
        if (_debugTimeModel->IsGodMode() && !_view)
            _view = _viewsSystem->Show(ViewConfigID::GodMode);
        else if (!_debugTimeModel->IsGodMode() && _view)
            _viewsSystem->Hide(std::exchange(_view, nullptr));
    }

    Ref<Views::IView> _view;
    Injected<DebugTimeModel> _debugTimeModel;
    Injected<Views::ViewsSystem> _viewsSystem;
};
REGISTER_TYPE(GodModeViewController)
} // namespace Controllers
} // namespace Game
