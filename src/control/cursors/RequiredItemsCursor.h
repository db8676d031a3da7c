#pragma once

#include "control/cursors/CursorViews.h"

class Animator;

namespace Game::Views
{
// An item that something needs, and how many of it are there: "3/5".
class RequiredItemView : public Component
{
public:
    void SetIcon(std::string_view sprite);
    void SetCountText(std::string_view text);
    void SetTextColor(const Color& color);
    void SetActiveAttentionIcon(bool isActive);
    void PlayPulseAnimation();
    void Describe(Fields& fields) override;

private:
    Ref<Image> icon;
    Ref<Label> countText;
    Ref<GameObject> AttentionIcon;
    Ref<Animator> _animator;
};

// The cursor of objects that take items when they are used. Its rows are shown among the messages.
class ItemsRelatedInteractableCursorView : public CursorViewExtended
{
public:
    const Ref<RequiredItemView>& Template() const { return requiredItemView; }
    const Ref<Transform>& ItemsContainer() const { return _itemsContainer; } // for the rows if there are no messages
    const Color& EnoughColor() const { return enoughColor; }
    const Color& NotEnoughColor() const { return notEnoughColor; }
    void Describe(Fields& fields) override;

private:
    Ref<RequiredItemView> requiredItemView;
    Ref<Transform> _itemsContainer;
    Color enoughColor;
    Color notEnoughColor;
};
} // namespace Game::Views
