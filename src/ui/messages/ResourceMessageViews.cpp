#include "ui/messages/ResourceMessageViews.h"

#include "engine/animation/Animator.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "engine/ui/RectTransform.h"

namespace Game::Views
{
REGISTER_TYPE(ResourceMessagesView)
REGISTER_TYPE(MessageAppendResourceView)
REGISTER_TYPE(MessageAttentionResourceView)
REGISTER_TYPE(MessageCraftResourceView)
REGISTER_TYPE(MessageDestroyResourceView)
REGISTER_TYPE(MessageAppendCoinView)
REGISTER_TYPE(MessageAppendBlueprintView)
REGISTER_TYPE(MessagesFloatingTextView)

void ResourceMessagesView::StandBelow(const RectTransform& element)
{
    constexpr float gap = 12;
    RectTransform& content = *_containerContent->GetComponent<RectTransform>();
    const Vector2 size = element.Size();
    const float bottom = content.AnchoredPosition().y, start = -element.AnchoredPosition().y;
    float left = element.AnchoredPosition().x + gap;
    float top = start + size.y + (size.y > 0 ? gap : 0);
    const float messageHeight = content.GetComponent<GridLayoutGroup>()->WantedSize(1).min;
    if (GetComponent<RectTransform>()->Size().y - bottom - top < messageHeight)
    {
        left += size.x;
        top = start;
    }
    content.SetAnchoredPosition({left, bottom});
    content.SetSizeDelta({content.SizeDelta().x, -bottom - top});
}

void ResourceMessagesView::Describe(Fields& fields)
{
    fields("_containerContent", _containerContent);
    fields("_containerFloatings", _containerFloatings);
}

void ResourceMessageView::SetIcon(std::string_view sprite)
{
    _itemIconRenderer->SetSprite(sprite);
}
void ResourceMessageView::SetCountText(std::string_view text)
{
    _valueText->SetText(text);
}
void ResourceMessageView::SetIsVisibleCount(bool isVisible)
{
    _valueObject->SetActive(isVisible);
}

void ResourceMessageView::Restart()
{
    for (const char* const trigger : {"Show", "Pulse", "ShowBonus", "PulseBonus"})
        _animator->ResetTrigger(trigger);
    _animator->Play("Show");
}
void ResourceMessageView::Play(const char* trigger)
{
    _animator->SetTrigger(trigger);
}
bool ResourceMessageView::IsTransition() const
{
    return _animator->IsInTransition();
}

Vector3 ResourceMessageView::PositionFloatingText() const
{
    RectTransform::ForceUpdate(); // the view may have been created in this frame
    return _floatingTextSpawn->Position();
}

void ResourceMessageView::Describe(Fields& fields)
{
    fields("_itemIconRenderer", _itemIconRenderer);
    fields("_valueText", _valueText);
    fields("_valueObject", _valueObject);
    fields("_floatingTextSpawn", _floatingTextSpawn);
    fields("_animator", _animator);
}
void ResourceMessageView::Methods(MethodList& list)
{
    ViewBase::Methods(list);
    list("EndHideAnimation", &ResourceMessageView::EndHideAnimation);
}

void MessagesFloatingTextView::SetText(std::string_view text)
{
    _text->SetText(text);
}
void MessagesFloatingTextView::SetAlpha(float alpha)
{
    _canvasGroup->SetAlpha(alpha);
}
void MessagesFloatingTextView::SetPosition(const Vector3& position)
{
    GetTransform().SetPosition(position);
}
void MessagesFloatingTextView::Describe(Fields& fields)
{
    fields("_canvasGroup", _canvasGroup);
    fields("_text", _text);
    fields("_moveCurve", _moveCurve);
    fields("_alphaCurve", _alphaCurve);
}
} // namespace Game::Views
