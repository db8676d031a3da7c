/*
 * Stores what the pointing hand should show, looks up colours and passes on events about mining.
 * The setters change the state first and then raise an event without data, so listeners read the
 * new values through the getters.
 */
#include "ui/hud/HudModels.h"

#include "core/Order.h"
#include "engine/scene/Transform.h"

namespace Game::Models
{
REGISTER_TYPE(DragItemViewModel, Order::Model)
REGISTER_TYPE(ColorsViewModel, Order::Model)
REGISTER_TYPE(HintsModel, Order::Model)

void DragItemViewModel::SetShow(bool isShown)
{
    _isShow = isShown;
    OnShowChanged();
}

void DragItemViewModel::SetDragData(Ref<Transform> from, Ref<Transform> to)
{
    _from = from;
    _to = to;
    // Tells listeners which positions to read, as those of an earlier click stay stored.
    _animation = AnimationType::Drag;
    OnDataChanged();
}

void DragItemViewModel::SetClickData(Ref<Transform> position)
{
    _clickPosition = position;
    _animation = AnimationType::Click;
    OnDataChanged();
}

Color ColorsViewModel::GetColor(ColorPreset preset) const
{
    const Color* const color = _colors.Find(preset);
    // A preset missing from the table gives opaque white instead of an error.
    return color ? *color : Color(1, 1, 1, 1);
}

void HintsModel::CheckHintIsNeeded(const Ref<Sundrift::MineableObject>& mineable)
{
    // Drops none here, so this call never sends listeners an empty reference.
    if (mineable)
        OnCheckHintIsNeeded(mineable);
}

void HintsModel::TryShowMinableToolHint(const Ref<GameObject>& object)
{
    if (object)
        OnTryShowMinableToolHint(object);
}
} // namespace Game::Models
