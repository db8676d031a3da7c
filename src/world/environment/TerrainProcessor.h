#pragma once

#include "engine/physics/Terrain.h"
#include "engine/scene/GameObject.h"

namespace Game
{
// Replaces the trees painted on its object's terrain by real objects. For designers; never called during play.
class TerrainProcessor : public Component
{
public:
    struct ReplasmentData
    {
        int ID = 0; // of the painted tree
        Ref<GameObject> Prefab;
        Ref<Transform> Container;
        float PositionRadiusRandom = 0;
        Vector3 RotationRandom; // degrees
        float ScaleMin = 1, ScaleMax = 1;

        Vector3 GetPositionOffsetRandom() const;
        Quaternion GetRotationOffsetRandom() const;
        Vector3 GetScaleCoeficientRandom() const;
        void Describe(Fields& fields);
    };

    void ReplaseObjects(); // painted trees without an entry stay
    void Clear();          // removes all objects
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

    std::vector<TerrainTree> SaveData; // room for painted trees that a designer wants to keep

private:
    void Replace(const TerrainTree& tree, const ReplasmentData& data) const;

    std::vector<ReplasmentData> Data;
};
} // namespace Game
