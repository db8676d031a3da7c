#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// The player's present task: a line at the top of the screen. Each setter raises its event, even if nothing changes. A
// new message resets count and progress, so set those after it.
class TaskViewModel : public Component
{
public:
    bool IsShow() const { return _isShow; }
    const std::string& Message() const { return _message; } // in the player's language
    const std::string& Count() const { return _count; }
    bool ShowFill() const { return _showFill; } // whether there is a bar of progress
    float FillAmount() const { return _fillAmount; }
    const std::string& Icon() const { return _icon; } // empty: the usual icon

    void SetShow(bool value) { Set(_isShow, value, OnShowChanged); }
    void SetMessage(std::string message)
    {
        _count.clear();
        _fillAmount = 0;
        Set(_message, std::move(message), OnMessageChanged);
    }
    void SetCount(std::string countText) { Set(_count, std::move(countText), OnCountFieldChanged); }
    void SetShowFill(bool show) { Set(_showFill, show, OnShowFillChanged); }
    void SetFillAmount(float amount) { Set(_fillAmount, amount, OnFillAmountChanged); }
    void SetIcon(std::string icon) { Set(_icon, std::move(icon), OnIconChanged); }

    Event<> OnShowChanged;
    Event<> OnMessageChanged;
    Event<> OnCountFieldChanged;
    Event<> OnShowFillChanged;
    Event<> OnFillAmountChanged;
    Event<> OnIconChanged;

private:
    template <class T>
    static void Set(T& member, T value, const Event<>& changed)
    {
        member = std::move(value);
        changed();
    }

    bool _isShow = false;
    std::string _message;
    std::string _count;
    bool _showFill = false;
    float _fillAmount = 0;
    std::string _icon;
};
} // namespace Game::Models
