#include "engine/render/Shown.h"
#include "engine/scene/Scene.h"
#include "world/objects/WorldObjectModel.h"

namespace Game
{
// Stands where the ship's hull does while the ship itself sails in a film. What the player has put on its deck isn't
// seen meanwhile: it would hang in the air.
class ThingsAboard : public Component
{
public:
    void OnEnable() override
    {
        for (const auto& thing : SceneManager::Current().FindObjectsOfType<WorldObjectModel>())
            if (IsOnDeck(GetTransform().InverseTransformPoint(thing->GetTransform().Position())))
                for (const auto& part : thing->GetGameObject().GetComponentsInChildren<Shown>())
                    if (part->IsEnabled())
                    {
                        part->SetEnabled(false);
                        _hidden.push_back(part);
                    }
    }
    void OnDisable() override
    {
        for (const Ref<Shown>& part : std::exchange(_hidden, {}))
            if (part)
                part->SetEnabled(true);
    }
    void Describe(Fields& fields) override { fields("deck", _deck); }

private:
    bool IsOnDeck(const Vector3& place) const
    {
        return place.y > _deck.y - 0.1f && std::abs(place.x) < _deck.x / 2 && std::abs(place.z) < _deck.z / 2;
    }

    Vector3 _deck; // its width, height above the keel, and length
    std::vector<Ref<Shown>> _hidden;
};
REGISTER_TYPE(ThingsAboard)
} // namespace Game
