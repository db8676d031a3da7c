#include "engine/Application.h"
#include "game/startup/LoadingScene.h"
#include "persistence/space/EnoughSpaceModel.h"
#include "ui/popups/NoSpacePopups.h"

// A device without room for saves, as the loading scene tells it: the core scene and its views aren't there.
namespace Game
{
using Models::EnoughSpaceModel;
using Views::NoSpaceForSaveExitPopupView;

// Shows the exit popup of the scene when there is no room.
class EnoughSpaceControllerLoadingScene : public Component
{
public:
    void OnEnable() override
    {
        _enoughSpaceModel->OnNotEnoughSpaceCritical.Add(this, &EnoughSpaceControllerLoadingScene::ShowPopup);
    }
    void OnDisable() override
    {
        _enoughSpaceModel.Remove(
            &EnoughSpaceModel::OnNotEnoughSpaceCritical, this, &EnoughSpaceControllerLoadingScene::ShowPopup);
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

// Fills that popup; its button ends the game.
class NoSpaceForSaveLoadingExitPopupViewController : public Component
{
public:
    void OnEnable() override
    {
        _view->OnPress.Add(this, &NoSpaceForSaveLoadingExitPopupViewController::Exit);
        _view->SetTextMessageText(_loadingModel->GetString(LocalizationKeyID::NotEnoughStorageSpaceCriticalPopUp_Text));
        _view->SetTextButtonText(_loadingModel->GetString(LocalizationKeyID::Close_Game_Button));
        _view->StartCountdown();
    }
    void OnDisable() override
    {
        _view.Remove(&NoSpaceForSaveExitPopupView::OnPress, this, &NoSpaceForSaveLoadingExitPopupViewController::Exit);
    }
    void Describe(Fields& fields) override
    {
        fields("View", _view);
        fields("LoadingModel", _loadingModel);
    }

private:
    void Exit() { Application::Current().Quit(); }

    Ref<NoSpaceForSaveExitPopupView> _view;
    Ref<Models::LoadingModel> _loadingModel;
};
REGISTER_TYPE(NoSpaceForSaveLoadingExitPopupViewController)
} // namespace Game
