#include "game/startup/Intro.h"

#include "core/ids/LocalizationKeyID.h"
#include "engine/input/Input.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/startup/LoadingScene.h"

namespace Game
{
REGISTER_TYPE(IntroLoadingModel)
REGISTER_TYPE_AS("IntroLoadingModel.Data", IntroLoadingModel::Data)
REGISTER_TYPE(IntroLoadingController)
REGISTER_TYPE(SkipView)
REGISTER_TYPE(SkipViewController)

void IntroLoadingModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("introPlayed", introPlayed);
}

void IntroLoadingModel::InitData()
{
    try
    {
        if (_storage.IsHasSave(*_data))
            _storage.Load(*_data);
    }
    catch (const std::exception&) // the storage has already logged it
    {
    }
}

void IntroLoadingModel::MarkAsPlayed()
{
    _data->introPlayed = true;
    try
    {
        _storage.Save(*_data);
    }
    catch (const std::exception&) // the game goes on, and the intro will be shown again next time
    {
    }
}

void IntroLoadingModel::Methods(MethodList& list)
{
    Component::Methods(list);
    list("MarkAsPlayed", &IntroLoadingModel::MarkAsPlayed);
}

void IntroLoadingController::OnEnable()
{
    _introModel->InitData();
    SceneManager::Current().Load(_introModel->IntroPlayed() ? _loadingSceneIndex : _introSceneIndex);
}

void IntroLoadingController::Describe(Fields& fields)
{
    fields("introModel", _introModel);
    fields("introSceneIndex", _introSceneIndex);
    fields("loadingSceneIndex", _loadingSceneIndex);
}

void SkipView::SetHint(std::string_view text, std::string_view key)
{
    _hint->SetText(text);
    _key->SetText(key);
}

void SkipView::SetFill(float share)
{
    _image->SetFillAmount(share);
}

void SkipView::SetTitleVisible(bool isVisible)
{
    _skipTitle->SetActive(isVisible);
}

void SkipView::Describe(Fields& fields)
{
    fields("image", _image);
    fields("skipTitle", _skipTitle);
    fields("hint", _hint);
    fields("key", _key);
}

void SkipViewController::OnEnable()
{
    Listen(_view->_OnPointerDown, &SkipViewController::Press);
    Listen(_view->_OnPointerUp, &SkipViewController::Release);
    _view->SetHint(
        _loadingModel->GetString(LocalizationKeyID::Text_HoldToSkip),
        _loadingModel->GetString(LocalizationKeyID::Key_Space));
    Reset();
}

void SkipViewController::Press()
{
    _isPressed = true;
    _view->SetTitleVisible(true);
}

void SkipViewController::Release()
{
    _isPressed = false;
    Reset();
}

void SkipViewController::Reset()
{
    _timer = 0;
    _isDone = false;
    _view->SetFill(0);
    _view->SetTitleVisible(false);
}

void SkipViewController::Update()
{
    const Input& input = Input::Current();
    const bool isKeyHeld = input.IsHeld(Key::Space) || input.IsHeld(Key::Enter) || input.IsHeld(Key::Escape);
    if (std::exchange(_isKeyHeld, isKeyHeld) != isKeyHeld)
        isKeyHeld ? Press() : Release();
    if (!_isPressed)
        return;
    _timer += Time::DeltaTime();
    _view->SetFill(_timer / _waitTime);
    if (_timer >= _waitTime && !std::exchange(_isDone, true))
        _onSkip();
}

void SkipViewController::Describe(Fields& fields)
{
    fields("view", _view);
    fields("loadingModel", _loadingModel);
    fields("waitTime", _waitTime);
    fields("onSkip", _onSkip);
}
} // namespace Game
