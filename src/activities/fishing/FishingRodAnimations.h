#pragma once

#include "activities/fishing/FishingShow.h"

class Animator;
namespace Sundrift
{
class EntityEventHandler;
}

namespace Game
{
// Animates the rod together with the figure that holds it: the animators of both have states with the same names. The
// rod's clips call ShowLine when the line leaves the rod, and ReciveFish when the catch has been shown.
class FishingRodAnimations : public FishingShow
{
public:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    void Update() override;
    void LateUpdate() override;
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

protected:
    void Subscribe() override;

private:
    void ShowCatch(bool isFish, bool isBottle);
    void Play(std::string_view state, float fadeSeconds);
    void Throw();
    void ShowLine();
    void OnStartFishing(bool isOk);
    void OnHookResult(bool isOk);
    void OnTension(float tension);
    void Miss();
    void Catch();
    void ReciveFish();
    void Sway();
    Routine EndThrow();

    static constexpr const char* baseLayerName = "Base";
    static constexpr const char* bodyLayerName = "Fishing";
    static constexpr const char* throwStgateName = "Throw";
    static constexpr const char* idleFishingName = "Idle_Fishing";
    static constexpr const char* pullName = "pull";
    static constexpr const char* missName = "Miss";
    static constexpr const char* getFishName = "Get_Fish";
    static constexpr const char* getBottleName = "Get_Bottle";

    Ref<GameObject> lineObj; // the line that hangs from the rod while it isn't cast
    Ref<GameObject> fishObj;
    std::vector<Ref<GameObject>> bottleObjs;
    Ref<Transform> startLinePoint, watchPoint, showObj;
    Ref<Transform> rod; // bends towards its z axis
    Ref<Animator> animator;
    Ref<Animator> _body; // the figure's animator, or none
    Ref<Sundrift::EntityEventHandler> player;
    RoutineId _throw = 0;

    // For the swing of the things that hang from the rod.
    float dumpingPow = 0.3f, forcePow = 6, toCenterPow = 0.6f, veloPow = 100;
    Vector3 wasPoint, velocity, position;
};
} // namespace Game
