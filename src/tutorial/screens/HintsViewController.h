#pragma once

#include "core/update/UpdateModels.h"
#include "engine/object/Injected.h"
#include "engine/time/Time.h"
#include "ui/views/ViewControllerBase.h"
#include "ui/views/ViewsSystem.h"

namespace Game::Views
{
// Ignores taps within half a second after the last one, so that players don't skip hints they haven't read.
template <class V>
class HintsViewController : public ViewControllerBase<V>
{
protected:
    void Show() override
    {
        this->View()->GetTransform().SetAsLastSibling();
        this->Listen(this->View()->OnClick, &HintsViewController::OnClick);
        this->Listen(_gameUpdateModel->OnUpdate, &HintsViewController::OnUpdate);
        DisableClicks();
    }
    virtual void Advance() = 0;

    void DisableClicks() { _clickTimer = 0; }
    void OnClick()
    {
        if (_clickTimer >= clickDelay)
            Advance();
    }
    // Shows the next hint, or closes the view after the last one.
    template <class Model>
    void AdvanceHints(Model& model)
    {
        if (model.CanShowSteps())
            this->View()->SetActiveStep(model.ControlStep());
        model.NextStep();
        DisableClicks();
        if (model.IsControlStepsOver())
            _viewsSystem->Hide(this->View());
    }

    Injected<ViewsSystem> _viewsSystem;

private:
    static constexpr float clickDelay = 0.5f; // seconds

    void OnUpdate() { _clickTimer += Time::UnscaledDeltaTime(); }

    Injected<Models::GameUpdateModel> _gameUpdateModel;
    float _clickTimer = 0;
};
} // namespace Game::Views
