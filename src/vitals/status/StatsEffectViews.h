#pragma once

#include "engine/math/Vectors.h"
#include "ui/views/ViewBase.h"

class Animation;
class Image;
class Label;

namespace Game::Views
{
// A badge that flies up, such as "+10", and reports when its animation has ended.
class AddStatEffectView : public ViewBase
{
public:
    void SetIcon(std::string_view sprite);
    void SetText(std::string_view text);
    void SetColor(const Color& color); // of the icon and the text
    void SetOffset(const Vector3& offset);
    void SetAngle(float degrees);
    void PlayRandomly();
    void EndPlay() { OnEndPlay(*this); } // called by its animation
    Event<AddStatEffectView&> OnEndPlay;

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    Ref<Animation> _animation;
    Ref<Image> _icon;
    Ref<Label> _text;
};

// Shows what an item does to the player: a fan of badges, one for each statistic.
class AddStatsEffectView : public ViewBase
{
public:
    NAMED_ENUM_IN_CLASS(StatID, Health, Food, Water)
    struct StatInfo
    {
        StatID ID;
        int Count;
    };
    struct StatData
    {
        std::string Icon;
        ::Color Color;
        void Describe(Fields& fields);
    };

    void SetPosition(const Vector3& position);
    void StartEffect(const std::vector<StatInfo>& infos);
    void EndEffect(); // ends all badges at once
    Event<> OnEndAll; // the view itself never raises it
    const StatData& GetStatData(StatID id) const { return _statDatas.at(static_cast<std::size_t>(id)); }
    const std::vector<Ref<AddStatEffectView>>& AddStatEffectViews() const { return _views; }

    void Describe(Fields& fields) override;

private:
    void OnEndPlay(AddStatEffectView& view);

    std::vector<StatData> _statDatas; // indexed by StatID
    Ref<Transform> _container;
    float _angleBetween = 0; // degrees
    float _offsetXBetween = 0;
    float _offsetXRandom = 0;
    std::vector<Ref<AddStatEffectView>> _views;
};
} // namespace Game::Views
