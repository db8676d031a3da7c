#pragma once

#include "engine/scene/Component.h"
#include "ui/views/IView.h"

class Animator;

namespace Game::Views
{
// The usual view, which appears and disappears at once. Derived views add setters and events, and list the names by
// which their buttons raise the events:
//     class QuestionPopupView : public ViewBase
//     {
//     public:
//         void SetTextTitle(std::string_view text) { _titleText->SetText(text); }
//         Event<> OnApply;
//         static void Methods(MethodList& list) { ViewBase::Methods(list); list("ActionApply", &…::OnApply); }
//         …
class ViewBase : public Component, public IView
{
public:
    void Show() final { OnShow(this); }
    void Hide() final { OnHide(this); }
};

// A view that appears and disappears by the animator's triggers "Show" and "Hide". The clips call _Show and _Hide when
// they end. Without an animator it appears and disappears at once.
class ViewAnimateBase : public Component, public IView
{
public:
    void Show() final;
    void Hide() final;
    Ref<Animator> GetAnimator() const { return _animator; }

    void Awake() override;
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    void EndShow() { OnShow(this); }
    void EndHide() { OnHide(this); }

    Ref<Animator> _animator;
};

// A view whose timeline ends it by calling Hide.
class ViewTimelineBase : public Component, public IView
{
public:
    void Show() final { OnShow(this); }
    void Hide() final { OnHide(this); }
    static void Methods(MethodList& list);
};
} // namespace Game::Views
