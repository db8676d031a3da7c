#pragma once

#include "engine/math/Curve.h"
#include "engine/math/Vectors.h"
#include "ui/views/ViewBase.h"

class CanvasGroup;
class Image;
class Label;
class RectTransform;

namespace Game::Views
{
// The place for messages about the player's belongings. Other parts of the HUD put small views there, too.
class ResourceMessagesView : public ViewBase
{
public:
    const Ref<Transform>& ContainerContent() const { return _containerContent; }
    const Ref<Transform>& ContainerFloatings() const { return _containerFloatings; }
    // Puts the messages below the element, which is on the same canvas, or beside it where no room is left.
    void StandBelow(const RectTransform& element);
    void Describe(Fields& fields) override;

private:
    Ref<Transform> _containerContent;
    Ref<Transform> _containerFloatings;
};

// One of these messages: an icon, mostly with a count. Its animations decide how long it stays. Not every kind of
// message has all parts.
class ResourceMessageView : public ViewBase
{
public:
    void SetIcon(std::string_view sprite);
    void SetCountText(std::string_view text);
    void SetIsVisibleCount(bool isVisible);

    // Starts the message again from the beginning, as when it was created.
    void Restart();
    void PlayShow() { Play("Show"); }
    void PlayPulse() { Play("Pulse"); }
    void PlayShowBonus() { Play("ShowBonus"); }
    void PlayPulseBonus() { Play("PulseBonus"); }
    bool IsTransition() const;
    Event<Ref<ResourceMessageView>> OnEndHideAnimation;

    Vector3 PositionFloatingText() const; // where floating texts start

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    void Play(const char* trigger);
    void EndHideAnimation() { OnEndHideAnimation(this); }

    Ref<Image> _itemIconRenderer;
    Ref<Label> _valueText;
    Ref<GameObject> _valueObject;
    Ref<Transform> _floatingTextSpawn;
    Ref<Animator> _animator;
};

class MessageAppendResourceView : public ResourceMessageView
{
};
class MessageAttentionResourceView : public ResourceMessageView
{
};
class MessageCraftResourceView : public ResourceMessageView
{
};
class MessageDestroyResourceView : public ResourceMessageView
{
};
class MessageAppendCoinView : public ResourceMessageView
{
};
class MessageAppendBlueprintView : public ResourceMessageView
{
};

// A short text that drifts away and fades.
class MessagesFloatingTextView : public ViewBase
{
public:
    void SetText(std::string_view text);
    void SetAlpha(float alpha);
    void SetPosition(const Vector3& position);
    const Curve& MoveCurve() const { return _moveCurve; }
    const Curve& AlphaCurve() const { return _alphaCurve; }
    void Describe(Fields& fields) override;

private:
    Ref<CanvasGroup> _canvasGroup;
    Ref<Label> _text;
    Curve _moveCurve;
    Curve _alphaCurve;
};
} // namespace Game::Views
