/*
 * Swaps painted terrain trees for instances of prefabs, with random shifts, turns and sizes.
 * ReplaseObjects() looks up each tree's prototype in Data; Replace() places the instance, and the
 * painted tree is then erased. A second run therefore finds only trees that had no entry.
 */
#include "world/environment/TerrainProcessor.h"

#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "engine/scene/Template.h"

namespace Game
{
REGISTER_TYPE(TerrainProcessor)

namespace
{
Random& Chance()
{
    return Application::Current().GetRandom();
}
} // namespace

Vector3 TerrainProcessor::ReplasmentData::GetPositionOffsetRandom() const
{
    return Vector3(Chance().Range(0.0f, PositionRadiusRandom));
}

Quaternion TerrainProcessor::ReplasmentData::GetRotationOffsetRandom() const
{
    // x and y are drawn before the call, because the order in which arguments are evaluated isn't
    // fixed.
    const float x = Chance().Range(0.0f, RotationRandom.x), y = Chance().Range(0.0f, RotationRandom.y);
    return Math::FromEuler(x, y, Chance().Range(0.0f, RotationRandom.z));
}

Vector3 TerrainProcessor::ReplasmentData::GetScaleCoeficientRandom() const
{
    // One number for all three axes, so the proportions of the prefab are kept.
    return Vector3(Chance().Range(ScaleMin, ScaleMax));
}

void TerrainProcessor::ReplaseObjects()
{
    std::vector<TerrainTree>& trees = GetComponent<Terrain>()->Data()->trees;
    std::erase_if(
        trees,
        [this](const TerrainTree& tree)
        {
            // If two entries have the same ID, the first one counts.
            const auto found = std::ranges::find(Data, tree.prototype, &ReplasmentData::ID);
            if (found == Data.end())
                return false;
            Replace(tree, *found);
            return true;
        });
}

void TerrainProcessor::Replace(const TerrainTree& tree, const ReplasmentData& data) const
{
    const Ref<Terrain> terrain = GetComponent<Terrain>();
    const Vector3 offset = Math::Normalize(Chance().InsideUnitSphere()) * data.GetPositionOffsetRandom();
    // The painted position is a share of the terrain's size: 0.5 on a side of 1000 is 500.
    Vector3 position = GetTransform().Position() + tree.position * terrain->Data()->size + offset;
    // Has to follow the offset, since the ground may be higher or lower at the shifted place.
    position.y = GetTransform().Position().y + terrain->SampleHeight(position);
    const Quaternion rotation = data.Prefab->GetTransform().Rotation() * data.GetRotationOffsetRandom();
    Transform& placed = Instantiate(data.Prefab, position, rotation, data.Container).GetTransform();
    placed.SetLocalScale(placed.LocalScale() * data.GetScaleCoeficientRandom());
}

void TerrainProcessor::Clear()
{
    // Empties the painted trees only; placed instances and SaveData stay.
    GetComponent<Terrain>()->Data()->trees.clear();
}

void TerrainProcessor::Describe(Fields& fields)
{
    fields("_data", Data);
    fields("SaveData", SaveData);
}

void TerrainProcessor::Methods(MethodList& list)
{
    Component::Methods(list);
    list("ReplaseObjects", &TerrainProcessor::ReplaseObjects);
    list("Clear", &TerrainProcessor::Clear);
}

void TerrainProcessor::ReplasmentData::Describe(Fields& fields)
{
    fields("_id", ID);
    fields("_prefab", Prefab);
    fields("_container", Container);
    fields("_positionRadiusRandom", PositionRadiusRandom);
    fields("_rotationRandom", RotationRandom);
    fields("_scaleMin", ScaleMin);
    fields("_scaleMax", ScaleMax);
}
} // namespace Game
