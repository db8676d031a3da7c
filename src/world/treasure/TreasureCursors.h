#pragma once

#include "control/cursors/CursorViews.h"
#include "control/cursors/TargetCursorController.h"
#include "engine/object/Injected.h"
#include "ui/views/ViewsSystem.h"

namespace Game::Views
{
class OpenTreasureLootCursorView : public CursorViewExtended
{
};

// The cursor on an empty treasure: how long until it is filled again.
class TreasureLootTimerCursorView : public CursorViewExtended
{
public:
    void SetFillAmount(float waiting); // 1: just emptied
    void SetTimerText(std::string_view text);
    void Describe(Fields& fields) override;

private:
    Ref<Image> _amountImage;
    Ref<Label> _timerText;
};

// Opens the popup that shows what is in the chest.
template <ViewConfigID popup>
class OpenTreasureCursorController : public UseCursorController<OpenTreasureLootCursorView>
{
    void Use() override
    {
        if (!_viewsSystem->IsShow(popup))
            _viewsSystem->Show(popup);
    }

    Injected<ViewsSystem> _viewsSystem;
};
} // namespace Game::Views
