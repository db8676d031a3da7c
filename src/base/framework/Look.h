#pragma once

#include "engine/scene/GameObject.h"

class Material;
class Outline;
class Renderer;

// Makes a copy of the object of `known` that has only its renderers and that component, by which callers find the
// copy. No other component ever wakes: no health, no station, no record, no collider.
GameObject& MakeLook(const Ref<Component>& known, const Ref<Transform>& parent = {});

// The material of previews, until they are tinted.
Ref<Material> LookMaterial();
void Tint(const std::vector<Ref<Renderer>>& renderers, const Color& color);

// The edge of a preview. It also shows where something hides that: a ceiling behind its wall, or a box in a room into
// which the camera looks from outside.
class PreviewRim
{
public:
    void Begin(const std::vector<Ref<Renderer>>& preview, bool showsBody = false);
    void SetFits(bool fits); // green or red

private:
    std::vector<Ref<Outline>> _outlines;
};
