/*
 * Opens the tomb window when the player uses the tomb cursor: the tomb is looked up at that moment
 * and handed to the window as its data. Without a tomb nothing opens.
 */
#include "control/cursors/CursorViews.h"
#include "control/cursors/TargetCursorController.h"
#include "core/ids/ViewConfigID.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/death/tomb/TombModel.h"
#include "vitals/death/tomb/TombPopupView.h"

namespace Game::Views
{
class TombCursorViewController : public UseCursorController<TombCursorView>
{
    void Use() override
    {
        if (const Ref<TombModel> tomb = Find<TombModel>())
            _viewsSystem->Show(ViewConfigID::TombPopup, Share<TombPopupData>(tomb));
    }

    Injected<ViewsSystem> _viewsSystem;
};
REGISTER_TYPE(TombCursorViewController)
} // namespace Game::Views
