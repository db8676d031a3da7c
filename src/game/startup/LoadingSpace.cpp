#include "core/ids/LocalizationKeyID.h"
#include "engine/Application.h"
#include "game/startup/LoadingScene.h"
#include "persistence/space/EnoughSpaceModel.h"
#include "ui/popups/NoSpacePopups.h"

// Messages about a device without room for saves, for the loading scene, where the core scene's views don't exist yet.
namespace Game
{
using Models::EnoughSpaceModel;
using Views::NoSpaceForSaveExitPopupView;
using Views::NoSpacePopupView;

// Shows the scene's exit popup when there is no room for saves.
class EnoughSpaceControllerLoadingScene : public Component
{
public:
    void OnEnable() override
    {
        Listen(_enoughSpaceModel->OnNotEnoughSpaceCritical, &EnoughSpaceControllerLoadingScene::ShowPopup);
    }
    void Describe(Fields& fields) override
    {
        fields("_enoughSpaceModel", _enoughSpaceModel);
        fields("_noSpaceForSaveExitPopupView", _noSpaceForSaveExitPopupView);
    }

private:
    void ShowPopup(float)
    {
        GameObject& popup = _noSpaceForSaveExitPopupView->GetGameObject();
        if (popup.IsActiveSelf())
            return;
        popup.SetActive(true);
        _enoughSpaceModel->ShowNotEnoughSpaceCriticalView();
    }

    Ref<EnoughSpaceModel> _enoughSpaceModel;
    Ref<NoSpaceForSaveExitPopupView> _noSpaceForSaveExitPopupView;
};
REGISTER_TYPE(EnoughSpaceControllerLoadingScene)

// The base of both popups: texts in the player's language, and a button.
class NoSpaceForSaveLoadingController : public Component
{
public:
    void OnEnable() override
    {
        Listen(_view->OnPress, &NoSpaceForSaveLoadingController::OnPress);
        _view->SetTextMessageText(_loadingModel->GetString(_message));
        _view->SetTextButtonText(_loadingModel->GetString(_button));
    }
    void Describe(Fields& fields) override
    {
        fields("View", _view);
        fields("LoadingModel", _loadingModel);
    }

protected:
    NoSpaceForSaveLoadingController(LocalizationKeyID message, LocalizationKeyID button)
        : _message(message),
          _button(button)
    {
    }
    virtual void OnPress() = 0;

    Ref<NoSpacePopupView> _view;
    Ref<Models::LoadingModel> _loadingModel;

private:
    LocalizationKeyID _message;
    LocalizationKeyID _button;
};

// The popup for a full device. Its button ends the game.
class NoSpaceForSaveLoadingExitPopupViewController : public NoSpaceForSaveLoadingController
{
public:
    NoSpaceForSaveLoadingExitPopupViewController()
        : NoSpaceForSaveLoadingController(
              LocalizationKeyID::NotEnoughStorageSpaceCriticalPopUp_Text, LocalizationKeyID::Close_Game_Button)
    {
    }
    void OnEnable() override
    {
        NoSpaceForSaveLoadingController::OnEnable();
        _view->StartCountdown();
    }

private:
    void OnPress() override { Application::Current().Quit(); }
};
REGISTER_TYPE(NoSpaceForSaveLoadingExitPopupViewController)

// The popup for a nearly full device. The running game has its own, so this one appears only if the scene enables it.
class NoSpaceForSaveLoadingPopupViewController : public NoSpaceForSaveLoadingController
{
public:
    NoSpaceForSaveLoadingPopupViewController()
        : NoSpaceForSaveLoadingController(
              LocalizationKeyID::NotEnoughStorageSpacePopUp_Text, LocalizationKeyID::ResetWarning_OkBtn)
    {
    }

private:
    void OnPress() override
    {
        _view->GetGameObject().SetActive(false);
        _loadingModel->ConfirmNoSpace();
    }
};
REGISTER_TYPE(NoSpaceForSaveLoadingPopupViewController)
} // namespace Game
