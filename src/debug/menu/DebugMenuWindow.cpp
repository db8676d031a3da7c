#include "core/ids/ViewConfigID.h"
#include "engine/input/Input.h"
#include "ui/views/ViewBase.h"
#include "ui/views/ViewsSystem.h"
#include "ui/views/WindowViewControllerBase.h"

namespace Game::Views
{
// Holds the developers' menu.
class DebugMenuWindowView : public ViewBase
{
public:
    static void Methods(MethodList& list)
    {
        ViewBase::Methods(list);
        list("Close", &DebugMenuWindowView::Close);
    }

private:
    void Close() { ViewsSystem::Instance()->Hide(Ref<DebugMenuWindowView>(*this)); }
};
REGISTER_TYPE(DebugMenuWindowView)

class DebugMenuWindowViewController : public WindowViewControllerBase<DebugMenuWindowView>
{
};
REGISTER_TYPE(DebugMenuWindowViewController)

// F7 opens and closes the menu.
class DebugMenuKey : public Component
{
public:
    void Update() override
    {
        const Ref<ViewsSystem> views = ViewsSystem::Instance();
        if (!Input::Current().IsPressed(Key::F7) || !views)
            return;
        if (views->IsShow(ViewConfigID::DebugMenuWindow))
            views->Hide(views->ActiveViews().at(ViewConfigID::DebugMenuWindow).front());
        else
            views->Show(ViewConfigID::DebugMenuWindow);
    }
};
REGISTER_TYPE(DebugMenuKey)
} // namespace Game::Views
