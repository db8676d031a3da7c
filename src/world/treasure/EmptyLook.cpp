#include "control/cursors/ThingCursor.h"
#include "control/player/PlayerEventHandler.h"
#include "core/ModelsSystem.h"
#include "engine/math/Math.h"
#include "engine/render/Renderer.h"
#include "items/world/LootObject.h"

namespace Game
{
// Shows another mesh while nothing is in a chest, so that nobody walks to it in vain.
class EmptyLook : public Component
{
public:
    void OnEnable() override
    {
        if (const auto loot = GetComponent<LootObject>())
            Listen(loot->OnClose, &EmptyLook::Refresh);
        StartRoutine(Watch());
    }
    void Describe(Fields& fields) override { fields("_mesh", _mesh); }

private:
    Routine Watch() // others may empty or fill it
    {
        for (;; co_await Seconds(1))
            if (IsInSight())
                Refresh();
    }
    bool IsInSight() const
    {
        constexpr float farthest = 45; // metres
        const auto player = Core::Model<Sundrift::PlayerEventHandler>();
        return player && Math::Distance(player->GetTransform().Position(), GetTransform().Position()) < farthest;
    }
    void Refresh()
    {
        const auto loot = GetComponent<LootObject>();
        const bool isEmpty = loot ? loot->IsUsedUp() : NeedsTime(GetGameObject());
        if (isEmpty != std::exchange(_isEmpty, isEmpty))
        {
            const auto renderer = GetComponent<MeshRenderer>();
            const Ref<Mesh> other = renderer->GetMesh();
            renderer->SetMesh(std::exchange(_mesh, other));
        }
    }

    Ref<Mesh> _mesh; // the one that isn't shown now
    bool _isEmpty = false;
};
REGISTER_TYPE(EmptyLook)
} // namespace Game
