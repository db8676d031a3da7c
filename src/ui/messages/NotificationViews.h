#pragma once

#include "ui/views/ViewBase.h"

namespace Game::Views
{
// A panel that is shown together with others in the notification container.
class INotification
{
public:
    virtual ~INotification() = default;
    virtual void PlayShowTop() = 0; // appears in front of another one
    virtual void PlayHideTop() = 0; // disappears from the front
    virtual void PlayShow() = 0;
    virtual void SetAsLast() = 0;  // in front
    virtual void SetAsFirst() = 0; // behind
};

// The base of these panels. Their templates are based on UiNotification, which brings the animations.
class NotificationView : public ViewBase, public INotification
{
public:
    void PlayShowTop() override;
    void PlayHideTop() override;
    void PlayShow() override;
    void SetAsLast() override;
    void SetAsFirst() override;
    void Describe(Fields& fields) override { fields("_animator", _animator); }

protected:
    void Play(const char* trigger);

    Ref<Animator> _animator;
};

class NotificationContainerView : public ViewBase
{
public:
    const Ref<Transform>& Container() const { return _container; }
    void Describe(Fields& fields) override { fields("_container", _container); }

private:
    Ref<Transform> _container;
};
} // namespace Game::Views
