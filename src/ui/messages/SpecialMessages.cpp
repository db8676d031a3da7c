#include "core/controllers/IController.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/LocalizationLanguageID.h"
#include "core/ids/ViewConfigID.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/animation/TimelineDirector.h"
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

void SpesialMessagesModel::Hint(const std::string& icon, const std::string& upperText, const std::string& bottomText)
{
    constexpr double readingTime = 5; // as long as the message is shown
    if (IsNew(upperText, bottomText, readingTime))
        RecivedItem(Share<RecivedItemMessageData>(icon, upperText, bottomText));
}

void SpesialMessagesModel::Refuse(const std::string& icon, const std::string& why, const std::string& remedy)
{
    constexpr double readingTime = 3.5; // then its card begins to fade, and gives way to the same one
    if (IsNew(why, remedy, readingTime))
        OnRefusal(Share<RecivedItemMessageData>(icon, why, remedy));
}

void SpesialMessagesModel::Refuse(const std::string& icon, LocalizationKeyID why, LocalizationKeyID remedy)
{
    const auto textOf = [](LocalizationKeyID key)
    { return key == LocalizationKeyID::None ? "" : Core::Model<LocalizationModel>()->GetString(key); };
    Refuse(icon, textOf(why), textOf(remedy));
}

bool SpesialMessagesModel::IsNew(const std::string& upperText, const std::string& bottomText, double readingTime)
{
    const std::string text = upperText + '\n' + bottomText;
    if (text == _latest && Time::UnscaledNow() < _endOfReading)
        return false;
    _latest = text;
    _endOfReading = Time::UnscaledNow() + readingTime;
    return true;
}
} // namespace Game::Models

namespace Game::Views
{
// A message that lasts as long as its timeline. It is placed below those that are already shown.
class SpecialMessageView : public ViewTimelineBase
{
public:
    void Awake() override { _top = GetComponent<RectTransform>()->AnchoredPosition(); }
    void OnEnable() override
    {
        constexpr float gap = 12;
        _row = 0;
        const auto others = SceneManager::Current().FindObjectsOfType<SpecialMessageView>();
        while (std::ranges::any_of(others, [&](const auto& other) { return other != this && other->_row == _row; }))
            ++_row;
        const float notice = IsNoticeBelowTask() ? _noticeHeight : 0;
        const float height = GetComponent<RectTransform>()->Size().y + gap;
        _place = _top - Vector2(0, notice + static_cast<float>(_row) * height);
        SetIsAboveWindow(false);
    }
    // Then it stands in the upper left corner of the screen, where it covers neither the window's items nor its title.
    void SetIsAboveWindow(bool isAboveWindow)
    {
        constexpr float margin = 12;
        const auto rect = GetComponent<RectTransform>();
        const float room = rect->ParentRect()->Size().x - rect->Size().x;
        rect->SetAnchoredPosition(isAboveWindow ? Vector2(margin - room / 2, -margin) : _place);
    }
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
    Ref<Image> _icon;
    Ref<Label> _upperText;
    Ref<Label> _bottomText;
    float _noticeHeight = 0;
    Vector2 _top{0, 0}, _place{0, 0};
    int _row = 0;
};
REGISTER_TYPE(SpecialMessageView)

class RecivedQuestItemMessageViewController : public ViewControllerBase<SpecialMessageView, RecivedItemMessageData>
{
protected:
    void Show() override
    {
        View()->SetIcon(Data()->Icon);
        const bool isTurkish = _localizationModel->LanguageIDCurrent() == LocalizationLanguageID::Turkish;
        View()->SetUpperText(Text::ToUpper(Data()->UpperText, isTurkish));
        View()->SetBottomText(Data()->BottomText);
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
        Listen(_viewsStateModel->OnOpenWindowsChanged, &SpesialMessagesController::PlaceRefusal);
        Listen(_viewsStateModel->OnOpenPopupsChanged, &SpesialMessagesController::PlaceRefusal);
    }

private:
    void ShowItem(const std::shared_ptr<RecivedItemMessageData>& data)
    {
        Show(ViewConfigID::RecivedQuestItemConfig, data);
    }
    void ShowRefusal(const std::shared_ptr<RecivedItemMessageData>& data)
    {
        if (_refusal)
            _refusal->Hide();
        _refusal = Show(ViewConfigID::RefusalConfig, data);
        PlaceRefusal();
    }
    void PlaceRefusal()
    {
        if (_refusal)
            _refusal->SetIsAboveWindow(_viewsStateModel->WindowOrPopupOpened());
    }
    Ref<Views::SpecialMessageView> Show(ViewConfigID id, const std::shared_ptr<RecivedItemMessageData>& data)
    {
        const auto view = _viewsSystem->Show<Views::SpecialMessageView>(id, data);
        if (!view)
            return {};
        view->OnHide.Add(this, &SpesialMessagesController::OnHide);
        view->GetComponent<TimelineDirector>()->SetUnscaled(id == ViewConfigID::RefusalConfig); // windows stop time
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
    Ref<Views::SpecialMessageView> _refusal; // the one that is shown
};
REGISTER_TYPE(SpesialMessagesController)
} // namespace Game::Controllers
