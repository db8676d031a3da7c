#pragma once

#include "control/look/RaycastData.h"

class Outline;

// Gives the object that the player looks at its outline, and takes it back.
class OutlineManager : public Component
{
public:
    // None: nothing is looked at. Called every frame, so that only what is on the screen is outlined.
    void SetOutline(const Ref<IOutlineTarget>& target);

    // Targets are registered when they are first looked at; their renderers get outlines that are switched off.
    void RegisterObject(Ref<IOutlineTarget> target);
    void UnRegisterObject(Ref<IOutlineTarget> target);
    void UpdateRendererList(Ref<IOutlineTarget> target);

private:
    struct OutlinedRenderer
    {
        Ref<Renderer> renderer;
        Ref<Outline> outline;
    };
    struct Registered
    {
        Ref<IOutlineTarget> target;
        std::vector<OutlinedRenderer> renderers;
    };
    Registered* Find(const Ref<IOutlineTarget>& target);
    void Hide(const Ref<IOutlineTarget>& target);

    std::vector<Registered> _registered;
    Ref<IOutlineTarget> _wasTarget;
};
