#pragma once

#include "world/mineables/fracture/FracturePack.h"

namespace Game
{
// Shows something that breaks piece by piece. Whole, and from far off, it has a fixed look; near the player it consists
// of pieces once the first has broken off.
class FracturedStructureBehaviour : public Component
{
public:
    NAMED_ENUM_IN_CLASS(DisplayMode, None, FOVSolid, FOVBroken, Fractured, Depleted)
    using Renderers = std::vector<Ref<Renderer>>;

    void FracturePiece(const Ray& ray); // breaks the nearest whole piece on its way
    void FractureAll(const Ray& ray);
    void Reset(); // whole again
    // As it was left: so many pieces are gone already. All of them: it is used up.
    void UpdateDisaplayModeAtStart(int brokenPieces);

    enum DisplayMode displayMode() const { return mDisplayMode; }
    void SetDisplayMode(enum DisplayMode mode);
    const FracturePackProvider::Pack& fracturePack() const { return mFracturePack; }
    int totalPieces() const;
    int totalBrokenPieces() const { return mFracturePack ? mFracturePack->TotalBrokenPieces() : 0; }
    bool isCompletelyBroken() const { return totalBrokenPieces() == totalPieces(); }
    bool isInsideFractureViewZone() const { return _isInsideFractureViewZone; }

    // What an outline of it goes around, now and whenever that changes.
    void GetRenderersList(std::function<void(Renderers)> setter);

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;

private:
    void OnUpdate();
    enum DisplayMode LookFromAfar() const;
    void SampleViewZone(float deltaTime);
    void TakePack();
    void ReleasePack();
    void ListenToUpdates(bool isListening);
    void Show(Ref<GameObject>& group, bool isShown);
    void SendRenderers() const;

    Ref<GameObject> _fracturePrefab;
    // The fixed looks. One may be a template, which is copied when it is first to be seen.
    Ref<GameObject> _solidGroup;
    Ref<GameObject> _brokenGroup; // none: what is left of the pieces
    Ref<GameObject> _depletedGroup;
    Ref<GameObject> _remains; // in its place

    enum DisplayMode mDisplayMode = {};
    float mTimeToViewDistanceSample = 0;
    FracturePackProvider::Pack mFracturePack;
    mutable int _totalPieces = -1; // not yet counted
    bool _isInsideFractureViewZone = false;
    std::function<void(Renderers)> rendererUpdateListener;
};
} // namespace Game
