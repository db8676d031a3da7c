#pragma once

#include "engine/scene/GameObject.h"

class Animator;

// Where a blow is meant to land, and where it lands by itself.
struct BlowAim
{
    Vector3 place;
    float reach = 0; // metres ahead of the figure
};

class IBlow
{
public:
    virtual ~IBlow() = default;
    virtual std::optional<BlowAim> Aim() = 0; // none for a blow at the air
};

// Carries a figure into its blow, so that claws and blades end on what they hit and not in the air before it. The clip
// of the blow says when: its curve of `share` is 1 at the moment of the hit. It also says at what height the blow lands
// by itself, for a figure of scale 1.
class Lunge : public Component
{
public:
    static constexpr float farthest = 1; // metres

    void Awake() override;
    void LateUpdate() override;
    void Describe(Fields& fields) override;

private:
    void TakeAim();
    void Stride();
    Vector3 Step(const Vector3& way) const;

    static constexpr float unwritten = -1;

    float share = 0;  // of the way, in this frame
    float height = 1; // metres above the feet
    Ref<Transform> _figure, _back;
    Vector3 _place; // of the figure at rest
    Ref<IBlow> _blow;
    Ref<Animator> _animator;
    float _shown = 0;
    int _framesUnwritten = 0;
    Quaternion _bent = glm::identity<Quaternion>(); // of the back, as it was left
    Vector3 _step;
    float _turn = 0, _bow = 0; // degrees
};
