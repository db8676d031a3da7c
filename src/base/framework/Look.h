#pragma once

#include "engine/scene/GameObject.h"

class Material;
class Renderer;

// Makes a copy of the object of `known` that has only its renderers and that component, by which callers find the
// copy. No other component ever wakes: no health, no station, no record, no collider.
GameObject& MakeLook(const Ref<Component>& known, const Ref<Transform>& parent = {});

// The material of previews, until they are tinted.
Ref<Material> LookMaterial();
void Tint(const std::vector<Ref<Renderer>>& renderers, const Color& color);
