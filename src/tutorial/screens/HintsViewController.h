#pragma once

#include "core/ids/LocalizationKeyID.h"
#include "core/update/UpdateModels.h"
#include "engine/object/Injected.h"
#include "engine/time/Time.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/views/ViewControllerBase.h"
#include "ui/views/ViewsSystem.h"

namespace Game::Views
{
// Takes a tap only half a second after the last one, so that nobody taps through hints that he hasn't read.
template <class V>
class HintsViewController : public ViewControllerBase<V>
{
protected:
    void Show() override
    {
        this->View()->GetTransform().SetAsLastSibling();
        this->Listen(_localizationModel->OnChangeLanguage, &HintsViewController::SetTexts);
        this->Listen(this->View()->OnClick, &HintsViewController::OnClick);
        this->Listen(_gameUpdateModel->OnUpdate, &HintsViewController::OnUpdate);
        DisableClicks();
        SetTexts();
    }
    virtual void SetTexts() = 0;
    virtual void Advance() = 0;
    std::string Text(LocalizationKeyID key) const { return _localizationModel->GetString(key); }

    void DisableClicks() { _clickTimer = 0; }
    void OnClick()
    {
        if (_clickTimer >= clickDelay)
            Advance();
    }
    // Shows what comes next; after the last hint the view goes.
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
    Injected<Models::LocalizationModel> _localizationModel;
    float _clickTimer = 0;
};
} // namespace Game::Views
