#include "core/controllers/IController.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/ViewConfigID.h"
#include "core/update/CoroutineModel.h"
#include "engine/ui/Label.h"
#include "persistence/autosave/AutosaveModel.h"
#include "persistence/space/EnoughSpaceModel.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/views/ViewBase.h"
#include "ui/views/ViewControllerBase.h"
#include "ui/views/ViewsSystem.h"

namespace Game::Views
{
using namespace Models;

class AutoSaveInfoView : public ViewBase
{
public:
    void SetDescriptionText(std::string_view text) { _autoSaveDescription->SetText(text); }
    void SetColorText(const Color& color) { _autoSaveDescription->SetColor(color); }
    const Color& SuccessColor() const { return _successColor; }
    const Color& FailColor() const { return _failColor; }
    void Describe(Fields& fields) override
    {
        fields("_autoSaveDescription", _autoSaveDescription);
        fields("_successColor", _successColor);
        fields("_failColor", _failColor);
    }

private:
    Ref<Label> _autoSaveDescription;
    Color _successColor;
    Color _failColor;
};
REGISTER_TYPE(AutoSaveInfoView)

class AutoSaveInfoViewController : public ViewControllerBase<AutoSaveInfoView>
{
protected:
    void Show() override
    {
        const bool isFine = _enoughSpaceModel->HasEnoughSpace();
        View()->SetDescriptionText(_localizationModel->GetString(
            isFine ? LocalizationKeyID::Autosave_Success : LocalizationKeyID::Autosave_Fail));
        View()->SetColorText(isFine ? View()->SuccessColor() : View()->FailColor());
    }

private:
    Injected<EnoughSpaceModel> _enoughSpaceModel;
    Injected<LocalizationModel> _localizationModel;
};
REGISTER_TYPE(AutoSaveInfoViewController)

class SaveInfoView : public ViewBase
{
public:
    void SetDescriptionText(std::string_view text) { _saveDescription->SetText(text); }
    void Describe(Fields& fields) override { fields("_saveDescription", _saveDescription); }

private:
    Ref<Label> _saveDescription;
};
REGISTER_TYPE(SaveInfoView)

class SaveInfoViewController : public ViewControllerBase<SaveInfoView>
{
protected:
    void Show() override
    {
        View()->SetDescriptionText("Save time: " + _autosaveModel->LastSaveTime().ToString("h:mm:ss"));
    }

private:
    Injected<AutosaveModel> _autosaveModel;
};
REGISTER_TYPE(SaveInfoViewController)
} // namespace Game::Views

namespace Game::Controllers
{
using namespace Models;

// Shows a short note whenever the game was saved. Saves while the note is visible add no other.
class AutosaveInfoController : public Core::Controllers::Controller
{
public:
    void Enable() override { Listen(_autosaveModel->OnSave, &AutosaveInfoController::OnSave); }
    void Disable() override
    {
        _coroutineModel->BreakeCoroutine(_showSaveViewCoroutineId);
        HideNote();
    }

private:
    void OnSave()
    {
        if (!_view)
            _showSaveViewCoroutineId = _coroutineModel->InitCoroutine(ShowNote());
    }
    Routine ShowNote()
    {
        _view = _viewsSystem->Show(ViewConfigID::AutoSaveInfo);
        co_await RealSeconds(3);
        HideNote();
    }
    void HideNote() { _viewsSystem->Hide(std::exchange(_view, nullptr)); }

    Injected<AutosaveModel> _autosaveModel;
    Injected<Views::ViewsSystem> _viewsSystem;
    Injected<CoroutineModel> _coroutineModel;
    int _showSaveViewCoroutineId = -1;
    Ref<Views::IView> _view;
};
REGISTER_TYPE(AutosaveInfoController)

// Shows developers when the game was last saved.
class EnableSaveInfoViewController : public Core::Controllers::Controller
{
public:
    void Enable() override { Listen(_autosaveModel->OnSave, &EnableSaveInfoViewController::OnSave); }
    void Disable() override { _viewsSystem->Hide(std::exchange(_view, nullptr)); }

private:
    void OnSave()
    {
        _viewsSystem->Hide(std::exchange(_view, nullptr));
        _view = _viewsSystem->Show(ViewConfigID::SaveInfo);
    }

    Injected<Views::ViewsSystem> _viewsSystem;
    Injected<AutosaveModel> _autosaveModel;
    Ref<Views::IView> _view;
};
REGISTER_TYPE(EnableSaveInfoViewController)
} // namespace Game::Controllers
