/*
 * Offers itself to TokensModel while it is enabled, and redirects a marker when the eye and the
 * marked place lie on different sides of the area's border.
 */
#include "world/markers/MarkerPassage.h"

#include "core/ModelsSystem.h"
#include "engine/scene/Transform.h"
#include "world/markers/TokensModel.h"

namespace Game
{
REGISTER_TYPE(MarkerPassage)

void MarkerPassage::OnEnable()
{
    Core::Model<Models::TokensModel>()->Passages.push_back(this);
}

void MarkerPassage::OnDisable()
{
    if (const auto tokens = Core::Model<Models::TokensModel>())
        std::erase(tokens->Passages, this);
}

bool MarkerPassage::IsInside(const Vector3& place) const
{
    const Vector3 away = glm::abs(place - GetTransform().Position());
    // The default size of 100 reaches 50 from the centre along each axis, the border included. The
    // box ignores the object's rotation.
    return glm::all(glm::lessThanEqual(away, _size / 2.0f));
}

Vector3 MarkerPassage::Lead(const Vector3& place, const Vector3& eye) const
{
    const bool isInside = IsInside(eye);
    // On the same side the marker can point straight at its place.
    if (IsInside(place) == isInside)
        return place;
    return (isInside ? _wayOut : _wayIn)->Position();
}

void MarkerPassage::Describe(Fields& fields)
{
    fields("size", _size);
    fields("wayIn", _wayIn);
    fields("wayOut", _wayOut);
}
} // namespace Game
