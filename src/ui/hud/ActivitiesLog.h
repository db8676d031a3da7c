#pragma once

#include "engine/math/Vectors.h"
#include "ui/views/ViewBase.h"

class Button;
class Image;
class Label;
class RectTransform;

// The log of activities that the player could choose: a button with a number, and a window with a list. Features can
// already offer entries, but nothing shows the log yet.
namespace Game
{
struct ActivityLogEnterenceData
{
    std::function<std::string()> Message; // in the player's language at the time of the call
    std::string Icon;
};

class IActivityLogEnterenceProducer
{
public:
    virtual ~IActivityLogEnterenceProducer() = default;
    virtual std::optional<ActivityLogEnterenceData> TryGetActivityLogEnterence() = 0;
};

// A feature with activities: dungeons, encounters, side quests.
class IActivityLogEnterencesModel
{
public:
    virtual ~IActivityLogEnterencesModel() = default;
    virtual std::vector<ActivityLogEnterenceData> GetActivitiesEnterences() = 0;
};

namespace Models
{
class ActivitiesLogButtonViewModel : public Component
{
public:
    bool IsShow() const { return _isShow; }
    int Counter() const { return _counter; }
    bool ShowCounter() const { return _counter > 1; }
    bool IsPulseAnimation() const { return _isPulseAnimation; }

    void SetShow(bool value);
    void Click();
    void SetCounter(int value); // a new number makes the button pulse until it is clicked
    void SetIsPulseAnimation(bool value);

    Event<> OnShowChanged;
    Event<> OnClick;
    Event<> OnCounterChanged;
    Event<> OnIsPulseAnimationChanged;

private:
    bool _isShow = true;
    int _counter = 0;
    bool _isPulseAnimation = false;
};

class ActivitiesLogViewModel : public Component
{
public:
    bool IsShow() const { return _isShow; }
    void Show() { SetShow(true); }
    void Hide() { SetShow(false); }
    void SetShow(bool value);
    void SwitchShow() { SetShow(!_isShow); }
    const std::string& NextUpdateIcon() const { return _nextUpdateIcon; }

    Event<> OnShowChanged;

    void Describe(Fields& fields) override { fields("nextUpdateIcon", _nextUpdateIcon); }

private:
    bool _isShow = false;
    std::string _nextUpdateIcon;
};
} // namespace Models

namespace Views
{
// A line of the window.
struct ViewData
{
    std::string icon;
    std::string description;
    Color textBackgroundColor;
    Color iconBackgroundColor;
    float iconScale = 1;
};

// The data of the window, and the way in which the window asks for it.
class ActivitiesViewData : public IDataViewController
{
public:
    const std::vector<ViewData>& ViewDatas() const { return _viewDatas; }
    void SetViewDatas(std::vector<ViewData> viewDatas);
    void Fetch() { OnFetchDataRequest(); }
    void CloseViewRequest() { OnCloseRequest(); }

    Event<> OnDataChanged;
    Event<> OnFetchDataRequest;
    Event<> OnCloseRequest;

private:
    std::vector<ViewData> _viewDatas;
};

class ActivitiesLogButtonView : public ViewBase
{
public:
    void SetCounter(std::string_view text);
    void ShowCounter(bool show);
    void SetPlayPulseAnimation(bool play);
    Event<> OnClick;

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    Ref<Label> _counter;
    Ref<GameObject> _counterHolder;
    Ref<Animator> _animator;
};

class ActivityLogEnterence : public Component
{
public:
    void Fill(const ViewData& data);
    void Describe(Fields& fields) override;

private:
    Ref<Label> _desciption;
    Ref<Image> _icon;
    Ref<Image> _textBackgroundImage;
    Ref<Image> _iconBackgroundImage;
};

class ActivitiesLogView : public ViewBase
{
public:
    void ShowContentAnimation(); // makes the content slide in from the side
    void SetEnterences(const std::vector<ViewData>& datas);
    Event<> OnCloseClick;

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    void PrepareEnoughViews(std::size_t count);

    std::vector<Ref<ActivityLogEnterence>> _activityLogEnterences; // at least one, which is copied for more
    Ref<RectTransform> _contentRectTransform;
    float _contentPositionShift = -2000;
};
} // namespace Views
} // namespace Game
