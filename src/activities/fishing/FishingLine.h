#pragma once

#include "activities/fishing/FishingShow.h"
#include "engine/math/Curve.h"

class LineRenderer;

namespace Game
{
// The line from the rod's tip to the float: it arcs through the air, sags on the water, and is taut while a fish pulls.
// It lies over what stands in its way, such as the edge of a dock.
class FishingLine : public FishingShow
{
public:
    void Awake() override;
    void OnDisable() override;
    void LateUpdate() override;
    void Describe(Fields& fields) override;

    float tanglePower = 0; // 0: straight; above 0: it sags; below 0: it arcs upwards

protected:
    void Subscribe() override;

private:
    void Show();
    void Hide();
    void Rebuild();
    void OnThrowLineShow(const Vector3&);
    void OnStartFishing(bool isOk);
    void OnHookResult(bool isOk);
    void OnPull(bool) { Tauten(); }
    void Tauten();
    void BendFrom(float from, float to, float seconds);
    Routine Bend(float from, float to, float seconds);
    std::optional<Vector3> FindTop(const Vector3& point) const;
    std::vector<Vector3> FindCorners(const Vector3& end) const;
    std::vector<Vector3> Bow(const Vector3& from, const Vector3& to, float bend) const;
    bool IsBlocked(Vector3 from, const std::vector<Vector3>& curve) const;
    std::vector<Vector3> FreeBow(const Vector3& from, const Vector3& to, float bend) const;

    Ref<LineRenderer> line;
    int anglCount = 15;
    Ref<Transform> rodPoint, fishingFloatPoint;
    Ref<Transform> tangentRodView, tangentFloatView;
    Curve dropCurve;
    float dropPower = 0.6f;
    float dropTime = 1.3f;
    float tangentLenght = 0.45f;
    Vector3 wasRodPos, wasFloatPos;
    float wasTension = -1;
};
} // namespace Game
