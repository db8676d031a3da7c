#pragma once

#include "core/ids/Ids.h"
#include "engine/math/Vectors.h"
#include "engine/scene/GameObject.h"

class Animator;
class Image;
class Label;

namespace Game
{
class ItemData;
}

namespace Game::Views
{
int CountOwned(int itemId); // how many the player carries

// An item that something needs, and how many of it are there: "3/5".
class RequiredItemView : public Component
{
public:
    void SetIcon(std::string_view sprite);
    void SetCountText(std::string_view text);
    void SetTextColor(const Color& color);
    void SetActiveAttentionIcon(bool isActive);
    void Show(std::string_view sprite, std::string_view text, bool isEnough);
    void Count(const ItemData& item, int needed); // also while the player takes or drops some
    void Update() override;
    void PlayPulseAnimation();
    void Describe(Fields& fields) override;

private:
    Ref<Image> icon;
    Ref<Label> countText;
    Ref<GameObject> AttentionIcon;
    Ref<Animator> _animator;
    Color enoughColor;
    Color notEnoughColor;
    Ref<const ItemData> _item; // none for a row that counts nothing
    int _needed = 0, _owned = 0;
};

// A row for each item that a thing takes, and for what it waits for. They stand among the messages.
class RequiredItemRows
{
public:
    // Copies the row. Things that take nothing have none. The place is for a screen without messages.
    void Show(const GameObject& thing, const Ref<RequiredItemView>& row, const Ref<Transform>& place);
    void Hide();
    void Pulse() const;

private:
    RequiredItemView& Add();
    void Add(std::string_view icon, std::string count, LocalizationKeyID words, bool isEnough);

    Ref<RequiredItemView> _template;
    Ref<Transform> _place;
    std::vector<Ref<RequiredItemView>> _rows;
};
} // namespace Game::Views
