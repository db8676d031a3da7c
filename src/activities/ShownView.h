#pragma once

#include "ui/views/ViewsSystem.h"

namespace Game::Views
{
// A view that its owner opens and closes. Opening an open view does nothing, and so does closing a closed one.
class ShownView
{
public:
    explicit ShownView(ViewConfigID id) : _id(id) {}

    void Show(ViewsSystem& system, const Ref<Transform>& container = {})
    {
        if (!_view || !system.IsShown(_view))
            _view = container ? system.Show(_id, container) : system.Show(_id);
    }
    void Hide(ViewsSystem& system) { system.Hide(std::exchange(_view, nullptr)); }
    const Ref<IView>& View() const { return _view; }
    void SetShown(ViewsSystem& system, bool isShown) { isShown ? Show(system) : Hide(system); }

private:
    ViewConfigID _id;
    Ref<IView> _view;
};
} // namespace Game::Views
