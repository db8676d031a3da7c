#pragma once

#include "engine/scene/GameObject.h"

class Material;
class Renderer;

// Makes a copy of a template that has only its renderers and the component `known`, by which callers find the preview.
// No other component ever wakes: no health, no station, no record, no collider.
GameObject& MakeLook(const Ref<Component>& known, const Ref<Transform>& parent = {});

// The material of previews, until they are tinted.
Ref<Material> LookMaterial();
void Tint(const std::vector<Ref<Renderer>>& renderers, const Color& color);
