/*
 * Keeps the state of the activities log and draws its button and window. The view models store a
 * value and then raise an event, so listeners read the new state. The views only carry out what
 * they are told and report clicks through events. The two sides don't call each other here;
 * whoever listens to both has to connect them.
 */
#include "ui/hud/ActivitiesLog.h"

#include "core/Order.h"
#include "engine/animation/Animator.h"
#include "engine/scene/Template.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Game::Models
{
REGISTER_TYPE(ActivitiesLogButtonViewModel, Order::Model)
REGISTER_TYPE(ActivitiesLogViewModel, Order::Model)

void ActivitiesLogButtonViewModel::SetShow(bool value)
{
    _isShow = value;
    OnShowChanged();
}
void ActivitiesLogButtonViewModel::Click()
{
    // The pulse ends before OnClick is raised, so its listeners already find the button at rest.
    SetIsPulseAnimation(false);
    OnClick();
}
void ActivitiesLogButtonViewModel::SetCounter(int value)
{
    // The same number again raises no event and doesn't restart a pulse that a click has ended.
    // Going from 2 to 3 does both, with the pulse event first.
    if (std::exchange(_counter, value) == value)
        return;
    SetIsPulseAnimation(true);
    OnCounterChanged();
}
void ActivitiesLogButtonViewModel::SetIsPulseAnimation(bool value)
{
    _isPulseAnimation = value;
    OnIsPulseAnimationChanged();
}

void ActivitiesLogViewModel::SetShow(bool value)
{
    _isShow = value;
    OnShowChanged();
}
} // namespace Game::Models

namespace Game::Views
{
REGISTER_TYPE(ActivitiesLogButtonView)
REGISTER_TYPE(ActivityLogEnterence)
REGISTER_TYPE(ActivitiesLogView)

void ActivitiesViewData::SetViewDatas(std::vector<ViewData> viewDatas)
{
    _viewDatas = std::move(viewDatas);
    OnDataChanged();
}

void ActivitiesLogButtonView::SetCounter(std::string_view text)
{
    _counter->SetText(text);
}
void ActivitiesLogButtonView::ShowCounter(bool show)
{
    _counterHolder->SetActive(show);
}
void ActivitiesLogButtonView::SetPlayPulseAnimation(bool play)
{
    _animator->SetEnabled(play);
    // A disabled animator leaves the object at the size it had in mid-pulse, so the scale is set
    // back by hand.
    if (!play)
        _animator->GetTransform().SetLocalScale({1, 1, 1});
}
void ActivitiesLogButtonView::Describe(Fields& fields)
{
    fields("counter", _counter);
    fields("counterHolder", _counterHolder);
    fields("animator", _animator);
}
void ActivitiesLogButtonView::Methods(MethodList& list)
{
    ViewBase::Methods(list);
    list("Click", &ActivitiesLogButtonView::OnClick);
}

void ActivityLogEnterence::Fill(const ViewData& data)
{
    _desciption->SetText(data.description);
    _icon->SetSprite(data.icon);
    _icon->GetTransform().SetLocalScale(Vector3(data.iconScale));
    _textBackgroundImage->SetColor(data.textBackgroundColor);
    _iconBackgroundImage->SetColor(data.iconBackgroundColor);
}
void ActivityLogEnterence::Describe(Fields& fields)
{
    fields("desciption", _desciption);
    fields("icon", _icon);
    fields("textBackgroundImage", _textBackgroundImage);
    fields("iconBackgroundImage", _iconBackgroundImage);
}

void ActivitiesLogView::ShowContentAnimation()
{
    constexpr float seconds = 0.35f;
    Transform& content = _contentRectTransform->GetTransform();
    // The present place becomes the end of the slide, so the content must be at rest when this is
    // called.
    const Vector3 place = content.LocalPosition();
    Vector3 side = content.Position();
    // The shift is an x coordinate in world space, not a distance from the present place; height
    // and depth are kept.
    side.x = _contentPositionShift;
    content.SetPosition(side);
    // Unscaled, so the slide doesn't depend on the speed of game time.
    Tween::LocalMove(content, place, seconds).SetUnscaled();
}
void ActivitiesLogView::SetEnterences(const std::vector<ViewData>& datas)
{
    // Must come first: the loop runs over the views, and with too few of them the last entries
    // would be left out.
    PrepareEnoughViews(datas.size());
    for (std::size_t i = 0; i < _activityLogEnterences.size(); ++i)
    {
        // Surplus lines are hidden, not destroyed. With five lines and three entries, the last two
        // wait for a longer list.
        _activityLogEnterences[i]->GetGameObject().SetActive(i < datas.size());
        if (i < datas.size())
            _activityLogEnterences[i]->Fill(datas[i]);
    }
}
void ActivitiesLogView::PrepareEnoughViews(std::size_t count)
{
    // The first line serves as the template; at() throws if the list is empty. Copies go under the
    // same parent and stay in the list, which never shrinks here.
    GameObject& first = _activityLogEnterences.at(0)->GetGameObject();
    while (_activityLogEnterences.size() < count)
        _activityLogEnterences.push_back(
            Instantiate(first, first.GetTransform().Parent()).GetComponent<ActivityLogEnterence>());
}
void ActivitiesLogView::Describe(Fields& fields)
{
    fields("activityLogEnterences", _activityLogEnterences);
    fields("contentRectTransform", _contentRectTransform);
    fields("contentPositionShift", _contentPositionShift);
}
void ActivitiesLogView::Methods(MethodList& list)
{
    ViewBase::Methods(list);
    // The event itself is registered under this name, so a call of CloseClick goes straight to its
    // listeners.
    list("CloseClick", &ActivitiesLogView::OnCloseClick);
}
} // namespace Game::Views
