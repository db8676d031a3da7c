#include "core/ids/LocalizationKeyID.h"
#include "engine/Application.h"
#include "game/startup/LoadingScene.h"
#include "persistence/space/EnoughSpaceModel.h"
#include "ui/popups/NoSpacePopups.h"

// A device without room for saves, as the loading scene tells it: the core scene and its views aren't there.
namespace Game
{
using Models::EnoughSpaceModel;
using Views::NoSpaceForSaveExitPopupView;
using Views::NoSpacePopupView;

// Shows the exit popup of the scene when there is no room.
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

// What both popups of the scene have in common: texts in the player's language, and a button.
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

// There is no room: the button ends the game.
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

// There is little room. The game warns once it runs, so this popup only shows where the scene has it switched on.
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
