/*
 * Shows and hides views by their ids and keeps hidden views and their controllers for later use.
 * Show finds the classes, takes or makes the view and its controller, and enables the controller
 * before the view appears; Hide disables the controller first, and both go to the pools once the
 * view raises OnHide. _showings keeps the latest showing of a view even after it is hidden, while
 * _activeViews lists by id only the views shown on a layer.
 */
#include "ui/views/ViewsSystem.h"

#include "core/ids/LayerID.h"
#include "core/injection/InjectionSystem.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/log/Log.h"
#include "engine/scene/Template.h"
#include "ui/views/ViewTemplates.h"

namespace Game::Views
{
REGISTER_TYPE(ViewsSystem, Order::System)
REGISTER_TYPE(ViewsSystemVariable)

namespace
{
// Awake stores the system in this asset and Instance reads it from there, so Instance returns
// nothing before Awake has run.
ViewsSystemVariable& Holder()
{
    return Assets::Current().FindOrMake<ViewsSystemVariable>("SO_System_Views");
}

template <class Interface>
Component& PartOf(const Ref<Interface>& part)
{
    return dynamic_cast<Component&>(*part);
}
} // namespace

Ref<ViewsSystem> ViewsSystem::Instance()
{
    static Ref<ViewsSystem> instance;
    // Looked up again for as long as the reference is empty.
    if (!instance)
        instance = Holder().Value;
    return instance;
}

void ViewsSystem::Awake()
{
    Holder().Value = *this;
}

void ViewsSystem::Describe(Fields& fields)
{
    fields("_ViewsMapper", _viewsMapper);
    fields("_layersProvider", _layersProvider);
    fields("_defaultPool", _defaultPool);
    fields("_baseLayerPool", _baseLayerPool);
}

Ref<IView> ViewsSystem::Show(ViewConfigID id, Data data)
{
    const ViewConfigData config = _viewsMapper->Item(id);
    return Show(config, (*_layersProvider)[config.LayerID], true, data);
}

// A view shown in a container isn't entered in _activeViews. IsShow and HideAll therefore don't
// count it, and it has to be hidden through its reference.
Ref<IView> ViewsSystem::Show(ViewConfigID id, Ref<Transform> container, Data data)
{
    return Show(_viewsMapper->Item(id), container, false, data);
}

Ref<IView> ViewsSystem::Show(
    const ViewConfigData& config, const Ref<Transform>& container, bool isRegistered, const Data& data)
{
    // Both classes are looked up before a view is taken, so a failure leaves nothing to undo. An
    // empty controller name is no failure.
    const TypeInfo* const viewType = FindClass(config, config.View);
    const TypeInfo* const controllerType = config.Controller.empty() ? nullptr : FindClass(config, config.Controller);
    if (!viewType || (!config.Controller.empty() && !controllerType))
        return {};
    const Ref<IView> view = GetView(config, *viewType, container);
    if (!view)
        return {};

    // A view from the pool still has the entry of its last showing, which is replaced as a whole.
    Showing& showing = _showings[view];
    showing = {config, {}, true};
    if (isRegistered)
        _activeViews[config.ViewConfigID].push_back(view);
    if (controllerType)
    {
        const Ref<IViewController> controller = TakeController(*controllerType);
        showing.controller = controller;
        // Set must precede Enable, which fills the view. Data for a controller that takes none
        // throws std::bad_cast.
        if (data)
            dynamic_cast<IViewControllerData&>(*controller).Set(data);
        controller->Enable(view);
    }
    _onBeginShow.Invoke(config.ViewConfigID);
    // Subscribed before Show, because a ViewBase raises OnShow inside that call.
    view->OnShow.Add(this, &ViewsSystem::OnViewShown);
    view->Show();
    return view;
}

const TypeInfo* ViewsSystem::FindClass(const ViewConfigData& config, std::string_view name)
{
    const TypeInfo* const type = Types::Find(name);
    if (!type)
        ReportMissing(config, "there is no class " + std::string(name));
    return type;
}

void ViewsSystem::ReportMissing(const ViewConfigData& config, const std::string& what)
{
    // The insertion succeeds only once for an id, so a view that is requested repeatedly is logged
    // a single time.
    if (_missing.insert(config.ViewConfigID).second)
        Log::Error("The view " + std::string(NameOf(config.ViewConfigID)) + " isn't shown: " + what);
}

// Turns the exception for an absent template into a logged message and an empty result, so Show
// returns no view instead of throwing.
Ref<GameObject> ViewsSystem::FindSource(const ViewConfigData& config)
{
    try
    {
        return FindViewTemplate(config);
    }
    catch (const std::exception& error)
    {
        ReportMissing(config, error.what());
        return {};
    }
}

Ref<IView> ViewsSystem::GetView(const ViewConfigData& config, const TypeInfo& type, const Ref<Transform>& container)
{
    // The pool belongs to the view's class, not to the id, so ids with the same class reuse each
    // other's views.
    std::vector<Ref<IView>>& pool = _poolViews[type.key];
    while (!pool.empty())
    {
        const Ref<IView> view = pool.back();
        pool.pop_back();
        if (!view) // it was destroyed with the object that it was shown in
            continue;
        GameObject& object = PartOf(view).GetGameObject();
        object.GetTransform().SetParent(container, KeepWorld::No);
        object.SetActive(true);
        return view;
    }

    const Ref<GameObject> source = FindSource(config);
    if (!source)
        return {};
    if (!source->GetComponent(type))
        throw std::logic_error("the template " + ViewTemplateName(config) + " has no " + type.name);
    // Made inactive and activated only inside its container, after the class is known to be
    // present.
    GameObject& object = InstantiateInactive(source, container);
    const Ref<Object> made = object.GetComponent(type);
    object.SetActive(true);
    return Ref<IView>(&dynamic_cast<IView&>(*made), made.Identity());
}

Ref<IViewController> ViewsSystem::TakeController(const TypeInfo& type)
{
    std::vector<Ref<IViewController>>& pool = _poolControllers[type.key];
    if (!pool.empty())
    {
        const Ref<IViewController> controller = pool.back();
        pool.pop_back();
        return controller;
    }
    // A new controller becomes a component of this system's own object. It is injected once, here,
    // before its first Enable; those from the pool already are.
    Component& made = GetGameObject().AddInjectable(type);
    Core::Model<Core::InjectionSystem>()->Inject(made);
    return dynamic_cast<IViewController&>(made);
}

void ViewsSystem::OnViewShown(Ref<IView> view)
{
    view->OnShow.Remove(this, &ViewsSystem::OnViewShown);
    _onEndShow.Invoke(Config(view).ViewConfigID);
}

void ViewsSystem::Hide(Ref<IView> view)
{
    if (!view)
        return;
    // The id is taken from the latest showing. The view leaves the list before HideView runs, so
    // listeners called from there no longer find it through IsShow.
    const ViewConfigID id = Config(view).ViewConfigID;
    if (const auto active = _activeViews.find(id); active != _activeViews.end())
        std::erase(active->second, view);
    HideView(view);
}

void ViewsSystem::HideAll()
{
    // Iterates over a copy, because controllers and listeners may show or hide views meanwhile and
    // so change the lists.
    const auto active = _activeViews;
    for (const auto& [id, views] : active)
    {
        for (const Ref<IView>& view : views)
            if (view)
                HideView(view);
        // Removes only what is destroyed or hidden; a view that was newly shown during the loop
        // stays listed.
        std::erase_if(
            _activeViews[id], [this](const Ref<IView>& view) { return !view || !_showings.at(view).isShown; });
    }
    OnHideAll();
}

void ViewsSystem::HideView(const Ref<IView>& view)
{
    Showing& showing = _showings.at(view);
    if (!showing.isShown)
        return;
    // Cleared before anything else is called, so a second Hide from the controller or a listener,
    // or during a hiding animation, returns above.
    showing.isShown = false;
    // Kept aside, since the view may end its hiding inside Hide and be shown again under another
    // id.
    const ViewConfigID id = showing.config.ViewConfigID;
    if (showing.controller)
        showing.controller->Disable();
    view->OnShow.Remove(this, &ViewsSystem::OnViewShown); // it may be hidden before it has finished showing
    view->OnHide.Add(this, &ViewsSystem::OnViewHidden);
    view->Hide();
    _onBeginHide.Invoke(id);
}

void ViewsSystem::OnViewHidden(Ref<IView> view)
{
    view->OnHide.Remove(this, &ViewsSystem::OnViewHidden);
    Showing& showing = _showings.at(view);
    const ViewConfigData config = showing.config; // a copy, as a listener may show the pooled view again
    Component& component = PartOf(view);
    component.GetGameObject().SetActive(false);
    // SetActive comes first, so the view is already inactive when it moves to its pool's parent.
    component.GetTransform().SetParent(config.LayerID == LayerID::Base ? _baseLayerPool : _defaultPool, KeepWorld::No);
    _poolViews[Types::Of(component).key].push_back(view);
    // Taking the controller out of the entry keeps it from being pooled twice. View and controller
    // are both back in their pools before the event, so a listener can already use them again.
    if (const Ref<IViewController> controller = std::exchange(showing.controller, nullptr))
        _poolControllers[Types::Of(PartOf(controller)).key].push_back(controller);
    _onEndHide.Invoke(config.ViewConfigID);
}

bool ViewsSystem::IsShow(ViewConfigID id) const
{
    const auto active = _activeViews.find(id);
    return active != _activeViews.end() && !active->second.empty();
}

// Covers views in containers too, and turns false when hiding begins, even if the view is still
// fading out.
bool ViewsSystem::IsShown(const Ref<IView>& view) const
{
    const auto showing = _showings.find(view);
    return showing != _showings.end() && showing->second.isShown;
}

// Still answers for a hidden view, with the config of its last showing.
const ViewConfigData& ViewsSystem::Config(const Ref<IView>& view) const
{
    return _showings.at(view).config;
}

Ref<IViewController> ViewsSystem::GetController(const Ref<IView>& view) const
{
    const auto showing = _showings.find(view);
    return showing == _showings.end() ? Ref<IViewController>() : showing->second.controller;
}

void ViewsSystem::SetVisibleLayer(LayerID layer, bool isVisible)
{
    (*_layersProvider)[layer]->GetGameObject().SetActive(isVisible);
}
} // namespace Game::Views
