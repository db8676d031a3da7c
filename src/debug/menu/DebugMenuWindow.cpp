/*
 * F7 shows or hides one window, and the window's controller keeps game time going while it is
 * open. Showing it starts a routine that waits one frame and then calls InGame if time has
 * stopped. Hiding it calls OutGame only if that routine really made the call, which _letsTimeRun
 * records, so the two calls stay paired.
 */
#include "core/ids/ViewConfigID.h"
#include "core/update/CoroutineModel.h"
#include "engine/input/Input.h"
#include "engine/time/Routine.h"
#include "ui/views/ViewBase.h"
#include "ui/views/ViewsSystem.h"
#include "ui/views/WindowViewControllerBase.h"
#include "world/time/GameTimeModel.h"

namespace Game::Views
{
// The window around the developers' menu.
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

// Keeps time running while it is open, unlike other windows.
class DebugMenuWindowViewController : public WindowViewControllerBase<DebugMenuWindowView>
{
protected:
    void Show() override
    {
        WindowViewControllerBase::Show();
        _coroutineModel->InitCoroutine(LetTimeRun());
    }
    void Hide() override
    {
        // Reading and clearing the flag in one step means that a second Hide, or a Hide before the
        // routine got this far, leaves the time model alone.
        if (std::exchange(_letsTimeRun, false))
            _gameTimeModel->OutGame(); // closing the window will call InGame
    }

private:
    Routine LetTimeRun()
    {
        co_await NextFrame(); // opening the window stops time first
        // The window may have been closed during the wait. Calling InGame then would leave a call
        // that no later Hide takes back.
        if (_gameTimeModel->IsInGame() || !_viewsSystem->IsShown(View()))
            co_return;
        _letsTimeRun = true;
        _gameTimeModel->InGame();
    }

    bool _letsTimeRun = false;
    Injected<Models::GameTimeModel> _gameTimeModel;
    Injected<Models::CoroutineModel> _coroutineModel;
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
