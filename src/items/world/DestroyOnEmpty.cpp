#include "engine/scene/Template.h"
#include "items/world/LootObject.h"

namespace Sundrift
{
// Destroys a container when it was emptied, and may leave another object in its place.
class DestroyOnEmpty : public Component
{
public:
    void OnEnable() override { Listen(_lootObject->OnClose, &DestroyOnEmpty::OnClose); }
    void Describe(Fields& fields) override
    {
        fields("_lootObject", _lootObject);
        fields("_prefabRef", _prefabRef);
    }

private:
    void OnClose()
    {
        if (!_lootObject->IsEmpty())
            return;
        const Transform& place = GetTransform();
        if (_prefabRef)
            Instantiate(_prefabRef, place.Position(), place.Rotation(), place.Parent());
        Destroy(GetGameObject());
    }

    Ref<Game::LootObject> _lootObject;
    Ref<GameObject> _prefabRef;
};
REGISTER_TYPE(DestroyOnEmpty)
} // namespace Sundrift
