/*
 * Copies the look of a felled tree into an object of its own, tips it over, lets it sink and
 * destroys it, while the original is left as it is. The tweens and the removal are all set up in
 * one call and timed by delays.
 */
#include "control/player/PlayerEventHandler.h"
#include "core/ModelsSystem.h"
#include "engine/math/Math.h"
#include "engine/render/Renderer.h"
#include "engine/tween/Tween.h"
#include "world/mineables/MineableObject.h"

namespace Game
{
// Shows how a felled tree tips over, away from the player, and sinks into the ground. The tree itself makes room for
// its stump at once; what falls is only its picture.
class TreeFall : public Component
{
public:
    void FallIfFelled();
    static void Methods(MethodList& list);
};
REGISTER_TYPE(TreeFall)

void TreeFall::FallIfFelled()
{
    if (GetComponent<Sundrift::MineableObject>()->Amount() > 0)
        return;
    static constexpr float fallSeconds = 1.3f, sinkSeconds = 1.2f, depth = 1.5f;
    const Transform& place = GetTransform();
    const Ref<MeshRenderer> look = GetComponent<MeshRenderer>();

    GameObject& tree = GameObject::Make("Falling tree");
    tree.GetTransform().SetPositionAndRotation(place.Position(), place.Rotation());
    // The copy has no parent, so the tree's world scale becomes its local scale.
    tree.GetTransform().SetLocalScale(place.LossyScale());
    MeshRenderer& picture = tree.AddComponent<MeshRenderer>();
    picture.SetMesh(look->GetMesh());
    picture.SetSharedMaterials(look->SharedMaterials());
    picture.SetColor(look->GetColor());

    const auto player = Core::ModelsSystem::Instance()->Get<Sundrift::PlayerEventHandler>();
    Vector3 away = place.Position() - player->GetTransform().Position();
    // Without the height difference the hinge stays level and the direction depends only on where
    // the player stands.
    away.y = 0;
    // The hinge lies across the direction of the fall: for away = (1, 0, 0) it is (0, 0, -1), and
    // turning about it tips the top towards +x. A player right at the trunk gives no direction, so
    // a fixed axis is used.
    const Vector3 hinge = glm::length(away) > 0.01f ? Math::Normalize(glm::cross(Math::Up, away)) : Vector3(1, 0, 0);
    Tween::WorldRotate(tree.GetTransform(), Math::AngleAxis(86, hinge) * place.Rotation(), fallSeconds)
        .SetEase(Ease::InCubic);
    Tween::WorldMove(tree.GetTransform(), place.Position() - Math::Up * depth, sinkSeconds)
        .SetEase(Ease::InQuad)
        .SetDelay(fallSeconds + 0.4f);
    // 1.3 + 0.4 + 1.2 = 2.9 seconds, just when the sinking ends.
    Destroy(tree, fallSeconds + 0.4f + sinkSeconds);
}

void TreeFall::Methods(MethodList& list)
{
    list("FallIfFelled", &TreeFall::FallIfFelled);
}
} // namespace Game
