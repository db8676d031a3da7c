#pragma once

#include "engine/math/Vectors.h"
#include "engine/object/Event.h"
#include "engine/object/Table.h"
#include "engine/scene/Component.h"

namespace Sundrift
{
class MineableObject;
}

NAMED_ENUM(ColorPreset, green, blue, darkGray, gray, spectra)

namespace Game::Models
{
// The hand that shows how to drag or tap something.
class DragItemViewModel : public Component
{
public:
    NAMED_ENUM_IN_CLASS(AnimationType, Drag, Click)

    bool IsShow() const { return _isShow; }
    void SetShow(bool isShown);
    Event<> OnShowChanged;

    AnimationType Animation() const { return _animation; }
    const Ref<Transform>& From() const { return _from; }
    const Ref<Transform>& To() const { return _to; }
    const Ref<Transform>& ClickPosition() const { return _clickPosition; }
    void SetDragData(Ref<Transform> from, Ref<Transform> to);
    void SetClickData(Ref<Transform> position);
    Event<> OnDataChanged;

private:
    bool _isShow = false;
    AnimationType _animation = AnimationType::Drag;
    Ref<Transform> _from, _to, _clickPosition;
};

// The colours of texts and icons, by their meaning.
class ColorsViewModel : public Component
{
public:
    Color GetColor(ColorPreset preset) const; // white if the preset has no colour
    void Describe(Fields& fields) override { fields("colorByColorPresetDictionary", _colors); }

private:
    Dictionary<ColorPreset, Color> _colors;
};

// Reports blows on resources to the code that tells the player which tool to take.
class HintsModel : public Component
{
public:
    // After a blow with a tool. None is ignored.
    void CheckHintIsNeeded(const Ref<Sundrift::MineableObject>& mineable);
    // After a blow that only did damage.
    void TryShowMinableToolHint(const Ref<GameObject>& object);

    Event<Ref<Sundrift::MineableObject>> OnCheckHintIsNeeded;
    Event<Ref<GameObject>> OnTryShowMinableToolHint;
};
} // namespace Game::Models
