#include "base/village/HouseBuilding.h"
#include "base/village/HouseViewAnimation.h"
#include "base/village/HouseViews.h"
#include "engine/physics/Mesh.h"
#include "engine/render/Renderer.h"

#include <glm/gtx/intersect.hpp>

namespace Game
{
// Puts a flame or smoke onto the faces of the house below which it is made, whatever that looks like at its level.
class Blaze : public Component
{
public:
    void Start() override
    {
        const Ref<HouseBuilding> house = GetGameObject().GetComponentInParent<HouseBuilding>();
        const Ref<DestroyableBuilding> level = house ? GetCurrentLevelDestroyableBuilding(*house) : nullptr;
        if (!level)
            return;
        const GameObject& look = *level->NormalView();
        std::vector<Ref<MeshRenderer>> parts{look.GetComponent<MeshRenderer>()};
        for (int i = 0; i < look.GetTransform().ChildCount(); ++i)
            if (const auto part = look.GetTransform().Child(i)->GetComponent<MeshRenderer>())
                parts.push_back(part);
        // Goes aside until there is something: a gate is open in its middle, a forge below its gable.
        for (const float up : {0.0f, 0.4f, 0.8f})
            for (const float aside : {0.0f, 0.15f, -0.15f, 0.3f, -0.3f, 0.45f, -0.45f})
                if (const auto face = FindFace(parts, _place + Vector3(aside, up, 0)))
                    return GetTransform().SetPosition(level->GetTransform().TransformPoint(*face));
    }
    void Describe(Fields& fields) override
    {
        fields("place", _place);
        fields("isOnTop", _isOnTop);
    }

private:
    // The first face that is seen there from above or from the front.
    std::optional<Vector3> FindFace(const std::vector<Ref<MeshRenderer>>& parts, const Vector3& place) const
    {
        const Bounds box = parts.front()->LocalBounds();
        const Vector3 direction = _isOnTop ? Vector3(0, -1, 0) : Vector3(0, 0, -1);
        const float away = glm::length(box.Size());
        const Vector3 start = box.center + box.extents * place - direction * away;
        float nearest = _isOnTop ? 2 * away : away; // a wall at the back doesn't count
        const float end = nearest;
        for (const Ref<MeshRenderer>& part : parts)
        {
            const Render::MeshData& mesh = part->GetMesh()->Data();
            const auto corner = [&](std::size_t i) { return mesh.positions[mesh.indices[i]]; };
            for (std::size_t i = 0; i + 2 < mesh.indices.size(); i += 3)
            {
                Vector2 ignored;
                float distance = 0;
                if (glm::intersectRayTriangle(
                        start, direction, corner(i), corner(i + 1), corner(i + 2), ignored, distance))
                    nearest = std::min(nearest, distance);
            }
        }
        if (nearest == end)
            return std::nullopt;
        return start + direction * (nearest - outside);
    }

    static constexpr float outside = 0.15f; // metres, so that the wall doesn't hide half of a flame

    Vector3 _place; // in the box around the house: -1..1 from left to right, bottom to top, back to front
    bool _isOnTop = false;
};
REGISTER_TYPE(Blaze)
} // namespace Game
