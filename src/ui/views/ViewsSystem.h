#pragma once

#include "core/events/UniqueAction.h"
#include "engine/scene/Asset.h"
#include "ui/views/IView.h"
#include "ui/views/ViewsMapper.h"

#include <set>

namespace Game::Views
{
class LayersProvider;

// Opens and closes everything that is on the screen:
//     _view = _viewsSystem->Show<LoomView>(ViewConfigID::Loom);
//     _viewsSystem->Hide(_view);
// It creates the view from its template, or uses an old one again, puts it on its layer, and gives it the controller
// that the table names. Both are kept when the view is hidden.
class ViewsSystem : public Component
{
    Core::UniqueAction<ViewConfigID> _onBeginShow, _onEndShow, _onBeginHide, _onEndHide;

public:
    using Data = std::shared_ptr<IDataViewController>;

    // For components without injection. None until the core scene is there.
    static Ref<ViewsSystem> Instance();

    // Without data, a controller that is used again still has the data of its last showing. If the game has no class or
    // template for the view, the log says so once, and none is returned.
    Ref<IView> Show(ViewConfigID id, Data data = {});
    // Shows a view inside another one. IsShow and HideAll ignore such views.
    Ref<IView> Show(ViewConfigID id, Ref<Transform> container, Data data = {});
    template <class T>
    Ref<T> Show(ViewConfigID id, Data data = {})
    {
        return Cast<T>(Show(id, std::move(data)));
    }
    template <class T>
    Ref<T> Show(ViewConfigID id, Ref<Transform> container, Data data = {})
    {
        return Cast<T>(Show(id, std::move(container), std::move(data)));
    }

    // Reads the view's template now, so that its first showing doesn't hold up the game.
    void Prepare(ViewConfigID id) { FindSource(_viewsMapper->Item(id)); }

    // Ignores none, and views that are hiding or hidden. Throws std::out_of_range for a view that was never shown here.
    void Hide(Ref<IView> view);
    void HideAll();

    bool IsShow(ViewConfigID id) const;
    bool IsShown(const Ref<IView>& view) const; // and not hiding
    // The views that are shown on layers, by id.
    const std::map<ViewConfigID, std::vector<Ref<IView>>>& ActiveViews() const { return _activeViews; }
    // The table's entry for the last showing of the view. Throws std::out_of_range if it was never shown.
    const ViewConfigData& Config(const Ref<IView>& view) const;
    // The controller of the view, or none.
    Ref<IViewController> GetController(const Ref<IView>& view) const;
    void SetVisibleLayer(LayerID layer, bool isVisible);
    // Replaces the table of views from now on.
    void SetMapper(Ref<ViewsMapper> mapper) { _viewsMapper = mapper; }

    // For a view that disappears at once, OnEndHide comes before OnBeginHide.
    Core::IUniqueEvent<ViewConfigID>& OnBeginShow = _onBeginShow;
    Core::IUniqueEvent<ViewConfigID>& OnEndShow = _onEndShow;
    Core::IUniqueEvent<ViewConfigID>& OnBeginHide = _onBeginHide;
    Core::IUniqueEvent<ViewConfigID>& OnEndHide = _onEndHide;
    Event<> OnHideAll;

    void Awake() override;
    void Describe(Fields& fields) override;

private:
    struct Showing
    {
        ViewConfigData config;
        Ref<IViewController> controller;
        bool isShown = false; // and not hiding
    };

    template <class T>
    static Ref<T> Cast(const Ref<IView>& view)
    {
        return view ? Ref<T>(&dynamic_cast<T&>(*view), view.Identity()) : Ref<T>();
    }
    Ref<IView> Show(const ViewConfigData& config, const Ref<Transform>& container, bool isRegistered, const Data& data);
    const TypeInfo* FindClass(const ViewConfigData& config, std::string_view name);
    void ReportMissing(const ViewConfigData& config, const std::string& what);
    Ref<GameObject> FindSource(const ViewConfigData& config);
    Ref<IView> GetView(const ViewConfigData& config, const TypeInfo& type, const Ref<Transform>& container);
    Ref<IViewController> TakeController(const TypeInfo& type);
    void HideView(const Ref<IView>& view);
    void OnViewShown(Ref<IView> view);
    void OnViewHidden(Ref<IView> view);

    Ref<ViewsMapper> _viewsMapper;
    Ref<LayersProvider> _layersProvider;
    Ref<Transform> _defaultPool;
    Ref<Transform> _baseLayerPool;

    std::map<ViewConfigID, std::vector<Ref<IView>>> _activeViews;
    std::unordered_map<Ref<IView>, Showing, ByIdentity, ByIdentity> _showings; // the last of each view
    std::unordered_map<TypeId, std::vector<Ref<IView>>> _poolViews;
    std::unordered_map<TypeId, std::vector<Ref<IViewController>>> _poolControllers;
    std::set<ViewConfigID> _missing;
};

// The asset "SO_System_Views", which holds the system for objects that can't refer to its scene.
class ViewsSystemVariable : public Asset
{
public:
    Ref<ViewsSystem> Value;
};
} // namespace Game::Views
