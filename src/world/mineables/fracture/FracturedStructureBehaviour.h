#pragma once

#include "world/mineables/fracture/FracturePack.h"

namespace Game
{
// Shows an object that breaks piece by piece. While it is whole, or far off, it has a fixed look; near the player it
// consists of pieces once the first has broken off.
class FracturedStructureBehaviour : public Component
{
public:
    NAMED_ENUM_IN_CLASS(DisplayMode, None, FOVSolid, FOVBroken, Fractured, Depleted)
    using Renderers = std::vector<Ref<Renderer>>;

    void FracturePiece(const Ray& ray); // breaks the first whole piece that the ray hits
    void FractureAll(const Ray& ray);
    void Reset(); // makes it whole again
    // Restores a saved state, in which this many pieces are gone. If all are gone, the object is used up.
    void UpdateDisaplayModeAtStart(int brokenPieces);

    enum DisplayMode displayMode() const { return mDisplayMode; }
    void SetDisplayMode(enum DisplayMode mode);
    Ref<MeshRenderer> WholeLook() const; // switched off while it is broken
    const FracturePackProvider::Pack& fracturePack() const { return mFracturePack; }
    int totalPieces() const;
    int totalBrokenPieces() const { return mFracturePack ? mFracturePack->TotalBrokenPieces() : 0; }
    bool isCompletelyBroken() const { return totalBrokenPieces() == totalPieces(); }
    bool isInsideFractureViewZone() const { return _isInsideFractureViewZone; }

    // Passes on the renderers that an outline goes around, at once and whenever they change.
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
    // The fixed looks. Each may be a template, which is copied when it is shown for the first time.
    Ref<GameObject> _solidGroup;
    Ref<GameObject> _brokenGroup; // none: the remaining pieces are used
    Ref<GameObject> _depletedGroup;
    Ref<GameObject> _remains; // shown in place of _brokenGroup

    enum DisplayMode mDisplayMode = {};
    float mTimeToViewDistanceSample = 0;
    FracturePackProvider::Pack mFracturePack;
    mutable int _totalPieces = -1; // below 0: not yet counted
    bool _isInsideFractureViewZone = false;
    std::function<void(Renderers)> rendererUpdateListener;
};
} // namespace Game
