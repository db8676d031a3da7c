#include "core/controllers/IController.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/LocalizationLanguageID.h"
#include "core/ids/ViewConfigID.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "core/update/UpdateModels.h"
#include "engine/animation/TimelineDirector.h"
#include "engine/input/Input.h"
#include "engine/math/Math.h"
#include "engine/text/Utf8.h"
#include "engine/time/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/messages/SpesialMessagesModel.h"
#include "ui/messages/TopColumn.h"
#include "ui/views/state/ViewsStateModel.h"
#include "ui/views/ViewBase.h"
#include "ui/views/ViewControllerBase.h"
#include "ui/views/ViewsSystem.h"

namespace Game::Models
{
REGISTER_TYPE(SpesialMessagesModel, Order::Model)

namespace
{
// Whether a press begins or ends in this frame.
bool IsPressNow(bool isBegin)
{
    using enum WindowEvent::Kind;
    return std::ranges::any_of(
        Input::Current().Events(),
        [isBegin](const WindowEvent& event)
        {
            return (event.kind == KeyDown && !event.repeated) || event.kind == (isBegin ? MouseDown : MouseUp) ||
                   event.kind == (isBegin ? FingerDown : FingerUp);
        });
}

std::string TextOf(LocalizationKeyID key)
{
    return key == LocalizationKeyID::None ? "" : Core::Model<LocalizationModel>()->GetString(key);
}
} // namespace

void SpesialMessagesModel::Hint(
    const std::string& icon, const std::string& upperText, const std::string& bottomText, std::function<bool()> isOver)
{
    if (!IsNew(upperText, bottomText))
        return;
    const auto data = Share<RecivedItemMessageData>(icon, upperText, bottomText);
    data->IsOver = std::move(isOver);
    RecivedItem(data);
}

void SpesialMessagesModel::Refuse(const std::string& icon, const std::string& why, const std::string& remedy)
{
    Refuse(Share<RecivedItemMessageData>(icon, why, remedy));
}

void SpesialMessagesModel::RefuseAbout(
    LocalizationKeyID name, const std::string& icon, LocalizationKeyID why, LocalizationKeyID remedy)
{
    RefuseAbout(name, icon, TextOf(why), TextOf(remedy));
}

void SpesialMessagesModel::RefuseAbout(
    LocalizationKeyID name, const std::string& icon, const std::string& why, const std::string& remedy)
{
    const auto refusal = Share<RecivedItemMessageData>(icon, why, remedy);
    refusal->Thing = TextOf(name);
    refusal->IsOver = [this, now = Time::UnscaledNow()] { return _succeededAt > now; };
    Refuse(refusal);
    _endsWithSuccess = true;
}

void SpesialMessagesModel::Refuse(const std::shared_ptr<RecivedItemMessageData>& refusal)
{
    const bool isAnswer =
        Core::Model<ViewsStateModel>()->WindowOrPopupOpened() && (IsPressNow(true) || IsPressNow(false));
    if (!IsNew(refusal->Thing + refusal->UpperText, refusal->BottomText) && !isAnswer)
        return;
    constexpr double readable = 3.5; // seconds; then its card begins to fade, and gives way to the same one
    _endOfReading = Time::UnscaledNow() + readable;
    OnRefusal(refusal);
}

void SpesialMessagesModel::Refuse(const std::string& icon, LocalizationKeyID why, LocalizationKeyID remedy)
{
    Refuse(icon, TextOf(why), TextOf(remedy));
}

void SpesialMessagesModel::NoteSuccess()
{
    _succeededAt = Time::UnscaledNow();
    if (_endsWithSuccess)
        Forget();
}

bool SpesialMessagesModel::IsNew(const std::string& upperText, const std::string& bottomText)
{
    constexpr double readingTime = 5; // as long as the message is shown
    const std::string hint = upperText + '\n' + bottomText;
    if (hint == _hint && Time::UnscaledNow() < _endOfReading)
        return false;
    _hint = hint;
    _endsWithSuccess = false;
    _endOfReading = Time::UnscaledNow() + readingTime;
    return true;
}
} // namespace Game::Models

namespace Game::Views
{
// A message that lasts as long as its timeline. It is placed below those that are already shown, and moves up when they
// are gone.
class SpecialMessageView : public ViewTimelineBase
{
public:
    void Awake() override { _top = GetComponent<RectTransform>()->AnchoredPosition(); }
    void OnEnable() override
    {
        _row = 0;
        while (IsTaken(_row))
            ++_row;
        _height = static_cast<float>(_row);
        _isInCorner = false;
        _isOver = {};
        Update();
    }
    void Update() override
    {
        constexpr float gap = 12, rowsPerSecond = 4;
        if (_isOver && _isOver())
            return Hide();
        if (_row > 0 && !IsTaken(_row - 1))
            --_row;
        _height = Math::MoveTowards(_height, static_cast<float>(_row), rowsPerSecond * Time::UnscaledDeltaTime());
        if (_isInCorner && Core::Model<Models::ViewsStateModel>()->WindowOrPopupOpened())
            return;
        _isInCorner = false; // the player's health stands there
        const Ref<RectTransform> rect = GetComponent<RectTransform>();
        // As high as it can be otherwise: what the task is about is often straight ahead.
        const float top = _top.y - (IsNoticeBelowTask() ? _noticeHeight : 0);
        rect->SetAnchoredPosition({_top.x, top - _height * (rect->Size().y + gap)});
    }
    // In the upper left corner of the screen, where it covers neither the items of an open window nor its title, its
    // coins and the task.
    void StandInCorner()
    {
        constexpr float margin = 12;
        _isInCorner = true;
        const auto rect = GetComponent<RectTransform>();
        const float room = rect->ParentRect()->Size().x - rect->Size().x;
        rect->SetAnchoredPosition({margin - room / 2, -margin});
    }
    void SetEnd(std::function<bool()> isOver) { _isOver = std::move(isOver); }
    void SetIcon(std::string_view sprite) { _icon->SetSprite(sprite); }
    void SetUpperText(std::string_view text) { _upperText->SetText(text); }
    void SetBottomText(std::string_view text)
    {
        _bottomText->SetText(text);
        _bottomText->GetGameObject().SetActive(!text.empty());
    }
    void Describe(Fields& fields) override
    {
        fields("_icon", _icon);
        fields("_upperText", _upperText);
        fields("_bottomText", _bottomText);
        fields("_noticeHeight", _noticeHeight);
    }

private:
    bool IsTaken(int row)
    {
        const auto others = SceneManager::Current().FindObjectsOfType<SpecialMessageView>();
        return std::ranges::any_of(others, [&](const auto& other) { return other != this && other->_row == row; });
    }

    Ref<Image> _icon;
    Ref<Label> _upperText;
    Ref<Label> _bottomText;
    float _noticeHeight = 0;
    Vector2 _top{0, 0};
    int _row = 0;
    float _height = 0; // in rows
    bool _isInCorner = false;
    std::function<bool()> _isOver;
};
REGISTER_TYPE(SpecialMessageView)

class RecivedQuestItemMessageViewController : public ViewControllerBase<SpecialMessageView, RecivedItemMessageData>
{
protected:
    void Show() override
    {
        View()->SetIcon(Data()->Icon);
        const bool isTurkish = _localizationModel->LanguageIDCurrent() == LocalizationLanguageID::Turkish;
        const std::string &thing = Data()->Thing, &why = Data()->UpperText, &help = Data()->BottomText;
        View()->SetUpperText(Text::ToUpper(thing.empty() ? why : thing, isTurkish));
        View()->SetBottomText(thing.empty() ? help : help.empty() ? why : why + '\n' + help);
        View()->SetEnd(Data()->IsOver);
    }

private:
    Injected<Models::LocalizationModel> _localizationModel;
};
REGISTER_TYPE(RecivedQuestItemMessageViewController)
} // namespace Game::Views

namespace Game::Controllers
{
class SpesialMessagesController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        Listen(_messagesModel->OnRecivedItem, &SpesialMessagesController::ShowItem);
        Listen(_messagesModel->OnRefusal, &SpesialMessagesController::ShowRefusal);
        Listen(_gameUpdateModel->OnUpdate, &SpesialMessagesController::OnUpdate);
        Listen(_viewsStateModel->OnOpenWindowsChanged, &SpesialMessagesController::KeepUnread);
        Listen(_viewsStateModel->OnOpenPopupsChanged, &SpesialMessagesController::KeepUnread);
    }

private:
    void ShowItem(const std::shared_ptr<RecivedItemMessageData>& data)
    {
        Show(ViewConfigID::RecivedQuestItemConfig, data);
    }
    // A window covers the news. What nobody could read yet begins again when all windows are closed.
    void KeepUnread()
    {
        constexpr double readingTime = 2; // seconds
        const auto shown = _viewsSystem->ActiveViews().find(ViewConfigID::RecivedQuestItemConfig);
        if (shown == _viewsSystem->ActiveViews().end())
            return;
        const bool isCovered = _viewsStateModel->WindowOrPopupOpened();
        for (const Ref<Views::IView>& view : shown->second)
        {
            const auto life = dynamic_cast<Component&>(*view).GetComponent<TimelineDirector>();
            if (!isCovered && !life->IsPlaying())
                life->Play();
            if (!isCovered || !life->IsPlaying() || life->GetTime() >= readingTime)
                continue;
            life->Pause();
            life->SetTime(0);
        }
    }
    void ShowRefusal(const std::shared_ptr<RecivedItemMessageData>& data)
    {
        if (_refusal && _viewsSystem->IsShown(_refusal))
            _refusal->Hide();
        const Ref<Views::IView> view = Show(ViewConfigID::RefusalConfig, data);
        _isAboveWindow = _viewsStateModel->WindowOrPopupOpened();
        if (view && _isAboveWindow)
            dynamic_cast<Views::SpecialMessageView&>(*view).StandInCorner();
        _refusal = view;
        _refusedAt = Time::UnscaledNow();
    }
    // Above a window, a refusal goes with the next press that isn't refused: that may have done what was missing, or
    // be about something else.
    void OnUpdate()
    {
        constexpr double pause = 0.1; // seconds in which a press would be refused
        const double now = Time::UnscaledNow();
        if (Models::IsPressNow(true))
            _pressedAt = now;
        if (Models::IsPressNow(false))
            _releasedAt = now;
        if (!_refusal || !_viewsSystem->IsShown(_refusal) || _refusedAt >= _pressedAt || _releasedAt < _pressedAt ||
            now < _releasedAt + pause || !(_isAboveWindow || _viewsStateModel->WindowOrPopupOpened()))
            return;
        _refusal->Hide();
        _messagesModel->Forget();
    }
    Ref<Views::IView> Show(ViewConfigID id, const std::shared_ptr<RecivedItemMessageData>& data)
    {
        const Ref<Views::IView> view = _viewsSystem->Show(id, data);
        if (!view)
            return {};
        view->OnHide.Add(this, &SpesialMessagesController::OnHide);
        const auto life = dynamic_cast<Component&>(*view).GetComponent<TimelineDirector>();
        life->SetUnscaled(id == ViewConfigID::RefusalConfig); // some windows stop time
        return view;
    }
    void OnHide(Ref<Views::IView> view)
    {
        view->OnHide.Remove(this, &SpesialMessagesController::OnHide);
        if (view == _refusal)
            _refusal = nullptr; // the next news may use the same view
        _viewsSystem->Hide(view);
    }

    Injected<Models::SpesialMessagesModel> _messagesModel;
    Injected<Models::ViewsStateModel> _viewsStateModel;
    Injected<Views::ViewsSystem> _viewsSystem;
    Injected<Models::GameUpdateModel> _gameUpdateModel;
    Ref<Views::IView> _refusal; // the one that is shown
    bool _isAboveWindow = false;
    double _refusedAt = 0, _pressedAt = 0, _releasedAt = 0; // unscaled, as some windows stop time
};
REGISTER_TYPE(SpesialMessagesController)
} // namespace Game::Controllers
